#include "localserver/world/Catalogue.h"

#include "engine/random/Random.h"

#include <QStringList>

#include <set>

namespace {
constexpr quint64 seed = 20261222;
constexpr int firstCardId = 101;
constexpr int clubsInLeague = 8;
constexpr int playersInClub = 12;
constexpr int thisYear = 2026;

/// How people of a country are called. A family name is put together from two halves, so that it sounds right and is
/// nobody's.
struct People
{
    const char* country;
    const char* shortName;
    QStringList given;
    QStringList familyHeads;
    QStringList familyTails;
};

const People& PeopleOf(const QString& shortName)
{
    static const People all[] = {
        {"ایران", "ir",
         {"کاوه", "آرش", "سینا", "پویا", "بهزاد", "مازیار", "سهراب", "کیان", "آرمان", "بردیا", "نیما", "شاهین", "فرزاد", "هومن",
          "ایلیا", "رامین", "یاشار", "سیاوش", "مهیار", "پدرام", "دانیال", "شهاب"},
         {"سبلان", "الوند", "هیرمند", "ساوه", "ارس", "دماوند", "کرخه", "زاگرس", "هامون", "بینالود", "تفتان", "سپید", "جاجرم",
          "مهرگان", "آبتین", "نوشاد"},
         {"‌پور", "‌زاده", "‌نیا", "ی‌راد", "‌فر", "ی", "‌منش"}},
        {"فرانسه", "fr",
         {"لوکا", "ماتیس", "ژولین", "انزو", "بازیل", "رمی", "تئو", "نوآ", "آدرین", "فلورین", "یان", "کلمان"},
         {"بوا", "مون", "شان", "ووژ", "لاور", "برت", "کور", "دوو", "رونو", "سال", "مارن", "تیر"},
         {"لیه", "ران", "تیل", "وار", "مون", "ژو", "ده"}},
        {"آلمان", "de",
         {"یوناس", "لوکاس", "فلیکس", "تیلو", "ماریوس", "نیکلاس", "اولی", "هنریک", "مورتیس", "یانیک", "برند", "تیم"},
         {"اشتاین", "برگ", "والد", "گرون", "هاگن", "لیند", "زیل", "کرون", "راین", "بوخ", "آیش", "هول"},
         {"مان", "هوفر", "باخر", "اشتات", "فلد", "اشمید", "ریگ"}},
        {"ایتالیا", "it",
         {"لورنزو", "متئو", "الیا", "ریکاردو", "نیکولو", "تومازو", "سیمونه", "جاکومو", "دیه‌گو", "پیترو", "فیلیپو", "سامویله"},
         {"مونته", "بیان", "روس", "کامپ", "وال", "فیور", "لاگو", "سرِن", "تور", "کاست", "ماری", "جرب"},
         {"لینی", "ونی", "تّی", "آلدی", "اوزو", "اره‌تی", "یانو"}},
        {"اسپانیا", "es",
         {"آلوارو", "هوگو", "مارکوس", "ایکر", "رائول", "سرخیو", "ادوین", "پابلو", "اونای", "گایزکا", "آدریان", "بوریس"},
         {"مون", "ریو", "آلم", "کور", "سر", "بال", "ویا", "تور", "اسپی", "لوسِ", "گار", "مار"},
         {"تالبو", "راندا", "دوزا", "نارو", "یستا", "برال", "مِندی"}},
        {"انگلستان", "gb-eng",
         {"هری", "اولیور", "جک", "کالوم", "ریس", "لوئیس", "جود", "تایلر", "الیوت", "نیتان", "آرون", "بن"},
         {"هارو", "وین", "اش", "کلی", "بِرن", "تورن", "مِیپل", "رِد", "استون", "ویت", "الدر", "نورت"},
         {"فورد", "تون", "بروک", "وود", "شاو", "لی", "بری"}},
        {"برزیل", "br",
         {"تیاگو", "برونو", "ولینگتون", "کایو", "رودریگو", "ایگور", "ماتئوس", "لئاندرو", "ویتور", "دنیس"},
         {"آرا", "کاما", "پرا", "سانتا", "گوارا", "ایتا", "ژاکا", "تابا"},
         {"ژیرا", "رینیو", "ریتا", "پوان", "نیا", "لوبا"}},
        {"ژاپن", "jp",
         {"هاروتو", "رِن", "سوتا", "کِنجی", "دایکی", "ریو", "یوتو", "تاکومی"},
         {"ایشی", "هانا", "موری", "کاوا", "تسوکی", "آکا", "نوما", "شیرا"},
         {"زاکی", "ماتسو", "نوبه", "ساوا", "گاوا", "هارا"}},
        {"عراق", "iq",
         {"حیدر", "علی", "مهند", "سیف", "کرار", "یاسر", "عمار", "حسام"},
         {"بابل", "فرات", "سومر", "واسط", "حمدان", "کاظم"},
         {"ی", "اوی", "انی"}},
        {"هلند", "nl",
         {"دان", "سِم", "یِسه", "تایس", "لارس", "یوریس", "میلان", "برام"},
         {"فان‌در‌", "د", "فان"},
         {"‌وال", "‌مولن", "‌بوش", "‌استروم", "‌لیند", "‌هِیده"}},
        {"کرواسی", "hr",
         {"لوکا", "ایوان", "مارین", "نیکو", "دومینیک", "توما", "برونو", "یوسیپ"},
         {"کوپ", "ویر", "برز", "زلات", "گرا", "پلان", "موس"},
         {"نیچ", "کوویچ", "انیچ", "اشیچ"}},
    };
    for (const People& people : all)
        if (shortName == QLatin1String(people.shortName))
            return people;
    return all[0];
}

struct LeaguePlan
{
    const char* code;
    const char* name;
    const char* country;
    const char* shortName;
    double level;
    QStringList guests; // where its foreign players come from
    QStringList clubs;
};

const std::vector<LeaguePlan>& Plans()
{
    static const std::vector<LeaguePlan> plans{
        {"azadegan", "لیگ آزادگان ایران", "ایران", "ir", 60, {"iq"},
         {"کشت‌کاران ارس", "صنعت البرز", "دریای نور", "کویر سرخ", "پل سفید", "چشمهٔ آفتاب", "کارون‌بان", "سرو جنوب"}},
        {"persian_gulf", "لیگ خلیج فارس", "ایران", "ir", 67, {"iq", "br", "hr"},
         {"ستارگان البرز", "موج خلیج", "پولاد زاگرس", "شاهین سبلان", "آبی‌پوشان شمال", "نگین کویر", "یاران دماوند", "بندر نو"}},
        {"ligue1", "لیگ 1 فرانسه", "فرانسه", "fr", 73, {"br", "hr", "nl", "es"},
         {"المپ لاوَند", "راسینگ بوآمون", "سن‌تِلیه", "اتوال دو نور", "ژیمنا ووژ", "آواله مارن", "رِد کوته", "پور سالین"}},
        {"bundesliga", "بوندسلیگا آلمان", "آلمان", "de", 75, {"fr", "hr", "jp", "nl"},
         {"آیشن‌والد", "راین‌فلد 04", "نوردهافن", "گرونشتات", "بوخن‌برگ", "زیلبر‌زه", "لیندن‌هایم", "کرون‌تال"}},
        {"seriea", "سری A ایتالیا", "ایتالیا", "it", 76, {"br", "fr", "hr", "es"},
         {"مونته‌روسو", "لاگو آزورو", "فیورانو 1911", "کاستل‌ونتو", "والدورا", "پورتو سِرِن", "تورِ بیانکا", "ماریسکا"}},
        {"laliga", "لالیگا اسپانیا", "اسپانیا", "es", 78, {"br", "fr", "hr", "it"},
         {"ریو آلتو", "آتلتیک سرانو", "کوستا ورده", "مونتالبا", "اسپیگا", "ویا نوئوا", "بالکون د‌ل مار", "لوس تورِس"}},
        {"epl", "لیگ برتر انگلیس", "انگلستان", "gb-eng", 79, {"br", "fr", "es", "nl", "jp"},
         {"هاروبروک سیتی", "وین‌فورد", "اَشتون رووِرز", "نورث‌شاو", "اِلدربری یونایتد", "رِدوود", "کلی‌تون", "وایت‌هاربر"}},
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
    return middle + spread * (random.Value() + random.Value() + random.Value() + random.Value() - 2) * 1.7;
}
}

const Catalogue& Catalogue::Get()
{
    static const Catalogue catalogue;
    return catalogue;
}

const CatalogueCard* Catalogue::Find(int id) const
{
    const int index = id - firstCardId;
    return index >= 0 && index < int(cards.size()) ? &cards[std::size_t(index)] : nullptr;
}

Catalogue::Catalogue()
{
    SeededRandom random(seed);
    std::set<QString> names;
    for (const LeaguePlan& plan : Plans())
    {
        const int league = int(leagues.size());
        leagues.push_back({league + 1, plan.code, plan.name, plan.country, plan.shortName});
        for (int c = 0; c < clubsInLeague; ++c)
        {
            const double clubLevel = Around(random, plan.level, 2.5);
            const int club = int(clubs.size());
            clubs.push_back({club + 1, plan.clubs[c], league});
            for (const auto& roles : squadRoles)
            {
                const bool isGuest = random.Chance(league == 0 ? 0.06 : 0.3);
                const People& people = PeopleOf(isGuest ? random.Pick(std::vector<QString>(
                                                              plan.guests.begin(), plan.guests.end()))
                                                        : QString::fromLatin1(plan.shortName));
                CatalogueCard card;
                card.id = firstCardId + int(cards.size());
                card.club = club;
                card.country = people.country;
                card.countryShort = people.shortName;
                do
                {
                    const auto any = [&](const QStringList& words) {
                        return words[random.Range(0, int(words.size()))];
                    };
                    card.name = any(people.given) + ' ' + any(people.familyHeads) + any(people.familyTails);
                } while (!names.insert(card.name).second);

                card.age = std::clamp(int(std::lround(Around(random, 26, 5))), 17, 38);
                card.birthDate = QStringLiteral("%1-%2-%3")
                                     .arg(thisYear - 1 - card.age)
                                     .arg(random.Range(1, 13), 2, 10, QChar('0'))
                                     .arg(random.Range(1, 29), 2, 10, QChar('0'));
                card.overall = std::clamp(int(std::lround(Around(random, clubLevel, 4.2))), 45, 94);
                for (const auto& [code, worse] : roles)
                {
                    card.positions.emplace_back(code, std::min(card.overall + 4, 99) - worse);
                    for (const ScoutedPosition& position : scoutedPositions)
                        if (QLatin1String(position.code) == QLatin1String(code) &&
                            std::ranges::find(card.places, position.place) == card.places.end())
                            card.places.push_back(position.place);
                }
                const int line = LineOf(card.places.front());
                const int attackShare[] = {-48, -22, 0, 6};
                const int defendShare[] = {6, 4, -6, -34};
                const auto skill = [&](int share) {
                    return std::clamp(int(std::lround(Around(random, card.overall + share, 4))), 10, 97);
                };
                card.attack = skill(attackShare[line]);
                card.defend = skill(defendShare[line]);
                const double tall[] = {190, 184, 178, 181};
                card.heightCm = std::clamp(int(std::lround(Around(random, tall[line], 5))), 162, 203);
                card.weightKg = std::clamp(int(std::lround(Around(random, card.heightCm - 104, 4))), 56, 100);
                const Place best = card.places.front();
                const bool onTheLeft = best == Place::LeftBack || best == Place::LeftMidfield;
                card.side = random.Chance(onTheLeft ? 0.85 : 0.18) ? "Left" : "Right";
                for (int attribute = 1; attribute <= 8; ++attribute)
                    if (random.Chance(card.overall >= 75 ? 0.2 : 0.08))
                        card.attributes.push_back(attribute);
                cards.push_back(std::move(card));
            }
        }
    }
}
