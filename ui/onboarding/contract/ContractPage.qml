import QtQuick
import Engine
import Screens.Onboarding

ContractPageView {
    id: root
    coachNameInp: coach
    clubNameInp: club
    logoSelectionBtn: logoButton
    kitSelectionBtn: kitButton
    signBtn: sign
    backButton: back
    validationText: validation
    guestSection: guestNote
    logoImage: logo
    kitImage: kit
    defaultClubLogoSprite: ":/icons/shield.svg"

    component Choice: ButtonElement {
        id: choice
        property string caption
        default property alias content: place.data
        width: (parent.width - Theme.space) / 2
        height: 560
        scale: pressed ? 0.96 : 1
        Behavior on scale { NumberAnimation { duration: 90 } }
        Panel { anchors.fill: parent }
        Item { id: place; anchors { left: parent.left; right: parent.right; top: parent.top; bottom: label.top; margins: Theme.space } }
        Row {
            id: label
            spacing: Theme.gap / 2
            anchors { bottom: parent.bottom; bottomMargin: Theme.gap; horizontalCenter: parent.horizontalCenter }
            Icon { name: "pen"; size: 48; tint: Theme.accent; anchors.verticalCenter: parent.verticalCenter }
            Caption { text: choice.caption; size: Theme.small; weight: Font.Bold; color: Theme.textSoft }
        }
    }

    PageBackground {}
    IconButton {
        id: back
        symbol: "back"
        anchors { left: parent.left; top: parent.top; margins: Theme.margin }
    }
    OnboardingCard {
        icon: "contract"
        title: "قرارداد سرمربی‌گری"
        reason: "باشگاهت را بساز و پای قرارداد را امضا کن."
        TextInputField { id: coach; width: parent.width; icon: "whistle"; placeholder: "نام سرمربی" }
        TextInputField { id: club; width: parent.width; icon: "shield"; placeholder: "نام باشگاه" }
        Row {
            width: parent.width
            spacing: Theme.space
            Choice {
                id: logoButton
                caption: "نشان باشگاه"
                ImageElement { id: logo; anchors.fill: parent; fit: ImageElement.Inside }
            }
            Choice {
                id: kitButton
                caption: "پیراهن تیم"
                ImageElement { id: kit; anchors.fill: parent; fit: ImageElement.Inside }
            }
        }
        Caption { id: validation; width: parent.width; align: Text.AlignHCenter; wrap: Text.WordWrap; color: Theme.danger; active: false }
        PrimaryButton { id: sign; width: parent.width; caption: "امضای قرارداد"; icon: "pen" }
        GroupElement {
            id: guestNote
            width: parent.width
            height: note.height
            Caption {
                id: note
                width: parent.width
                align: Text.AlignHCenter
                wrap: Text.WordWrap
                size: Theme.small
                color: Theme.textSoft
                text: "مهمان هستی: تا شماره موبایلت را ثبت نکنی، باشگاهت فقط روی همین گوشی می‌ماند."
            }
        }
    }
}
