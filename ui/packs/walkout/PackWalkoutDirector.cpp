/*
 * Plays a reveal whose beats depend on which emblem pictures are there. Prepare resets the parts;
 * PlayAsync waits for the hall and the pack's picture, builds the sequence and awaits it. Unless
 * the card is a duplicate, its part is inserted while the sequence runs, once the emblems are
 * known, and the schedule is made anew for it. Skips and leaps move the background sound along.
 * The number playEpoch rises with each Prepare and PlayAsync, so an older run that wakes ends as
 * cancelled and leaves the newer one's state alone.
 */
#include "ui/packs/walkout/PackWalkoutDirector.h"

#include "engine/frames/FrameLoop.h"
#include "engine/motion/Offset.h"

#include <stdexcept>

PackWalkoutDirector::~PackWalkoutDirector()
{
    KillSequence();
    idleFloat.Kill();
}

void PackWalkoutDirector::Inject(IRestLogger& restLogger, IAudioService& audioService, const SoundCatalog& catalog)
{
    logger = &restLogger;
    audio = &audioService;
    sounds = &catalog;
}

void PackWalkoutDirector::KillSequence()
{
    // The member is emptied first, so whoever the kill wakes finds no sequence there.
    std::exchange(sequence, Sequence::None()).Kill();
}

WalkoutSchedule PackWalkoutDirector::MakeSchedule(std::array<bool, 3> pictures) const
{
    const WalkoutSchedule::Times times{.Shatter = shatterBeat,
                                       .Attributes = {nationalityBeat, leagueBeat, clubBeat},
                                       .Build = buildBeat,
                                       .Reveal = revealBeat,
                                       .End = endBeat};
    return isDuplicate ? WalkoutSchedule::ForDuplicate(times, duplicateBuildBeat) : WalkoutSchedule(times, pictures);
}

void PackWalkoutDirector::Prepare(bool value)
{
    isDuplicate = value;
    playing = false;
    ++playEpoch;
    KillSequence();
    idleFloat.Kill();
    charge->ResetState();
    shatter->ResetState();
    attributes->ResetState();
    reveal->ResetState();
    ribbons->ResetState();
    // Counts on all pictures until the emblems have been asked; the callback in BuildSequence then
    // replaces it.
    schedule = MakeSchedule(WalkoutSchedule::All);
}

Sequence PackWalkoutDirector::BuildSequence(CancellationToken token)
{
    Sequence made;
    made.SetLink(this);
    const WalkoutTimeline timeline(made, gate, 0);
    timeline.Call(shatterBeat,
                  [this, token] { Forget(audio->PlayAmbienceAsync(sounds->PackWalkoutBackground(), 0, token)); });
    charge->Insert(timeline);
    shatter->Insert(timeline);
    if (isDuplicate)
        InsertCard(timeline);
    else
        // Until then the emblems have time to load.
        timeline.Call(nationalityBeat - 0.05, [this, timeline] {
            // Decided as late as possible, while the sequence runs. InsertCard reads the schedule,
            // so it must come after this.
            schedule = MakeSchedule(attributes->Pictures());
            InsertCard(timeline);
        });
    return made;
}

void PackWalkoutDirector::InsertCard(const WalkoutTimeline& timeline)
{
    // Where the schedule leaps, the sound has to leap too, or it would fall out of step with the
    // picture.
    for (const double leap : schedule.Leaps())
        timeline.Call(leap, [this, leap] { SeekBackground(leap); });
    if (!isDuplicate)
        attributes->Insert(timeline, schedule);
    const WalkoutTimeline card = timeline.Shifted(schedule.CardShift());
    const bool hasBar = schedule.Has(0) || schedule.Has(1) || schedule.Has(2);
    reveal->Insert(card, isDuplicate, hasBar);
    ribbons->Insert(card);
    timeline.Call(schedule.End(), [] {}); // It lasts at least until then.
}

