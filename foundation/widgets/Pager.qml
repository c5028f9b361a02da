import QtQuick
import Foundation

// Cards to leaf through; what stands in it is a card.
SnapScrollPager {
    id: root
    default property alias cards: strip.data
    content: strip
    clip: true
    Item { id: strip; height: root.height }
}
