/*
 * Runs the club, kit, logo, trophy and squad snapshot services against a scripted server and
 * checks results, requests, their order and the log. Holding a reply back lets a test cancel a
 * caller or destroy a service while its request is under way. The snapshot tests join the club,
 * the owned cards and the catalogue cards into one object. They then check that later changes
 * publish a new object and leave the old one as it was, and that calls which change nothing do not
 * raise Changed.
 */
#include "services/club/KitService.h"
#include "services/club/LogoService.h"
#include "services/club/SquadSnapshot.h"
#include "services/club/Trophies.h"
#include "tests/support/ScriptedServer.h"

#include <QRegularExpression>

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {
// The order of declaration is the order of construction: state, api and clubs all draw on the
// server, and clubs on api.
struct ClubTest : testing::Test
{
    ScriptedServer server;
    GameStateMain state{server.preferences};
    ClubGameServerApi api{server.services, server.paid};
    ClubService clubs{api, server.logger};
};

struct SquadSnapshotTest : ClubTest
{
    SquadSnapshotTest()
    {
        // Two copies of the same card in the squad, another card, one outside it, and a row for a card that was sold.
        server.answers["userclub_get"] =
            R"({"club":{"id":1,"formationId":7},"squad":[{"cardId":1,"slotIndex":0},{"cardId":2,"squadStatus":1},
                {"cardId":99},{"cardId":3}]})";
        server.answers["cards_owned_list"] =
            R"({"items":[{"id":1,"playerCardId":10,"isNew":true,"stats":{"goals":4}},
                {"id":2,"playerCardId":10,"progression":{"rank":2,"readyToUpgrade":true}},
                {"id":3,"playerCardId":11},{"id":4,"playerCardId":12,"isNew":true}]})";
        // This reply serves any catalogue request, so the cards 10 and 11 both come back with id
        // 10.
        server.answers["cards_get_player_card"] = R"({"id":10,"baseOverall":70,"additionalActiveScore":1})";
    }
    // Loads just once: with a snapshot in place another call raises no change. The result is null
    // if the load failed.
    SquadSnapshotPointer Load()
    {
        Forget(squad.EnsureLoadedAsync({}));
        server.frames.Advance(0.2);
        return squad.GetSnapshot();
    }
    OwnedCardGameServerApi ownedApi{server.services, server.paid};
    OwnedCardService owned{ownedApi};
    PlayerCardGameServerApi cardApi{server.services};
    PlayerCardService cards{cardApi, server.logger};
    SquadSnapshotService squad{clubs, owned, cards, server.logger};
    int changes = 0;
    // Declared after the service and the counter, so the subscription is gone before either of
    // them.
    Subscription counting = squad.Changed.Subscribe([this] { ++changes; });
};
}

TEST_F(ClubTest, ALineupIsSavedWithItsFormationFirst)
{
    const std::vector<SetSquadMemberRequest> rows{{.CardId = 5, .SlotIndex = 0, .IsCaptain = true},
                                                  {.CardId = 6, .SquadStatus = SquadStatus::Bench}};
    server.answers["userclub_set_squad"] = R"({"club":{"name":"after"}})";
    // The formation is refused: the squad would not fit the old one.
    const auto refused = server.Get(clubs.SaveLineupAsync(3, rows, {}));
    EXPECT_EQ(refused.Error().Key, "common.not_found");
    EXPECT_THAT(server.order, ElementsAre("userclub_set_formation"));

    server.answers["userclub_set_formation"] = R"({"club":{"name":"before"}})";
    // The result is the reply to the last request: the name is "after", from the squad, not
    // "before".
    EXPECT_EQ(server.Get(clubs.SaveLineupAsync(3, rows, {})).Value().Club.Name, "after");
    // Without a formation the first step is skipped and the squad goes out alone.
    EXPECT_TRUE(server.Get(clubs.SaveLineupAsync({}, rows, {})).IsSuccess());
    EXPECT_THAT(server.order, ElementsAre("userclub_set_formation", "userclub_set_formation", "userclub_set_squad",
                                          "userclub_set_squad"));
    // Unset fields are written out too: the bench player has "slotIndex":null, and the status is
    // sent as 0 or 1.
    EXPECT_EQ(server.Requests("userclub_set_squad").last(),
              R"({"members":[{"cardId":5,"squadStatus":0,"slotIndex":0,"sortOrder":0,"isCaptain":true},)"
              R"({"cardId":6,"squadStatus":1,"slotIndex":null,"sortOrder":0,"isCaptain":false}]})");
    EXPECT_EQ(server.Requests("userclub_set_formation").last(), R"({"formationId":3})");
}

