/*
 * Brings the page's parts in on one staggered timeline, then keeps the VS image and the glow
 * moving without end. PlayEntrance resets everything through Stop, moves the parts to their
 * starting places and hands over to StartIdle once the timeline completes. Issue rows run on
 * tweens of their own, but Stop ends those as well, so AnimateRows has to follow PlayEntrance if
 * its stagger is to be seen.
 */
#include "ui/prematch/nextmatch/NextMatchPageAnimator.h"

#include "engine/motion/Offset.h"

namespace {
constexpr double headerDrop = 24;
constexpr double headerDuration = 0.3;
constexpr double logoStartScale = 0.94;
constexpr double panelSlide = 60;
constexpr double panelDelay = 0.08;
constexpr double panelDuration = 0.35;
constexpr double vsDelay = 0.18;
constexpr double vsStartScale = 0.85;
constexpr double vsDuration = 0.3;
// The bottom parts start last: 0.3 plus 0.25 puts the end of the entrance, and with it the start
// of the idle motion, at 0.55 seconds.
constexpr double bottomDelay = 0.3;
constexpr double bottomDuration = 0.25;
constexpr double startButtonStartScale = 0.96;
constexpr double rowDelay = 0.12;
constexpr double rowStagger = 0.06;
constexpr double rowDuration = 0.25;
constexpr double rowStartScale = 0.97;
constexpr double vsBreatheScale = 1.03;
constexpr double vsBreathePeriod = 1.6;
constexpr double glowMinAlpha = 0.55;
constexpr double glowMaxAlpha = 0.85;
constexpr double glowPeriod = 1.4;
constexpr double blockerPulseScale = 1.08;
constexpr double blockerPulsePeriod = 1;

void KillAll(std::vector<Tween>& tweens)
{
    for (Tween& tween : tweens)
        tween.Kill();
    tweens.clear();
}

/// There and back for ever.
Tween Breathe(Tween tween)
{
    // One loop covers a single direction, so callers pass half of the full period: 1.6 seconds of
    // breathing is 0.8 up and 0.8 down.
    return tween.SetEase(QEasingCurve::InOutSine).SetLoops(0, LoopKind::BackAndForth).SetPausesWhileHidden();
}
}

NextMatchPageAnimator::~NextMatchPageAnimator()
{
    entrance.Kill();
    KillAll(idle);
    KillAll(rowTweens);
}

// The parts that the entrance hides and Stop restores. The glow is not among them; Stop and
// StartIdle set its opacity themselves.
std::vector<QQuickItem*> NextMatchPageAnimator::Targets() const
{
    return {title, leagueLogo, homePanel, awayPanel, vsImage, startButton, footer};
}

void NextMatchPageAnimator::PlayEntrance()
{
    // A replay may interrupt an earlier run, whose tweens would otherwise go on writing to the
    // same items.
    Stop();
    for (QQuickItem* target : Targets())
        target->setOpacity(0);
    ItemOffset::Put(title, {0, -headerDrop});
    ItemOffset::Put(leagueLogo, {0, -headerDrop});
    // Each from its own side: home stands on the right.
    ItemOffset::Put(homePanel, {panelSlide, 0});
    ItemOffset::Put(awayPanel, {-panelSlide, 0});
    leagueLogo->setScale(logoStartScale);
    vsImage->setScale(vsStartScale);
    startButton->setScale(startButtonStartScale);

    const Ease arriving = QEasingCurve::OutCubic;
    // Fades an item in while it slides from its present offset back to its own place, so the
    // offsets above must be put first.
    const auto arrive = [&](QQuickItem* item, double at, double seconds) {
        entrance.Insert(at, Tween::Opacity(item, 1, seconds));
        entrance.Insert(at, Tween::Offset(item, {}, seconds).SetEase(arriving));
    };
    entrance = Sequence();
    entrance.SetLink(this);
    arrive(title, 0, headerDuration);
    arrive(leagueLogo, 0.05, headerDuration);
    entrance.Insert(0.05, Tween::Scale(leagueLogo, 1, headerDuration).SetEase(arriving));
    arrive(homePanel, panelDelay, panelDuration);
    arrive(awayPanel, panelDelay, panelDuration);
    entrance.Insert(vsDelay, Tween::Opacity(vsImage, 1, vsDuration));
    // OutBack runs a little past full size before it settles.
    entrance.Insert(vsDelay, Tween::Scale(vsImage, 1, vsDuration).SetEase(Ease::OutBack()));
    entrance.Insert(bottomDelay, Tween::Opacity(startButton, 1, bottomDuration));
    entrance.Insert(bottomDelay, Tween::Scale(startButton, 1, bottomDuration).SetEase(arriving));
    entrance.Insert(bottomDelay, Tween::Opacity(footer, 1, bottomDuration));
    entrance.OnComplete([this] { StartIdle(); });
}

void NextMatchPageAnimator::StartIdle()
{
    KillAll(idle);
    idle.push_back(Breathe(Tween::Scale(vsImage, vsBreatheScale, vsBreathePeriod / 2)));
    // The tween starts from the present value, so this sets the lower end: the glow swings between
    // 0.55 and 0.85.
    startGlow->setOpacity(glowMinAlpha);
    idle.push_back(Breathe(Tween::Opacity(startGlow, glowMaxAlpha, glowPeriod / 2)));
}

void NextMatchPageAnimator::AnimateRows(const std::vector<PreMatchIssueElement*>& rows)
{
    StopRows();
    // The first row starts at 0.12, the second at 0.18, the third at 0.24.
    double delay = rowDelay;
    for (PreMatchIssueElement* row : rows)
    {
        movedRows.emplace_back(row);
        row->setOpacity(0);
        row->setScale(rowStartScale);
        rowTweens.push_back(Tween::Opacity(row, 1, rowDuration).SetDelay(delay));
        rowTweens.push_back(Tween::Scale(row, 1, rowDuration).SetDelay(delay).SetEase(QEasingCurve::OutCubic));
        // The pulse waits until the row has arrived: for the first row 0.12 + 0.25 = 0.37 seconds.
        if (row->IsBlocking())
            rowTweens.push_back(Breathe(
                Tween::Scale(row->icon, blockerPulseScale, blockerPulsePeriod / 2).SetDelay(delay + rowDuration)));
        delay += rowStagger;
    }
}

void NextMatchPageAnimator::StopRows()
{
    KillAll(rowTweens);
    // Rows are pooled and may be gone by now, hence the guarded pointers. The survivors get back
    // full opacity and scale, icon included, before they serve another check.
    for (const QPointer<PreMatchIssueElement>& row : std::exchange(movedRows, {}))
        if (row)
        {
            row->setOpacity(1);
            row->setScale(1);
            row->icon->setScale(1);
        }
}

void NextMatchPageAnimator::Stop()
{
    // Tweens go first, so that none writes over the resting values set below.
    entrance.Kill();
    KillAll(idle);
    StopRows();
    for (QQuickItem* target : Targets())
    {
        target->setOpacity(1);
        target->setScale(1);
        ItemOffset::Put(target, {});
    }
    startGlow->setOpacity(1);
}
