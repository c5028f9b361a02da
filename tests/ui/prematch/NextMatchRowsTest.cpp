/*
 * Tests the two builders that turn a verdict and a list of starters into the rows of the
 * next-match page, without page or server. Rows parses verdict text into the state the check
 * builder takes, so the cases also cover how fields that are left out or null are read. The first
 * two tests settle which checks are listed and which of them offer a fix, the last which starters
 * keep the match from starting.
 */
#include "ui/prematch/nextmatch/NextMatchRows.h"
#include "services/lineup/RecoveryCountdownFormatter.h"

#include <gtest/gtest.h>

namespace {
// With tires false the match costs no stamina, and the checks about tiredness are left out.
std::vector<IssueRowModel> Rows(const char* verdict, bool tires = true)
{
    return PreMatchCheckRowBuilder().Build(ParseJson(QByteArray(verdict)).get<PreMatchState>(), tires);
}
QStringList Codes(const std::vector<IssueRowModel>& rows)
{
    QStringList codes;
    for (const IssueRowModel& row : rows)
        codes << row.Code;
    return codes;
}
}

TEST(NextMatchRowsTest, TheServersChecksAreShownAsFarAsTheyMatter)
{
    // The nameless check has no text and is dropped, the passed one stays but loses its fix, and
    // the issues are ignored because there are checks. Without tiring, tired and exhausted go as
    // well, which leaves injured and red_card.
    const char* const verdict = R"({"checks":[{"code":"injured","text":"a","severity":"blocking"},
        {"code":"tired","text":"b","severity":"warning"},{"code":"exhausted","text":"c"},{"code":"nameless","text":""},
        {"code":"red_card","text":"d","passed":true,"fix":{"kind":"heal_severe","currency":"health_point","cost":3}}],
        "issues":[{"code":"other","text":"x"}]})";
    const std::vector<IssueRowModel> all = Rows(verdict);
    EXPECT_EQ(Codes(all), (QStringList{"injured", "tired", "exhausted", "red_card"}));
    EXPECT_TRUE(all[0].Blocking);
    EXPECT_TRUE(all[3].Passed);
    EXPECT_FALSE(all[3].HasFix) << "nothing is to be mended there";
    EXPECT_EQ(Codes(Rows(verdict, false)), (QStringList{"injured", "red_card"}));

    // The closing brace is left off so that two endings can follow. With the brace alone the
    // issues stand in for the checks; with an empty checks array that array counts, and no row is
    // built.
    const char* const issues = R"({"issues":[{"code":"tired","text":"b"},{"code":"other","text":"x"}])";
    EXPECT_EQ(Codes(Rows((QByteArray(issues) + "}").constData())), (QStringList{"tired", "other"}));
    EXPECT_TRUE(Rows((QByteArray(issues) + R"(,"checks":[]})").constData()).empty());
    EXPECT_TRUE(Rows("{}").empty());
    EXPECT_TRUE(PreMatchCheckRowBuilder().Build({}, true).empty());
}

TEST(NextMatchRowsTest, OnlyWhatCanBePaidHasAButton)
{
    const struct
    {
        const char* fix;
        bool isOffered;
        // Cases that offer nothing keep this value, so the test also pins the currency of a row
        // without a fix.
        CurrencyKey currency = CurrencyKey::Coin;
    } cases[] = {
        {R"({"kind":"heal_severe","currency":"health_point","cost":3})", true, CurrencyKey::Health},
        {R"({"kind":"restore_stamina","currency":"stamina_point","cost":1})", true, CurrencyKey::Stamina},
        {R"({"kind":"restore_stamina","currency":"stamina_point","cost":0})", false},
        {R"({"kind":"restore_stamina","currency":"money","cost":5})", false},
        {R"({"kind":"","currency":"health_point","cost":5})", false},
        {R"({"kind":"optimize","currency":"money","cost":300})", true, CurrencyKey::Money},
        {R"({"kind":"optimize","currency":"money","cost":0})", true, CurrencyKey::Money},
        {R"({"kind":"optimize","currency":"money","cost":-1})", false},
        {"null", false},
    };
    for (const auto& one : cases)
    {
        SCOPED_TRACE(one.fix);
        const QByteArray verdict = R"({"checks":[{"code":"c","text":"t","fix":)" + QByteArray(one.fix) + "}]}";
        const IssueRowModel row = Rows(verdict.constData()).at(0);
        EXPECT_EQ(row.HasFix, one.isOffered);
        EXPECT_EQ(row.Currency, one.currency);
        // Among the offered cases money occurs only with optimizing, so the currency is enough to
        // tell which rows must be marked so.
        EXPECT_EQ(row.IsOptimize, one.isOffered && one.currency == CurrencyKey::Money);
    }
}

TEST(NextMatchRowsTest, WhoMayNotPlayKeepsTheMatchFromStarting)
{
    const auto starter = [](int id, PlayerInjuryLevel injury, ContractStatus contract) {
        StarterInfo info;
        info.CardId = id;
        info.Injury = injury;
        info.Contract = contract;
        return info;
    };
    using enum PlayerInjuryLevel;
    // The second list holds card ids that may not play: 2 is among the starters, 99 is not and
    // must have no effect.
    const auto rows = NextMatchPlayerRowBuilder().Build(
        {starter(1, None, ContractStatus::Ok), starter(2, None, ContractStatus::Ok),
         starter(3, Minor, ContractStatus::Expiring), starter(4, Severe, ContractStatus::Ok),
         starter(5, None, ContractStatus::Expired)},
        {2, 99});
    // One pair for each card from 1 to 5. Card 3 shows that the two flags are not opposites: a
    // minor injury with an expiring contract makes him unfit, yet does not block the kickoff. Card
    // 2 is blocked by the list, 4 by a severe injury and 5 by an expired contract.
    const std::vector<std::pair<bool, bool>> fitAndBlocking{
        {true, false}, {false, true}, {false, false}, {false, true}, {false, true}};
    for (std::size_t i = 0; i < rows.size(); ++i)
        EXPECT_EQ(std::pair(rows[i].IsFit(), rows[i].BlocksKickoff), fitAndBlocking[i]) << i + 1;
}
