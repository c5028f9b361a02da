#pragma once

#include "engine/tasks/Task.h"
#include "simulation/match/IMatchFieldViewer.h"
#include "simulation/match/MatchData.h"

#include <QColor>

#include <functional>
#include <memory>
#include <optional>
#include <vector>

/// A player as the match shows him. Lists, goals and pages share the one object, so that his goals show everywhere.
struct MatchPlayer
{
    int CardId = 0;
    QString Name;
    QString Position;
    int Rating = 0;
    int Overall = 0;
    bool IsCaptain = false;
    bool IsSubstitute = false;
    int Goals = 0;
    int Assists = 0; // The match knows no assists.
    QString PhotoUrl;
    std::optional<int> BannerAssetId;
    QString ClubLogoUrl;
    QString FlagUrl;
    QString LeagueLogoUrl;
    std::vector<PositionCode> PreferredPositions;
};
using MatchPlayerPointer = std::shared_ptr<MatchPlayer>;
using MatchPlayers = std::vector<MatchPlayerPointer>;

/// A goal that counts.
struct MatchGoal
{
    Possession Team = Possession::Home;
    MatchPlayerPointer Scorer; // may be unknown
    MatchPlayerPointer Assist;
    MatchTime Time{};
    int HomeScore = 0; // with this goal
    int AwayScore = 0;
};

/// A stretch of a half, up to the minute at which the server wants to be asked again. Highlight ids are unique in the
/// whole match.
struct HalfSegment
{
    int StopMinute = 0;
    bool EndsHalf = false;
    bool EndsMatch = false; // by forfeit; the final score then holds
    int FinalHomeScore = 0;
    int FinalAwayScore = 0;
    std::vector<MatchMoment> Moments;

    /// What the engine plays.
    std::vector<MatchHighlight> PlayedHighlights() const
    {
        std::vector<MatchHighlight> played;
        for (const MatchMoment& moment : Moments)
            if (moment.IsPlayed())
                played.push_back(moment.Highlight);
        return played;
    }
};
using HalfSegmentPointer = std::shared_ptr<const HalfSegment>;

/// Where the next stretch of a half comes from.
class IMatchSegmentSource
{
public:
    virtual ~IMatchSegmentSource() = default;
    /// Start fetching, without waiting. Asking again while it runs, or when nothing is left, does nothing.
    virtual void Prefetch() = 0;
    /// May take as long as a player needs to decide something. Ends as cancelled when there is nothing to ask for.
    virtual Task<HalfSegmentPointer> NextAsync(CancellationToken token) = 0;
};

/// What a half begins with.
struct HalfSetup
{
    int Seed = 0;
    MatchState InitialState;
    MatchTime InitialTime{}; // 45 minutes for the second half
    MatchTime Duration{};
    MatchVisualConfig VisualConfig;
    IncidentSlotResolver SlotResolver;
    HalfSegmentPointer FirstSegment;
    IMatchSegmentSource* SegmentSource = nullptr; // none: the first segment is the whole half
};
using HalfSetupPointer = std::shared_ptr<HalfSetup>;

struct MatchSetup
{
    MatchPlayers HomePlayers;
    MatchPlayers AwayPlayers;
    QColor HomeColor;
    QColor AwayColor;
    HalfSetupPointer FirstHalf;
    HalfSetupPointer SecondHalf; // from when it is played
    bool UserIsHome = false;
};
using MatchSetupPointer = std::shared_ptr<MatchSetup>;
