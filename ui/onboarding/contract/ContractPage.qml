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
    defaultClubLogoSprite: ":/club/logos/none.svg"

    component Field: TextInputField {
        id: field
        // It is the next one to fill in.
        property bool isNext: false
        width: parent.width
        height: 200
        size: 76
        ink: Theme.paperBlue
        faint: Theme.paperFaint
        ground: Theme.paperShade
        rim: Theme.paperAccent
        Flat {
            visible: field.isNext
            anchors.fill: parent
            radius: Theme.radiusSmall
            color: "transparent"
            edge: 7
            edgeTone: field.rim
            SequentialAnimation on opacity {
                running: field.isNext && field.visible
                loops: Animation.Infinite
                NumberAnimation { from: 1; to: 0.35; duration: 800; easing.type: Easing.InOutSine }
                NumberAnimation { to: 1; duration: 800; easing.type: Easing.InOutSine }
            }
        }
    }
    component Choice: ButtonElement {
        id: choice
        property string caption
        default property alias content: place.data
        width: (parent.width - Theme.space) / 2
        height: 800
        scale: pressed ? 0.97 : 1
        Behavior on scale { NumberAnimation { duration: 90 } }
        Flat { anchors.fill: parent; radius: Theme.radiusSmall; color: Qt.alpha(Theme.paperShade, Theme.paperShade.a * 0.85) }
        Item { id: place; width: 600; height: 600; anchors { centerIn: parent; verticalCenterOffset: -46 } }
        Caption { text: choice.caption; size: Theme.body; weight: Font.Black; color: Theme.paperInk; anchors { bottom: parent.bottom; bottomMargin: 30; horizontalCenter: parent.horizontalCenter } }
        Item {
            width: 124
            height: 124
            anchors { right: parent.right; top: parent.top; margins: -24 }
            Glow { radius: 62; strength: 0.4; spread: 18; drop: 8 }
            PlateElement { anchors.fill: parent; radius: 62; tone: Theme.accent; toneDeep: Theme.accentDeep; rim: 0.6 }
            Icon { name: "pen"; size: 70; tint: Theme.accentInk; anchors.centerIn: parent }
        }
    }

    Floodlights { lightY: 560 }
    IconButton { id: back; symbol: "back"; anchors { left: parent.left; top: parent.top; margins: Theme.margin } }
    Item {
        // A contract on a coach's board. On short screens all of it is smaller.
        id: sheet
        readonly property real room: foot.y - 60
        width: 1700
        height: 2560
        y: Math.max(280, Math.min(640, room - height))
        scale: Math.min(1, (room - y) / height)
        transformOrigin: Item.Top
        anchors.horizontalCenter: parent.horizontalCenter
        Glow { radius: 30; strength: 0.6; spread: 40 }
        ImageElement { source: ":/heroes/sheet.svg"; anchors.fill: parent }
        ImageElement { source: ":/heroes/clip.svg"; width: 580; height: 286; y: -150; anchors.horizontalCenter: parent.horizontalCenter }
        Column {
            y: 190
            width: 1460
            spacing: 44
            anchors.horizontalCenter: parent.horizontalCenter
            Column {
                width: parent.width
                Caption { text: "قرارداد سرمربی"; size: 116; weight: Font.Black; color: Theme.accentInk; anchors.horizontalCenter: parent.horizontalCenter }
                Caption { text: "باشگاهت را بساز و پای قرارداد را امضا کن."; weight: Font.Bold; color: Theme.paperFaint; anchors.horizontalCenter: parent.horizontalCenter }
            }
            Field { id: coach; caption: "نام سرمربی"; isNext: text === "" }
            Field { id: club; caption: "نام باشگاه"; isNext: text === "" && coach.text !== "" }
            Row {
                width: parent.width
                spacing: Theme.space
                Choice {
                    id: logoButton
                    caption: "لوگوی باشگاه"
                    ImageElement { id: logo; width: 540; height: 540; anchors.centerIn: parent; fit: ImageElement.Inside }
                }
                Choice {
                    id: kitButton
                    caption: "پیراهن تیم"
                    ImageElement { id: kit; width: 620; height: 620; anchors.centerIn: parent; fit: ImageElement.Inside }
                }
            }
        }
        Item {
            y: 1840
            width: 1460
            height: 500
            anchors.horizontalCenter: parent.horizontalCenter
            ImageElement { id: wax; source: ":/heroes/wax.svg"; width: 300; height: 300; opacity: 0.35; anchors { right: parent.right; rightMargin: 20; verticalCenter: parent.verticalCenter } }
            Item {
                width: 900
                height: 300
                anchors { left: parent.left; top: parent.top }
                Icon { name: "close"; size: 52; tint: Theme.paperAccent; anchors { left: parent.left; bottom: line.top; bottomMargin: 40 } }
                ImageElement {
                    id: name; source: ":/heroes/signature.svg"; fillAmount: 0; fillFrom: ImageElement.Right
                    fit: ImageElement.Inside; width: 560; height: 270
                    anchors { left: parent.left; leftMargin: 80; bottom: line.bottom; bottomMargin: -50 }
                }
                Flat { id: line; width: parent.width; height: 4; color: Theme.paperFaint; anchors.bottom: parent.bottom }
                Caption { text: "امضای سرمربی"; size: Theme.small; weight: Font.Bold; color: Theme.paperFaint; anchors { left: parent.left; top: line.bottom; topMargin: 10 } }
            }
        }
        Caption {
            id: validation
            width: 1460
            size: 52
            weight: Font.Bold
            color: Theme.dangerDeep
            align: Text.AlignHCenter
            wrap: Text.WordWrap
            active: false
            anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: 90 }
        }
    }
    Item {
        id: foot
        height: sign.height + (guestNote.active ? note.height + 120 : 130)
        anchors { left: parent.left; right: parent.right; bottom: parent.bottom; leftMargin: Theme.margin; rightMargin: Theme.margin }
        MainButton {
            id: sign
            readonly property bool isFilled: coach.text !== "" && club.text !== ""
            width: parent.width
            height: 250
            size: 104
            caption: "امضای قرارداد"
            icon: "pen"
            glows: isFilled
            running: isFilled
        }
        GroupElement {
            id: guestNote
            width: parent.width
            height: note.height
            anchors { top: sign.bottom; topMargin: 50 }
            Caption {
                id: note
                width: 1300
                align: Text.AlignHCenter
                wrap: Text.WordWrap
                size: Theme.small
                color: Theme.textOnBlue
                anchors.horizontalCenter: parent.horizontalCenter
                text: "مهمان هستی: تا شماره موبایلت را ثبت نکنی، باشگاهت فقط روی همین گوشی می‌ماند."
            }
        }
    }
    // He signs while the server registers him. Refused, the paper is clean again.
    readonly property bool isSigning: !sign.interactable
    onIsSigningChanged: {
        signing.stop();
        name.fillAmount = 0;
        wax.opacity = 0.35;
        if (isSigning)
            signing.start();
    }
    SequentialAnimation {
        id: signing
        NumberAnimation { target: name; property: "fillAmount"; from: 0; to: 1; duration: 400 }
        ParallelAnimation {
            NumberAnimation { target: wax; property: "opacity"; to: 1; duration: 80 }
            NumberAnimation { target: wax; property: "scale"; from: 1.6; to: 1; duration: 180; easing.type: Easing.InCubic }
        }
    }
}
