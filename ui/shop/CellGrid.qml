import QtQuick
import Screens.Shop

// The cells of a section, laid out as it was told.
Grid {
    required property SectionElement section
    leftPadding: section.leftPadding
    rightPadding: section.rightPadding
    topPadding: section.topPadding
    bottomPadding: section.bottomPadding
    columns: section.columns
    columnSpacing: section.spacing.width
    rowSpacing: section.spacing.height
}
