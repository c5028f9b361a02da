/*
 * Plays the entrance and the idle motion of the play tab's three league sections. An activation
 * captures the rest state once, stops what runs, puts all items into their starting pose and plays
 * the entrance; its completion starts the idle loop. Disabling stops everything and restores the
 * rest state. The base class keeps this order and the shared light effects, while each section
 * fills in its own items through the hooks, so whatever a hook hides or moves must be undone in
 * RestoreExtra.
 */
#include "ui/mainmenu/play/SectionAnimators.h"

#include "engine/motion/Offset.h"

// Without an item the values are 1, but Set and Restore need one: a default Rest is a placeholder
// until capture.
PlaySectionAnimatorBase::Rest::Rest(QQuickItem* item)
    : item(item), scale(item ? item->scale() : 1), opacity(item ? item->opacity() : 1)
{
}

void PlaySectionAnimatorBase::Rest::Restore() const
{
    Set(1, opacity);
}

// The scale is a factor of the rest scale, the opacity an absolute value. At a rest scale of 0.5,
// a factor of 0.85 gives 0.425.
void PlaySectionAnimatorBase::Rest::Set(double scaleFactor, double newOpacity) const
{
    item->setScale(scale * scaleFactor);
    item->setOpacity(newOpacity);
}

void PlaySectionAnimatorBase::OnCreated()
{
    activations = presenter->Activated.Subscribe([this] { HandleActivated(); });
}

void PlaySectionAnimatorBase::OnDisabled()
{
    // First stop, then restore: a tween still running would move the items off their rest again.
    KillAll();
    RestoreRest();
}

void PlaySectionAnimatorBase::CaptureRest()
{
    // Once only. A later capture could take a half-played pose for rest, and would register the
    // risers twice.
    if (std::exchange(captured, true))
        return;
    group = Rest(Target());
    glowRest = Rest(glow);
    flashRest = Rest(flash);
    CaptureRestState();
}

void PlaySectionAnimatorBase::HandleActivated()
{
    CaptureRest(); // Not earlier: a template is at rest only once it is shown.
    // The old motion must stop before the pose is set, or it would write over it.
    KillAll();
    ApplyPreState();
    BeginEntrance();
}

void PlaySectionAnimatorBase::KillAll()
{
    entrance.Kill();
    idle.Kill();
    glowPulse.Kill();
    sweep.Kill();
    KillExtra();
}

void PlaySectionAnimatorBase::Park()
{
    sweepStreak->setProperty("place", 0.0);
}

void PlaySectionAnimatorBase::ApplyPreState()
{
    constexpr double flashStartScale = 0.85;
    group.Set(1, 0);
    // No taps while the section is still invisible; PlayEntrance enables it again at 0.3 s.
    Target()->setEnabled(false);
    glowRest.Set(1, 0);
    flashRest.Set(flashStartScale, 0);
    Park();
    for (QQuickItem* riser : risers)
        ItemOffset::Put(riser, {0, riseDistance});
    ApplyExtraPreState();
}

void PlaySectionAnimatorBase::RestoreRest()
{
    // Disabling may come before the first activation, when the rests hold no items yet.
    if (!captured)
        return;
    group.Restore();
    // An entrance stopped before 0.3 s has not reached the callback that enables the section.
    Target()->setEnabled(true);
    glowRest.Restore();
    flashRest.Restore();
    Park();
    for (QQuickItem* riser : risers)
        ItemOffset::Put(riser, {});
    RestoreExtra();
}

void PlaySectionAnimatorBase::PlayEntrance()
{
    constexpr double fadeDuration = 0.18;
    constexpr double interactableAt = 0.3;
    constexpr double riseDuration = 0.5;
    constexpr double riseOvershoot = 1.1;
    entrance = Sequence();
    entrance.SetLink(this);
    entrance.Insert(0, Tween::Opacity(group.item, group.opacity, fadeDuration));
    entrance.InsertCallback(interactableAt, [this] { Target()->setEnabled(true); });
    for (std::size_t i = 0; i < risers.size(); ++i)
        entrance.Insert(RiseDelay(int(i)),
                        Tween::Offset(risers[i], {}, riseDuration).SetEase(Ease::OutBack(riseOvershoot)));
    BuildEntrance(entrance);
    // Idle waits for the longest part of the sequence, so that its pulse doesn't fight the
    // entrance over the glow.
    entrance.OnComplete([this] { StartIdle(); });
}

