#pragma once

#include "engine/container/Wire.h"
#include "foundation/screens/PresenterBase.h"

#include <functional>
#include <map>
#include <memory>
#include <vector>

class QQmlEngine;

/// Makes the drawn side of a screen from the template at an address. Null when there is none.
class ITemplateSource
{
public:
    virtual ~ITemplateSource() = default;
    virtual ViewBase* Create(const QString& address, QQuickItem* parent) = 0;
};

class QmlTemplateSource : public ITemplateSource
{
public:
    explicit QmlTemplateSource(QQmlEngine& engine);
    ViewBase* Create(const QString& address, QQuickItem* parent) override;

private:
    QQmlEngine& engine;
};

/// Which presenter belongs to an address. A screen says so itself, in its .cpp:
///
///     const DeclaredScreen<ShopPagePresenter> declared;
///
/// Its services are found by their types, its address by its data model.
class ScreenRegistry
{
public:
    using Maker = std::function<std::unique_ptr<PresenterBase>(Container&)>;

    /// The container's one registry, made by whichever installer asks first.
    static ScreenRegistry& Of(Container& container)
    {
        if (!container.Has<ScreenRegistry>())
            container.Single<ScreenRegistry>();
        return container.Get<ScreenRegistry>();
    }

    template <class TPresenter>
    void Add()
    {
        Add(AddressOf<TPresenter>(), &Make<TPresenter>);
    }
    /// Every address has one screen.
    void Add(const QString& address, Maker maker);
    /// Puts another screen in the place of one: for tests.
    void Replace(const QString& address, Maker maker) { makers[address] = std::move(maker); }
    template <class TPresenter>
    void Replace(const QString& address)
    {
        Replace(address, &Make<TPresenter>);
    }
    /// All that is declared in the program.
    void AddDeclared();

    bool Has(const QString& address) const { return makers.contains(address); }
    std::unique_ptr<PresenterBase> Make(const QString& address, Container& container) const;
    std::vector<QString> Addresses() const;

private:
    template <class>
    friend struct DeclaredScreen;
    using Declaration = void (*)(ScreenRegistry&);
    static std::vector<Declaration>& Declared();

    /// A presenter names its address itself when it has no data model.
    template <class TPresenter>
    static QString AddressOf()
    {
        if constexpr (requires { TPresenter::ADDRESS; })
            return QString::fromLatin1(TPresenter::ADDRESS);
        else
            return QString::fromLatin1(TPresenter::DataModel::ADDRESS);
    }
    template <class TPresenter>
    static std::unique_ptr<PresenterBase> Make(Container& container)
    {
        return Wire<TPresenter>(container);
    }

    std::map<QString, Maker> makers;
};

/// Tells the game of a screen.
template <class TPresenter>
struct DeclaredScreen
{
    DeclaredScreen()
    {
        ScreenRegistry::Declared().push_back([](ScreenRegistry& screens) { screens.Add<TPresenter>(); });
    }
};

/// Turns a data model into a live screen, and owns every screen until it is destroyed here.
class UIFactory
{
public:
    UIFactory(ITemplateSource& templates, const ScreenRegistry& registry, Container& container)
        : templates(templates), registry(registry), container(container)
    {
    }
    ~UIFactory() { DestroyAll(); }

    /// Null, with a line in the log, when the address has no template or no presenter; without an address silently.
    /// What a presenter throws is logged and thrown on.
    PresenterBase* Create(QQuickItem* parent, const DataModelPointer& dataModel);
    /// Null also when it throws: for the one screen of a service that goes on without it.
    template <class T>
    T* TryCreate(QQuickItem* parent, const DataModelPointer& dataModel)
    {
        try
        {
            return dynamic_cast<T*>(Create(parent, dataModel));
        }
        catch (...)
        {
            return nullptr;
        }
    }
    bool Has(const QString& address) const { return registry.Has(address); }
    /// A part of a page that is a screen of its own: a tab. It fills the place that the page has for it, and the page
    /// owns it. Null, with a line in the log, when there is none at the address.
    std::unique_ptr<PresenterBase> CreateTab(const QString& address, QQuickItem* place);
    /// The same without a model: a screen made ahead of its first use.
    PresenterBase* CreateDormant(QQuickItem* parent, const QString& address);
    void Destroy(PresenterBase* presenter);
    void DestroyAll();
    int LivingCount() const { return int(living.size()); }

private:
    std::unique_ptr<PresenterBase> Make(QQuickItem* parent, const QString& address);

    ITemplateSource& templates;
    const ScreenRegistry& registry;
    Container& container;
    std::vector<std::unique_ptr<PresenterBase>> living;
};

/// Screens kept for their next use, by address. Beyond its capacity the least recently used closed ones go, a moment
/// later: the eye should not pay for it.
class PresenterCache
{
public:
    static constexpr int DEFAULT_CAPACITY = 8;
    using Needed = std::function<bool(const PresenterBase&)>;

    PresenterCache(UIFactory& factory, int capacity, Needed isNeeded = {})
        : factory(factory), capacity(capacity), isNeeded(std::move(isNeeded))
    {
    }
    ~PresenterCache() { eviction.Cancel(); }

    /// Counts as use. Null when there is none.
    PresenterBase* TryGet(const QString& address);
    void Store(const QString& address, PresenterBase* presenter);
    bool Holds(const PresenterBase& presenter) const;
    int Count() const { return int(entries.size()); }

private:
    struct Entry
    {
        QString address;
        QPointer<PresenterBase> presenter;
    };
    Task<> EvictLaterAsync(CancellationToken token);

    UIFactory& factory;
    int capacity;
    Needed isNeeded;
    std::vector<Entry> entries; // the least recently used first
    CancellationSource eviction;
};
