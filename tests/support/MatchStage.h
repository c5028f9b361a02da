/*
 * Plays matches through the real MatchService while a fake server in the same process answers from
 * data that the test sets. The constructor signs in, hangs `Serve` on the fake line and binds the
 * services; `Start` then opens a match, and `Next` fetches the stretches that follow. `Serve`
 * picks a reply by procedure name, and each new request to go on takes the next entry of `answers`
 * and leaves one in `asked`. A reply can be refused, lost or held back; a held one stays in `held`
 * until the test lets it go. Fill `answers` and the other settings before the call that shall see
 * them.
 */
#pragma once

#include "engine/container/Container.h"
#include "foundation/popups/toast/IToastService.h"
#include "server/ServerInstallers.h"
#include "services/cards/CardInstallers.h"
#include "services/club/ClubInstallers.h"
#include "services/experiments/Experiments.h"
#include "services/luckybox/LuckyBoxService.h"
#include "services/match/AutoSubstitutionPlanner.h"
#include "services/match/MatchInstaller.h"
#include "services/packs/PacksService.h"
#include "tests/support/ServerRoad.h"
#include "tests/support/SomeCards.h"

#include <deque>
#include <set>

/// A match against a server whose answers the test writes. The eleven are the cards 1 to 11 in their slots, the bench
/// 12 to 18.
class MatchStage : public ServerRoad
{
public:
    using Changes = std::vector<SubstitutionRequest>;

    /// What happens in a stretch: `{31, "injury", 7}` is the user's, with a card; a goal without one is the opponent's.
    struct Told
    {
        int minute;
        // Only the pointer is kept, so the text must live until `Write` has turned it into JSON; a
        // string literal does.
        const char* type;
        int card = 0;
    };
    /// How the server answers the next request to go on.
    struct Answer
    {
        // With a value such as 60 the reply says that the match is paused at that minute, and a
        // further request is expected.
        int pausedAt = 0; // 0: that was the end
        std::vector<Told> highlights;
        const char* refusal = nullptr;
        bool isLost = false;
        bool isHeld = false; // until `Release`
        int forfeitAt = 0;   // The match ended early, 0 to 3.
    };
    // One request to go on, as the server saw it. Repeats that the transport makes after a lost
    // reply add no entry.
    struct Asked
    {
        Changes changes;
        QByteArray id;
    };

    MatchStage()
    {
        // The session is stored before the container builds its first service, so the services
        // start with a signed-in player.
        SignIn();
        // The rule keeps `this`, so a stage must stay where it was made and can't be copied or
        // moved.
        http.rule = [this](FakeHttp::Exchange& exchange) { Serve(exchange); };
        Bind(container);
        match = &container.Get<MatchService>();
    }
    /// All that a match needs, over this server.
    void Bind(Container& c)
    {
        // It takes the container as a parameter so that a test can fill a second one over the same
        // server and preferences, as if the game had been started anew.
        c.Instance<FakeLogger>(logger).As<IRestLogger>();
        c.Instance<MemoryPreferences>(preferences).As<IPreferences>();
        c.Instance<SeededRandom>(random).As<IRandom>();
        c.Instance<RpcServices>(services);
        c.Instance<PaidCalls>(paid);
        c.Instance<FreshFacts>(facts);
        // The braces form one list with a single element type, so an installer fits in here only
        // if its `InstallBindings` has the same signature as the others.
        for (const auto install :
             {GameStateInstaller::InstallBindings, ConfigInstaller::InstallBindings,
              ExperimentsInstaller::InstallBindings, PlayerCardInstaller::InstallBindings,
              OwnedCardInstaller::InstallBindings, PlayerConditionInstaller::InstallBindings,
              ProgressionInstaller::InstallBindings, CardsConfigInstaller::InstallBindings,
              ClubInstaller::InstallBindings, KitInstaller::InstallBindings, LogoInstaller::InstallBindings,
              SquadSnapshotInstaller::InstallBindings, PacksInstaller::InstallBindings,
              LuckyBoxInstaller::InstallBindings, LeagueInstaller::InstallBindings, MatchInstaller::InstallBindings})
            install(c);
        c.Single<FormationApiDummy>().As<IFormationApi>();
        c.Single<FormationService, IFormationApi, IRestLogger>();
    }

