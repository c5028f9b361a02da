/*
 * Draws the footer of the main menu and turns its button clicks into events. SetActiveTab slides
 * the buttons to the chosen layout and animates the icons. The store and pack setters store their
 * state and restyle their own button, but leave it alone while it is selected. StoreLook and
 * PackLook derive the unselected look from that stored state, so a later SetActiveTab picks up
 * what arrived in the meantime.
 */
#include "ui/mainmenu/MainMenuPageView.h"

void MainMenuPageView::BindTabButtons()
{
    // Drops earlier subscriptions first, so that binding twice does not raise each click twice.
    UnbindTabButtons();
    const std::pair<ButtonElement*, MainMenuTab> buttons[] = {{clubTabButton, MainMenuTab::Club},
                                                              {playTabButton, MainMenuTab::Play},
                                                              {packTabButton, MainMenuTab::Pack},
                                                              {storeTabButton, MainMenuTab::Store}};
    for (const auto& [button, tab] : buttons)
        clicks += button->Clicked.Subscribe([this, tab = tab] { OnTabSelected.Raise(tab); });
    // Events is no tab and has no MainMenuTab value, hence an event of its own.
    clicks += eventsTabButton->Clicked.Subscribe([this] { EventsSelected.Raise(); });
}

MainMenuPageView::Look MainMenuPageView::StoreLook() const
{
    return storeClaimAvailable ? Look{storeTabGoldSprite, storeClaimLabelColor}
                               : Look{storeTabUnselectedSprite, unselectedColor};
}

MainMenuPageView::Look MainMenuPageView::PackLook() const
{
    switch (packFooterState)
    {
    case PackFooterState::Claim:
        return {packTabGoldSprite, packClaimLabelColor};
    case PackFooterState::Special:
        return {packTabMagentaSprite, packSpecialLabelColor};
    case PackFooterState::None:
        break;
    }
    return {packTabUnselectedSprite, unselectedColor};
}

// Expects a footer tab. Squad would get the Play layout with no icon selected, which is why the
// presenter maps it to Play first.
void MainMenuPageView::SetActiveTab(MainMenuTab tab)
{
    using enum MainMenuTab;
    storeTabSelected = tab == Store;
    packTabSelected = tab == Pack;
    const FooterLayout& layout = *(tab == Store  ? storeSelectedLayout
                                   : tab == Pack ? packSelectedLayout
                                   : tab == Club ? clubSelectedLayout
                                                 : playSelectedLayout);
    MoveButton(clubTabButton, layout.ClubX);
    MoveButton(eventsTabButton, layout.EventsX);
    MoveButton(playTabButton, layout.PlayX);
    MoveButton(packTabButton, layout.PackX);
    MoveButton(storeTabButton, layout.StoreX);
    selectedX = tab == Store ? layout.StoreX : tab == Pack ? layout.PackX : tab == Club ? layout.ClubX : layout.PlayX;
    // Also tells QML about isShopping, so both selection flags have to be set before this point.
    Q_EMIT selectedXChanged();

    const double raise = layout.SelectedIconRaise;
    AnimateIcon(clubTabImage, clubTabLabel, tab == Club, raise, clubTabSelectedSprite,
                {clubTabUnselectedSprite, unselectedColor});
    AnimateIcon(playTabImage, playTabLabel, tab == Play, raise, playTabSelectedSprite,
                {playTabUnselectedSprite, unselectedColor});
    AnimateIcon(packTabImage, packTabLabel, packTabSelected, raise, packTabSelectedSprite, PackLook());
    AnimateIcon(storeTabImage, storeTabLabel, storeTabSelected, raise, storeTabSelectedSprite, StoreLook());
    ApplyShines();
}

// The layout gives offsets from the parent's middle, while x counts from its left edge. In a
// parent 1080 wide, a button of 200 with offset -300 goes to 440 - 300 = 140.
void MainMenuPageView::MoveButton(ButtonElement* button, double x)
{
    // An unfinished move would otherwise pull the button towards its old place.
    Tween::KillAllOf(button);
    const double target = (button->parentItem()->width() - button->width()) / 2 + x;
    Tween::X(button, target, tabAnimationDuration).SetEase(QEasingCurve::OutCubic).SetTarget(button).SetLink(button);
}

void MainMenuPageView::AnimateIcon(ImageElement* image, TextElement* label, bool selected, double raise,
                                   FooterSprite* selectedSprite, Look unselected)
{
    const FooterSprite& sprite = selected ? *selectedSprite : *unselected.sprite;
    Wear(image, sprite);
    Tween::KillAllOf(image);
    // Only the first call records the y; try_emplace keeps it afterwards. Reading y anew each time
    // would take a raised or half-moved icon for the resting one, and the icons would drift.
    const double rest = iconRestY.try_emplace(image, image->y()).first->second;
    // It grows and rises around its own middle.
    const double middle = image->x() + image->width() / 2;
    // Resizing alone keeps the left edge fixed, so x is corrected at each step. With the middle at
    // 150, a width of 100 gives x 100 and a width of 120 gives x 90.
    Tween::Size(image, {sprite.size, sprite.size}, tabAnimationDuration)
        .SetEase(Ease::OutBack())
        .OnUpdate([image, middle] { image->setX(middle - image->width() / 2); })
        .SetTarget(image)
        .SetLink(image);
    // Y grows downwards, so raising means subtracting: from a rest of 20 with a raise of 30 the
    // icon goes to -10, and back to 20 when unselected.
    Tween::Y(image, selected ? rest - raise : rest, tabAnimationDuration)
        .SetEase(Ease::OutBack())
        .SetTarget(image)
        .SetLink(image);
    label->SetColor(selected ? selectedColor : unselected.label);
    label->setProperty("size", selected ? selectedLabelSize : unselectedLabelSize);
    label->setProperty("weight", selected ? selectedLabelWeight : unselectedLabelWeight);
}

// Leaves the size alone; AnimateIcon brings that in gradually.
void MainMenuPageView::Wear(ImageElement* image, const FooterSprite& sprite)
{
    image->SetSource(sprite.source);
    image->SetTint(sprite.tint);
}

// Reads the stored states and selection flags, so callers must update those first. A selected tab
// does not shine.
void MainMenuPageView::ApplyShines()
{
    storeTabShine->SetActive(storeClaimAvailable && !storeTabSelected);
    packTabShine->SetActive(packFooterState != PackFooterState::None && !packTabSelected);
}

void MainMenuPageView::SetStoreTabClaimHighlight(bool available)
{
    storeClaimAvailable = available;
    ApplyShines();
    // The selected look wins. The new state is already stored and shows once another tab is
    // chosen.
    if (storeTabSelected)
        return;
    Wear(storeTabImage, *StoreLook().sprite);
    storeTabLabel->SetColor(StoreLook().label);
}

void MainMenuPageView::SetPackTabFooterState(PackFooterState state)
{
    packFooterState = state;
    ApplyShines();
    if (packTabSelected)
        return;
    Wear(packTabImage, *PackLook().sprite);
    packTabLabel->SetColor(PackLook().label);
}
