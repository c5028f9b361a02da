/*
 * Tests the league in two layers: the running match by itself, then the rules around it through
 * the server. The first tests build a match from a given luck, call PlayOn until it is over and
 * make changes at the stops in between. The server tests join a league, start a match with
 * league_play_next and ask for league_play_second_half until the reply is no longer paused. Where
 * a refusal or a repeated call must change nothing, the state or the answer is compared with the
 * one before.
 */
#include "localserver/league/RunningMatch.h"
#include "tests/localserver/ServerTest.h"

#include <set>
#include <tuple>

namespace {
RunningMatch SomeMatch(qint64 luck, int bench = 6)
{
    RunningMatch match;
    match.luck = luck;
    match.lines = match.otherLines = {0, 1, 1, 1, 1, 2, 2, 2, 2, 3, 3};
    match.otherStrength = 700;
    // Cards 100 to 110 stand in slots 0 to 10 and the bench begins at 111. The tests below count
    // on these numbers.
    for (int card = 0; card < 11 + bench; ++card)
    {
        RunningMatch::Man man;
        man.card = 100 + card;
        man.worth.assign(11, 64);
        if (card < 11)
        {
            man.where = RunningMatch::Where::Pitch;
            man.slot = card;
        }
        match.men.push_back(man);
    }
    return match;
}
}

TEST(RunningMatchTest, EveryMatchCanBeShownAndAddsUp)
{
    int paused = 0;
    int goals = 0;
    for (int luck = 1; luck <= 5000; ++luck)
    {
        RunningMatch match = SomeMatch(luck * 1000);
        std::set<int> gone; // own cards, and the other's slots below 100
        int own = 0;
        int last = 0;
        // The fewest minutes to the next highlight: 5 from the start of a half, 6 after a
        // highlight, 8 after one in which somebody leaves. After a goal in minute 20 the next may
        // come in minute 26, after a red card in minute 28.
        int wait = 5;
        while (!match.IsOver())
        {
            const int from = match.minute;
            const std::vector<Highlight> highlights = match.PlayOn();
            ASSERT_GT(match.minute, from);
            // The second half starts a count of its own, so its first highlight cannot come before
            // minute 50.
            if (from == 45)
                std::tie(last, wait) = std::pair(45, 5);
            for (const Highlight& highlight : highlights)
            {
                ASSERT_GE(highlight.minute, last + wait) << "the game has to lead play there; luck " << luck;
                ASSERT_LE(highlight.minute, match.minute);
                // Nothing is shown from minute 43 to 45 or from 88 on.
                ASSERT_TRUE(highlight.minute < 43 || (highlight.minute > 45 && highlight.minute < 88));
                ASSERT_FALSE(gone.contains(highlight.who)) << "he had left the pitch; luck " << luck;
                const bool leaves = highlight.kind == Happening::RedCard || highlight.kind == Happening::SevereInjury;
                if (leaves)
                    gone.insert(highlight.who);
                if (highlight.kind == Happening::YellowCard || highlight.kind == Happening::RedCard)
                {
                    // For the other team this is a slot below 100, which matches no own card, so
                    // the search gives end(). The condition below therefore reads the man only
                    // when the highlight is an own one.
                    const auto man = std::ranges::find(match.men, highlight.who, &RunningMatch::Man::card);
                    ASSERT_NE(highlight.isOwn ? man->slot : highlight.who, 0) << "a goalkeeper; luck " << luck;
                }
                own += highlight.isOwn && highlight.kind == Happening::Goal;
                last = highlight.minute;
                wait = leaves ? 8 : 6;
            }
            // Minutes 45 and 90 are where a half ends by itself; a stop at another minute is a
            // pause.
            if (match.minute % 45 == 0)
                continue;
            // It stops only where the player can do something.
            ++paused;
            const int hurt = highlights.back().who;
            // The bench is used up in order: after two changes the next man on is 113.
            const int on = 111 + match.substitutions;
            ASSERT_EQ(highlights.back().minute, match.minute);
            // With odd luck the man is replaced, with even luck the match goes on without a
            // change, so both ways are played to the end.
            if (luck % 2)
            {
                ASSERT_TRUE(match.Substitute({{hurt, on}}));
                ASSERT_FALSE(match.Substitute({{on, hurt}})) << "nobody comes back";
            }
        }
        EXPECT_EQ(match.goals, own);
        goals += match.goals + match.otherGoals;
        for (const RunningMatch::Man& man : match.men)
            EXPECT_LE(man.minutes, 90);
    }
    // Makes sure that the checks on pauses above were reached often enough to mean something.
    EXPECT_GT(paused, 100);
    // The goals of both teams together, on average between 2.3 and 3.3 a match.
    EXPECT_NEAR(goals / 5000.0, 2.8, 0.5);
}

