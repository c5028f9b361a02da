#include "foundation/popups/loading/LoadingPopup.h"

#include <QQuickWindow>

void LoadingPopupView::Show(std::function<void()> onComplete)
{
    PopupViewBase::Show(std::move(onComplete));
    spin.Kill();
    if (!spinner)
        return;
    spinner->setRotation(0);
    spin = Tween::Rotation(spinner, 360, 1).SetEase(QEasingCurve::Linear).SetLoops(0).SetUnscaled();
}

void LoadingPopupView::Hide(std::function<void()> onComplete)
{
    spin.Kill();
    PopupViewBase::Hide(std::move(onComplete));
}

void LoadingPopupView::TakeKeyboard()
{
    // At the window's door: a field that takes the focus meanwhile gets no key either, and the phone's keyboard stays.
    if (window())
        window()->installEventFilter(this);
}

void LoadingPopupView::GiveKeyboardBack()
{
    if (window())
        window()->removeEventFilter(this);
}

bool LoadingPopupView::eventFilter(QObject* watched, QEvent* event)
{
    switch (event->type())
    {
    case QEvent::KeyPress:
    case QEvent::KeyRelease:
    case QEvent::ShortcutOverride:
        return true;
    default:
        return PopupViewBase::eventFilter(watched, event);
    }
}
