/*
 * Builds what a match and each of its halves start from: kick-off, length, colours, seed and first
 * segment. Both halves go through `BuildHalf` and hang on the one match seed, so the same input
 * gives the same setup again. The second half keeps no state from the first; it repeats the first
 * half's draw from the seed and takes its own seed from the next one. Player objects are made with
 * the first half only.
 */
#include "simulation/match/MatchSetupFactory.h"

#include "engine/random/Random.h"
#include "engine/text/ParseColor.h"

#include <algorithm>
#include <limits>

namespace {
// The parts run from 0 to 1, so this blue is about 30, 90, 217 out of 255.
const QColor DEFAULT_HOME_PRIMARY = QColor::fromRgbF(0.118f, 0.353f, 0.851f);
const QColor DEFAULT_HOME_SECONDARY = QColor::fromRgbF(1, 1, 1);
const QColor DEFAULT_AWAY_PRIMARY = QColor::fromRgbF(0.851f, 0.18f, 0.18f);
const QColor DEFAULT_AWAY_SECONDARY = QColor::fromRgbF(1, 1, 1);

int DrawStoppageMinutes(IRandom& random)
{
    // Must stay a single draw, or the same in both halves: `BuildSecondHalf` repeats it to reach
    // the draw that follows.
    return random.Range(1, 6);
}

/// Long enough to play on for a while after the last highlight.
MatchTime ResolveDuration(MatchTime initialTime, int stoppageMinutes, const HalfSegment& first)
{
    MatchTime duration = MatchMinutes(MatchSetupFactory::HALF_MINUTES + stoppageMinutes);
    // Highlights carry match time, but a duration counts from the start of the half. With 3
    // minutes of stoppage the second half lasts 48; a highlight at minute 94 lies 49 minutes in,
    // so the half grows to 49 plus the margin. Only played highlights of the first segment are
    // considered.
    for (const MatchHighlight& highlight : first.PlayedHighlights())
        duration = std::max(duration, highlight.Time - initialTime +
                                          MatchMinutes(MatchSetupFactory::MIN_MINUTES_AFTER_LAST_GOAL));
    return duration;
}

HalfSetupPointer BuildHalf(const MatchData& match, const MatchState& initialState, MatchTime initialTime,
                           int stoppageMinutes, int seed, bool userIsHome, HalfSegmentPointer first,
                           MatchSetupFactory::Slots homeExcluded, MatchSetupFactory::Slots awayExcluded)
{
    const auto half = std::make_shared<HalfSetup>();
    half->Seed = seed;
    half->InitialState = initialState;
    half->InitialTime = initialTime;
    // Needs `first`, which must not be null, and so has to come before the pointer is moved away
    // below.
    half->Duration = ResolveDuration(initialTime, stoppageMinutes, *first);
    half->VisualConfig = {{ParseColor(match.Home.PrimaryColorHex, DEFAULT_HOME_PRIMARY),
                           ParseColor(match.Home.SecondaryColorHex, DEFAULT_HOME_SECONDARY), match.Home.FormationId,
                           std::move(homeExcluded)},
                          {ParseColor(match.Away.PrimaryColorHex, DEFAULT_AWAY_PRIMARY),
                           ParseColor(match.Away.SecondaryColorHex, DEFAULT_AWAY_SECONDARY), match.Away.FormationId,
                           std::move(awayExcluded)},
                          initialState,
                          userIsHome};
    // `SegmentSource` stays null here, which makes this segment the whole half unless the caller
    // sets a source.
    half->FirstSegment = std::move(first);
    return half;
}
}

MatchSetupPointer MatchSetupFactory::BuildFirstHalf(const MatchData& match, int seed, bool userIsHome,
                                                    HalfSegmentPointer first, Slots homeExcluded,
                                                    Slots awayExcluded) const
{
    SeededRandom random{quint64(seed)};
    const auto setup = std::make_shared<MatchSetup>();
    // The stoppage time is the first draw from the match seed, and the second half counts on that.
    setup->FirstHalf =
        BuildHalf(match, MatchState::HomeKickOff(FieldSide::Left), MatchTime::zero(), DrawStoppageMinutes(random), seed,
                  userIsHome, std::move(first), std::move(homeExcluded), std::move(awayExcluded));
    setup->HomePlayers = BuildMatchPlayers(match.Home.StartingXI);
    setup->AwayPlayers = BuildMatchPlayers(match.Away.StartingXI);
    // Taken from the colours already parsed for the pitch, fallbacks included, so the pages and
    // the pitch agree. `FirstHalf` must therefore be built before.
    setup->HomeColor = setup->FirstHalf->VisualConfig.Home.TeamColor;
    setup->AwayColor = setup->FirstHalf->VisualConfig.Away.TeamColor;
    return setup;
}

HalfSetupPointer MatchSetupFactory::BuildSecondHalf(const MatchData& match, int seed, bool userIsHome,
                                                    HalfSegmentPointer first, Slots homeExcluded,
                                                    Slots awayExcluded) const
{
    SeededRandom matchRandom{quint64(seed)};
    // Drawn only to be dropped. Without it the half's seed would come from the very draw that set
    // the first half's stoppage time.
    DrawStoppageMinutes(matchRandom); // The first half's.
    const int halfSeed = matchRandom.Range(0, std::numeric_limits<int>::max());
    // A generator of its own, so that the stoppage time follows from the half's seed just as the
    // first half's follows from the match seed.
    SeededRandom halfRandom{quint64(halfSeed)};
    // The mirror of the first half: the away team kicks off, from the other side, and the clock
    // starts at 45 minutes instead of zero.
    return BuildHalf(match, MatchState::AwayKickOff(FieldSide::Right), MatchMinutes(HALF_MINUTES),
                     DrawStoppageMinutes(halfRandom), halfSeed, userIsHome, std::move(first), std::move(homeExcluded),
                     std::move(awayExcluded));
}

MatchPlayers MatchSetupFactory::BuildMatchPlayers(const std::vector<MatchPlayerData>& lineup) const
{
    MatchPlayers players;
    // Keeps the order of the lineup, since an incident without a card finds its player by index.
    // Each call makes new objects, so a second call for the same match would give players who
    // share no goals with the first ones. `Goals` and `Assists` are not named here and start at 0.
    for (const MatchPlayerData& data : lineup)
        players.push_back(std::make_shared<MatchPlayer>(MatchPlayer{.CardId = data.CardId,
                                                                    .Name = data.Name,
                                                                    .Position = data.Position,
                                                                    .Rating = data.Rating,
                                                                    .Overall = data.Overall,
                                                                    .IsCaptain = data.IsCaptain,
                                                                    .IsSubstitute = data.IsSubstitute,
                                                                    .PhotoUrl = data.PhotoUrl,
                                                                    .BannerAssetId = data.BannerAssetId,
                                                                    .ClubLogoUrl = data.ClubLogoUrl,
                                                                    .FlagUrl = data.FlagUrl,
                                                                    .LeagueLogoUrl = data.LeagueLogoUrl,
                                                                    .PreferredPositions = data.PreferredPositions}));
    return players;
}
