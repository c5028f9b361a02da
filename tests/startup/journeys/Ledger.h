/*
 * Compares what the server says a player has with what the services of his running game hold. The
 * server is asked through an HTTP client of its own with the player's stored token, so the answers
 * do not pass through the game's services. AgreesWithServer waits until the game is settled and
 * then repeats the comparison until nothing differs or the time is up. Possessions also serves
 * alone, as a snapshot to be compared before and after an action.
 */
#pragma once

#include "foundation/popups/loading/LoadingService.h"
#include "server/payments/PaidCalls.h"
#include "services/cards/PlayerConditionService.h"
#include "services/club/SquadSnapshot.h"
#include "services/league/LeagueService.h"
#include "services/packs/PacksService.h"
#include "tests/startup/journeys/Player.h"

/// What a player really has, and whether his game knows it.
class Ledger
{
public:
    explicit Ledger(Player& player) : player(player) {}

    /// The server's own answer, whatever the line does to those for the game.
    Json AsksServer(const QString& procedure, const Json& request = Json::object())
    {
        HttpRequest wish;
        wish.method = "POST";
        wish.url = QUrl(player.server + "/rpc/" + procedure);
        wish.body = WriteJson(request);
        // Loads the session and builds the headers at each call, not once outside, so that a
        // second try carries the token that has been renewed in between. A session must already be
        // stored, as its pointer is used unchecked.
        const auto ask = [&] {
            const SessionPointer session = SessionStore(*player.preferences).Load();
            wish.headers = {{"Content-Type", "application/json"},
                            {"Authorization", "Bearer " + session->AuthToken.toUtf8()}};
            HttpClient http(true);
            return player.Awaits(http.SendAsync(wish));
        };
        HttpReply reply = ask();
        // Tries again once only. A 401 followed by a 200 passes; a second 401 fails the
        // expectation below and gives a null Json.
        if (reply.status == 401)
        { // The server's clock has been changed. The game renews its token with the next call.
            player.Awaits(player.Get<IPlayerProfileApi>().GetClubProfileAsync({}));
            reply = ask();
        }
        EXPECT_TRUE(reply.IsSuccess()) << qPrintable(procedure) << " " << reply.status;
        return reply.IsSuccess() ? ParseJson(reply.body) : Json();
    }
    /// What can be lost or paid twice, as the server has it.
    Json Possessions()
    {
        Json wallet = AsksServer("wallet_get");
        const Json owned = AsksServer("cards_owned_list");
        // Keyed by the card's id, so the order of the server's list does not matter: cards 7 and
        // 12 become the keys "7" and "12", each with its progression. A card that is gained, lost
        // or trained changes the snapshot.
        Json cards = Json::object();
        for (const Json& card : owned.at("items"))
            cards[std::to_string(card.at("id").get<int>())] = card.at("progression");
        const Json chests = AsksServer("lucky_box_list");
        Json boxes = Json::array();
        for (const Json& box : chests.at("boxes"))
            boxes.push_back(box.at("id"));
        // Energy comes as an object. Only its value is kept, so that its other fields cannot make
        // two snapshots differ.
        wallet["energy"] = wallet.at("energy").at("value");
        return {{"wallet", wallet}, {"cards", cards}, {"packs", AsksServer("packs_inventory")}, {"boxes", boxes}};
    }
    qint64 clockAheadMs = 0; // the server's, of this machine's
    // Settled means that no loading sign is up, that PaidCalls would let a call begin, and that
    // the eight facts listed are fresh. The checks run in this order, so TryBegin is not called
    // while the sign is shown.
    bool IsSettled()
    {
        using enum Fact;
        return !player.Get<LoadingService>().IsShown() && player.Get<PaidCalls>().TryBegin({}) &&
               player.Get<FreshFacts>().AreFresh({Wallet, Shop, Packs, LuckyBoxes, League, Squad, Conditions, Profile});
    }
    /// What the game shows is what he has.
    void AgreesWithServer()
    {
        // Only an expectation: if the game does not settle, the comparison still runs and tells
        // what differs.
        EXPECT_TRUE(player.Waits([this] { return IsSettled(); }, 40)) << "the game never learned how it stands";
        QElapsedTimer timer;
        timer.start();
        QString difference = Difference();
        // Each round asks the server anew, as the game may still be catching up. The time is
        // looked at between rounds, so a round that begins just before the 8000 ms are over is
        // still finished and counts.
        while (!difference.isEmpty() && timer.elapsed() < 8000)
        {
            // Keeps the event loop running, without which the game could not take in any answer
            // meanwhile.
            QTest::qWait(300);
            difference = Difference();
        }
        EXPECT_TRUE(difference.isEmpty()) << "the game shows something else than he has: " << qPrintable(difference);
    }

private:
    /// Collects what the game takes for something else than it is.
    struct Comparison
    {
        template <class T>
        void operator()(const QString& what, const T& shown, const T& real)
        {
            // Writes straight into a new entry of the list. A shown 500 against a real 450 coins
            // becomes "coin: 500 for 450".
            if (!(shown == real))
                QDebug(&found.emplace_back()).nospace().noquote() << what << ": " << shown << " for " << real;
        }
        /// For all that either knows of.
        void operator()(const QString& what, std::map<int, QString> shown, std::map<int, QString> real)
        {
            // The braces hold copies of both maps, so entries can be added to the originals while
            // the loop runs. An id that one side lacks reads as an empty text there. The exchange
            // sets the shown text to the real one, so that the second pass does not report it
            // again: with shown {7: a} and real {7: b, 9: c}, the first pass reports 7 and the
            // second only 9.
            for (const auto& known : {shown, real})
                for (const auto& [id, text] : known)
                    if (shown[id] != real[id])
                        operator()(what + QStringLiteral(" %1").arg(id), std::exchange(shown[id], real[id]), real[id]);
        }
        QStringList found;
    };

