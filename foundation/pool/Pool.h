/*
 * Hands out copies of a QML template and takes them back for reuse. pooledItems lists what was
 * made, in order of making; availableItems is the queue of free ones. Take serves from its front
 * and calls Create when it is empty; Release and DeactivateAllItems refill it. An item that is out
 * stays in pooledItems, so DeactivateAllItems can call it back without its holder. Both lists hold
 * QPointers: an item destroyed elsewhere turns null and is skipped. Use after ClearPool
 * initializes the pool anew, with a warning.
 */
#pragma once

#include "engine/frames/FrameLoop.h"
#include "engine/log/EngineLog.h"
#include "engine/random/Random.h"

#include <QPointer>
#include <QQmlComponent>
#include <QQmlContext>
#include <QQmlEngine>
#include <QQuickItem>

#include <algorithm>
#include <deque>
#include <functional>
#include <vector>

/// Copies of a template for the repeated elements of a screen: rows, prizes, cards. A screen refreshes a list by giving
/// everything back (`DeactivateAllItems`) and asking for one active element a row, which `Fill` does in one sentence;
/// the same ones come back in the order in which they were made. T is a `VisualElement`.
template <class T>
class Pool
{
public:
    using Instantiator = std::function<T*(QQmlComponent* prefab, QQuickItem* parent)>;

    Pool(QQmlComponent* prefab, int initialSize, QQuickItem* parent, Instantiator instantiator = {})
        : prefabs{prefab}, initialSize(initialSize), parent(parent), instantiator(std::move(instantiator))
    {
        InitializePool();
    }
    virtual ~Pool() { life.Cancel(); }

    void InitializePool()
    {
        if (isInitialized)
            return EngineLog::Warning("Pool for type " + Name() + " already initialized.");
        // Set before the items are made, so that a hook which uses the pool during creation does
        // not start it a second time.
        isInitialized = true;
        if (prefabs.empty())
            return EngineLog::Error("Pool for type " + Name() + ": the template list is not set or empty.");
        for (int i = 0; i < initialSize; ++i)
        {
            T* item = Create();
            // The first failure ends the loop; items made until then stay usable.
            if (!item)
                return EngineLog::Error(
                    QStringLiteral("Pool for type %1: Failed to create item during pool initialization at index %2.")
                        .arg(Name())
                        .arg(i));
            Store(item);
        }
    }

    /// A free item as it is, else a new inactive one.
    T* Request(std::optional<int> prefabIndex = {})
    {
        bool isNew = false;
        T* item = Take(prefabIndex, isNew);
        if (item && isNew)
            item->SetActive(false);
        return item;
    }
    T* RequestActive(std::optional<int> prefabIndex = {})
    {
        bool isNew = false;
        T* item = Take(prefabIndex, isNew);
        if (!item)
            return nullptr;
        item->SetActive(true);
        OnItemRequested(item);
        return item;
    }

    /// One active item for each of a list, in its order; all others rest.
    template <class Items, class Setup>
    void Fill(const Items& items, Setup setup)
    {
        // With five items made and three values, the first three made become active and two rest;
        // with two made, the third value gets a new one.
        DeactivateAllItems();
        for (const auto& value : items)
            if (T* item = RequestActive())
                setup(*item, value);
    }

    bool Release(T* item)
    {
        EnsureInitialized();
        if (!item)
        {
            EngineLog::Warning("Pool for type " + Name() + ": Attempted to release a null item.");
            return false;
        }
        // An item queued twice would be handed to two takers at once.
        if (std::find(availableItems.begin(), availableItems.end(), item) != availableItems.end())
        {
            EngineLog::Warning("Pool for type " + Name() + ": Item " + item->objectName() +
                               " is already in the available queue. Ignoring release request.");
            return false;
        }
        item->SetActive(false);
        OnItemReleased(item);
        // It goes to the end: after item 3 and then item 1 are released into an empty queue, 3 is
        // handed out first. DeactivateAllItems restores the order of making.
        availableItems.push_back(item);
        return true;
    }
    void DeactivateAllItems()
    {
        EnsureInitialized();
        // Rebuilt from pooledItems, so free and handed-out items end up queued once each, in order
        // of making. OnItemReleased therefore also runs for items that were already free.
        availableItems.clear();
        for (const QPointer<T>& item : pooledItems)
        {
            if (!item)
                continue;
            item->SetActive(false);
            OnItemReleased(item);
            availableItems.push_back(item);
        }
    }
    void ClearPool()
    {
        EnsureInitialized();
        // The list is emptied before the first item is detached, so whatever that sets off does
        // not change the list being walked.
        for (const QPointer<T>& item : std::exchange(pooledItems, {}))
            if (item)
            {
                item->setParentItem(nullptr); // Gone from the screen at once, also when somebody still runs inside it.
                item->deleteLater();
            }
        availableItems.clear();
        isInitialized = false;
    }
    /// Grows in the background, a few items a frame.
    Task<> WarmAsync(int target, int perFrame, CancellationToken token)
    {
        EnsureInitialized();
        perFrame = std::max(perFrame, 1);
        const CancellationSource either{token, life.Token()}; // A screen may go while it prepares.
        // The target is the size of the whole pool, not a number to add. From empty, with target 7
        // and perFrame 3, it waits after items 3 and 6 and ends at 7.
        for (int made = 1; !prefabs.empty() && TotalCount() < target; ++made)
        {
            token.ThrowIfCancelled();
            T* item = Create();
            if (!item)
                co_return;
            Store(item);
            // No wait follows the last item: target 6 and perFrame 3 pause only after item 3.
            if (made % perFrame == 0 && TotalCount() < target)
                co_await FrameLoop::Current().NextFrame(either.Token());
        }
    }

