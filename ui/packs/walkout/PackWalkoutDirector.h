#pragma once

#include "ui/packs/reveal/PackRevealPage.h"
#include "ui/packs/walkout/beats/AttributeRevealBeat.h"
#include "ui/packs/walkout/beats/CardRevealBeat.h"
#include "ui/packs/walkout/beats/PackChargeBeat.h"
#include "ui/packs/walkout/beats/PackShatterBeat.h"
#include "ui/packs/walkout/beats/RibbonBeat.h"

/// The walkout: ten seconds in which a pack charges up, breaks, says who is coming, and reveals his card. It puts the
/// five beats on one sequence, leads taps from one to the next, and keeps the music with them. The stage around it
/// belongs to the template.
class PackWalkoutDirector : public VisualElement, public IPackShow
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(PackChargeBeat, charge)
    ELEMENT(PackShatterBeat, shatter)
    ELEMENT(AttributeRevealBeat, attributes)
    ELEMENT(CardRevealBeat, reveal)
    ELEMENT(RibbonBeat, ribbons)
    ELEMENT(QQuickItem, cardRoot)
    ELEMENT(AwaitedPicture, hall)
    SETTING(double, shatterBeat, 1.21)
    SETTING(double, nationalityBeat, 2.46)
    SETTING(double, leagueBeat, 3.75)
    SETTING(double, clubBeat, 5.0)
    SETTING(double, buildBeat, 6.46)
    SETTING(double, revealBeat, 7.42)
    SETTING(double, endBeat, 10.0)
    SETTING(double, duplicateBuildBeat, 2.46)
    SETTING(double, idleFloatHalfPeriod, 1.6)
    SETTING(double, backgroundDuration, 8.72)
    SETTING(double, floatingLoopFadeIn, 0.3)
public:
    explicit PackWalkoutDirector(QQuickItem* parent = nullptr) : VisualElement(parent) {}
    ~PackWalkoutDirector() override;

    void Inject(IRestLogger& restLogger, IAudioService& audioService, const SoundCatalog& catalog);

    /// Puts the stage into the state from which the show begins. A show that runs ends as cancelled.
    void Prepare(bool isDuplicate);
    /// Ends with the show; as cancelled when the token fires or a newer show takes its place, and with an error when
    /// something in it fails.
    Task<> PlayAsync(CancellationToken token) override;
    /// To the next checkpoint.
    void SkipCurrentStep() override;
    /// The card comes to rest.
    void StopIdle() override;
    /// What the show ends with, without the show.
    void ShowResult();

    const WalkoutSchedule& Schedule() const { return schedule; }
    /// Where a running show is, in seconds.
    double Position() const { return sequence.Elapsed(); }
    /// Forwards, as a tap does: what lies behind has happened, without its sparks.
    void JumpTo(double seconds);
    bool IsPlaying() const { return playing; }

private:
    WalkoutSchedule MakeSchedule(std::array<bool, 3> pictures) const;
    Sequence BuildSequence(CancellationToken token);
    /// All that depends on who is in the pack.
    void InsertCard(const WalkoutTimeline& timeline);
    void SeekBackground(double target);
    void StartIdleFloat();
    void ThrowIfSuperseded(int epoch, const CancellationToken& token) const;
    Task<> PlayFloatingLoopAfterBackgroundAsync(int epoch, CancellationToken token);
    void KillSequence();

    IRestLogger* logger = nullptr;
    IAudioService* audio = nullptr;
    const SoundCatalog* sounds = nullptr;
    WalkoutSkipGate gate;
    WalkoutSchedule schedule;
    Sequence sequence = Sequence::None();
    Tween idleFloat;
    bool isDuplicate = false;
    int playEpoch = 0; // Whoever was called in an earlier one has nothing to say any more.
    bool playing = false;
};
