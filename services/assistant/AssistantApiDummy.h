/*
 * Answers at once with fixed hints chosen by surface, and accepts each dismissal without
 * remembering it, so a dismissed hint comes back with the next GetHint.
 */
#pragma once

#include "services/assistant/AssistantApi.h"

/// A coach who always has something to say, for trying out a screen without a server.
class AssistantApiDummy : public IAssistantApi
{
public:
    Task<Result<GetHintResponse>> GetHint(QString surfaceKey, CancellationToken) override
    {
        GetHintResponse reply{.SkinId = QStringLiteral("default")};
        // Takes the policy before the text, but AssistantHint wants it last. The text is read as
        // UTF-8 because it is Persian, which Latin-1 cannot hold.
        const auto add = [&reply](const char* code, const char* policy, const char* text) {
            reply.Hints.push_back(
                AssistantHint{QString::fromLatin1(code), QString::fromUtf8(text), QString::fromLatin1(policy)});
        };
        if (surfaceKey == QStringLiteral("next_match"))
            add("NEXT_MATCH_CRITICAL", "always", "وضعیت تیم بحرانیه!");
        else
        {
            // The order matters: the list runs from the most important hint down.
            add("MAIN_MENU_AFTER_WIN", "once", "بازی خوبی بود، تبریک می‌گم!");
            add("MAIN_MENU_UPGRADEABLE_CARDS", "once",
                "بعضی بازیکن‌ها می‌تونن ارتقا پیدا کنن!");
            add("MAIN_MENU_NO_LEAGUE", "always", "مربی!\nیک لیگ <b>انتخاب</b> کنید");
        }
        return Done(Result<GetHintResponse>::Ok(std::move(reply)));
    }
    Task<Result<DismissHintResponse>> DismissHint(QString, CancellationToken) override
    {
        return Done(Result<DismissHintResponse>::Ok({.Ok = true}));
    }
};
