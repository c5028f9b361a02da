/*
 * Checks the rules of the football world on two levels. The first two tests call the line-up
 * search and the catalogue directly, without a server. The others sign in and work through RPC on
 * squads, prices, contracts, stamina, device reports, reminders and captaincy. They usually read
 * the state, act and read it again, so that a refusal is also shown to change nothing. Clock,
 * player condition and advert pause are set through /test/ paths beforehand.
 */
#include "engine/random/Random.h"
#include "localserver/world/LineUp.h"
#include "tests/localserver/ServerTest.h"

#include <set>

// Compares the search with a plain trial of every possibility, over sixty small random squads.
TEST(LineUpTest, TheBestElevenIsTheBestOfAllThatArePossible)
{
    // A fixed seed, so a failing round fails again in the next run.
    SeededRandom random(3);
    const std::vector<Place> slots{Place::Goalkeeper, Place::CentreBack, Place::LeftMidfield, Place::Striker};
    for (int round = 0; round < 60; ++round)
    {
        // Gets its full size at once, because the cards keep pointers to its elements and growing
        // it would leave them dangling.
        std::vector<CatalogueCard> players(std::size_t(random.Range(2, 7)));
        std::vector<OwnedCard> cards;
        for (CatalogueCard& player : players)
        {
            player.overall = random.Range(50, 90);
            player.places = {Place(random.Range(0, 8))};
            OwnedCard card{};
            // Ids begin at 1, since 0 stands for an empty slot in the result. The card with an id
            // is therefore found at id - 1.
            card.id = int(cards.size()) + 1;
            card.player = &player;
            card.rank = random.Range(1, 6);
            // Some cards are without a contract or suspended, so that the search also meets men
            // who are weaker or barred.
            card.contract = random.Chance(0.9) ? 10 : 0;
            card.suspension = random.Chance(0.1);
            cards.push_back(card);
        }
        // Every way to give the slots to somebody or nobody.
        int best = 0;
        // A lambda can't name itself, so it is handed itself as next. used and score are passed by
        // value, so one branch doesn't disturb another. For seven cards and four slots, empty ones
        // allowed, that is 1961 line-ups if nobody is suspended.
        const auto fill = [&](const auto& next, std::size_t slot, std::set<int> used, int score) -> void {
            if (slot == slots.size())
            {
                best = std::max(best, score);
                return;
            }
            next(next, slot + 1, used, score);
            for (const OwnedCard& card : cards)
                if (card.suspension == 0 && !used.contains(card.id))
                {
                    std::set<int> more = used;
                    more.insert(card.id);
                    next(next, slot + 1, more, score + card.ScoreIn(slots[slot]));
                }
        };
        fill(fill, 0, {}, 0);
        const LineUp found = LineUp::Best(cards, slots, 0);
        // Scores are compared and not men, since different line-ups may be equally good.
        EXPECT_EQ(found.score, best);
        // Adds the score up again from the chosen cards, so the reported number has to belong to
        // the reported line-up.
        int sum = 0;
        std::set<int> used;
        for (std::size_t slot = 0; slot < slots.size(); ++slot)
            if (const int id = found.cards[slot])
            {
                EXPECT_TRUE(used.insert(id).second) << "nobody plays twice";
                sum += cards[std::size_t(id - 1)].ScoreIn(slots[slot]);
            }
        EXPECT_EQ(sum, found.score);
    }
}