TEST_F(ClubTest, TheClubIsHandedOverOnceUnlessNobodyWantsItAnyMore)
{
    int shown = 0;
    clubs.BindClub([&](const UserClubResponse&) { ++shown; }, {});
    server.frames.Advance(0.1);
    EXPECT_EQ(server.logger.Count("error Failed to fetch club (key=common.not_found, msg=no such thing)"), 1);
    server.answers["userclub_get"] = R"({"club":{"kitId":null}})";
    server.held = {"userclub_get"};
    CancellationSource page;
    clubs.BindClub([&](const UserClubResponse&) { ++shown; }, page.Token());
    // Adds 1 if the null kit was read as no kit and 100 if it was read as a number, so the final 1
    // shows both that and the silence of the cancelled caller.
    clubs.BindClub([&](const UserClubResponse& club) { shown += club.Club.KitId ? 100 : 1; }, {});
    server.frames.Advance(0.1);
    page.Cancel();
    server.AnswerHeld();
    EXPECT_EQ(shown, 1);
    EXPECT_EQ(server.logger.Count("debug BindClub canceled before delivering result"), 1);
    // A sum, not an average: 70 + 80 = 150. The zeros and the unknown card 3 add nothing, and the
    // 99 belongs to a card that is not in the line-up.
    EXPECT_EQ(ClubService::ComputeTeamRating({1, 0, 2, 3, 0}, {{1, 70}, {2, 80}, {8, 99}}), 150);
}

TEST_F(ClubTest, KitsAreFetchedOnceAndTheChosenOneFollowsTheProfile)
{
    KitGameServerApi kitApi(server.services);
    KitService kits(kitApi, server.logger, state.GetClubProfile());
    int lists = 0;
    const auto onItems = [&](const std::vector<KitItem>& items) { lists += int(items.size()); };
    kits.BindItemsFetch(onItems, {});
    server.frames.Advance(0.1);
    EXPECT_EQ(server.logger.Count("warn Failed to fetch kits: no such thing"), 1);
    EXPECT_EQ(server.logger.Count("warn Kit items unavailable"), 1);
    EXPECT_THAT(kits.GetAll(), IsEmpty());

    server.answers["kits_list"] =
        R"([{"id":0,"url":"none"},{"id":7,"url":"a","primaryColorHex":"#1E5AD9","secondaryColorHex":"#FFFFFF"},
            {"id":7,"url":"b"}])";
    // From here three callers wait for one held request. One of them leaves, which must not cancel
    // it for the other two.
    server.held = {"kits_list"};
    CancellationSource page;
    kits.BindItemsFetch([](const auto&) { ADD_FAILURE() << "he has left"; }, page.Token());
    QStringList urls;
    kits.BindKitsFetch([&](const std::vector<QString>& all) { urls = {all.begin(), all.end()}; }, {});
    kits.BindItemsFetch(onItems, {});
    server.frames.Advance(0.1);
    page.Cancel(); // The others still want them.
    server.AnswerHeld();
    EXPECT_EQ(lists, 3);
    // The plain list passes on all entries, with id 0 and the repeated 7; the lookups by id below
    // are stricter.
    EXPECT_EQ(urls, (QStringList{"none", "a", "b"}));
    // One request failed at the start and one was shared by the three callers. A failure is not
    // kept, or the second would not have been sent.
    EXPECT_EQ(server.Requests("kits_list").size(), 2);
    // Of two kits with id 7 the first wins, so the colours and the address "a" come from it. Id 0
    // finds nothing although the list has such an entry.
    EXPECT_EQ(kits.GetKitColors(7), (KitService::Colors{"#1E5AD9", "#FFFFFF"}));
    EXPECT_EQ(kits.GetKitColors(0), KitService::Colors());
    EXPECT_EQ(kits.GetKitUrl(7), "a");
    EXPECT_TRUE(kits.GetKitUrl(0).isNull());

    EXPECT_TRUE(kits.GetKitSprite(7).isNull());
    // Sprites come from the library, not from the server, so they are null until one is set. The
    // rules for duplicates and for id 0 are the same as above.
    const auto library = std::make_shared<ClubAppearanceLibrary>();
    library->kits = {{7, "first"}, {7, "second"}, {0, "none"}};
    kits.SetAppearanceLibrary(library);
    EXPECT_EQ(kits.GetKitSprite(7), "first");
    EXPECT_TRUE(kits.GetKitSprite(0).isNull());

    kits.SetSelectedKit(7);
    EXPECT_EQ(state.GetClubProfile().KitId(), 7);
    // The link works both ways: a choice made here goes to the profile, and a change of the
    // profile comes back. The logo number must not be mistaken for a kit.
    state.GetClubProfile().SetKitId(4);
    state.GetClubProfile().SetLogoId(9);
    EXPECT_EQ(kits.GetSelectedKitId(), 4);
    // After Dispose the service no longer listens, so it keeps 4 while the profile moves on to 5.
    kits.Dispose();
    state.GetClubProfile().SetKitId(5);
    EXPECT_EQ(kits.GetSelectedKitId(), 4);
}

