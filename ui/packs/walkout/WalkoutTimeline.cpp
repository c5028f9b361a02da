/*
 * Puts callbacks and tweens on the shared sequence, with times that are relative to the shift of
 * this timeline. The motions for scale, turn and fade are built on Float, which like Move ends in
 * Insert. The items are captured as plain pointers, so they have to outlive the sequence.
 */
#include "ui/packs/walkout/WalkoutTimeline.h"

#include "engine/motion/Offset.h"

void WalkoutTimeline::Call(double at, Action callback) const
{
    Sequence(sequence).InsertCallback(Position(at), std::move(callback));
}

void WalkoutTimeline::Effect(double at, Action action) const
{
    // The gate is asked when the moment comes, not when the effect is inserted. In a skip to 5.0
    // an effect at 4.7 still runs and one at 4.6 is dropped.
    Call(at, [gate = gate, time = shift + at, action = std::move(action)] {
        if (gate->IsLive(time))
            action();
    });
}

void WalkoutTimeline::Insert(double at, const Tween& tween) const
{
    Sequence(sequence).Insert(Position(at), tween);
}

void WalkoutTimeline::Float(double at, double duration, double from, double to, Setter setter, Ease ease) const
{
    Insert(at, Tween::Float(from, to, duration, std::move(setter)).SetEase(std::move(ease)));
}

void WalkoutTimeline::Move(double at, double duration, QQuickItem* target, QPointF from, QPointF to, Ease ease) const
{
    Insert(at, Tween::Value<QPointF>(from, to, duration, [target](QPointF offset) {
                   ItemOffset::Put(target, offset);
               }).SetEase(std::move(ease)));
}

void WalkoutTimeline::Scale(double at, double duration, QQuickItem* target, double from, double to, Ease ease) const
{
    Float(
        at, duration, from, to, [target](double scale) { target->setScale(scale); }, std::move(ease));
}

void WalkoutTimeline::Turn(double at, double duration, QQuickItem* target, double from, double to, Ease ease) const
{
    Float(
        at, duration, from, to, [target](double degrees) { target->setRotation(degrees); }, std::move(ease));
}

// Unlike the overload for groups, this one also switches the graphic off when it arrives at 0 and
// on again when it rises.
void WalkoutTimeline::Fade(double at, double duration, VisualElement* graphic, double from, double to, Ease ease) const
{
    Float(
        at, duration, from, to, [graphic](double alpha) { SetAlpha(graphic, alpha); }, std::move(ease));
}

void WalkoutTimeline::Fade(double at, double duration, GroupElement* group, double from, double to, Ease ease) const
{
    Float(
        at, duration, from, to, [group](double alpha) { group->setOpacity(alpha); }, std::move(ease));
}

void WalkoutTimeline::SetAlpha(VisualElement* graphic, double alpha)
{
    graphic->setOpacity(alpha);
    // The small threshold counts a nearly transparent graphic as unseen.
    graphic->SetActive(alpha > 0.001);
}