TEST(CatalogueTest, TheWorldHoldsTogether)
{
    const Catalogue& world = Catalogue::Get();
    EXPECT_GE(world.cards.size(), 600u);
    std::map<int, int> byLine;
    std::set<QString> names;
    std::map<int, std::vector<int>> overallByLeague;
    for (const CatalogueCard& card : world.cards)
    {
        // insert reports false for a name that is already there, which makes two men of the same
        // name a failure.
        EXPECT_TRUE(names.insert(card.name).second) << card.name.toStdString();
        EXPECT_TRUE(card.age >= 17 && card.age <= 38);
        ++byLine[LineOf(card.places.front())];
        if (LineOf(card.places.front()) == 3)
            EXPECT_GT(card.attack, card.defend) << card.name.toStdString();
        overallByLeague[world.clubs[std::size_t(card.club)].league].push_back(card.overall);
    }
    EXPECT_EQ(byLine[0], int(world.clubs.size())) << "a keeper in every club";
    // The leagues are sorted from the weakest to the strongest.
    double last = 0;
    // A map runs through its keys in rising order, so each league is compared with the one
    // numbered before it.
    for (const auto& [league, all] : overallByLeague)
    {
        const double mean = std::accumulate(all.begin(), all.end(), 0.0) / double(all.size());
        // One point of slack: after a mean of 60 a league with 59.5 passes, one with 58.9 does
        // not.
        EXPECT_GT(mean, last - 1) << league;
        last = mean;
    }
}

TEST_F(ServerTest, WhatItShowsAsAPriceIsWhatItTakes)
{
    const QByteArray token = SignIn("install-0001");
    // Prices are read from what the client is shown, and the balances below are held against them.
    const Json prices = Rpc(token, "config_get_public").body["config"]["pricing"]["actions"];
    const auto money = [&] { return Rpc(token, "wallet_get").body["money"].get<int>(); };
    const int before = money();
    // The spaces around the name are cut off before it is stored.
    EXPECT_EQ(Rpc(token, "player_rename_club", {{"clubName", "  ستاره جنوب "}}).body["clubName"], "ستاره جنوب");
    EXPECT_EQ(money(), before - prices["changeClubName"].get<int>());
    // Six characters as sent but two once trimmed, so the length is measured after trimming.
    EXPECT_EQ(Rpc(token, "player_rename_club", {{"clubName", "  ab "}}).Error(), "auth.club_name_length");
    EXPECT_EQ(money(), before - prices["changeClubName"].get<int>()) << "a refusal costs nothing";

    // Two attackers in goal and in defence: the server knows better.
    Json members = Rpc(token, "userclub_get").body["squad"];
    std::swap(members[0]["slotIndex"], members[10]["slotIndex"]);
    ASSERT_EQ(Rpc(token, "userclub_set_squad", {{"members", members}}).Error(), "");
    // Read after the squad was set, so that only the optimising lies between the two balances.
    const int rich = money();
    const Json better = Rpc(token, "userclub_optimize_lineup").body;
    EXPECT_EQ(better["changed"], true);
    EXPECT_GT(better["gain"], 50);
    EXPECT_EQ(money(), rich - prices["optimizeLineup"].get<int>());
    EXPECT_EQ(Rpc(token, "userclub_optimize_lineup").body["changed"], false);
    EXPECT_EQ(money(), rich - prices["optimizeLineup"].get<int>()) << "nothing better, nothing to pay";

    // Whoever stands in for a banned man is weaker, and still better than no match at all.
    const auto goalkeeper = [&]() -> int {
        const Json club = Rpc(token, "userclub_get").body;
        for (const Json& man : club["squad"])
            if (man["slotIndex"] == 0)
                return man["cardId"];
        return 0;
    };
    const int best = goalkeeper();
    Post("/test/condition", {{"card", best}, {"suspension", 1}});
    EXPECT_EQ(Rpc(token, "userclub_lineup_recommendation").body["hasBetterLineup"], true);
    const Json allowed = Rpc(token, "userclub_optimize_lineup").body;
    EXPECT_EQ(allowed["changed"], true);
    // A change without a gain: the banned man had to go, and whoever replaces him is no
    // improvement in points. So changed can't be derived from gain.
    EXPECT_EQ(allowed["gain"], 0);
    EXPECT_NE(goalkeeper(), best);
    EXPECT_EQ(Rpc(token, "userclub_optimize_lineup").body["changed"], false);

    // A contract costs less than a good man is worth.
    Post("/test/condition", {{"card", goalkeeper()}, {"suspension", 1}});
    Post("/test/condition", {{"card", best}, {"suspension", 0}, {"contract", 0}});
    EXPECT_EQ(Rpc(token, "userclub_optimize_lineup").body["changed"], true);
    EXPECT_EQ(goalkeeper(), best);
    const int left = money();
    EXPECT_EQ(Rpc(token, "userclub_lineup_recommendation").body["hasBetterLineup"], false);
    // The line-up is already the best there is, so a further request neither changes it nor takes
    // money.
    EXPECT_EQ(Rpc(token, "userclub_optimize_lineup").body["changed"], false);
    EXPECT_EQ(money(), left);
}

