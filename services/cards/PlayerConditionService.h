#pragma once

#include "engine/events/Event.h"
#include "engine/tasks/Newest.h"
#include "services/cards/PlayerCondition.h"

/// Keeps what the server last said of the condition of all cards, for everybody who asks. What does not come is asked
/// for until it has, so nobody takes a tired man for a fit one because an answer was lost.
class PlayerConditionService : public IPlayerConditionApi
{
public:
    using Conditions = std::vector<PlayerConditionState>;
    using Questions = std::vector<Task<Result<>>>;

    PlayerConditionService(IPlayerConditionApi& server, FreshFacts& facts) : server(server), facts(facts) {}
    ~PlayerConditionService() override { life.Cancel(); }
    /// Its tasks end with it.
    CancellationToken Life() const { return life.Token(); }

    /// The server has told them anew.
    Event<> Changed;
    /// Who shows more of a card than is kept here adds his own question, as quiet as this one: the facts are fresh once
    /// all are answered.
    Event<Questions&> Refreshing;

    /// Empty before the first answer.
    SquadConditionLookup Current() const { return SquadConditionLookup(known.value_or(Conditions())); }
    const PlayerConditionState* Find(int instanceId) const;
    Task<Result<>> RefreshAsync(CancellationToken token);
    /// Ends when what is kept holds, however long that takes.
    Task<> UntilFreshAsync() const { return facts.UntilFreshAsync({Fact::Conditions}); }
    bool AreFresh() const { return facts.AreFresh({Fact::Conditions}); }

    Task<Result<PlayerConditionState>> GetCondition(int instanceId, CancellationToken token) override
    {
        return server.GetCondition(instanceId, std::move(token));
    }
    Task<Result<PlayerConditionState>> Recover(ConditionRecoverRequest request, CancellationToken token) override
    {
        return server.Recover(request, std::move(token));
    }
    Task<Result<PlayerConditionState>> RenewContract(ContractRenewRequest request, CancellationToken token) override
    {
        return server.RenewContract(request, std::move(token));
    }
    /// The last ones known when there is no answer.
    Task<Result<Conditions>> GetSquad(CancellationToken token) override;

private:
    Task<Result<Conditions>> AskAsync(CancellationToken token);

    IPlayerConditionApi& server;
    FreshFacts& facts;
    std::optional<Conditions> known;
    Newest questions;
    CancellationSource life;
};
