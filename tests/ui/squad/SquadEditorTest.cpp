/*
 * Tests the squad editor at two levels: the swap rules of a line-up on plain values, and the whole
 * page against a simulated server. For the page, the fixture prepares the owned cards and the
 * first page of those outside the squad, Open shows the editor on top of another page, and mouse
 * or view events change what it holds. Results are read from the cards in its containers and from
 * the recorded requests. A reply has to be altered before the action that fetches it, and time
 * passed afterwards.
 */
#include "doors/PlayerCardDetail.h"
#include "tests/ui/prematch/PrematchStage.h"
#include "ui/squad/editor/SquadEditorPage.h"

namespace {
using Card = SquadEditorPlayerCardElement;

/// The eleven are the cards 1 to 11, the bench 12 to 18; 9 leads the team. Those outside come as the test says.
struct SquadEditorTest : testing::Test, PrematchStage
{
    SquadEditorTest()
    {
        OutOfSquadInstaller::InstallBindings(world.container);
        // After 18 the step is 83, so the ids run from 1 to 18 and then from 101 to 125: 18 in the
        // squad, 25 outside it.
        for (int card = 1; card <= 125; card += card == 18 ? 83 : 1)
            replies["cards_owned_list"]["items"].push_back(
                {{"id", card}, {"playerCardId", card > 18 ? 8 : 100 + card}});
        snapshots = &world.container.Get<SquadSnapshotService>();
        // Snapshot and formations have to be loaded before Open, which dereferences both.
        Forget(snapshots->EnsureLoadedAsync({}));
        Forget(world.container.Get<FormationService>().EnsureLoadedAsync({}));
        replies["cards_owned_list_out_of_squad"] = Page(1, 1, 25);
        replies["cards_owned_unseen_by_category"] = {{"counts", {{"3", 1}, {"1", 2}}}};
        world.registry.Replace<PresenterBase>("Page/Splash");
        Pass(0.3);
    }
    /// Twenty men a page, the first of them new.
    static Json Page(int page, int first, int total)
    {
        Json items = Json::array();
        // Stops at the page's end or at the total, whichever comes first: Page(1, 1, 25) gives 1
        // to 20, Page(2, 21, 25) gives 21 to 25. Adding 100 turns them into instances 101 to 125,
        // as in the owned list.
        for (int i = first; i < std::min(first + 20, total + 1); ++i)
        {
            Json item = *SomeCard(i * 8); // a striker
            item["instanceId"] = 100 + i;
            item["isNew"] = i == 1;
            items.push_back(item);
        }
        return {{"items", items}, {"total", total}, {"page", page}, {"pageSize", 20}};
    }
    SquadEditorPageView* Open()
    {
        const FormationModel* formation = world.container.Get<FormationService>().FindFormation(1);
        EXPECT_TRUE(formation);
        Forget(world.pages.ShowAsync(std::make_shared<DataModelBase>("Page/Splash"))); // something to come back to
        Pass(0.4);
        Forget(world.pages.ShowAsync(
            std::make_shared<SquadEditorPageDataModel>(*snapshots->GetSnapshot(), *formation, [this] {
                ++savings;
                return Done();
            })));
        Pass(0.8);
        return Find<SquadEditorPageView>();
    }
    // Looks for an active card in one container and gives null when there is none. The name hides
    // the base's Find in this scope, hence the using declaration after it.
    static Card* Find(const QQuickItem* container, int id)
    {
        for (QQuickItem* item : container->childItems())
            if (auto* card = qobject_cast<Card*>(item); card && card->IsActive() && card->CardId() == id)
                return card;
        return nullptr;
    }
    using ScreenStage::Find;
    // Keeps the order of the children, so tests can compare order as well as membership. Inactive
    // cards are left out.
    static std::vector<int> Ids(const QQuickItem* container)
    {
        std::vector<int> ids;
        for (QQuickItem* item : container->childItems())
            if (auto* card = qobject_cast<Card*>(item); card && card->IsActive())
                ids.push_back(card->CardId());
        return ids;
    }
    static QPoint Middle(const QQuickItem* item)
    {
        return item->mapToScene({item->width() / 2, item->height() / 2}).toPoint();
    }
    /// The finger rests for a while before it moves.
    void Drag(const QQuickItem* from, QPoint to, double rest = 0, bool letsGo = true)
    {
        const QPoint start = Middle(from);
        QTest::mousePress(&stage.window, Qt::LeftButton, {}, start);
        Pass(rest);
        // Eight moves, 0.02 seconds apart; the last, at 8 / 8, lands exactly on the target. With
        // letsGo false the button stays pressed, and the caller must release it.
        for (int step = 1; step <= 8; ++step)
        {
            QTest::mouseMove(&stage.window, start + (to - start) * step / 8);
            Pass(0.02);
        }
        if (letsGo)
            QTest::mouseRelease(&stage.window, Qt::LeftButton, {}, to);
        Pass(letsGo ? 0.5 : 0);
    }
    Json SavedRows()
    {
        // Searches from the newest exchange back, so after several saves the last one counts. An
        // empty Json means that none was sent.
        for (auto exchange = http.exchanges.rbegin(); exchange != http.exchanges.rend(); ++exchange)
            if ((*exchange)->Path() == "/rpc/userclub_set_squad")
                return ParseJson((*exchange)->request.body);
        return {};
    }

