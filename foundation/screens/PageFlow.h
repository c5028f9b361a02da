#pragma once

#include "engine/tasks/Busy.h"
#include "foundation/header/HeaderState.h"
#include "foundation/screens/Navigators.h"
#include "foundation/screens/PanelVisits.h"
#include "foundation/screens/UIFactory.h"

#include <vector>

/// A page with something to lose. Asked before it is left.
class INavigationGuard
{
public:
    virtual ~INavigationGuard() = default;
    virtual bool HasUnsavedChanges() const = 0;
    /// True when the player may go: the changes are saved, or given up.
    virtual Task<bool> TryProceedAsync() = 0;
};

class NavigationGuardRegistry
{
public:
    void Register(INavigationGuard* guard);
    void Unregister(INavigationGuard* guard);
    /// The first refusal ends the question. Guards without changes are not asked. False as well while another way out
    /// is still being asked about.
    Task<bool> CanNavigateAsync();

private:
    std::vector<INavigationGuard*> guards;
    Busy asking;
};

/// The one way to open and leave pages.
class PageFlow
{
public:
    PageFlow(PageUINavigator& navigator, UIFactory& factory, NavigationGuardRegistry& guards,
             ICurrencyVisibility& currencies, ISettingsButtonVisibility& settingsButton, IRestLogger& logger,
             IPanelVisitTracker& panelVisits);
    ~PageFlow() { life.Cancel(); }
    /// Its tasks end with it.
    CancellationToken Life() const { return life.Token(); }

    /// Null when a guard refused or the page could not be made. The page appears at the end of the frame.
    Task<PresenterBase*> ShowAsync(DataModelPointer dataModel, QQuickItem* container = nullptr,
                                   bool hidePrevious = true);
    PresenterBase* TryGetCached(const QString& address) { return cache.TryGet(address); }
    /// Makes a page ahead of its first opening.
    Task<PresenterBase*> PrewarmAsync(QString address, CancellationToken token);
    void GoBack() { navigator.Back(); }
    void GoBack(int steps) { navigator.Back(steps); }
    bool CanGoBack() const { return navigator.CanGoBack(); }
    void SetDefaultContainer(QQuickItem* container) { defaultContainer = container; }

private:
    PresenterBase* CreateDormant(const QString& address);

    PageUINavigator& navigator;
    UIFactory& factory;
    PresenterCache cache;
    NavigationGuardRegistry& guards;
    ICurrencyVisibility& currencies;
    ISettingsButtonVisibility& settingsButton;
    IRestLogger& logger;
    IPanelVisitTracker& panelVisits;
    QPointer<QQuickItem> defaultContainer;
    CancellationSource life;
};
