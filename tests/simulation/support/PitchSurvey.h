#pragma once

#include <QString>
#include <QStringList>

#include <map>

/// Plays many halves on the real pitch, with its page's overlays, and looks at every frame.
struct PitchSurvey
{
    struct Options
    {
        int halves = 500;
        float speed = 1;
        int framesPerSecond = 60;
        int firstSeed = 1;
        /// A player who changes his mind: pauses, new formations, other speeds.
        bool isRestless = false;
    };

    int halves = 0;
    int stuck = 0; // halves that did not end
    int steps = 0;
    int goals = 0;
    int lateGoals = 0; // counted after the next kick-off, or not on the pitch at all
    int saves = 0;
    int fumbled = 0; // saves without the ball in somebody's hands
    int injuries = 0;
    int unfouled = 0; // injuries of men who had not been fouled
    int substitutes = 0;
    int missing = 0; // of them
    int discJumps = 0;
    int ballJumps = 0;
    int strayed = 0;        // men off the pitch without a reason
    int openAnimations = 0; // that had not ended with their half
    int wrongPauses = 0;    // clock or brains still held at the end of a half
    double frames = 0;
    double milliseconds = 0; // of all frames
    double playedSeconds = 0;
    std::map<QString, int> causes; // of jumps and strays, by event
    QStringList examples;

    static PitchSurvey Of(const Options& options);
    bool IsSound() const;
    QString ToString() const;
};