TEST_F(ClubTest, AServiceThatDiesDuringItsFetchLeavesNothingBehind)
{
    server.held = {"logos_list", "userclub_get"};
    LogoGameServerApi logoApi(server.services);
    {
        LogoService logos(logoApi, server.logger, state.GetClubProfile());
        logos.BindItemsFetch([](const std::vector<LogoItem>&) { FAIL(); }, {});
        logos.BindLogosFetch([](const std::vector<QString>&) { FAIL(); }, {});
        ClubService shortLived(api, server.logger);
        shortLived.BindClub([](const UserClubResponse&) { FAIL(); }, {});
        server.frames.Advance(0.1);
    }
    server.answers["logos_list"] = "[]";
    server.answers["userclub_get"] = "{}";
    server.AnswerHeld();
    // Keeps lines whose text after the level does not start with a bracketed tag; none may be
    // left.
    EXPECT_THAT(server.logger.lines.filter(QRegularExpression("^[a-z]+ [^[]")), IsEmpty());
}

TEST_F(ClubTest, TheGalleryShowsEveryTrophyWithItsWins)
{
    TrophyGameServerApi trophyApi(server.services);
    TrophyService trophies(trophyApi, server.logger);
    std::vector<LeagueTrophyModel> gallery;
    int deliveries = 0;
    const auto onReady = [&](const std::vector<LeagueTrophyModel>& all) {
        gallery = all;
        ++deliveries;
    };
    // No reply is scripted yet, so this call fails on the catalogue. The next one gets the
    // catalogue but not the player's own trophies, and a gallery without the wins is not delivered
    // either.
    trophies.BindTrophiesFetch(onReady, {});
    server.answers["trophies_get_catalog"] = R"([{"code":"a","name":"آ","iconUrl":"i"},{"code":"b","name":"ب"}])";
    trophies.BindTrophiesFetch(onReady, {});
    server.frames.Advance(0.1);
    EXPECT_EQ(deliveries, 0);
    EXPECT_EQ(server.logger.Count("warn Failed to fetch trophy catalog: "), 1);
    EXPECT_EQ(server.logger.Count("warn Failed to fetch owned trophies: "), 1);

    server.answers["trophies_get_mine"] =
        R"([{"code":"b","name":"x","count":2},{"code":"z","count":9},{"code":"b","count":5,"featuredOrder":null}])";
    trophies.BindTrophiesFetch(onReady, {});
    server.frames.Advance(0.1);
    // The catalogue decides what is shown and in which order: "a" has no wins and gets 0, and "z"
    // is dropped. "b" keeps its catalogue name, not "x", and the later of its two counts, 5.
    EXPECT_THAT(gallery, ElementsAre(LeagueTrophyModel{"a", "آ", "i", 0}, LeagueTrophyModel{"b", "ب", "", 5}));
}

TEST_F(SquadSnapshotTest, ASquadIsAssembledFromClubCardsAndCatalogue)
{
    const SquadSnapshotPointer loaded = Load();
    ASSERT_TRUE(loaded);
    // Three owned cards are in the squad, but two are copies of card 10, so the catalogue is asked
    // for 10 and 11 and the copies share one object.
    EXPECT_EQ(server.Requests("cards_get_player_card").size(), 2);
    EXPECT_EQ(loaded->Club().Club.FormationId, 7);
    EXPECT_EQ(loaded->OwnedCardCount(), 4);
    // Players are loaded for the squad alone, while the marks for new and ready cover all four
    // owned cards. Statistics exist just where the server sent them.
    EXPECT_EQ(loaded->PlayersByInstanceId().size(), 3U);
    EXPECT_EQ(loaded->PlayersByInstanceId().at(1), loaded->PlayersByInstanceId().at(2));
    EXPECT_EQ(loaded->StatsByInstanceId().at(1).Goals, 4);
    EXPECT_EQ(loaded->StatsByInstanceId().size(), 1U);
    EXPECT_EQ(loaded->ReadyToUpgradeByInstanceId().size(), 4U);
    EXPECT_TRUE(loaded->ReadyToUpgradeByInstanceId().at(2) && !loaded->ReadyToUpgradeByInstanceId().at(1));
    EXPECT_TRUE(loaded->IsNewByInstanceId().at(4));
    EXPECT_EQ(loaded->ProgressionByInstanceId().at(2).Rank, 2);
    EXPECT_EQ(server.logger.Count("warn [SquadSnapshot] squad card 99 not found among owned cards"), 1);
    EXPECT_EQ(changes, 1);
    Load();
    EXPECT_EQ(changes, 1);
}

