/*
 * Answers club, kit, logo and trophy requests with made-up data. The club dummy keeps its changes
 * in `club` and replies with the whole record at once. The catalogue dummies wait a moment on the
 * frame loop first, so a screen passes through its loading state. Trophies won are built from the
 * same title list as the trophy catalogue, so their codes and names agree.
 */
#include "services/club/ClubApiDummies.h"

#include "engine/frames/FrameLoop.h"
#include "foundation/time/UnixTime.h"

namespace {
const std::vector<TrophyCatalogItem>& Titles()
{
    // The lambda runs once, on the first call, and the list then stays for the whole run. Its
    // order matters: GetMine takes its titles from the front.
    static const std::vector<TrophyCatalogItem> titles = [] {
        std::vector<TrophyCatalogItem> made;
        // The first element spells out std::pair so that the type of the braced list can be
        // deduced; the others follow it.
        for (const auto& [code, name] : {std::pair{"azadegan", "لیگ آزادگان ایران"},
                                         {"persian_gulf", "لیگ خلیج فارس"},
                                         {"ligue1", "لیگ 1 فرانسه"},
                                         {"bundesliga", "بوندسلیگا آلمان"},
                                         {"seriea", "سری A ایتالیا"},
                                         {"laliga", "لالیگا اسپانیا"},
                                         {"epl", "لیگ برتر انگلیس"}})
            made.push_back({.Code = QStringLiteral("league_champion_") + code,
                            .Name = name,
                            .Category = "league",
                            .Kind = "incremental"});
        return made;
    }();
    return titles;
}
}

Task<Result<UserClubResponse>> ClubApiDummy::SetFormation(int formationId, CancellationToken)
{
    // Stored before Record copies the club, so the reply already shows the new formation. The id
    // is taken as given.
    club.FormationId = formationId;
    return Record();
}

Task<Result<UserClubResponse>> ClubApiDummy::SetAppearance(int logoId, int kitId, CancellationToken)
{
    club.LogoId = logoId;
    club.KitId = kitId;
    return Record();
}

Task<Result<std::vector<KitItem>>> KitApiDummy::GetKits(CancellationToken token)
{
    // Copied before the wait, so that nothing is read from this object after the coroutine
    // resumes.
    const QString content = contentUrl;
    co_await FrameLoop::Current().Delay(0.5, token);
    std::vector<KitItem> kits;
    for (const auto& [primary, secondary] : {std::pair{"#1E5AD9", "#FFFFFF"},
                                             {"#D92E2E", "#FFFFFF"},
                                             {"#2EA84F", "#0B2A18"},
                                             {"#E0A21A", "#2A230B"},
                                             {"#7A2ED9", "#FFFFFF"},
                                             {"#159999", "#06322F"},
                                             {"#D9457A", "#2A0B18"},
                                             {"#3A3A3A", "#FFFFFF"},
                                             {"#E06A17", "#2A1406"}})
    {
        // Ids count from 1 and must be taken before the push: the first kit sees an empty list and
        // gets 1, the ninth gets 9. The id also names the picture, as in kits/9.png.
        const int id = int(kits.size()) + 1;
        kits.push_back({id, QStringLiteral("%1/kits/%2.png").arg(content).arg(id), primary, secondary});
    }
    co_return Result<std::vector<KitItem>>::Ok(std::move(kits));
}

Task<Result<std::vector<LogoItem>>> LogoApiDummy::GetLogos(CancellationToken token)
{
    const QString content = contentUrl;
    co_await FrameLoop::Current().Delay(0.5, token);
    std::vector<LogoItem> logos;
    // Nine logos, numbered 1 to 9 like the kits.
    for (int id = 1; id <= 9; ++id)
        logos.push_back({id, QStringLiteral("%1/logos/%2.png").arg(content).arg(id)});
    co_return Result<std::vector<LogoItem>>::Ok(std::move(logos));
}

Task<Result<std::vector<TrophyCatalogItem>>> TrophyApiDummy::GetCatalog(CancellationToken token)
{
    co_await FrameLoop::Current().Delay(0.3, token);
    co_return Result<std::vector<TrophyCatalogItem>>::Ok(Titles());
}

Task<Result<std::vector<UserTrophy>>> TrophyApiDummy::GetMine(CancellationToken token)
{
    co_await FrameLoop::Current().Delay(0.3, token);
    // Taken once, so both trophies carry the same moment in both of their time fields.
    const QString now = UnixTime::FromUnixMs(UnixTime::NowMs()).toString(Qt::ISODateWithMs);
    std::vector<UserTrophy> mine;
    // The numbers are how often each title was won; the size of `mine` picks the title. On the
    // first pass it is 0, giving azadegan with 3, then 1, giving persian_gulf with 1. More numbers
    // than titles would run past the list.
    for (const int count : {3, 1})
    {
        const TrophyCatalogItem& title = Titles()[mine.size()];
        mine.push_back({title.Code,
                        title.Name,
                        title.Description,
                        title.IconUrl,
                        title.Category,
                        title.Kind,
                        count,
                        now,
                        now,
                        false,
                        {}});
    }
    co_return Result<std::vector<UserTrophy>>::Ok(std::move(mine));
}
