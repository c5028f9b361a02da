/*
 * Plays the show before a match: an opening, a clash of the two sides, an idle wait and a kickoff.
 * Prepare has to come first, as it puts every item where the opening and the clash start from.
 * PlayAsync then runs the scenes in order while a progress value fills beside them, and holds the
 * kickoff until both the planned time is over and `ready` has finished. The tweens are kept in
 * members so that Stop can end them.
 */
#include "ui/common/show/MatchShowAnimator.h"

#include "engine/motion/Offset.h"
#include "engine/tasks/Combine.h"
#include "foundation/text/TextUtility.h"

#include <cmath>

namespace {
constexpr double ignitionDuration = 0.5;
constexpr double ignitionZoom = 1.04;
// Counted from the start of the opening: the badge lands at 0.35 + 0.45 = 0.8 seconds, which is
// also when the opening ends.
constexpr double badgeDropDelay = 0.35;
constexpr double badgeDropDuration = 0.45;
constexpr double badgeDropHeight = 120;
constexpr double badgeStartScale = 0.6;

constexpr double chargeOffsetX = 2200; // A blade needs more way than a crest.
constexpr double chargeInDuration = 0.42;
constexpr double chargeSettleDuration = 0.28;
constexpr double chargeOvershoot = 40;
constexpr double chargeStartScale = 1.25;
constexpr double chargeTilt = 8;
constexpr double vsSlamDuration = 0.22;
constexpr double vsSlamScale = 2.6;
constexpr double vsSlamRotation = -25;
constexpr double shakeDuration = 0.35;
constexpr double shakeStrength = 18;
constexpr int shakeVibrato = 14;
constexpr double flashDuration = 0.06;
// Counted from the clash, not from the start of the scene.
constexpr double namesDelay = 0.4;
constexpr double nameRiseDuration = 0.3;
constexpr double nameRiseOffset = 18;
// How much later the away side's name rises than the home side's.
constexpr double nameStagger = 0.06;
constexpr double powerFadeDuration = 0.2;
constexpr double powerStartScale = 0.8;
constexpr double countUpDuration = 0.9;
constexpr double flareStagger = 0.12;
constexpr double flarePunch = 0.3;
constexpr double flareDuration = 0.35;

// From here on come the endless-looking small motions of the wait, kept slight so that the items
// stay near their resting pose.
constexpr double breatheScale = 1.04;
constexpr double breathePeriod = 1.6;
constexpr double vsPulseScale = 1.08;
constexpr double vsPulsePeriod = 0.9;
constexpr double vsWobble = 3;
constexpr double shimmerAlpha = 0.85;
constexpr double shimmerPeriod = 2.4;

constexpr double decilePunch = 0.12;
constexpr double messageFadeOutDuration = 0.15;
constexpr double messageFadeInDuration = 0.2;
constexpr double messageSlide = 10;

constexpr double dashDuration = 0.45;
constexpr double dashScale = 1.3;
constexpr double dashTilt = 12;
constexpr double exitDrop = 20;
constexpr double badgeLift = 40;
constexpr double vsExitScale = 1.8;
constexpr double kickoffZoom = 1.06;
constexpr double musicFade = 1;

const Ease quint = QEasingCurve::OutQuint;
constexpr Tween::Swing punchSwing{.vibration = 5, .elasticity = 0.6};

/// Halves go to the even neighbour.
int Rounded(double value)
{
    return int(std::nearbyint(value));
}

// Sets all four values each time, so that what is not given goes back to rest and nothing of a
// broken-off scene stays behind.
void Pose(QQuickItem* item, double opacity, double scale, double rotation = 0, QPointF offset = {})
{
    item->setOpacity(opacity);
    item->setScale(scale);
    item->setRotation(rotation);
    ItemOffset::Put(item, offset);
}
}

std::array<MatchShowAnimator::Side, 2> MatchShowAnimator::Sides() const
{
    // The last value is the direction, 1 for home and -1 for away, which mirrors every sideways
    // move and tilt. Numbers and colours are read at the call, so Prepare must store them before
    // it asks for the sides.
    return {Side{homeColumn, homeCrest, homeName, homeNumber, homeShade, homeTrails, numbers[0], colors[0], 1},
            Side{awayColumn, awayCrest, awayName, awayNumber, awayShade, awayTrails, numbers[1], colors[1], -1}};
}

