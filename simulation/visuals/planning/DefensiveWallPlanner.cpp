/*
 * Picks the men who block a free kick and gives each a place to stand. Plan first asks
 * ShouldFormWall, then lays out slots on a line square to the way to the goal, slides that line
 * onto the pitch and shares the slots out. Nothing is kept between calls, so the result follows
 * the players' positions at that moment.
 */
#include "simulation/visuals/planning/DefensiveWallPlanner.h"

#include "simulation/events/FoulEvents.h"
#include "simulation/events/MatchStateUtils.h"
#include "simulation/visuals/MatchVisualContext.h"

#include <algorithm>

namespace {
/// How far the wall has to slide along itself to stay on the pitch.
double FitLineShift(QPointF center, QPointF across, double halfSpan)
{
    const QRectF area = PitchGeometry::FieldWithin(PlayerAIController::VisualRadius);
    double least = -std::numeric_limits<double>::infinity();
    double most = -least;
    // Narrows the range of shifts that keep a point inside on one axis. An axis along which the
    // line hardly moves sets no limit, as dividing by its direction would blow up.
    const auto limit = [&](double from, double direction, double low, double high) {
        if (std::abs(direction) <= 0.0001)
            return;
        const double a = (low - from) / direction;
        const double b = (high - from) / direction;
        least = std::max(least, std::min(a, b));
        most = std::min(most, std::max(a, b));
    };
    limit(center.x(), across.x(), area.left(), area.right());
    limit(center.y(), across.y(), area.top(), area.bottom());
    if (least + halfSpan > most - halfSpan)
        return (least + most) / 2;
    // With the centre at 30, limits of -32 and 32 and a half span of 3, the range is -59 to -1, so
    // the wall slides by -1. A wall that already fits stays at 0.
    return std::clamp(0.0, least + halfSpan, most - halfSpan);
}
}

bool DefensiveWallPlanner::ShouldFormWall(const MatchState& state)
{
    const int column = MatchStateUtils::ToCoord(state.fieldZone).x();
    return !Is<PenaltyFoulEvent>(state.LastEvent) &&
           std::abs(column - MatchStateUtils::AttackedColumn(state.HomeSide, state.possession)) <= 1;
}

std::vector<WallAssignment> DefensiveWallPlanner::Plan(const MatchVisualContext& context, const MatchState& state,
                                                       QPointF foulSpot, const PlayerPointer& fouler)
{
    const QPointF toGoal = MatchStateGeometry::GetAttackedGoalCenter(state) - foulSpot;
    const double distance = Length(toGoal);
    if (!ShouldFormWall(state) || distance < 0.01)
        return {};
    const QPointF direction = toGoal / distance;
    // From 16 away the wall stands at 8, from 30 at 9.15.
    const QPointF center = foulSpot + direction * std::min(distance * MAX_GOAL_FRACTION, WALL_DISTANCE);

    PlayerList members;
    std::ranges::copy_if(
        context.Players(MatchStateGeometry::GetDefendingSide(state)), std::back_inserter(members),
        [&](const PlayerPointer& player) { return player != fouler && player->Role() != PlayerRole::Goalkeeper; });
    std::ranges::stable_sort(members, {},
                             [&](const PlayerPointer& player) { return Distance(player->Position(), center); });
    // Goes in front after the sort, so that the cut to WALL_SIZE can't drop him however far off he
    // is. A goalkeeper stays out even as the fouler.
    if (fouler && fouler->Role() != PlayerRole::Goalkeeper)
        members.insert(members.begin(), fouler);
    if (members.size() > WALL_SIZE)
        members.resize(WALL_SIZE);

    const double step = 2 * PlayerAIController::VisualRadius * SLOT_PITCH;
    const double halfSpan = (double(members.size()) - 1) / 2 * step;
    const QPointF across(-direction.y(), direction.x());
    const double begin = FitLineShift(center, across, halfSpan) - halfSpan;
    std::vector<QPointF> slots;
    for (std::size_t i = 0; i < members.size(); ++i)
        slots.push_back(center + across * (begin + step * double(i)));

    std::vector<WallAssignment> wall;
    // Members choose in order, so the fouler gets the slot nearest to him. There are as many slots
    // as members, so one is always left.
    for (const PlayerPointer& member : members)
    {
        const auto nearest =
            std::ranges::min_element(slots, {}, [&](QPointF slot) { return Distance(slot, member->Position()); });
        wall.push_back({member, *nearest});
        slots.erase(nearest);
    }
    return wall;
}
