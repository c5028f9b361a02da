#pragma once

#include "engine/elements/ButtonElement.h"
#include "services/analytics/triggers/AnalyticsTrigger.h"

/// What a template puts into an element whose fate the analytics shall follow:
///
///     GameButton { ButtonClickTrigger { triggerId: "splash.support"; parameters: ({ ButtonName: "support" }) } }
///
/// Only the screens that stand when the analytics begin are followed: at present the splash page.
class AnalyticsTriggerItem : public QQuickItem, public AnalyticsTrigger
{
    Q_OBJECT
    QML_ANONYMOUS
    Q_PROPERTY(QString triggerId MEMBER TriggerId)
    Q_PROPERTY(QVariantMap parameters READ Parameters WRITE SetParameters)
public:
    explicit AnalyticsTriggerItem(QQuickItem* parent = nullptr) : QQuickItem(parent) {}

    QVariantMap Parameters() const;
    void SetParameters(const QVariantMap& parameters);

protected:
    /// Once, before the first frame that shows it.
    virtual void OnStarted() = 0;
    virtual void OnShown(bool isShown) = 0;
    void componentComplete() override;
    void updatePolish() override;
    void itemChange(ItemChange change, const ItemChangeData& data) override;

private:
    bool hasStarted = false;
};

/// Fires when the button around it is tapped. Once the button was hidden, only `FireButtonClick` fires it.
class ButtonClickTrigger : public AnalyticsTriggerItem
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool autoSubscribe MEMBER autoSubscribe)
public:
    explicit ButtonClickTrigger(QQuickItem* parent = nullptr) : AnalyticsTriggerItem(parent) {}

    Q_INVOKABLE void FireButtonClick() { FireTrigger(); }

protected:
    void OnStarted() override;
    void OnShown(bool isShown) override;

private:
    bool autoSubscribe = true;
    Subscription clicks;
};

/// Fires at the chosen moments in the life of the element around it.
class ObjectLifecycleTrigger : public AnalyticsTriggerItem
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(LifecycleEvents triggerEvents READ TriggerEvents WRITE SetTriggerEvents)
public:
    enum LifecycleEvent
    {
        None = 0,
        Created = 1,
        Started = 2,
        Enabled = 4,
        Disabled = 8,
    };
    Q_DECLARE_FLAGS(LifecycleEvents, LifecycleEvent)
    Q_FLAG(LifecycleEvents)

    explicit ObjectLifecycleTrigger(QQuickItem* parent = nullptr) : AnalyticsTriggerItem(parent) {}

    LifecycleEvents TriggerEvents() const { return triggerEvents; }
    void SetTriggerEvents(LifecycleEvents events) { triggerEvents = events; }
    Q_INVOKABLE void FireLifecycleEvent() { FireTrigger(); }

protected:
    void componentComplete() override;
    void OnStarted() override { FireOn(Started); }
    void OnShown(bool isShown) override { FireOn(isShown ? Enabled : Disabled); }

private:
    void FireOn(LifecycleEvent event);

    LifecycleEvents triggerEvents;
};
