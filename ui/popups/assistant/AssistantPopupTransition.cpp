/*
 * Moves the popup in, out and from one hint to the next, with a new tween sequence for each. Every
 * motion begins with Stop, which kills the running sequence, returns to the rest pose and delivers
 * what is still owed: new words, or the callback for having opened. These wait in two pending
 * functions that are emptied as they are called, so neither is delivered twice. The rest pose is
 * read once, from the elements as they are at construction.
 */
#include "ui/popups/assistant/AssistantPopupTransition.h"

#include "ui/popups/assistant/AssistantPopup.h"

/// What one change of the hint knows: each of its steps happens once, whichever comes first.
struct AssistantPopupTransition::Change
{
    // Both heights stay 0 until Swap has measured them.
    double fromHeight = 0;
    double toHeight = 0;
    bool swapped = false;
    bool resized = false;
};

// Has to be made while the elements are at rest, since RestoreRest goes back to the values read
// here.
AssistantPopupTransition::AssistantPopupTransition(AssistantPopupView& view)
    : view(view),
      characterAlpha(view.characterImage->opacity()),
      textAlpha(view.hintText->opacity()),
      bubbleAlpha(view.bubble->opacity()),
      bubbleScale(view.bubble->scale())
{
}

// Positive values are below his place and negative ones above it, which the nudge makes use of.
Tween AssistantPopupTransition::Slide(double from, double to, double seconds)
{
    return Tween::Float(from, to, seconds, [this](const double& drop) { view.SetCharacterDrop(drop); });
}

void AssistantPopupTransition::SetHiddenPose()
{
    view.SetCharacterDrop(view.Motion().characterSlideIn);
    view.characterImage->setOpacity(0);
    view.bubble->setOpacity(0);
    view.hintText->setOpacity(0);
    // Relative to the bubble's own scale: a factor of 0.5 and a rest of 0.8 give 0.4.
    view.bubble->setScale(view.Motion().bubbleScaleFrom * bubbleScale);
}

void AssistantPopupTransition::RestoreRest()
{
    view.SetCharacterDrop(0);
    view.characterImage->setOpacity(characterAlpha);
    view.bubble->setOpacity(bubbleAlpha);
    view.bubble->setScale(bubbleScale);
    view.hintText->setOpacity(textAlpha);
    view.SetBubbleHeight({});
}

void AssistantPopupTransition::ApplyPending()
{
    // Emptied before the call, not after it, so that a change started from within the call would
    // keep its own words.
    if (const auto apply = std::exchange(pendingContent, {}))
        apply();
}

void AssistantPopupTransition::Stop()
{
    // The sequence goes first, or its tweens could write over the rest pose.
    sequence.Kill();
    RestoreRest();
    ApplyPending();
    // An opening that is cut short still counts as opened, so whoever waits for it hears of it.
    // This comes last, when pose and words are final, since the callback may start the next
    // motion.
    if (const auto opened = std::exchange(pendingOpenComplete, {}))
        opened();
}

void AssistantPopupTransition::Prepare(ViewBase& screen)
{
    Stop();
    // The screen itself stays opaque; its parts are hidden one by one, because PlayIn fades each
    // of them in at its own time.
    screen.setOpacity(1);
    SetHiddenPose();
}

void AssistantPopupTransition::PlayIn(ViewBase& screen, std::function<void()> onComplete)
{
    Stop();
    screen.setOpacity(1);
    screen.SetInteractable(true);
    SetHiddenPose();
    // Stored only after Stop, which would otherwise call it at once.
    pendingOpenComplete = std::move(onComplete);

    const AssistantPopupMotion& motion = view.Motion();
    sequence = Sequence();
    // The inserted tweens have start times of their own, so the bubble can set out while the
    // character is still sliding in.
    sequence.Append(Slide(motion.characterSlideIn, 0, motion.characterInDuration).SetEase(QEasingCurve::OutCubic))
        .Join(Tween::Opacity(view.characterImage, characterAlpha, motion.characterInDuration)
                  .SetEase(QEasingCurve::OutCubic))
        .Insert(motion.bubbleInDelay,
                Tween::Opacity(view.bubble, bubbleAlpha, motion.bubbleInDuration).SetEase(QEasingCurve::OutQuad))
        .Insert(motion.bubbleInDelay, Tween::Scale(view.bubble, bubbleScale, motion.bubbleInDuration)
                                          .SetEase(Ease::OutBack(motion.bubbleOvershoot)))
        .Insert(motion.textInDelay,
                Tween::Opacity(view.hintText, textAlpha, motion.textInDuration).SetEase(QEasingCurve::OutQuad));
    sequence.SetLink(view.characterImage).OnComplete([this] {
        if (const auto opened = std::exchange(pendingOpenComplete, {}))
            opened();
    });
}

