/*
 * Small tests for the foundation helpers: the logger, digit and text tools, feature state,
 * collection functions and enumerations. They share no fixture, and each builds what it needs on
 * the spot. The expected values fix the edges that callers may lean on, such as which duplicate
 * wins, what a miss returns and when letter case matters.
 */
#include "foundation/collections/CollectionExtensions.h"
#include "foundation/enumeration/Enumeration.h"
#include "foundation/logging/EngineRestLogger.h"
#include "foundation/state/FeatureState.h"
#include "foundation/text/DigitNormalizer.h"
#include "foundation/text/TextUtility.h"
#include "tests/support/LogCapture.h"

#include <gtest/gtest.h>

#include <map>
#include <string>
#include <vector>

TEST(EngineRestLoggerTest, WritesFromItsLevelOnWithItsTagsOnTheRightChannel)
{
    LogCapture log;
    EngineRestLogger logger(LogLevel::Info);
    logger.Debug("a");
    logger.Info("b");
    // An empty exception pointer is allowed and adds no text after the line break, while a real
    // one adds its type and message.
    logger.Warn(std::exception_ptr(), "c");
    logger.Error(std::make_exception_ptr(std::runtime_error("lost")), "d");
    // The level can be changed on a living logger, and None silences even errors.
    logger.MinLevel = LogLevel::None;
    logger.Error("e");
    EngineRestLogger(LogLevel::Debug, "Net").Debug("f");
    EngineRestLogger(LogLevel::Debug, "").Warn("g");
    EXPECT_EQ(log.lines,
              (QStringList{"plain [INFO] b", "warning [WARN] c\n", "error [ERROR] d\nstd::runtime_error: lost",
                           "plain [DEBUG] [Net] f", "warning [WARN] [] g"}));
}

TEST(DigitNormalizerTest, ReadsThreeAlphabetsOfDigits)
{
    EXPECT_EQ(DigitNormalizer::ToAsciiDigits("۰۹۱۲ ٠٩١٢ ab"), "0912 0912 ab");
    // Plus, space and dash fall away, and Persian and Arabic digits may be mixed in one text.
    EXPECT_EQ(DigitNormalizer::DigitsOnly("+۹۸ ۹۱-٢"), "98912");
    EXPECT_EQ(DigitNormalizer::DigitsOnly({}), "");
}

TEST(TextUtilityTest, ColoursInAndOut)
{
    // The alpha of 10 is dropped: the tag holds red, green and blue only.
    EXPECT_EQ(TextUtility::GetColorRichText("x", QColor(255, 0, 0, 10)), "<color=#FF0000>x</color>");
    EXPECT_EQ(TextUtility::GetBoldRichText(TextUtility::Escape("<a>")), "<b>&lt;a&gt;</b>");
    struct Case
    {
        const char* text;
        QColor color;
    };
    // Short forms double each digit, so 1 becomes hex 11 = 17 and 8 becomes hex 88 = 136. The hash
    // may be left out and alpha comes last. Colour names and other lengths give the fallback.
    for (const Case& c : {Case{"#12f", QColor(17, 34, 255)}, Case{"12f8", QColor(17, 34, 255, 136)},
                          Case{"#102030", QColor(16, 32, 48)}, Case{"10203040", QColor(16, 32, 48, 64)},
                          Case{"red", Qt::white}, Case{"#12345", Qt::white}, Case{"", Qt::white}})
        EXPECT_EQ(ParseColor(c.text, Qt::white), c.color) << c.text;
    EXPECT_EQ(ColorLegibilityExtensions::ToLegibleTextColor(QColor(0, 0, 0, 127)), QColor(255, 255, 255));
    EXPECT_EQ(ColorLegibilityExtensions::ToLegibleTextColor(QColor(128, 128, 128)), QColor(128, 128, 128));
}

TEST(FeatureStateTest, OnlyARealChangeIsTold)
{
    FeatureState state;
    QStringList told;
    const Subscription link =
        state.PropertyChanged.Subscribe([&](FeatureState&, const QString& name) { told << name; });
    // A feature starts switched on, so this is no change. The first false is one, and the second
    // is not.
    state.SetIsFeatureOn(true);
    state.SetIsFeatureOn(false);
    state.SetIsFeatureOn(false);
    EXPECT_EQ(told, QStringList{"IsFeatureOn"});
}

TEST(CollectionExtensionsTest, FindsAddsAndSelects)
{
    const std::vector<int> items{5, 7, 9, 7};
    // The first match counts: 7 stands at 1 and at 3.
    EXPECT_EQ(EnumerableExtensions::FindIndex(items, [](int x) { return x > 6; }), 1);
    EXPECT_EQ(EnumerableExtensions::IndexOf(items, 7), 1);
    EXPECT_EQ(EnumerableExtensions::IndexOf(items, 1), -1);
    std::map<std::string, int> source{{"b", 9}, {"c", 3}};
    // The added entries win over those already there, so b goes from 9 to 2, and c stays.
    DictionaryExtensions::AddRange(source, {{"a", 1}, {"b", 2}});
    EXPECT_EQ(source, (std::map<std::string, int>{{"a", 1}, {"b", 2}, {"c", 3}}));
    std::vector<int> selected;
    // The index is the place in the source, not among the chosen: 5 at 0 gives 50 and 9 at 2 gives
    // 92.
    for (const int value : LinqExtensions::SelectByFilter(
             items, [](int, int index) { return index % 2 == 0; }, [](int x, int index) { return x * 10 + index; }))
        selected.push_back(value);
    EXPECT_EQ(selected, (std::vector<int>{50, 92}));
    // The vector is a temporary that ends with this statement, so the result must own it to be
    // walked afterwards.
    auto ofAList = LinqExtensions::SelectByFilter(
        std::vector<std::string>{"a", "b"}, [](const std::string&, int index) { return index == 1; },
        [](const std::string& text, int) { return text; });
    EXPECT_EQ(*ofAList.begin(), "b") << "the list was made in the call";
}

namespace {
struct Size : Enumeration
{
    using Enumeration::Enumeration;
    static const Size Small, Large;
    // The list that lookups go through: a new member must be added here to be found.
    static std::vector<const Size*> Members() { return {&Small, &Large}; }
};
const Size Size::Small(1, "small"), Size::Large(2, "large");
struct Colour : Enumeration
{
    using Enumeration::Enumeration;
};
}

TEST(EnumerationTest, MembersAreFoundByValueAndNameAndAMissSaysWhat)
{
    EXPECT_EQ(&Enumeration::FromValue<Size>(2), &Size::Large);
    EXPECT_EQ(&Enumeration::FromName<Size>("small"), &Size::Small);
    // Equals minds the type, so two kinds with the value 1 differ, whereas CompareTo looks at the
    // value alone.
    EXPECT_FALSE(Size::Small.Equals(std::make_unique<Colour>(1, "red").get()));
    EXPECT_EQ(Size::Small.CompareTo(Colour(1, "red")), 0);
    EXPECT_EQ(Enumeration::AbsoluteDifference(Size::Small, Size::Large), 1);
    try
    {
        // Names are matched by exact letter case, so this must throw.
        Enumeration::FromName<Size>("Small");
        FAIL();
    }
    catch (const std::exception& e)
    {
        EXPECT_TRUE(QString(e.what()).startsWith("'Small' is not a valid display name in ")) << e.what();
        EXPECT_TRUE(QString(e.what()).endsWith("Size"));
    }
}
