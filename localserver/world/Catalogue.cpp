/*
 * Builds a fixed world of leagues, clubs and footballers in memory and looks people up by number.
 * The first call of Get() runs the constructor, which walks the league plans, then their clubs,
 * then the twelve roles of a squad. All of it draws from a single seeded generator, so what a
 * person becomes depends on how many draws came before him. Clubs and cards point to their league
 * and club by index from 0, while the ids given out start at 1 or 101. Find() relies on the cards
 * lying in the order of their ids.
 */
#include "localserver/world/Catalogue.h"

#include "engine/random/Random.h"

#include <QStringList>

#include <set>

namespace {
// Another seed gives other people under the same ids. So does a change in the number or order of
// draws, or in the length of a word list: everybody made after that point may differ.
constexpr quint64 seed = 20261222;
// Seven leagues of eight clubs with twelve men make 672 cards, so the ids run from 101 to 772.
constexpr int firstCardId = 101;
// The constructor reads this many clubs from a plan without looking at the length of its list, so
// a plan needs at least eight.
constexpr int clubsInLeague = 8;
// Also the length of squadRoles. Raising it without adding rows there would leave empty role
// lists, and a card needs at least one place to be finished.
constexpr int playersInClub = 12;
// Fixed rather than read from the clock, so birth dates come out the same whenever the program
// runs.
constexpr int thisYear = 2026;

/// How people of a country are called. A family name is put together from two halves, so that it sounds right and is
/// nobody's: every first half goes with every second one.
struct People
{
    const char* country;
    const char* shortName;
    QStringList given;
    QStringList familyHeads;
    QStringList familyTails;
};

// Searches by the short code. The reference points into a static table, so it stays valid while
// the program runs.
const People& PeopleOf(const QString& shortName)
{
    static const People all[] = {
        {"ایران",
         "ir",
         {"کاوه",  "آرش",   "سینا",   "پویا",  "بهزاد",   "مازیار",   "سهراب", "کیان",  "آرمان",
          "بردیا", "نیما",  "شاهین",  "فرزاد", "هومن",    "ایلیا",    "رامین", "یاشار", "سیاوش",
          "مهیار", "پدرام", "دانیال", "شهاب",  "امیرعلی", "محمدجواد", "حسین",  "مهدی"},
         {"سبلان", "الوند", "هیرمند", "ارس",    "زاگرس", "هامون", "بینالود", "تفتان", "جاجرم",  "مهرگان",
          "آبتین", "نوشاد", "آذرخش",  "بامداد", "رخشان", "فرهود", "هیراد",   "شبدیز", "سپیدار", "کوهسار"},
         {"‌پور", "‌زاده", "‌نیا", "‌فر", "‌نژاد", "‌منش", "ی", "یان", "ی‌راد"}},
        {"فرانسه",
         "fr",
         {"لوکا", "ماتیس", "ژولین", "انزو", "بازیل", "رمی", "تئو", "نوآ", "آدرین", "فلورین", "یان", "کلمان", "مامادو",
          "ایسا"},
         {"مونت", "شانت", "کورن", "برن", "دلم", "ژرم", "والر", "بلم", "فورن", "مارت", "لاورن", "تیرن"},
         {"یه", "وال", "وآ", "ان", "و", "یل"}},
        {"آلمان",
         "de",
         {"یوناس", "لوکاس", "فلیکس", "تیلو", "ماریوس", "نیکلاس", "اولی", "هنریک", "موریتس", "یانیک", "برند", "تیم"},
         {"اشتاین", "گرون", "هاگن", "لیندن", "زیلبر", "کرون", "راین", "بوخن", "آیشن", "هولتس", "رُزن", "فالکن"},
         {"مان", "هوفر", "باخر", "فلد", "ریگ", "هاوزر"}},
        {"ایتالیا",
         "it",
         {"لورنزو", "متئو", "الیا", "ریکاردو", "نیکولو", "تومازو", "سیمونه", "جاکومو", "دیه‌گو", "پیترو",
          "فیلیپو", "ساموئله"},
         {"مونت", "بیانچ", "کامپ", "والد", "فیور", "لاگ", "سرن", "توران", "کاستل", "مارین", "جربان", "ورد"},
         {"ینی", "ونی", "الدی", "انو", "اتی", "اتو"}},
        {"اسپانیا",
         "es",
         {"آلوارو", "هوگو", "مارکوس", "ایکر", "رائول", "سرخیو", "ادوین", "پابلو", "اونای", "گایزکا", "آدریان", "بوریس"},
         {"مونت", "آلمن", "کورد", "سرن", "بالم", "تورن", "اسپین", "گارت", "لوسن", "ویلار", "کاستر", "مارن"},
         {"انو", "وندا", "یدو", "ارو", "یگا", "وسا"}},
        {"انگلستان",
         "gb-eng",
         {"هری", "اولیور", "جک", "کالوم", "ریس", "لوئیس", "جود", "تایلر", "الیوت", "نیتن", "آرون", "بن"},
         {"هارن", "وین", "لین", "تورن", "میپل", "رد", "استون", "ویل", "الدر", "نور", "هیزل", "مارلن"},
         {"فورد", "تون", "بروک", "وود", "شاو", "بری", "کومب"}},
        {"برزیل",
         "br",
         {"تیاگو", "برونو", "ولینگتون", "کایو", "رودریگو", "ایگور", "ماتئوس", "لئاندرو", "ویتور", "دنیس"},
         {"آرا", "کاما", "گوارا", "ایتا", "ژاکا", "تابا", "پیرا", "مارا"},
         {"بیرا", "تینگا", "ژیبا", "کوارا", "ناتوبا"}},
        {"ژاپن",
         "jp",
         {"هاروتو", "رن", "سوتا", "کنجی", "دایکی", "ریو", "یوتو", "تاکومی"},
         {"ایشی", "هانا", "موری", "تسوکی", "آکا", "نوما", "شیرا"},
         {"زاکی", "ماتسو", "نوبه", "ساوا", "گاوا", "هارا"}},
        {"عراق",
         "iq",
         {"حیدر", "علی", "مهند", "سیف", "کرار", "یاسر", "عمار", "حسام"},
         {"ال"},
         {"فراتی", "واسطی", "سومری", "بابلی", "رافدی", "نخیلی", "میسانی", "سنجاری", "دجلاوی"}},
        {"هلند",
         "nl",
         {"دان", "سم", "یسه", "تایس", "لارس", "یوریس", "میلان", "برام"},
         {"فان ", "فان در ", "دی "},
         {"وال", "مولن", "بوش", "استروم", "لیند", "هیده", "فلد", "هاون"}},
        {"کرواسی",
         "hr",
         {"لوکا", "ایوان", "مارین", "نیکو", "دومینیک", "توما", "برونو", "یوسیپ"},
         {"زلات", "گران", "پلان", "دراگ", "یاسن", "لوبن", "ویرن", "بوران"},
         {"یچ", "وویچ", "اریچ", "ووسیچ"}},
    };
    for (const People& people : all)
        if (shortName == QLatin1String(people.shortName))
            return people;
    // An unknown code quietly becomes the first people of the table. A mistyped guest code in a
    // plan therefore shows up as wrong names, not as an error.
    return all[0];
}

/// Halves of a word are kept apart only where their letters would join.
QString FamilyName(const QString& head, const QString& tail)
{
    // Letters that do not join to the one after them. A head that ends in one of these needs no
    // separator.
    static const QString letters = QStringLiteral("اآدذرزژو");
    // U+200C is the zero-width non-joiner that some tails begin with. After a head ending in dal
    // it is cut off by mid(1); after one ending in nun it stays, or the two halves would run
    // together. Tails without it are appended as they are. The head must not be empty when back()
    // is reached.
    const bool isApart = tail.startsWith(QChar(0x200c)) && letters.contains(head.back());
    return head + (isApart ? tail.mid(1) : tail);
}

struct ClubPlan
{
    const char* name;
    ClubLook look;
};
struct LeaguePlan
{
    const char* code;
    const char* name;
    const char* country;
    const char* shortName;
    // The middle for the levels of the clubs, which in turn are the middle for the overall of
    // their players.
    double level;
    QStringList guests; // where its foreign players come from
    LeagueLook look;
    std::vector<ClubPlan> clubs;
};

// The order of the plans decides the league indexes and ids, and which draws a league gets.
// Putting a new league anywhere but at the end renumbers the clubs and cards behind it. The first
// league is also treated differently: the constructor gives it fewer foreigners.
const std::vector<LeaguePlan>& Plans()
{
    using enum CrestShape;
    using enum ShirtPattern;
    static const std::vector<LeaguePlan> plans{
        {"azadegan",
         "لیگ آزادگان ایران",
         "ایران",
         "ir",
         60,
         {"iq"},
         {0x1F9D57, 0x0B4A2B, 0xFFFFFF, "flame"},
         {{"کشت‌کاران ارس", {Round, Halves, 0x1E8A4C, 0xF4F1E4, 0xF2C230, "wheat", 1352}},
          {"صنعت البرز", {Hexagon, Plain, 0xE8701A, 0x1F2226, 0xE9EDF2, "gear-hammer", 1346}},
          {"دریای نور", {Shield, Hoops, 0x3FA9DE, 0xFFFFFF, 0x12395C, "cut-diamond", 0}},
          {"کویر سرخ", {Pennant, Band, 0xB83224, 0xE8C48A, 0x4A140E, "camel", 1361}},
          {"پل سفید", {Heater, Sash, 0xF3F5F8, 0x1C3F7C, 0x1C3F7C, "arch-bridge", 0}},
          {"چشمهٔ آفتاب", {Round, Plain, 0xF3B61F, 0x1D4E89, 0xFFFFFF, "heraldic-sun", 1357}},
          {"کارون‌بان", {Cartouche, Stripes, 0x14406B, 0x43C0D8, 0xFFFFFF, "river", 0}},
          {"سرو جنوب", {Swiss, Chevron, 0x0F5B3C, 0xFFFFFF, 0xD9B44A, "pine-tree", 1349}}}},
        {"persian_gulf",
         "لیگ خلیج فارس",
         "ایران",
         "ir",
         65,
         {"iq", "br", "hr"},
         {0x1787C9, 0x0A2E63, 0xFFFFFF, "dolphin"},
         {{"ستارگان البرز", {Swiss, Plain, 0x14224F, 0x27408C, 0xF5C945, "polar-star", 1338}},
          {"موج خلیج", {Round, Hoops, 0x0E9AA7, 0xFFFFFF, 0x073B4C, "big-wave", 1342}},
          {"پولاد زاگرس", {Hexagon, Halves, 0x59636F, 0xC5302B, 0xF0F2F5, "anvil", 1350}},
          {"شاهین سبلان", {Shield, Stripes, 0xC8202F, 0xFFFFFF, 0x2B0A0E, "hawk-emblem", 0}},
          {"آبی‌پوشان شمال", {Pennant, Plain, 0x1F6FD6, 0x0D3A7A, 0xFFFFFF, "heron", 1345}},
          {"نگین کویر", {Cartouche, Quarters, 0x6B2FA0, 0xF0D9A8, 0xF2C14E, "gem-pendant", 0}},
          {"یاران دماوند", {Heater, Chevron, 0x2D6CB5, 0xFFFFFF, 0xD7263D, "peaks", 1340}},
          {"بندر نو", {Round, Pinstripes, 0x17324D, 0xE76F1E, 0xFFFFFF, "anchor", 1359}}}},
        {"ligue1",
         "لیگ 1 فرانسه",
         "فرانسه",
         "fr",
         69,
         {"br", "hr", "nl", "es"},
         {0x2B4EBF, 0x101F5E, 0xD8F24A, "eagle-head"},
         {{"المپ لاوَند", {Round, Band, 0x8E6BC8, 0xFFFFFF, 0x3B2468, "lotus", 1908}},
          {"راسینگ بوآمون", {Shield, Halves, 0x0D5C3F, 0xF2E6C9, 0xF2E6C9, "horse-head", 0}},
          {"سن‌تِلیه", {Heater, Quarters, 0x1B3FA0, 0xD62839, 0xF7D154, "fleur-de-lys", 1899}},
          {"اتوال دو نور", {Hexagon, Sash, 0x101A33, 0x4CC3F0, 0xFFFFFF, "stars-stack", 0}},
          {"ژیمنا ووژ", {Swiss, Plain, 0x25603A, 0x123A20, 0xF3EBD3, "stag-head", 1921}},
          {"آواله مارن", {Pennant, Hoops, 0xF2C335, 0x2B59A8, 0x1A2F57, "windmill", 0}},
          {"رِد کوته", {Round, Stripes, 0xD2222D, 0x1B1B1F, 0xFFFFFF, "rooster", 1904}},
          {"پور سالین", {Cartouche, Chevron, 0x5FB7D4, 0xFFFFFF, 0x173F5F, "sailboat", 0}}}},
        {"bundesliga",
         "بوندسلیگا آلمان",
         "آلمان",
         "de",
         72.5,
         {"fr", "hr", "jp", "nl"},
         {0xD7202B, 0x6E0B14, 0xFFFFFF, "eagle-emblem"},
         {{"آیشن‌والد", {Round, Plain, 0x1C7A3F, 0x0D4221, 0xFFFFFF, "oak", 1900}},
          {"راین‌فلد 04", {Diamond, Stripes, 0x1550A8, 0xFFFFFF, 0xFFFFFF, "trident", 0}},
          {"نوردهافن", {Round, Hoops, 0x0F2F55, 0xE9EDF2, 0xD9A441, "ship-wheel", 1896}},
          {"گرونشتات", {Shield, Sash, 0x58A618, 0xFFFFFF, 0x1E3C0A, "bear-head", 0}},
          {"بوخن‌برگ", {Heater, Halves, 0x8C1C2B, 0x22252B, 0xE6E8EC, "boar", 1911}},
          {"زیلبرزه", {Diamond, Plain, 0xA9B4C2, 0x5D6B7D, 0x1B2A41, "swan", 0}},
          {"لیندن‌هایم", {Swiss, Band, 0xF0D12E, 0x1E1E1E, 0x1E1E1E, "linden-leaf", 1909}},
          {"کرون‌تال", {Hexagon, Quarters, 0xC11A2B, 0xFFFFFF, 0xE9B93A, "crown", 0}}}},
        {"seriea",
         "سری A ایتالیا",
         "ایتالیا",
         "it",
         76,
         {"br", "fr", "hr", "es"},
         {0x0B6FB8, 0x08315A, 0x39D4B1, "laurel-crown"},
         {{"مونته‌روسو", {Cartouche, Halves, 0xB5202E, 0x2A1215, 0xF1D9A0, "mountaintop", 1907}},
          {"لاگو آزورو", {Round, Stripes, 0x1A6FC4, 0x0C1B33, 0xF0C75E, "circling-fish", 0}},
          {"فیورانو 1911", {Diamond, Plain, 0x6A2C91, 0x3D1259, 0xFFFFFF, "trefoil-lily", 0}},
          {"کاستل‌ونتو", {Heater, Cross, 0xFFFFFF, 0xC4212F, 0x1E2B4A, "tower-flag", 1898}},
          {"والدورا", {Shield, Chevron, 0xD9A520, 0x7A1C1F, 0x4A1012, "griffin-symbol", 1926}},
          {"پورتو سِرِن", {Cartouche, Hoops, 0x0F8C8C, 0xF5F1E6, 0x0B3C49, "mermaid", 0}},
          {"تورِ بیانکا", {Swiss, Stripes, 0x17181C, 0xF5F5F5, 0xE0B040, "white-tower", 1897}},
          {"ماریسکا", {Pennant, Sash, 0x7EC8E3, 0xFFFFFF, 0x14507A, "seahorse", 0}}}},
        {"laliga",
         "لالیگا اسپانیا",
         "اسپانیا",
         "es",
         79,
         {"br", "fr", "hr", "it"},
         {0xF0432F, 0x7E1310, 0xFFD23F, "sun"},
         {{"ریو آلتو", {Round, Plain, 0xF4F4F2, 0xC9D3E0, 0x2E5AA8, "waterfall", 1902}},
          {"آتلتیک سرانو", {Heater, Stripes, 0xCE2233, 0xFFFFFF, 0x1C2C5B, "charging-bull", 1903}},
          {"کوستا ورده", {Pennant, Stripes, 0x159A54, 0xFFFFFF, 0xF2C230, "palm-tree", 0}},
          {"مونتالبا", {Shield, Quarters, 0x274C8E, 0xB51E36, 0xF2CF63, "ram-profile", 1899}},
          {"اسپیگا", {Diamond, Plain, 0xF4C316, 0xC98E05, 0x1D3F72, "sunflower", 0}},
          {"ویا نوئوا", {Hexagon, Band, 0x1D3461, 0xF06C2E, 0xFFFFFF, "compass", 1923}},
          {"بالکون دِل مار", {Round, Halves, 0x5FC0E8, 0x1B4F8C, 0xFFF3D6, "sunrise", 0}},
          {"لوس تورِس", {Cartouche, Cross, 0x5C2A86, 0xF3E9D2, 0xF3E9D2, "stone-tower", 1912}}}},
        {"epl",
         "لیگ برتر انگلیس",
         "انگلستان",
         "gb-eng",
         82,
         {"br", "fr", "es", "nl", "jp"},
         {0x5A1E8C, 0x26093F, 0x2BF0A8, "crown"},
         {{"هاروبروک سیتی", {Round, Plain, 0x6CB4E4, 0x2E7FB8, 0x14284B, "deer", 1880}},
          {"وین‌فورد", {Shield, Halves, 0x0F2C59, 0xF2B41B, 0xF2B41B, "owl", 0}},
          {"اَشتون رووِرز", {Heater, Quarters, 0x1F4FA3, 0xFFFFFF, 0xD4213D, "viking-helmet", 1875}},
          {"نورث‌شاو", {Hexagon, Stripes, 0x16171B, 0xF4F4F4, 0x2AA5C0, "wolf-head", 0}},
          {"اِلدربری یونایتد", {Shield, Plain, 0xC4152B, 0x7A0A19, 0xF6D35B, "lion", 1892}},
          {"رِدوود", {Swiss, Sash, 0xE4572E, 0xFFFFFF, 0x3A1309, "fox-head", 1901}},
          {"کلی‌تون", {Pennant, Pinstripes, 0x7B1E3C, 0x9FD0EA, 0x9FD0EA, "raven", 0}},
          {"وایت‌هاربر", {Round, Band, 0xFDFDFD, 0x12407A, 0xD92D3A, "lighthouse", 1884}}}},
    };
    return plans;
}

/// What a man of a squad's twelve places can play, the best first, with how much worse he is at each.
const std::vector<std::pair<const char*, int>> squadRoles[playersInClub] = {
    {{"GK", 0}},
    {{"LB", 0}, {"LMF", 7}},
    {{"CBL", 0}, {"CBR", 1}, {"DMF-L", 9}},
    {{"CBR", 0}, {"CBL", 1}},
    {{"RB", 0}, {"RMF", 7}},
    {{"DMF-M", 0}, {"CMF-M", 3}, {"CBL", 10}},
    {{"CMF-R", 0}, {"CMF-M", 1}, {"AMF-R", 4}},
    {{"LMF", 0}, {"LWF", 5}},
    {{"RMF", 0}, {"RWF", 4}},
    {{"AMF-M", 0}, {"CMF-M", 4}, {"CF-M", 8}},
    {{"CF-M", 0}, {"CF-L", 1}, {"CF-R", 1}},
    {{"CF-R", 0}, {"RWF", 3}, {"AMF-R", 9}},
};

/// Sums of draws gather in the middle, as people do.
double Around(IRandom& random, double middle, double spread)
{
    // If a draw is uniform between 0 and 1, four of them add up to 2 on average with a deviation
    // of about 0.58. Times 1.7 that is close to 1, so spread acts as the standard deviation.
    // Nothing lies further out than 3.4 spreads: a middle of 60 with a spread of 1.5 stays within
    // 54.9 and 65.1.
    return middle + spread * (random.Value() + random.Value() + random.Value() + random.Value() - 2) * 1.7;
}
}