TEST(RunningMatchTest, ChangesAreMadeTogetherOrNotAtAll)
{
    // Seven on the bench are cards 111 to 117. Card 113 is banned in the next line, which leaves
    // the six fit men that the last row of bad changes needs.
    RunningMatch match = SomeMatch(4, 7);
    match.men[13].canPlay = false;
    match.PlayOn();
    // Most rows pair a change that could be made with one that could not. In the first, 112 may
    // come on for 100, so a match that made changes one by one would have lost 100 before it
    // refused 113. The last row has six possible changes and fails by their number.
    const std::vector<Substitution> bad[] = {
        {{100, 112}, {101, 113}}, // banned
        {{100, 112}, {100, 114}}, // left already
        {{100, 112}, {101, 112}}, // came on already
        {{100, 112}, {112, 100}}, // came back
        {{100, 100}},
        {{112, 114}},
        {{7, 8}}, // never there
        {{100, 111}, {101, 112}, {102, 114}, {103, 115}, {104, 116}, {105, 117}},
    };
    // The whole match as Json, so that a change made by half would show in some field.
    const Json before(match);
    for (const auto& changes : bad)
    {
        EXPECT_FALSE(match.Substitute(changes)) << Json(changes);
        EXPECT_EQ(Json(match), before);
    }
    // The changes of one call are made in order: 111 comes on for 100 and may go off again for
    // 112. That counts as two.
    EXPECT_TRUE(match.Substitute({{100, 111}, {111, 112}}));
    EXPECT_EQ(match.substitutions, 2);
    EXPECT_EQ(Json(Json(match).get<RunningMatch>()), Json(match));
}

TEST(RunningMatchTest, WhoHasTooFewMenLeftHasLost)
{
    for (int luck = 1; luck <= 200; ++luck)
    {
        RunningMatch match = SomeMatch(luck);
        // So strict that men keep leaving. Nobody is replaced in this test, so the team shrinks
        // from eleven to six, and with six it has lost.
        match.strictness = 5;
        while (!match.IsOver())
            match.PlayOn();
        ASSERT_TRUE(match.isForfeit) << luck;
        EXPECT_EQ(std::ranges::count(match.men, RunningMatch::Where::Pitch, &RunningMatch::Man::where), 6);
        // The score of a forfeit is 0 to 3, whatever had been scored until then.
        EXPECT_EQ(match.goals, 0);
        EXPECT_EQ(match.otherGoals, 3);
        EXPECT_LT(match.minute, 90);
        const Json end(match);
        EXPECT_TRUE(match.PlayOn().empty()) << "a first half may end so, and the game hears of it when it asks again";
        EXPECT_EQ(Json(match), end);
    }
}

TEST(RunningMatchTest, TheStrongerTeamWinsMoreOftenAndNeverByBadLuckWithItsStrength)
{
    int points[2] = {};
    for (int i = 0; i < 1000; ++i)
    {
        // The chances go evenly from 0 to 0.999 and are not drawn, so the sums are the same in
        // each run.
        const double chance = i / 1000.0;
        // Given the same chance, 40 more strength may add goals but must not take one away.
        EXPECT_LE(GoalsInHalf(chance, 700, 700), GoalsInHalf(chance, 740, 700));
        points[0] += GoalsInHalf(chance, 770, 700);
        points[1] += GoalsInHalf(chance, 700, 770);
    }
    EXPECT_GT(points[0], 2 * points[1]);
}

