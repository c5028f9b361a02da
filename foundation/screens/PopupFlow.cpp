/*
 * Runs each popup as one task, from the request until the popup has gone. The ShowAsync variants
 * lead to RunAsync, which waits out the delay and any page named by WaitFor, finds a container,
 * takes the popup from the cache or makes it, and sleeps until it has gone. The list of showings,
 * topmost last, remembers the header state that each popup found, so that the state can be given
 * back in whatever order they close. Errors are logged in ShowAsync; only the end of the flow
 * itself passes through as a cancellation.
 */
#include "foundation/screens/PopupFlow.h"

#include "engine/frames/FrameLoop.h"
#include "engine/log/EngineLog.h"
#include "foundation/screens/PopupViewBase.h"

#include <QStringList>

#include <algorithm>

namespace {
/// Deep, among all that can be seen; else among the item's own children, hidden ones too.
QQuickItem* FindByName(QQuickItem* item, const QString& name, bool deep)
{
    for (QQuickItem* child : item->childItems())
    {
        if (deep && !child->isVisible())
            continue;
        // An item is compared before its children are searched, and the first match in child order
        // wins.
        if (child->objectName() == name)
            return child;
        if (QQuickItem* found = deep ? FindByName(child, name, true) : nullptr)
            return found;
    }
    return nullptr;
}
}

QQuickItem* SceneObjectResolver::Resolve(QQuickItem* root, const QString& selector)
{
    QStringList parts;
    // Empty parts are dropped, so "//Canvas/Header" becomes "Canvas" and "Header".
    for (const QString& part : selector.split('/'))
        if (!part.trimmed().isEmpty())
            parts << part.trimmed();
    if (!root || parts.isEmpty())
        return nullptr;
    // The first name may lie at any depth below the root, but must be visible. Each further name
    // must be a direct child of the item before, and may be hidden. The root's own name is not
    // compared.
    QQuickItem* found = FindByName(root, parts.takeFirst(), true);
    for (const QString& part : parts)
        found = found ? FindByName(found, part, false) : nullptr;
    return found;
}

PopupFlow::PopupFlow(PopupUINavigator& navigator, UIFactory& factory, IAudioService& audio, const SoundCatalog& sounds,
                     ICurrencyHeaderForeground& header, ISettingsButtonVisibility& settingsButton,
                     IPanelVisitTracker& panelVisits, IScreenBlurCapture& blurCapture)
    : navigator(navigator),
      factory(factory),
      cache(factory, PresenterCache::DEFAULT_CAPACITY),
      audio(audio),
      sounds(sounds),
      header(header),
      settingsButton(settingsButton),
      panelVisits(panelVisits),
      blurCapture(blurCapture)
{
    // A popup can open another page under itself. That page's wish is the one to come back to.
    settingsButtonChanges = settingsButton.Changed().Subscribe([this](bool visible) {
        // The flag keeps out the changes that SetHeader makes itself. The front entry is the
        // lowest popup, and its values are the ones that reach the header once all have closed.
        if (!settingHeader && !showings.empty())
            showings.front().settingsButton = visible;
    });
}

Task<> PopupFlow::ShowAsync(DataModelPointer dataModel, const QString& containerSelector, double delaySeconds)
{
    // The search starts at the top of the scene, since the selector may name something outside the
    // default container.
    QQuickItem* root = defaultContainer;
    while (root && root->parentItem())
        root = root->parentItem();
    // The container is looked up now, before the delay. If it is not found, null is passed on and
    // RunAsync falls back to the default container.
    return ShowAsync(std::move(dataModel), SceneObjectResolver::Resolve(root, containerSelector), delaySeconds);
}

Task<> PopupFlow::ShowAsync(DataModelPointer dataModel, QQuickItem* container, double delaySeconds, OnReady onReady)
{
    const CancellationToken alive = life.Token();
    // Copied here because the data model is moved away before an error could name it.
    const QString address = dataModel ? dataModel->AssetCatalogAddress : QString();
    try
    {
        co_await RunAsync(std::move(dataModel), container, delaySeconds, std::move(onReady));
    }
    catch (...)
    {
        // When the whole screen world ends there is nobody left to go on for.
        alive.ThrowIfCancelled();
        EngineLog::Error(QStringLiteral("[PopupFlow] ShowAsync error for '%1': %2")
                             .arg(address, Describe(std::current_exception())));
    }
}

Task<> PopupFlow::ShowAsync(DataModelPointer dataModel, CancellationToken until)
{
    if (until.IsCancelled())
        co_return;
    // Lives in this task until the popup has gone, which keeps the reference in the lambda below
    // valid.
    Subscriptions ends;
    const auto endsWithToken = [&ends, until](PresenterBase& popup) {
        ends += until.Register([popup = QPointer(&popup)] {
            if (popup)
                popup->Hide();
        });
        // It may fire before the popup has opened, at the end of this frame.
        ends += popup.Opened.Subscribe([until](PresenterBase& opened) {
            // Hide does nothing on a popup that is not active yet, so a token that fired early has
            // to be noticed here.
            if (until.IsCancelled())
                opened.Hide();
        });
    };
    co_await ShowAsync(std::move(dataModel), nullptr, 0, endsWithToken);
}