void PlaySectionAnimatorBase::AddFlash(Sequence& sequence, double at)
{
    constexpr double peak = 0.55;
    constexpr double in = 0.12;
    constexpr double out = 0.7;
    constexpr double endScale = 1.15;
    // Rises in 0.12 s and fades in 0.7 s, while the scale grows over the whole 0.82 s. Started at
    // 0.28 s, the flash peaks at 0.40 s and is gone at 1.10 s.
    sequence.Insert(at, Tween::Opacity(flash, peak, in).SetEase(QEasingCurve::OutQuad));
    sequence.Insert(at, Tween::Scale(flash, flashRest.scale * endScale, in + out).SetEase(QEasingCurve::OutCubic));
    sequence.Insert(at + in, Tween::Opacity(flash, 0, out).SetEase(QEasingCurve::InQuad));
}

void PlaySectionAnimatorBase::AddGlow(Sequence& sequence, double at)
{
    constexpr double ignite = 0.12;
    constexpr double settle = 0.4;
    sequence.Insert(at, Tween::Opacity(glow, 1, ignite).SetEase(QEasingCurve::OutQuad));
    // Begins when the flare to full opacity ends, as both drive the same value. Started at 0.3 s,
    // it settles from 0.42 s to 0.82 s.
    sequence.Insert(at + ignite, Tween::Opacity(glow, glowRest.opacity, settle).SetEase(QEasingCurve::InOutSine));
}

void PlaySectionAnimatorBase::AddSweep(Sequence& sequence, double at)
{
    constexpr double duration = 0.65;
    const auto shine = [this](double place) { sweepStreak->setProperty("place", place); };
    sequence.Insert(at, Tween::Float(0, 1, duration, shine).SetEase(QEasingCurve::InOutSine));
}

void PlaySectionAnimatorBase::PlaySweep()
{
    sweep.Kill();
    // A sweep cut short leaves the streak midway, so it is put back to its start.
    Park();
    Sequence run;
    run.SetLink(this);
    AddSweep(run, 0);
    sweep = run;
}

void PlaySectionAnimatorBase::StartIdle()
{
    constexpr double pulseLow = 0.55;
    constexpr double pulsePeriod = 1.3;
    constexpr double sweepInterval = 3.5;
    // Swings between the rest opacity and 55% of it: a glow resting at 0.8 sinks to 0.44 and
    // returns.
    glowPulse = Tween::Opacity(glow, glowRest.opacity * pulseLow, pulsePeriod)
                    .SetEase(QEasingCurve::InOutSine)
                    .SetLoops(0, LoopKind::BackAndForth)
                    .SetLink(this);
    idle = Sequence();
    idle.SetLink(this);
    idle.AppendInterval(sweepInterval);
    // The counter lives in the callback, so beats start from 0 with each new idle.
    idle.AppendCallback([this, beat = 0]() mutable { OnIdleBeat(beat++); });
    idle.SetLoops(0);
    OnIdleStarted();
}

void ActiveLeagueSectionAnimator::CaptureRestState()
{
    // The order matters: RiseDelay lets the first card rise at once and the others 0.08 s later.
    for (QQuickItem* card : {nextMatchCard, tableCard, manageLineupCard})
        RegisterRise(card);
    crest = Rest(opponentCrest);
    logo = Rest(leagueLogo);
    power = Rest(opponentPowerTxt);
}

void ActiveLeagueSectionAnimator::ApplyExtraPreState()
{
    constexpr double crestStartScale = 1.6;
    constexpr double logoStartScale = 0.8;
    crest.Set(crestStartScale, 0);
    // Undoes a punch that was cut short; the number itself is not hidden, it starts from 0.
    power.Restore();
    if (view->HasOpponent())
        opponentPowerTxt->SetText(QStringLiteral("0"));
    logo.Set(logoStartScale, 0);
}

void ActiveLeagueSectionAnimator::RestoreExtra()
{
    crest.Restore();
    logo.Restore();
    power.Restore();
    // A stopped count would leave a number on the way, so the full one is written.
    if (view->HasOpponent())
        opponentPowerTxt->SetText(QString::number(view->OpponentPower()));
}