void MatchShowAnimator::Prepare(int home, int away, const QColor& homeColor, const QColor& awayColor)
{
    // A tween still running would write over the poses set below.
    Stop();
    numbers[0] = home;
    numbers[1] = away;
    colors[0] = ColorLegibilityExtensions::ToLegibleTextColor(homeColor);
    colors[1] = ColorLegibilityExtensions::ToLegibleTextColor(awayColor);
    // Otherwise SetMessage would take the last show's text for a repeat and leave the message
    // blank.
    currentMessage.clear();
    Pose(contentRoot, 1, ignitionZoom);
    Pose(leagueLogo, 0, badgeStartScale, 0, {0, -badgeDropHeight});
    for (const Side& side : Sides())
    {
        // Home waits at 2200 and away at -2200, each beyond its own side of the resting place at
        // 0.
        Pose(side.column, 1, 1, 0, {chargeOffsetX * side.direction, 0});
        Pose(side.crest, 1, chargeStartScale, chargeTilt * side.direction);
        Pose(side.name, 0, 1, 0, {0, nameRiseOffset});
        Pose(side.number, 0, powerStartScale);
        Pose(side.shade, 0, 1);
        Pose(side.trails, 1, 1);
        side.number->SetText(QStringLiteral("0"));
        side.number->SetColor(side.color);
    }
    Pose(centreBadge, 0, vsSlamScale, vsSlamRotation);
    Pose(burst, 0, 0.4);
    Pose(seam, 0, 0.4);
    Pose(flash, 0, 0.3);
    Pose(message, 0, 1);
    message->SetText({});
    lastDecile = 0;
    SetWhiteness(0);
    ApplyProgress(0);
}

// Takes the catalog's getter and not the cue itself, so that without audio the catalog is not even
// asked.
void MatchShowAnimator::PlaySfx(const AudioCue* (SoundCatalog::*cue)() const) const
{
    if (audio)
        audio->PlaySfx((sounds->*cue)());
}

// Eases the slightly enlarged content back to its size and drops the league's logo into place from
// above, growing and fading in as it falls.
Sequence MatchShowAnimator::BuildOpening()
{
    Sequence opening;
    opening.Insert(0, Tween::Scale(contentRoot, 1, ignitionDuration));
    opening.Insert(badgeDropDelay, Tween::Offset(leagueLogo, {}, badgeDropDuration).SetEase(Ease::OutBack()));
    opening.Insert(badgeDropDelay, Tween::Scale(leagueLogo, 1, badgeDropDuration).SetEase(Ease::OutBack()));
    opening.Insert(badgeDropDelay, Tween::Opacity(leagueLogo, 1, badgeDropDuration));
    opening.InsertCallback(badgeDropDelay, [this] { PlaySfx(&SoundCatalog::MenuPop); });
    return opening;
}

