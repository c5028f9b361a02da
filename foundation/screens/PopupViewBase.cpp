/*
 * Shows and hides a popup together with what darkens the screen behind it: a graphic faded in by a
 * tween, or a blurred picture that must be prepared first. As that takes time, showPending and the
 * number in showing tell a waiting show whether it is still wanted. A modal popup also takes the
 * keyboard from a field behind it and gives it back on hiding.
 */
#include "foundation/screens/PopupViewBase.h"

#include <QQuickWindow>

#include <utility>

void PopupViewBase::SetBlurCapture(IScreenBlurCapture* capture)
{
    if (blurBackdrop)
        blurBackdrop->SetCapture(capture);
}

void PopupViewBase::TakeKeyboard()
{
    QQuickItem* writing = window() ? window()->activeFocusItem() : nullptr;
    // With no field in use, or one inside this popup, there is nothing to interrupt.
    if (!writing || writing == window()->contentItem() || isAncestorOf(writing))
        return;
    interrupted = writing;
    writing->setFocus(false);
}

void PopupViewBase::GiveKeyboardBack()
{
    const QPointer<QQuickItem> field = std::exchange(interrupted, nullptr);
    if (!field || !field->isVisible() || !window())
        return;
    const QQuickItem* writing = window()->activeFocusItem();
    // The focus goes back only if it is nowhere or inside this popup. A field elsewhere that got
    // it meanwhile keeps it.
    if (!writing || writing == window()->contentItem() || isAncestorOf(writing))
        field->forceActiveFocus();
}

void PopupViewBase::Show(std::function<void()> onComplete)
{
    // Read once, before the fade sets the opacity to 0: a template value of 0.6 stays the target
    // on later shows. Without a backdrop it is 0, which also skips the fade below.
    if (backdropTargetAlpha < 0)
        backdropTargetAlpha = backdrop ? backdrop->opacity() : 0;
    if (IsModal())
        TakeKeyboard();
    if (backdropRequested && blurBackdrop)
        return Forget(ShowBlurredAsync(std::move(onComplete)));

    ViewBase::Show(std::move(onComplete));
    if (!backdropRequested || backdropTargetAlpha <= 0)
        return;
    backdropTween.Kill();
    backdrop->setOpacity(0);
    backdropTween =
        Tween::Opacity(backdrop, backdropTargetAlpha, backdropFadeDuration).SetEase(QEasingCurve::Linear).SetLink(this);
}

Task<> PopupViewBase::ShowBlurredAsync(std::function<void()> onComplete)
{
    const QPointer<PopupViewBase> self = this;
    // If the popup is shown, hidden and shown again during the wait, the first show holds 1 while
    // the member is 2, so it gives up.
    const int number = ++showing;
    showPending = true;
    SetActive(true);
    SetVisible(false); // The picture must show only what lies behind.
    co_await blurBackdrop->PrepareAsync(CancellationToken::Of(this), blurRequested);
    const auto isWanted = [self, number] { return self && self->showPending && self->showing == number; };
    if (!isWanted())
        co_return;
    if (blurRequested)
    {
        blurBackdrop->PlayIn();
        ViewBase::Show(std::move(onComplete));
        co_return;
    }
    // Without blur the backdrop plays in only once the view has finished showing. A hide may have
    // come by then, so the question is asked again.
    ViewBase::Show([self, isWanted, onComplete = std::move(onComplete)] {
        if (isWanted())
            self->blurBackdrop->PlayIn();
        if (self && onComplete)
            onComplete();
    });
}

void PopupViewBase::Hide(std::function<void()> onComplete)
{
    // Makes a blurred show that still waits for its picture give up.
    showPending = false;
    backdropTween.Kill();
    if (IsModal())
        GiveKeyboardBack();
    if (!backdropRequested || !blurBackdrop)
        return ViewBase::Hide(std::move(onComplete));
    blurBackdrop->PlayOut();
    // The picture is still playing out while the view hides, so it is released only afterwards.
    ViewBase::Hide([self = QPointer<PopupViewBase>(this), onComplete = std::move(onComplete)] {
        if (self)
            self->blurBackdrop->Release();
        if (onComplete)
            onComplete();
    });
}