    SquadSnapshotService* snapshots = nullptr;
    int savings = 0;
};
}

TEST(SquadEditorLineupTest, AnyTwoCardsChangePlaces)
{
    // The eleven, the bench, the captain and the cards moved out. 0 is an empty slot or, for the
    // captain, nobody.
    const SquadEditorLineup before{{1, 2, 0}, {3, 4}, 1, {}};
    struct Case
    {
        int source, target;
        SquadEditorLineup after;
    };
    const Case cases[] = {{1, 2, {{2, 1, 0}, {3, 4}, 1}}, // within the eleven
                          {1, 3, {{3, 2, 0}, {1, 4}, 0}}, // a captain on the bench is none
                          {3, 2, {{1, 3, 0}, {2, 4}, 1}}, //
                          {3, 4, {{1, 2, 0}, {4, 3}, 1}}, //
                          {1, 9, {{9, 2, 0}, {3, 4}, 9}}, // who comes for the captain leads
                          {9, 1, {{9, 2, 0}, {3, 4}, 9}}, //
                          {9, 4, {{1, 2, 0}, {3, 9}, 1}}, //
                          {4, 9, {{1, 2, 0}, {3, 9}, 1}}};
    // The expected values leave MovedOut empty although 9 displaces a card in four cases, so the
    // comparison has to ignore that field.
    for (const Case& one : cases)
    {
        SquadEditorLineup lineup = before;
        EXPECT_TRUE(lineup.TrySwap(one.source, one.target));
        EXPECT_EQ(lineup, one.after) << one.source << " " << one.target;
    }
    SquadEditorLineup lineup = before;
    EXPECT_FALSE(lineup.TrySwap(8, 9));
    lineup.TrySwap(9, 1);
    EXPECT_EQ(lineup.MovedOut, std::vector{1});
    // The opposite swap brings 1 back: it leaves MovedOut, 9 enters it, and the armband returns to
    // 1.
    lineup.TrySwap(1, 9);
    EXPECT_EQ(lineup.MovedOut, std::vector{9});
    EXPECT_EQ(lineup, before);
}

