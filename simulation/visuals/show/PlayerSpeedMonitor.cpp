/*
 * Finds players and balls that move faster than they should, and sums up the findings by the
 * source of the move. ReportMoveIssued judges a move by what it asks for, while Tick measures what
 * the positions really did and gathers a player's fast frames into episodes. ReportBallTeleport
 * takes jumps of the ball, which are then left out of its measured speed. These paths log warnings
 * and feed the stats that LogReport sorts and prints. Speeds are divided by MatchSpeed first, so
 * the same limits serve at different playback speeds.
 */
#include "simulation/visuals/show/PlayerSpeedMonitor.h"

#include "engine/log/EnumName.h"
#include "simulation/visuals/MatchVisualContext.h"

#include <QStringList>

#include <algorithm>
#include <cmath>
#include <limits>
#include <ranges>
#include <vector>

namespace {
constexpr int MIN_EPISODE_FRAMES = 2;
// Slow frames in a row that end an episode. Fast, slow, slow, fast is therefore still one episode,
// with two fast frames.
constexpr int CLOSE_AFTER_CLEAN_FRAMES = 3;
constexpr double EGREGIOUS_FACTOR = 3; // Somebody that fast is reported even for a single frame.
// Timed moves shorter than this are not judged: 0.2 units in 0.01 s would already count as 20 u/s.
constexpr double SHORTEST_TIMED_MOVE = 0.25;
constexpr double TELEPORT_MIN_DISTANCE = 1.5;
// SampleBall multiplies this by the tolerance before it compares.
constexpr double BALL_MAX_NOMINAL_SPEED = 40;

QString Number(double value, int digits = 1)
{
    return std::isinf(value) ? QStringLiteral("Infinity") : QString::number(value, 'f', digits);
}
QString Format(QPointF place)
{
    return QStringLiteral("(%1,%2)").arg(Number(place.x()), Number(place.y()));
}
QString Describe(const PlayerAIController& player)
{
    return QStringLiteral("%1 #%2 (%3)").arg(EnumName(player.Side())).arg(player.Number).arg(EnumName(player.Role()));
}
}

// An infinite speed, from a move that was given no time, stays out of the sum and the peak, or the
// mean would become infinite too. It still provides the worst ask below.
void PlayerSpeedMonitor::SourceStat::Record(double nominal, const QString& ask)
{
    if (std::isfinite(nominal))
    {
        nominalSum += nominal;
        ++nominalCount;
        PeakNominal = std::max(PeakNominal, nominal);
    }
    // The peak already includes this speed, so the test holds for a new peak, a tie or infinity.
    // Of equal peaks the latest keeps its text.
    if (nominal >= PeakNominal)
        WorstAsk = ask;
}

void PlayerSpeedMonitor::SourceStat::RecordTeleport(double distance)
{
    ++TeleportCount;
    // Unlike in Record, the first of two equal jumps keeps its text. The count above includes the
    // shorter ones as well.
    if (distance <= PeakTeleportDistance)
        return;
    PeakTeleportDistance = distance;
    WorstAsk = QStringLiteral("instant jump of %1u").arg(Number(distance));
}

void PlayerSpeedMonitor::Tick(float deltaTime)
{
    // Both values are divisors further down, and while the match stands still there is no speed to
    // measure.
    if (deltaTime <= 0 || context.MatchSpeed <= 0)
        return;
    std::map<const PlayerAIController*, PlayerSample> present;
    for (const FieldSide side : {FieldSide::Left, FieldSide::Right})
        for (const PlayerPointer& player : context.Players(side))
        {
            if (playbackStarted)
                Sample(*player, double(deltaTime));
            else
                samples[player.get()].LastPosition = player->Position();
            // Moves the entry itself into the new map without copying it. Entries of players who
            // are no longer listed stay behind and go with the old map, together with an episode
            // still open.
            present.insert(samples.extract(player.get()));
        }
    samples = std::move(present); // Whoever has gone is forgotten.
    if (playbackStarted)
        SampleBall(double(deltaTime));
}

