#include "foundation/popups/loading/LoadingPopup.h"

#include <QQuickWindow>

void LoadingPopupView::Show(std::function<void()> onComplete)
{
    PopupViewBase::Show(std::move(onComplete));
    if (window())
        focusedBefore = window()->activeFocusItem();
    forceActiveFocus();
    spin.Kill();
    if (!spinner)
        return;
    spinner->setRotation(0);
    spin = Tween::Rotation(spinner, 360, 1).SetEase(QEasingCurve::Linear).SetLoops(0).SetUnscaled();
}

void LoadingPopupView::Hide(std::function<void()> onComplete)
{
    spin.Kill();
    if (focusedBefore)
        focusedBefore->forceActiveFocus();
    else
        setFocus(false);
    PopupViewBase::Hide(std::move(onComplete));
}

void LoadingPopupView::keyPressEvent(QKeyEvent* event)
{
    event->accept();
}
