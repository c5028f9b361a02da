/*
 * Keeps the last accepted squad conditions in `known` and lets callers search, refresh or fetch
 * them. Refreshing and fetching both go through AskAsync, the one place that writes `known`. A
 * failed request leaves the kept list as it was.
 */
#include "services/cards/PlayerConditionService.h"

#include "server/errors/IsAnswer.h"

#include <algorithm>

// The pointer leads into `known`, so do not hold it across a later accepted reply.
const PlayerConditionState* PlayerConditionService::Find(int instanceId) const
{
    if (!known)
        return nullptr;
    const auto state = std::ranges::find(*known, instanceId, &PlayerConditionState::InstanceId);
    return state == known->end() ? nullptr : &*state;
}

Task<Result<PlayerConditionService::Conditions>> PlayerConditionService::AskAsync(CancellationToken token)
{
    const int question = questions.Ask();
    const Result<Conditions> reply = co_await server.GetSquad(token);
    // The number drawn before the wait decides whether this reply may still replace `known`.
    // `Changed` comes after the store, so listeners read the new list.
    if (reply.IsSuccess() && questions.Take(question))
    {
        known = reply.Value();
        Changed.Raise();
    }
    co_return reply;
}

Task<Result<>> PlayerConditionService::RefreshAsync(CancellationToken token)
{
    const Result<Conditions> reply = co_await AskAsync(token);
    if (!reply.IsSuccess())
        co_return Result<>::Fail(reply.Error());
    Questions others;
    Refreshing.Raise(others);
    Result<> outcome = Result<>::Ok();
    // A failure does not end the loop; of several, the last is returned.
    for (const Task<Result<>>& other : others)
        try
        {
            const Result<> answer = co_await other;
            if (!answer.IsSuccess())
                outcome = answer;
        }
        catch (const Cancelled&)
        {
            // Its screen has closed.
        }
    co_return outcome;
}

Task<Result<PlayerConditionService::Conditions>> PlayerConditionService::GetSquad(CancellationToken)
{
    const Result<Conditions> reply = co_await AskAsync({}); // They are for everybody, whoever leaves.
    if (!reply.IsSuccess())
        facts.Outdate({Fact::Conditions}, !IsAnswer(reply.Error()));
    // Fails only while nothing has been kept yet.
    co_return known ? Result<Conditions>::Ok(*known) : reply;
}
