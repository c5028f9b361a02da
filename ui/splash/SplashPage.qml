import QtQuick
import Engine
import Foundation
import Screens.Common
import Screens.Splash

SplashPageView {
    id: root
    hintText: hint
    progressText: percent
    supportButton: support
    // There from the first frame; at the end it gives way to the menu under it.
    transition: TransitionOverride { kind: TransitionOverride.Fade; inDuration: 0; outDuration: 0.3 }

    PageBackground { source: ":/scenery/floodlit.svg" }
    Column {
        anchors { horizontalCenter: parent.horizontalCenter; verticalCenter: parent.verticalCenter; verticalCenterOffset: -root.height * 0.12 }
        spacing: Theme.space
        Item {
            width: 620
            height: 620
            anchors.horizontalCenter: parent.horizontalCenter
            Glow { radius: 310; color: Theme.pitchLight; strength: 0.22; spread: 190; drop: 0 }
            PlateElement { anchors.fill: parent; radius: 310; tone: Theme.pitchLight; toneDeep: Theme.pitchDeep; rim: 0.4 }
            Rectangle { anchors { fill: parent; margins: 26 } radius: width / 2; color: Theme.night; opacity: 0.55 }
            Icon { name: "ball"; size: 430; anchors.centerIn: parent; rotation: -root.displayedProgress * 360 }
        }
        Column {
            anchors.horizontalCenter: parent.horizontalCenter
            spacing: -Theme.margin
            Caption { text: "تُلوار"; size: 260; weight: Font.Black; anchors.horizontalCenter: parent.horizontalCenter }
            Caption { text: "باشگاه تو، قصهٔ تو"; size: Theme.heading; color: Theme.accent; weight: Font.Bold; anchors.horizontalCenter: parent.horizontalCenter }
        }
    }

    Column {
        anchors { left: parent.left; right: parent.right; bottom: parent.bottom; margins: Theme.margin * 1.5 }
        spacing: Theme.space
        Caption {
            id: hint
            width: parent.width
            height: 210
            align: Text.AlignHCenter
            wrap: Text.WordWrap
            lines: 2
            lineHeight: 1.25
            color: Theme.textSoft
        }
        Item {
            width: parent.width
            height: 80
            ProgressBar { id: bar; anchors { left: parent.left; right: percent.left; rightMargin: Theme.gap; verticalCenter: parent.verticalCenter } height: 52; value: root.displayedProgress }
            Caption { id: percent; width: 190; align: Text.AlignRight; weight: Font.Black; anchors { right: parent.right; verticalCenter: parent.verticalCenter } }
        }
        SecondaryButton {
            id: support
            icon: "help"
            caption: "پشتیبانی"
            size: Theme.small
            implicitHeight: 130
            anchors.horizontalCenter: parent.horizontalCenter
            ButtonClickTrigger { triggerId: "splash.support"; parameters: ({ ButtonName: "support" }) }
        }
    }
}
