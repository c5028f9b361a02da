/*
 * Drives the back and front ribbons from one playhead and one intensity, so that the two layers
 * stay in step, and lets sparkles follow the ribbons' heads. Insert tweens both values, plays and
 * stops the sparkles, and lifts the card and sets it down again.
 */
#include "ui/packs/walkout/beats/RibbonBeat.h"

using namespace WalkoutBeat;

// In the order of the children, which pairs each with the ribbon of the same index; children of
// another type are skipped.
std::vector<WalkoutParticles*> RibbonBeat::Sparkles() const
{
    std::vector<WalkoutParticles*> all;
    for (QQuickItem* child : headSparkles->childItems())
        if (auto* sparkles = qobject_cast<WalkoutParticles*>(child))
            all.push_back(sparkles);
    return all;
}

void RibbonBeat::ResetState()
{
    SetPlayhead(0);
    SetIntensity(0);
    for (WalkoutParticles* sparkles : Sparkles())
        sparkles->Clear();
}

void RibbonBeat::SetPlayhead(double seconds)
{
    backRibbons->SetPlayhead(seconds);
    frontRibbons->SetPlayhead(seconds);
    const std::vector<WalkoutParticles*> sparkles = Sparkles();
    // The shorter of the two counts bounds the loop, so spare sparkles or ribbons are left alone.
    for (int i = 0; i < std::min(int(sparkles.size()), frontRibbons->RibbonCount()); ++i)
    {
        const QPointF head = frontRibbons->HeadPosition(i);
        // Heads are reckoned with up as positive, so y is negated for the particles.
        sparkles[std::size_t(i)]->SetOrigin({head.x(), -head.y()});
        sparkles[std::size_t(i)]->SetRate(sparkleRate * frontRibbons->RibbonVisibility(i));
    }
}

void RibbonBeat::SetIntensity(double value)
{
    backRibbons->SetIntensity(value);
    frontRibbons->SetIntensity(value);
}

void RibbonBeat::Insert(const WalkoutTimeline& timeline)
{
    const QPointF high(0, -floatHeight);
    timeline.Float(
        startAt, duration, 0, duration, [this](double seconds) { SetPlayhead(seconds); }, linear);
    timeline.Float(
        startAt, 0.12, 0, 1, [this](double value) { SetIntensity(value); }, linear);
    timeline.Effect(startAt + 0.05, [this] {
        for (WalkoutParticles* sparkles : Sparkles())
            sparkles->Play();
    });
    timeline.Move(floatStart, floatPeak - floatStart, cardRoot, {}, high, inOutSine);
    timeline.Move(floatPeak, floatEnd - floatPeak, cardRoot, high, {}, inOutSine);
    timeline.Call(startAt + duration, [this] {
        for (WalkoutParticles* sparkles : Sparkles())
            sparkles->Stop();
    });
}