void AssistantPopupTransition::PlayOut(ViewBase& screen, std::function<void()> onComplete)
{
    pendingOpenComplete = {}; // It closes before it was ever open.
    // With the callback gone, Stop says nothing of an opening. It still jumps to the rest pose, so
    // the way out starts there even when the way in was cut short.
    Stop();
    screen.SetInteractable(false);

    const AssistantPopupMotion& motion = view.Motion();
    sequence = Sequence();
    sequence.Append(Tween::Opacity(view.hintText, 0, motion.bubbleOutDuration).SetEase(QEasingCurve::InQuad))
        .Join(Tween::Opacity(view.bubble, 0, motion.bubbleOutDuration).SetEase(QEasingCurve::InQuad))
        .Join(Tween::Scale(view.bubble, motion.bubbleScaleTo * bubbleScale, motion.bubbleOutDuration)
                  .SetEase(QEasingCurve::InQuad))
        .Insert(motion.characterOutDelay,
                Slide(0, motion.characterSlideOut, motion.characterOutDuration).SetEase(QEasingCurve::InCubic))
        .Insert(motion.characterOutDelay,
                Tween::Opacity(view.characterImage, 0, motion.characterOutDuration).SetEase(QEasingCurve::InCubic));
    sequence.SetLink(view.characterImage).OnComplete([this, onComplete = std::move(onComplete)] {
        // Everything has faded by now; back at rest, the parts are ready to be shown without a
        // motion. The callback is not checked, so it must not be empty.
        RestoreRest();
        onComplete();
    });
}

void AssistantPopupTransition::PlayHintChange(std::function<void()> applyContent)
{
    // Words left over from an earlier change are applied here, before the new ones take their
    // place in pendingContent.
    Stop();
    pendingContent = std::move(applyContent);

    const AssistantPopupMotion& motion = view.Motion();
    // Shared, because the callbacks of the sequence need it long after this method has returned.
    const auto change = std::make_shared<Change>();
    const auto endResize = [this, change] { EndResize(*change); };
    sequence = Sequence();
    // With 0.1 seconds for the fading text, 0.3 for the resize and 0.2 for the nudge, the words
    // change at 0.1, the character is highest at 0.2 and back at 0.3, and the new text fades in
    // from 0.4.
    sequence.Append(Tween::Opacity(view.hintText, 0, motion.changeTextOutDuration).SetEase(QEasingCurve::InQuad))
        .AppendCallback([this, change] { Swap(*change); })
        .Append(Tween::Float(0, 1, motion.changeResizeDuration, [this, change](const double& part) {
                    // Called here as well, in case this runs before the callback: without measured
                    // heights the bubble would be set to 0.
                    Swap(*change);
                    // On the way from 80 to 120, a quarter gives 90.
                    view.SetBubbleHeight(change->fromHeight + (change->toHeight - change->fromHeight) * part);
                }).SetEase(QEasingCurve::OutCubic));
    if (motion.nudgeEnabled)
    {
        const double half = motion.nudgeDuration / 2;
        sequence.Insert(motion.changeTextOutDuration, Slide(0, -motion.nudgeLift, half).SetEase(QEasingCurve::OutSine))
            .Insert(motion.changeTextOutDuration + half,
                    Slide(-motion.nudgeLift, 0, half).SetEase(QEasingCurve::InOutSine));
    }
    // The same step is handed over as a callback, for each update and for the end; the flags in
    // Change let it take effect once.
    sequence.AppendCallback(endResize).Append(Tween::Opacity(view.hintText, textAlpha, motion.changeTextInDuration)
                                                  .SetEase(QEasingCurve::OutQuad)
                                                  .OnUpdate(endResize));
    sequence.SetLink(view.characterImage).OnComplete(endResize);
}

void AssistantPopupTransition::Swap(Change& change)
{
    if (std::exchange(change.swapped, true))
        return;
    // The bubble must be following its text at this point, which the Stop in PlayHintChange has
    // seen to. Only then does the second reading give the height of the new words.
    change.fromHeight = view.bubble->height();
    ApplyPending();
    change.toHeight = view.bubble->height(); // as the new words want it
    // Holds the old height until the resize takes over, so the bubble does not jump.
    view.SetBubbleHeight(change.fromHeight);
}

void AssistantPopupTransition::EndResize(Change& change)
{
    // The words must have changed before the bubble is let go, even if no earlier step has run.
    Swap(change);
    if (!std::exchange(change.resized, true))
        view.SetBubbleHeight({});
}
