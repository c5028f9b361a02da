/*
 * Declares the club tab: a tile, the view that gathers the tiles' clicks, and the presenter that
 * acts on them. A click travels from a tile's button through the tile's event to the view's event,
 * and the reminder dot goes the opposite way, from presenter to view to tile.
 */
#pragma once

#include "engine/elements/ButtonElement.h"
#include "foundation/popups/toast/IToastService.h"
#include "foundation/screens/PageFlow.h"
#include "server/state/GameState.h"
#include "ui/mainmenu/ClubPhoneReminder.h"

/// One building of the club, or the plan of one.
class ClubFacilityTile : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(ButtonElement, button)
    Q_PROPERTY(VisualElement* notifDot MEMBER notifDot)
public:
    explicit ClubFacilityTile(QQuickItem* parent = nullptr) : VisualElement(parent) {}

    Event<> Clicked;
    void SetNotif(bool visible)
    {
        // The dot is optional: a tile whose QML sets none ignores the call.
        if (notifDot)
            notifDot->SetActive(visible);
    }

protected:
    void OnCreated() override
    {
        clicks = button->Clicked.Subscribe([this] { Clicked.Raise(); });
    }

private:
    VisualElement* notifDot = nullptr;
    Subscription clicks;
};

// All tiles on the board share one event, so a listener cannot tell which of them was clicked.
class ClubTabView : public ViewBase
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(ClubFacilityTile, managementTile)
    ELEMENT(QQuickItem, comingSoonBoard) // holds the tiles of what will be built one day
public:
    explicit ClubTabView(QQuickItem* parent = nullptr) : ViewBase(parent) {}

    Event<> ManagementClicked;
    Event<> ComingSoonClicked;
    void SetManagementNotif(bool visible) { managementTile->SetNotif(visible); }

protected:
    void OnCreated() override;

private:
    Subscriptions clicks;
};

/// The club's grounds: its house, and what will be built one day.
class ClubTabPresenter : public PresenterBase
{
public:
    // Has to equal "Tab/" plus the enumerator's name, since the menu page builds the address that
    // way.
    static constexpr const char* ADDRESS = "Tab/Club";
    static inline const QString COMING_SOON_MESSAGE = QStringLiteral("به‌زودی ...");

    struct Services
    {
        ClubProfileState& profile;
        PageFlow& pages;
        IToastService& toasts;
        IRestLogger& logger;
        ClubPhoneReminder& phoneReminder;
    };
    explicit ClubTabPresenter(Services services) : services(services) {}

protected:
    void OnOpen() override;

private:
    Services services;
    // The answer from the moment of opening, kept because the day is marked as seen right after.
    bool remindThisVisit = false;
};
