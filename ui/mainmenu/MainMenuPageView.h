/*
 * Declares the footer view of the main menu and the two small QML types that describe its looks.
 * FooterSprite tells how an icon looks and FooterLayout where the buttons stand, one layout for
 * each tab that can be chosen. The presenter calls the setters and listens to the two events; the
 * view keeps just enough state to restyle a button when the claim state, the pack state or the
 * selection changes.
 */
#pragma once

#include "doors/MainMenu.h"
#include "engine/elements/ButtonElement.h"
#include "engine/elements/ImageElement.h"
#include "engine/elements/TextElement.h"
#include "foundation/screens/ViewBase.h"
#include "services/attention/Notifiers.h"

#include <map>

/// A picture of a footer button, in one of its moods.
class FooterSprite : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString source MEMBER source)
    Q_PROPERTY(QColor tint MEMBER tint)
    Q_PROPERTY(double size MEMBER size)
public:
    QString source;
    QColor tint = Qt::white;
    // Serves as both width and height, so icons are animated to a square.
    double size = 100;
};

/// Where the footer's buttons stand while one of them is chosen: offsets from its middle.
class FooterLayout : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(double clubX MEMBER ClubX)
    Q_PROPERTY(double eventsX MEMBER EventsX)
    Q_PROPERTY(double playX MEMBER PlayX)
    Q_PROPERTY(double packX MEMBER PackX)
    Q_PROPERTY(double storeX MEMBER StoreX)
    Q_PROPERTY(double selectedIconRaise MEMBER SelectedIconRaise)
public:
    // Zero puts the button in the middle of its parent; a negative value moves it left. The same
    // holds for the other offsets.
    double ClubX = 0;
    double EventsX = 0;
    double PlayX = 0;
    double PackX = 0;
    double StoreX = 0;
    // How far the chosen icon rises above its resting place; a positive value lifts it.
    double SelectedIconRaise = 0;
};

// Sprites, layouts and elements come from QML and are used without null checks, so the QML side
// has to supply each one. Selection is not changed by a click itself: the click only raises an
// event, and the presenter answers with SetActiveTab.
class MainMenuPageView : public ViewBase
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(ButtonElement, clubTabButton)
    ELEMENT(ButtonElement, eventsTabButton)
    ELEMENT(ButtonElement, playTabButton)
    ELEMENT(ButtonElement, packTabButton)
    ELEMENT(ButtonElement, storeTabButton)
    ELEMENT(ImageElement, clubTabImage)
    ELEMENT(ImageElement, playTabImage)
    ELEMENT(ImageElement, packTabImage)
    ELEMENT(ImageElement, storeTabImage)
    ELEMENT(TextElement, clubTabLabel)
    ELEMENT(TextElement, playTabLabel)
    ELEMENT(TextElement, packTabLabel)
    ELEMENT(TextElement, storeTabLabel)
    ELEMENT(FooterSprite, clubTabSelectedSprite)
    ELEMENT(FooterSprite, clubTabUnselectedSprite)
    ELEMENT(FooterSprite, playTabSelectedSprite)
    ELEMENT(FooterSprite, playTabUnselectedSprite)
    ELEMENT(FooterSprite, packTabSelectedSprite)
    ELEMENT(FooterSprite, packTabUnselectedSprite)
    ELEMENT(FooterSprite, storeTabSelectedSprite)
    ELEMENT(FooterSprite, storeTabUnselectedSprite)
    ELEMENT(FooterSprite, storeTabGoldSprite)
    ELEMENT(FooterSprite, packTabGoldSprite)
    ELEMENT(FooterSprite, packTabMagentaSprite)
    ELEMENT(FooterLayout, clubSelectedLayout)
    ELEMENT(FooterLayout, playSelectedLayout)
    ELEMENT(FooterLayout, packSelectedLayout)
    ELEMENT(FooterLayout, storeSelectedLayout)
    ELEMENT(VisualElement, clubTabNotif)
    ELEMENT(VisualElement, packTabNotif)
    ELEMENT(VisualElement, storeTabShine)
    ELEMENT(VisualElement, packTabShine)
    // Where each tab stands.
    ELEMENT(VisualElement, clubTab)
    ELEMENT(VisualElement, squadTab)
    ELEMENT(VisualElement, playTab)
    ELEMENT(VisualElement, packTab)
    ELEMENT(VisualElement, storeTab)
    Q_PROPERTY(double tabAnimationDuration MEMBER tabAnimationDuration)
    Q_PROPERTY(double selectedLabelSize MEMBER selectedLabelSize)
    Q_PROPERTY(double unselectedLabelSize MEMBER unselectedLabelSize)
    Q_PROPERTY(int selectedLabelWeight MEMBER selectedLabelWeight)
    Q_PROPERTY(int unselectedLabelWeight MEMBER unselectedLabelWeight)
    Q_PROPERTY(QColor selectedColor MEMBER selectedColor)
    Q_PROPERTY(QColor unselectedColor MEMBER unselectedColor)
    Q_PROPERTY(QColor packSpecialLabelColor MEMBER packSpecialLabelColor)
    Q_PROPERTY(double selectedX MEMBER selectedX NOTIFY selectedXChanged) // of the light under the chosen button
    Q_PROPERTY(bool isShopping READ IsShopping NOTIFY selectedXChanged)
