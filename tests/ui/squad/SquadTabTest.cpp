/*
 * Tests the squad tab against a simulated server: lost answers, advice on a better line-up and its
 * price, a squad that comes late, and injuries. The fixture creates the tab through the factory;
 * the tests raise events of the view or its board and read the widgets. Server behaviour is
 * changed through http.rule or the shared replies, so such a change has to come before the request
 * it is meant for.
 */
#include "tests/ui/prematch/PrematchStage.h"
#include "ui/squad/SquadTabPresenter.h"

namespace {
struct SquadTabTest : testing::Test, PrematchStage
{
    SquadTabTest()
    {
        Advise(false);
        world.registry.Replace("Tab/Squad", [](Container& c) { return Wire<SquadTabPresenter>(c); });
    }
    void Open()
    {
        tab = world.factory.CreateTab("Tab/Squad", &world.pageLayer);
        tab->Show();
        Pass(1);
        view = tab->GetView<SquadTabView>();
    }
    /// Whether the server knows a better line-up.
    void Advise(bool isBetter) { replies["userclub_lineup_recommendation"] = {{"hasBetterLineup", isBetter}}; }
    // Wraps the rule in force at the moment of the call: one procedure breaks, the others are
    // served as before. Calls add up until GoOnline.
    void Lose(const QString& procedure)
    {
        const auto serve = http.rule;
        http.rule = [serve, path = "/rpc/" + procedure](FakeHttp::Exchange& exchange) {
            exchange.Path() == path ? exchange.Break() : serve(exchange);
        };
    }
    void GoOnline() { http.rule = online; }
    /// The server does what it is asked, and nobody hears of it.
    void GoSilent()
    {
        // The saved rows become the userclub_get reply before the exchange breaks. Every other
        // request breaks too, so the tab cannot read the new squad until GoOnline.
        http.rule = [this](FakeHttp::Exchange& exchange) {
            if (exchange.Path() == "/rpc/userclub_set_squad")
            {
                const Json rows = ParseJson(exchange.request.body);
                replies["userclub_get"] = {{"club", {{"name", "یاران"}, {"formationId", 1}}},
                                           {"squad", rows.is_array() ? rows : rows.begin().value()}};
            }
            exchange.Break();
        };
    }
    std::set<int> Field() const
    {
        std::set<int> cards;
        for (const QQuickItem* item : view->board->fieldContainer->childItems())
            if (const auto* card = qobject_cast<const SquadPlayerElement*>(item); card && card->IsActive())
                cards.insert(card->CardId());
        return cards;
    }
    // Taken after the bases are built and before a test can change the rule, so GoOnline has the
    // original to return to.
    std::function<void(FakeHttp::Exchange&)> online = http.rule;
    std::unique_ptr<PresenterBase> tab;
    SquadTabView* view = nullptr;
};
}

TEST_F(SquadTabTest, ALineupWhoseAnswerWasLostIsJudgedAnew)
{
    Open();
    EXPECT_FALSE(view->optimizeButton->IsInteractable());
    view->board->SwapRequested.Raise(1, 2);
    EXPECT_TRUE(view->confirmCancelContainer->IsActive());
    Lose("userclub_set_squad");
    std::swap(squadSlots[0], squadSlots[1]); // The server has done it.
    // The button was disabled under the earlier advice, so finding it enabled shows that the tab
    // asked again after the lost save.
    Advise(true);
    view->ConfirmClicked.Raise();
    Pass(4);
    EXPECT_FALSE(view->confirmCancelContainer->IsActive());
    EXPECT_TRUE(view->optimizeButton->IsInteractable());
}

TEST_F(SquadTabTest, WithoutAdviceThePlayerMayTryABetterLineup)
{
    Open();
    Lose("userclub_lineup_recommendation");
    // Showing the tab again asks for advice anew. When that request fails the button must be
    // enabled, although the earlier answer knew of no better line-up.
    tab->Hide();
    tab->Show();
    Pass(4);
    EXPECT_TRUE(view->optimizeButton->IsInteractable());
}

TEST_F(SquadTabTest, HisLatestChangeOutlivesASaveWithoutAnAnswer)
{
    Open();
    GoSilent();
    view->board->SwapRequested.Raise(12, 6);
    view->ConfirmClicked.Raise();
    Pass(20);
    // This undoes the first swap, so the line-up equals the one last read from the server and
    // nothing needs confirming. Once online, the server turns out to have 12 in place of 6, and
    // the two differ again.
    view->board->SwapRequested.Raise(6, 12); // He thinks better of it.
    EXPECT_FALSE(view->confirmCancelContainer->IsActive());
    GoOnline();
    Pass(20);
    EXPECT_EQ(Field().count(6), 1U);
    EXPECT_EQ(Field().count(12), 0U);
    EXPECT_TRUE(view->confirmCancelContainer->IsActive()) << "the server has the other one";
}

TEST_F(SquadTabTest, WhatALineupLosesStandsClearOfItsPillsEdge)
{
    Open();
    view->RenderAdditionalOverall(-177);
    Pass(1);
    const QQuickItem* change = view->additionalOverallTicker->parentItem();
    EXPECT_GE(change->parentItem()->width() - change->width(), 40);
    Save("squad-tab-weakened");
}

TEST_F(SquadTabTest, ABetterLineupCanBeBoughtOnceItsPriceIsKnown)
{
    Open();
    Advise(true);
    EXPECT_FALSE(view->optimizeButton->IsActive());
    // Raised without the button, which is hidden: as long as the price is unknown, no request may
    // go out.
    view->OptimizeClicked.Raise();
    Pass(0.3);
    EXPECT_EQ(Asked("userclub_optimize_lineup"), 0);
    replies["config_get_public"] = {{"config", {{"pricing", {{"actions", {{"optimizeLineup", 50}}}}}}}};
    Forget(world.container.Get<ConfigService>().FetchAsync({}));
    Pass(0.3);
    EXPECT_TRUE(view->optimizeButton->IsActive());
    EXPECT_EQ(view->optimizePriceTxt->Text(), "50");
}

TEST_F(SquadTabTest, ABoardThatDidNotOpenDoesSoOnceTheSquadHasCome)
{
    broken.insert("userclub_get");
    Open();
    EXPECT_TRUE(view->retry->IsActive());
    EXPECT_TRUE(Field().empty());
    broken.clear();
    Forget(world.container.Get<SquadSnapshotService>().RefreshAsync({})); // as another screen does
    Pass(0.5);
    // The board has to open by itself when the shared snapshot arrives, without a tap on retry.
    EXPECT_FALSE(view->retry->IsActive());
    EXPECT_EQ(Field().size(), 11U);
}

TEST_F(SquadTabTest, WhoHealsLaterThanThePhoneThinksIsAskedAboutAgain)
{
    PlayerConditionState hurt{.InstanceId = 1, .InjuryLevel = PlayerInjuryLevel::Severe};
    hurt.InjuryHealsAtUnix = ServerRoad::start / 1000 + 3;
    replies["player_condition_get_squad"] = Json::array({Json(hurt)});
    Open();
    EXPECT_TRUE(view->recoveryCountdownRoot->IsActive());
    const int asked = Asked("player_condition_get_squad");
    // The healing time, three seconds after the start, has now passed, and the tab asks once. The
    // reply still reports the same injury and time, so in the next 30 seconds it may ask once
    // more, not on every frame.
    world.frames.Advance(5);
    EXPECT_EQ(Asked("player_condition_get_squad"), asked + 1);
    world.frames.Advance(30);
    EXPECT_EQ(Asked("player_condition_get_squad"), asked + 2);
}
