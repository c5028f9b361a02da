/*
 * Holds the colours, sizes and times that the lucky box's animation reads, with their defaults.
 * Times of the opening's steps count from the start of its sequence, and several lengths are
 * differences between two of them. Moving one time can therefore stretch, shorten or reorder
 * neighbouring steps. TierOf turns a level into the index for the arrays with one entry per tier.
 */
#pragma once

#include "ui/luckybox/animation/LuckyBoxCurves.h"
#include "ui/luckybox/animation/TierHall.h"

#include <QColor>
#include <QPointF>

#include <array>

/// When and how far everything moves around a lucky box: seconds, and units of its stage, where y grows downwards.
struct LuckyBoxSettings
{
    // One for each chest, from wood to gold.
    static constexpr int tiers = 5;
    const std::array<QColor, tiers> tierColors{
        QColor::fromRgbF(0.812F, 0.847F, 0.902F), QColor::fromRgbF(0.373F, 0.824F, 0.478F),
        QColor::fromRgbF(0.298F, 0.49F, 1), QColor::fromRgbF(0.69F, 0.42F, 1), QColor::fromRgbF(1, 0.788F, 0.29F)};
    // Hue, saturation and brightness. The last entry equals a default TierFilter, for which
    // TierHall::Filtered leaves the colours as they are.
    const std::array<TierFilter, tiers> tierFilters{
        TierFilter{0, 0.12, 1.08}, {82, 1.1, 1}, {182, 1.25, 1.05}, {228, 1.2, 1.05}, {0, 1, 1}};
    /// Where the lid ends, from the top of the chest's picture.
    const std::array<double, tiers> gapFractions{0.40, 0.41, 0.39, 0.43, 0.42};
    // Must stay below tierColors, since members are initialised in the order of their declaration.
    const QColor goldColor = tierColors[4];
    double tierFadeDuration = 0.45;

    // Negative is up, so the centre lies above the feet.
    QPointF chestCenterOffset{0, -499.2}; // from its feet
    double bobAmplitude = 12;
    double glintPeriod = 2.5;
    double glintPhase = 0.6;
    double glintDuration = 0.9;
    double glintIntensity = 0.55;

    double glowBase = 0.22;
    double glowPerTier = 0.07;
    double glowWave = 0.04;
    double glowWaveSpeed = 1.2;
    // Added at the tap and eased away over glowTapPulseDuration.
    double glowTapPulse = 0.35;
    double glowTapPulseDuration = 0.6;
    double glowOpening = 0.4;
    double glowReveal = 0.35;

    double starGlowAlpha = 0.55;
    QPointF flyStartOffset{0, -500};
    double flyArc = 336;
    double flyScaleFrom = 0.4;
    double flyScaleTo = 1.15;
    double landOvershoot = 0.15;
    // The widest layouts reach one spacing to each side, so their outer stars are 698 apart.
    double starSpacing = 349;
    double starTopY = 437;
    double starBottomY = 730;

    double rippleRadiusFrom = 40;
    double rippleRadiusGrow = 198;
    // One stroke for each of the two rings.
    std::array<double, 2> rippleStrokes{9, 6};
    double rippleRingDelay = 0.1;
    double rippleRingDuration = 0.45;
    double rippleRingAlpha = 0.9;
    double rippleDotAlpha = 0.85;
    double rippleDotDuration = 0.25;

    double squashAmount = 0.07;
    double noUpgradeWeight = 0.6;
    double shakeAmplitude = 15;
    double shakeFrequency = 22;
    double shakeDuration = 0.3;
    double counterRollDuration = 0.3;

    double flashIn = 0.06;
    double swapAt = 0.12; // behind the flash
    double flashHoldBefore = 0.03;
    double flashHoldAfter = 0.05;
    double flashOut = 0.32;
    double swapPop = 0.12;
    double flyStart = 0.2;
    double flyEnd = 0.62;
    double lockUpgrade = 0.7;
    double lockNoUpgrade = 0.45;
    double screenFlashStrength = 0.35;

    double smallFlashScale = 0.3;
    double smallFlashStrength = 0.35;
    double smallFlashIn = 0.05;
    double smallFlashOut = 0.3;

    int burstBase = 14;
    int burstPerTier = 8;
    double burstSpeed = 946;
    double burstLife = 1;
    double landLife = 0.7;
    double fizzleLife = 0.5;

