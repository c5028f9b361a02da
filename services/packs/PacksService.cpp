/*
 * Fetches, caches and opens the club's packs. PacksGameServerApi turns each request into a server
 * call, and PacksService puts logging and the cached inventory on top. The cache changes in Apply
 * alone, which both a refresh and an opened pack go through. Numbers from `inventories` keep a
 * late answer from overwriting newer contents.
 */
#include "services/packs/PacksService.h"

#include "engine/container/Wire.h"
#include "server/errors/KeyAndMessage.h"
#include "services/shop/LoggedCall.h"

Task<Result<OpenPackResponse>> PacksGameServerApi::OpenPack(QString code, CancellationToken)
{
    // The caller's token is left unused: an opening goes through PaidCalls, which is told to keep
    // it until it is answered.
    return paid.AskAsync<OpenPackResponse>(caller, QStringLiteral("packs_open"), {{"code", code}}, "code=" + code,
                                           PaidCalls::Keeps::UntilAnswered);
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
    // LoadAsync drops the reply, so the flag tells how it went. After a failure it is still false,
    // and the next call tries again.
    if (!inventoryLoaded)
        co_await inventoryLoading.Run([this, token] { return LoadAsync(token); });
    co_return inventoryLoaded;
}

Task<> PacksService::LoadAsync(CancellationToken token)
{
    co_await RefreshInventoryAsync(std::move(token));
}

Task<Result<PackInventory>> PacksService::RefreshInventoryAsync(CancellationToken token)
{
    logger.Info(QStringLiteral("packs_inventory request"));
    // Taken before the wait, so that the number shows the order of asking and not that of the
    // answers.
    const int number = inventories.Ask();
    const Result<PackInventory> reply = co_await api.Inventory(token);
    if (token.IsCancelled())
    {
        logger.Debug(QStringLiteral("packs_inventory canceled before applying result"));
        co_return Result<PackInventory>::Fail(reply.Error());
    }
    // A failure leaves the cache and inventoryLoaded as they were, so an older inventory stays in
    // use.
    if (!reply.IsSuccess())
    {
        logger.Error("packs_inventory failed " + KeyAndMessage(reply.Error()));
        co_return reply;
    }
    // If requests 1 and 2 are out and 2 is applied first, the answer to 1 is dropped here. Its
    // caller gets the cached inventory as a success, since that is the newer one.
    if (!inventories.Take(number))
    {
        logger.Debug(QStringLiteral("packs_inventory superseded by a newer one"));
        co_return Result<PackInventory>::Ok(inventoryCache);
    }
    // The reply is const, so Apply gets a copy and the reply can still be counted and returned
    // below.
    Apply(reply.Value());
    logger.Info(QStringLiteral("packs_inventory ok (count=%1)").arg(reply.Value().size()));
    co_return reply;
}

Task<Result<OpenPackResponse>> PacksService::OpenPackAsync(QString code, CancellationToken token)
{
    const QString procedure = QStringLiteral("packs_open");
    logger.Info(procedure + " request (code=" + code + ")");
    const Result<OpenPackResponse> reply =
        co_await LoggedCall<OpenPackResponse>(&logger, life.Token(), procedure, code, api.OpenPack(code, token), token,
                                              [](const OpenPackResponse& reply) { return ", openId=" + reply.OpenId; });
    // Only a successful answer costs a pack; after a failure the cached count stays until a
    // refresh.
    if (reply.IsSuccess())
        TakeOff(code);
    co_return reply;
}

void PacksService::Apply(PackInventory inventory)
{
    inventoryCache = std::move(inventory);
    inventoryLoaded = true;
    // Raised last, so that a subscriber who reads the cache or the flag finds the new state.
    InventoryChanged.Raise();
}

void PacksService::TakeOff(const QString& code)
{
    // Works on a copy, so the cache stays whole until Apply swaps it and tells the subscribers.
    PackInventory left = inventoryCache;
    const auto stack = std::ranges::find(left, code, &PackInventoryEntry::PackCode);
    // A pack that isn't cached, for example before the first load, changes nothing and raises no
    // event.
    if (stack == left.end())
        return;
    // A stack of 2 becomes 1 and stays; a stack of 1 becomes 0 and is removed, so no empty stack
    // is left behind.
    if (--stack->Quantity < 1)
        left.erase(stack);
    inventories.Take(inventories.Ask()); // One that is on its way may still hold the pack.
    Apply(std::move(left));
}

Task<Result<PackDetailResponse>> PacksService::GetPackAsync(QString code, CancellationToken token)
{
    const QString procedure = QStringLiteral("packs_get");
    logger.Info(procedure + " request (code=" + code + ")");
    // No coroutine of its own: it hands on the task of LoggedCall, and the cache isn't touched.
    return LoggedCall<PackDetailResponse>(&logger, life.Token(), procedure, code, api.GetPack(code, token), token,
                                          [](const PackDetailResponse& reply) {
                                              return QStringLiteral(", featured=%1").arg(reply.FeaturedPlayers.size());
                                          });
}

void PacksInstaller::InstallBindings(Container& container)
{
    container.Single<PacksGameServerApi>(&Wire<PacksGameServerApi>).As<IPacksApi>();
    container.Single<PacksService>([](Container& c) {
        auto packs = Wire<PacksService>(c);
        // Registered while the service is being built, so FreshFacts can refresh the packs only
        // once somebody has asked the container for the service.
        c.Get<FreshFacts>().Keep(Fact::Packs, *packs, &PacksService::RefreshInventoryAsync);
        return packs;
    });
}
