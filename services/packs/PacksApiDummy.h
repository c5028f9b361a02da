/*
 * Answers the pack calls with made-up data after a short wait on the current frame loop, so it
 * needs such a loop. It keeps no state: opening a pack changes nothing in the next inventory.
 */
#pragma once

#include "engine/frames/FrameLoop.h"
#include "services/packs/PacksService.h"

#include <QUuid>

/// Three packs without a server, for trying out a screen. They never run out.
class PacksApiDummy : public IPacksApi
{
public:
    static constexpr double ASK_SECONDS = 0.15;
    static constexpr double OPEN_SECONDS = 0.2;

    Task<Result<OpenPackResponse>> OpenPack(QString, CancellationToken token) override
    {
        co_await FrameLoop::Current().Delay(OPEN_SECONDS, token);
        DrawnCardModel card{.PlayerCardId = 1, .Tier = "gold", .Band = "80-84"};
        // The new UUID gives each opening its own OpenId, although the card is the same.
        co_return Result<OpenPackResponse>::Ok({QUuid::createUuid().toString(QUuid::WithoutBraces), {card}});
    }
    Task<Result<PackInventory>> Inventory(CancellationToken token) override
    {
        co_await FrameLoop::Current().Delay(ASK_SECONDS, token);
        // When PacksService has counted the bronze stack down from 2 to 1, its next refresh brings
        // it back to 2.
        co_return Result<PackInventory>::Ok({{.PackCode = "pack_bronze", .Quantity = 2, .TitleKey = "برنزی"},
                                             {.PackCode = "pack_gold", .Quantity = 1, .TitleKey = "طلایی"}});
    }
    Task<Result<PackDetailResponse>> GetPack(QString code, CancellationToken token) override
    {
        co_await FrameLoop::Current().Delay(ASK_SECONDS, token);
        PlayerCardModel striker{.Id = 1, .DisplayName = "آرش نیک", .BaseOverall = 91};
        PlayerCardModel keeper{.Id = 2, .DisplayName = "بهرام دانا", .BaseOverall = 87};
        // Whatever the code, it is echoed with the same contents. The tiers add up to 100 percent
        // (60 + 30 + 10).
        co_return Result<PackDetailResponse>::Ok({.Code = code,
                                                  .CardCount = 3,
                                                  .Tiers = {{"bronze", 60}, {"silver", 30}, {"gold", 10}},
                                                  .Description = "سه بازیکن، از برنزی تا طلایی",
                                                  .FeaturedPlayers = {striker, keeper}});
    }
};