TEST_F(ServerTest, MalformedSquadsAreRefusedAndChangeNothing)
{
    const QByteArray token = SignIn("install-0001");
    const Json before = Rpc(token, "userclub_get").body;
    const int own = before["squad"][0]["cardId"];
    // A real card, but of another player, so it exists on the server and must still count as not
    // found here.
    const int foreign = Rpc(SignIn("install-0002"), "userclub_get").body["squad"][0]["cardId"];
    // slot is Json and not int, because men outside the eleven have null there.
    const auto row = [](int card, int status, const Json& slot, bool isCaptain = false) -> Json {
        return {
            {"cardId", card}, {"squadStatus", status}, {"slotIndex", slot}, {"sortOrder", 0}, {"isCaptain", isCaptain}};
    };
    const int second = before["squad"][1]["cardId"];
    // An empty fault stands for the general "common.validation", used where the shape or a value
    // is wrong in itself. The others name a broken rule of the squad. Slots run from 0 to 10, so
    // 11 is the first one out of range.
    const struct
    {
        std::string fault;
        Json members;
    } bad[] = {
        {"squad_card_not_found", Json::array({row(foreign, 0, 0)})},
        {"squad_duplicate_player", Json::array({row(own, 0, 0), row(own, 1, nullptr)})},
        {"squad_duplicate_slot", Json::array({row(own, 0, 3), row(second, 0, 3)})},
        {"squad_slot_out_of_range", Json::array({row(own, 0, 11)})},
        {"squad_xi_missing_slot", Json::array({row(own, 0, nullptr)})},
        {"", Json::array({row(own, 7, nullptr)})},
        {"squad_multiple_captains", Json::array({row(own, 0, 0, true), row(second, 0, 1, true)})},
        {"squad_captain_not_in_xi", Json::array({row(own, 1, nullptr, true)})},
        {"squad_captain_not_in_xi", Json::array({row(own, 2, nullptr, true)})},
        {"squad_non_xi_has_slot", Json::array({row(own, 1, 4)})},
        {"", Json::array({7})},
        {"", Json("all")},
        {"", Json::array({{{"cardId", own}, {"isCaptain", "yes"}}})},
    };
    for (const auto& [fault, members] : bad)
    {
        const Reply reply = Rpc(token, "userclub_set_squad", {{"members", members}});
        // Refusals of the game's rules arrive with status 200 as well. The error is in the body.
        EXPECT_EQ(reply.status, 200) << members.dump();
        EXPECT_EQ(reply.Error(), fault.empty() ? "common.validation" : "userclub." + fault) << members.dump();
    }
    // Compares the whole club once after all the attempts, so a row that slipped through in any of
    // them would show.
    EXPECT_EQ(Rpc(token, "userclub_get").body, before);
}

