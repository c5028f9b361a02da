/*
 * Makes screens from addresses, owns them and keeps some for reuse. An address leads to a maker in
 * ScreenRegistry and to a QML template; UIFactory::Make joins the presenter and the hidden view
 * that come of these. Screens from Create and CreateDormant live in the factory's list, while a
 * tab goes to its caller. PresenterCache holds weak pointers in order of use and has the factory
 * destroy closed screens beyond its capacity, so it needs the factory to outlive it.
 */
#include "foundation/screens/UIFactory.h"

#include "engine/assets/AssetCatalog.h"
#include "engine/frames/FrameLoop.h"
#include "engine/log/EngineLog.h"
#include "engine/look/Look.h"

#include <QQmlComponent>
#include <QQmlEngine>

#include <algorithm>

// The linker drops a static library's module that nobody names.
void qml_register_types_Foundation();

namespace {
void LogFailure(const QString& address, const QString& why)
{
    EngineLog::Error(QStringLiteral("Error creating UI element '%1': %2").arg(address, why));
}
}

QmlTemplateSource::QmlTemplateSource(QQmlEngine& engine) : engine(engine)
{
    // The initializer of a static runs once, however many sources are made.
    static const bool once = (qml_register_types_Foundation(), true);
    Q_UNUSED(once);
}

ViewBase* QmlTemplateSource::Create(const QString& address, QQuickItem* parent)
{
    const std::optional<QUrl> url = AssetCatalog::FindTemplate(address);
    if (!url)
    {
        LogFailure(address, QStringLiteral("there is no template"));
        return nullptr;
    }
    QQmlComponent component(&engine, *url);
    QObject* made = component.beginCreate(engine.rootContext());
    auto* view = qobject_cast<ViewBase*>(made);
    if (view)
    {
        // Size and direction come first, or the bindings would run twice.
        view->MoveInto(parent);
        LayOutRightToLeft(view);
        // Keeps the QML garbage collector from deleting a view that C++ code owns.
        QQmlEngine::setObjectOwnership(view, QQmlEngine::CppOwnership);
    }
    // Qt wants each beginCreate finished, so this runs for a root of the wrong type too, before it
    // is deleted below.
    if (made)
        component.completeCreate();
    if (view && !component.isError())
        return view;
    LogFailure(address, component.isError() ? component.errorString() : QStringLiteral("its root is no view"));
    delete made;
    return nullptr;
}

void ScreenRegistry::Add(const QString& address, Maker maker)
{
    // emplace leaves the first maker in place and returns false for a taken address. So a second
    // AddDeclared on the same registry throws as soon as one screen is declared.
    if (!makers.emplace(address, std::move(maker)).second)
        throw std::logic_error("two screens at one address: " + address.toStdString());
}

std::vector<ScreenRegistry::Declaration>& ScreenRegistry::Declared()
{
    // Made on first use, because the DeclaredScreen objects of different .cpp files are
    // constructed in no fixed order and may come before a plain static here.
    static std::vector<Declaration> declared;
    return declared;
}

void ScreenRegistry::AddDeclared()
{
    for (const Declaration declare : Declared())
        declare(*this);
}

std::unique_ptr<PresenterBase> ScreenRegistry::Make(const QString& address, Container& container) const
{
    const auto maker = makers.find(address);
    return maker == makers.end() ? nullptr : maker->second(container);
}

std::vector<QString> ScreenRegistry::Addresses() const
{
    std::vector<QString> addresses;
    for (const auto& [address, maker] : makers)
        addresses.push_back(address);
    return addresses;
}

void UIFactory::DestroyAll()
{
    while (!living.empty())
    {
        // The newest goes first. It is off the list before its destructor runs at the end of the
        // loop body, so code called from there finds the list in order, and a screen it adds is
        // still caught by the loop.
        const auto last = std::move(living.back());
        living.pop_back();
    }
}

