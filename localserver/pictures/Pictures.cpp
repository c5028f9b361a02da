#include "localserver/core/GameServer.h"
#include "localserver/pictures/Gallery.h"
#include "localserver/world/Club.h"

namespace {
/// Raise a number when a picture of its category changes under its old name: every game then fetches them all anew.
const Json revisions{{"kits", 1},         {"logos", 1},   {"clubLogos", 1},    {"leagueLogos", 1},
                     {"countryFlags", 1}, {"banners", 1}, {"shopProducts", 1}, {"playerPhotos", 1}};

/// The game fetches a few at each start: the caller's own players first.
Json ListPhotos(Call& call)
{
    std::vector<int> ids;
    for (const OwnedCard& card : OwnedCard::AllOf(call))
        ids.push_back(card.player->id);
    for (const CatalogueCard& card : Catalogue::Get().cards)
        ids.push_back(card.id);
    Json urls = Json::array();
    std::set<int> listed;
    for (const int id : ids)
        if (listed.insert(id).second)
            urls.push_back(ImageUrl(call, "playerPhotos", QString::number(id)));
    return {{"urls", urls}};
}

/// What the first screens show. The game waits for the blocking ones, so they are few.
Json ListFirst(Call& call)
{
    Json assets = Json::array();
    const auto add = [&](const char* category, const QString& name, bool isBlocking) {
        assets.push_back({{"category", category}, {"url", ImageUrl(call, category, name)}, {"blocking", isBlocking}});
    };
    add("leagueLogos", "1", true);
    for (const char* tier : {"bronze", "silver"})
        add("banners", QStringLiteral("%1-small-banner").arg(tier), false);
    for (const char* pack : {"pkg_ad_1", "pkg_perm_1", "pkg_spc_1"})
        add("shopProducts", pack, false);
    return {{"assets", assets}};
}

const ImageSource images([](const QString& category, const QString& name) {
    return Gallery::Get().Png(category, name);
});
const Feature pictures{{
    .procedures = {{"assets_get_manifest",
                    [](Call&) -> Json {
                        return {{"revisions", revisions}};
                    }},
                   {"assets_list_player_photos", ListPhotos},
                   {"assets_list_critical_prefetch", ListFirst}},
}};
}
