/*
 * Enters the popups into the container's screen registry, each under a name that begins with
 * Popup/. Most entries only list the presenter and the types that go with it; the mini shop and
 * the energy popup bring a function of their own, in which their services are put together by
 * hand. Those functions ask the container they are given when they run, not while the bindings are
 * installed.
 */
#include "ui/popups/PopupsInstaller.h"

#include "foundation/screens/UIFactory.h"
#include "ui/popups/assistant/AssistantPopup.h"
#include "ui/popups/connection/NoConnectionPopup.h"
#include "ui/popups/economy/EnergyPopup.h"
#include "ui/popups/economy/InsufficientBalancePopup.h"
#include "ui/popups/economy/MiniShopPopup.h"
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
    screens.Add<InsufficientBalancePopupPresenter, PurchaseAffordability, WalletService>(
        QStringLiteral("Popup/InsufficientBalance"));
    screens.Add(QStringLiteral("Popup/MiniShop"), [](Container& c) {
        // Fetched once for each popup and copied into the callback below, so the callback does not
        // depend on this local variable.
        const auto cell = ShopElementPresenter::Services::From(c);
        // The values have to come in the order that Services expects. The cast in the callback is
        // not checked at run time, so the cells handed to it must really be ShopElementPresenter
        // objects.
        return std::make_unique<MiniShopPopupPresenter>(MiniShopPopupPresenter::Services{
            c.Get<ShopService>(), c.Get<WalletService>(), c.Get<IRestLogger>(), c.Get<IToastService>(),
            c.Get<IAnalyticsReporter>(), c.Find<IInAppPurchaseSystem>(),
            [cell](ShopCellPresenterBase& made) { static_cast<ShopElementPresenter&>(made).Bind(cell); }});
    });
    screens.Add(QStringLiteral("Popup/Energy"), [](Container& c) {
        // The inner braces build one nested part of Services out of three services, so their order
        // matters as well.
        return std::make_unique<EnergyPopupPresenter>(EnergyPopupPresenter::Services{
            c.Get<ShopService>(),
            c.Get<ILoadingService>(),
            c.Get<IRestLogger>(),
            {c.Get<ShopProductPurchaser>(), c.Get<ICurrencyGainEffect>(), c.Get<PurchaseAffordability>()}});
    });
}
