/*
 * Tells the screen registry how to build the presenters of three league pages and of the prize
 * popup, each under its address. The pages hand over functions that take their services from the
 * container only when they are called, so no page is built while the bindings are installed.
 */
#include "ui/league/LeaguePagesInstaller.h"

#include "ui/league/choice/LeaguePage.h"
#include "ui/league/overview/LeagueOverviewPage.h"
#include "ui/league/result/LeagueResultPage.h"
#include "ui/popups/leagueprize/LeaguePrizePopup.h"

void LeaguePagesInstaller::InstallBindings(Container& container)
{
    ScreenRegistry& screens = ScreenRegistry::Of(container);
    // The address comes from the page's own data model, so a changed ADDRESS carries over to the
    // registration by itself. It is a plain char constant and has to become a QString first.
    screens.Add(QString::fromLatin1(LeaguePageDataModel::ADDRESS), [](Container& c) {
        return std::make_unique<LeaguePagePresenter>(LeaguePagePresenter::Services{
            c.Get<LeagueService>(), c.Get<PageFlow>(), c.Get<PopupFlow>(), c.Get<BackKey>(), c.Get<IToastService>(),
            c.Get<PurchaseAffordability>(), c.Get<IInsufficientCurrencyPrompt>(), c.Get<WalletService>(),
            c.Get<ICurrencyVisibility>(), c.Get<ILoadingService>(), c.Get<ICurrencyResourceEventReporter>(),
            c.Get<CurrencyCatalog>(), c.Get<LuckyBoxArt>()});
    });
    screens.Add(QString::fromLatin1(LeagueOverviewPageDataModel::ADDRESS), [](Container& c) {
        return std::make_unique<LeagueOverviewPagePresenter>(LeagueOverviewPagePresenter::Services{
            c.Get<PageFlow>(), c.Get<PopupFlow>(), c.Get<BackKey>(), c.Get<LeagueService>(), c.Get<ClubProfileState>(),
            c.Get<LogoService>(), c.Get<IToastService>(), c.Get<IRestLogger>()});
    });
    screens.Add(QString::fromLatin1(LeagueResultPageDataModel::ADDRESS), [](Container& c) {
        return std::make_unique<LeagueResultPagePresenter>(LeagueResultPagePresenter::Services{
            c.Get<LeagueService>(), c.Get<RewardEffects>(), c.Get<PageFlow>(), c.Get<ICurrencyVisibility>(),
            c.Get<IToastService>(), c.Get<IRestLogger>(), c.Get<IAnalyticsReporter>(), c.Get<IPreferences>(),
            c.Get<RewardItems>(), c.Get<CurrencyCatalog>(), c.Get<LuckyBoxArt>()});
    });
    // This form names the presenter and its services as template arguments instead of a function.
    // The address is written out, so a change of the popup's address has to be made here as well.
    screens.Add<LeaguePrizePopupPresenter, LeagueService, CurrencyCatalog, LuckyBoxArt, IRestLogger>(
        QStringLiteral("Popup/LeaguePrize"));
}
