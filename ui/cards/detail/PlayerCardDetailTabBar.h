/*
 * Declares the strip of tabs: a bar that gathers the entries in its template, and entries that
 * each know their tab, their button and perhaps a badge. The entries are looked up when the bar is
 * created, so the template decides which tabs exist and where they stand.
 */
#pragma once

#include "engine/elements/ButtonElement.h"
#include "ui/cards/detail/PlayerCardDetailTab.h"

/// One tab of the strip, perhaps with a badge on its corner.
class PlayerCardDetailTabEntry : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(ButtonElement, button)
    Q_PROPERTY(VisualElement* badgeIcon MEMBER badgeIcon)
    Q_PROPERTY(Kind tab MEMBER tab)
    Q_PROPERTY(bool chosen READ IsChosen NOTIFY chosenChanged)
public:
    // Repeats the tab enum inside the class, where Q_ENUM can expose it to the template. Each
    // value is taken from the original, which is what makes the plain cast in Tab() correct; a new
    // tab has to be added in both.
    enum Kind
    {
        Contract = int(PlayerCardDetailTab::Contract),
        Info = int(PlayerCardDetailTab::Info),
        Level = int(PlayerCardDetailTab::Level),
        Status = int(PlayerCardDetailTab::Status),
    };
    Q_ENUM(Kind)
    explicit PlayerCardDetailTabEntry(QQuickItem* parent = nullptr) : VisualElement(parent) {}

    PlayerCardDetailTab Tab() const { return PlayerCardDetailTab(tab); }
    bool IsChosen() const { return isChosen; }
    void SetChosen(bool value);
    void SetBadge(bool isShown);

Q_SIGNALS:
    // Drives the chosen property. It is sent on every SetChosen, even if the value stays the same.
    void chosenChanged();

private:
    VisualElement* badgeIcon = nullptr;
    // An entry whose template names no tab counts as Status.
    Kind tab = Status;
    bool isChosen = false;
};

class PlayerCardDetailTabBar : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
public:
    explicit PlayerCardDetailTabBar(QQuickItem* parent = nullptr) : VisualElement(parent) {}

    Event<PlayerCardDetailTab> TabSelected;

    void SetActiveTab(PlayerCardDetailTab tab);
    void SetBadge(PlayerCardDetailTab tab, bool isShown);
    const QList<PlayerCardDetailTabEntry*>& Entries() const { return entries; }

protected:
    void OnCreated() override;

private:
    // Empty until OnCreated, so choosing a tab or setting a badge before then reaches no entry.
    QList<PlayerCardDetailTabEntry*> entries; // all that stand in the template
    Subscriptions clicks;
};
