#include "tests/ui/cards/CardStage.h"

namespace {
struct PlayerCardDetailTest : testing::Test, CardStage
{
};
using Tab = PlayerCardDetailTab;
}

TEST_F(PlayerCardDetailTest, EveryTabTellsOfAHealthyStarter)
{
    PlayerCardDetailPopupView* view = Open(Man(7));
    ASSERT_TRUE(view);
    Save("card-status");
    Choose(view, Tab::Level);
    Save("card-level");
    Choose(view, Tab::Info);
    Save("card-info");
    Choose(view, Tab::Contract);
    Save("card-contract");
}
