/*
 * Carries the coach's hints between a screen and the server. GetHint asks by surface key and
 * brings a list of hints with a skin id; DismissHint reports one hint by its code.
 * AssistantGameServerApi sends both as remote calls with the argument in a JSON object, and
 * Fields() ties the names in the messages to the members.
 */
#pragma once

#include "server/rpc/GameServerRpcCaller.h"

/// Something that the coach has to say.
struct AssistantHint
{
    static constexpr const char* RepeatAlways = "always"; // Anything else: once.

    QString HintCode;
    QString Text; // may be marked up
    // RetiresOnLeave compares it exactly: "always" stays, while "once", "Always" and an empty text
    // retire.
    QString RepeatPolicy;
    /// Whether it is done with once the player has left the screen.
    bool RetiresOnLeave() const { return RepeatPolicy != QLatin1String(RepeatAlways); }
    static constexpr auto Fields()
    {
        using H = AssistantHint;
        return FieldList(Field("hintCode", &H::HintCode), Field("text", &H::Text),
                         Field("repeatPolicy", &H::RepeatPolicy));
    }
};
struct GetHintResponse
{
    // An entry may be empty, so test each one before reading it.
    std::vector<std::optional<AssistantHint>> Hints; // the most important first
    QString SkinId;
    static constexpr auto Fields()
    {
        return FieldList(Field("hints", &GetHintResponse::Hints), Field("skinId", &GetHintResponse::SkinId));
    }
};
struct DismissHintResponse
{
    // False until something sets it, so a default reply does not pass for a success.
    bool Ok = false;
    static constexpr auto Fields() { return FieldList(Field("ok", &DismissHintResponse::Ok)); }
};

class IAssistantApi
{
public:
    virtual ~IAssistantApi() = default;
    virtual Task<Result<GetHintResponse>> GetHint(QString surfaceKey, CancellationToken token) = 0;
    virtual Task<Result<DismissHintResponse>> DismissHint(QString hintCode, CancellationToken token) = 0;
};
class AssistantGameServerApi : public IAssistantApi
{
public:
    explicit AssistantGameServerApi(const RpcServices& services) : caller(services) {}
    Task<Result<GetHintResponse>> GetHint(QString surfaceKey, CancellationToken token) override
    {
        return caller.CallAsync<GetHintResponse>(QStringLiteral("assistant_get_hint"), Json{{"surface", surfaceKey}},
                                                 token.Quietly());
    }
    Task<Result<DismissHintResponse>> DismissHint(QString hintCode, CancellationToken token) override
    {
        return caller.CallAsync<DismissHintResponse>(QStringLiteral("assistant_dismiss_hint"),
                                                     Json{{"hintCode", hintCode}}, token.Quietly());
    }

private:
    GameServerRpcCaller caller;
};
