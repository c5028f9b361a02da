/*
 * Offers the hints for one surface of the game and remembers for each account which were
 * dismissed.
 */
#include "localserver/core/Procedures.h"

namespace {
struct Hint
{
    const char* surface;
    const char* code;
    const char* text;
    // Decides whether a dismissal counts: one that is not once keeps coming back.
    bool isOnce;
};
/// What the coach has to say, the most important first.
constexpr Hint hints[]{
    {"main_menu", "MAIN_MENU_AFTER_WIN", "بازی خوبی بود، تبریک می‌گم!", true},
    {"main_menu", "MAIN_MENU_UPGRADEABLE_CARDS",
     "بعضی بازیکن‌ها می‌تونن ارتقا پیدا کنن!", true},
    {"main_menu", "MAIN_MENU_NO_LEAGUE", "مربی!\nیک لیگ <b>انتخاب</b> کنید", false},
    {"next_match", "NEXT_MATCH_CRITICAL", "وضعیت تیم بحرانیه!", false},
};

Json GetHint(Call& call)
{
    const QString surface = call.Get<QString>("surface");
    std::set<QString> dismissed;
    for (const Row& row : call.data.Rows("SELECT code FROM dismissed_hints WHERE account = ?", call.account))
        dismissed.insert(row.Text("code"));
    Json left = Json::array();
    // The reply keeps the order of the table, so a new hint's place there sets its rank.
    // MAIN_MENU_NO_LEAGUE is sent even if its code was dismissed.
    for (const Hint& hint : hints)
        if (surface == hint.surface && !(hint.isOnce && dismissed.contains(hint.code)))
            left.push_back(
                {{"hintCode", hint.code}, {"text", hint.text}, {"repeatPolicy", hint.isOnce ? "once" : "always"}});
    return {{"hints", left}, {"skinId", "default"}};
}

Json DismissHint(Call& call)
{
    const QString code = call.Get<QString>("hintCode");
    // Only known codes are kept, or a client could fill the table with anything.
    if (std::ranges::any_of(hints, [&](const Hint& hint) { return code == hint.code; }))
        call.data.Run("INSERT OR IGNORE INTO dismissed_hints VALUES (?, ?)", call.account, code);
    // An unknown code gets the same answer as a known one, and dismissing twice changes nothing,
    // as account and code are the key.
    return {{"ok", true}};
}

const Feature assistant{{
    .schema = "CREATE TABLE IF NOT EXISTS dismissed_hints (account TEXT, code TEXT, PRIMARY KEY (account, code))",
    .procedures = {{"assistant_get_hint", GetHint}, {"assistant_dismiss_hint", DismissHint}},
}};
}
