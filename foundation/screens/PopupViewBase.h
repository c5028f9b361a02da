#pragma once

#include "foundation/blur/BlurredBackdrop.h"
#include "foundation/screens/ViewBase.h"

/// A popup's view also darkens what lies behind it: by a plain graphic that fades in, or by the blurred screen. With or
/// without that, nothing behind it gets taps or letters while it is there.
class PopupViewBase : public ViewBase
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QQuickItem* backdrop MEMBER backdrop)
    Q_PROPERTY(BlurredBackdrop* blurBackdrop MEMBER blurBackdrop)
    Q_PROPERTY(double backdropFadeDuration MEMBER backdropFadeDuration)
public:
    explicit PopupViewBase(QQuickItem* parent = nullptr) : ViewBase(parent) { setAcceptedMouseButtons(Qt::AllButtons); }

    void SetBlurRequested(bool value) { blurRequested = value; }
    void SetBackdropRequested(bool value) { backdropRequested = value; }
    void SetBlurCapture(IScreenBlurCapture* capture);

    void Show(std::function<void()> onComplete = {}) override;
    void Hide(std::function<void()> onComplete = {}) override;

protected:
    /// False for one that only says something while the player goes on.
    virtual bool IsModal() const { return true; }
    /// While it is there, a field behind it gets no letters.
    virtual void TakeKeyboard();
    virtual void GiveKeyboardBack();
    void mousePressEvent(QMouseEvent* event) override { event->setAccepted(IsModal()); }
    void wheelEvent(QWheelEvent* event) override { event->setAccepted(IsModal()); }

private:
    Task<> ShowBlurredAsync(std::function<void()> onComplete);

    QPointer<QQuickItem> backdrop;
    BlurredBackdrop* blurBackdrop = nullptr;
    double backdropFadeDuration = 0.35;
    double backdropTargetAlpha = -1; // as drawn in the template; read on the first show
    int showing = 0;                 // Only the newest show may still come.
    bool showPending = false;
    bool blurRequested = true;
    bool backdropRequested = true;
    Tween backdropTween;
    QPointer<QQuickItem> interrupted; // the field that had the keyboard
};
