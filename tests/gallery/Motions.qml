import QtQuick
import Engine
import Foundation
import Screens.Common

Item {
    id: page
    LayoutMirroring.enabled: true
    LayoutMirroring.childrenInherit: true
    PageBackground {}

    component Cell: Panel {
        id: cell
        property string title
        default property alias inner: inside.data
        width: (page.width - 2 * Theme.margin - Theme.space) / 2
        height: 620
        Caption { text: cell.title; size: Theme.small; color: Theme.textSoft; anchors { left: parent.left; top: parent.top; margins: Theme.space } }
        Item { id: inside; anchors { fill: parent; margins: Theme.space; topMargin: 120 } }
    }

    Column {
        anchors { fill: parent; margins: Theme.margin }
        spacing: Theme.space
        Caption { text: "حرکت‌ها"; size: Theme.title; weight: Font.Black; width: parent.width }
        Grid {
            columns: 2
            spacing: Theme.space
            Cell {
                title: "شمارندهٔ قدرت"
                Ticker { objectName: "ticker"; size: Theme.hero; anchors.centerIn: parent }
                Ticker { objectName: "bonus"; size: Theme.heading; color: Theme.pitchLight; usePlusPrefix: true; anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom } }
            }
            Cell {
                title: "کارت زیر انگشت"
                ButtonElement {
                    objectName: "pressed"
                    width: 330
                    height: 460
                    anchors.centerIn: parent
                    anchors.verticalCenterOffset: -40
                    PressScale { pressedScale: 0.88 }
                    ImageElement { anchors.fill: parent; source: ":/cards/gold.svg" }
                    Icon { name: "pack"; size: 200; anchors.centerIn: parent; anchors.verticalCenterOffset: -40 }
                }
            }
            Cell {
                title: "درخشش"
                PriceButton {
                    id: offer
                    currency: "coin"
                    text: "250"
                    width: 620
                    height: 190
                    anchors.centerIn: parent
                    Shine { objectName: "shine"; corner: offer.radius }
                }
            }
            Cell {
                title: "جرقه"
                Medallion { name: "trophy"; width: 200; anchors.centerIn: parent }
                SparkBurst { objectName: "sparks"; anchors.fill: parent }
            }
            Cell {
                title: "هاله"
                Well {
                    width: 420
                    height: 200
                    radius: 40
                    anchors.centerIn: parent
                    Rectangle { anchors.fill: parent; radius: 40; color: Theme.surface }
                    Caption { text: "+۳"; size: Theme.title; weight: Font.Black; anchors.centerIn: parent }
                    UIGlow { objectName: "glow" }
                }
            }
            Cell {
                title: "بازیابی انرژی"
                ProgressBar { value: 0.85; width: parent.width; height: 56; anchors.centerIn: parent; RecoveryBurst { objectName: "recovery"; anchors.fill: parent } }
            }
            Cell {
                title: "زبانه‌ها و کلید"
                Row {
                    id: tabs
                    anchors { horizontalCenter: parent.horizontalCenter; top: parent.top }
                    Repeater {
                        model: ["بازیکنان", "آمار"]
                        TabButton { required property string modelData; required property int index; caption: modelData; chosen: index === 0; width: 320; height: 150 }
                    }
                }
                SpriteToggle {
                    objectName: "toggle"
                    image: speaker
                    onSprite: ":/icons/sound.svg"
                    offSprite: ":/icons/sound-off.svg"
                    width: 150; height: 150
                    anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom }
                    ImageElement { id: speaker; anchors.fill: parent; fit: ImageElement.Inside; tint: Theme.accent }
                }
            }
            Cell {
                title: "سایه‌روشن"
                Icon {
                    name: "trophy"; size: 300; anchors.centerIn: parent
                    UIVerticalGradient { topColor: "#fff3b8"; bottomColor: "#c07a10" }
                }
            }
        }
        Caption { text: "لیگ‌ها"; size: Theme.heading; weight: Font.Bold; width: parent.width }
        Pager {
            objectName: "pager"
            width: parent.width
            height: 860
            spacing: Theme.space
            Repeater {
                model: [["لیگ برنزی", "bronze"], ["لیگ نقره‌ای", "silver"], ["لیگ طلایی", "gold"]]
                Panel {
                    required property var modelData
                    width: 1100
                    height: 780
                    y: 40
                    tone: Theme[modelData[1]]
                    toneDeep: Theme[modelData[1] + "Deep"]
                    Icon { name: "cup"; size: 300; tint: "#40ffffff"; anchors.centerIn: parent }
                    Caption { text: parent.parent.modelData[0]; size: Theme.title; weight: Font.Black; anchors.centerIn: parent }
                }
            }
        }
    }
}