Task<> PackWalkoutDirector::PlayAsync(CancellationToken token)
{
    const int epoch = ++playEpoch;
    KillSequence();
    token.ThrowIfCancelled();
    Forget(audio->PlayAmbienceAsync(sounds->PackCardFloatingLoop(), floatingLoopFadeIn, token));
    // On a busy machine the large hall comes last, and its pack would hang in the dark until then.
    charge->packRoot->SetActive(false);
    // Asked for before the hall is awaited, so that the two waits can overlap.
    const Task<> pack = shatter->packImage->UntilReadyAsync(token);
    co_await hall->UntilDrawnAsync(token);
    co_await pack;
    ThrowIfSuperseded(epoch, token);
    charge->packRoot->SetActive(true);
    Sequence show = BuildSequence(token);
    sequence = show;
    playing = true;
    const Subscription stop = token.Register([show]() mutable { show.Kill(); });
    const Task<bool> end = show.Finished();
    const bool isComplete = co_await end;
    if (epoch == playEpoch)
    {
        sequence = Sequence::None();
        playing = false;
    }
    // Comes before the test of isComplete, since a cancelled or superseded run was also cut short,
    // and that is no failure.
    ThrowIfSuperseded(epoch, token);
    if (!isComplete)
    {
        ShowResult(); // Whatever went wrong: he is in the club.
        throw std::runtime_error("the walkout broke off");
    }
    StartIdleFloat();
    // Not awaited: PlayAsync ends here, so the page can show its actions while the background
    // still plays out.
    Forget(PlayFloatingLoopAfterBackgroundAsync(epoch, token));
}

void PackWalkoutDirector::ThrowIfSuperseded(int epoch, const CancellationToken& token) const
{
    token.ThrowIfCancelled();
    if (epoch != playEpoch)
        throw Cancelled();
}

void PackWalkoutDirector::SkipCurrentStep()
{
    if (!playing || !sequence.IsRunning())
    {
        logger->Debug(QStringLiteral("[PackWalkout] Skip tap ignored — no reveal in progress"));
        return;
    }
    const int index = schedule.NextCheckpointIndex(Position());
    if (index < 0)
        return;
    const double target = schedule.Checkpoints()[std::size_t(index)];
    logger->Debug(QStringLiteral("[PackWalkout] Skip tap → checkpoint %1 at %2s").arg(index).arg(target));
    JumpTo(target);
}

void PackWalkoutDirector::JumpTo(double seconds)
{
    // The gate, shared with the timeline, learns the target before the sequence moves and is
    // closed after it. The sound is sought last, so that a leap passed on the way cannot have the
    // final word.
    gate.Begin(seconds);
    if (seconds >= schedule.End())
        sequence.Complete();
    else
        sequence.GoTo(seconds);
    gate.End();
    SeekBackground(seconds);
}

void PackWalkoutDirector::SeekBackground(double target)
{
    // The sound begins at shatterBeat and follows the times of the whole show: if that beat were 2
    // and the target lay at 5 there, it would seek to 3. Before the sound begins or after its end
    // nothing is sought.
    const double position = schedule.InWholeShow(target) - shatterBeat;
    if (position >= 0 && position < backgroundDuration)
        audio->SeekAmbience(position);
}

void PackWalkoutDirector::StartIdleFloat()
{
    idleFloat.Kill();
    idleFloat = Tween::Value<QPointF>({}, {0, -ribbons->FloatHeight()}, idleFloatHalfPeriod,
                                      [card = cardRoot](QPointF offset) { ItemOffset::Put(card, offset); })
                    .SetEase(QEasingCurve::InOutSine)
                    .SetLoops(0, LoopKind::BackAndForth)
                    .SetLink(this);
}

void PackWalkoutDirector::StopIdle()
{
    // ShowResult raises playEpoch by way of Prepare, so a PlayAsync still waiting ends as
    // cancelled.
    if (playing)
        ShowResult(); // Whoever comes back finds the card, not half a show.
    idleFloat.Kill();
    ItemOffset::Put(cardRoot, {});
}

void PackWalkoutDirector::ShowResult()
{
    // Must come first, as it resets the parts; the lines below then hide the pack and show the
    // card.
    Prepare(isDuplicate);
    charge->packRoot->SetActive(false);
    WalkoutTimeline::SetAlpha(charge->packHalo, 0);
    charge->traces->SetIntensity(0);
    reveal->ShowCard(isDuplicate);
}

Task<> PackWalkoutDirector::PlayFloatingLoopAfterBackgroundAsync(int epoch, CancellationToken token)
{
    const CancellationToken alive = CancellationToken::Of(this);
    try
    {
        // What is left of the background after the show: with a shatterBeat of 2, a duration of 10
        // and an end at 9, it is 3 seconds.
        const double left = shatterBeat + backgroundDuration - schedule.InWholeShow(schedule.End());
        if (left > 0)
            co_await FrameLoop::Current().Delay(left, token);
    }
    catch (const Cancelled&)
    {
        alive.ThrowIfCancelled();
        logger->Debug(QStringLiteral("[PackWalkout] Floating loop canceled before the background finished"));
        co_return;
    }
    if (epoch != playEpoch)
        co_return;
    Forget(audio->StopAmbienceAsync(0, token));
    Forget(audio->PlayAmbienceAsync(sounds->PackCardFloatingLoop(), floatingLoopFadeIn, token));
}