    /// What the server tells at the next start; the first stretch ends at half time unless the test says otherwise.
    void WriteStart(int pausedAt = 45, const std::vector<Told>& highlights = {})
    {
        // `isHome` is read here and not when the request arrives, so set it first. The user's side
        // gets the key "USER" and the opponent "4". A `pausedAt` of 45 is the plain half time and
        // is sent with `paused` false; 30 is sent with `paused` true.
        start = {{"fixtureId", 7},
                 {"week", 1},
                 {"maxSubstitutions", 5},
                 {"seed", 12},
                 {"homeTeam", {{"teamKey", isHome ? "USER" : "4"}, {"name", "رقیب"}}},
                 {"awayTeam", {{"teamKey", isHome ? "4" : "USER"}, {"name", "رقیب"}}},
                 {"firstHalf", {{"highlights", Write(highlights)}}},
                 {"paused", pausedAt != 45},
                 {"pausedAt", pausedAt}};
    }
    Result<> Start(int pausedAt = 45, const std::vector<Told>& highlights = {})
    {
        // `start` has to be written before the call, as `Serve` sends whatever it holds at that
        // moment.
        WriteStart(pausedAt, highlights);
        return Get(match->StartNextMatchAsync({}), 1);
    }
    /// Replaces men in the eleven as the squad page does.
    Task<Result<>> Change(const Changes& changes)
    {
        // Works on copies of the current lists. For 7 out and 12 in, 12 takes the place of 7 in
        // the eleven and 7 the place of 12 on the bench, so both lists keep their length and
        // order. Changes apply one after another, so a later one may take off a man who has just
        // come on. An id that isn't in a list leaves that list as it is.
        std::vector<int> xi = match->CurrentXi();
        std::vector<int> bench = match->CurrentBench();
        for (const SubstitutionRequest& change : changes)
        {
            std::ranges::replace(xi, change.OutCardId, change.InCardId);
            std::ranges::replace(bench, change.InCardId, change.OutCardId);
        }
        return match->ApplyInMatchLineupChangeAsync(xi, bench, match->CurrentCaptainId(), match->CurrentFormationId(),
                                                    {});
    }
    Result<> ChangeNow(const Changes& changes) { return Get(Change(changes), 3); }
    /// The next stretch, as the engine takes it. Null when there is none.
    HalfSegmentPointer Next()
    {
        HalfSegmentPointer next;
        // A cancelled wait counts as no stretch: the exception ends here and `next` stays null.
        Forget([](Task<HalfSegmentPointer> task, HalfSegmentPointer* next) -> Task<> {
            try
            {
                *next = co_await task;
            }
            catch (const Cancelled&)
            {
            }
        }(match->NextAsync({}), &next));
        frames.Advance(3);
        return next;
    }
    void Play(const HalfSegment& segment)
    {
        // Only moments that carry an incident are reported back to the service; the others are
        // passed over.
        for (const MatchMoment& moment : segment.Moments)
            if (moment.Incident)
                match->ApplyPlayedIncident(*moment.Incident);
    }
    void Release()
    {
        // `held` is cleared before the reply goes out, so a second call sends nothing and only
        // lets frames pass. It is meant for an `isHeld` answer, whose content waits in
        // `heldAnswer`.
        if (held)
            Reply(*std::exchange(held, nullptr), heldAnswer);
        frames.Advance(0.1);
    }
    // The counterpart of `isSilent`: the waiting call goes through `Serve` from the beginning, so
    // its name stands in `order` twice. A call must be waiting, and no frames pass here.
    void AnswerSilent() { Serve(*std::exchange(held, nullptr)); }
    std::set<int> Xi() { return {match->CurrentXi().begin(), match->CurrentXi().end()}; }

