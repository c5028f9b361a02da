#pragma once

#include "foundation/popups/loading/ILoadingService.h"
#include "server/payments/PaidCalls.h"
#include "services/cards/PlayerCondition.h"
#include "ui/cards/detail/CardAdvert.h"
#include "ui/cards/detail/PlayerCardDetailTab.h"

/// A tab in which something is done for a man's condition, for a price or for an advert.
class CardCareTab : public PlayerCardDetailTabPresenterBase
{
protected:
    struct Answer
    {
        Result<PlayerConditionState> Reply;
        bool WasDoneBefore; // for a film whose favour nobody had heard of
    };
    using Asking = std::function<Task<Result<PlayerConditionState>>()>;

    /// `tag` stands before what is logged: "[ContractTab]".
    CardCareTab(PresenterBase& popup, VisualElement& panel, ILoadingService& loading, IRestLogger& logger,
                RewardedAdWatcher& adverts, const AdUnitType& unit, const QString& tag)
        : PlayerCardDetailTabPresenterBase(popup, panel),
          advert(adverts, logger, unit, tag),
          loading(loading),
          logger(logger),
          tag(tag)
    {
    }
    /// Carries through what was begun, whoever still looks: the server is asked, and who opened the popup is told.
    /// `what` names it in the log.
    Task<Answer> CareAsync(Showing began, ConditionRecoverSource source, Asking ask, QString what, PaymentTurn turn);

    CardAdvert advert;

private:
    ILoadingService& loading;
    IRestLogger& logger;
    QString tag;
};
