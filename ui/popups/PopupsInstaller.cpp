#include "ui/popups/PopupsInstaller.h"

#include "foundation/screens/UIFactory.h"
#include "ui/popups/connection/NoConnectionPopup.h"
#include "ui/popups/maintenance/MaintenancePopup.h"
#include "ui/popups/update/UpdatePopups.h"

void PopupsInstaller::InstallBindings(Container& container)
{
    ScreenRegistry& screens = ScreenRegistry::Of(container);
    screens.Add<HardUpdatePopupPresenter>(QStringLiteral("Popup/HardUpdate"));
    screens.Add<SoftUpdatePopupPresenter>(QStringLiteral("Popup/SoftUpdate"));
    screens.Add<NoConnectionPopupPresenter>(QStringLiteral("Popup/NoConnection"));
    screens.Add<MaintenancePopupPresenter>(QStringLiteral("Popup/Maintenance"));
}
