#pragma once

#include "engine/events/Event.h"

#include <QColor>
#include <QPointer>
#include <QQmlEngine>
#include <QQuickItem>

/// Declares an element that the template must fill in: one that forgets it fails when it is loaded, with its name.
/// The element's type is named in full, by an included header.
#define ELEMENT(Type, name)                                                                                            \
    Q_PROPERTY(Type* name MEMBER name REQUIRED)                                                                        \
public:                                                                                                                \
    Type* name = nullptr;

/// The nearest item of that type around this one. The look of an element may have plain items of its own in between.
template <class T>
T* FindAbove(const QQuickItem* item)
{
    for (QQuickItem* above = item->parentItem(); above; above = above->parentItem())
        if (auto* found = qobject_cast<T*>(above))
            return found;
    return nullptr;
}

/// What every part of a template is. An inactive element is neither drawn nor touched, and takes no place in a layout.
class VisualElement : public QQuickItem
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool active READ IsActive WRITE SetActive NOTIFY activeChanged)
public:
    explicit VisualElement(QQuickItem* parent = nullptr) : QQuickItem(parent) {}

    /// Its own state, whatever its parents are.
    bool IsActive() const { return active; }
    void SetActive(bool value);

Q_SIGNALS:
    void activeChanged();

protected:
    virtual bool IsShown() const { return active; }
    bool HasAllElements() const;
    /// Once, when the template is whole: every ELEMENT is there.
    virtual void OnCreated() {}
    void componentComplete() override;

private:
    bool active = true;
};

/// Elements shown, faded and switched off together. Taps do not fall through it when it blocks input.
class GroupElement : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool blocksInput READ BlocksInput WRITE SetBlocksInput NOTIFY blocksInputChanged)
public:
    explicit GroupElement(QQuickItem* parent = nullptr) : VisualElement(parent) {}

    bool BlocksInput() const { return blocksInput; }
    void SetBlocksInput(bool value);

Q_SIGNALS:
    void blocksInputChanged();

protected:
    void mousePressEvent(QMouseEvent* event) override;
    void wheelEvent(QWheelEvent* event) override;

private:
    bool blocksInput = false;
};
