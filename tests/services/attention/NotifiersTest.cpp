/*
 * Checks when the store and the packs footer show a mark for something new. Shop contents come as
 * JSON from the scripted server through ShopService, and the notifiers work out their state from
 * them and from what the preferences remember as seen. Being seen and being claimable are
 * separate: MarkSeen quiets the mark but takes nothing away from what the player can still claim.
 */
#include "services/attention/Notifiers.h"
#include "tests/support/ScriptedServer.h"

#include <gtest/gtest.h>

namespace {
struct NotifiersTest : testing::Test
{
    void Sells(const char* sections)
    {
        // Replaces the scripted answer and refreshes at once, so the notifiers already see the new
        // goods when this returns.
        server.answers["shop_list"] = QByteArray(R"({"sections":[)") + sections + "]}";
        EXPECT_TRUE(server.Get(shop.RefreshAsync({})).IsSuccess());
    }
    ScriptedServer server;
    MemoryPreferences preferences;
    ShopGameServerApi shopApi{server.services, server.paid};
    PacksGameServerApi packsApi{server.services, server.paid};
    ShopService shop{shopApi, server.logger};
    PacksService packs{packsApi, server.logger};
};
}

TEST_F(NotifiersTest, AFreeClaimIsNewAgainWhenItResets)
{
    StoreClaimNotifier store(shop, preferences, server.logger);
    int changes = 0;
    const Subscription heard = store.Changed.Subscribe([&] { ++changes; });
    Sells(R"({"section":"free_daily","products":[{"code":"gift","purchaseType":2,"nextResetAt":100}]})");
    EXPECT_TRUE(store.HasUnseenClaim());
    store.MarkSeen();
    store.MarkSeen();
    EXPECT_TRUE(store.HasClaimable());
    EXPECT_FALSE(store.HasUnseenClaim());
    // One change for the new goods and one for the first MarkSeen; the second MarkSeen alters
    // nothing and stays silent.
    EXPECT_EQ(changes, 2);
    // A new notifier on the same preferences stands for the restart.
    EXPECT_FALSE(StoreClaimNotifier(shop, preferences, server.logger).HasUnseenClaim()) << "also after a restart";

    // The code is the same, but the reset time moved from 100 to 200, which makes it a claim not
    // seen before.
    Sells(R"({"section":"free_daily","products":[{"code":"gift","purchaseType":2,"nextResetAt":200}]})");
    EXPECT_TRUE(store.HasUnseenClaim());
    // A price of none is one claim in a window.
    Sells(R"({"section":"free_daily","products":[{"code":"gift","purchaseType":2,"nextResetAt":200,"claimed":1}]})");
    EXPECT_FALSE(store.HasClaimable());
}

TEST_F(NotifiersTest, PacksAnnounceOffersBeforeBundlesBeforeFreeOnes)
{
    PackFooterNotifier footer(shop, packs, preferences, server.logger);
    // The price acts as the number of claims in a window here: 2 allowed and 1 used leaves one to
    // take.
    const QByteArray free =
        R"({"section":"pack_free","products":[{"code":"f","purchaseType":2,"price":2,"claimed":1}]})";
    // Bundle and offer begin with a comma, so that they can be appended to the free section inside
    // the JSON array.
    const QByteArray bundle = R"(,{"section":"bundle","products":[{"code":"b","offerExpiresAt":7}]})";
    const QByteArray offer = R"(,{"section":"pack_special_offer","products":[{"code":"s"}]})";
    const struct
    {
        QByteArray sections;
        PackFooterState state;
        QString section;
    } cases[] = {{free, PackFooterState::Claim, "pack_free"},
                 {free + bundle, PackFooterState::Special, "bundle"},
                 {free + bundle + offer, PackFooterState::Special, "pack_special_offer"}};
    // The free section comes first in the JSON each time, so the winner is decided by rank and not
    // by position.
    for (const auto& [sections, state, section] : cases)
    {
        Sells(sections);
        EXPECT_EQ(footer.State(), state) << qUtf8Printable(section);
        EXPECT_EQ(footer.SectionCode(), section);
    }
    // One call covers all the sections on sale; the footer does not fall back to the bundle or the
    // free pack.
    footer.MarkSeen();
    EXPECT_EQ(footer.State(), PackFooterState::None);
    EXPECT_TRUE(footer.HasClaimable()) << "it can still be taken";

    EXPECT_FALSE(footer.HasUnopenedPacks());
    // Unopened packs come from the inventory, not from the shop, and count only after that has
    // been refreshed.
    server.answers["packs_inventory"] = R"([{"packCode":"p","quantity":1}])";
    server.Get(packs.RefreshInventoryAsync({}));
    EXPECT_TRUE(footer.HasUnopenedPacks());
}
