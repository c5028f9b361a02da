/*
 * Turns the server's highlights into moments of the match, one for each that lies in the stretch
 * and has a known type. Map filters by minute, KindOf translates the type, and AiScorerOf adds the
 * scorer's details where a name came with them. Cards and injuries also carry an incident; goals
 * do not.
 */
#include "services/match/MatchHighlightMapper.h"

#include <map>
#include <optional>

namespace {
struct Kind
{
    MatchHighlight::HighlightType Type;
    std::optional<MatchIncidentKind> Incident;
};

std::optional<Kind> KindOf(const QString& type)
{
    using Type = MatchHighlight::HighlightType;
    // A highlight without a type counts as a goal. Both injuries share one highlight type, and
    // only the incident tells them apart.
    static const std::map<QString, Kind> kinds{
        {"", {Type::Goal, {}}},
        {"goal", {Type::Goal, {}}},
        {"yellow_card", {Type::YellowCard, MatchIncidentKind::YellowCard}},
        {"red_card", {Type::RedCard, MatchIncidentKind::RedCard}},
        {"injury", {Type::Injury, MatchIncidentKind::SevereInjury}},
        {"minor_injury", {Type::Injury, MatchIncidentKind::MinorInjury}},
    };
    const auto found = kinds.find(type);
    return found == kinds.end() ? std::nullopt : std::optional(found->second);
}

/// The other team's scorer, when the server names him.
std::optional<AiScorerData> AiScorerOf(const GoalHighlight& goal)
{
    // The name decides whether there is a scorer at all. Other gaps are filled: the larger league
    // logo stands in for a missing small one, and 0 for a missing overall.
    if (goal.ScorerName.isEmpty())
        return {};
    return AiScorerData{goal.ScorerName,
                        goal.ScorerPhotoUrl,
                        goal.ScorerFlagUrl,
                        goal.ScorerClubName,
                        goal.ScorerClubLogoUrl,
                        goal.ScorerLeagueSmallLogoUrl.isEmpty() ? goal.ScorerLeagueLogoUrl
                                                                : goal.ScorerLeagueSmallLogoUrl,
                        goal.ScorerOverall.value_or(0),
                        goal.ScorerBannerAssetId,
                        goal.ScorerPositions.Preferred()};
}
}

std::vector<MatchMoment> MatchHighlightMapper::Map(const std::vector<GoalHighlight>& source, bool userIsHome,
                                                   int firstId, int afterMinute, int uptoMinute) const
{
    std::vector<MatchMoment> moments;
    for (int i = 0; i < int(source.size()); ++i)
    {
        const GoalHighlight& told = source[std::size_t(i)];
        // The first minute is left out and the last is taken, so stretches that meet share
        // nothing. From 45 to 90, a goal at 45 is skipped, while those at 46 and 90 are in.
        if (told.Minute <= afterMinute || told.Minute > uptoMinute)
            continue;
        const std::optional<Kind> kind = KindOf(told.Type);
        if (!kind)
        {
            logger.Warn(QStringLiteral("[MatchHighlightMapper] Unknown highlight type '%1' at %2' — skipped")
                            .arg(told.Type)
                            .arg(told.Minute));
            continue;
        }
        // Counts skipped entries too: with `firstId` 100, the third in the list gets 102 even if
        // the first two were left out.
        const int id = firstId + i;
        const Possession side = told.IsHome() ? Possession::Home : Possession::Away;
        MatchMoment& moment = moments.emplace_back(
            MatchMoment{{MatchMinutes(told.Minute), side, kind->Type, id}, told.ScorerCardId, AiScorerOf(told), {}});
        // No card has the number 0: it stands for nobody.
        const std::optional<int> card = told.CardId == 0 ? std::nullopt : told.CardId;
        // The comparison is true when the incident befell the user's team, also when he plays
        // away: both sides are false then.
        if (kind->Incident)
            moment.Incident = {id,   kind->Type,    *kind->Incident, told.Minute, side, told.IsHome() == userIsHome,
                               card, told.SlotIndex};
    }
    return moments;
}
