/*
 * Checks how records are read from JSON and written back. Each record lists its members in
 * `Fields`, and `ParseJson(...).get<T>()` and `WriteJson(Json(...))` are run on such records. The
 * cases cover missing and null keys, numbers out of range, and input that is broken or of the
 * wrong shape.
 */
#include "engine/json/Json.h"

#include <gtest/gtest.h>

#include <map>

namespace {
struct Owner
{
    QString name = "nobody";
    static constexpr auto Fields() { return FieldList(Field("name", &Owner::name)); }
};
enum class Mood
{
    Sad,
    Glad,
};
// The highest mood, the bound to which larger numbers are pulled back.
constexpr Mood LastOf(Mood)
{
    return Mood::Glad;
}
struct Card
{
    qint64 id = 0;
    int level = 1;
    std::optional<int> stars;
    // Two layers tell two cases apart: the outer one is empty when the key is missing, the inner
    // one when the key is null.
    std::optional<std::optional<int>> contract;
    std::vector<Owner> owners;
    std::map<std::string, double> scores;
    static constexpr auto Fields()
    {
        return FieldList(Field("id", &Card::id), Field("level", &Card::level), Field("stars", &Card::stars),
                         Field("contract", &Card::contract), Field("owners", &Card::owners),
                         Field("scores", &Card::scores));
    }
};
}

TEST(JsonTest, RecordsKeepDefaultsTellNullFromMissingAndCarryLongNumbers)
{
    // The id is 2^53 + 1, which a double would round to 9007199254740992. `later` is no field of
    // Card and is passed over.
    const Card card = ParseJson(QByteArray(R"({"id":9007199254740993,"level":null,"later":[1],"contract":null,
        "owners":[{"name":"آرش"},{}]})"))
                          .get<Card>();
    EXPECT_EQ(card.id, 9007199254740993);
    EXPECT_EQ(card.level, 1);
    EXPECT_FALSE(card.stars);
    ASSERT_TRUE(card.contract);
    EXPECT_FALSE(*card.contract);
    EXPECT_EQ(card.owners.at(0).name, "آرش");
    EXPECT_EQ(card.owners.at(1).name, "nobody");
    EXPECT_FALSE(ParseJson(QByteArray("{}")).get<Card>().contract);
    // The keys come in the order of `Fields`. The empty `stars` is left out, while the null
    // `contract` is written.
    EXPECT_EQ(
        WriteJson(Json(card)),
        R"({"id":9007199254740993,"level":1,"contract":null,"owners":[{"name":"آرش"},{"name":"nobody"}],"scores":{}})");
}

TEST(JsonTest, ANumberOutOfItsRangeReadsAsTheNearestWithin)
{
    struct Seat
    {
        std::optional<Mood> mood;
        std::optional<int> row;
        static constexpr auto Fields()
        {
            return FieldList(Field("mood", &Seat::mood), PlaceField("row", &Seat::row, 10));
        }
    };
    EXPECT_EQ(WriteJson(Json(Seat{Mood::Glad, 3})), R"({"mood":1,"row":3})");
    // 18446744073709551615 is 2^64 - 1 and 1e300 fits no integer type; both must end at Glad
    // instead of wrapping round.
    for (const auto& [number, mood] :
         {std::pair("-7", Mood::Sad), std::pair("0", Mood::Sad), std::pair("1", Mood::Glad), std::pair("2", Mood::Glad),
          std::pair("18446744073709551615", Mood::Glad), std::pair("1e300", Mood::Glad)})
        EXPECT_EQ(ParseJson("{\"mood\":" + QByteArray(number) + '}').get<Seat>().mood, mood) << number;
    // The 10 given to `PlaceField` is the highest row.
    EXPECT_EQ(ParseJson(QByteArray(R"({"row":2147483647})")).get<Seat>().row, 10);
    EXPECT_FALSE(ParseJson(QByteArray(R"({"row":null})")).get<Seat>().row);
}

TEST(JsonTest, BadInputIsAnErrorAndNeverACrash)
{
    // The first two texts are no complete JSON; the rest parse but have the wrong type somewhere.
    for (const char* text : {"", "{", "[]", "3", R"({"id":"x"})", R"({"owners":{}})", R"({"owners":[3]})",
                             R"({"scores":[1]})", R"({"owners":[{"name":5}]})"})
        EXPECT_THROW(ParseJson(QByteArray(text)).get<Card>(), std::exception) << text;
    // The byte FF never occurs in UTF-8, so it is written as the replacement character U+FFFD
    // instead of failing.
    EXPECT_EQ(WriteJson(Json(std::string("a\xff"))), "\"a\xEF\xBF\xBD\"");
}
