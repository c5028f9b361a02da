#pragma once

#include "engine/log/IRestLogger.h"

#include <QPointF>
#include <QString>

struct MatchVisualContext;
class PlayerAIController;

/// Finds discs and balls that move faster than anybody believes, and names the code that moved them. There is one only
/// while somebody looks for such moves.
class PlayerSpeedMonitor
{
public:
    PlayerSpeedMonitor(const MatchVisualContext& visualContext, IRestLogger& restLogger, float expectedMaxNominalSpeed,
                       float overspeedTolerance);

    void NotifyPlaybackStarted();
    /// After each frame.
    void Tick(float deltaTime);
    void ReportMoveIssued(const PlayerAIController& player, const QString& source, float distance,
                          float durationOrSpeed, bool isSpeedBased);
    void ReportBallTeleport(QPointF from, QPointF to, const QString& source);
    void LogReport();
    float Threshold() const;
};
