#pragma once

#include "engine/motion/Tween.h"
#include "ui/luckybox/LuckyBoxOpenPageView.h"
#include "ui/luckybox/animation/BoxLights.h"
#include "ui/luckybox/animation/ILuckyBoxOpenAnimator.h"
#include "ui/luckybox/animation/LuckyBoxSettings.h"
#include "ui/luckybox/animation/LuckyBoxSparks.h"
#include "ui/luckybox/animation/StretchFromFeet.h"

/// Moves the chest and all light around it. No effect sets the chest's place or size: each has a channel of its own,
/// and `ApplyChest` adds them up. So taps, the entrance and the opening may overlap as they like.
class LuckyBoxOpenAnimator : public VisualElement, public ILuckyBoxOpenAnimator
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(LuckyBoxOpenPageView, view)
    ELEMENT(QQuickItem, stage) // Places are counted in its units.
    ELEMENT(TierHall, background)
    ELEMENT(ImageElement, fans)
    ELEMENT(QQuickItem, chestRoot)
    ELEMENT(ImageElement, chestImage)
    ELEMENT(SweepLight, chestShine)
    ELEMENT(QQuickItem, ground) // the chest's shadow on the drum
    ELEMENT(QQuickItem, glow)
    ELEMENT(QQuickItem, podiumGlow)
    ELEMENT(QQuickItem, starSlots) // each with its glow as its first child
    ELEMENT(QQuickItem, flyStar)
    ELEMENT(QQuickItem, ripple)
    ELEMENT(QQuickItem, rippleRings)
    ELEMENT(QQuickItem, rippleDot)
    ELEMENT(QQuickItem, flash)
    ELEMENT(QQuickItem, screenFlash)
    ELEMENT(QQuickItem, wave)    // runs out from a chest that has grown or burst
    ELEMENT(QQuickItem, lipWave) // and around the drum's lip when it lands
    ELEMENT(LuckyBoxSparks, sparks)
    ELEMENT(QQuickItem, readyLine)
    ELEMENT(QQuickItem, counter)
    ELEMENT(QQuickItem, counterPrevious)
    ELEMENT(QQuickItem, hud)
    // Of the opening.
    ELEMENT(QQuickItem, leak)
    ELEMENT(QQuickItem, latchGlints)
    ELEMENT(QQuickItem, raysBack)
    ELEMENT(QQuickItem, raysFront)
    ELEMENT(ImageElement, whiteout)
    ELEMENT(VisualElement, rewardCard)
    ELEMENT(SweepLight, cardShine)
    ELEMENT(ButtonElement, continueButton)
    // Sparks that must be seen beside so large a chest.
    Q_PROPERTY(int landCount MEMBER landCount)
    Q_PROPERTY(double landSpeed MEMBER landSpeed)
    Q_PROPERTY(int fizzleCount MEMBER fizzleCount)
    Q_PROPERTY(double fizzleSpeed MEMBER fizzleSpeed)
    Q_PROPERTY(QColor fizzleColor MEMBER fizzleColor)
public:
    static constexpr double AMBIENT_LOOP = 900;

    explicit LuckyBoxOpenAnimator(QQuickItem* parent = nullptr) : VisualElement(parent) {}
    ~LuckyBoxOpenAnimator() override;

    bool IsTapLocked() const override { return isTapLocked; }
    bool IsEntering() const override { return isEntering; }
    void Prepare(int level, int totalTaps) override;
    void PlayEntrance() override;
    void CompleteEntrance() override;
    void PlayTap(int tapIndex, int levelBefore, int levelAfter, QPointF tapPoint) override;
    void CompleteTaps() override;
    void PulsePrompt() override;
    void PlayOpening(int level, QPointF tapPoint) override;
    void ReleaseOpening() override;
    void CancelOpening(int level) override;
    void ShowRevealed(int level) override;
    void Stop() override { KillAll(); }

    /// Whether all pictures have been drawn.
    bool IsDrawn() const { return isDrawn; }

protected:
    void OnCreated() override;