TEST_F(ServerTest, NobodyGetsAroundTheLeaguesRules)
{
    const QByteArray cheat = SignIn("install-0001");
    const QByteArray other = SignIn("install-0002");
    const auto error = [&](const QByteArray& token, const QString& procedure, const Json& body = Json::object()) {
        return Rpc(token, procedure, body).Error();
    };
    EXPECT_EQ(error(cheat, "league_play_next"), "leagues.no_active");
    EXPECT_EQ(error(cheat, "league_claim_reward"), "leagues.no_active");
    EXPECT_EQ(error(cheat, "league_get_table"), "leagues.no_active");
    EXPECT_EQ(error(cheat, "league_join", {{"code", "epl"}}), "leagues.locked_power");
    EXPECT_EQ(error(cheat, "league_join", {{"code", "nowhere"}}), "leagues.not_found");
    EXPECT_EQ(error(cheat, "league_join", {{"code", nullptr}}), "common.validation");
    // Both have to be in a league, because the checks below need a match on each side.
    for (const QByteArray& token : {cheat, other})
        EXPECT_EQ(error(token, "league_join", {{"code", "azadegan"}, {"entryFee", -500}}), "");
    EXPECT_EQ(error(cheat, "league_join", {{"code", "azadegan"}}), "leagues.already_active");
    EXPECT_EQ(error(cheat, "league_claim_reward"), "leagues.not_finished");

    // The other player really starts this match, so the id exists and the refusals below are about
    // whose it is.
    const Json foreign = Rpc(other, "league_play_next").body["fixtureId"];
    EXPECT_EQ(error(cheat, "league_play_second_half", {{"fixtureId", foreign}}), "leagues.match_not_found");
    EXPECT_EQ(error(cheat, "league_ack_match_start", {{"fixtureId", foreign}}), "leagues.match_not_found");
    const Json own = Rpc(cheat, "league_play_next").body["fixtureId"];
    const Json squad = Rpc(cheat, "userclub_get").body["squad"];
    const Json theirs = Rpc(other, "userclub_get").body["squad"];
    // The additional braces make the substitutions an array with one object in it, not the object
    // itself.
    const auto play = [&](const Json& out, const Json& in) -> Json {
        return {{"fixtureId", own}, {"substitutions", {{{"outCardId", out}, {"inCardId", in}}}}};
    };
    const Json outside = squad[19]["cardId"];
    // A man far down his own squad, a man of the other player, another of his own first men, and a
    // text. They may be refused for different reasons, so any error will do.
    for (const Json& in : {outside, theirs[12]["cardId"], squad[1]["cardId"], Json("x")})
        EXPECT_NE(error(cheat, "league_play_second_half", play(squad[5]["cardId"], in)), "") << in;
    // Refused changes change nothing: the match goes on without them.
    EXPECT_EQ(error(cheat, "league_play_second_half", {{"fixtureId", own}}), "");
}

TEST_F(ServerTest, AMatchThatWasLeftBeginsAgainWithTheSameLuckAndIsPaidForOnce)
{
    const QByteArray token = SignIn("install-0001");
    ASSERT_EQ(Rpc(token, "league_join", {{"code", "azadegan"}}).Error(), "");
    const auto energy = [&] { return Rpc(token, "wallet_get").body["energy"]["value"].get<int>(); };
    EXPECT_EQ(energy(), 6);
    const Json first = Rpc(token, "league_play_next").body;
    // Starting again returns the match that is already open and takes no second energy: 6 becomes
    // 5 only once.
    EXPECT_EQ(Rpc(token, "league_play_next").body, first);
    EXPECT_EQ(energy(), 5);
    const Json fixture{{"fixtureId", first["fixtureId"]}};
    Json end;
    do
        end = Rpc(token, "league_play_second_half", fixture).body;
    while (end["paused"]);
    // Whoever lost the last answer hears it again, and nothing happens twice.
    const Json wallet = Rpc(token, "wallet_get").body;
    EXPECT_EQ(Rpc(token, "league_play_second_half", fixture).body, end);
    EXPECT_EQ(Rpc(token, "wallet_get").body["money"], wallet["money"]);
    EXPECT_EQ(Rpc(token, "league_get_next_match").body["week"], 2);
    // Without energy there is no other match.
    for (int week = 2; week <= 7; ++week)
    {
        // The advice leaves out those who were hurt or sent off.
        Json members = Rpc(token, "userclub_lineup_recommendation").body["suggestedLineup"];
        // Status 0 is for the advised men. The rest of the squad is added with status 1, so that
        // the call names everybody he has.
        for (Json& member : members)
            member["squadStatus"] = 0;
        for (const Json& member : Rpc(token, "userclub_get").body["squad"])
            if (std::ranges::none_of(members, [&](const Json& m) { return m["cardId"] == member["cardId"]; }))
                members.push_back({{"cardId", member["cardId"]}, {"squadStatus", 1}});
        ASSERT_EQ(Rpc(token, "userclub_set_squad", {{"members", members}}).Error(), "");
        const Reply started = Rpc(token, "league_play_next");
        // Week 1 took one of the 6 energy and weeks 2 to 6 take the other five, so week 7 is the
        // first that cannot be paid for.
        EXPECT_EQ(started.Error(), week == 7 ? "economy.insufficient_funds" : "");
        Json played;
        // A refused start has no fixtureId, so 0 is sent in week 7, and a reply without "paused"
        // ends the loop after one call.
        do
            played = Rpc(token, "league_play_second_half", {{"fixtureId", started.body.value("fixtureId", 0)}}).body;
        while (played.value("paused", false));
    }
}

