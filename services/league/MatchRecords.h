/*
 * Holds the records of one league match, told stretch by stretch. FirstHalfPlayback opens it with
 * both teams and the first stretch; substitutions go back as SubstitutionRequest, and a
 * SecondHalfResult brings the next stretch, either with Paused set for a further stop or with the
 * result, the table, the experience and the rewards. Both replies share HalfPlayback and
 * GoalHighlight. Each record lists its wire names with their member pointers in Fields(), so a new
 * member needs an entry there to be mapped.
 */
#pragma once

#include "services/cards/PlayerCardModel.h"
#include "services/league/LeagueRecords.h"

// How the server tells a match: in stretches from one stop to the next, each with its highlights. The game plays the
// football between them.

/// A goal, a card or an injury.
struct GoalHighlight
{
    // Does not start again with a stretch: a goal 18 minutes into the second half has 63 here.
    int Minute = 0; // counted from kick-off over the whole match
    QString Side;
    // Decides which of the fields below to read: the scorer's for a goal, CardId or SlotIndex for
    // a card or an injury.
    QString Type;                    // empty is a goal
    std::optional<int> CardId;       // a card or an injury of the user's: who
    // Test for a value, not for 0: slot 0 is a real place.
    std::optional<int> SlotIndex;    // the same for the computer's team, by place in its formation
    std::optional<int> ScorerCardId; // the user's scorer
    QString ScorerName;              // the other team's scorer, and how he is shown
    std::optional<int> ScorerId;
    QString ScorerPhotoUrl;
    QString ScorerNatShort;
    // Empty when it is not known, which is not the same as a rating of 0.
    std::optional<int> ScorerOverall;
    PositionScores ScorerPositions;
    QString ScorerFlagUrl;
    QString ScorerClubName;
    QString ScorerClubLogoUrl;
    QString ScorerLeagueLogoUrl;
    QString ScorerLeagueSmallLogoUrl;
    std::optional<int> ScorerBannerAssetId;

    // An exact comparison, capitals included. Any other text, an empty one too, counts as away.
    bool IsHome() const { return Side == QLatin1String("home"); }

    static constexpr auto Fields()
    {
        using H = GoalHighlight;
        return FieldList(Field("minute", &H::Minute), Field("side", &H::Side), Field("type", &H::Type),
                         Field("cardId", &H::CardId), Field("slotIndex", &H::SlotIndex),
                         Field("scorerCardId", &H::ScorerCardId), Field("scorerName", &H::ScorerName),
                         Field("scorerId", &H::ScorerId), Field("scorerPhotoUrl", &H::ScorerPhotoUrl),
                         Field("scorerNatShort", &H::ScorerNatShort), Field("scorerOverall", &H::ScorerOverall),
                         Field("scorerPositions", &H::ScorerPositions), Field("scorerFlagUrl", &H::ScorerFlagUrl),
                         Field("scorerClubName", &H::ScorerClubName), Field("scorerClubLogoUrl", &H::ScorerClubLogoUrl),
                         Field("scorerLeagueLogoUrl", &H::ScorerLeagueLogoUrl),
                         Field("scorerLeagueSmallLogoUrl", &H::ScorerLeagueSmallLogoUrl),
                         Field("scorerBannerAssetId", &H::ScorerBannerAssetId));
    }
};

/// One stretch. Its goals count only what falls within it.
struct HalfPlayback
{
    // Add up the stretches for the running score: 1:0 up to the first stop and 0:2 after it make
    // 1:2.
    int HomeScore = 0;
    int AwayScore = 0;
    std::vector<GoalHighlight> Highlights;
    static constexpr auto Fields()
    {
        using P = HalfPlayback;
        return FieldList(Field("homeScore", &P::HomeScore), Field("awayScore", &P::AwayScore),
                         Field("highlights", &P::Highlights));
    }
};

