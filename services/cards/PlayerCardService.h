#pragma once

#include "server/errors/GameServerExceptions.h"
#include "server/rpc/GameServerRpcCaller.h"
#include "services/cards/PaginatedResult.h"
#include "services/cards/PlayerCardModel.h"

#include <functional>
#include <unordered_map>

/// The catalogue of cards. Unlike the other ports it gives plain values and throws a `GameServerException`.
class IPlayerCardApi
{
public:
    virtual ~IPlayerCardApi() = default;
    virtual Task<PaginatedResult<PlayerCardModel>> ListPlayers(PlayerListFilter filter, CancellationToken token) = 0;
    virtual Task<PlayerCardModel> GetPlayerCard(int cardId, CancellationToken token) = 0;
};

class PlayerCardGameServerApi : public IPlayerCardApi
{
public:
    explicit PlayerCardGameServerApi(const RpcServices& services) : caller(services), logger(services.logger) {}
    Task<PaginatedResult<PlayerCardModel>> ListPlayers(PlayerListFilter filter, CancellationToken token) override;
    Task<PlayerCardModel> GetPlayerCard(int cardId, CancellationToken token) override;

    static GameServerException ToException(const GameServerError& error, const QString& context);

private:
    GameServerRpcCaller caller;
    IRestLogger& logger;
};

/// Asks the server for each card once and keeps it.
class PlayerCardService
{
public:
    using OnPlayers = std::function<void(const PaginatedResult<PlayerCardModel>&)>;

    PlayerCardService(IPlayerCardApi& api, IRestLogger& logger) : api(api), logger(logger) {}
    ~PlayerCardService() { life.Cancel(); }
    /// Its tasks end with it.
    CancellationToken Life() const { return life.Token(); }

    /// Throws what the server's refusal became; the next request then asks anew.
    Task<PlayerCardPointer> GetPlayerDetailAsync(int cardId, CancellationToken token);
    std::vector<PositionCode> GetPreferredPositions(const PlayerCardModel& card) const
    {
        return card.PreferredPositions();
    }
    Task<PaginatedResult<PlayerCardModel>> ListPlayersAsync(PlayerListFilter filter, CancellationToken token);
    void BindPlayers(PlayerListFilter filter, OnPlayers onReady, CancellationToken token);

private:
    IPlayerCardApi& api;
    IRestLogger& logger;
    std::unordered_map<int, PlayerCardPointer> details;
    CancellationSource life;
};
