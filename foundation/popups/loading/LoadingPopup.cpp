#include "foundation/popups/loading/LoadingPopup.h"

#include <QQuickWindow>

void LoadingPopupView::Show(std::function<void()> onComplete)
{
    PopupViewBase::Show(std::move(onComplete));
    // At the window's door, so that a field that takes the focus meanwhile gets no key either.
    if (window())
        window()->installEventFilter(this);
    spin.Kill();
    if (!spinner)
        return;
    spinner->setRotation(0);
    spin = Tween::Rotation(spinner, 360, 1).SetEase(QEasingCurve::Linear).SetLoops(0).SetUnscaled();
}

void LoadingPopupView::Hide(std::function<void()> onComplete)
{
    spin.Kill();
    if (window())
        window()->removeEventFilter(this);
    PopupViewBase::Hide(std::move(onComplete));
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
