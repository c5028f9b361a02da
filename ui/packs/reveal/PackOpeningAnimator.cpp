/*
 * Plays the reveal of a pack's card as one timed sequence that runs beside its audio track.
 * Prepare kills what still plays, puts the scene back to its start and collects the checkpoints;
 * PlayAsync then builds the sequence, awaits it, floats the card and waits for the rest of the
 * track. Taps come in through SkipCurrentStep, which moves sequence and sound together or ends
 * that last wait. Prepare has to come before PlayAsync; it also raises playEpoch, and a PlayAsync
 * that wakes with an older number ends as cancelled.
 */
#include "ui/packs/reveal/PackOpeningAnimator.h"

#include "engine/tasks/Combine.h"

PackOpeningAnimator::~PackOpeningAnimator()
{
    sequence.Kill();
    idleFloat.Kill();
}

std::array<PackOpeningAnimator::Emblem, 3> PackOpeningAnimator::Emblems() const
{
    return {{{nationalBeat, topNational, blackNational, nationalVfx},
             {leagueBeat, topLeague, blackLeague, leagueVfx},
             {clubBeat, topClub, blackClub, clubVfx}}};
}

QColor PackOpeningAnimator::ResolveTierColor(std::optional<int> bannerAssetId, bool duplicate) const
{
    switch (bannerAssetId.value_or(0))
    {
    case GOLD_BANNER_ASSET_ID:
        return goldColor;
    case SILVER_BANNER_ASSET_ID:
        return silverColor;
    case BRONZE_BANNER_ASSET_ID:
        return bronzeColor;
    }
    if (!duplicate)
        logger->Warn(QStringLiteral("[PackOpening] Banner asset id '%1' maps to no tier color - using the default "
                                    "background color")
                         .arg(bannerAssetId ? QString::number(*bannerAssetId) : QString()));
    return defaultBackgroundColor;
}

double PackOpeningAnimator::ChoreographyEnd() const
{
    // With the default times the card settles last: 5.71 + 0.1 + 0.13 + 0.47 = 6.41, against 6.11
    // for the background and 5.08 for the club's emblem. Other settings may turn that round, hence
    // the maximum.
    return std::max({cardBreakBeat + cardRevealDelay + cardScaleUpDuration + cardSettleDuration,
                     cardBreakBeat + backgroundColorFadeDuration, clubBeat + topScaleInDuration + topFadeOutDuration});
}

void PackOpeningAnimator::Prepare(std::optional<int> bannerAssetId, bool duplicate)
{
    // Raised before the kill, so that a PlayAsync which wakes from it already sees that it is
    // superseded.
    ++playEpoch;
    tierColor = ResolveTierColor(bannerAssetId, duplicate);
    Q_EMIT tierColorChanged();
    isDuplicate = duplicate;
    sequence.Kill();
    StopIdle();
    // Must stay in ascending order, since NextCheckpointIndex does a binary search in it. By
    // default: 1.4, 2.97, 4.51, 5.71 and 6.41.
    checkpoints = {nationalBeat, leagueBeat, clubBeat, cardBreakBeat, ChoreographyEnd()};
    tailSkip.reset();

    for (VisualElement* hidden : std::initializer_list<VisualElement*>{blackCard, card, duplicateCard, cardBreakVfx})
        hidden->SetActive(false);
    cardContainer->setScale(0);
    for (const Emblem& emblem : Emblems())
    {
        emblem.top->setOpacity(1);
        emblem.top->setScale(1);
        for (VisualElement* part : {emblem.top, emblem.black, emblem.vfx})
            part->SetActive(false);
    }
    backgroundBlur->SetLod(0);
}

Tween PackOpeningAnimator::PopIn(QQuickItem* target, double duration)
{
    // Takes effect while the sequence is built, not at the beat: the target waits at scale 0 until
    // its tween begins.
    target->setScale(0);
    return Tween::Scale(target, 1, duration).SetEase(Ease::OutBack());
}

Sequence PackOpeningAnimator::BuildSequence()
{
    Sequence reveal;
    reveal.InsertCallback(blackCardBeat, [this] { blackCard->SetActive(true); });
    reveal.Insert(blackCardBeat, PopIn(blackCard, blackCardScaleDuration));
    if (!isDuplicate)
        for (const Emblem& emblem : Emblems())
            InsertLogoBeat(reveal, emblem);
    reveal.InsertCallback(cardBreakBeat, [this] {
        blackCard->SetActive(false);
        cardBreakVfx->SetActive(true);
    });
    reveal.Insert(cardBreakBeat, backgroundBlur->CreateTween(backgroundBlur->MaxLod(), backgroundColorFadeDuration));
    InsertCardReveal(reveal);
    return reveal;
}

