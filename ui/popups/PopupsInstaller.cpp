#include "ui/popups/PopupsInstaller.h"

#include "foundation/screens/UIFactory.h"
#include "ui/popups/assistant/AssistantPopup.h"
#include "ui/popups/connection/NoConnectionPopup.h"
#include "ui/popups/emblems/EmblemSelectionPopups.h"
#include "ui/popups/feedback/FeedbackPopup.h"
#include "ui/popups/maintenance/MaintenancePopup.h"
#include "ui/popups/settings/SettingPopup.h"
#include "ui/popups/update/UpdatePopups.h"

void PopupsInstaller::InstallBindings(Container& container)
{
    ScreenRegistry& screens = ScreenRegistry::Of(container);
    screens.Add<HardUpdatePopupPresenter>(QStringLiteral("Popup/HardUpdate"));
    screens.Add<SoftUpdatePopupPresenter>(QStringLiteral("Popup/SoftUpdate"));
    screens.Add<NoConnectionPopupPresenter>(QStringLiteral("Popup/NoConnection"));
    screens.Add<MaintenancePopupPresenter>(QStringLiteral("Popup/Maintenance"));
    screens.Add<LogoSelectionPopupPresenter, LogoService, IAnalyticsReporter>(QStringLiteral("Popup/LogoSelection"));
    screens.Add<KitSelectionPopupPresenter, KitService, IAnalyticsReporter>(QStringLiteral("Popup/KitSelection"));
    screens.Add<SettingPopupPresenter, SettingsService, ConfigService, IRestLogger, ISessionStore, IPlatform>(
        QStringLiteral("Popup/Setting"));
    screens.Add<AssistantPopupPresenter>(QStringLiteral("Popup/Assistant"));
    screens.Add<FeedbackPopupPresenter, FeedbackService, IToastService, IRestLogger>(QStringLiteral("Popup/Feedback"));
}
