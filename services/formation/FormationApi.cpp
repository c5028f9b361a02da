/*
 * Answers questions about formations and positions, either from the game server or from data
 * shipped with the game. The server class turns each question into one remote call and reshapes
 * only the position config. The dummy waits briefly, then reads the built-in list or builds the
 * config from the position enum. Both give the same Result types, so a caller need not know which
 * one it holds.
 */
#include "services/formation/FormationApi.h"

#include "engine/assets/AssetCatalog.h"
#include "engine/frames/FrameLoop.h"
#include "engine/log/EnumName.h"
#include "simulation/positions/PositionAffinityCalculator.h"

#include <algorithm>

namespace {
constexpr double dummyAnswerSeconds = 0.2;
}

// Made on the client, without a server reply. For id 7 the debug text is "Formation 7 not found".
GameServerError FormationNotFound(int id)
{
    return GameServerError::Client(QStringLiteral("client.not_found"),
                                   QStringLiteral("Formation %1 not found").arg(id));
}

Task<Result<FormationModel>> FormationGameServerApi::GetFormation(int id, CancellationToken token)
{
    return caller.CallAsync<FormationModel>(QStringLiteral("cards_get_formation"), Json{{"id", id}}, std::move(token));
}

Task<Result<PositionConfig>> FormationGameServerApi::GetPositionConfig(CancellationToken token)
{
    const Result<ServerPositionConfig> reply =
        co_await caller.CallAsync<ServerPositionConfig>(QStringLiteral("cards_get_position_config"), token);
    // A failure is passed on before Value is read, because the mapper needs a real reply to work
    // on.
    if (!reply.IsSuccess())
        co_return Result<PositionConfig>::Fail(reply.Error());
    co_return Result<PositionConfig>::Ok(PositionConfigMapper::FromServer(reply.Value()));
}

Task<Result<std::vector<FormationModel>>> FormationGameServerApi::ListFormations(CancellationToken token)
{
    return caller.CallAsync<std::vector<FormationModel>>(QStringLiteral("cards_list_formations"), std::move(token));
}

Task<Result<std::vector<FormationModel>>> FormationApiDummy::ListFormations(CancellationToken token)
{
    co_await FrameLoop::Current().Delay(dummyAnswerSeconds, token);
    // Without the data asset the list is empty but still a success, and GetFormation then finds no
    // id in it.
    const Json data = AssetCatalog::LoadData(QStringLiteral("BuiltInFormations")).value_or(Json::array());
    co_return Result<std::vector<FormationModel>>::Ok(data.get<std::vector<FormationModel>>());
}

Task<Result<FormationModel>> FormationApiDummy::GetFormation(int id, CancellationToken token)
{
    // Goes through ListFormations, so it waits the same delay and heeds the same token. That
    // method only ever returns Ok, which is why the value is read without a check.
    const Result<std::vector<FormationModel>> all = co_await ListFormations(token);
    const auto found = std::ranges::find(all.Value(), id, &FormationModel::Id);
    if (found == all.Value().end())
        co_return Result<FormationModel>::Fail(FormationNotFound(id));
    co_return Result<FormationModel>::Ok(*found);
}

Task<Result<PositionConfig>> FormationApiDummy::GetPositionConfig(CancellationToken token)
{
    co_await FrameLoop::Current().Delay(dummyAnswerSeconds, token);
    PositionConfig config{{5, 6}, {}};
    // Casts every whole number from GK to ST, both included. The enum therefore has to stay
    // without gaps in that range, and a code placed outside it would be missing from the dummy's
    // config.
    for (int code = int(PositionCode::GK); code <= int(PositionCode::ST); ++code)
        config.Positions.push_back({PositionCode(code), EnumName(PositionCode(code)),
                                    PositionAffinityCalculator().LineFor(PositionCode(code))});
    co_return Result<PositionConfig>::Ok(config);
}
