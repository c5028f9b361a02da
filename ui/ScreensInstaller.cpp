/*
 * Registers the popups, the test advert, the league pages and the splash page with one container,
 * after making sure the QML types are linked in.
 */
#include "ui/ScreensInstaller.h"

#include "foundation/screens/UIFactory.h"
#include "ui/adverts/TestAdvert.h"
#include "ui/league/LeaguePagesInstaller.h"
#include "ui/popups/PopupsInstaller.h"
#include "ui/splash/SplashPage.h"

// The linker drops a static library's module that nobody names.
void qml_register_types_Screens();

void ScreensInstaller::InstallBindings(Container& container)
{
    // A static local makes the call once per process, however many containers are filled; the
    // comma gives it a value to keep.
    static const bool once = (qml_register_types_Screens(), true);
    Q_UNUSED(once);
    PopupsInstaller::InstallBindings(container);
    TestAdvertInstaller::InstallBindings(container);
    LeaguePagesInstaller::InstallBindings(container);
    ScreenRegistry::Of(container)
        .Add<SplashPagePresenter, IStartupProgressReader, ConfigService, ISessionStore, PopupFlow, IAnalyticsReporter,
             IRestLogger, IPlatform, IRandom>(QString::fromLatin1(SplashPageDataModel::ADDRESS));
}