PresenterBase* UIFactory::Create(QQuickItem* parent, const DataModelPointer& dataModel)
{
    const QString address = dataModel ? dataModel->AssetCatalogAddress : QString();
    PresenterBase* presenter = nullptr;
    try
    {
        presenter = CreateDormant(parent, address);
        if (presenter)
            presenter->Initialize(dataModel);
        return presenter;
    }
    catch (...)
    {
        LogFailure(address, Describe(std::current_exception()));
        // Covers a throw from Initialize, when the presenter is already in the list. If
        // CreateDormant threw, the pointer is null and Destroy finds nothing.
        Destroy(presenter);
        throw;
    }
}

PresenterBase* UIFactory::CreateDormant(QQuickItem* parent, const QString& address)
{
    std::unique_ptr<PresenterBase> presenter = Make(parent, address);
    if (!presenter)
        return nullptr;
    living.push_back(std::move(presenter));
    // The pointer outlasts a growing vector, since only the unique_ptr moves, not the presenter.
    return living.back().get();
}

std::unique_ptr<PresenterBase> UIFactory::CreateTab(const QString& address, QQuickItem* place)
{
    // Not put into the list, so Destroy, DestroyAll and LivingCount know nothing of it.
    return Make(place, address);
}

std::unique_ptr<PresenterBase> UIFactory::Make(QQuickItem* parent, const QString& address)
{
    if (address.isEmpty())
        return nullptr;
    // Asked for before the template, so an address without a presenter costs no view.
    std::unique_ptr<PresenterBase> presenter = registry.Make(address, container);
    if (!presenter)
    {
        LogFailure(address, QStringLiteral("it has no presenter"));
        return nullptr;
    }
    ViewBase* view = templates.Create(address, parent);
    if (!view)
        return nullptr;
    view->SetVisible(false);
    presenter->Attach(view);
    return presenter;
}

void UIFactory::Destroy(PresenterBase* presenter)
{
    const auto found = std::ranges::find(living, presenter, &std::unique_ptr<PresenterBase>::get);
    if (found == living.end())
        return;
    // Taken out before the erase, so the presenter ends at the return, when the list no longer
    // names it.
    const std::unique_ptr<PresenterBase> last = std::move(*found);
    living.erase(found);
}

PresenterBase* PresenterCache::TryGet(const QString& address)
{
    const auto found = std::ranges::find(entries, address, &Entry::address);
    if (found == entries.end())
        return nullptr;
    // The QPointer turns null when the presenter was destroyed elsewhere; its entry is dropped on
    // this occasion.
    if (!found->presenter)
    {
        entries.erase(found);
        return nullptr;
    }
    // Moves the found entry to the end as the latest used: from A, B, C a request for A leaves B,
    // C, A.
    std::rotate(found, found + 1, entries.end());
    return entries.back().presenter;
}

void PresenterCache::Store(const QString& address, PresenterBase* presenter)
{
    std::erase_if(entries, [&](const Entry& entry) { return entry.address == address; });
    entries.push_back({address, presenter});
    if (Count() > capacity)
        Forget(EvictLaterAsync(eviction.Token()));
}

bool PresenterCache::Holds(const PresenterBase& presenter) const
{
    return std::ranges::any_of(entries, [&](const Entry& entry) { return entry.presenter == &presenter; });
}

Task<> PresenterCache::EvictLaterAsync(CancellationToken token)
{
    constexpr double evictionDeferSeconds = 0.3;
    co_await FrameLoop::Current().Delay(evictionDeferSeconds, token);
    // The destructor of the cache cancels this token, and the throw leaves before the entries of a
    // dead cache are touched.
    token.ThrowIfCancelled();
    // The latest stays: somebody has made it ahead, or is about to show it.
    for (std::size_t i = 0; i + 1 < entries.size() && Count() > capacity;)
    {
        PresenterBase* presenter = entries[i].presenter;
        // Open or needed screens are passed over, so the cache can stay above its capacity. With a
        // capacity of 8 and 10 entries, the two oldest that are closed and not needed go.
        if (!presenter || presenter->IsActive() || (isNeeded && isNeeded(*presenter)))
        {
            ++i;
            continue;
        }
        // The index stays, as the next entry slides into its place. The entry goes first, so the
        // cache no longer holds the presenter while it is destroyed.
        entries.erase(entries.begin() + std::ptrdiff_t(i));
        factory.Destroy(presenter);
    }
}
