#pragma once

#include "localserver/core/Procedures.h"

/// What players win, in the form that the game reads: `{"coin": 30, "packs": [{"code": "PKG_RWD_1", "count": 2}]}`.
/// Currencies are "coin", "money", "token", "energy", "stamina_point" and "health_point".
class Rewards
{
public:
    /// Gives all of it to the caller and answers the same with the packs' pictures, ready for the reply.
    static Json Grant(Call& call, const Json& bundle);
    /// With the packs' pictures, to show what can be won.
    static Json Describe(Call& call, Json bundle);

    /// For "packs" and "luckyBoxes" of a bundle.
    static Json Packs(const QString& code, int count = 1) { return Json::array({{{"code", code}, {"count", count}}}); }
    static Json LuckyBox(int level) { return Json::array({{{"level", level}, {"count", 1}}}); }
};
