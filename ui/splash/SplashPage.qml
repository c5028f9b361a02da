pragma ComponentBehavior: Bound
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

    component Fade: Rectangle {
        id: fade
        property real strength: 0.97
        width: 2600
        x: -400
        gradient: Gradient {
            GradientStop { position: 0; color: Qt.alpha(Theme.night, 0) }
            GradientStop { position: 0.42; color: Qt.alpha(Theme.night, fade.strength) }
            GradientStop { position: 0.6; color: Qt.alpha(Theme.night, fade.strength) }
            GradientStop { position: 1; color: Qt.alpha(Theme.night, 0) }
        }
    }

    Floodlights { lightY: 900 * group.scale }
    Item {
        // The coach and his men, the name before them.
        id: group
        width: 1800
        height: 2560
        transformOrigin: Item.Top
        scale: Math.min(foot.y / height, 1.12)
        anchors.horizontalCenter: parent.horizontalCenter
        ImageElement { source: ":/coach/team.svg"; coarse: true; x: -120; y: 480; width: 2040; height: 970 }
        Fade { y: 1040; height: 900 }
        ImageElement { source: ":/coach/upper.svg"; fit: ImageElement.Inside; x: 280; y: 160; width: 1240; height: 1790 }
        Fade { y: 1240; height: 900; strength: 0.62 }
        ImageElement { source: ":/wordmark/name.svg"; x: 222; y: 1296; width: 1356; height: 1161 }
        Caption { text: "باشگاه تو، قصهٔ تو"; size: 92; weight: Font.Black; color: Theme.accent; y: 2440; anchors.horizontalCenter: parent.horizontalCenter }
    }

    Item {
        id: foot
        height: 880
        anchors { left: parent.left; right: parent.right; bottom: parent.bottom }
        Caption {
            id: hint
            width: 1300
            height: 230
            size: 60
            align: Text.AlignHCenter
            wrap: Text.WordWrap
            lines: 2
            lineHeight: 1.2
            anchors.horizontalCenter: parent.horizontalCenter
        }
        Caption { id: percent; size: Theme.hero; weight: Font.Black; color: Theme.accent; anchors { horizontalCenter: parent.horizontalCenter; top: hint.bottom; topMargin: 10 } }
        Item {
            id: track
            height: 60
            anchors { left: parent.left; right: parent.right; top: percent.bottom; topMargin: 50; leftMargin: 110; rightMargin: 220 }
            ProgressBar { anchors.fill: parent; value: root.displayedProgress; from: Theme.accentDeep; to: Theme.accent }
            ImageElement {
                source: ":/heroes/ball.svg"
                width: 136
                height: 136
                // It rolls to the goal, as one reads.
                x: track.width * (1 - root.displayedProgress) - width / 2
                anchors.verticalCenter: parent.verticalCenter
                rotation: -root.displayedProgress * 900
            }
        }
        ImageElement {
            id: goal
            source: ":/heroes/goal.svg"
            width: 170
            height: 170
            anchors { left: track.right; verticalCenter: track.verticalCenter; verticalCenterOffset: -30 }
            readonly property bool scored: root.displayedProgress >= 1
            onScoredChanged: if (scored) shake.restart()
            SequentialAnimation {
                id: shake
                NumberAnimation { target: goal; property: "rotation"; to: -5; duration: 33 }
                NumberAnimation { target: goal; property: "rotation"; to: 4; duration: 33 }
                NumberAnimation { target: goal; property: "rotation"; to: 0; duration: 33 }
            }
        }
        SecondaryButton {
            id: support
            icon: "help"
            caption: "پشتیبانی"
            size: Theme.small
            implicitHeight: 130
            anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: 80 }
            ButtonClickTrigger { triggerId: "splash.support"; parameters: ({ ButtonName: "support" }) }
        }
    }
}