void ActiveLeagueSectionAnimator::BeginEntrance()
{
    crestWait.Cancel();
    crestWait = CancellationSource();
    Forget(WaitForCrestAsync(crestWait.Token()));
}

Task<> ActiveLeagueSectionAnimator::WaitForCrestAsync(Until stopped)
{
    constexpr double crestTimeout = 0.5;
    // An image is off while it loads.
    const double deadline = FrameLoop::Current().GameTime() + crestTimeout;
    // Whichever comes first, the crest or 0.5 s of game time, starts the entrance, so an image
    // that fails to load can't hold it up. A crest already active costs no frame.
    while (!opponentCrest->IsActive() && FrameLoop::Current().GameTime() < deadline)
    {
        co_await FrameLoop::Current().NextFrame(stopped);
    }
    PlayEntrance();
}

void ActiveLeagueSectionAnimator::BuildEntrance(Sequence& sequence)
{
    constexpr Tween::Swing swing{6, 0.5};
    constexpr double crestAt = 0.32;
    constexpr double crestStamp = 0.32;
    constexpr double powerAt = 0.42;
    constexpr double powerCount = 0.7;
    constexpr double logoAt = 0.45;
    constexpr double logoDuration = 0.3;
    AddFlash(sequence, 0.28);
    AddGlow(sequence, 0.3);
    sequence.Insert(crestAt, Tween::Scale(opponentCrest, crest.scale, crestStamp).SetEase(Ease::OutBack(1.4)));
    sequence.Insert(crestAt, Tween::Opacity(opponentCrest, crest.opacity, 0.12));
    // Follows the stamp at 0.64 s, since both drive the crest's scale.
    sequence.Insert(crestAt + crestStamp, Tween::PunchScale(opponentCrest, 0.12, 0.25, swing));
    // A power of 0 has nothing to count. Otherwise the number runs from 0.42 s to 1.12 s and then
    // gets its punch.
    if (view->OpponentPower() > 0)
    {
        sequence.Insert(powerAt, Tween::Integer(0, view->OpponentPower(), powerCount, [this](int power) {
                                     opponentPowerTxt->SetText(QString::number(power));
                                 }).SetEase(QEasingCurve::OutCubic));
        sequence.Insert(powerAt + powerCount, Tween::PunchScale(opponentPowerTxt, 0.15, 0.22, swing));
    }
    sequence.Insert(logoAt, Tween::Opacity(leagueLogo, logo.opacity, logoDuration));
    sequence.Insert(logoAt, Tween::Scale(leagueLogo, logo.scale, logoDuration).SetEase(Ease::OutBack()));
    // The last part to end, at 0.75 + 0.65 = 1.40 s, which is when idle begins.
    AddSweep(sequence, 0.75);
}

void FinishedLeagueSectionAnimator::CaptureRestState()
{
    RegisterRise(panelRoot);
    titleRest = Rest(title);
    subtitleRest = Rest(subtitle);
    buttonRest = Rest(button);
    // The stars are taken as they are at the first activation; children added later don't twinkle.
    for (QQuickItem* star : stars->childItems())
        starRests.emplace_back(star);
    // One handle per star, so that Twinkle can store by the star's index.
    twinkles.resize(starRests.size());
}

void FinishedLeagueSectionAnimator::ApplyExtraPreState()
{
    constexpr double subtitleOffset = 18;
    titleRest.Set(1.35, 0);
    ItemOffset::Put(subtitle, {0, subtitleOffset});
    subtitleRest.Set(1, 0);
    buttonRest.Set(0.8, buttonRest.opacity);
    // At scale 0 the stars stay unseen through the entrance; they first appear when idle starts.
    for (const Rest& star : starRests)
        star.Set(0, star.opacity);
}

void FinishedLeagueSectionAnimator::RestoreExtra()
{
    titleRest.Restore();
    ItemOffset::Put(subtitle, {});
    subtitleRest.Restore();
    buttonRest.Restore();
    for (const Rest& star : starRests)
    {
        star.Restore();
        // Rest doesn't hold the rotation, so it is reset by hand.
        star.item->setRotation(0);
    }
}

