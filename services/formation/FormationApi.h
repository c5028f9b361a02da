/*
 * Sets out what can be asked about formations and positions, with one implementation that calls
 * the game server and one that needs none. Failures travel inside the Result, so callers check it
 * before they read a value.
 */
#pragma once

#include "server/rpc/GameServerRpcCaller.h"
#include "simulation/positions/FormationModel.h"
#include "simulation/positions/PositionConfig.h"

class IFormationApi
{
public:
    virtual ~IFormationApi() = default;
    // An id that the dummy does not know comes back as a failed Result made by FormationNotFound,
    // not as an empty model.
    virtual Task<Result<FormationModel>> GetFormation(int id, CancellationToken token) = 0;
    virtual Task<Result<PositionConfig>> GetPositionConfig(CancellationToken token) = 0;
    virtual Task<Result<std::vector<FormationModel>>> ListFormations(CancellationToken token) = 0;
};

class FormationGameServerApi : public IFormationApi
{
public:
    explicit FormationGameServerApi(const RpcServices& services) : caller(services) {}
    Task<Result<FormationModel>> GetFormation(int id, CancellationToken token) override;
    Task<Result<PositionConfig>> GetPositionConfig(CancellationToken token) override;
    Task<Result<std::vector<FormationModel>>> ListFormations(CancellationToken token) override;

private:
    GameServerRpcCaller caller;
};

/// Eleven formations from assets/data/BuiltInFormations.json, for work on the pitch without a server.
class FormationApiDummy : public IFormationApi
{
public:
    Task<Result<FormationModel>> GetFormation(int id, CancellationToken token) override;
    Task<Result<PositionConfig>> GetPositionConfig(CancellationToken token) override;
    Task<Result<std::vector<FormationModel>>> ListFormations(CancellationToken token) override;
};

// Shared by the dummy and FormationService, so that an unknown id reads the same from both.
GameServerError FormationNotFound(int id);
