#pragma once

#include "engine/container/Container.h"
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

/// Which presenter belongs to an address. Installers add their screens:
///
///     ScreenRegistry::Of(container).Add<ConfirmPopupPresenter>("Popup/Confirm");
///     ScreenRegistry::Of(container).Add<ShopPagePresenter, ShopService, IToastService>("Page/Shop");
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

    /// `Needs`: the services that the presenter's constructor takes, in its order.
    template <class TPresenter, class... Needs>
    void Add(const QString& address)
    {
        Add(address, [](Container& c) { return std::make_unique<TPresenter>(c.Get<Needs>()...); });
    }
    /// For a presenter that takes more than services: a page with its tabs.
    void Add(const QString& address, Maker maker) { makers[address] = std::move(maker); }
    std::unique_ptr<PresenterBase> Make(const QString& address, Container& container) const;
    std::vector<QString> Addresses() const;

private:
    std::map<QString, Maker> makers;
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
    /// The same without a model: a screen made ahead of its first use.
    PresenterBase* CreateDormant(QQuickItem* parent, const QString& address);
    void Destroy(PresenterBase* presenter);
    void DestroyAll();
    int LivingCount() const { return int(living.size()); }

private:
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