TEST_F(SquadEditorTest, AManFromOutsideTakesTheCaptainsPlaceAndHisArmband)
{
    SquadEditorPageView* view = Open();
    ASSERT_TRUE(view);
    Save("squad-editor");
    const Card* captain = Find(view->startingXIContainer, 9);
    const Card* outside = Find(view->outOfSquadContainer, 101);
    ASSERT_TRUE(captain && outside);
    EXPECT_TRUE(outside->notifIndicator->IsActive());

    Drag(outside, Middle(captain)); // Without a rest the list scrolls.
    EXPECT_TRUE(Find(view->startingXIContainer, 9));
    EXPECT_FALSE(view->confirmCancelContainer->IsActive());
    // The drag without a rest scrolled the list, so it goes back to the start before the same card
    // is picked up again.
    view->outOfSquadScrollRect->SetPosition({});
    Pass(0.6);
    // After half a second's rest the drag lifts the card. It is held over the captain for the
    // picture, and the release follows separately.
    Drag(outside, Middle(captain), 0.5, false);
    Save("squad-editor-drag");
    QTest::mouseRelease(&stage.window, Qt::LeftButton, {}, Middle(captain));
    Pass(0.6);
    ASSERT_TRUE(Find(view->startingXIContainer, 101));
    EXPECT_TRUE(Find(view->startingXIContainer, 101)->captainBadge->IsActive());
    EXPECT_TRUE(view->confirmCancelContainer->IsActive());
    EXPECT_FALSE(view->backButton->IsActive());
    Save("squad-editor-changed");
    SaveShortAndLong("squad-editor");

    Tap(view->confirmButton);
    Pass(0.8);
    const Json rows = SavedRows();
    const Json& members = rows.is_array() ? rows : rows.begin().value();
    // The 18 of the new squad and the displaced 9 make 19 rows. Status 0 is the eleven, 1 the
    // bench and 2 outside the squad, so 101 must have 0 and 9 must have 2.
    ASSERT_EQ(members.size(), 19u);
    for (const Json& row : members)
    {
        const int id = row["cardId"];
        EXPECT_EQ(row["squadStatus"], id == 9 ? 2 : id >= 12 && id <= 18 ? 1 : 0) << id;
        EXPECT_EQ(row["isCaptain"], id == 101) << id;
    }
    EXPECT_EQ(Asked("userclub_set_formation"), 0);
    EXPECT_EQ(savings, 1);
    EXPECT_FALSE(Find<SquadEditorPageView>()) << "it leads back by itself";
    EXPECT_EQ(Asked("cards_owned_mark_seen"), 1);
}

TEST_F(SquadEditorTest, ARestingFingerTapsAndASaveThatFailsChangesNothing)
{
    int shown = 0;
    world.registry.Replace(PlayerCardDetailPopupDataModel::ADDRESS,
                           [this, &shown](Container&) { return std::make_unique<Other>(shown, made["card"]); });
    SquadEditorPageView* view = Open();
    const Card* outside = Find(view->outOfSquadContainer, 102);
    // A rest long enough to start a drag, but with no move after it, must still open the card's
    // details.
    QTest::mousePress(&stage.window, Qt::LeftButton, {}, Middle(outside));
    Pass(0.6);
    QTest::mouseRelease(&stage.window, Qt::LeftButton, {}, Middle(outside));
    Pass(0.6);
    EXPECT_EQ(shown, 1);
    world.popups.TryCloseActive();
    Pass(0.5);

    const std::vector<int> eleven = Ids(view->startingXIContainer);
    Drag(Find(view->benchContainer, Ids(view->benchContainer).front()), Middle(Find(view->startingXIContainer, 9)));
    EXPECT_NE(Ids(view->startingXIContainer), eleven);
    EXPECT_EQ(shown, 1) << "the click after a drag opens nothing";
    broken.insert("userclub_set_squad");
    Tap(view->confirmButton);
    Pass(0.6);
    EXPECT_TRUE(Find<ToastPopupView>());
    EXPECT_TRUE(view->confirmCancelContainer->IsActive());
    // The failed save kept both the change and the buttons, so cancelling can still bring back the
    // eleven as it was.
    Tap(view->cancelButton);
    Pass(0.4);
    EXPECT_EQ(Ids(view->startingXIContainer), eleven);
    EXPECT_FALSE(view->confirmCancelContainer->IsActive());

    // The server took it, and only its answer is lost.
    Drag(Find(view->benchContainer, Ids(view->benchContainer).front()), Middle(Find(view->startingXIContainer, 9)));
    // The save is held unanswered while its rows are copied into the userclub_get reply, as if the
    // server had stored them. Only then is the connection broken.
    waiting.insert("userclub_set_squad");
    Tap(view->confirmButton);
    Pass(0.3);
    const Json rows = SavedRows();
    replies["userclub_get"] = {{"club", {{"formationId", 1}}},
                               {"squad", rows.is_array() ? rows : rows.begin().value()}};
    // Breaks every pending save in ten rounds, half a second apart, so that repeated attempts fail
    // too. The inner loop walks a copy, so exchanges added meanwhile cannot upset it. The editor
    // may close because the squad on the server already equals the one it wanted to save.
    for (int attempt = 0; attempt < 10; ++attempt, Pass(0.5))
        for (const auto& exchange : std::vector(http.exchanges))
            if (exchange->Path() == "/rpc/userclub_set_squad" && !exchange->reply.IsDone())
                exchange->Break();
    EXPECT_FALSE(Find<SquadEditorPageView>()) << "nothing is left to save";
}

