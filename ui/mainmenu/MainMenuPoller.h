#pragma once

#include "services/shop/ShopService.h"

/// Looks once a minute, while the menu is open, whether the shop has changed on the server.
class MainMenuPoller
{
public:
    static constexpr double POLL_INTERVAL_SECONDS = 60;

    MainMenuPoller(IShopApi& api, ShopService& shop, IRestLogger& logger) : api(api), shop(shop), logger(logger) {}
    ~MainMenuPoller() { Stop(); }

    void Start();
    void Stop();
    Task<> PollOnceAsync(CancellationToken token);

private:
    Task<> RunAsync(CancellationToken token);

    IShopApi& api;
    ShopService& shop;
    IRestLogger& logger;
    std::unique_ptr<CancellationSource> running;
    QByteArray lastFingerprint; // the last reply; empty before the first
};
