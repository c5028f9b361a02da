/*
 * Drives the card services and their server APIs against a scripted server and checks both what
 * callers receive and the exact JSON that goes out. The fixture shares one server between the
 * configuration service and whatever API a test builds. A test stores a reply under a request
 * name, makes the call, lets the answer arrive, then reads the recorded requests and log lines.
 * Rules that depend on configuration are checked on their defaults first and again after Configure
 * has delivered a document. The condition lookup and the built-in catalogues need no scripted
 * replies.
 */
#include "services/cards/BannerAssets.h"
#include "services/cards/CardCollections.h"
#include "services/cards/CardTiers.h"
#include "services/cards/OutOfSquad.h"
#include "services/cards/PlayerCardService.h"
#include "services/cards/PlayerCondition.h"
#include "services/cards/Progression.h"
#include "services/cards/UniqueAttributes.h"
#include "tests/support/ScriptedServer.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {
// Member order matters: configApi takes the server's services, and config takes configApi along
// with the server's preferences and logger, so the server has to be built first and destroyed
// last.
struct CardsTest : testing::Test
{
    // Starts the fetch without awaiting it, then advances the frames so that the scripted reply is
    // in place when this returns. Readers built earlier on the same config see the new values.
    void Configure(const char* config)
    {
        server.answers["config_get_public"] = config;
        Forget(this->config.FetchAsync({}));
        server.frames.Advance(0.1);
    }
    ScriptedServer server;
    ConfigGameServerApi configApi{server.services};
    ConfigService config{configApi, server.preferences, server.logger};
};

// Goes through the JSON conversion of the model itself, so the cases below cover parsing as well
// as the methods called on the result.
PlayerCardModel Card(const char* json)
{
    return ParseJson(QByteArray(json)).get<PlayerCardModel>();
}
}

TEST_F(CardsTest, PositionsAreRankedAndTiesKeepTheServersOrder)
{
    using enum PositionCode;
    // Detailed server codes fold into coarse positions and a position is listed once: CBL 80 and
    // CBR 80 both become CB, and DMF-M 70 follows as CM. Equal values keep the order of the
    // document, which is why RB and LB at 60 appear both ways round; a parser that sorted its keys
    // would put LB first in both. The unknown code is dropped although its 99 is the highest
    // value.
    const std::pair<const char*, std::vector<PositionCode>> cases[] = {
        {R"({"positions":{"CBL":80,"CBR":80,"DMF-M":70}})", {CB, CM}},
        {R"({"positions":{"CF-M":75,"LWF":90}})", {ST}},
        {R"({"positions":{"RB":60,"LB":60,"??":99}})", {RB, LB}},
        {R"({"positions":{"LB":60,"RB":60}})", {LB, RB}},
        {R"({"positions":{}})", {}},
        {R"({"positions":null})", {}},
        {R"({})", {}},
    };
    for (const auto& [json, expected] : cases)
        EXPECT_EQ(Card(json).PreferredPositions(), expected) << json;
}

TEST_F(CardsTest, ACardIsReadAsItIs)
{
    // The small logo is an empty string, not null, and the card still has to come up with the big
    // one. The unknown field "news" must not upset the parsing.
    const PlayerCardModel card =
        Card(R"({"id":101,"leagueLogoUrl":"big","leagueSmallLogoUrl":"","bannerAssetId":null,"uniqueAttributes":[1],
                 "player":{"id":900,"heightCm":186,"weightKg":null},"news":true})");
    EXPECT_EQ(card.LeagueCardLogoUrl(), "big");
    // Null and absent must look alike to callers: bannerAssetId and weightKg are sent as null,
    // while the age at release is not sent at all.
    EXPECT_FALSE(card.BannerAssetId || card.AgeAtRelease || card.Player->WeightKg);
    EXPECT_EQ(card.Player->HeightCm, 186);
}

