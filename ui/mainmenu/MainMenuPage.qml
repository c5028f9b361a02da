pragma ComponentBehavior: Bound
import QtQuick
import Engine
import Screens.Mainmenu

MainMenuPageView {
    id: root
    clubTabButton: club
    eventsTabButton: events
    playTabButton: play
    packTabButton: pack
    storeTabButton: store
    clubTabImage: club.image
    playTabImage: play.image
    packTabImage: pack.image
    storeTabImage: store.image
    clubTabLabel: club.label
    playTabLabel: play.label
    packTabLabel: pack.label
    storeTabLabel: store.label
    clubTabSelectedSprite: Lit { source: ":/icons/shield.svg" }
    clubTabUnselectedSprite: Dim { source: ":/icons/shield.svg" }
    playTabSelectedSprite: Lit { source: ":/icons/ball.svg" }
    playTabUnselectedSprite: Dim { source: ":/icons/ball.svg" }
    packTabSelectedSprite: Lit { source: ":/icons/pack.svg" }
    packTabUnselectedSprite: Dim { source: ":/icons/pack.svg" }
    packTabGoldSprite: Dim { source: ":/icons/pack.svg"; tint: Theme.gold }
    packTabMagentaSprite: Dim { source: ":/icons/pack.svg"; tint: Theme.special }
    storeTabSelectedSprite: Lit { source: ":/icons/shop.svg" }
    storeTabUnselectedSprite: Dim { source: ":/icons/shop.svg" }
    storeTabGoldSprite: Dim { source: ":/icons/shop.svg"; tint: Theme.gold }
    // The chosen button gets more room; the others move aside. From the right: club, events, play, pack, store.
    clubSelectedLayout: FooterLayout { clubX: 690; eventsX: 325; playX: 0; packX: -335; storeX: -670; selectedIconRaise: 26 }
    playSelectedLayout: FooterLayout { clubX: 710; eventsX: 380; playX: 0; packX: -380; storeX: -710; selectedIconRaise: 26 }
    packSelectedLayout: FooterLayout { clubX: 700; eventsX: 370; playX: 40; packX: -345; storeX: -715; selectedIconRaise: 26 }
    storeSelectedLayout: FooterLayout { clubX: 670; eventsX: 335; playX: 0; packX: -325; storeX: -690; selectedIconRaise: 26 }
    clubTabNotif: club.notice
    packTabNotif: pack.notice
    storeTabShine: store.shine
    packTabShine: pack.shine
    unselectedColor: Theme.textSoft
    packSpecialLabelColor: Theme.special
    selectedLabelSize: 54
    unselectedLabelSize: 42
    clubTab: clubPlace
    squadTab: squadPlace
    playTab: playPlace
    packTab: packPlace
    storeTab: storePlace

    component Lit: FooterSprite { size: 148 }
    component Dim: FooterSprite { size: 104; tint: Theme.textFaint }
    component Place: GroupElement {
        anchors { left: parent.left; right: parent.right; top: parent.top; bottom: footer.top }
    }
    component FooterButton: ButtonElement {
        property string caption
        property alias image: picture
        property alias label: text
        property alias notice: mark
        property alias shine: gleam
        width: 320
        height: parent.height
        x: (parent.width - width) / 2
        GroupElement {
            id: gleam
            active: false
            anchors { horizontalCenter: parent.horizontalCenter; verticalCenter: picture.verticalCenter }
            width: 130
            height: 130
            Glow { radius: 65; color: Theme.gold; strength: 0.16; spread: 46; drop: 0; hollow: false }
        }
        ImageElement {
            id: picture
            width: 104
            height: 104
            x: (parent.width - width) / 2
            y: 46
            fit: ImageElement.Inside
        }
        Caption { id: text; text: parent.caption; anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: 30 } }
        Badge { id: mark; active: false; x: parent.width / 2 + 44; y: 34 }
    }

    PageBackground {}
    Rectangle {
        // Goods lie in front of the night: the stadium's horizon would run through their headings.
        anchors.fill: parent
        color: Theme.night
        opacity: root.isShopping ? 0.7 : 0
        Behavior on opacity { NumberAnimation { duration: 200 } }
    }
    Place { id: clubPlace }
    Place { id: squadPlace }
    Place { id: playPlace }
    Place { id: packPlace }
    Place { id: storePlace }

    Item {
        id: footer
        anchors { left: parent.left; right: parent.right; bottom: parent.bottom }
        height: 270
        Rectangle {
            anchors { left: parent.left; right: parent.right; bottom: parent.top }
            height: 60
            gradient: Gradient { GradientStop { position: 0; color: "transparent" } GradientStop { position: 1; color: Qt.alpha(Theme.shade, 0.38) } }
        }
        Rectangle {
            anchors.fill: parent
            gradient: Gradient { GradientStop { position: 0; color: Theme.surface } GradientStop { position: 1; color: Theme.surfaceLow } }
        }
        Flat { width: parent.width; height: 3; opacity: 0.12 }
        Rectangle {
            // The light under the chosen button.
            width: 360
            height: parent.height
            x: (parent.width - width) / 2 + root.selectedX
            Behavior on x { NumberAnimation { duration: 200; easing.type: Easing.OutCubic } }
            gradient: Gradient { GradientStop { position: 0; color: Qt.alpha(Theme.pitchLight, 0.44) } GradientStop { position: 1; color: Qt.alpha(Theme.pitchLight, 0) } }
            Rectangle { width: parent.width; height: 8; color: Theme.pitchLight }
        }
        FooterButton { id: club; caption: "باشگاه" }
        ButtonElement {
            id: events
            width: 320
            height: parent.height
            x: (parent.width - width) / 2
            Icon { name: "calendar"; size: 104; tint: Theme.textFaint; y: 46; anchors.horizontalCenter: parent.horizontalCenter }
            Caption { text: "رویدادها"; size: 42; weight: Font.DemiBold; color: Theme.textSoft; anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: 30 } }
        }
        FooterButton { id: play; caption: "بازی" }
        FooterButton { id: pack; caption: "بسته‌ها" }
        FooterButton { id: store; caption: "فروشگاه" }
    }
}