const Catalogue& Catalogue::Get()
{
    // Built on the first call, and the language lets one thread do it while others wait. Pointers
    // to its cards can be kept, since the object is const and lives until the program ends.
    static const Catalogue catalogue;
    return catalogue;
}

const CatalogueCard* Catalogue::Find(int id) const
{
    // Ids are consecutive, so a subtraction replaces a search: 101 is index 0 and 772 is index
    // 671. For 100 the index is -1 and for 773 it is 672, and both give null.
    const int index = id - firstCardId;
    return index >= 0 && index < int(cards.size()) ? &cards[std::size_t(index)] : nullptr;
}

Catalogue::Catalogue()
{
    // One generator serves the whole build. Draws must stay in a fixed order, and a draw added in
    // the middle shifts all that follow.
    SeededRandom random(seed);
    // Shared by all leagues, so a full name occurs once in the whole world and not just once in a
    // club.
    std::set<QString> names;
    for (const LeaguePlan& plan : Plans())
    {
        const int league = int(leagues.size());
        // The id is one more than the index. Clubs keep the index, so mixing up the two would
        // point to the neighbouring league.
        leagues.push_back({league + 1, plan.code, plan.name, plan.country, plan.shortName, plan.look});
        for (int c = 0; c < clubsInLeague; ++c)
        {
            // Drawn once for a club, before its players, so that a whole squad is somewhat
            // stronger or weaker than its league. With a level of 82 a club may come out at 80 or
            // 84.
            const double clubLevel = Around(random, plan.level, 1.5);
            const int club = int(clubs.size());
            // The club index counts through all leagues: the first club of the second league has
            // index 8 and id 9.
            clubs.push_back({club + 1, plan.clubs[std::size_t(c)].name, league, plan.clubs[std::size_t(c)].look});
            for (const auto& roles : squadRoles)
            {
                // About 6 in 100 players are foreign in the first league and 30 in 100 in the
                // others.
                const bool isGuest = random.Chance(league == 0 ? 0.06 : 0.3);
                // Choosing the country costs a further draw for a guest and none for a local, so
                // the guest chance also influences everything drawn afterwards. The list is copied
                // because Pick is given a vector.
                const People& people =
                    PeopleOf(isGuest ? random.Pick(std::vector<QString>(plan.guests.begin(), plan.guests.end()))
                                     : QString::fromLatin1(plan.shortName));
                CatalogueCard card;
                // Taken from the size before the card is added, which keeps the ids without gaps
                // as Find() needs them.
                card.id = firstCardId + int(cards.size());
                card.club = club;
                card.country = people.country;
                card.countryShort = people.shortName;
                // The size is passed as the upper end, which has to be excluded for the index to
                // stay within the list.
                const auto any = [&](const QStringList& words) { return words[random.Range(0, int(words.size()))]; };
                // Draws a whole new name until one is free. The lists must offer more combinations
                // than there are people to name, or this would not end. The smallest stock is the
                // Iraqi one with 8 × 1 × 9 = 72 names, used for guests of two leagues.
                do
                {
                    // One draw after another, or compilers would disagree about the names.
                    const QString given = any(people.given);
                    const QString head = any(people.familyHeads);
                    card.name = given + ' ' + FamilyName(head, any(people.familyTails));
                }
                while (!names.insert(card.name).second);

                // Most are in their twenties; the rare extremes are pulled in to 17 and 38.
                card.age = std::clamp(int(std::lround(Around(random, 26, 5))), 17, 38);
                // One more year is taken off so that the age is already reached when thisYear
                // begins: at 26 the birth year is 1999, whatever the month. Days end at 28, so the
                // date exists in every month. The chained calls draw the month before the day, and
                // both are padded to two digits.
                card.birthDate = QStringLiteral("%1-%2-%3")
                                     .arg(thisYear - 1 - card.age)
                                     .arg(random.Range(1, 13), 2, 10, QChar('0'))
                                     .arg(random.Range(1, 29), 2, 10, QChar('0'));
                // Varies around the level of the club, not of the league. The limits keep it
                // between 45 and 94, which leaves room for the 4 points added to a man's best
                // position.
                card.overall = std::clamp(int(std::lround(Around(random, clubLevel, 4.2))), 45, 94);
                for (const auto& [code, worse] : roles)
                {
                    // A man is 4 points better at his best position than his overall. With an
                    // overall of 70, the roles CF-M, CF-L and CF-R give 74, 73 and 73. Codes are
                    // then translated into places, and a place that several codes share is entered
                    // once, so places can be shorter than positions. Both keep the order of
                    // squadRoles.
                    card.positions.emplace_back(code, std::min(card.overall + 4, 99) - worse);
                    for (const ScoutedPosition& position : scoutedPositions)
                        if (QLatin1String(position.code) == QLatin1String(code) &&
                            std::ranges::find(card.places, position.place) == card.places.end())
                            card.places.push_back(position.place);
                }
                // The first place decides the line, so at least one code of the role must be found
                // in scoutedPositions. The result indexes the tables of four below and has to be 0
                // to 3.
                const int line = LineOf(card.places.front());
                const int attackShare[] = {-48, -22, 0, 6};
                const int defendShare[] = {6, 4, -6, -34};
                const auto skill = [&](int share) {
                    return std::clamp(int(std::lround(Around(random, card.overall + share, 4))), 10, 97);
                };
                // Attack and defend are separate statements so that their draws come in a fixed
                // order.
                card.attack = skill(attackShare[line]);
                card.defend = skill(defendShare[line]);
                const double tall[] = {190, 184, 178, 181};
                card.heightCm = std::clamp(int(std::lround(Around(random, tall[line], 5))), 162, 203);
                // The middle is the height less 104, so 184 cm gives about 80 kg. The height must
                // be settled before this.
                card.weightKg = std::clamp(int(std::lround(Around(random, card.heightCm - 104, 4))), 56, 100);
                const Place best = card.places.front();
                const bool onTheLeft = best == Place::LeftBack || best == Place::LeftMidfield;
                // The preferred foot follows the place: 85 in 100 are left-footed at the two left
                // places and 18 in 100 elsewhere.
                card.side = random.Chance(onTheLeft ? 0.85 : 0.18) ? "Left" : "Right";
                // Eight separate draws, so the numbers come out ascending and without repeats, and
                // the list may be empty. From an overall of 75 a man has 1.6 of them on average,
                // below that 0.64. The count of draws is the same either way.
                for (int attribute = 1; attribute <= 8; ++attribute)
                    if (random.Chance(card.overall >= 75 ? 0.2 : 0.08))
                        card.attributes.push_back(attribute);
                // The card is moved away here, so nothing may read it afterwards.
                cards.push_back(std::move(card));
            }
        }
    }
}
