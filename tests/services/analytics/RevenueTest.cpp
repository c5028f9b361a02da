/*
 * Sends purchases, adverts and currency changes through the revenue reporters and compares the
 * calls that reach the fake service clients. One purchase goes through the combined reporter to
 * three services, each wanting the amount in another unit. Amounts are whole numbers with a count
 * of decimal places, so the conversions can be checked to the last digit. A failure at one service
 * must be logged and must not keep the purchase from the others.
 */
#include "services/analytics/RevenueBackends.h"
#include "tests/support/FakeAnalyticsClients.h"
#include "tests/support/FakeLogger.h"

#include <gtest/gtest.h>

namespace {
struct RevenueTest : testing::Test
{
    FakeAnalyticsClients clients;
    FakeLogger logger;
    GameMetricsPurchaseRevenueReporter gameMetrics{clients, logger};
    AppCloudPurchaseRevenueReporter appCloud{clients, logger};
    AppStatsPurchaseRevenueReporter appStats{clients, logger};
    MultiPurchaseRevenueReporter all{logger, {&gameMetrics, &appCloud, &appStats}};
};
}

TEST_F(RevenueTest, APurchaseReachesEachServiceInItsOwnUnits)
{
    all.ReportPurchase({49900, 0}, "IRR", "coins_1", "a receipt");
    EXPECT_EQ(clients.TakeCalls(), (QStringList{"gameMetrics business IRR 4990000 iap coins_1 iap",
                                                "appCloud event purchase value=49900 currency=IRR item_id=coins_1",
                                                "appStats revenue 49900000000 IRR coins_1 a receipt"}));
    // 12345 with 3 decimals is 12.345: as hundredths 1234.5 is cut to 1234, as millionths it is
    // exactly 12345000, and appCloud gets the decimal text.
    all.ReportPurchase({12345, 3}, "USD", "p", "");
    EXPECT_EQ(clients.TakeCalls(), (QStringList{"gameMetrics business USD 1234 iap p iap",
                                                "appCloud event purchase value=12.345 currency=USD item_id=p",
                                                "appStats revenue 12345000 USD p no receipt"}));
}

TEST_F(RevenueTest, AServiceThatCannotTakeItLosesItAlone)
{
    clients.broken << "appCloud";
    // In hundredths this price is 2500000000, more than a signed 32-bit integer holds. GameMetrics
    // fails on it although only appCloud was marked broken, hence two logged errors and one call.
    all.ReportPurchase({25'000'000, 0}, "IRR", "p", "secret receipt");
    EXPECT_EQ(clients.calls, QStringList{"appStats revenue 25000000000000 IRR p secret receipt"});
    ASSERT_EQ(logger.lines.size(), 2);
    EXPECT_TRUE(logger.lines[0].startsWith("error [GameMetricsPurchaseRevenueReporter] Failed to report purchase "
                                           "(productId=p, price=25000000, currency=IRR)"));
    // The error text names product, price and currency; the receipt must stay out of the log.
    EXPECT_FALSE(logger.lines.join('\n').contains("secret"));
}

TEST_F(RevenueTest, AdvertsAndCurrenciesAreReported)
{
    AppStatsAdRevenueReporter(clients, logger).ReportAdRevenue({1234, 1}, "IRR", "net", "energy-x2", "estimated");
    GameMetricsCurrencyResourceEventReporter currencies(clients, logger);
    currencies.ReportSource(CurrencyKey::Coin, 150, "shop", "p1");
    // A change of 0 is not reported, so only the source shows up below.
    currencies.ReportSink(CurrencyKey::Money, 0, "shop", "p1");
    EXPECT_EQ(clients.calls, (QStringList{"appStats adRevenue 123.4 IRR net energy-x2 estimated",
                                          "gameMetrics Source Coin 150 shop p1"}));
}

TEST(DecimalAmountTest, UnitsAreCutOffNeverRounded)
{
    // -12.399 in tenths is -123.99, cut toward zero to -123.
    EXPECT_EQ((DecimalAmount{-12399, 3}.In(1)), -123);
    EXPECT_EQ((DecimalAmount{5, 0}.In(3)), 5000);
    // A ninth of the largest value no longer fits once multiplied by ten, and the conversion
    // throws instead of wrapping around.
    EXPECT_THROW((DecimalAmount{INT64_MAX / 9, 0}.In(1)), std::overflow_error);
}