void PlayerSpeedMonitor::Sample(const PlayerAIController& player, double deltaTime)
{
    const auto [found, isNew] = samples.try_emplace(&player);
    PlayerSample& sample = found->second;
    const QPointF before = std::exchange(sample.LastPosition, player.Position());
    // A new entry has no earlier position, and the distance from its default one would mean
    // nothing.
    if (isNew)
        return;
    const double distance = Distance(before, sample.LastPosition);
    // 0.5 units in 0.02 s are 25 u/s on screen; with a MatchSpeed of 2 that is 12.5 nominal.
    const double nominal = distance / deltaTime / context.MatchSpeed;
    const bool isTooFast = nominal > double(Threshold());
    // Replaces the whole sample, so that counters and peak of an earlier episode go back to their
    // defaults.
    if (isTooFast && !sample.InEpisode)
        sample = {.LastPosition = sample.LastPosition, .InEpisode = true, .StartPosition = sample.LastPosition};
    if (!sample.InEpisode)
        return;
    // Slow frames inside an episode count here too, so the reported time and distance cover its
    // whole span, including the frames that close it.
    sample.Elapsed += deltaTime;
    sample.Travelled += distance;
    if (!isTooFast)
    {
        // A fast frame sets this count back to 0, so only slow frames in a row add up.
        if (++sample.CleanFrames >= CLOSE_AFTER_CLEAN_FRAMES)
            CloseEpisode(player, sample);
        return;
    }
    ++sample.OverFrames;
    sample.CleanFrames = 0;
    if (nominal > sample.PeakNominal)
    {
        // The source is taken at the fastest frame, because the player may have been given another
        // move by the time the episode closes.
        sample.PeakNominal = nominal;
        sample.PeakSource = player.LastMoveSource();
    }
}

void PlayerSpeedMonitor::CloseEpisode(const PlayerAIController& player, PlayerSample& sample)
{
    sample.InEpisode = false;
    // With a threshold of 10, a single fast frame at 25 is dropped, while one at 31 is recorded.
    // The flag is cleared before this, so a dropped episode is closed as well.
    if (sample.OverFrames < MIN_EPISODE_FRAMES && sample.PeakNominal <= double(Threshold()) * EGREGIOUS_FACTOR)
        return;
    ++sampledEpisodes;
    const QString source = sample.PeakSource.isEmpty() ? QStringLiteral("<unattributed>") : sample.PeakSource;
    SourceStat& stat = stats[source];
    ++stat.SampledCount;
    stat.Record(sample.PeakNominal,
                QStringLiteral("measured %1u in %2s").arg(Number(sample.Travelled), Number(sample.Elapsed, 2)));
    // The factor shown is relative to expectedMaxSpeed, while the episode was opened by
    // Threshold().
    logger.Warn(QStringLiteral("[SpeedMon] SAMPLED %1 peak=%2 u/s nominal (limit %3, x%4) over %5 frames / %6s, "
                               "travelled %7u from %8 to %9 — source: ")
                    .arg(Describe(player), Number(sample.PeakNominal), Number(double(expectedMaxSpeed)),
                         Number(sample.PeakNominal / double(expectedMaxSpeed)), QString::number(sample.OverFrames),
                         Number(sample.Elapsed, 2), Number(sample.Travelled), Format(sample.StartPosition),
                         Format(sample.LastPosition)) +
                source);
}

void PlayerSpeedMonitor::SampleBall(double deltaTime)
{
    if (!context.Ball.Exists())
    {
        // Without this, a ball that comes back elsewhere would be measured from where it vanished.
        lastBallPosition.reset();
        return;
    }
    const QPointF now = context.Ball.BallPosition();
    const std::optional<QPointF> before = std::exchange(lastBallPosition, now);
    // A jump that was reported is not measured as well.
    if (!before || std::exchange(ballTeleportedThisFrame, false))
        return;
    const double travelled = Distance(*before, now);
    const double nominal = travelled / deltaTime / context.MatchSpeed;
    // The ball has no episodes: each frame above the limit is counted and logged by itself.
    if (nominal <= double(tolerance) * BALL_MAX_NOMINAL_SPEED)
        return;
    ++sampledEpisodes;
    SourceStat& stat = stats[QStringLiteral("<ball, tweened>")];
    ++stat.SampledCount;
    stat.Record(nominal, QStringLiteral("measured %1u in %2s").arg(Number(travelled), Number(deltaTime, 2)));
    logger.Warn(QStringLiteral("[SpeedMon] BALL %1 u/s nominal (ball ceiling %2 x%3, x%4) — %5u in one frame %6 -> %7")
                    .arg(Number(nominal), Number(BALL_MAX_NOMINAL_SPEED, 0), Number(double(tolerance), 2),
                         Number(nominal / BALL_MAX_NOMINAL_SPEED), Number(travelled), Format(*before), Format(now)));
}