TEST_F(CardsTest, EachCatalogueCardIsFetchedOnceAndAFailureIsForgotten)
{
    PlayerCardGameServerApi api(server.services);
    PlayerCardService cards(api, server.logger);
    // The service is passed as a parameter because a coroutine keeps its parameters in its own
    // frame. A capture would live in the temporary lambda object, which is gone once this
    // statement ends.
    Forget([](PlayerCardService& cards) -> Task<> {
        try
        {
            // Nothing is scripted for this request yet, so the server answers with
            // common.not_found and the await throws.
            co_await cards.GetPlayerDetailAsync(5, {});
            ADD_FAILURE();
        }
        catch (const GameServerException& e)
        {
            EXPECT_EQ(e.Error->Key, "common.not_found");
        }
    }(cards));

    server.answers["cards_get_player_card"] = R"({"id":5})";
    const PlayerCardPointer first = server.Get(cards.GetPlayerDetailAsync(5, {}));
    // Compares pointers, not contents: the second call must hand out the very object the first one
    // loaded.
    EXPECT_EQ(first, server.Get(cards.GetPlayerDetailAsync(5, {})));
    // Three calls make two requests. The failed one is not remembered, so the next call asks
    // again; the third is served from what that call loaded.
    EXPECT_THAT(server.Requests("cards_get_player_card"), ElementsAre(R"({"id":5})", R"({"id":5})"));
}

TEST_F(CardsTest, AListAsksOnlyForWhatIsSet)
{
    PlayerCardGameServerApi api(server.services);
    PlayerCardService cards(api, server.logger);
    server.answers["cards_list_players"] = R"({"items":[{"id":1}],"total":1,"page":1,"pageSize":20})";
    int shown = 0;
    const auto show = [&](const PaginatedResult<PlayerCardModel>& page) { shown += page.Total; };
    // The server has no counterpart for GK, so the position is left out of the request and a log
    // line says so. The list is still fetched and shown.
    cards.BindPlayers({.CollectionId = 1, .Position = PositionCode::GK}, show, {});
    // A minimum rating of 0 is a set value and goes out as "ratingMin":0; a test for non-zero
    // would lose it.
    cards.BindPlayers({.CollectionId = 1, .RatingMin = 0, .SortBy = "age"}, show, {});
    // Without a collection no request is sent, just a log line.
    cards.BindPlayers({}, show, {});
    // With nobody to show the page to, no request is sent either; the expected list below has the
    // plain request for collection 1 once, from the GK call.
    cards.BindPlayers({.CollectionId = 1}, nullptr, {});
    server.held = {"cards_list_players"};
    CancellationSource gone;
    // This request does go out, but its caller cancels while the answer is held back, so the page
    // must not reach show.
    cards.BindPlayers({.CollectionId = 2}, show, gone.Token());
    gone.Cancel();
    server.AnswerHeld();
    // Two pages with a total of 1 were delivered; the cancelled one would have made it 3.
    EXPECT_EQ(shown, 2);
    EXPECT_THAT(server.Requests("cards_list_players"),
                ElementsAre(R"({"collectionId":1,"page":1,"pageSize":20})",
                            R"({"collectionId":1,"page":1,"pageSize":20,"ratingMin":0,"sortBy":"age"})",
                            R"({"collectionId":2,"page":1,"pageSize":20})"));
    EXPECT_EQ(server.logger.Count("position filter GK ignored (no server mapping)"), 1);
    EXPECT_EQ(server.logger.Count("requires a CollectionId"), 1);
}

