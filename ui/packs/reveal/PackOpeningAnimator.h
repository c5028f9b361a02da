#pragma once

#include "engine/motion/Tween.h"
#include "foundation/audio/IAudioService.h"
#include "foundation/audio/SoundCatalog.h"
#include "foundation/blur/BlurredBackdrop.h"
#include "ui/packs/reveal/PackRevealPage.h"

/// The classic reveal: a dark card, his nation, his league, his club, and then he himself. Everything happens on the
/// beats of a track that begins with it, so a tap that skips to the next beat takes the music along. All times are in
/// seconds from the start.
class PackOpeningAnimator : public VisualElement, public IPackShow
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(VisualElement, blackCard)
    ELEMENT(VisualElement, card)
    ELEMENT(VisualElement, duplicateCard)
    ELEMENT(QQuickItem, cardContainer) // of the last two
    // Each emblem comes large in front of the card, and stays small on it.
    ELEMENT(VisualElement, topNational)
    ELEMENT(VisualElement, topLeague)
    ELEMENT(VisualElement, topClub)
    ELEMENT(VisualElement, blackNational)
    ELEMENT(VisualElement, blackLeague)
    ELEMENT(VisualElement, blackClub)
    ELEMENT(VisualElement, nationalVfx)
    ELEMENT(VisualElement, leagueVfx)
    ELEMENT(VisualElement, clubVfx)
    ELEMENT(VisualElement, cardBreakVfx)
    ELEMENT(BackgroundBlur, backgroundBlur) // Its soft copy has the tier's colour.
    Q_PROPERTY(QColor tierColor READ TierColor NOTIFY tierColorChanged)

    Q_PROPERTY(QColor defaultBackgroundColor MEMBER defaultBackgroundColor)
    Q_PROPERTY(QColor bronzeColor MEMBER bronzeColor)
    Q_PROPERTY(QColor silverColor MEMBER silverColor)
    Q_PROPERTY(QColor goldColor MEMBER goldColor)
    Q_PROPERTY(double backgroundColorFadeDuration MEMBER backgroundColorFadeDuration)
    Q_PROPERTY(double blackCardBeat MEMBER blackCardBeat)
    Q_PROPERTY(double nationalBeat MEMBER nationalBeat)
    Q_PROPERTY(double leagueBeat MEMBER leagueBeat)
    Q_PROPERTY(double clubBeat MEMBER clubBeat)
    Q_PROPERTY(double cardBreakBeat MEMBER cardBreakBeat)
    Q_PROPERTY(double trackDuration MEMBER trackDuration)
    Q_PROPERTY(double footerDelayAfterTrack MEMBER footerDelayAfterTrack)
    Q_PROPERTY(double vfxLeadSeconds MEMBER vfxLeadSeconds)
    Q_PROPERTY(double blackCardScaleDuration MEMBER blackCardScaleDuration)
    Q_PROPERTY(double blackLogoScaleDuration MEMBER blackLogoScaleDuration)
    Q_PROPERTY(double topScaleInDuration MEMBER topScaleInDuration)
    Q_PROPERTY(double topFadeOutDuration MEMBER topFadeOutDuration)
    Q_PROPERTY(double cardRevealDelay MEMBER cardRevealDelay)
    Q_PROPERTY(double cardOvershootScale MEMBER cardOvershootScale)
    Q_PROPERTY(double cardScaleUpDuration MEMBER cardScaleUpDuration)
    Q_PROPERTY(double cardSettleDuration MEMBER cardSettleDuration)
    Q_PROPERTY(double idleFloatAmplitude MEMBER idleFloatAmplitude)
    Q_PROPERTY(double idleFloatFrequency MEMBER idleFloatFrequency)
    Q_PROPERTY(double floatingLoopFadeIn MEMBER floatingLoopFadeIn)
public:
    // The server's frames by which a card's tier is known.
    static constexpr int GOLD_BANNER_ASSET_ID = 1;
    static constexpr int SILVER_BANNER_ASSET_ID = 3;
    static constexpr int BRONZE_BANNER_ASSET_ID = 4;

    explicit PackOpeningAnimator(QQuickItem* parent = nullptr) : VisualElement(parent) {}
    ~PackOpeningAnimator() override;

    void Inject(IAudioService& audioService, const SoundCatalog& catalog, IRestLogger& log)
    {
        audio = &audioService;
        sounds = &catalog;
        logger = &log;
    }
    /// Sets the scene for a new reveal. One that still plays ends as cancelled.
    void Prepare(std::optional<int> bannerAssetId, bool duplicate);
    Task<> PlayAsync(CancellationToken token) override;
    /// To the next beat; after the last one, to the end.
    void SkipCurrentStep() override;
    void StopIdle() override;

    QColor TierColor() const { return tierColor; }
    QColor ResolveTierColor(std::optional<int> bannerAssetId, bool duplicate) const;
    /// When the last thing has moved.
    double ChoreographyEnd() const;

Q_SIGNALS:
    void tierColorChanged();

private:
    struct Emblem
    {
        double beat;
        VisualElement* top;
        VisualElement* black;
        VisualElement* vfx;
    };
    std::array<Emblem, 3> Emblems() const;
    Sequence BuildSequence();
    void InsertLogoBeat(Sequence& reveal, const Emblem& emblem);
    void InsertCardReveal(Sequence& reveal);
    static Tween PopIn(QQuickItem* target, double duration);
    void StartIdleFloat();
    /// The place in `checkpoints`, or their number when none lies ahead.
    std::size_t NextCheckpointIndex(double position) const;
    void SkipTo(std::size_t index);
    void ThrowIfSuperseded(int epoch, const CancellationToken& token) const;

    IAudioService* audio = nullptr;
    const SoundCatalog* sounds = nullptr;
    IRestLogger* logger = nullptr;

    QColor defaultBackgroundColor = Qt::white;
    QColor bronzeColor = QColor::fromRgbF(0.8f, 0.5f, 0.25f);
    QColor silverColor = QColor::fromRgbF(0.75f, 0.78f, 0.82f);
    QColor goldColor = QColor::fromRgbF(0.94f, 0.78f, 0.31f);
    double backgroundColorFadeDuration = 0.4;
    double blackCardBeat = 0.2;
    double nationalBeat = 1.4;
    double leagueBeat = 2.97;
    double clubBeat = 4.51;
    double cardBreakBeat = 5.71;
    double trackDuration = 9.9;
    double footerDelayAfterTrack = 1;
    double vfxLeadSeconds = 0.08;
    double blackCardScaleDuration = 0.15;
    double blackLogoScaleDuration = 0.17;
    double topScaleInDuration = 0.17;
    double topFadeOutDuration = 0.4;
    double cardRevealDelay = 0.1;
    double cardOvershootScale = 1.2;
    double cardScaleUpDuration = 0.13;
    double cardSettleDuration = 0.47;
    double idleFloatAmplitude = 6;
    double idleFloatFrequency = 1.2; // a second
    double floatingLoopFadeIn = 0.3;

    QColor tierColor = Qt::white;
    bool isDuplicate = false;
    int playEpoch = 0;
    std::vector<double> checkpoints;
    Sequence sequence = Sequence::None();
    Tween idleFloat;
    std::optional<CompletionSource<>> tailSkip; // Ends the wait after the sequence.
};
