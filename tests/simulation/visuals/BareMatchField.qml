import QtQuick
import PitchTest

TestPitch {}
