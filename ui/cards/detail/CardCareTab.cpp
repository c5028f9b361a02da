/*
 * Sends one care request through the given function, settles the advert's debt by the reply, and
 * on success tells the popup and refreshes a paid turn.
 */
#include "ui/cards/detail/CardCareTab.h"

Task<CardCareTab::Answer> CardCareTab::CareAsync(Showing began, ConditionRecoverSource source, Asking ask, QString what,
                                                 PaymentTurn turn)
{
    LoadingHandle overlay;
    // Someone who has already left gets no overlay, but the request still goes out.
    if (!began.Active.IsCancelled())
        overlay = co_await loading.ShowAsync();
    const Result<PlayerConditionState> reply = co_await ask();
    const bool isForAdvert = source == ConditionRecoverSource::Ad;
    const bool wasDoneBefore = isForAdvert && advert.Settle(reply.Error());
    if (reply.IsSuccess())
    {
        began.Tell(&Popup::OnConditionChangedAsync);
        if (!isForAdvert)
            co_await turn.RefreshAsync();
    }
    else
        logger.Warn(tag + ' ' + what + " failed: " + reply.Error().Key);
    co_return Answer{reply, wasDoneBefore};
}