    // Runs through the comparisons without stopping at the first difference, so one failure names
    // them together. An empty text means that both sides agree.
    QString Difference()
    {
        Comparison compare;
        const Json truth = Possessions();
        // Pairs the game's name of a currency with the server's; they differ for stamina and
        // health. The first pair is spelled out because the type of the others is deduced from it.
        for (const auto& [shown, name] : {std::pair("coin", "coin"),
                                          {"money", "money"},
                                          {"token", "token"},
                                          {"stamina", "stamina_point"},
                                          {"health", "health_point"}})
        {
            const CurrencyAmount* balance = player.Get<ICurrencySource>().Current()->TryGet(shown);
            // A currency the game does not know counts as -1, so that it is told apart from a
            // balance of 0.
            compare(shown, balance ? balance->Value : -1, truth["wallet"][name].get<qint64>());
        }
        // Chests are compared by number alone, and only once the game has loaded them. The same
        // condition holds for the packs below.
        if (const auto& chests = player.Get<LuckyBoxService>(); chests.IsLoaded())
            compare("chests", qint64(chests.Unopened().size()), qint64(truth["boxes"].size()));
        if (const auto& packs = player.Get<PacksService>(); packs.IsInventoryLoaded())
            compare("packs", Counted(packs.GetCachedInventory()), Counted(truth["packs"].get<PackInventory>()));
        CompareSquad(compare, truth["cards"]);
        CompareConditions(compare);
        CompareLeague(compare);
        CompareProfile(compare);
        return compare.found.join(", ");
    }
    // Makes a text that does not depend on the order of the entries: two of pack A and one of pack
    // B give "1 B+2 A" either way.
    static QString Counted(const PackInventory& packs)
    {
        QStringList kinds;
        for (const PackInventoryEntry& pack : packs)
            kinds << QStringLiteral("%1 %2").arg(pack.Quantity).arg(pack.PackCode);
        kinds.sort();
        return kinds.join('+');
    }
    void CompareSquad(Comparison& compare, const Json& cards)
    {
        const SquadSnapshotPointer squad = player.Get<SquadSnapshotService>().GetSnapshot();
        if (!squad)
            return; // Nobody has asked for it yet.
        // One text for each card, so that a wrong slot, status or captain shows up as a single
        // difference. Slot 4, status 1 and the armband read "4 in 1, captain"; a man without a
        // slot has -1.
        const auto places = [](const UserClubResponse& club) {
            std::map<int, QString> all;
            for (const SquadMember& man : club.Squad)
                all[man.CardId] = QStringLiteral("%1 in %2%3")
                                      .arg(man.SlotIndex.value_or(-1))
                                      .arg(int(man.SquadStatus))
                                      .arg(QLatin1String(man.IsCaptain ? ", captain" : ""));
            return all;
        };
        const auto real = AsksServer("userclub_get").get<UserClubResponse>();
        compare("formation", squad->Club().Club.FormationId.value_or(0), real.Club.FormationId.value_or(0));
        compare("place of", places(squad->Club()), places(real));
        const auto level = [](const CardProgressionSummary& growth) {
            return QStringLiteral("%1 with %2").arg(growth.Rank).arg(growth.Xp);
        };
        // The game's levels come from its squad snapshot, the real ones from the cards Possessions
        // has fetched. Json keys are texts, hence the stoi. Rank 3 with 120 points reads "3 with
        // 120".
        std::map<int, QString> shown, levels;
        for (const auto& [id, growth] : squad->ProgressionByInstanceId())
            shown[id] = level(growth);
        for (const auto& [id, growth] : cards.items())
            levels[std::stoi(id)] = level(growth.get<CardProgressionSummary>());
        compare("level of", shown, levels);
        compare("men", squad->OwnedCardCount(), int(cards.size()));
    }
    void CompareConditions(Comparison& compare)
    {
        // What a rest or a doctor's time has mended since needs no new answer.
        const qint64 now = (FrameLoop::Current().WallTimeMs() + clockAheadMs) / 1000;
        // Times that have passed are written as 0 on both sides. At second 1000, a stamina time of
        // 990 in the game and 0 on the server both read "fresh at 0". An injury that heals exactly
        // now counts as healed, and its level is then left out too.
        const auto text = [now](const PlayerConditionState& man) {
            const bool isHurt = man.InjuryHealsAtUnix > now;
            return QStringLiteral("fresh at %1, hurt %2 until %3, banned for %4, bound for %5")
                .arg(man.StaminaFullAtUnix > now ? man.StaminaFullAtUnix : 0)
                .arg(isHurt ? int(man.InjuryLevel) : 0)
                .arg(isHurt ? man.InjuryHealsAtUnix : 0)
                .arg(man.SuspensionMatchesRemaining)
                .arg(man.ContractMatchesRemaining);
        };
        std::map<int, QString> shown, real;
        for (const Json& item : AsksServer("player_condition_get_squad"))
        {
            const auto man = item.get<PlayerConditionState>();
            real[man.InstanceId] = text(man);
            // A man the game does not know is left out of shown. As soon as it knows one of the
            // others, he is reported with an empty text.
            if (const PlayerConditionState* known = player.Get<PlayerConditionService>().Find(man.InstanceId))
                shown[man.InstanceId] = text(*known);
        }
        if (!shown.empty()) // Nobody has asked yet.
            compare("condition of", shown, real);
    }
    void CompareLeague(Comparison& compare)
    {
        const LeagueService& league = player.Get<LeagueService>();
        // Without a season the next match is not looked at. The match is told by the opponent's
        // name, which is the away club if the player is at home. A season without a row for him
        // has -1 points, which differs from 0.
        const auto text = [](const std::optional<ActiveLeagueStatus>& season, const std::optional<NextMatch>& next) {
            if (!season)
                return QStringLiteral("none");
            return QStringLiteral("%1, week %2, %3 points, next %4")
                .arg(season->LeagueCode)
                .arg(season->CurrentWeek)
                .arg(season->UserRow ? season->UserRow->Points : -1)
                .arg(!next ? QString() : (next->IsHome ? next->Away : next->Home).Name);
        };
        const Json season = AsksServer("league_get_active");
        const Json next = AsksServer("league_get_next_match");
        // The server answers null when there is no season or no match. That has to become an empty
        // optional before the conversion, as null cannot be read as a status.
        compare("league", text(league.Current(), league.NextMatch()),
                text(season.is_null() ? std::nullopt : std::optional(season.get<ActiveLeagueStatus>()),
                     next.is_null() ? std::nullopt : std::optional(next.get<NextMatch>())));
    }
    void CompareProfile(Comparison& compare)
    {
        const ClubProfileState& profile = player.Get<ClubProfileState>();
        const auto real = AsksServer("player_get_club_profile").get<ClubProfileResponse>();
        compare("club", profile.ClubName(), real.ClubName);
        compare("coach", profile.CoachName(), real.CoachName);
        compare("crest", profile.LogoId(), real.LogoId);
        compare("kit", profile.KitId(), real.KitId);
    }

    // Held by reference, so the player must outlive the ledger. His services are fetched through
    // him at each use and none is kept here, which lets a ledger go on after the game has been
    // restarted.
    Player& player;
};
