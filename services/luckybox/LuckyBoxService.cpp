/*
 * Keeps the list of boxes that are still closed, and claims them on the game server. Refreshes and
 * removals draw numbers from one counter, `lists`, so that a late reply cannot undo what is newer.
 * Changes reach `unopened` through Publish, which then tells the listeners of UnopenedChanged.
 */
#include "services/luckybox/LuckyBoxService.h"

#include "engine/container/Wire.h"
#include "services/luckybox/LuckyBoxOffers.h"

Task<Result<LuckyBoxList>> LuckyBoxGameServerApi::List(CancellationToken token)
{
    return caller.CallAsync<LuckyBoxList>(QStringLiteral("lucky_box_list"), std::move(token));
}

// The token goes unused: a caller that gives up does not call back a claim that is already on its
// way.
Task<Result<LuckyBoxClaimResult>> LuckyBoxGameServerApi::Claim(qint64 boxId, CancellationToken)
{
    return paid.AskAsync<LuckyBoxClaimResult>(caller, QStringLiteral("lucky_box_claim"), {{"boxId", boxId}}, {},
                                              PaidCalls::Keeps::UntilAnswered);
}

Task<Result<LuckyBoxService::Boxes>> LuckyBoxService::GetUnopenedAsync(CancellationToken token)
{
    return loaded ? Done(Result<Boxes>::Ok(unopened)) : RefreshAsync(std::move(token));
}

Task<Result<LuckyBoxService::Boxes>> LuckyBoxService::RefreshAsync(CancellationToken token)
{
    // The number is drawn before the wait, so it follows the order of asking, not of answering. If
    // list 2 comes before list 1, list 1 is dropped, and its caller gets `unopened` as list 2 left
    // it.
    const int number = lists.Ask();
    const Result<LuckyBoxList> reply = co_await api.List(token);
    if (!reply.IsSuccess())
        co_return Result<Boxes>::Fail(reply.Error());
    if (lists.Take(number))
    {
        loaded = true;
        Publish(reply.Value().Boxes);
    }
    else
        logger.Debug(QStringLiteral("[LuckyBoxService] List #%1 superseded by #%2; keeping the newer list")
                         .arg(number)
                         .arg(lists.Taken()));
    co_return Result<Boxes>::Ok(unopened);
}

Task<Result<LuckyBoxClaimResult>> LuckyBoxService::ClaimAsync(qint64 boxId, CancellationToken token)
{
    const Result<LuckyBoxClaimResult> claimed = co_await api.Claim(boxId, token);
    // A box that the server does not know leaves the list too, or it would be offered again. The
    // caller still gets the error.
    const bool isUnknown = !claimed.IsSuccess() && claimed.Error().Key == NOT_FOUND;
    if (isUnknown)
        logger.Warn(QStringLiteral("[LuckyBoxService] Box %1 not found on claim; dropping it from the unopened list")
                        .arg(boxId));
    if (claimed.IsSuccess() || isUnknown)
        Remove(boxId);
    co_return claimed;
}

void LuckyBoxService::Publish(Boxes boxes)
{
    unopened = std::move(boxes);
    const Boxes told = unopened; // A listener may bring a newer list.
    UnopenedChanged.Raise(told);
}

void LuckyBoxService::Remove(qint64 boxId)
{
    lists.Take(lists.Ask()); // A list that is on its way may still hold the box.
    Boxes left = unopened;
    // Listeners hear of it only when the box was in the list.
    if (std::erase_if(left, [boxId](const LuckyBoxModel& box) { return box.Id == boxId; }) > 0)
        Publish(std::move(left));
}

void LuckyBoxInstaller::InstallBindings(Container& container)
{
    container.Single<LuckyBoxGameServerApi>(&Wire<LuckyBoxGameServerApi>).As<ILuckyBoxApi>();
    container.Single<LuckyBoxService>([](Container& c) {
        auto boxes = Wire<LuckyBoxService>(c);
        // Ties RefreshAsync to the fact that MatchAftermath outdates when its own refresh did not
        // bring the boxes.
        c.Get<FreshFacts>().Keep(Fact::LuckyBoxes, *boxes, &LuckyBoxService::RefreshAsync);
        return boxes;
    });
    container.Single<LuckyBoxAutoOpenQueue>();
    container.Single<LuckyBoxOffers>(&Wire<LuckyBoxOffers>);
}
