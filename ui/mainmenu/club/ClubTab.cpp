/*
 * Connects the club tab's tiles to their actions and decides, once per opening, whether the
 * management tile carries the phone reminder dot.
 */
#include "ui/mainmenu/club/ClubTab.h"

#include "doors/ClubPages.h"
#include "foundation/screens/UIFactory.h"

const DeclaredScreen<ClubTabPresenter> declared;

void ClubTabView::OnCreated()
{
    clicks += managementTile->Clicked.Subscribe([this] { ManagementClicked.Raise(); });
    // Found by type, so a tile added to the board in QML works without a change here.
    for (ClubFacilityTile* tile : comingSoonBoard->findChildren<ClubFacilityTile*>())
        clicks += tile->Clicked.Subscribe([this] { ComingSoonClicked.Raise(); });
}

void ClubTabPresenter::OnOpen()
{
    PresenterBase::OnOpen();
    auto& view = *GetView<ClubTabView>();
    whileOpen += view.ManagementClicked.Subscribe([this] {
        services.logger.Info(QStringLiteral("[ClubTab] Opening Club Management."));
        Forget(services.pages.ShowAsync(std::make_shared<ClubManagementPageDataModel>()));
    });
    whileOpen +=
        view.ComingSoonClicked.Subscribe([this] { services.toasts.Show(COMING_SOON_MESSAGE, ToastType::Info); });
    // Must be read before MarkSeenToday, which makes IsDueToday false; the other way round the dot
    // would not appear.
    remindThisVisit = services.phoneReminder.IsDueToday();
    services.phoneReminder.MarkSeenToday();
    // Runs again when the number changes, so entering one removes the dot during the same visit.
    services.profile.BindMobileNumber(
        [this, &view](const QString& number) { view.SetManagementNotif(remindThisVisit && number.isEmpty()); },
        UntilClosed());
}
