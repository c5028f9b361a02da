/*
 * Opens pages and makes them ahead of time, with one cache by address shared by both. Opening asks
 * the guards first, then takes the page from the cache or makes and stores it, and hands it to the
 * navigator, which shows it at the end of the frame. Prewarming makes a dormant page, lets its
 * parts prepare one after another and stores it hidden, unless the same page was opened meanwhile.
 */
#include "foundation/screens/PageFlow.h"

#include <algorithm>

namespace {
/// In the order of the template, hidden parts included.
void CollectPrewarmables(QQuickItem& item, std::vector<IPrewarmable*>& found)
{
    const auto consider = [&found](auto* part) {
        if (auto* prewarmable = dynamic_cast<IPrewarmable*>(part))
            found.push_back(prewarmable);
    };
    // A presenter is no item of the scene, so the walk through the children would miss it. A view
    // without one is harmless, as the cast of null gives null.
    if (auto* view = qobject_cast<ViewBase*>(&item))
        consider(view->Presenter());
    consider(&item);
    for (QQuickItem* child : item.childItems())
        CollectPrewarmables(*child, found);
}
}

void NavigationGuardRegistry::Register(INavigationGuard* guard)
{
    // A guard registered twice would be asked twice.
    if (guard && std::ranges::find(guards, guard) == guards.end())
        guards.push_back(guard);
}

void NavigationGuardRegistry::Unregister(INavigationGuard* guard)
{
    std::erase(guards, guard);
}

Task<bool> NavigationGuardRegistry::CanNavigateAsync()
{
    // While somebody is asked about one way out, a second tap is no answer.
    if (asking)
        co_return false;
    const Busy::Hold hold = asking.Begin();
    // Guards may come and go while one is being asked, which would break a loop over the list
    // itself. One that registers meanwhile is not asked in this round.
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

// The cache gets a test that tells whether a page is still in the navigator's history. It holds
// the navigator by reference, so the navigator must outlive this flow.
PageFlow::PageFlow(PageUINavigator& navigator, UIFactory& factory, NavigationGuardRegistry& guards,
                   ICurrencyVisibility& currencies, ISettingsButtonVisibility& settingsButton, IRestLogger& logger,
                   IPanelVisitTracker& panelVisits)
    : navigator(navigator),
      factory(factory),
      cache(factory, PresenterCache::DEFAULT_CAPACITY,
            [&navigator](const PresenterBase& page) { return navigator.Remembers(page); }),
      guards(guards),
      currencies(currencies),
      settingsButton(settingsButton),
      logger(logger),
      panelVisits(panelVisits)
{
}

Task<PresenterBase*> PageFlow::ShowAsync(DataModelPointer dataModel, QQuickItem* container, bool hidePrevious)
{
    // Asked before anything is touched: a refusal leaves the cache, the header and the history as
    // they were.
    const bool mayNavigate = co_await guards.CanNavigateAsync();
    if (!mayNavigate || !dataModel)
        co_return nullptr;

    QQuickItem* target = container ? container : defaultContainer.data();
    const QString address = dataModel->AssetCatalogAddress;
    PresenterBase* page = cache.TryGet(address);
    if (page)
    {
        // A page from the cache still has the data of its last opening, and may stand in another
        // container.
        page->Initialize(dataModel);
        if (page->View() && target)
            page->View()->MoveInto(target);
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
    // The flow can be destroyed during a wait. This copy can still be asked then, and is checked
    // before the members are used again.
    const CancellationToken alive = life.Token();
    const QPointer<PresenterBase> page = CreateDormant(address);
    if (!page)
        co_return nullptr;

    std::vector<IPrewarmable*> parts;
    CollectPrewarmables(*page->View(), parts);
    std::exception_ptr error;
    try
    {
        for (IPrewarmable* part : parts)
        {
            co_await part->PrewarmAsync(token);
            alive.ThrowIfCancelled();
        }
    }
    catch (...)
    {
        // Kept for later, because the half-prepared page must be destroyed before the caller hears
        // of the error.
        error = std::current_exception();
    }
    alive.ThrowIfCancelled();
    // The player may have been faster than the prewarming and opened a page of his own.
    PresenterBase* opened = cache.TryGet(address);
    // The page in the cache wins over the one made here, which is destroyed. An error is passed on
    // even when there is such a page.
    if (error || opened)
    {
        factory.Destroy(page);
        if (error)
            std::rethrow_exception(error);
        co_return opened;
    }
    // The view is hidden directly, since the presenter's own Hide returns at once while it is not
    // active.
    page->View()->Hide();
    cache.Store(address, page);
    logger.Info(QStringLiteral("[Prewarm] '%1' ready (%2 prewarmable views).").arg(address).arg(parts.size()));
    co_return page;
}

// A null result and an exception both end as a logged failure and null, so PrewarmAsync has one
// case to handle.
PresenterBase* PageFlow::CreateDormant(const QString& address)
{
    const QString failure = "[Prewarm] Error pre-creating page '" + address + "'.";
    try
    {
        PresenterBase* page = factory.CreateDormant(defaultContainer, address);
        if (!page)
            logger.Error(failure);
        return page;
    }
    catch (...)
    {
        logger.Error(std::current_exception(), failure);
        return nullptr;
    }
}
