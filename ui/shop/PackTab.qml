pragma ComponentBehavior: Bound
import QtQuick
import Engine
import Screens.Shop

PackTabView {
    id: root
    scrollRect: list.scroller
    sectionsRoot: list.shelves
    retry: list.retry
    yourPacksRoot: own
    ownedPacksContainer: strip
    ownedPackTemplate: Component { OwnedPack { width: root.packWidth; breathes: root.isAlone } }
    headerHeight: list.headerHeight
    // The fifth looks in, so that one knows of it.
    readonly property bool isLong: ownedCount > 4
    readonly property bool isAlone: ownedCount === 1
    readonly property real packWidth: isLong ? 350 : isAlone ? 500 : 380
    sectionConfigs: [
        SectionConfig {
            code: "pack_special_offer"
            title: "پیشنهاد ویژه"
            sectionElementTemplate: Component { StoreSection {} }
            shopElementTemplate: Component { OfferCell {} }
            cellSize: Qt.size(1672, 850)
            spacing: Qt.size(0, 56)
            warmCount: 1
        },
        Packs { code: "pack_free"; title: "بسته‌های رایگان" },
        Packs { code: "pack_permanent"; title: "بسته‌های همیشگی" },
        SectionConfig {
            code: "bundle"
            title: "چمدان‌ها"
            sectionElementTemplate: Component { StoreSection {} }
            shopElementTemplate: Component { BundleCell {} }
            cellSize: Qt.size(1672, 540)
            spacing: Qt.size(0, 44)
            warmCount: 1
        }
    ]

    component Packs: SectionConfig {
        sectionElementTemplate: Component { StoreSection {} }
        shopElementTemplate: Component { PackCell {} }
        cellSize: Qt.size(536, 800)
        spacing: Qt.size(32, 44)
        constraintCount: 3
        warmCount: 3
    }
    ShelfScroller {
        id: list
        headerHeight: 180
        shade: root.headerShade
        anchors.fill: parent
        GroupElement {
            id: own
            width: parent.width
            height: 124 + row.height
            Caption { id: title; text: "بسته‌های تو"; size: Theme.heading; weight: Font.Black; anchors.left: parent.left; y: 14 }
            Caption {
                visible: !root.isAlone
                text: "بزن و بازشان کن"
                size: Theme.small
                weight: Font.Bold
                color: Theme.accent
                anchors { left: title.right; leftMargin: 24; verticalCenter: title.verticalCenter }
            }
            // A single pack stands in the light, with its hint beside it.
            Item {
                id: spot
                visible: root.isAlone
                width: root.packWidth
                height: width * 4 / 3
                anchors { left: parent.left; leftMargin: 200; top: row.top; topMargin: 20 }
                HeroLight { width: 1500; turning: 3; anchors.centerIn: parent }
            }
            Scroller {
                id: row
                sideways: true
                Component.onCompleted: area.clip = false // Their light reaches beyond the row.
                y: 112
                height: root.packWidth * 4 / 3 + 110
                anchors { left: parent.left; right: parent.right; leftMargin: -Theme.margin; rightMargin: -Theme.margin }
                Row {
                    id: strip
                    width: Math.max(implicitWidth, row.width)
                    leftPadding: Theme.margin
                    rightPadding: Theme.margin + (root.isAlone ? 200 : 0)
                    topPadding: 20
                    spacing: 44
                }
            }
            ImageElement { visible: root.isAlone; source: ":/packs/finger.svg"; width: 230; height: width; anchors { left: spot.left; leftMargin: -120; bottom: spot.bottom; bottomMargin: -30 } }
            Caption {
                visible: root.isAlone
                text: "روی بسته بزن تا باز شود"
                size: Theme.title
                weight: Font.Black
                wrap: Text.WordWrap
                align: Text.AlignHCenter
                anchors { left: spot.right; leftMargin: 90; right: parent.right; rightMargin: 20; verticalCenter: spot.verticalCenter }
            }
        }
    }
}