private:
    using Apply = std::function<void(double seconds)>;
    struct TapChannels
    {
        double squash = 0;
        double squashWeight = 0;
        double shake = 0;
        double pop = 1;
        double pulse = 0;
    };

    // All channels of one thing, put together.
    void ApplyChest();
    void ApplyGlow();
    void ApplyTier();
    void ApplyBackgroundIn(double k);
    void ApplyHudIn(double k);
    void ApplyCounterRoll(double t);
    void ApplyRing(int ring, double k);
    void ApplyFlash(double k);
    void ApplyFly(QPointF from, QPointF to, double k);
    void ApplyWave(QQuickItem* ring, double from, double k);
    void ApplyGlowBuild(double k);
    void ApplyCard(double t);

    int StarCount(int level) const { return std::clamp(level, 0, int(starSlots->childItems().size())); }
    QQuickItem* Star(int index) const { return starSlots->childItems().at(index); }
    void ShowStar(int index, bool shown);
    void PutStar(int index, QPointF place) const;
    QPointF ChestCenter() const { return chestBase + settings.chestCenterOffset; }
    QPointF ChestCenterInScene() const { return stage->mapToScene(ChestCenter()); }
    QPointF GapOf(int tier) const;
    void SetChestSprite(int level);
    void LightFans();
    bool IsHallDrawn() const { return background->Has(settings.tierFilters[std::size_t(tierTo)]); }
    QString ChestFile(int level) const;
    QImage ChestPicture(const QString& file);
    QSize ChestPixels() const;
    Task<> DrawAheadAsync();

    void ResetEntrance();
    void ResetOpeningVisuals(int level);
    void ColorRays(int level);
    void StartAmbient();
    void OnAmbient(double t);
    Sequence NewSequence();
    Tween Track(double duration, Apply apply);
    void InsertRipple(Sequence& sequence, QPointF tapPoint);
    void InsertUpgrade(Sequence& sequence, int tapIndex, int levelBefore, int levelAfter);
    void InsertNoUpgrade(Sequence& sequence);
    void InsertLatch(Sequence& sequence, int glint);
    void InsertWhiteout(Sequence& sequence);
    void InsertReveal(Sequence& sequence);

    void Land();
    void Sparkle(int slot);
    void Unlock();
    void Hold();
    void Burst();
    void ShowCard();
    void Settle();
    void ShowContinue();
    void OnOpeningKilled();
    void EndShow();
    void StopPrompt();
    void KillOpening();
    void KillAll();

    const LuckyBoxSettings settings;
    const LuckyBoxCurves curves;
    int landCount = 18;
    double landSpeed = 458;
    int fizzleCount = 10;
    double fizzleSpeed = 397;
    QColor fizzleColor = QColor::fromRgbF(1, 1, 1, 0.45F);

    bool isTapLocked = false;
    bool isEntering = false;
    Tween ambient;
    Sequence entrance = Sequence::None();
    std::vector<Sequence> tapSequences;
    Sequence opening = Sequence::None();
    Tween continueTween;
    Tween promptPulse;
    std::unique_ptr<StretchFromFeet> stretch;
    QPointF chestBase; // where its feet stand
    double ambientTime = 0;
    std::map<QString, QImage> chestPictures;
    std::array<QImage, LuckyBoxSettings::tiers> fanPictures; // with the light of each chest on their edges
    bool isDrawing = false;
    bool isDrawn = false;
    int starsShown = 0; // by `Prepare`

    std::vector<TapChannels> taps;
    double entranceDrop = 0;
    double entranceSquash = 0;
    double entranceShake = 0;
    double entranceGlow = 0;
    double openSquash = 0;
    double openShake = 0;
    double openPulse = 0;
    double swell = 0;
    bool trembling = false;
    double openingGlow = 0;
    int tierFrom = 0;
    int tierTo = 0;
    double tierBlend = 1;
    int openingTier = 0;
    bool isOpening = false;
    bool released = false;
    bool holding = false;
    bool settled = false;
    bool hasFailed = false; // The show has broken off before the server answered.
    bool skippingEntrance = false;
};
