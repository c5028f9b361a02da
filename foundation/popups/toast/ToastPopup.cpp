/*
 * Shows a toast and takes it away when its time is up. ShowToast dresses the view, shows it and
 * starts a timer in place of the one before; closing the popup stops the timer too.
 */
#include "foundation/popups/toast/ToastPopup.h"

#include "engine/frames/FrameLoop.h"
#include "foundation/screens/Transitions.h"

#include <algorithm>

double ToastPopupView::Apply(ToastType type, const QString& message, bool overPopup)
{
    isOverPopup = overPopup;
    messageText->SetText(message);
    const auto style = std::ranges::find(styles, int(type), &ToastTypeStyle::type);
    // A kind for which QML gave no style stays 2 seconds.
    if (style == styles.end())
        return 2;
    messageText->SetColor((*style)->color);
    icon = (*style)->icon;
    light = (*style)->light;
    Q_EMIT applied();
    return (*style)->defaultDuration;
}

void ToastPopupPresenter::OnCreated()
{
    if (View())
        View()->SetTransition(std::make_shared<TweenViewTransition>(std::nullopt, TransitionDirection::Forward));
}

void ToastPopupPresenter::ShowToast(const QString& message, ToastType type, std::optional<double> duration,
                                    bool overPopup)
{
    auto* view = GetView<ToastPopupView>();
    if (!view)
        return;
    const double usual = view->Apply(type, message, overPopup);
    Show();
    StopTimer();
    timer = std::make_unique<CancellationSource>();
    // A given duration wins over the kind's usual one: with 3.5 passed and a style of 2, the toast
    // stays 3.5 seconds.
    Forget(DismissAsync(duration.value_or(usual), timer->Token()));
}

Task<> ToastPopupPresenter::DismissAsync(double seconds, CancellationToken token)
{
    co_await FrameLoop::Current().Delay(seconds, token);
    // A cancelled timer must not get as far as Hide, or the end of an old toast would take away
    // the new one.
    token.ThrowIfCancelled();
    Hide();
}

void ToastPopupPresenter::OnClose()
{
    StopTimer();
    PresenterBase::OnClose();
}

void ToastPopupPresenter::StopTimer()
{
    if (const auto running = std::exchange(timer, nullptr))
        running->Cancel();
}