// Lays out the whole clash on one time line: the columns charge in, the badge slams down between
// them, names and numbers appear, the numbers count up and then flare. The last motion, the away
// side's flare, ends at 2.27 + 0.12 + 0.35 = 2.74 seconds.
Sequence MatchShowAnimator::BuildClash()
{
    // Each moment builds on the one before: 0.42 for the clash, 0.82 names, 1.17 powers, 1.37
    // counting and 2.27 flare. A longer charge therefore moves all the rest along.
    constexpr double clash = chargeInDuration;
    constexpr double names = clash + namesDelay;
    constexpr double powers = names + nameRiseDuration + 0.05;
    constexpr double counting = powers + powerFadeDuration;
    constexpr double flare = counting + countUpDuration;

    Sequence scene;
    scene.InsertCallback(0, [this] { PlaySfx(&SoundCatalog::Pass); });
    scene.InsertCallback(0.06, [this] { PlaySfx(&SoundCatalog::Pass); });
    scene.InsertCallback(counting, [this] { PlaySfx(&SoundCatalog::IncreaseXp); });
    for (const Side& side : Sides())
    {
        // Home goes first: its name rises at 0.82 and the away one at 0.88.
        const double later = side.direction > 0 ? 0 : 1;
        // Runs 40 past the resting place, so home goes from 2200 to -40. The settling tween, which
        // starts when this one ends, brings it back to 0.
        scene.Insert(
            0, Tween::Offset(side.column, {-chargeOvershoot * side.direction, 0}, chargeInDuration).SetEase(quint));
        scene.Insert(0, Tween::Scale(side.crest, 1, chargeInDuration).SetEase(quint));
        scene.Insert(0, Tween::Rotation(side.crest, 0, chargeInDuration).SetEase(quint));
        scene.Insert(clash, Tween::Offset(side.column, {}, chargeSettleDuration).SetEase(Ease::OutBack()));
        scene.Insert(clash, Tween::Opacity(side.trails, 0, chargeSettleDuration));
        scene.Insert(names, Tween::Opacity(side.shade, 1, nameRiseDuration));
        scene.Insert(names + later * nameStagger, Tween::Opacity(side.name, 1, nameRiseDuration));
        scene.Insert(names + later * nameStagger,
                     Tween::Offset(side.name, {}, nameRiseDuration).SetEase(QEasingCurve::OutCubic));
        scene.Insert(powers, Tween::Opacity(side.number, 1, powerFadeDuration));
        scene.Insert(powers, Tween::Scale(side.number, 1, powerFadeDuration).SetEase(Ease::OutBack()));
        // Copies the label's pointer, because `side` is gone once the loop is over and the tween
        // runs later.
        scene.Insert(counting, Tween::Float(0, side.goal, countUpDuration, [number = side.number](const double& now) {
                                   number->SetText(QString::number(Rounded(now)));
                               }).SetEase(QEasingCurve::OutCubic));
        const double at = flare + later * flareStagger;
        scene.Insert(at, Tween::PunchScale(side.number, flarePunch, flareDuration, punchSwing));
        scene.Insert(at, Tween::PunchScale(side.crest, flarePunch / 2, flareDuration, punchSwing));
        // Two loops back and forth go to white and return to the side's own colour, 0.12 seconds
        // in all.
        scene.Insert(at, Tween::Color(side.number, Qt::white, flashDuration).SetLoops(2, LoopKind::BackAndForth));
    }
    // Visible after 0.4 of the slam, about 0.09 seconds, so that the badge can be seen while it is
    // still shrinking and turning.
    scene.Insert(clash, Tween::Opacity(centreBadge, 1, 0.4 * vsSlamDuration));
    scene.Insert(clash, Tween::Scale(centreBadge, 1, vsSlamDuration).SetEase(quint));
    scene.Insert(clash, Tween::Rotation(centreBadge, 0, vsSlamDuration).SetEase(quint));
    // Shakes the root, which leaves the offsets of the columns to their own tweens.
    scene.Insert(clash,
                 Tween::ShakePosition(contentRoot, shakeStrength, shakeDuration, {.vibration = shakeVibrato}, random));
    for (QQuickItem* light : {burst, seam})
    {
        scene.Insert(clash, Tween::Opacity(light, 1, flashDuration));
        scene.Insert(clash, Tween::Scale(light, 1, vsSlamDuration));
    }
    // Only the burst dims to half, once the slam is over; the seam stays fully lit until the
    // kickoff.
    scene.Insert(clash + vsSlamDuration, Tween::Opacity(burst, 0.5, 0.6));
    return scene;
}

