/*
 * Exchanges currencies with wallet_convert and compares the whole wallet with one kept by the
 * test. Rates come from the public config, so what is checked is that the server keeps to what it
 * publishes. The cases run in order on one wallet: each accepted one is booked in held, and after
 * a refused one held has to match unchanged.
 */
#include "tests/localserver/ServerTest.h"

TEST_F(ServerTest, CoinsAreExchangedAtThePublishedRates)
{
    const QByteArray token = SignIn("install-0001");
    const Json economy = Rpc(token, "config_get_public").body["config"]["economy"];
    const Json kits = economy["kit_conversion"]["stamina_point"];
    // Kits are sold in whole bundles: two bundles are accepted below, one coin more than a bundle
    // is not.
    const qint64 bundle = kits["coins"];
    Json held = Rpc(token, "wallet_get").body;
    // The balance before any exchange. When a case asks for all of it, earlier ones have spent 3,
    // 2 and two bundles, so it is more than is left.
    const qint64 coins = held["coin"];
    EXPECT_FALSE(held["energy"].contains("nextRegenAt")) << "it is full";
    const struct
    {
        const char *from, *to;
        qint64 amount;
        const char* error;
        qint64 granted;
    } cases[] = {{"coin", "money", 3, "", 3 * economy["rates"]["coin_money"].get<qint64>()},
                 {"coin", "token", 2, "", 2 * economy["rates"]["coin_token"].get<qint64>()},
                 {"coin", "stamina_point", 2 * bundle, "", 2 * kits["kits"].get<qint64>()},
                 {"coin", "stamina_point", bundle + 1, "economy.invalid_amount", 0},
                 {"coin", "money", 0, "economy.invalid_amount", 0},
                 {"coin", "money", -5, "economy.invalid_amount", 0},
                 {"coin", "money", coins, "economy.insufficient_funds", 0},
                 {"coin", "energy", 1, "economy.invalid_conversion", 0},
                 {"coin", "coin", 1, "economy.invalid_conversion", 0},
                 {"money", "token", 1, "economy.invalid_conversion", 0}};
    for (const auto& [from, to, amount, error, granted] : cases)
    {
        const Reply reply = Rpc(token, "wallet_convert", {{"from", from}, {"to", to}, {"amount", amount}});
        EXPECT_EQ(reply.Error(), error) << to << amount;
        if (granted > 0)
        {
            held["coin"] = held["coin"].get<qint64>() - amount;
            held[to] = held[to].get<qint64>() + granted;
            EXPECT_EQ(reply.body, held) << to;
        }
        // Asked anew after every case, so a refusal that took something would show at once.
        EXPECT_EQ(Rpc(token, "wallet_get").body, held) << to << amount;
    }
}
