pragma ComponentBehavior: Bound
import QtQuick
import Screens.Shop

StoreTabView {
    id: root
    scrollRect: list.scroller
    sectionsRoot: list.shelves
    retry: list.retry
    headerHeight: list.headerHeight
    sectionConfigs: [
        SectionConfig {
            code: "free_daily"
            title: "رایگان‌های امروز"
            sectionElementTemplate: Component { GiftSection {} }
            shopElementTemplate: Component { ShopCell {} }
            cellSize: Qt.size(400, 592)
            spacing: Qt.size(24, 44)
            constraintCount: 4
            warmCount: 4
        },
        Shelf { code: "coin"; title: "خرید سکه"; currency: "coin" },
        Shelf { code: "convert_money"; title: "پول"; currency: "money"; warmCount: 3 },
        Shelf { code: "convert_token"; title: "ژتون"; currency: "token"; warmCount: 3 },
        Shelf { code: "stamina_kit"; title: "کیت استقامت"; currency: "stamina"; warmCount: 3 },
        Shelf { code: "health_kit"; title: "کیت سلامت"; currency: "health"; warmCount: 3 }
    ]

    component Shelf: SectionConfig {
        id: shelf
        property string currency
        sectionElementTemplate: Component { StoreSection { currency: shelf.currency } }
        shopElementTemplate: Component { ShopCell {} }
        cellSize: Qt.size(536, 624)
        spacing: Qt.size(32, 44)
        constraintCount: 3
    }
    ShelfScroller { id: list; headerHeight: root.showsStamina ? 292 : 180; shade: root.headerShade; anchors.fill: parent }
}