// Judges a move by its request, whatever becomes of it later. The fourth argument is a speed on
// screen if isSpeedBased is set, and otherwise a duration in seconds.
void PlayerSpeedMonitor::ReportMoveIssued(const PlayerAIController& player, const QString& source, float distance,
                                          float durationOrSpeed, bool isSpeedBased)
{
    if (!playbackStarted || context.MatchSpeed <= 0)
        return;
    const double length = double(distance), ask = double(durationOrSpeed);
    if (!isSpeedBased && length < SHORTEST_TIMED_MOVE)
        return;
    // 6 units in 0.5 s are 12 u/s on screen, or 6 nominal at a MatchSpeed of 2. A duration of 0 or
    // less counts as infinitely fast, which exceeds any finite limit.
    const double onScreen = isSpeedBased ? ask : ask > 0 ? length / ask : std::numeric_limits<double>::infinity();
    const double nominal = onScreen / context.MatchSpeed;
    if (nominal <= double(Threshold()))
        return;
    ++issuedViolations;
    const QString wish = isSpeedBased ? QStringLiteral("speed-based %1 u/s on-screen").arg(Number(ask))
                                      : QStringLiteral("%1u in %2s").arg(Number(length), Number(ask, 2));
    SourceStat& stat = stats[source];
    ++stat.IssuedCount;
    stat.Record(nominal, wish);
    logger.Warn(QStringLiteral("[SpeedMon] ISSUED %1 wants %2 u/s nominal (limit %3, x%4) — %5 — source: ")
                    .arg(Describe(player), Number(nominal), Number(double(expectedMaxSpeed)),
                         Number(nominal / double(expectedMaxSpeed)), wish) +
                source);
}

void PlayerSpeedMonitor::ReportBallTeleport(QPointF from, QPointF to, const QString& source)
{
    const double distance = Distance(from, to);
    if (!playbackStarted || distance < TELEPORT_MIN_DISTANCE)
        return;
    // Tells the next SampleBall to skip its measurement. Jumps below the minimum have returned
    // already and are measured like any other movement.
    ballTeleportedThisFrame = true;
    ++teleports;
    // The suffix keeps jumps apart from moves of the same source, since an entry with jumps is
    // ranked and printed by distance alone.
    stats[source + QStringLiteral(" [BALL TELEPORT]")].RecordTeleport(distance);
    logger.Warn(QStringLiteral("[SpeedMon] TELEPORT ball jumped %1u instantly %2 -> %3 — source: ")
                    .arg(Number(distance), Format(from), Format(to)) +
                source);
}

void PlayerSpeedMonitor::LogReport()
{
    const double limit = double(expectedMaxSpeed);
    QStringList lines{
        QStringLiteral("===== PLAYER SPEED REPORT ====="),
        QStringLiteral("nominal ceiling %1 u/s, flagging above %2 u/s (tolerance x%3)")
            .arg(Number(limit), Number(double(Threshold())), Number(double(tolerance), 2)),
        QStringLiteral("playback MatchSpeed multiplier at report time: x%1").arg(Number(context.MatchSpeed, 2)),
        QStringLiteral("%1 over-speed moves issued, %2 over-speed episodes measured on screen, %3 ball teleports")
            .arg(issuedViolations)
            .arg(sampledEpisodes)
            .arg(teleports)};
    lines += stats.empty() ? QStringLiteral("no violations recorded.")
                           : QStringLiteral("by source (teleports first, then worst speed):");

    using Entry = std::pair<QString, SourceStat>;
    // A copy is sorted, so the report leaves the stats as they are and can be written again.
    std::vector<Entry> worstFirst(stats.begin(), stats.end());
    std::ranges::stable_sort(worstFirst, std::greater(), [](const Entry& entry) {
        const SourceStat& stat = entry.second;
        // Pairs compare the flag first, so entries with jumps come before the others. After it,
        // distances are compared only with distances and speeds only with speeds.
        return std::pair(stat.TeleportCount > 0, stat.TeleportCount > 0 ? stat.PeakTeleportDistance : stat.PeakNominal);
    });
    for (const auto& [source, stat] : worstFirst)
    {
        lines += QStringLiteral("  ") + source;
        const QString indent(6, ' ');
        if (stat.TeleportCount > 0)
        {
            lines +=
                indent + QStringLiteral("%1 instantaneous jumps, longest %2u — no window length fixes this, it must "
                                        "be tweened")
                             .arg(stat.TeleportCount)
                             .arg(Number(stat.PeakTeleportDistance));
            continue;
        }
        // An infinite request does not raise the peak, so the worst ask below can show a move with
        // no duration beside a modest peak.
        lines +=
            indent + QStringLiteral("peak %1 u/s nominal (x%2 the ceiling), mean %3 u/s")
                         .arg(Number(stat.PeakNominal), Number(stat.PeakNominal / limit), Number(stat.MeanNominal()));
        lines += indent +
                 QStringLiteral("%1 issued / %2 measured, worst ask: ").arg(stat.IssuedCount).arg(stat.SampledCount) +
                 stat.WorstAsk;
    }
    // The report goes out as a single message, so each of its lines needs the prefix to be found
    // by it.
    for (QString& line : lines)
        line.prepend(QStringLiteral("[SpeedMon] "));
    logger.Warn(lines.join('\n'));
}