TEST_F(SquadEditorTest, WhereFewSitOutsideTheSquadHasTheirRoom)
{
    Json& owned = replies["cards_owned_list"]["items"];
    // Keeps the 18 of the squad and the first four outside, 101 to 104, in step with the four in
    // the reply below. The fixture has already loaded the longer list, hence the refresh.
    owned.erase(owned.begin() + 22, owned.end());
    replies["cards_owned_list_out_of_squad"] = Page(1, 1, 4);
    Forget(snapshots->RefreshAsync({}));
    Pass(0.2);
    const SquadEditorPageView* view = Open();
    Save("squad-editor-few");
    SaveShortAndLong("squad-editor-few");
    const auto bottom = [](const QQuickItem* item) { return item->mapToScene({0, item->height()}).y(); };
    const Card* last = Find(view->outOfSquadContainer, 101);
    ASSERT_TRUE(last);
    // The limit is the top of the container with the confirm and cancel buttons, though no change
    // has been made yet, so its appearance will not cover the last card.
    EXPECT_LE(bottom(last), view->confirmCancelContainer->mapToScene({}).y())
        << "they are seen without scrolling, also after a change";
}

TEST_F(SquadEditorTest, NineOnTheBenchAreReadableAndWhole)
{
    Json squad = Json::array();
    for (int card = 1; card <= 11; ++card)
        squad.push_back({{"cardId", card}, {"squadStatus", 0}, {"slotIndex", card - 1}, {"isCaptain", card == 9}});
    for (const int card : {12, 13, 14, 15, 16, 17, 18, 101, 102})
        squad.push_back({{"cardId", card}, {"squadStatus", 1}, {"sortOrder", card}});
    replies["userclub_get"] = {{"club", {{"formationId", 1}}}, {"squad", squad}};
    for (const int outside : {4, 23})
    {
        Json& owned = replies["cards_owned_list"]["items"];
        owned = Json::array();
        // With 4 the ids end at 106, with 23 at 125. As 101 and 102 sit on the bench, the page
        // starts at 103 and holds four cards, up to 106, or a full twenty, up to 122.
        for (int card = 1; card <= 102 + outside; card += card == 18 ? 83 : 1)
            owned.push_back({{"id", card}, {"playerCardId", card > 18 ? 8 : 100 + card}});
        replies["cards_owned_list_out_of_squad"] = Page(1, 3, 2 + outside);
        Forget(snapshots->RefreshAsync({}));
        Pass(0.2);
        const SquadEditorPageView* view = Open();
        ASSERT_EQ(Ids(view->benchContainer).size(), 9u);
        const QSize usual = stage.window.size();
        for (const int height : {1600, usual.height(), 2100})
        {
            Resize({usual.width(), height});
            Pass(0.2);
            Save(QStringLiteral("squad-editor-nine-%1-%2").arg(outside).arg(height));
            EXPECT_GE(Find(view->benchContainer, 12)->width(), 230) << "his name has six points";
            const Card* other = Find(view->outOfSquadContainer, 103);
            ASSERT_TRUE(other);
            EXPECT_LE(other->mapToScene({0, other->height()}).y(), height) << "he is whole";
        }
        // Without this the second round would open at height 2100 and take that for the usual
        // size.
        Resize(usual);
    }
}

