#pragma once

#include "engine/elements/Element.h"

#include <QQmlComponent>

/// A part of a screen that scrolls. The look holds the flickable area and the content that templates put into it.
class ScrollElement : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QQuickItem* area READ Area WRITE SetArea)
    Q_PROPERTY(QQuickItem* content MEMBER content)
public:
    explicit ScrollElement(QQuickItem* parent = nullptr) : VisualElement(parent) {}

    Event<> Scrolled;

    /// How far the content is scrolled, in units, from its beginning.
    QPointF Position() const;
    void SetPosition(QPointF position);
    QSizeF ContentSize() const;
    /// Scrolls no further than needed to show the whole item.
    void Reveal(const QQuickItem* item);
    void SetScrollable(bool value);
    QQuickItem* Area() const { return area; }
    void SetArea(QQuickItem* item);
    /// Where rows go.
    QQuickItem* Content() const { return content; }

private Q_SLOTS:
    void OnMoved() { Scrolled.Raise(); }

private:
    QPointer<QQuickItem> area;
    QPointer<QQuickItem> content;
};

/// A scrolling list whose rows are made from a template, by a pool.
class ListElement : public ScrollElement
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QQmlComponent* row MEMBER row)
public:
    explicit ListElement(QQuickItem* parent = nullptr) : ScrollElement(parent) {}
    QQmlComponent* Row() const { return row; }

private:
    QQmlComponent* row = nullptr;
};