// Clears the stage: the columns dash back out the way they came while names, numbers, badge and
// lights fade. Zoom and flash last for the whole KickoffDuration, so the flash is at its fullest
// when the scene's zoom ends.
Sequence MatchShowAnimator::BuildKickoff()
{
    Sequence exit;
    if (whistles)
        exit.InsertCallback(0, [this] { PlaySfx(&SoundCatalog::KickOff); });
    for (const Side& side : Sides())
    {
        // InBack first pulls a little the other way, as if taking a run-up.
        exit.Insert(
            0, Tween::Offset(side.column, {chargeOffsetX * side.direction, 0}, dashDuration).SetEase(Ease::InBack()));
        exit.Insert(0, Tween::Scale(side.crest, dashScale, dashDuration).SetEase(Ease::InBack()));
        exit.Insert(0, Tween::Rotation(side.crest, dashTilt * side.direction, dashDuration));
        exit.Insert(0, Tween::Opacity(side.trails, 1, dashDuration));
        exit.Insert(0, Tween::Opacity(side.name, 0, dashDuration));
        exit.Insert(0, Tween::Offset(side.name, {0, exitDrop}, dashDuration));
        exit.Insert(0, Tween::Opacity(side.number, 0, dashDuration));
    }
    exit.Insert(0, Tween::Scale(centreBadge, vsExitScale, dashDuration).SetEase(QEasingCurve::InQuad));
    exit.Insert(0, Tween::Opacity(centreBadge, 0, dashDuration));
    exit.Insert(0, Tween::Opacity(burst, 0, dashDuration));
    exit.Insert(0, Tween::Opacity(seam, 0, dashDuration));
    exit.Insert(0, Tween::Opacity(leagueLogo, 0, dashDuration));
    exit.Insert(0, Tween::Offset(leagueLogo, {0, -badgeLift}, dashDuration));
    exit.Insert(0, Tween::Scale(contentRoot, kickoffZoom, KickoffDuration).SetEase(QEasingCurve::InQuad));
    exit.Insert(0, Tween::Opacity(flash, 1, KickoffDuration).SetEase(QEasingCurve::InQuad));
    exit.Insert(0, Tween::Scale(flash, 1, KickoffDuration).SetEase(QEasingCurve::InQuad));
    // Whiteness goes up to 1 and back to 0, 0.06 seconds each way.
    exit.Insert(0, Tween::Float(0, 1, flashDuration, [this](const double& now) { SetWhiteness(now); })
                       .SetLoops(2, LoopKind::BackAndForth));
    exit.Insert(0, Tween::PunchScale(progressPercent, 0.2, 0.3, punchSwing));
    return exit;
}

// Runs the show from start to end. `totalDuration` is the least time it is meant to fill, kickoff
// included; a late `ready` makes it longer. Cancelling `stopped` ends it without an error for the
// caller.
Task<> MatchShowAnimator::PlayAsync(double totalDuration, Task<> ready, Until stopped)
{
    try
    {
        const double begin = FrameLoop::Current().GameTime();
        // The bar is to be full when the kickoff is due. The lower bound keeps the length above
        // zero when the total is no longer than the kickoff.
        StartProgress(std::max(0.01, totalDuration - KickoffDuration));
        if (playsMusic && audio)
            Forget(audio->PlayMusicAsync(sounds->FindMatchMusic(), musicFade, stopped));
        co_await PlaySequenceAsync(BuildOpening(), stopped);
        // A crest is off while its picture loads.
        const QPointer<MatchShowAnimator> self = this;
        // A picture that never arrives holds the clash up for no longer than CrestReadyTimeout.
        const double deadline = FrameLoop::Current().GameTime() + CrestReadyTimeout;
        co_await FrameLoop::Current().WaitUntil(
            [self, deadline] {
                return !self || FrameLoop::Current().GameTime() >= deadline ||
                       (self->homeCrest->IsActive() && self->awayCrest->IsActive());
            },
            stopped);
        co_await PlaySequenceAsync(BuildClash(), stopped);
        StartIdle();
        // Opening, crest wait and clash all count against the total. If they have used it up, the
        // result is zero or less and there is no further delay.
        const double left = totalDuration - KickoffDuration - (FrameLoop::Current().GameTime() - begin);
        if (left > 0)
            co_await FrameLoop::Current().Delay(left, stopped);
        // The idle motions go on during this wait, so a slow start does not look frozen.
        co_await UntilCancelled(ready, stopped);
        // Has to come before the kickoff, which moves the same crests, badge and logo.
        StopIdle();
        co_await PlaySequenceAsync(BuildKickoff(), stopped);
    }
    catch (const Cancelled&)
    {
        // Nobody watches any more.
    }
}

// Plays one scene and returns when it has finished. A cancel in the middle jumps the scene to its
// end instead of leaving items halfway.
Task<> MatchShowAnimator::PlaySequenceAsync(Sequence sequence, CancellationToken token)
{
    // After such a jump, this check keeps the next scene from starting.
    token.ThrowIfCancelled();
    sequence.SetLink(this);
    // Kept so that Stop can reach the scene being played.
    running = sequence;
    // Whoever has seen enough finds everything in its place.
    const Subscription skip = token.Register([sequence]() mutable { sequence.Complete(); });
    (void)co_await sequence.Finished();
}

