#pragma once

#include "services/shop/ShopService.h"

/// A small shop without a server, for trying out a screen.
class ShopApiDummy : public IShopApi
{
public:
    static constexpr double DelaySeconds = 0.4;

    Task<Result<ShopListResponse>> ListAsync(std::vector<QString> sections, CancellationToken token) override;
    Task<Result<BuyResponse>> BuyAsync(QString code, CancellationToken token) override;
    Task<Result<ClaimFreeResponse>> ClaimFreeAsync(QString code, CancellationToken token) override;
};