TEST_F(ServerTest, AnAdvertIsWorthOneUnitOnce)
{
    const QByteArray token = SignInRich("install-0001");
    const int card = Rpc(token, "userclub_get").body["squad"][0]["cardId"];
    // With source 1 a renewal is paid for by a watched advert and not by the wallet.
    const auto renew = [&](int steps) {
        return Rpc(token, "player_condition_renew_contract", {{"instanceId", card}, {"steps", steps}, {"source", 1}});
    };
    const auto watch = [&](int unit, const char* network = "adivery") {
        return Rpc(token, "ad_claim_reward", {{"adUnitCode", unit}, {"adProviderName", network}}).Error();
    };
    EXPECT_EQ(renew(1).Error(), "condition.ad_not_watched");
    EXPECT_EQ(watch(14), "ad.unit_not_found");
    EXPECT_EQ(watch(11, "nobody"), "ad.provider_not_found");
    EXPECT_EQ(watch(11), "");
    // A second advert straight after the first comes too soon. The pause is set to 0 further down
    // to get past this.
    EXPECT_EQ(watch(11), "common.rate_limited");
    // One advert pays for one step. Asking for two is refused without using it up, as the next
    // line still succeeds.
    EXPECT_EQ(renew(2).Error(), "condition.ad_limit_exceeded");
    // SignInRich gave contracts of 30 matches, and one step adds 3.
    EXPECT_EQ(renew(1).body["contractMatchesRemaining"], 33);
    EXPECT_EQ(renew(1).Error(), "condition.ad_not_watched");
    Post("/test/lifetimes", {{"advertPauseMs", 0}});
    EXPECT_EQ(watch(11), "");
    // Eleven minutes, 660000 ms, between watching and claiming are more than an advert is good
    // for.
    Post("/test/clock", {{"offsetMs", 11 * 60 * 1000}});
    EXPECT_EQ(renew(1).Error(), "condition.ad_not_watched") << "too late";
}

TEST_F(ServerTest, WhoHasRestedMeanwhileTakesNoKits)
{
    const QByteArray token = SignInRich("install-0001");
    const int card = Rpc(token, "userclub_get").body["squad"][0]["cardId"];
    const auto kits = [&] { return Rpc(token, "wallet_get").body["stamina_point"].get<int>(); };
    const int before = kits();
    Post("/test/condition", {{"card", card}, {"stamina", 75}});
    const auto recover = [&] {
        // Asks for two steps each time. How many kits are really taken is up to the server.
        return Rpc(token, "player_condition_recover", {{"instanceId", card}, {"staminaSteps", 2}}).body["stamina"];
    };
    Post("/test/clock", {{"offsetMs", 30 * 60 * 1000}}); // He stands at 85 now, but his coach still sees 75.
    EXPECT_EQ(recover(), 100);
    // From 75 two steps would have been needed, but from the 85 he has reached by resting one is
    // enough to get to 100, so one kit is taken and not two.
    EXPECT_EQ(kits(), before - 1);
    // He is at 100 already, so asking again costs nothing and is no error either.
    EXPECT_EQ(recover(), 100);
    EXPECT_EQ(kits(), before - 1);
}

TEST_F(ServerTest, ADeviceIsKnownByADigestOfItsIdAlone)
{
    const QByteArray token = SignIn("install-0001");
    EXPECT_EQ(Rpc(token, "analytics_report_device", {{"deviceId", "d-0123456789"}, {"cpu", "x86_64"}}).Error(), "");
    // The id missing, the id empty, and a memory size of zero are each refused.
    for (const Json& bad : {Json{{"cpu", "x86_64"}}, Json{{"deviceId", ""}}, Json{{"deviceId", "d"}, {"memoryMb", 0}}})
        EXPECT_EQ(Rpc(token, "analytics_report_device", bad).Error(), "common.validation") << bad.dump();
    // Both sides of each limit: 1 and 4096 characters are accepted, 0 and 4097 are not.
    for (const int length : {0, 1, 4096, 4097})
        EXPECT_EQ(Rpc(token, "fcm_register_token",
                      {{"token", std::string(std::size_t(length), 'x')}, {"platform", "android"}})
                      .Error(),
                  length == 0 || length > 4096 ? "common.validation" : "");
    QByteArray kept;
    // Recent writes may still be in the write-ahead log beside the data file, so both are
    // searched.
    for (const char* part : {"", "-wal"})
        if (QFile file(server.dataFile + part); file.open(QIODevice::ReadOnly))
            kept += file.readAll();
    // Shows that the report did reach the bytes just read. Without it, not finding the id would
    // prove nothing.
    EXPECT_TRUE(kept.contains("x86_64"));
    EXPECT_FALSE(kept.contains("d-0123456789"));
}

