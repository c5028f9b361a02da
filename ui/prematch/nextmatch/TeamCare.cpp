/*
 * Carries out what the page offers for the team: paid fixes, line-up optimisation, and the card
 * detail popup with its follow-ups. A fix takes two taps, the first arming its row and the second
 * paying, and both go through the same check of funds. After a change the team is judged anew
 * through `judge`, except that a successful fix hands on the server's reply through Mended. The
 * page's `busy` keeps a fix, an optimisation or a card popup from starting while something else
 * runs.
 */
#include "ui/prematch/nextmatch/TeamCare.h"

#include "server/errors/IsAnswer.h"
#include "server/errors/KeyAndMessage.h"
#include "server/errors/ShowError.h"
#include "services/lineup/ClubLineup.h"

// What the server found wrong.

void TeamCare::HandleFixClicked(const IssueRowModel& row, const CancellationToken& closed)
{
    // A tap while something runs is dropped, not queued.
    if (busy || !row.HasFix)
        return;
    // An optimisation row needs no arming and runs on its first tap. For the others, tapping a
    // second row while the first is armed only moves the arming to the second.
    if (row.IsOptimize)
        Forget(OptimizeAsync(row.Cost, closed));
    else if (row.Code == armedFix)
        Forget(FixAsync(row, closed));
    else
        Forget(ArmFixAsync(row, closed));
}

void TeamCare::SetArmedFix(const QString& code)
{
    // Field and view change together, so the row drawn as armed is the one whose next tap pays.
    armedFix = code;
    view.SetArmedFix(code);
}

Task<bool> TeamCare::CanPayAsync(const IssueRowModel& row)
{
    if (services.affordability.CanAfford(row.Currency, row.Cost))
        return Done(true);
    // Disarmed before the shortfall is dealt with, so a tap that ends without the money leaves no
    // row armed.
    SetArmedFix({});
    return services.shortfall.ResolveAsync(row.Currency, row.Cost);
}

Task<> TeamCare::ArmFixAsync(IssueRowModel row, Until)
{
    // Held until the coroutine ends, so further taps are dropped while the player is still finding
    // the money.
    const Busy::Hold hold = busy.Begin();
    const bool canPay = co_await CanPayAsync(row);
    if (canPay)
        SetArmedFix(row.Code);
}

Task<> TeamCare::FixAsync(IssueRowModel row, Until closed)
{
    const Busy::Hold hold = busy.Begin();
    const bool canPay = co_await CanPayAsync(row);
    if (!canPay)
        co_return;
    // Without a turn nothing is sent to the server, and the tap ends here without a message.
    std::optional<PaymentTurn> turn = services.paid.TryBegin({Fact::Wallet, Fact::Squad, Fact::Conditions});
    if (!turn)
        co_return;
    LoadingHandle overlay = co_await services.loading.ShowAsync();
    const Result<PreMatchState> reply = co_await services.preMatch.Fix(row.FixKind, closed);
    overlay.Dispose();
    // The reply already holds the new state, so success needs no call of `judge`. On failure the
    // turn moves into the handler, which decides how long to keep it.
    if (reply.IsSuccess())
        Mended.Raise(reply.Value());
    else
        co_await HandleFixFailedAsync(row, reply.Error(), std::move(turn), closed);
}

Task<> TeamCare::HandleFixFailedAsync(IssueRowModel row, GameServerError error, std::optional<PaymentTurn> turn,
                                      Until closed)
{
    // Whatever the error, trying again takes two taps.
    SetArmedFix({});
    services.logger.Warn("[NextMatch] fix " + row.FixKind + " failed (key=" + error.Key + ")");
    if (error.Key == "economy.insufficient_funds")
    {
        co_await turn->RefreshAsync(); // What was shown is no longer there.
        // Given up before the shortfall is dealt with, or the turn would last as long as that
        // wait.
        turn.reset();
        (void)co_await services.shortfall.ResolveAsync(row.Currency, row.Cost);
    }
    else
        ShowError(services.toasts, error);
    // Without an answer the fix may still have been applied. The check is not awaited, so FixAsync
    // can end and let go of `busy` meanwhile.
    if (!IsAnswer(error))
        Forget(JudgeWhenSettledAsync(closed));
}

Task<> TeamCare::JudgeWhenSettledAsync(Until closed)
{
    // Judged any earlier, the team might be seen as it was before the change.
    co_await services.facts.UntilFreshAsync({Fact::Squad, Fact::Conditions});
    co_await judge(closed);
}

