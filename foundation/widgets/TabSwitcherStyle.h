#pragma once

#include "engine/elements/TextElement.h"

#include <QQmlListProperty>

/// One tab of a strip: what is seen only while it is chosen, and its name.
class TabSwitcherEntry : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(VisualElement, activeBackground)
    ELEMENT(TextElement, label)
};

/// Shows which tab of a strip is chosen.
class TabSwitcherStyle : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QQmlListProperty<TabSwitcherEntry> tabs READ Tabs)
    Q_PROPERTY(QColor activeLabelColor MEMBER activeLabelColor)
    Q_PROPERTY(QColor inactiveLabelColor MEMBER inactiveLabelColor)
    Q_PROPERTY(int activeLabelWeight MEMBER activeLabelWeight)
    Q_PROPERTY(int inactiveLabelWeight MEMBER inactiveLabelWeight)
    Q_CLASSINFO("DefaultProperty", "tabs")
public:
    /// Outside the strip: none.
    void Select(int index);

private:
    QQmlListProperty<TabSwitcherEntry> Tabs() { return {this, &tabs}; }

    QList<TabSwitcherEntry*> tabs;
    QColor activeLabelColor = QColor::fromRgbF(0.24f, 0.86f, 0.42f);
    QColor inactiveLabelColor = QColor::fromRgbF(0.78f, 0.78f, 0.78f);
    int activeLabelWeight = QFont::Bold;
    int inactiveLabelWeight = QFont::Medium;
};
