#pragma once

#include "simulation/data/MatchHighlight.h"

#include <optional>

/// What a step means to those who watch: a goal, a foul, a corner. Most kinds say all by their name; a listener asks
/// for the kind by `dynamic_cast`.
struct MatchEventInfo
{
    Possession Team;
    FieldZone Zone;
    MatchTime Time;

    MatchEventInfo(Possession team, FieldZone zone, MatchTime time) : Team(team), Zone(zone), Time(time) {}
    virtual ~MatchEventInfo() = 0;
};
inline MatchEventInfo::~MatchEventInfo() = default;

struct GoalInfo final : MatchEventInfo
{
    using MatchEventInfo::MatchEventInfo;
    std::optional<int> HighlightId;
};
struct IncidentInfo final : MatchEventInfo
{
    using MatchEventInfo::MatchEventInfo;
    std::optional<int> HighlightId;
    MatchHighlight::HighlightType Type = MatchHighlight::HighlightType::YellowCard;
};
struct OutInfo final : MatchEventInfo
{
    using MatchEventInfo::MatchEventInfo;
};
struct CornerInfo final : MatchEventInfo
{
    using MatchEventInfo::MatchEventInfo;
};
struct GoalKickInfo final : MatchEventInfo
{
    using MatchEventInfo::MatchEventInfo;
};
struct FoulInfo final : MatchEventInfo
{
    using MatchEventInfo::MatchEventInfo;
};
struct PenaltyInfo final : MatchEventInfo
{
    using MatchEventInfo::MatchEventInfo;
};
struct FreeKickInfo final : MatchEventInfo
{
    using MatchEventInfo::MatchEventInfo;
};
struct PassInfo final : MatchEventInfo
{
    using MatchEventInfo::MatchEventInfo;
};
struct ShotInfo final : MatchEventInfo
{
    using MatchEventInfo::MatchEventInfo;
};
/// The restart after a goal.
struct KickOffInfo final : MatchEventInfo
{
    using MatchEventInfo::MatchEventInfo;
};