TEST_F(CardsTest, BannersComeFromTheLastRunUntilAllPagesAreThere)
{
    // Builds a page with consecutive ids from first on. The total is that of the whole list, which
    // tells the service how many pages to expect.
    const auto page = [](int first, int count, int total) {
        Json items = Json::array();
        for (int id = first; id < first + count; ++id)
            items.push_back({{"id", id}, {"slug", "new"}});
        return WriteJson({{"items", items}, {"total", total}});
    };
    // Pages of 100, 100 and 50 add up to the total of 250, so a complete load takes exactly three
    // exchanges.
    std::vector<QByteArray> pages{page(1, 100, 250), page(101, 100, 250), page(201, 50, 250)};
    server.http.rule = [&](FakeHttp::Exchange& e) {
        // Page numbers in the request start at 1, hence the minus one on the index. Pages past the
        // end of the vector are refused with 404, which lets the test break the second page by
        // shrinking the vector.
        const std::size_t wanted = ParseJson(e.request.body).at("page").get<std::size_t>();
        wanted <= pages.size() ? e.Answer(pages[wanted - 1]) : e.Answer("no", 404);
    };
    BannerAssetGameServerApi api(server.services);
    BannerAssetService banners(api, server.preferences, server.logger);
    EXPECT_THAT(banners.GetAll(), IsEmpty());
    Forget(banners.EnsureLoadedAsync({}));
    // The second call comes while the first is still loading and must join it; two separate loads
    // would make six exchanges, not three.
    Forget(banners.EnsureLoadedAsync({}));
    server.frames.Advance(0.2);
    EXPECT_EQ(banners.GetAll().size(), 250U);
    EXPECT_EQ(server.http.exchanges.size(), 3U);
    EXPECT_EQ(banners.GetById(250)->Slug, "new");
    // The ids run from 1 to 250, so 0 and 251 are the nearest ones that must find nothing.
    EXPECT_FALSE(banners.GetById(0) || banners.GetById(251));

    // The next run: the second page fails, and the kept list goes on.
    pages.resize(1);
    // A new service on the same preferences stands for a restart of the program: its memory is
    // empty, but the list saved by the first service is there.
    BannerAssetService next(api, server.preferences, server.logger);
    Forget(next.EnsureLoadedAsync({}));
    // No frame has passed since the fetch began, so this banner can only come from the saved list.
    EXPECT_TRUE(next.GetById(250));
    server.frames.Advance(0.2);
    // The first page did arrive with 100 items. Had it been taken over before the second one
    // failed, 100 would be left here, not 250.
    EXPECT_EQ(next.GetAll().size(), 250U);
    EXPECT_EQ(server.logger.Count("Failed to fetch banner assets: "), 1);

    // Cut-off JSON under the cache key. Reading it must end in a log line and an empty list, and
    // the 100 items from the one page that still answers must not be shown as if they were
    // complete.
    server.preferences.SetString("tolvar.cache.bannerAssets", "[{");
    BannerAssetService damaged(api, server.preferences, server.logger);
    Forget(damaged.EnsureLoadedAsync({}));
    server.frames.Advance(0.2);
    EXPECT_THAT(damaged.GetAll(), IsEmpty());
    EXPECT_EQ(server.logger.Count("Failed to load banner asset cache: "), 1);
}

TEST_F(CardsTest, OwnedCardsAreListedMarkedAndSold)
{
    OwnedCardGameServerApi api(server.services, server.paid);
    OwnedCardService owned(api);
    // A null list counts as success with no cards, not as an unexpected answer.
    server.answers["cards_owned_list"] = R"({"items":null})";
    server.answers["cards_owned_mark_seen"] = R"({})";
    server.answers["cards_owned_sell"] = R"({"soldCount":1,"totalPayout":36,"newOwnedCount":19})";
    const auto none = server.Get(owned.GetOwnedAsync({}));
    EXPECT_TRUE(none.IsSuccess() && none.Value().empty());
    // An empty list of ids is still sent, as "instanceIds":[].
    EXPECT_TRUE(server.Get(owned.MarkSeenAsync({}, {})).IsSuccess());
    EXPECT_EQ(server.Get(owned.SellAsync({9, 7}, {})).Value().TotalPayout, 36);
    EXPECT_EQ(server.Requests("cards_owned_mark_seen").last(), R"({"instanceIds":[]})");
    // The ids go out in the order the caller gave them; they are not sorted.
    EXPECT_EQ(server.Requests("cards_owned_sell").last(), R"({"instanceIds":[9,7]})");
}

