/*
 * Binds into the container what makes, moves and opens screens: the template source and the
 * factory, the transition resolver, the navigators and the page and popup flows. The types listed
 * with a binding are the services it is made from, so each must be bound here or by another
 * installer.
 */
#include "foundation/screens/UIInstaller.h"

#include "foundation/popups/confirm/ConfirmPopup.h"
#include "foundation/screens/BackKey.h"
#include "foundation/screens/PageFlow.h"
#include "foundation/screens/PopupFlow.h"

#include <QQmlEngine>

void UIInstaller::InstallBindings(Container& container)
{
    container.Single<QmlTemplateSource, QQmlEngine>().As<ITemplateSource>();
    container.Single<UIFactory>([](Container& c) {
        auto factory = std::make_unique<UIFactory>(c.Get<ITemplateSource>(), ScreenRegistry::Of(c), c);
        // Screens use services that are younger than the factory, so they go before any service does.
        c.BeforeEnd([screens = factory.get()] { screens->DestroyAll(); });
        // Returning the unique_ptr does not move the factory itself, so the bare pointer captured
        // above still points to it.
        return factory;
    });
    container.Single<TransitionResolver>([](Container& c) {
        return std::make_unique<TransitionResolver>(TransitionSettings::Load(), c.Get<IRestLogger>());
    });
    container.Single<PageUINavigator, TransitionResolver>();
    container.Single<PopupUINavigator, TransitionResolver>();
    container.Single<NavigationGuardRegistry>();
    container.Single<SettingsButtonVisibilityService>().As<ISettingsButtonVisibility>();
    container.Single<BackKey>();
    container.Single<PageFlow, PageUINavigator, UIFactory, NavigationGuardRegistry, ICurrencyVisibility,
                     ISettingsButtonVisibility, IRestLogger, IPanelVisitTracker>();
    container.Single<PopupFlow, PopupUINavigator, UIFactory, IAudioService, SoundCatalog, ICurrencyHeaderForeground,
                     ISettingsButtonVisibility, IPanelVisitTracker, IScreenBlurCapture>();
    // Of makes the registry if no installer has yet; Add throws if the popup's address is already
    // taken.
    ScreenRegistry::Of(container).Add<ConfirmPopupPresenter>();
}
