/*
 * Lets the player open the feedback popup and counts down while he has to wait. Refresh is the
 * centre: it reads the service, draws the button and starts the clock, and the service's event,
 * the end of the clock and the closing of the popup all lead back to it. At most one countdown is
 * kept, since Refresh stops the old one first.
 */
#include "ui/mainmenu/play/FeedbackBadge.h"

#include "doors/Popups.h"
#include "foundation/popups/confirm/ConfirmPopup.h"
#include "services/currency/Currency.h"

void FeedbackBadge::Follow(Services value)
{
    // The struct holds references and cannot be assigned, so emplace builds it anew.
    services.emplace(value);
    links.Clear();
    links += button->Clicked.Subscribe([this] { Forget(HandleClickedAsync()); });
    links += services->feedback.StateChanged.Subscribe([this] { Refresh(); });
}

void FeedbackBadge::Refresh()
{
    StopCountdown();
    FeedbackService& feedback = services->feedback;
    SetActive(feedback.IsEnabled());
    if (!IsActive())
        return;
    const bool canSend = feedback.CanSend();
    button->SetInteractable(canSend);
    iconImage->SetSource(canSend ? activeIconSprite : disabledIconSprite);
    label->SetColor(canSend ? activeLabelColor : disabledLabelColor);
    const std::optional<qint64> next = feedback.NextAvailableAt();
    timerText->SetActive(next.has_value());
    if (next)
        StartCountdown(*next);
}

void FeedbackBadge::StartCountdown(qint64 atUtcMs)
{
    countdown = std::make_unique<CancellationSource>();
    Forget(CountdownAsync(atUtcMs, countdown->Token()));
}

void FeedbackBadge::StopCountdown()
{
    if (const auto running = std::exchange(countdown, nullptr))
        running->Cancel();
}

Task<> FeedbackBadge::CountdownAsync(qint64 atUtcMs, Until stopped)
{
    for (;;)
    {
        const qint64 left = atUtcMs - FrameLoop::Current().WallTimeMs();
        // Rounded up, so the text never shows zero while time is left: 1500 ms gives 2 seconds, 1
        // ms gives 1.
        const qint64 seconds = left > 0 ? (left + 999) / 1000 : 0;
        if (seconds < 1)
        {
            Refresh();
            co_return;
        }
        timerText->SetText(CountdownFormatter::Format(seconds));
        // Sleeps just until the number changes. With 1500 ms left and 2 shown it waits 1.5 - 1 =
        // 0.5 seconds, and from then on whole seconds.
        co_await FrameLoop::Current().Delay(double(left) / 1000 - double(seconds - 1), stopped, TimeKind::Real);
    }
}

Task<> FeedbackBadge::HandleClickedAsync()
{
    // The service may have changed its mind since the button was drawn.
    if (!services->feedback.CanSend())
    {
        Refresh();
        co_return;
    }
    const auto model = std::make_shared<FeedbackPopupDataModel>();
    co_await services->popups.ShowAsync(model);
    Refresh();
    if (model->AskForStoreRating)
        co_await AskForStoreRatingAsync();
}

Task<> FeedbackBadge::AskForStoreRatingAsync()
{
    StoreReviewLauncher& review = services->storeReview;
    if (!review.IsSupported())
    {
        services->logger.Info(
            QStringLiteral("[Feedback] This build's store has no review page; rating question skipped."));
        co_return;
    }
    co_await services->popups.ShowAsync(ConfirmPopupBuilder()
                                            .SetTitle(RATING_TITLE)
                                            .SetMessage(RATING_BODY)
                                            .AsYesNo(RATING_YES, [&review] { review.Open(); }, RATING_NO, {})
                                            .Build());
}