public:
    explicit MainMenuPageView(QQuickItem* parent = nullptr) : ViewBase(parent) {}

    // True for the two tabs that sell or open things, Store and Pack. It has no signal of its own
    // and changes together with selectedX.
    bool IsShopping() const { return storeTabSelected || packTabSelected; }

    // Carries Club, Play, Pack or Store; no button raises Squad.
    Event<MainMenuTab> OnTabSelected;
    Event<> EventsSelected;

    void BindTabButtons();
    // Ends the events button's subscription as well, since all of them sit in clicks.
    void UnbindTabButtons() { clicks.Clear(); }
    /// One of the footer's tabs.
    void SetActiveTab(MainMenuTab tab);
    void SetClubTabNotif(bool visible) { clubTabNotif->SetActive(visible); }
    void SetPackTabNotif(bool visible) { packTabNotif->SetActive(visible); }
    // May be called at any time, in any order with SetActiveTab: the value is kept and takes
    // effect when the store is not selected.
    void SetStoreTabClaimHighlight(bool available);
    void SetPackTabFooterState(PackFooterState state);

Q_SIGNALS:
    // Serves both selectedX and isShopping, so QML reads the two again together.
    void selectedXChanged();

private:
    // How a button looks while it is not chosen. The sprite is borrowed from the QML elements,
    // never owned.
    struct Look
    {
        FooterSprite* sprite;
        QColor label;
    };
    Look StoreLook() const;
    Look PackLook() const;
    void ApplyShines();
    void MoveButton(ButtonElement* button, double x);
    // Takes the rise of the whole layout, but applies it only to the selected icon; the others
    // return to their resting height.
    void AnimateIcon(ImageElement* image, TextElement* label, bool selected, double raise, FooterSprite* selectedSprite,
                     Look unselected);
    static void Wear(ImageElement* image, const FooterSprite& sprite);

    // Shared by button moves, icon size and icon height, so that they finish together.
    double tabAnimationDuration = 0.2;
    double selectedLabelSize = 64.6;
    double unselectedLabelSize = 48;
    int selectedLabelWeight = 900;
    int unselectedLabelWeight = 600;
    QColor selectedColor = Qt::white;
    QColor unselectedColor = Qt::white;
    const QColor storeClaimLabelColor{244, 195, 36};
    const QColor packClaimLabelColor{244, 195, 36};
    QColor packSpecialLabelColor{250, 0, 70};
    // The offset of the chosen button from the middle, in the same measure as the FooterLayout
    // offsets, and not an absolute x.
    double selectedX = 0;
    // The y of each icon before its first animation, the base for raising and lowering. Filled on
    // first use and not updated later, so a layout that moves the icons afterwards is not noticed.
    std::map<QQuickItem*, double> iconRestY;
    // The two selected flags are written by SetActiveTab alone. Both are false while Club or Play
    // is chosen.
    bool storeTabSelected = false;
    bool storeClaimAvailable = false;
    bool packTabSelected = false;
    // Any value but None makes the unselected pack button shine; Claim and Special also change its
    // picture and label colour.
    PackFooterState packFooterState = PackFooterState::None;
    Subscriptions clicks;
};
