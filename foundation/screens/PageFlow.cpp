#include "foundation/screens/PageFlow.h"

#include <algorithm>

void NavigationGuardRegistry::Register(INavigationGuard* guard)
{
    if (guard && std::ranges::find(guards, guard) == guards.end())
        guards.push_back(guard);
}

void NavigationGuardRegistry::Unregister(INavigationGuard* guard)
{
    std::erase(guards, guard);
}

Task<bool> NavigationGuardRegistry::CanNavigateAsync()
{
    const std::vector<INavigationGuard*> snapshot = guards;
    for (INavigationGuard* guard : snapshot)
    {
        // One that left while another was asked may be gone.
        if (std::ranges::find(guards, guard) == guards.end() || !guard->HasUnsavedChanges())
            continue;
        const bool mayProceed = co_await guard->TryProceedAsync();
        if (!mayProceed)
            co_return false;
    }
    co_return true;
}

void MoveInto(PresenterBase& presenter, QQuickItem* container)
{
    ViewBase* view = presenter.View();
    if (!view || !container || view->parentItem() == container)
        return;
    view->setParentItem(container);
    view->setSize(container->size());
}

PageFlow::PageFlow(PageUINavigator& navigator, UIFactory& factory, NavigationGuardRegistry& guards,
                   ICurrencyVisibility& currencies, ISettingsButtonVisibility& settingsButton, IRestLogger& logger,
                   IPanelVisitTracker& panelVisits)
    : navigator(navigator), factory(factory),
      cache(factory, PresenterCache::DEFAULT_CAPACITY,
            [&navigator](const PresenterBase& page) { return navigator.Remembers(page); }),
      guards(guards), currencies(currencies), settingsButton(settingsButton), logger(logger), panelVisits(panelVisits)
{
}

Task<PresenterBase*> PageFlow::ShowAsync(DataModelPointer dataModel, QQuickItem* container, bool hidePrevious)
{
    const CancellationToken alive = life.Token();
    const bool mayNavigate = co_await guards.CanNavigateAsync();
    alive.ThrowIfCancelled();
    if (!mayNavigate || !dataModel)
        co_return nullptr;

    QQuickItem* target = container ? container : defaultContainer.data();
    const QString address = dataModel->AssetCatalogAddress;
    PresenterBase* page = cache.TryGet(address);
    if (page)
    {
        page->Initialize(dataModel);
        MoveInto(*page, target);
    }
    else if ((page = factory.Create(target, dataModel)))
        cache.Store(address, page);
    if (page)
        panelVisits.Register(page, PanelKind::Page, address);

    // Every page asks again for what it wants in the header when it opens, at the end of this frame.
    currencies.Set({});
    settingsButton.Set(false);
    if (page)
        navigator.ShowUI(page, hidePrevious);
    else
        logger.Error("[PageFlow] Failed to create page '" + address + "'");
    co_return page;
}

Task<PresenterBase*> PageFlow::PrewarmAsync(QString address, CancellationToken token)
{
    if (address.isEmpty())
        co_return nullptr;
    if (PresenterBase* known = cache.TryGet(address))
        co_return known;
    const CancellationToken alive = life.Token();
    const QPointer<PresenterBase> page = factory.CreateDormant(defaultContainer, address);
    if (!page || !page->View())
    {
        logger.Error("[Prewarm] Error pre-creating page '" + address + "'.");
        if (page)
            factory.Destroy(page);
        co_return nullptr;
    }
    std::vector<IPrewarmable*> prewarmables = page->Prewarmables();
    for (IPrewarmable* part : prewarmables)
    {
        co_await part->PrewarmAsync(token);
        alive.ThrowIfCancelled();
        if (!page)
            co_return nullptr;
    }
    page->View()->Hide();
    cache.Store(address, page);
    logger.Info(QStringLiteral("[Prewarm] '%1' ready (%2 prewarmable views).").arg(address).arg(prewarmables.size()));
    co_return page;
}