TEST_F(SquadSnapshotTest, ARankUpBelongsToOneCopyOfACard)
{
    server.answers["cards_owned_list"] =
        R"({"items":[{"id":1,"playerCardId":10,"additionalActiveScore":3},{"id":2,"playerCardId":10}]})";
    const auto players = Load()->PlayersByInstanceId();
    // The owned copy's own score of 3 replaces the catalogue's 1, and copy 2 has none and keeps
    // the 1. The change must be made on a separate object, because the catalogue card is shared
    // and is still expected to say 1 below.
    EXPECT_EQ(players.at(1)->AdditionalActiveScore, 3);
    EXPECT_EQ(players.at(2)->AdditionalActiveScore, 1);
    EXPECT_EQ(players.at(1)->BaseOverall, 70);
    EXPECT_EQ(server.Get(cards.GetPlayerDetailAsync(10, {}))->AdditionalActiveScore, 1);
}

TEST_F(SquadSnapshotTest, ManyMayAskForTheFirstLoadAndAFailedOneIsTriedAgain)
{
    server.held = {"userclub_get"};
    // Swaps in a reply without a club and keeps the good one for the second attempt.
    const QByteArray club = std::exchange(server.answers["userclub_get"], "null");
    int served = 0;
    const auto onReady = [&](const SquadSnapshot&) { ++served; };
    squad.Bind(onReady, {});
    squad.Bind(onReady, {});
    server.frames.Advance(0.1);
    server.AnswerHeld();
    EXPECT_EQ(server.Requests("userclub_get").size(), 1);
    EXPECT_FALSE(squad.GetSnapshot());
    // Both callers are told that there is no snapshot, yet the failed fetch behind them is logged
    // once because they shared it.
    EXPECT_EQ(server.logger.Count("error [SquadSnapshot] snapshot unavailable after load"), 2);
    EXPECT_EQ(server.logger.Count("error [SquadSnapshot] club fetch failed (key=client.unexpected_response"), 1);

    server.answers["userclub_get"] = club;
    squad.Bind(onReady, {});
    server.frames.Advance(0.2);
    // Just the last caller is served; the first two were turned away and are not called later.
    EXPECT_EQ(served, 1);
}

TEST_F(SquadSnapshotTest, ACardThatCannotBeLoadedIsMissingAndTheRestStands)
{
    server.answers.erase("cards_get_player_card");
    server.answers["userclub_get"] = R"({"club":{"id":1},"squad":[{"cardId":1}]})";
    const SquadSnapshotPointer loaded = Load();
    ASSERT_TRUE(loaded);
    EXPECT_THAT(loaded->PlayersByInstanceId(), IsEmpty());
    // The squad card has no player, but the marks come from the owned list and are complete.
    EXPECT_EQ(loaded->IsNewByInstanceId().size(), 4U);
    EXPECT_EQ(server.logger.Count("error [SquadSnapshot] failed to load player card 10"), 1);
    // A reply without "squad" gives an empty squad, not an error.
    server.answers["userclub_get"] = R"({"club":{"id":1}})";
    EXPECT_THAT(server.Get(squad.RefreshAsync({})).Value()->Club().Squad, IsEmpty());
}

