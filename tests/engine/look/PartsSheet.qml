import QtQuick
import Engine

// Buttons that say how one pays, and the small parts that most screens share.
Item {
    id: sheet
    LayoutMirroring.enabled: true
    LayoutMirroring.childrenInherit: true
    PageBackground {}
    Column {
        anchors { fill: parent; margins: Theme.margin }
        spacing: 46

        MainButton { caption: "بازی کن"; icon: "ball"; width: parent.width }
        MainButton { caption: "بخر و باز کن"; currency: "coin"; price: "140"; width: parent.width }
        Row {
            width: parent.width
            spacing: Theme.gap
            PriceButton { kind: PriceButton.Money; text: "109,000"; width: 400 }
            PriceButton { kind: PriceButton.Currency; text: "60"; width: 400 }
            PriceButton { kind: PriceButton.Advert; text: "دریافت"; adverts: 3; seen: 1; width: 400 }
            PriceButton { kind: PriceButton.Free; text: "رایگان"; width: 400 }
        }
        Row {
            width: parent.width
            spacing: Theme.gap
            PriceButton { kind: PriceButton.Currency; text: "300"; interactable: false; width: 400 }
            ClaimedMark { width: 400 }
            PriceButton { kind: PriceButton.Currency; currency: "token"; text: "25"; width: 400 }
            PriceButton { kind: PriceButton.Advert; text: "دریافت"; width: 400 }
        }
        Row {
            width: parent.width
            height: 300
            spacing: 60
            Repeater {
                model: [[Ribbon.Red, "پرفروش"], [Ribbon.Yellow, "جدید"], [Ribbon.Green, "به‌صرفه"]]
                Panel {
                    required property var modelData
                    width: 330
                    height: 280
                    tone: Theme.row
                    toneDeep: Theme.rowDeep
                    Ribbon { colour: parent.parent.modelData[0]; text: parent.parent.modelData[1] }
                    ClockPill { text: "41:09"; anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: 40 } }
                }
            }
            Seal { size: 210; anchors.verticalCenter: parent.verticalCenter }
        }
        Row {
            width: parent.width
            spacing: 56
            BadgeMedallion { metal: "green"; picture: "calendar"; caption: "ورود روزانه" }
            BadgeMedallion { metal: "gold"; picture: "present"; caption: "جایزهٔ روزانه"; pill: "جایزه"; ready: true }
            BadgeMedallion { metal: "green"; form: "disc"; picture: "crown"; caption: "ماموریت ماه"; pill: "12 روز مانده" }
            BadgeMedallion { metal: "slate"; form: "disc"; picture: "megaphone"; caption: "بازخورد" }
        }
        Row {
            width: parent.width
            spacing: 70
            RimmedNumber { text: "74"; color: Theme.pitch; size: 260; anchors.verticalCenter: parent.verticalCenter }
            RimmedNumber { text: "9"; color: Theme.night; size: 260; anchors.verticalCenter: parent.verticalCenter }
        }
        HeadingLine { text: "حریف بعدی"; anchors.horizontalCenter: parent.horizontalCenter }
        Row {
            anchors.horizontalCenter: parent.horizontalCenter
            spacing: 40
            Lettering { text: "گُـل!"; size: 260 }
            Lettering { text: "بُردیم!"; metal: "silver"; size: 260 }
            Lettering { text: "سوم"; metal: "bronze"; size: 260 }
        }
        Row {
            anchors.horizontalCenter: parent.horizontalCenter
            spacing: 60
            OpenPresent { width: 420; paper: "green"; ImageElement { source: ":/prizes/coin.svg"; fit: ImageElement.Inside; anchors.fill: parent } }
            OpenPresent { width: 420; paper: "violet"; ImageElement { source: ":/prizes/money.svg"; fit: ImageElement.Inside; anchors.fill: parent } }
        }
        Row {
            anchors.horizontalCenter: parent.horizontalCenter
            spacing: 80
            topPadding: 40
            GoldPanel { width: 620; height: 250; tag: "جایزهٔ تو"; PriceCapsule { currency: "coin"; text: "1,250"; size: 76; anchors { centerIn: parent; verticalCenterOffset: 26 } } }
            Medallion { name: "trophy"; width: 230 }
            Versus { size: 200 }
        }
    }
}
