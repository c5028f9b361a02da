#pragma once

#include "engine/log/IRestLogger.h"

#include <QPointF>
#include <QString>

#include <map>
#include <optional>

struct MatchVisualContext;
class PlayerAIController;

/// Finds discs and balls that move faster than anybody believes, and names the code that moved them. There is one only
/// while somebody looks for such moves. Speeds are nominal, in metres a second: as they would be at a match speed of 1.
class PlayerSpeedMonitor
{
public:
    PlayerSpeedMonitor(const MatchVisualContext& visualContext, IRestLogger& restLogger, float expectedMaxNominalSpeed,
                       float overspeedTolerance)
        : context(visualContext),
          logger(restLogger),
          expectedMaxSpeed(expectedMaxNominalSpeed),
          tolerance(overspeedTolerance)
    {
    }

    /// Until then nothing is reported: everybody walks on, and the ball is put on its spot.
    void NotifyPlaybackStarted() { playbackStarted = true; }
    /// After each frame.
    void Tick(float deltaTime);
    void ReportMoveIssued(const PlayerAIController& player, const QString& source, float distance,
                          float durationOrSpeed, bool isSpeedBased);
    void ReportBallTeleport(QPointF from, QPointF to, const QString& source);
    void LogReport();
    float Threshold() const { return expectedMaxSpeed * tolerance; }

private:
    /// A man, and the stretch over which he has been too fast.
    struct PlayerSample
    {
        QPointF LastPosition;
        bool InEpisode = false;
        QPointF StartPosition;
        double PeakNominal = 0;
        QString PeakSource;
        int OverFrames = 0;
        int CleanFrames = 0;
        double Elapsed = 0;
        double Travelled = 0;
    };
    struct SourceStat
    {
        double PeakNominal = 0;
        int IssuedCount = 0;
        int SampledCount = 0;
        int TeleportCount = 0;
        double PeakTeleportDistance = 0;
        QString WorstAsk = QStringLiteral("n/a");
        double nominalSum = 0;
        int nominalCount = 0;

        double MeanNominal() const { return nominalCount > 0 ? nominalSum / nominalCount : 0; }
        void Record(double nominal, const QString& ask);
        void RecordTeleport(double distance);
    };

    void Sample(const PlayerAIController& player, double deltaTime);
    void CloseEpisode(const PlayerAIController& player, PlayerSample& sample);
    void SampleBall(double deltaTime);

    const MatchVisualContext& context;
    IRestLogger& logger;
    const float expectedMaxSpeed;
    const float tolerance;
    std::map<const PlayerAIController*, PlayerSample> samples;
    std::map<QString, SourceStat> stats; // by the code that moved somebody
    int sampledEpisodes = 0;
    int issuedViolations = 0;
    int teleports = 0;
    bool playbackStarted = false;
    std::optional<QPointF> lastBallPosition;
    bool ballTeleportedThisFrame = false;
};