TEST_F(ServerTest, WhatIsWrongBeforeAMatchIsWhatRefusesItsStart)
{
    const QByteArray token = SignIn("install-0001");
    ASSERT_EQ(Rpc(token, "league_join", {{"code", "azadegan"}}).Error(), "");
    ASSERT_EQ(Post("/test/variant", {{"variant", "stamina"}}).status, 200);
    const Json squad = Rpc(token, "userclub_get").body["squad"];
    // Takes the condition by value, because it adds the card to it before sending.
    const auto change = [&](int index, Json condition) {
        condition["card"] = squad[std::size_t(index)]["cardId"];
        ASSERT_EQ(Post("/test/condition", condition).status, 200);
    };
    // The failed checks by their code. Who plays out of position is left out, since these tests
    // change the men's condition and not their places, and count what failed.
    const auto failed = [&](const Json& verdict) {
        std::map<std::string, Json> checks;
        for (const Json& check : verdict["checks"])
            if (!check["passed"])
                checks[check["code"].get<std::string>()] = check;
        checks.erase("out_of_position");
        return checks;
    };
    const struct
    {
        Json condition;
        const char* check;
        const char* refusal; // null for a mere warning
        Json well;
    } cases[] = {
        {{{"stamina", 30}}, "tired", nullptr, {{"stamina", 100}}},
        {{{"stamina", 10}}, "exhausted", "leagues.xi_has_exhausted_player", {{"stamina", 100}}},
        {{{"injury", 2}, {"injurySeconds", 900}}, "injured", "leagues.xi_has_severe_injury", {{"injury", 0}}},
        {{{"suspension", 1}}, "red_card", "leagues.player_suspended", {{"suspension", 0}}},
        {{{"contract", 0}}, "contract", "leagues.xi_has_expired_contract", {{"contract", 9}}},
    };
    for (const auto& one : cases)
    {
        SCOPED_TRACE(one.check);
        change(4, one.condition);
        const Json verdict = Rpc(token, "league_get_prematch").body;
        const auto problems = failed(verdict);
        // Exactly one: stamina 10 has to be reported as exhausted, not as exhausted and tired.
        ASSERT_EQ(problems.size(), 1u) << verdict;
        EXPECT_EQ(problems.begin()->first, one.check);
        EXPECT_EQ(problems.begin()->second["severity"], one.refusal ? "blocking" : "warning");
        EXPECT_EQ(verdict["canStart"], one.refusal == nullptr);
        // Only tried where it must fail. After a mere warning the match would start, and the rows
        // that follow need one that has not begun.
        if (one.refusal)
            EXPECT_EQ(Rpc(token, "league_play_next").Error(), one.refusal);
        // Each row puts the man right again, or his trouble would be counted in the next row.
        change(4, one.well);
    }

    // A fix takes what was shown, mends all at once, and answers with the new verdict.
    change(2, {{"injury", 2}, {"injurySeconds", 900}});
    change(4, {{"stamina", 10}});
    change(5, {{"stamina", 25}});
    for (const auto& [check, purse] : {std::pair("injured", "health_point"), std::pair("exhausted", "stamina_point")})
    {
        SCOPED_TRACE(check);
        // The check itself says what mending costs, in which currency, and which kind to send
        // back.
        const Json fix = failed(Rpc(token, "league_get_prematch").body).at(check)["fix"];
        EXPECT_EQ(fix["currency"], purse);
        const int before = Rpc(token, "wallet_get").body[purse];
        // The id is made from the check, so the call repeated below is the same request and has to
        // get the same answer, while the two fixes do not get in each other's way.
        const Reply mended = Rpc(token, "league_prematch_fix", {{"kind", fix["kind"]}}, "fix-" + QByteArray(check));
        ASSERT_EQ(mended.Error(), "");
        EXPECT_FALSE(failed(mended.body).contains(check));
        EXPECT_EQ(Rpc(token, "wallet_get").body[purse], before - fix["cost"].get<int>());
        EXPECT_EQ(Rpc(token, "league_prematch_fix", {{"kind", fix["kind"]}}, "fix-" + QByteArray(check)).body,
                  mended.body);
    }
    EXPECT_EQ(Rpc(token, "league_play_next").Error(), "");
    EXPECT_EQ(Rpc(token, "league_get_next_match").body["energyCost"], 0) << "the match is paid for";
}