// Sets crests, badge and logo swaying for the wait. It stops the earlier motions first, so that no
// two sets pull at the same items.
void MatchShowAnimator::StartIdle()
{
    StopIdle();
    const auto add = [this](Tween tween) {
        idle.push_back(tween.SetEase(QEasingCurve::InOutSine).SetLoops(0, LoopKind::BackAndForth).SetLink(this));
    };
    add(Tween::Scale(homeCrest, breatheScale, breathePeriod));
    // Half a period, 0.8 seconds, behind the home crest, so that the two do not breathe in step.
    add(Tween::Scale(awayCrest, breatheScale, breathePeriod).SetDelay(breathePeriod / 2));
    add(Tween::Scale(centreBadge, vsPulseScale, vsPulsePeriod));
    // Takes 1.17 seconds against the pulse's 0.9, so turn and pulse keep drifting apart and look
    // less mechanical.
    add(Tween::Rotation(centreBadge, vsWobble, vsPulsePeriod * 1.3));
    add(Tween::Opacity(leagueLogo, shimmerAlpha, shimmerPeriod));
}

// Ends the idle motions and puts their items back to rest, since a killed tween may leave a badge
// at 1.05 or a logo half dimmed. With nothing idle it touches no item.
void MatchShowAnimator::StopIdle()
{
    if (idle.empty())
        return;
    for (Tween& tween : idle)
        tween.Kill();
    idle.clear();
    for (QQuickItem* item : std::initializer_list<QQuickItem*>{homeCrest, awayCrest, centreBadge})
        item->setScale(1);
    centreBadge->setRotation(0);
    leagueLogo->setOpacity(1);
}

// Fills the progress from 0 to 1 at an even pace. The old filling is killed first, or two of them
// would write in turn.
void MatchShowAnimator::StartProgress(double seconds)
{
    filling.Kill();
    lastDecile = 0;
    ApplyProgress(0);
    filling = Tween::Float(0, 1, seconds, [this](const double& now) { ApplyProgress(now); })
                  .SetEase(QEasingCurve::Linear)
                  .SetLink(this);
}

void MatchShowAnimator::ApplyProgress(double value)
{
    progress = value > 0 ? std::min(value, 1.0) : 0; // also for what is no number
    progressPercent->SetText(TextUtility::Isolate(QString::number(Rounded(progress * 100)) + '%'));
    // Compares tenths, so 0.37 counts as 3 and the label jumps once for each new one. A slow frame
    // that goes from 0.29 to 0.41 skips a tenth and still jumps only once.
    if (const int decile = int(progress * 10); decile > lastDecile)
    {
        lastDecile = decile;
        Tween::PunchScale(progressPercent, decilePunch, 0.2, {.vibration = 4, .elasticity = 0.6});
    }
    Q_EMIT progressChanged();
}

void MatchShowAnimator::SetWhiteness(double value)
{
    whiteness = value;
    // Shares the signal of the progress, so a listener to it has to read both values.
    Q_EMIT progressChanged();
}

// Swaps the message in 0.35 seconds: the old text fades upwards, the new one rises from below. The
// same text again changes nothing, so it may be set repeatedly without flicker.
void MatchShowAnimator::SetMessage(const QString& text)
{
    if (text == currentMessage)
        return;
    currentMessage = text;
    // A message that comes during a swap breaks it off and fades out from wherever the label
    // stands.
    messageChange.Kill();
    messageChange = Sequence();
    messageChange.SetLink(this);
    messageChange.Append(Tween::Opacity(message, 0, messageFadeOutDuration));
    messageChange.Join(Tween::Offset(message, {0, -messageSlide}, messageFadeOutDuration));
    // Text and place change only here, when the label is fully transparent, so that no jump is
    // seen.
    messageChange.AppendCallback([this] {
        message->SetText(currentMessage);
        ItemOffset::Put(message, {0, messageSlide});
    });
    messageChange.Append(Tween::Opacity(message, 1, messageFadeInDuration));
    messageChange.Join(Tween::Offset(message, {}, messageFadeInDuration).SetEase(QEasingCurve::OutCubic));
}

// Ends the scene, the message, the progress and the idle motions where they stand. Unlike StopIdle
// it puts nothing back to rest; Prepare does that with its poses.
void MatchShowAnimator::Stop()
{
    running.Kill();
    messageChange.Kill();
    filling.Kill();
    for (Tween& tween : idle)
        tween.Kill();
    idle.clear();
}