TEST_F(SquadSnapshotTest, AMissingCardIsAskedForUntilItHasCome)
{
    // A cut-off reply leaves the snapshot incomplete, and the service goes on asking by itself.
    // The first wait still meets the broken reply; the second is long enough for another attempt
    // to find the good one.
    const QByteArray card = std::exchange(server.answers["cards_get_player_card"], R"({"id":10,"baseOv)");
    EXPECT_FALSE(Load()->IsComplete());
    server.frames.Advance(3);
    EXPECT_FALSE(squad.GetSnapshot()->IsComplete());
    server.answers["cards_get_player_card"] = card;
    server.frames.Advance(5);
    EXPECT_TRUE(squad.GetSnapshot()->IsComplete());
    EXPECT_EQ(squad.GetSnapshot()->PlayersByInstanceId().size(), 3U);
    const qsizetype asked = server.order.size();
    server.frames.Advance(500);
    // Once complete, the snapshot must stop asking, however much time passes.
    EXPECT_EQ(server.order.size(), asked);

    server.answers["cards_owned_list"] = R"({"items":[{"id":1,"playerCardId":13}]})";
    // A card the server says does not exist cannot come later. The first long wait lets any
    // remaining attempts run out, and the second must add no request.
    server.answers["cards_get_player_card"] = R"({"__error":{"code":"NOT_FOUND","key":"common.not_found"}})";
    EXPECT_FALSE(server.Get(squad.RefreshAsync({})).Value()->IsComplete());
    server.frames.Advance(500);
    const qsizetype tried = server.order.size();
    server.frames.Advance(500);
    EXPECT_EQ(server.order.size(), tried) << "it has left the catalogue";
}

TEST_F(SquadSnapshotTest, MarksAndLevelsReplaceOnlyWhatTheyTouch)
{
    // Before the first load there is nothing to mark or refresh, so these calls have no effect and
    // raise no change.
    squad.MarkSeen({1});
    squad.MarkReadyToUpgrade(1);
    EXPECT_FALSE(server.Get(squad.RefreshProgressionAsync({})));
    EXPECT_EQ(changes, 0);
    const SquadSnapshotPointer first = Load();
    // Cards 2 and 3 are not new, 77 is not owned and 2 is already ready, so nothing differs and no
    // change is raised.
    squad.MarkSeen({2, 3, 77});
    squad.MarkReadyToUpgrade(2);
    EXPECT_EQ(changes, 1);
    squad.MarkSeen({1, 4});
    EXPECT_FALSE(squad.GetSnapshot()->IsNewByInstanceId().at(1));
    // The earlier snapshot still shows card 1 as new: a mark builds a new snapshot, and whoever
    // holds the old one is not disturbed.
    EXPECT_TRUE(first->IsNewByInstanceId().at(1));
    // Unlike MarkSeen, this accepts a card that the snapshot does not know.
    squad.MarkReadyToUpgrade(77);
    EXPECT_TRUE(squad.GetSnapshot()->ReadyToUpgradeByInstanceId().at(77));
    EXPECT_EQ(changes, 3);

    server.answers["cards_owned_list"] = R"({"items":[{"id":1,"progression":{"rank":3}}]})";
    EXPECT_TRUE(server.Get(squad.RefreshProgressionAsync({})));
    EXPECT_EQ(squad.GetSnapshot()->ProgressionByInstanceId().at(1).Rank, 3);
    // The reply replaces the whole map, so the mark for 77 and the cards missing from the reply
    // are gone. The count of owned cards stays at 4.
    EXPECT_EQ(squad.GetSnapshot()->ReadyToUpgradeByInstanceId().size(), 1U);
    EXPECT_EQ(squad.GetSnapshot()->OwnedCardCount(), 4);
    // Compares addresses: the untouched players are shared between the snapshots, not copied.
    EXPECT_EQ(&squad.GetSnapshot()->PlayersByInstanceId(), &first->PlayersByInstanceId());
    EXPECT_EQ(changes, 4);
    server.answers.erase("cards_owned_list");
    EXPECT_FALSE(server.Get(squad.RefreshProgressionAsync({})));
    EXPECT_EQ(server.logger.Count("warn [SquadSnapshot] progression refresh failed (key=common.not_found"), 1);
}

TEST_F(SquadSnapshotTest, ARefreshThatNobodyWantsAnyMoreChangesNothing)
{
    const SquadSnapshotPointer first = Load();
    server.held = {"cards_owned_list"};
    CancellationSource page;
    const auto refresh = squad.RefreshAsync(page.Token());
    server.frames.Advance(0.1);
    page.Cancel();
    server.AnswerHeld();
    // The caller that cancelled gets an error in the result, not an exception. The old snapshot
    // stays the very same object, and the one change counted is from the first load.
    EXPECT_EQ(server.Get(refresh).Error().Key, "client.canceled");
    EXPECT_EQ(squad.GetSnapshot(), first);
    EXPECT_EQ(changes, 1);
}
