#pragma once

#include "engine/motion/Tween.h"
#include "foundation/screens/ViewBase.h"

class AssistantPopupView;

/// How the coach moves: seconds and units. A template may set its own.
class AssistantPopupMotion : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(double characterSlideIn MEMBER characterSlideIn)
    Q_PROPERTY(double characterInDuration MEMBER characterInDuration)
    Q_PROPERTY(double bubbleInDelay MEMBER bubbleInDelay)
    Q_PROPERTY(double bubbleInDuration MEMBER bubbleInDuration)
    Q_PROPERTY(double bubbleScaleFrom MEMBER bubbleScaleFrom)
    Q_PROPERTY(double bubbleOvershoot MEMBER bubbleOvershoot)
    Q_PROPERTY(double textInDelay MEMBER textInDelay)
    Q_PROPERTY(double textInDuration MEMBER textInDuration)
    Q_PROPERTY(double bubbleOutDuration MEMBER bubbleOutDuration)
    Q_PROPERTY(double bubbleScaleTo MEMBER bubbleScaleTo)
    Q_PROPERTY(double characterOutDelay MEMBER characterOutDelay)
    Q_PROPERTY(double characterOutDuration MEMBER characterOutDuration)
    Q_PROPERTY(double characterSlideOut MEMBER characterSlideOut)
    Q_PROPERTY(double changeTextOutDuration MEMBER changeTextOutDuration)
    Q_PROPERTY(double changeResizeDuration MEMBER changeResizeDuration)
    Q_PROPERTY(double changeTextInDuration MEMBER changeTextInDuration)
    Q_PROPERTY(bool nudgeEnabled MEMBER nudgeEnabled)
    Q_PROPERTY(double nudgeLift MEMBER nudgeLift)
    Q_PROPERTY(double nudgeDuration MEMBER nudgeDuration)
public:
    double characterSlideIn = 160; // from below his place
    double characterInDuration = 0.3;
    double bubbleInDelay = 0.12;
    double bubbleInDuration = 0.22;
    double bubbleScaleFrom = 0.85;
    double bubbleOvershoot = 1.2;
    double textInDelay = 0.28;
    double textInDuration = 0.15;
    double bubbleOutDuration = 0.12;
    double bubbleScaleTo = 0.9;
    double characterOutDelay = 0.05;
    double characterOutDuration = 0.2;
    double characterSlideOut = 160;
    double changeTextOutDuration = 0.1;
    double changeResizeDuration = 0.18;
    double changeTextInDuration = 0.12;
    bool nudgeEnabled = true; // he hops when he says something else
    double nudgeLift = 16;
    double nudgeDuration = 0.2;
};

/// The coach slides up, his bubble pops in, his words follow. Whatever is stopped leaves the newest hint in its final
/// look.
class AssistantPopupTransition : public IViewTransition
{
public:
    explicit AssistantPopupTransition(AssistantPopupView& view);
    ~AssistantPopupTransition() override { sequence.Kill(); }

    void Prepare(ViewBase& screen) override;
    void PlayIn(ViewBase& screen, std::function<void()> onComplete) override;
    void PlayOut(ViewBase& screen, std::function<void()> onComplete) override;
    /// The old words fade, `applyContent` puts in the new, and the bubble grows or shrinks to them.
    void PlayHintChange(std::function<void()> applyContent);
    /// A hint that was not yet put in is on its way.
    bool IsChanging() const { return bool(pendingContent); }
    void Stop();

private:
    struct Change;
    void SetHiddenPose();
    void RestoreRest();
    void ApplyPending();
    void Swap(Change& change);
    void EndResize(Change& change);
    Tween Slide(double from, double to, double seconds);

    AssistantPopupView& view;
    // As the template draws it.
    const double characterAlpha;
    const double textAlpha;
    const double bubbleAlpha;
    const double bubbleScale;
    Sequence sequence = Sequence::None();
    std::function<void()> pendingOpenComplete;
    std::function<void()> pendingContent;
};
