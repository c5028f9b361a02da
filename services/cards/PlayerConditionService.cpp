#include "services/cards/PlayerConditionService.h"

#include "server/errors/IsAnswer.h"

#include <algorithm>

const PlayerConditionState* PlayerConditionService::Find(int instanceId) const
{
    if (!known)
        return nullptr;
    const auto state = std::ranges::find(*known, instanceId, &PlayerConditionState::InstanceId);
    return state == known->end() ? nullptr : &*state;
}

Task<Result<PlayerConditionService::Conditions>> PlayerConditionService::AskAsync()
{
    const int question = questions.Ask();
    const Result<Conditions> reply = co_await server.GetSquad({}); // They are for everybody, whoever leaves.
    if (reply.IsSuccess() && questions.Take(question))
    {
        known = reply.Value();
        Changed.Raise();
    }
    co_return reply;
}

Task<bool> PlayerConditionService::RefreshAsync(CancellationToken)
{
    const Result<Conditions> reply = co_await AskAsync();
    if (!reply.IsSuccess())
        co_return false;
    Questions others;
    Refreshing.Raise(others);
    bool haveCome = true;
    for (const Task<bool>& other : others)
        try
        {
            const bool hasCome = co_await other;
            haveCome &= hasCome;
        }
        catch (const Cancelled&)
        {
            // Its screen has closed.
        }
    co_return haveCome;
}

Task<Result<PlayerConditionService::Conditions>> PlayerConditionService::GetSquad(CancellationToken)
{
    const Result<Conditions> reply = co_await AskAsync();
    if (!reply.IsSuccess())
        facts.Outdate({Fact::Conditions}, !IsAnswer(reply.Error()));
    co_return known ? Result<Conditions>::Ok(*known) : reply;
}
