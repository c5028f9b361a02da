pragma ComponentBehavior: Bound
import QtQuick
import Engine
import Screens.Club

ClubManagementPageView {
    id: root
    guestPhonePanel: guest
    registeredPhonePanel: registered
    linkPhoneButton: link
    phoneNumberText: phone
    identityCard: identity
    trophyGallery: trophies
    kitImage: kit
    kitStrokeImage: stroke
    matchesPlayedText: matches.number
    goalsScoredText: goals.number
    teamPowerRecordText: power.number
    championshipsText: titles.number
    bestPlayersContainer: stars
    bestPlayerTemplate: Component { ClubStar { width: (stars.width - 3 * stars.spacing) / 4 } }
    editTeamAccountButton: looks
    backButton: title.backButton

    PageBackground {}
    PageTitle { id: title; title: "باشگاه من" }
    Scroller {
        anchors { left: parent.left; right: parent.right; top: title.bottom; topMargin: 10; bottom: parent.bottom }
        Column {
            width: parent.width
            spacing: 50
            bottomPadding: 80

            Item {
                // The shirt gives way on a short phone.
                id: hero
                readonly property real size: Math.min(1240, Math.max(800, root.height - 2660))
                width: parent.width
                height: size * 0.93
                ImageElement {
                    id: stroke; source: ":/club/kits/stroke.svg"; tint: Theme.gold; width: hero.size; height: hero.size
                    anchors { horizontalCenter: parent.horizontalCenter; top: parent.top; topMargin: -hero.size * 0.08 }
                }
                ImageElement { id: kit; anchors.fill: stroke }
                ClubFigure { id: matches; symbol: "ball"; tint: Theme.accent; label: "بازی"; anchors { left: parent.left; top: parent.top } }
                ClubFigure { id: goals; symbol: "target"; tint: Theme.pitchLight; label: "گل زده"; anchors { left: parent.left; bottom: parent.bottom; bottomMargin: 70 } }
                ClubFigure { id: titles; symbol: "trophy"; tint: Theme.accent; label: "قهرمانی"; anchors { right: parent.right; top: parent.top } }
                ClubFigure { id: power; symbol: "muscle"; tint: Theme.info; label: "رکورد قدرت"; anchors { right: parent.right; bottom: parent.bottom; bottomMargin: 70 } }
            }

            IdentityCard { id: identity; width: parent.width - 2 * Theme.margin; anchors.horizontalCenter: parent.horizontalCenter }

            Row {
                width: parent.width - 2 * Theme.margin
                height: 176
                spacing: Theme.space
                anchors.horizontalCenter: parent.horizontalCenter
                PrimaryButton { id: looks; caption: "تغییر ظاهر تیم"; icon: "kit"; width: (parent.width - parent.spacing) / 2; height: parent.height }
                Item {
                    width: looks.width
                    height: parent.height
                    GroupElement {
                        id: guest
                        anchors.fill: parent
                        ConfirmButton { id: link; caption: "ثبت شماره موبایل"; icon: "phone"; anchors.fill: parent }
                    }
                    Well {
                        id: registered
                        anchors.fill: parent
                        Row {
                            spacing: 40
                            anchors.centerIn: parent
                            Icon { name: "phone"; size: 84; tint: Theme.pitchLight; anchors.verticalCenter: parent.verticalCenter }
                            Column {
                                Caption { text: "باشگاهت در امان است"; size: Theme.tiny; color: Theme.textSoft }
                                Caption { id: phone; weight: Font.Black }
                            }
                        }
                    }
                }
            }

            Caption { text: "ستاره‌های تیم"; size: Theme.heading; weight: Font.Black; anchors { left: parent.left; leftMargin: Theme.margin } }
            Row { id: stars; width: parent.width - 2 * Theme.margin; spacing: 24; anchors.horizontalCenter: parent.horizontalCenter }

            Caption { text: "ویترین جام‌ها"; size: Theme.heading; weight: Font.Black; anchors { left: parent.left; leftMargin: Theme.margin } }
            TrophyShelf { id: trophies; width: parent.width - 2 * Theme.margin; anchors.horizontalCenter: parent.horizontalCenter }
        }
    }
}