Task<> TeamCare::OptimizeAsync(int cost, Until closed)
{
    SetArmedFix({});
    const Busy::Hold hold = busy.Begin();
    const OptimizeOutcome outcome = co_await services.optimizer.OptimizeAsync(cost, closed);
    // Unchanged and Applied are judged at once, Failed only when the facts are fresh. Any other
    // outcome ends here.
    if (outcome == OptimizeOutcome::Unchanged || outcome == OptimizeOutcome::Applied)
        co_await judge(closed);
    else if (outcome == OptimizeOutcome::Failed)
        Forget(JudgeWhenSettledAsync(closed));
}

// One of his men.

Task<> TeamCare::ShowPlayerCardDetailAsync(NextMatchPlayerRowModel row, Until closed)
{
    // Only tested: no hold is taken, so this coroutine does not itself make the page busy.
    if (busy)
        co_return;
    // Refers into `row`, which is the coroutine's own copy and so outlives the waits below.
    const StarterInfo& starter = row.Starter;
    std::optional<PlayerCardDetailPopupBuilder> card =
        services.cards.CreateBuilder(starter.CardId, starter.Position, true, starter.IsCaptain);
    if (!card)
    {
        services.logger.Warn(
            QStringLiteral("[NextMatch] card %1 not found in the squad snapshot for detail popup").arg(starter.CardId));
        co_return;
    }
    services.audio.PlaySfx(services.sounds.CardSelect());
    services.logger.Info(QStringLiteral("[NextMatch] opening card detail for %1").arg(starter.CardId));
    card->SetInjury(starter.Injury)
        .SetIsBanned(row.IsBanned)
        .SetContract(starter.Contract)
        .SetEnergy(starter.Band)
        .SetOnCaptainChangedAsync([this, closed](int id) { return ChangeCaptainAsync(id, closed); })
        .SetOnCardUpgradedAsync([this, closed](int) { return ReloadAfterCardChangeAsync(closed); })
        .SetOnCardBecameReadyToUpgradeAsync([this, closed](int id) {
            if (!closed.IsCancelled())
                services.squad.MarkReadyToUpgrade(id);
            return Done();
        })
        .SetOnConditionChangedAsync([this, closed](int id) {
            if (closed.IsCancelled())
                return Done();
            services.logger.Info(
                QStringLiteral("[NextMatch] card %1 condition changed in the detail popup; refreshing prematch")
                    .arg(id));
            Forget(judge(closed));
            return Done();
        });
    // Shared with the callback below, which removes the overlay when it runs. The Dispose after
    // the wait covers a popup that never called it.
    const auto overlay = std::make_shared<LoadingHandle>(co_await services.loading.ShowAsync());
    co_await services.popups.ShowAsync(card->Build(), nullptr, 0, [overlay](PresenterBase&) { overlay->Dispose(); });
    overlay->Dispose();
}

Task<bool> TeamCare::ChangeCaptainAsync(int cardId, CancellationToken closed)
{
    if (closed.IsCancelled())
        co_return false;
    const LoadingHandle overlay = co_await services.loading.ShowAsync();
    // Also when the page closes: the squad must learn of its new captain.
    const Result<UserClubResponse> reply =
        co_await services.squad.FollowAsync(services.clubs.SetCaptainAsync(cardId, {}));
    if (closed.IsCancelled())
        co_return false;
    if (!reply.IsSuccess())
    {
        services.logger.Error("[NextMatch] set captain failed " + KeyAndMessage(reply.Error()));
        ShowError(services.toasts, reply.Error());
    }
    // Perhaps only the answer was lost.
    const SquadSnapshotPointer squad = services.squad.GetSnapshot();
    // The snapshot decides, not the reply. If the request for card 7 fails but the snapshot names
    // 7 as captain, the error is shown, yet the team is judged again and the result is true.
    const bool isCaptain = squad && ClubLineup::Of(squad->Club()).CaptainId == cardId;
    if (isCaptain)
        co_await judge(closed);
    co_return isCaptain;
}

Task<> TeamCare::ReloadAfterCardChangeAsync(CancellationToken closed)
{
    if (closed.IsCancelled())
        co_return;
    services.logger.Info(
        QStringLiteral("[NextMatch] card changed in the detail popup; refreshing the squad snapshot and prematch"));
    (void)co_await services.squad.RefreshAsync(closed);
    // The page may have closed during the refresh. The refresh's own result is ignored, so a
    // failed one is followed by judging too.
    if (!closed.IsCancelled())
        co_await judge(closed);
}
