/*
 * Fills the warning with a card for each affected player and turns its two buttons into the
 * caller's actions. On opening, the presenter subscribes to the buttons first and then has the
 * view draw the players from the data model.
 */
#include "ui/prematch/warning/OutOfPositionWarningPopup.h"

#include "foundation/screens/UIFactory.h"

const DeclaredScreen<OutOfPositionWarningPopupPresenter> declared;

void OutOfPositionWarningPopupView::RenderPlayers(const std::vector<SquadPlayerModel>& players,
                                                  const BannerAssetService& banners)
{
    if (!pool)
        pool.emplace(playerTemplate, 0, playerContainer);
    // Cards from an earlier call go back to the pool first, or they would stay beside the new
    // ones.
    pool->DeactivateAllItems();
    for (const SquadPlayerModel& player : players)
        if (SquadPlayerElement* card = pool->RequestActive())
        {
            card->Setup(player, banners, true);
            card->SetDisplayMode(SquadCardDisplayMode::Level);
            card->HidePositionMarker();
        }
}

void OutOfPositionWarningPopupPresenter::OnOpen()
{
    PresenterBase::OnOpen();
    // Closed first: what follows may open another screen at once.
    const auto leaveFor = [this](std::function<void()> OutOfPositionWarningPopupDataModel::*action) {
        // Copied before Hide, so the call below does not depend on the model afterwards. An empty
        // action just closes the popup.
        const std::function<void()> chosen = Model().*action;
        Hide();
        if (chosen)
            chosen();
    };
    whileOpen += GetView().startMatchButton->Clicked.Subscribe(
        [leaveFor] { leaveFor(&OutOfPositionWarningPopupDataModel::OnStartMatch); });
    whileOpen += GetView().manageSquadButton->Clicked.Subscribe(
        [leaveFor] { leaveFor(&OutOfPositionWarningPopupDataModel::OnManageSquad); });
    GetView().RenderPlayers(Model().OutOfPositionPlayers, banners);
}