// One man of a computer's team. His index in TeamRef::Lineup is his slot, and
// GoalHighlight::SlotIndex counts by the same places, so the list must not be sorted or thinned
// out.
struct LineupEntry
{
    QString Position;
    QString Name;
    std::optional<int> Overall;
    static constexpr auto Fields()
    {
        return FieldList(Field("position", &LineupEntry::Position), Field("name", &LineupEntry::Name),
                         Field("overall", &LineupEntry::Overall));
    }
};
// Either side of a match may be the user's club: ask IsUser() of each instead of counting on
// HomeTeam.
struct TeamRef
{
    QString TeamKey;
    QString Name;
    QString LogoUrl;
    // 0 when none was given, the same value that ClubLineup::Of uses for a club without a
    // formation.
    int FormationId = 0;
    QString PrimaryColorHex; // "#FFC107"
    QString SecondaryColorHex;
    std::vector<LineupEntry> Lineup; // a computer's team, by slot; whoever is missing is made up
    bool IsUser() const { return TeamKey == UserTeamKey; }

    static constexpr auto Fields()
    {
        using T = TeamRef;
        return FieldList(Field("teamKey", &T::TeamKey), Field("name", &T::Name), Field("logoUrl", &T::LogoUrl),
                         Field("formationId", &T::FormationId), Field("primaryColorHex", &T::PrimaryColorHex),
                         Field("secondaryColorHex", &T::SecondaryColorHex), Field("lineup", &T::Lineup));
    }
};

/// A match's beginning, up to its first stop: `PausedAt`, or half time.
struct FirstHalfPlayback
{
    // Names the match in the calls that follow, AckMatchStart and PlaySecondHalf.
    int FixtureId = 0;
    int Week = 0;
    int MaxSubstitutions = 0;
    int Seed = 0;
    QString HomeSide;
    TeamRef HomeTeam;
    TeamRef AwayTeam;
    // Ends at the stop. With PausedAt at 30 it holds nothing later than that, and the rest of the
    // half comes in a SecondHalfResult.
    HalfPlayback FirstHalf;
    bool Paused = false;
    std::optional<int> PausedAt;
    // A stop still ahead, whereas PausedAt is the one this stretch has reached.
    std::optional<int> NextPauseMinute;

    static constexpr auto Fields()
    {
        using P = FirstHalfPlayback;
        return FieldList(
            Field("fixtureId", &P::FixtureId), Field("week", &P::Week), Field("maxSubstitutions", &P::MaxSubstitutions),
            Field("seed", &P::Seed), Field("homeSide", &P::HomeSide), Field("homeTeam", &P::HomeTeam),
            Field("awayTeam", &P::AwayTeam), Field("firstHalf", &P::FirstHalf), Field("paused", &P::Paused),
            Field("pausedAt", &P::PausedAt), Field("nextPauseMinute", &P::NextPauseMinute));
    }
};

// One swap by card ids: the first goes off, the second comes on. PlaySecondHalf takes a list of
// them, so several can be made at one stop.
struct SubstitutionRequest
{
    int OutCardId = 0;
    int InCardId = 0;
    // Both ids count, and so does their direction: 5 off for 9 is not equal to 9 off for 5.
    bool operator==(const SubstitutionRequest&) const = default;
    static constexpr auto Fields()
    {
        return FieldList(Field("outCardId", &SubstitutionRequest::OutCardId),
                         Field("inCardId", &SubstitutionRequest::InCardId));
    }
};
struct AckMatchStartResult
{
    bool Acked = false;
    static constexpr auto Fields() { return FieldList(Field("acked", &AckMatchStartResult::Acked)); }
};

