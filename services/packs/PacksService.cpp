#include "services/packs/PacksService.h"

#include "services/shop/LoggedCall.h"

Task<Result<OpenPackResponse>> PacksGameServerApi::OpenPack(QString code, CancellationToken token)
{
    return caller.CallAsync<OpenPackResponse>(QStringLiteral("packs_open"), WriteJson({{"code", code}}), "code=" + code,
                                              std::move(token));
}

Task<Result<PackInventory>> PacksGameServerApi::Inventory(CancellationToken token)
{
    return caller.CallAsync<PackInventory>(QStringLiteral("packs_inventory"), "{}", QStringLiteral("inventory"),
                                           std::move(token));
}

Task<Result<PackDetailResponse>> PacksGameServerApi::GetPack(QString code, CancellationToken token)
{
    return caller.CallAsync<PackDetailResponse>(QStringLiteral("packs_get"), WriteJson({{"code", code}}),
                                                "code=" + code, std::move(token));
}

Task<bool> PacksService::EnsureInventoryLoadedAsync(CancellationToken token)
{
    if (!inventoryLoaded)
    {
        const Task<> load = inventoryLoading.Run([this, token] { return LoadAsync(token); });
        co_await load;
    }
    co_return inventoryLoaded;
}

Task<> PacksService::LoadAsync(CancellationToken token)
{
    co_await RefreshInventoryAsync(std::move(token));
}

Task<Result<PackInventory>> PacksService::RefreshInventoryAsync(CancellationToken token)
{
    const CancellationToken alive = life.Token();
    logger.Info(QStringLiteral("packs_inventory request"));
    const Result<PackInventory> reply = co_await api.Inventory(token);
    alive.ThrowIfCancelled();
    if (token.IsCancelled())
    {
        logger.Debug(QStringLiteral("packs_inventory canceled before applying result"));
        co_return Result<PackInventory>::Fail(reply.Error());
    }
    if (!reply.IsSuccess())
    {
        const GameServerError& error = reply.Error();
        logger.Error(QStringLiteral("packs_inventory failed (key=%1, msg=%2)").arg(error.Key, error.DebugMessage));
        co_return reply;
    }
    inventoryCache = reply.Value();
    inventoryLoaded = true;
    InventoryChanged.Raise();
    alive.ThrowIfCancelled();
    logger.Info(QStringLiteral("packs_inventory ok (count=%1)").arg(reply.Value().size()));
    co_return reply;
}

Task<Result<OpenPackResponse>> PacksService::OpenPackAsync(QString code, CancellationToken token)
{
    const QString procedure = QStringLiteral("packs_open");
    logger.Info(procedure + " request (code=" + code + ")");
    return LoggedCall<OpenPackResponse>(&logger, life.Token(), procedure, code, api.OpenPack(code, token), token,
                                        [](const OpenPackResponse& reply) { return ", openId=" + reply.OpenId; });
}

Task<Result<PackDetailResponse>> PacksService::GetPackAsync(QString code, CancellationToken token)
{
    const QString procedure = QStringLiteral("packs_get");
    logger.Info(procedure + " request (code=" + code + ")");
    return LoggedCall<PackDetailResponse>(&logger, life.Token(), procedure, code, api.GetPack(code, token), token,
                                          [](const PackDetailResponse& reply) {
                                              return QStringLiteral(", featured=%1").arg(reply.FeaturedPlayers.size());
                                          });
}

void PacksInstaller::InstallBindings(Container& container)
{
    container.Single<PacksGameServerApi, RpcServices>().As<IPacksApi>();
    container.Single<PacksService, IPacksApi, IRestLogger>();
}