void FinishedLeagueSectionAnimator::BuildEntrance(Sequence& sequence)
{
    constexpr double titleAt = 0.28;
    constexpr double subtitleAt = 0.42;
    sequence.Insert(titleAt, Tween::Scale(title, titleRest.scale, 0.32).SetEase(Ease::OutBack(1.6)));
    sequence.Insert(titleAt, Tween::Opacity(title, titleRest.opacity, 0.12));
    sequence.InsertCallback(0.3, [this] { burst->Play(); });
    sequence.Insert(subtitleAt, Tween::Offset(subtitle, {}, 0.3).SetEase(QEasingCurve::OutCubic));
    sequence.Insert(subtitleAt, Tween::Opacity(subtitle, subtitleRest.opacity, 0.3));
    sequence.Insert(0.5, Tween::Scale(button, buttonRest.scale, 0.38).SetEase(Ease::OutBack(1.8)));
    AddFlash(sequence, 0.3);
    AddGlow(sequence, 0.55);
    AddSweep(sequence, 0.85);
}

void FinishedLeagueSectionAnimator::OnIdleStarted()
{
    // Random delays keep the stars from twinkling in step.
    for (std::size_t i = 0; i < starRests.size(); ++i)
        Twinkle(i, random.Range(0.0, 1.8));
}

// Plays one twinkle and books the next on completion. The star grows while turning to 45 degrees
// in 0.3 s, shrinks to nothing at 90 degrees by 0.7 s, then rests 0.6 to 1.8 s. Starting from
// scale 0 and no rotation makes each round alike.
void FinishedLeagueSectionAnimator::Twinkle(std::size_t index, double delay)
{
    constexpr double in = 0.3;
    constexpr double out = 0.4;
    constexpr double angle = 90;
    const Rest& star = starRests[index];
    star.Set(0, star.opacity);
    star.item->setRotation(0);
    Sequence twinkle;
    twinkle.SetLink(this).SetUnscaled().SetDelay(delay);
    twinkle.Insert(0, Tween::Scale(star.item, star.scale, in).SetEase(Ease::OutBack()));
    twinkle.Insert(0, Tween::Rotation(star.item, angle / 2, in));
    twinkle.Insert(in, Tween::Scale(star.item, 0, out).SetEase(QEasingCurve::InQuad));
    twinkle.Insert(in, Tween::Rotation(star.item, angle, out));
    twinkle.OnComplete([this, index] { Twinkle(index, random.Range(0.6, 1.8)); });
    // Replaces the finished round's handle, so KillExtra reaches the one now running.
    twinkles[index] = twinkle;
}

void FinishedLeagueSectionAnimator::KillExtra()
{
    for (Tween& twinkle : twinkles)
        twinkle.Kill();
    burst->Stop();
}

void NoLeagueSectionAnimator::CaptureRestState()
{
    RegisterRise(card);
    labelRest = Rest(label);
}

void NoLeagueSectionAnimator::ApplyExtraPreState()
{
    constexpr double labelOffset = 24;
    ItemOffset::Put(label, {0, labelOffset});
    labelRest.Set(1, 0);
}

void NoLeagueSectionAnimator::RestoreExtra()
{
    ItemOffset::Put(label, {});
    labelRest.Restore();
}

void NoLeagueSectionAnimator::BuildEntrance(Sequence& sequence)
{
    constexpr double labelAt = 0.22;
    sequence.Insert(labelAt, Tween::Offset(label, {}, 0.3).SetEase(QEasingCurve::OutCubic));
    sequence.Insert(labelAt, Tween::Opacity(label, labelRest.opacity, 0.3));
    AddFlash(sequence, 0.28);
    AddGlow(sequence, 0.32);
    AddSweep(sequence, 0.6);
}

void NoLeagueSectionAnimator::OnIdleBeat(int beat)
{
    PlaySweep();
    // With nudgeEvery at 2, beats 1, 3, 5 nudge, so about every 7 s. A nudge skipped under a
    // finger is not made up for; the sweep plays regardless.
    if (beat % nudgeEvery != nudgeEvery - 1 || pressed->IsPressed())
        return;
    nudge.Kill();
    nudge = Tween::PunchScale(card, 0.035, 0.4, {4, 0.5}).SetDelay(0.3).SetLink(this);
}

void NoLeagueSectionAnimator::KillExtra()
{
    // Completed rather than killed: no Rest holds the card's scale, so a punch stopped halfway
    // would leave it off size.
    nudge.Complete();
    nudge = {};
}