// Told from the user's side and not as home and away. If he wins away and the board shows 1:2,
// IsHome is false, UserGoals is 2 and OppGoals is 1.
struct MatchResultSummary
{
    int Week = 0;
    bool IsHome = false;
    QString OpponentName;
    int UserGoals = 0;
    int OppGoals = 0;
    // Comes as a text of its own; nothing here derives it from the two goal counts.
    QString Outcome;
    bool SeasonFinished = false;
    static constexpr auto Fields()
    {
        using S = MatchResultSummary;
        return FieldList(Field("week", &S::Week), Field("isHome", &S::IsHome), Field("opponentName", &S::OpponentName),
                         Field("userGoals", &S::UserGoals), Field("oppGoals", &S::OppGoals),
                         Field("outcome", &S::Outcome), Field("seasonFinished", &S::SeasonFinished));
    }
};
/// What one owned card did in the match.
struct CardMatchResult
{
    int OwnedCardId = 0;
    QString Result;
    int MinutesPlayed = 0;
    int Goals = 0;
    int Assists = 0;
    int ShotsOnTarget = 0;
    int Saves = 0;
    int GoalsConceded = 0;
    bool CleanSheet = false;
    bool ManOfTheMatch = false;
    int YellowCards = 0;
    int RedCards = 0;
    static constexpr auto Fields()
    {
        using C = CardMatchResult;
        return FieldList(Field("ownedCardId", &C::OwnedCardId), Field("result", &C::Result),
                         Field("minutesPlayed", &C::MinutesPlayed), Field("goals", &C::Goals),
                         Field("assists", &C::Assists), Field("shotsOnTarget", &C::ShotsOnTarget),
                         Field("saves", &C::Saves), Field("goalsConceded", &C::GoalsConceded),
                         Field("cleanSheet", &C::CleanSheet), Field("manOfTheMatch", &C::ManOfTheMatch),
                         Field("yellowCards", &C::YellowCards), Field("redCards", &C::RedCards));
    }
};
// Comes in a list apart from CardMatchResult. Pair the two by OwnedCardId and not by position, as
// nothing here ties their order together.
struct CardXpGain
{
    int OwnedCardId = 0;
    int XpGained = 0;
    // The default of 0 lies outside that range, so it shows a rating that was not filled in.
    int Rating = 0; // of his match, 1 to 10
    static constexpr auto Fields()
    {
        return FieldList(Field("ownedCardId", &CardXpGain::OwnedCardId), Field("xpGained", &CardXpGain::XpGained),
                         Field("rating", &CardXpGain::Rating));
    }
};

/// How a match goes on from a stop: to another one, or to its end with all that followed from it.
struct SecondHalfResult
{
    // Look at Paused first: at a further stop the match has no result yet, and this may hold no
    // more than its defaults.
    MatchResultSummary Result;
    std::vector<RankedTeam> Standings;
    int UserPositionChange = 0;
    // Runs from the last stop to the next one or to the end. Despite the name it can begin in the
    // first half, when the match was stopped before half time.
    HalfPlayback SecondHalf;
    std::vector<CardMatchResult> CardResults;
    std::vector<CardXpGain> Xp;
    bool Paused = false;
    std::optional<int> PausedAt;
    std::optional<int> NextPauseMinute;
    bool Forfeit = false;
    // Optional, because without a forfeit there is no such minute.
    std::optional<int> ForfeitMinute;
    // Empty says that no reward came, which differs from a bucket with nothing in it. The same
    // holds for DailyReward.
    std::optional<RewardBucket> MatchReward;
    std::optional<RewardBucket> DailyReward;
    std::vector<qint64> LuckyBoxIds;

    static constexpr auto Fields()
    {
        using R = SecondHalfResult;
        return FieldList(Field("result", &R::Result), Field("standings", &R::Standings),
                         Field("userPositionChange", &R::UserPositionChange), Field("secondHalf", &R::SecondHalf),
                         Field("cardResults", &R::CardResults), Field("xp", &R::Xp), Field("paused", &R::Paused),
                         Field("pausedAt", &R::PausedAt), Field("nextPauseMinute", &R::NextPauseMinute),
                         Field("forfeit", &R::Forfeit), Field("forfeitMinute", &R::ForfeitMinute),
                         Field("matchReward", &R::MatchReward), Field("dailyReward", &R::DailyReward),
                         Field("luckyBoxIds", &R::LuckyBoxIds));
    }
};