TEST_F(ServerTest, RemindersAreAlwaysStillToCome)
{
    // Spread over the day, so that the server has to plan from different hours.
    for (const int hours : {0, 7, 13, 19})
    {
        Post("/test/clock", {{"offsetMs", hours * 3600 * 1000}});
        // Signs in anew after each move of the clock, since tokens age with it.
        const Json schedule = Rpc(SignIn("install-0001"), "notifications_get_schedule").body;
        // An empty list would let the loop below pass without checking anything.
        ASSERT_FALSE(schedule["notifications"].empty());
        for (const Json& reminder : schedule["notifications"])
        {
            // Measured against the server's own time from the same answer, because its clock has
            // been moved away from the test's.
            const qint64 ahead = reminder["fireAtMs"].get<qint64>() - schedule["serverNowMs"].get<qint64>();
            EXPECT_TRUE(ahead > 0 && ahead <= 24 * 3600 * 1000) << ahead;
        }
    }
}

TEST_F(ServerTest, TheCaptainLeadsTheElevenAndTheBenchKeepsItsSize)
{
    const QByteArray token = SignIn("install-0001");
    const auto squad = [&] { return Rpc(token, "userclub_get").body["squad"]; };
    // Gives the first card with that status: 0 is the eleven, 1 and 2 are the men outside it. 0 as
    // a result means none was found.
    const auto idOf = [&](int standing) {
        for (const Json& man : squad())
            if (man["squadStatus"] == standing)
                return man["cardId"].get<int>();
        return 0;
    };
    for (const int standing : {1, 2})
    {
        EXPECT_EQ(Rpc(token, "userclub_set_captain", {{"cardId", idOf(standing)}}).Error(),
                  "userclub.squad_captain_not_in_xi");
        EXPECT_EQ(Rpc(token, "cards_owned_sell", {{"instanceIds", {idOf(0), idOf(standing)}}}).Error(),
                  "owned_cards.cannot_sell_squadded");
    }
    // 11, 6 and 3 men make 20. A sale is refused as a whole if one of its cards may not be sold.
    EXPECT_EQ(squad().size(), 20u) << "sold together with a starter, the other one stays too";

    // The goalkeeper is captain, and stands up front. Nothing is worse, and he leads them all the same.
    Json members = squad();
    for (Json& man : members)
    {
        // Men without a slot have null there, which doesn't equal 0, so just the goalkeeper
        // becomes captain.
        man["isCaptain"] = man["slotIndex"] == 0;
        if (!man["slotIndex"].is_null())
            man["slotIndex"] = 10 - man["slotIndex"].get<int>();
    }
    // Relies on the first row being the goalkeeper, who held slot 0 before the turn.
    const int captain = members[0]["cardId"];
    ASSERT_EQ(Rpc(token, "userclub_set_squad", {{"members", members}}).Error(), "");
    const Json better = Rpc(token, "userclub_optimize_lineup").body;
    std::map<int, int> standing;
    for (const Json& man : better["squad"])
    {
        ++standing[man["squadStatus"].get<int>()];
        // Holds for all rows: the captain keeps the armband through the reshuffle and nobody else
        // gets one.
        EXPECT_EQ(man["isCaptain"], man["cardId"] == captain);
        if (man["cardId"] == captain)
            EXPECT_EQ(man["squadStatus"], 0);
    }
    // The men may change places, but each group has to keep its size.
    EXPECT_EQ(standing, (std::map<int, int>{{0, 11}, {1, 6}, {2, 3}}));

    // Saves the profile with a given club name and returns the name the server holds afterwards,
    // which may be the old one.
    const auto name = [&](const char* club) {
        return Rpc(token, "player_save_club_profile",
                   {{"coachName", "Sara"}, {"clubName", club}, {"logoId", 1}, {"kitId", 1}})
            .body["clubName"];
    };
    EXPECT_EQ(name("First"), "First");
    EXPECT_EQ(name("Second"), "Second") << "he may not have heard that the first contract arrived";
    ASSERT_EQ(Rpc(token, "league_join", {{"code", "azadegan"}}).Error(), "");
    // Once he has joined a league, saving the profile leaves the name alone. The call brings back
    // "Second" instead of renaming the club for free.
    EXPECT_EQ(name("Third"), "Second") << "another name has its price";
}