TEST_F(SquadEditorTest, EachFilterHasAListOfItsOwnPageByPage)
{
    SquadEditorPageView* view = Open();
    EXPECT_EQ(Ids(view->outOfSquadContainer).size(), 20u);
    EXPECT_TRUE(view->categoryFilters->Button(PositionCategory::Defender)->notif->IsActive());
    EXPECT_FALSE(view->categoryFilters->Button(PositionCategory::Striker)->notif->IsActive()) << "its new man is seen";
    // Five more cards, 121 to 125, complete the total of 25, after which another scroll to the end
    // must ask for nothing.
    replies["cards_owned_list_out_of_squad"] = Page(2, 21, 25);
    view->outOfSquadScrollRect->SetPosition({0, 1e6});
    Pass(0.3);
    EXPECT_EQ(Ids(view->outOfSquadContainer).size(), 25u);
    const int asked = Asked("cards_owned_list_out_of_squad");
    view->outOfSquadScrollRect->SetPosition({0, 1e6 - 1});
    Pass(0.2);
    EXPECT_EQ(Asked("cards_owned_list_out_of_squad"), asked) << "there are no more";

    // The filter changes twice while answers are held back. The indicator has to stay until an
    // answer comes, and then its two cards must stand alone in the list.
    waiting.insert("cards_owned_list_out_of_squad");
    view->OutOfSquadFilterSelected.Raise(PositionCategory::Midfielder);
    Pass(0.2);
    view->OutOfSquadFilterSelected.Raise(PositionCategory::Defender); // before the first has come
    Pass(0.2);
    EXPECT_TRUE(view->outOfSquadLoadingIndicator->IsActive());
    PrematchStage::Answer("cards_owned_list_out_of_squad", Page(1, 1, 2));
    Pass(0.3);
    EXPECT_FALSE(view->outOfSquadLoadingIndicator->IsActive());
    EXPECT_EQ(Ids(view->outOfSquadContainer).size(), 2u);
    waiting.clear();
    // A failed load has to end the loading indicator as well, and a tap on retry has to fetch the
    // list and hide the retry element.
    broken.insert("cards_owned_list_out_of_squad");
    replies.erase("cards_owned_list_out_of_squad");
    view->OutOfSquadFilterSelected.Raise(PositionCategory::Goalkeeper);
    Pass(0.3);
    EXPECT_FALSE(view->outOfSquadLoadingIndicator->IsActive());
    Save("squad-editor-not-loaded");
    broken.clear();
    replies["cards_owned_list_out_of_squad"] = Page(1, 1, 3);
    Tap(view->retry->Button());
    Pass(0.3);
    EXPECT_FALSE(view->retry->IsActive());
    EXPECT_EQ(Ids(view->outOfSquadContainer).size(), 3u);
}

TEST_F(SquadEditorTest, AListThatShrankKeepsItsOrderWhenItGrowsAgain)
{
    SquadEditorPageView* view = Open();
    std::vector<int> shown;
    // Shrinking twice and growing again puts cards out of use and back into it. They must return
    // in order, so that the container reads 1 to 20 once more.
    for (const int count : {20, 19, 18, 20})
    {
        SquadEditorPageView::Models cards{std::size_t(count)};
        shown.clear();
        for (SquadEditorPlayerCardModel& card : cards)
            shown.push_back(card.CardId = int(shown.size()) + 1);
        view->RenderOutOfSquad(cards, world.container.Get<BannerAssetService>(), {});
    }
    EXPECT_EQ(Ids(view->outOfSquadContainer), shown);
}