Task<> PopupFlow::RunAsync(DataModelPointer dataModel, QQuickItem* wantedContainer, double delaySeconds,
                           OnReady onReady)
{
    const CancellationToken alive = life.Token();
    // The container can be destroyed during the waits below; the default one then takes its place.
    QPointer<QQuickItem> container = wantedContainer;
    if (delaySeconds > 0)
        co_await FrameLoop::Current().Delay(delaySeconds, alive);
    // Read only after the delay, so a WaitFor made during the delay holds this popup back as well.
    co_await waitedFor;
    alive.ThrowIfCancelled();
    if (!container)
        container = defaultContainer;
    if (!container)
    {
        EngineLog::Error(QStringLiteral("[PopupFlow] No container provided and no default container is set."));
        co_return;
    }
    const QPointer<PresenterBase> popup = GetOrCreate(dataModel, container);
    if (!popup)
    {
        EngineLog::Error(QStringLiteral("[PopupFlow] Failed to create popup"));
        co_return;
    }

    const Task<> gone = PresenterBase::HasGone(popup);
    // The header state is noted before the popup can open and change it. The iterator stays valid
    // while other showings come and go, because the list never moves its entries.
    const Showings::iterator showing = Begin(popup);
    std::exception_ptr error;
    try
    {
        navigator.ShowUI(popup);
        if (!dynamic_cast<IPlaysOwnOpenSound*>(popup.data()))
            audio.PlaySfx(sounds.MenuPop());
        // The navigator opens the popup only at the end of the frame, so what is subscribed to
        // Opened here is still in time.
        if (onReady)
            onReady(*popup);
        co_await gone;
    }
    catch (...)
    {
        // Kept until the showing has ended; otherwise its entry would stay in the list and the
        // header would not come back.
        error = std::current_exception();
    }
    // If the flow has ended, its members must not be touched any more.
    alive.ThrowIfCancelled();
    End(showing);
    // A popup in the cache is kept for its next opening.
    if (popup && !cache.Holds(*popup))
        factory.Destroy(popup);
    if (error)
        std::rethrow_exception(error);
}

PresenterBase* PopupFlow::GetOrCreate(const DataModelPointer& dataModel, QQuickItem* container)
{
    if (!dataModel)
        return nullptr;
    const QString address = dataModel->AssetCatalogAddress;
    // A popup counts as taken from its request until it has gone, even while it is closing. If the
    // cached one is in the list, a second request for the same address makes a new one.
    PresenterBase* popup = cache.TryGet(address);
    // A second dialog over one of its kind that has not gone yet is a dialog of its own.
    if (popup && std::ranges::none_of(showings, [popup](const Showing& one) { return one.popup == popup; }))
    {
        popup->Initialize(dataModel);
        if (popup->View())
            popup->View()->MoveInto(container);
    }
    else
    {
        popup = factory.Create(container, dataModel);
        if (!popup)
            return nullptr;
        // Needed only for a new popup; one from the cache got it when it was made.
        if (auto* view = popup->GetView<PopupViewBase>())
            view->SetBlurCapture(&blurCapture);
        cache.Store(address, popup);
    }
    panelVisits.Register(popup, PanelKind::Popup, address);
    return popup;
}

PopupFlow::Showings::iterator PopupFlow::Begin(PresenterBase* popup)
{
    const auto showing = showings.insert(showings.end(), {popup, header.IsForeground(), settingsButton.IsVisible()});
    SetHeader(false, false);
    return showing;
}

void PopupFlow::End(Showings::iterator showing)
{
    // Copied first, because erasing destroys the entry. Erase returns the entry above.
    const bool headerInFront = showing->headerInFront;
    const bool withSettingsButton = showing->settingsButton;
    const auto above = showings.erase(showing);
    if (above == showings.end())
        return SetHeader(headerInFront, withSettingsButton);
    // Popups close in any order: the one above now gives back what this one found.
    above->headerInFront = headerInFront;
    // Say A found both flags true and B, over it, found both false. If A closes first, B takes
    // over true and true, and the header gets them when B closes. If B closes first, the header
    // stays false until A ends.
    above->settingsButton = withSettingsButton;
}

void PopupFlow::SetHeader(bool inFront, bool withSettingsButton)
{
    settingHeader = true;
    header.Set(inFront);
    settingsButton.Set(withSettingsButton);
    settingHeader = false;
}

PresenterBase* PopupFlow::Active() const
{
    // A showing lasts until its popup has gone, so the last entry may be one that is not open. The
    // search from the end passes over it.
    const auto isOpen = [](const Showing& showing) { return showing.popup && showing.popup->IsOpen(); };
    const auto topmost = std::find_if(showings.rbegin(), showings.rend(), isOpen);
    return topmost == showings.rend() ? nullptr : topmost->popup.data();
}

bool PopupFlow::TryCloseActive()
{
    PresenterBase* active = Active();
    // This only starts the closing; the showing itself ends later, in RunAsync.
    if (active)
        active->Hide();
    return active;
}