TEST_F(CardsTest, CardsOutsideTheSquadComeInPagesByCategory)
{
    OutOfSquadGameServerApi api(server.services);
    OutOfSquadService service(api);
    server.answers["cards_owned_list_out_of_squad"] =
        R"({"items":[{"instanceId":18,"id":140,"positions":{"LWF":74},"additionalActiveScore":3}],"total":1})";
    // Keys may be category numbers or names: "0" is Goalkeeper and "Defender" is itself. "Coach"
    // is no known category, so its 4 is dropped and the other counts stay.
    server.answers["cards_owned_unseen_by_category"] = R"({"counts":{"0":1,"Defender":2,"Coach":4}})";
    Forget(service.GetAsync({}, {}));
    const auto page =
        server.Get(service.GetAsync({.Category = PositionCategory::Striker, .Position = PositionCode::ST}, {}));
    // The category is sent even when it is 0, whereas the position appears only if it was set.
    // Both travel as numbers, Striker as 3 and ST as 7.
    EXPECT_THAT(server.Requests("cards_owned_list_out_of_squad"),
                ElementsAre(R"({"category":0,"page":1,"pageSize":20})",
                            R"({"category":3,"page":1,"pageSize":20,"position":7})"));
    const PlayerCardPointer card = page.Value().Items.at(0).ToPlayerCardModel();
    // The model takes the id of the catalogue card, 140, not the 18 of the owned copy.
    EXPECT_EQ(card->Id, 140);
    EXPECT_EQ(card->AdditionalActiveScore, 3);
    EXPECT_THAT(card->PreferredPositions(), ElementsAre(PositionCode::ST));
    const auto unseen = server.Get(service.GetUnseenByCategoryAsync({}));
    EXPECT_EQ(unseen.Value().Counts,
              (std::map<PositionCategory, int>{{PositionCategory::Goalkeeper, 1}, {PositionCategory::Defender, 2}}));
}

TEST_F(CardsTest, AConditionIsAskedForAndBoughtBack)
{
    PlayerConditionGameServerApi api(server.services, server.paid);
    const char* state =
        R"({"instanceId":5,"stamina":60,"maxStamina":100,"injuryLevel":1,"staminaFullAtUnix":1767225600})";
    // All three calls answer with the state of one card, so a single reply serves them; the squad
    // call below wraps the same state in an array.
    for (const char* id : {"player_condition_get", "player_condition_recover", "player_condition_renew_contract"})
        server.answers[id] = state;
    server.answers["player_condition_get_squad"] = "[" + QByteArray(state) + "]";
    EXPECT_EQ(server.Get(api.GetCondition(5, {})).Value().InjuryLevel, PlayerInjuryLevel::Minor);
    Forget(api.Recover({5, 2, true, ConditionRecoverSource::Ad}, {}));
    Forget(api.RenewContract({5, 3}, {}));
    const auto squad = server.Get(api.GetSquad({}));
    EXPECT_EQ(squad.Value().at(0).StaminaFullAtUnix, 1767225600);
    EXPECT_EQ(server.Requests("player_condition_get").last(), R"({"instanceId":5})");
    // The source is sent as a number: Ad is 1. The renewal below names no source and sends 0.
    EXPECT_EQ(server.Requests("player_condition_recover").last(),
              R"({"instanceId":5,"staminaSteps":2,"healInjury":true,"source":1})");
    EXPECT_EQ(server.Requests("player_condition_renew_contract").last(), R"({"instanceId":5,"steps":3,"source":0})");
}