    double backgroundZoom = 0.08;
    double backgroundDim = 0.3;
    double backgroundDuration = 0.45;
    double dropAt = 0.1;
    double landAt = 0.45;
    double dropHeight = 700;
    double dropFade = 0.12;
    double groundShrink = 0.55; // of the chest's shadow, as high as it falls from
    double groundFade = 0.75;
    double landShake = 8;
    double landGlow = 0.35;
    double starsAt = 0.55;
    double starStagger = 0.08;
    int starSparkleCount = 6;
    double hudInAt = 0.75;
    double hudInDuration = 0.35;
    double hudRise = 40;

    double promptPulseScale = 0.08;
    double promptPulsePeriod = 0.9;

    double swellScale = 0.08;
    double trembleBase = 3;
    double trembleGrow = 10.7;
    double trembleFrequencyX = 97;
    double trembleFrequencyY = 83;
    double raysSpin = 8; // degrees a second

    LuckyBoxSpring squashSpring{12, 190, 0.75F};
    LuckyBoxSpring swapSpring{9, 220, 0.7F};
    LuckyBoxSpring landSpring{10, 220, 0.7F};
    LuckyBoxSpring fillSpring{10, 220, 0.7F};
    LuckyBoxSpring cardSpring{8, 200, 0.8F};
    // How long a spring is followed. ShowRevealed takes the card's state at this time as its final
    // one, so cardSpring should have come to rest by then.
    double springDuration = 1.5;

    // The opening. It holds its breath where the whiteout would begin.
    double swellAt = 0;
    // The time for a full swell, which is cut short: the track ends at whiteoutAt, after 0.85 of
    // these 1.55 seconds.
    double swellDuration = 1.55;
    // One time for each latch glint, in the order of the items.
    std::array<double, 2> latchAt{0.4, 0.55};
    double glowAt = 0.75;
    // The opening pauses here until it is released. What starts earlier is seen before the hold.
    double whiteoutRampAt = 0.75;
    // Must be later than glowAt and whiteoutRampAt, because the differences are used as divisors.
    double whiteoutAt = 0.85;
    double whiteoutHoldEnd = 1.165;
    // Must be later than whiteoutHoldEnd for the same reason; the white takes 1.33 - 1.165 = 0.165
    // seconds to clear.
    double clearAt = 1.33;
    double whiteoutAlpha = 0.96;
    // Counted back from whiteoutAt: 0.85 - 0.1 = 0.75, just at the hold. A longer fade would begin
    // before it.
    double hudFade = 0.1;
    double latchIn = 0.06;
    // Counted from the start of the glint, so it must be greater than latchIn.
    double latchOut = 0.3;
    int latchCount = 12;
    double latchSpeed = 458;
    double latchLife = 0.6;
    double leakHeight = 182;
    double leakGrow = 212;
    double leakAlpha = 0.7;
    double leakAlphaGrow = 0.3;
    double raysBackIntensity = 0.9;
    double raysFrontIntensity = 0.75;
    double raysFrontWhite = 0.5;
    // With two latches, an opening sends out 2 * 12 + 60 + 30 = 114 sparks, which fits into the
    // 120 that LuckyBoxSparks has by default.
    int whiteoutCount = 60;
    double whiteoutSpeed = 1679;
    double whiteoutLife = 1.4;

    // The prize.
    double cardAt = 1.2;
    // The card's spring, begun at 1.2, is still running when the prize settles and when the button
    // appears.
    double settleAt = 1.75;
    double promptAt = 2.05;
    double rewardCardScale = 1.6;
    // A share of rewardCardScale, not a scale on the stage.
    double cardScaleFrom = 0.6;
    double raysRevealIntensity = 0.85;
    double sheenDuration = 0.9;
    double sheenIntensity = 0.45;
    int settleCount = 30;
    double settleSpeed = 793;
    double settleLife = 1.2;
    double continueRise = 40;
    double continueDuration = 0.5;

    // Levels count from 1 and tiers from 0: level 3 gives 2, while 0 gives 0 and 9 gives 4.
    int TierOf(int level) const { return level < 1 ? 0 : std::min(level, tiers) - 1; }
    /// Of a star among that many. Each new one finds the others moved together for it.
    QPointF StarPosition(int count, int index) const;
};
