#include "localserver/core/Procedures.h"
#include "localserver/world/Club.h"

namespace {
constexpr const char* formationList = R"([
{"id":1,"displayName":"3-4-3 A","s":[[0,0.5,0.115],[2,0.282,0.324],[2,0.5,0.368],[2,0.718,0.324],[4,0.142,0.639],[5,0.377,0.607],[5,0.623,0.607],[6,0.858,0.639],[7,0.228,0.882],[7,0.5,0.882],[7,0.772,0.882]]},
{"id":2,"displayName":"3-4-3 B","s":[[0,0.5,0.115],[1,0.115,0.382],[2,0.5,0.368],[3,0.885,0.382],[4,0.142,0.639],[5,0.377,0.607],[5,0.623,0.607],[6,0.858,0.639],[7,0.228,0.882],[7,0.5,0.882],[7,0.772,0.882]]},
{"id":3,"displayName":"3-5-2 A","s":[[0,0.5,0.115],[2,0.282,0.324],[2,0.5,0.368],[2,0.718,0.324],[4,0.142,0.82],[5,0.275,0.597],[5,0.5,0.627],[5,0.725,0.597],[6,0.858,0.82],[7,0.374,0.904],[7,0.626,0.904]]},
{"id":4,"displayName":"3-5-2 B","s":[[0,0.5,0.115],[1,0.115,0.382],[2,0.5,0.368],[3,0.885,0.382],[4,0.142,0.82],[5,0.275,0.597],[5,0.5,0.627],[5,0.725,0.597],[6,0.858,0.82],[7,0.374,0.904],[7,0.626,0.904]]},
{"id":5,"displayName":"4-3-3 A","s":[[0,0.5,0.115],[1,0.146,0.382],[2,0.387,0.354],[2,0.613,0.354],[3,0.854,0.382],[5,0.275,0.635],[5,0.5,0.615],[5,0.725,0.635],[7,0.228,0.882],[7,0.5,0.882],[7,0.772,0.882]]},
{"id":6,"displayName":"4-3-3 B","s":[[0,0.5,0.115],[1,0.146,0.376],[2,0.387,0.348],[2,0.613,0.348],[3,0.854,0.376],[4,0.142,0.637],[5,0.5,0.615],[6,0.858,0.637],[7,0.228,0.882],[7,0.5,0.882],[7,0.772,0.882]]},
{"id":7,"displayName":"4-4-2","s":[[0,0.5,0.115],[1,0.146,0.376],[2,0.387,0.348],[2,0.613,0.348],[3,0.854,0.376],[4,0.142,0.659],[5,0.377,0.627],[5,0.623,0.627],[6,0.858,0.659],[7,0.374,0.904],[7,0.626,0.904]]},
{"id":8,"displayName":"4-5-1","s":[[0,0.5,0.115],[1,0.146,0.376],[2,0.387,0.348],[2,0.613,0.348],[3,0.854,0.376],[4,0.142,0.82],[5,0.275,0.597],[5,0.5,0.577],[5,0.725,0.597],[6,0.858,0.82],[7,0.5,0.882]]},
{"id":9,"displayName":"5-3-2 A","s":[[0,0.5,0.115],[1,0.115,0.482],[2,0.282,0.324],[2,0.5,0.368],[2,0.718,0.324],[3,0.885,0.482],[4,0.142,0.732],[5,0.5,0.627],[6,0.858,0.732],[7,0.374,0.882],[7,0.626,0.882]]},
{"id":10,"displayName":"5-3-2 B","s":[[0,0.5,0.115],[1,0.115,0.482],[2,0.282,0.324],[2,0.5,0.368],[2,0.718,0.324],[3,0.885,0.482],[5,0.288,0.659],[5,0.5,0.659],[5,0.712,0.659],[7,0.374,0.904],[7,0.626,0.904]]},
{"id":11,"displayName":"5-4-1","s":[[0,0.5,0.115],[1,0.115,0.482],[2,0.282,0.324],[2,0.5,0.368],[2,0.718,0.324],[3,0.885,0.482],[4,0.142,0.738],[5,0.377,0.627],[5,0.623,0.627],[6,0.858,0.738],[7,0.5,0.882]]}
])";

const Json& All()
{
    static const Json formations = [] {
        Json all = Json::array();
        const Json list = Json::parse(formationList);
        for (const Json& entry : list)
        {
            Json slots_ = Json::array();
            for (const Json& slot : entry["s"])
                slots_.push_back({{"code", slot[0]}, {"x", slot[1]}, {"y", slot[2]}});
            all.push_back({{"id", entry["id"]}, {"displayName", entry["displayName"]}, {"slots", slots_}});
        }
        return all;
    }();
    return formations;
}

const Json& Find(int id)
{
    for (const Json& formation : All())
        if (formation["id"] == id)
            return formation;
    throw Refusal("NOT_FOUND", "common.not_found");
}

Json PositionConfig(Call&)
{
    Json positions = Json::array();
    for (const ScoutedPosition& position : scoutedPositions)
        positions.push_back({{"code", position.code},
                             {"row", position.row},
                             {"col", position.column},
                             {"label", position.label},
                             {"category", position.category}});
    return {{"gridRows", 5}, {"gridCols", 6}, {"positions", positions}};
}

const Feature formations{{
    .procedures = {{"cards_list_formations", [](Call&) { return All(); }},
                   {"cards_get_formation", [](Call& call) { return Find(call.Get<int>("id")); }},
                   {"cards_get_position_config", PositionConfig}},
}};
}

std::vector<Place> SlotsOf(int formationId)
{
    std::vector<Place> places;
    for (const Json& slot : Find(formationId)["slots"])
        places.push_back(Place(slot["code"].get<int>()));
    return places;
}