TEST(ConditionTest, ALookupRoundsHalvesToEvenAndTrustsWhoItDoesNotKnow)
{
    const auto state = [](int id, int stamina, int most, int contract) {
        return PlayerConditionState{
            .InstanceId = id, .Stamina = stamina, .MaxStamina = most, .ContractMatchesRemaining = contract};
    };
    std::vector<PlayerConditionState> states{state(1, 1, 3, 0), state(2, 1, 8, 10), state(3, 3, 8, 11),
                                             state(4, 5, 0, 1)};
    // The level stays None here, so this time must not count as a recovery although it is the
    // latest of all.
    states[0].InjuryHealsAtUnix = 900; // Left over from an injury that has healed.
    states[1].InjuryLevel = PlayerInjuryLevel::Severe;
    states[1].InjuryHealsAtUnix = 500;
    states[2].StaminaFullAtUnix = 700;
    states[2].SuspensionMatchesRemaining = 1;
    const SquadConditionLookup lookup(states);
    std::vector<int> percents;
    for (const int id : {1, 2, 3, 4, 9})
        percents.push_back(lookup.StaminaFor(id));
    // Halves go to the even neighbour: 1 of 8 is 12.5 and gives 12, 3 of 8 is 37.5 and gives 38,
    // and 1 of 3 is plainly 33. A maximum of 0 gives 100 and avoids a division by zero, and the
    // unknown card 9 counts as fully rested.
    EXPECT_THAT(percents, ElementsAre(33, 12, 38, 100, 100));
    using enum ContractStatus;
    // With a threshold of 10, no matches left is expired, exactly 10 is expiring and 11 is fine. A
    // card the lookup does not know is fine too.
    EXPECT_EQ(lookup.ContractStatusFor(1, 10), Expired);
    EXPECT_EQ(lookup.ContractStatusFor(2, 10), Expiring);
    EXPECT_EQ(lookup.ContractStatusFor(3, 10), Ok);
    EXPECT_EQ(SquadConditionLookup().ContractStatusFor(3, 10), Ok);
    EXPECT_EQ(lookup.InjuryFor(2), PlayerInjuryLevel::Severe);
    EXPECT_EQ(lookup.InjuryFor(9), PlayerInjuryLevel::None);
    EXPECT_TRUE(lookup.IsSuspended(3) && !lookup.IsSuspended(1) && !lookup.IsSuspended(9));
    // With true the stamina time of card 3 counts as well, so 700 beats the 500 of card 2's
    // injury. With false just the injury remains, and without any recovery the answer is 0.
    EXPECT_EQ(lookup.LatestRecoveryAtUnix({1, 2, 3, 9}, true), 700);
    EXPECT_EQ(lookup.LatestRecoveryAtUnix({1, 2, 3, 9}, false), 500);
    EXPECT_EQ(lookup.LatestRecoveryAtUnix({9}, true), 0);
}

TEST_F(CardsTest, ConditionRulesHaveDefaultsForWhatIsMissingOrBelowOne)
{
    const ConditionConfigReader rules(config);
    using enum PlayerInjuryLevel;
    // Reads everything anew on each call, so the same reader can be checked before and after the
    // configuration arrives.
    const auto values = [&] {
        return std::vector<int>{rules.MaxStaminaFor("Silver"),     rules.RegenPerHour(),
                                rules.QuickRecoveryAmount(),       rules.StaminaCostPerStep(),
                                rules.InjuryRecoveryHours(Severe), rules.InjuryRecoveryHours(Minor),
                                rules.InjuryRecoveryCost(None),    rules.InjuryRecoveryCost(Severe),
                                rules.MaxContractMatchesFor({}),   rules.RenewStepMatches(),
                                rules.ContractExpiringThreshold()};
    };
    EXPECT_THAT(values(), ElementsAre(100, 20, 20, 1, 6, 1, 0, 5, 50, 3, 10));
    EXPECT_EQ(rules.RenewCostPerStep("silver", 1), 12);
    // An index outside the price list still yields a price: 9 gives 24 for silver, and -1 with an
    // empty tier name gives 21.
    EXPECT_EQ(rules.RenewCostPerStep("silver", 9), 24);
    EXPECT_EQ(rules.RenewCostPerStep({}, -1), 21);
    // The lower bound belongs to the band: 70 is already High, 69 is Mid.
    EXPECT_EQ(rules.EnergyBandFor(70), EnergyBand::High);
    EXPECT_EQ(rules.EnergyBandFor(69), EnergyBand::Mid);
    EXPECT_EQ(rules.EnergyBandFor(39), EnergyBand::Low);

    Configure(R"({"revision":1,"config":{"condition":{
        "stamina_rules":{"maxByTier":{"silver":120},"regenPerHour":0,"quickRecoveryAmount":25,"quickRecoveryCost":0},
        "injury_rules":{"recoveryHours":{"minor":2,"severe":-1},"recoveryCost":{"minor":7,"severe":8}},
        "contract_rules":{"renewStepMatches":4,"expiringThreshold":5,"renewCostByTier":{"silver":[0,1],"gold":[]}},
        "readiness_rules":{"energyModifierByStaminaPct":{" 20 ":1,"80":0,"5e1":2,"soon":3,"nan":4}}}}})");
    // Values below one are ignored, so regeneration of 0 stays at 20, a recovery cost of 0 stays
    // at 1 and the severe hours of -1 stay at 6. Valid neighbours in the same objects are taken,
    // such as 2 hours for a minor injury. "Silver" finds the key "silver" and gets 120.
    EXPECT_THAT(values(), ElementsAre(120, 20, 25, 1, 6, 2, 0, 8, 50, 4, 5));
    // Here 0 is a valid price, unlike the amounts above, and the tier name again ignores case. An
    // empty list, as for gold, falls back to the default price.
    EXPECT_EQ(rules.RenewCostPerStep("SILVER", 0), 0);
    EXPECT_EQ(rules.RenewCostPerStep("gold", 1), 26);
    // Keys are read as numbers, so " 20 " and "5e1" count as 20 and 50, while "soon" and "nan" are
    // dropped. The bounds come out highest first, whatever their order in the document.
    EXPECT_THAT(rules.EnergyBandLowerBounds(), ElementsAre(80, 50, 20));
    EXPECT_EQ(rules.EnergyBandFor(20), EnergyBand::Low);
}