void PackOpeningAnimator::InsertLogoBeat(Sequence& reveal, const Emblem& emblem)
{
    // The effect and the small emblem come a little early, at 1.32 for a beat of 1.4; a beat
    // nearer to the start than the lead is held at 0.
    const double lead = std::max(0.0, emblem.beat - vfxLeadSeconds);
    const double fade = emblem.beat + topScaleInDuration;
    reveal.InsertCallback(lead, [emblem] {
        emblem.vfx->SetActive(true);
        emblem.black->SetActive(true);
    });
    reveal.Insert(lead, PopIn(emblem.black, blackLogoScaleDuration));
    reveal.InsertCallback(emblem.beat, [emblem] { emblem.top->SetActive(true); });
    reveal.Insert(emblem.beat, PopIn(emblem.top, topScaleInDuration));
    reveal.Insert(fade, Tween::Opacity(emblem.top, 0, topFadeOutDuration));
    reveal.InsertCallback(fade + topFadeOutDuration, [emblem] { emblem.top->SetActive(false); });
}

void PackOpeningAnimator::InsertCardReveal(Sequence& reveal)
{
    const double at = cardBreakBeat + cardRevealDelay;
    reveal.InsertCallback(at, [this] { (isDuplicate ? duplicateCard : card)->SetActive(true); });
    reveal.Insert(at, Tween::Scale(cardContainer, cardOvershootScale, cardScaleUpDuration));
    // Starts where the overshoot ends, since both tweens drive the same scale: with the defaults
    // up to 1.2 from 5.81 to 5.94, then back to 1 by 6.41.
    reveal.Insert(at + cardScaleUpDuration, Tween::Scale(cardContainer, 1, cardSettleDuration));
}

Task<> PackOpeningAnimator::PlayAsync(CancellationToken token)
{
    const int epoch = playEpoch;
    tailSkip.emplace();
    // They start together, so that the time of one is the time of the other.
    Forget(audio->PlayAmbienceAsync(sounds->PackCardReveal(), 0, token));
    sequence = BuildSequence();
    sequence.SetLink(this);
    {
        // Who leaves in the middle finds everything in its place when he is back.
        const Subscription skip = token.Register([running = sequence]() mutable { running.Complete(); });
        const Task<bool> end = sequence.Finished();
        (void)co_await end;
    }
    // A cancelled reveal has been completed just above, so its scene is whole, but it must neither
    // float nor change the sound.
    ThrowIfSuperseded(epoch, token);
    sequence = Sequence::None();

    StartIdleFloat();
    // By default 9.9 + 1 - 6.41 = 4.49 seconds.
    const double tail = trackDuration + footerDelayAfterTrack - ChoreographyEnd();
    if (tail > 0)
    {
        const Task<> skipped = tailSkip->Task();
        const Task<bool> waited = EndsWithin(skipped, tail, TimeKind::Game);
        (void)co_await UntilCancelled(waited, token);
    }
    ThrowIfSuperseded(epoch, token);
    Forget(audio->StopAmbienceAsync(0, token));
    Forget(audio->PlayAmbienceAsync(sounds->PackCardFloatingLoop(), floatingLoopFadeIn, token));
}

void PackOpeningAnimator::ThrowIfSuperseded(int epoch, const CancellationToken& token) const
{
    token.ThrowIfCancelled();
    if (epoch != playEpoch)
        throw Cancelled();
}

void PackOpeningAnimator::SkipCurrentStep()
{
    if (!tailSkip)
        return logger->Debug(QStringLiteral("[PackOpening] Skip tap ignored — no reveal in progress"));
    // During the wait after the sequence nothing runs, so the tap falls through to tailSkip.
    const std::size_t next = sequence.IsRunning() ? NextCheckpointIndex(sequence.Elapsed()) : checkpoints.size();
    if (next < checkpoints.size())
        return SkipTo(next);
    logger->Debug(QStringLiteral("[PackOpening] Skip tap → end of reveal"));
    tailSkip->TryComplete();
}

std::size_t PackOpeningAnimator::NextCheckpointIndex(double position) const
{
    constexpr double sameMoment = 1e-6;
    // The small margin keeps a tap right after a jump from finding the same checkpoint again: at
    // 1.4 it gives index 1, at 2.97 index 2.
    return std::size_t(std::ranges::upper_bound(checkpoints, position + sameMoment) - checkpoints.begin());
}

void PackOpeningAnimator::SkipTo(std::size_t index)
{
    const double time = checkpoints[index];
    logger->Debug(QStringLiteral("[PackOpening] Skip tap → checkpoint %1 at %2s").arg(index).arg(time));
    if (index + 1 == checkpoints.size())
        sequence.Complete();
    else
        sequence.GoTo(time);
    audio->SeekAmbience(time);
}

void PackOpeningAnimator::StartIdleFloat()
{
    StopIdle();
    // One way takes half a period, 1 / (2 * 1.2) or about 0.42 seconds, so up and down make 1.2
    // rounds a second.
    idleFloat = Tween::Offset(cardContainer, {0, -idleFloatAmplitude}, 1 / (2 * idleFloatFrequency))
                    .SetEase(QEasingCurve::InOutSine)
                    .SetLoops(0, LoopKind::BackAndForth)
                    .SetLink(this);
}

void PackOpeningAnimator::StopIdle()
{
    idleFloat.Kill();
    ItemOffset::Put(cardContainer, {});
}
