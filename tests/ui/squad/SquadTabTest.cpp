#include "tests/ui/prematch/PrematchStage.h"
#include "ui/squad/SquadTabPresenter.h"

namespace {
struct SquadTabTest : testing::Test, PrematchStage
{
    SquadTabTest()
    {
        Advise(false);
        world.registry.Replace("Tab/Squad", [](Container& c) { return Wire<SquadTabPresenter>(c); });
        tab = world.factory.CreateTab("Tab/Squad", &world.pageLayer);
        tab->Show();
        Pass(1);
        view = tab->GetView<SquadTabView>();
    }
    /// Whether the server knows a better line-up.
    void Advise(bool isBetter) { replies["userclub_lineup_recommendation"] = {{"hasBetterLineup", isBetter}}; }
    void Lose(const QString& procedure)
    {
        const auto serve = http.rule;
        http.rule = [serve, path = "/rpc/" + procedure](FakeHttp::Exchange& exchange) {
            exchange.Path() == path ? exchange.Break() : serve(exchange);
        };
    }
    std::unique_ptr<PresenterBase> tab;
    SquadTabView* view = nullptr;
};
}

TEST_F(SquadTabTest, ALineupWhoseAnswerWasLostIsJudgedAnew)
{
    EXPECT_FALSE(view->optimizeButton->IsInteractable());
    view->board->SwapRequested.Raise(1, 2);
    EXPECT_TRUE(view->confirmCancelContainer->IsActive());
    Lose("userclub_set_squad");
    std::swap(squadSlots[0], squadSlots[1]); // The server has done it.
    Advise(true);
    view->ConfirmClicked.Raise();
    Pass(4);
    EXPECT_FALSE(view->confirmCancelContainer->IsActive());
    EXPECT_TRUE(view->optimizeButton->IsInteractable());
}

TEST_F(SquadTabTest, WithoutAdviceThePlayerMayTryABetterLineup)
{
    Lose("userclub_lineup_recommendation");
    tab->Hide();
    tab->Show();
    Pass(4);
    EXPECT_TRUE(view->optimizeButton->IsInteractable());
}