TEST_F(CardsTest, ALevelIsReadyExactlyAtItsThreshold)
{
    const auto ready = [](int rank, int xp, std::optional<int> threshold) {
        return ProgressionState{.Xp = xp, .Rank = rank, .MaxRank = 5, .NextXpThreshold = threshold}.ReadyToUpgrade();
    };
    EXPECT_TRUE(ready(1, 45, 45));
    // One point short, already at the highest rank, and no threshold given: none of these is
    // ready, even with 500 points.
    EXPECT_FALSE(ready(1, 44, 45) || ready(5, 500, 113) || ready(1, 500, {}));

    ProgressionGameServerApi api(server.services, server.paid);
    // A refusal by the server arrives as an error in the result, not as an exception, and its
    // params remain strings.
    server.answers["progression_add_xp"] =
        R"({"__error":{"key":"progression.insufficient_xp","code":"VALIDATION_ERROR","params":{"required":"45","have":"10"}}})";
    const auto refused = server.Get(api.AddXp(5, 40, {}));
    EXPECT_EQ(refused.Error().Params.at("have"), "10");
    EXPECT_EQ(server.Requests("progression_add_xp").last(), R"({"instanceId":5,"tokenAmount":40})");
}

TEST_F(CardsTest, TiersDecideWhatACardIsWorth)
{
    // The values sit on both sides of each border: Silver starts at 65 and Gold at 80.
    EXPECT_THAT((std::vector{CardTiers::Of(64), CardTiers::Of(65), CardTiers::Of(79), CardTiers::Of(80)}),
                ElementsAre(CardTier::Bronze, CardTier::Silver, CardTier::Silver, CardTier::Gold));
    const CardSellPricing prices(config);
    const CardCapReader cap(config);
    const auto all = [&] {
        return std::vector{prices.PriceFor(64, 0), prices.PriceFor(64, 3), prices.PriceFor(72, 2),
                           prices.PriceFor(85, 5), cap.MaxOwnedCards(),    cap.MinOwnedCards()};
    };
    EXPECT_THAT(all(), ElementsAre(15, 18, 36, 115, 32, 17));
    Configure(R"({"revision":1,"config":{"cards":{"cap":{"maxOwnedCards":40},"sell_price":{"gold":200}}}})");
    // Overriding one entry leaves its neighbours alone. With 200 for gold the last price rises
    // from 115 to 225, while the bronze and silver prices and the minimum of 17 keep their
    // defaults.
    EXPECT_THAT(all(), ElementsAre(15, 18, 36, 225, 40, 17));
}