    bool isHome = true;
    // Taken from the front, one for each new request to go on. When none is left, the last one is
    // given again.
    std::deque<Answer> answers;
    std::vector<Asked> asked;
    int acknowledged = 0;
    // A name stays refused until the test takes it out.
    std::set<QString> broken; // procedures that are refused
    bool isSilent = false;    // The next call has no answer yet.
    // The reply to `league_play_next`. Within this class the name hides `ServerRoad::start`, the
    // time at which the clock begins.
    Json start;
    // The slot of card n stands at n - 1, so there must be at least eleven entries. Swapping the
    // first two puts card 1 in slot 1 and card 2 in slot 0.
    std::vector<int> squadSlots{0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10};
    Json condition = Json::array();
    Container container;
    MatchService* match = nullptr;

private:
    static Json Write(const std::vector<Told>& highlights)
    {
        Json list = Json::array();
        for (const Told& told : highlights)
        {
            // `{31, "injury", 7}` becomes minute 31, side "home" and `cardId` 7. Card 0 means no
            // card, which gives side "away" and no card id at all.
            Json line{{"minute", told.minute}, {"side", told.card ? "home" : "away"}, {"type", told.type}};
            // The string_view makes this a comparison of the text; two `const char*` would be
            // compared by address. A goal names its card under a key of its own.
            if (told.card)
                line[told.type == std::string_view("goal") ? "scorerCardId" : "cardId"] = told.card;
            list.push_back(line);
        }
        return list;
    }
    static void Refuse(FakeHttp::Exchange& exchange, const char* key)
    {
        exchange.Answer(WriteJson({{"__error", {{"code", "CONFLICT"}, {"key", key}}}}));
    }
    static void Reply(FakeHttp::Exchange& exchange, const Answer& answer)
    {
        // A lost reply goes before a refusal, and both before any content.
        if (answer.isLost)
            return exchange.Break();
        if (answer.refusal)
            return Refuse(exchange, answer.refusal);
        // The score doesn't follow from the highlights: it is 2 to 1 for the user, or 0 to 3 when
        // `forfeitAt` is set, and it is sent with a pause as well. The minutes that don't apply
        // are sent as null instead of 0.
        exchange.Answer(WriteJson({{"secondHalf", {{"highlights", Write(answer.highlights)}}},
                                   {"paused", answer.pausedAt != 0},
                                   {"pausedAt", answer.pausedAt ? Json(answer.pausedAt) : Json()},
                                   {"forfeit", answer.forfeitAt != 0},
                                   {"forfeitMinute", answer.forfeitAt ? Json(answer.forfeitAt) : Json()},
                                   {"result",
                                    {{"userGoals", answer.forfeitAt ? 0 : 2},
                                     {"oppGoals", answer.forfeitAt ? 3 : 1},
                                     {"outcome", answer.forfeitAt ? "loss" : "win"}}},
                                   {"xp", {{{"ownedCardId", 1}, {"xpGained", 12}, {"rating", 8}}}},
                                   {"cardResults", {{{"ownedCardId", 1}}, {{"ownedCardId", 2}}}},
                                   {"luckyBoxIds", {9}}}));
    }

protected:
    void Serve(FakeHttp::Exchange& exchange)
    {
        const QString procedure = exchange.Path().section('/', -1);
        const Json request = exchange.request.body.isEmpty() ? Json() : ParseJson(exchange.request.body);
        // Noted before anything is decided, so silent and refused calls are in the list too.
        order << procedure;
        // The exchange resets the flag, so just one call is left waiting, whatever its procedure.
        // Nothing but its name is recorded yet.
        if (std::exchange(isSilent, false))
        {
            held = &exchange;
            return;
        }
        if (broken.contains(procedure))
            return Refuse(exchange, "common.internal");
        if (procedure == "league_play_second_half")
        {
            const QByteArray id = exchange.Header("X-Request-Id");
            // A repeat is known by the same request id right after a lost reply. The same id after
            // the third loss counts as a new request, because `isLosing` is false by then.
            const bool isTriedAgain = !asked.empty() && asked.back().id == id && isLosing;
            // A copy, as `pop_front` below destroys the entry in the queue. Before any answer was
            // given `last` is a default one, so an empty queue ends the match with a win.
            const Answer answer = isTriedAgain || answers.empty() ? last : answers.front();
            if (!isTriedAgain)
            {
                asked.push_back({request.at("substitutions").get<Changes>(), id});
                if (!answers.empty())
                    answers.pop_front();
            }
            last = answer;
            // The transport tries three times by itself.
            tries = isTriedAgain ? tries + 1 : 1;
            // One lost answer covers all three tries: `tries` goes 1, 2, 3, the flag is true,
            // true, false, and `asked` gets a single entry. The next request then takes the next
            // answer.
            isLosing = answer.isLost && tries < 3;
            if (!answer.isHeld)
                return Reply(exchange, answer);
            held = &exchange;
            heldAnswer = answer;
        }
        else if (procedure == "league_play_next")
            exchange.Answer(WriteJson(start));
        else if (procedure == "league_ack_match_start")
        {
            ++acknowledged;
            exchange.Answer(R"({"acked":true})");
        }
        else if (procedure == "league_get_active")
            exchange.Answer(WriteJson({{"status", 0}, {"userRow", {{"rank", 4}}}}));
        else if (procedure == "userclub_get")
        {
            // Cards 1 to 11 have status 0 and a slot, the bench has status 1 and null for the
            // slot. `sortOrder` falls as the id rises, 8 for card 12 and 2 for card 18, so sorting
            // by it gives another order than sorting by id.
            Json squad = Json::array();
            for (int card = 1; card <= 18; ++card)
                squad.push_back({{"cardId", card},
                                 {"squadStatus", card <= 11 ? 0 : 1},
                                 {"slotIndex", card <= 11 ? Json(squadSlots[std::size_t(card - 1)]) : Json()},
                                 {"sortOrder", 20 - card},
                                 {"isCaptain", card == 9}});
            exchange.Answer(WriteJson({{"club", {{"name", "یاران"}, {"formationId", 1}}}, {"squad", squad}}));
        }
        else if (procedure == "cards_owned_list")
        {
            // The owned card and the player card behind it have different ids, 7 and 107 for
            // instance, so a mix-up of the two shows in a test.
            Json items = Json::array();
            for (int card = 1; card <= 18; ++card)
                items.push_back({{"id", card}, {"playerCardId", 100 + card}});
            exchange.Answer(WriteJson({{"items", items}}));
        }
        else if (procedure == "cards_get_player_card")
            exchange.Answer(WriteJson(Json(*SomeCard(request.at("id").get<int>()))));
        else if (procedure == "player_condition_get_squad")
            exchange.Answer(WriteJson(condition));
        else if (procedure == "progression_get")
            exchange.Answer(R"({"xp":30,"rank":1,"maxRank":5})");
        else if (procedure == "kits_list" || procedure == "logos_list" || procedure == "packs_inventory")
            exchange.Answer("[]");
        else
            exchange.Answer("{}");
    }

private:
    Answer last;
    int tries = 0;
    bool isLosing = false;
    FakeHttp::Exchange* held = nullptr;
    Answer heldAnswer;

public:
    QStringList order;
};
