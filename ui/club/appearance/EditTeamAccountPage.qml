pragma ComponentBehavior: Bound
import QtQuick
import Engine
import Foundation
import Screens.Club
import Screens.Common

EditTeamAccountPageView {
    id: root
    identityCard: identity
    trophyGallery: trophies
    gridScroll: scroll
    gridContainer: grid
    gridItemTemplate: Component { AppearanceCell { width: (grid.width - 2 * grid.spacing) / 3 } }
    retry: again
    honorsTabButton: honors
    logoTabButton: logos
    kitTabButton: kits
    tabStrip: strip
    confirmButton: confirm
    cancelButton: title.backButton
    defaultLogoSprite: ":/club/logos/2.svg"

    PageBackground {}
    PageTitle { id: title; title: "ظاهر تیم" }
    Scroller {
        id: scroll
        anchors { left: parent.left; right: parent.right; top: title.bottom; topMargin: 40; bottom: dock.top }
        Column {
            width: parent.width
            spacing: 40
            bottomPadding: 60
            IdentityCard { id: identity; width: parent.width - 2 * Theme.margin; anchors.horizontalCenter: parent.horizontalCenter }
            TrophyShelf { id: trophies; width: parent.width - 2 * Theme.margin; anchors.horizontalCenter: parent.horizontalCenter }
            Well {
                width: parent.width - 2 * Theme.margin
                height: 170
                anchors.horizontalCenter: parent.horizontalCenter
                TabSwitcherStyle {
                    id: strip
                    activeLabelColor: Theme.light
                    inactiveLabelColor: Theme.textSoft
                    TabSwitcherEntry { activeBackground: honors.lit; label: honors.label }
                    TabSwitcherEntry { activeBackground: logos.lit; label: logos.label }
                    TabSwitcherEntry { activeBackground: kits.lit; label: kits.label }
                }
                Row {
                    anchors.fill: parent
                    AppearanceTab { id: honors; caption: "افتخارات"; note: "به‌زودی"; width: parent.width / 3; height: parent.height }
                    AppearanceTab { id: logos; caption: "لوگو"; width: parent.width / 3; height: parent.height }
                    AppearanceTab { id: kits; caption: "پیراهن"; width: parent.width / 3; height: parent.height }
                }
            }
            RetryNote { id: again; anchors.horizontalCenter: parent.horizontalCenter }
            Grid { id: grid; columns: 3; spacing: 26; width: parent.width - 2 * Theme.margin; anchors.horizontalCenter: parent.horizontalCenter }
        }
    }
    Panel {
        id: dock
        height: confirm.height + 2 * Theme.margin + Theme.radius
        anchors { left: parent.left; right: parent.right; bottom: parent.bottom; bottomMargin: -Theme.radius }
        PrimaryButton {
            id: confirm; caption: logos.lit.active ? "همین لوگوی ماست" : "همین را می‌پوشیم"; icon: "check"; height: 176
            anchors { left: parent.left; right: parent.right; top: parent.top; margins: Theme.margin }
        }
    }
}