    /// In the order of their making.
    std::vector<T*> ActiveItems()
    {
        std::vector<T*> items;
        GetActiveItemsNonAlloc(items);
        return items;
    }
    void GetActiveItemsNonAlloc(std::vector<T*>& activeItemsBuffer)
    {
        EnsureInitialized();
        activeItemsBuffer.clear();
        for (const QPointer<T>& item : pooledItems)
            if (item && item->IsActive())
                activeItemsBuffer.push_back(item);
    }
    const std::vector<QPointer<T>>& Items() const { return pooledItems; }
    int TotalCount() const { return isInitialized ? int(pooledItems.size()) : 0; }
    int AvailableCount() const { return isInitialized ? int(availableItems.size()) : 0; }
    // Counts what is handed out: an item from Request is included here, yet absent from
    // ActiveItems while it is inactive.
    int ActiveCount() const { return TotalCount() - AvailableCount(); }

protected:
    virtual void OnItemCreated(T*) {}
    virtual void OnItemRequested(T*) {}
    virtual void OnItemReleased(T*) {}

private:
    static QString Name() { return ShortTypeName(typeid(T)); }

    void EnsureInitialized()
    {
        if (isInitialized)
            return;
        EngineLog::Warning(
            QStringLiteral("Pool for type %1 accessed before explicit initialization. Initializing now "
                           "with initialSize: %2. Consider calling InitializePool() explicitly for better "
                           "control.")
                .arg(Name())
                .arg(initialSize));
        InitializePool();
    }
    void Store(T* item)
    {
        item->SetActive(false);
        availableItems.push_back(item);
    }
    // isNew is only ever set to true, so callers start it at false. prefabIndex counts only when
    // an item must be made; a free one is handed out whatever its template.
    T* Take(std::optional<int> prefabIndex, bool& isNew)
    {
        EnsureInitialized();
        if (prefabs.empty() && availableItems.empty())
        {
            EngineLog::Warning("Pool for type " + Name() + ": no templates are configured and no items are available.");
            return nullptr;
        }
        while (!availableItems.empty())
        {
            const QPointer<T> item = availableItems.front();
            availableItems.pop_front();
            if (item)
                return item; // One that was destroyed from outside is passed over.
        }
        isNew = true;
        return Create(prefabIndex);
    }
    T* Create(std::optional<int> prefabIndex = {})
    {
        if (prefabs.empty())
        {
            EngineLog::Error("Pool for type " + Name() +
                             ": the template list is not set or empty; no item is created.");
            return nullptr;
        }
        const int count = int(prefabs.size());
        // Without an index, or with one out of range, a template is picked at random.
        const bool isValid = prefabIndex && *prefabIndex >= 0 && *prefabIndex < count;
        if (prefabIndex && !isValid)
            EngineLog::Error(QStringLiteral("Pool for type %1: template index %2 is out of range; the highest is %3.")
                                 .arg(Name())
                                 .arg(*prefabIndex)
                                 .arg(count - 1));
        QQmlComponent* prefab = prefabs[std::size_t(isValid ? *prefabIndex : UnseededRandom().Range(0, count))];
        if (!prefab)
        {
            EngineLog::Error("Pool for type " + Name() + ": the template at index " +
                             (prefabIndex ? QString::number(*prefabIndex) : QStringLiteral("random")) + " is absent.");
            return nullptr;
        }
        if (!parent)
            EngineLog::Warning("Pool for type " + Name() + ": Parent transform is null. Instantiating at root.");
        T* item = instantiator ? instantiator(prefab, parent) : Copy(prefab);
        if (!item)
        {
            EngineLog::Error("Pool for type " + Name() + ": " + prefab->url().fileName() + " gave no item. " +
                             prefab->errorString());
            return nullptr;
        }
        item->setPosition({0, 0});
        item->setRotation(0);
        pooledItems.push_back(item);
        // The number is the count after adding: the third item made gets _3.
        item->setObjectName(Name() + '_' + QString::number(pooledItems.size()));
        OnItemCreated(item);
        return item;
    }
    T* Copy(QQmlComponent* prefab)
    {
        QQmlContext* context = prefab->creationContext(); // None when the template was not written inside another.
        QObject* made = prefab->beginCreate(context ? context : prefab->engine()->rootContext());
        T* item = qobject_cast<T*>(made);
        if (item)
        {
            // Its place in the tree comes first, or its bindings would run twice.
            item->setParent(parent);
            // setParent gives the item an owner in the QObject tree, setParentItem puts it on the
            // screen; Qt keeps the two apart.
            item->setParentItem(parent);
        }
        // beginCreate must be followed by completeCreate, also when the root is not a T and is
        // then deleted.
        prefab->completeCreate();
        if (!item)
            delete made;
        return item;
    }

    std::vector<QPointer<QQmlComponent>> prefabs;
    int initialSize;
    QPointer<QQuickItem> parent;
    Instantiator instantiator;
    std::vector<QPointer<T>> pooledItems;
    std::deque<QPointer<T>> availableItems;
    bool isInitialized = false;
    CancellationSource life;
};