TEST_F(CardsTest, TheBuiltInCataloguesAnswerByIdAndPage)
{
    CollectionApiDummy collections("https://content.test");
    CollectionService service(collections, server.logger);
    QStringList seen;
    const auto onPage = [&](const PaginatedResult<CollectionModel>& page) {
        QStringList ids;
        for (const CollectionModel& collection : page.Items)
            ids << QString::number(collection.Id);
        // Written as ids, a slash and the total, so an empty page reads "/4" and differs from no
        // answer at all.
        seen << ids.join(',') + '/' + QString::number(page.Total);
    };
    // There are four collections, so page 3 of size 3 is empty but still reports the total. Of the
    // seven pairs five are answered and two end as logged failures. The last one tests the
    // arithmetic: an offset near 2^60 does not fit a 32-bit int.
    for (const auto& [page, size] : {std::pair{1, 3}, {2, 3}, {3, 3}, {1, 0}, {0, 3}, {1, -1}, {1 << 30, 1 << 30}})
        service.BindCollections(onPage, page, size, {});
    service.BindCollectionBySlug("hero-2025", [&](const CollectionModel& c) { seen << c.BannerUrl; }, {});
    // Slugs are compared with their case, so the capital H finds nothing and the callback must
    // stay silent.
    service.BindCollectionBySlug("Hero-2025", [&](const CollectionModel&) { seen << "wrong"; }, {});
    service.BindCollectionRoster(
        3, [&](const CollectionRosterModel& r) { seen << QString::number(r.PlayerCollectionDataIds.size()); }, {});
    service.BindCollectionRoster(5, [&](const CollectionRosterModel&) { seen << "wrong"; }, {});
    // No callback may run inside the Bind call itself; the answers come with later frames.
    EXPECT_TRUE(seen.isEmpty());
    server.frames.Advance(0.3);
    EXPECT_EQ(seen, (QStringList{"1,2,3/4", "4/4", "/4", "/4", "/4",
                                 "https://content.test/collections/hero-2025/banner.png", "0"}));
    EXPECT_EQ(server.logger.Count("Failed to fetch collections"), 2);
    EXPECT_EQ(server.logger.Count("Collection not found: slug=Hero-2025"), 1);
    EXPECT_EQ(server.logger.Count("Collection not found: id=5"), 1);

    UniqueAttributeApiDummy attributes;
    UniqueAttributeService attributeService(attributes, server.logger);
    std::vector<int> ids;
    // The results follow the order of the request, not of the catalogue, and the unknown 9 is
    // skipped without spoiling the rest.
    attributeService.BindUniqueAttributes({3, 9, 1},
                                          [&](const std::vector<UniqueAttributeModel>& found) {
                                              for (const auto& attribute : found)
                                                  ids.push_back(attribute.Id);
                                          },
                                          {});
    attributeService.BindUniqueAttribute(2,
                                         [&](const UniqueAttributeModel& found) {
                                             const auto meta = found.ParseMeta<TrainingMeta>();
                                             EXPECT_THAT(meta.XpPerLevel, ElementsAre(100, 300, 0));
                                             EXPECT_THAT(meta.XpBoostCostPerLevel.Coins, ElementsAre(30, 60, 0));
                                             ids.push_back(meta.MaxLevel);
                                         },
                                         {});
    CancellationSource gone;
    attributeService.BindUniqueAttribute(
        4, [&](const UniqueAttributeModel&) { ids.push_back(-1); }, gone.Token());
    gone.Cancel();
    // Attribute 4 does not exist. Asked for twice, it is logged once, because the cancelled
    // request above ends silently.
    attributeService.BindUniqueAttribute(4, [&](const UniqueAttributeModel&) { ids.push_back(-1); }, {});
    server.frames.Advance(0.3);
    EXPECT_THAT(ids, ElementsAre(3, 1, 3));
    EXPECT_EQ(server.logger.Count("UniqueAttribute 4 not found"), 1);
}
