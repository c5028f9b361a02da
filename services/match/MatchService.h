#pragma once

#include "engine/events/Event.h"
#include "engine/tasks/CompletionSource.h"
#include "services/cards/PlayerCondition.h"
#include "services/club/LogoService.h"
#include "services/match/MatchAftermath.h"
#include "services/match/MatchHighlightMapper.h"
#include "services/match/MatchRemovals.h"
#include "services/match/MatchTeamBuilder.h"
#include "simulation/match/MatchSetupFactory.h"

#include <set>

/// What the user's player has been shown on the pitch.
enum class MatchCardState
{
    None = 0,
    Yellow = 1,
    Red = 2,
};

/// One league match on this device, from its start on the server to its last whistle.
///
/// The server plays in stretches, from one stop to the next, and settles each before it is watched. So there are two
/// truths: what the server knows, and what has been seen. Substitutions are made in what has been seen, and travel with
/// the next request. At most one request is on its way; one that got no answer goes out again, in the same words,
/// before anything else is asked.
///
/// Cards are named by the owned card's instance id.
class MatchService : public IMatchSegmentSource
{
public:
    struct Services
    {
        ILeagueApi& league;
        MatchTeamBuilder& teams;
        LogoService& logos;
        FormationService& formations;
        IPlayerConditionApi& conditions;
        MatchSetupFactory& setupFactory;
        MatchHighlightMapper& highlightMapper;
        MatchRemovalLedger& removals;
        InMatchInjuryTracker& injuries;
        MatchAftermath& aftermath;
        FreshFacts& facts;
        IRestLogger& logger;
    };
    using Substitutions = std::vector<SubstitutionRequest>;

    static constexpr int HalfTimeMinute = 45;
    static constexpr int FullTimeMinute = 90;
    /// The key of a change that was refused because an earlier one, whose answer had been lost, turned out to hold.
    /// `CurrentXi` then shows the match as it is.
    static inline const QString EarlierChangeHolds = QStringLiteral("client.earlier_substitution_holds");

    explicit MatchService(Services services) : services(services) {}
    ~MatchService() override { life.Cancel(); }

    Event<int> DecisionRequired; // the injured card; once for each decision
    /// A request got no answer: `RetryResume` or `Leave` ends the wait. Any other error has ended the match.
    Event<GameServerError> ResumeFailed;
    /// Changes were undone: the server refused them, or had sent the man off before.
    Event<> SubstitutionsReverted;
    /// An earlier change holds although the player has since chosen none.
    Event<> EarlierChangeHeld;

    // The start.

    /// Refused while another start is under way. A start that fails leaves no match.
    Task<Result<>> StartNextMatchAsync(CancellationToken token);
    /// Every way out of a match that is not over leads through here. The server plays it on alone or not at all, so
    /// whatever a match changes is asked for anew, and once more when a request that is on its way now has ended.
    void Leave();

    // The match.

    MatchDataPointer CurrentMatch() const { return course.match; }
    const MatchTeamData& CurrentOpponentTeam() const { return course.opponent; }
    MatchSetupPointer CurrentSetup() const { return course.setup; }
    HalfSetupPointer CurrentSecondHalf() const { return course.secondHalf; }
    int FixtureId() const { return course.fixtureId; }
    const QString& HomeLogoUrl() const { return course.homeLogoUrl; }
    const QString& AwayLogoUrl() const { return course.awayLogoUrl; }
    /// The server has played the match to its end.
    bool IsLocked() const { return course.serverFinished; }
    bool IsForfeit() const { return course.forfeit; }
    int ForfeitMinute() const { return course.forfeitMinute; }

    // Its stretches.

    void Prefetch() override;
    Task<HalfSegmentPointer> NextAsync(CancellationToken token) override;
    void RetryResume();

    // Half time.

    /// The first half has been watched to its end. The page says so before anything else it does at half time: the
    /// server often stands there since kick-off.
    void MarkHalfTimeSeen() { course.halfTimeSeen = true; }
    bool IsAtHalfTime() const { return course.serverAtHalfTime && course.halfTimeSeen && !course.secondHalf; }
    bool IsSecondHalfReady() const { return course.secondHalf != nullptr; }
    /// Whoever asks without changes while a start is under way shares its outcome.
    Task<Result<>> StartSecondHalfAsync(Substitutions changes, CancellationToken token, bool automatic = false);

    // The user's men.

    const std::vector<int>& CurrentXi() const { return user.Lineup.Xi; }
    const std::vector<int>& MatchStartXi() const { return user.StartXi; }
    const std::vector<int>& CurrentBench() const { return user.Lineup.Bench; }
    int CurrentCaptainId() const { return user.Lineup.CaptainId; }
    int CurrentFormationId() const { return user.Team.FormationId; }
    const std::optional<FormationModel>& CurrentFormation() const { return user.Formation; }
    const std::map<int, int>& CatalogByInstance() const { return user.CatalogByInstance; }
    Task<std::vector<MatchPlayerData>> BuildCurrentUserXiPlayersAsync(CancellationToken token);

    bool HasKickoffCondition() const { return course.hasKickoffCondition; }
    PlayerInjuryLevel InjuryFor(int cardId) const;
    int KickoffStaminaFor(int cardId) const { return course.kickoffCondition.StaminaFor(cardId); }
    bool IsSuspended(int cardId) const { return course.kickoffCondition.IsSuspended(cardId); }
    /// As it was shown. `IsSentOff` knows of red cards that are still to come.
    MatchCardState CardStateFor(int cardId) const;
    bool IsSentOff(int cardId) const { return course.serverSentOff.contains(cardId); }
    bool HasLeftPitch(int cardId) const { return course.leftPitch.contains(cardId); }
    bool IsRemovedFromPitch(int cardId) const { return services.removals.IsRemoved(cardId); }
    /// Tells of a card or an injury that has just been shown.
    void ApplyPlayedIncident(const MatchIncident& incident);

    // Substitutions.

    int MaxSubstitutions() const { return course.maxSubstitutions; }
    /// Whatever has been asked for counts until it is undone.
    int UsedSubstitutions() const;
    int RemainingSubstitutions() const;
    bool CanSubstituteOn(int cardId) const;
    bool CanReplace(int cardId) const;
    /// Takes a new line-up over. What becomes of the page that asked changes nothing: its token ends only its wait.
    /// After a failure the line-up is as the match has it.
    Task<Result<>> ApplyInMatchLineupChangeAsync(std::vector<int> finalXi, std::vector<int> finalBench, int captainId,
                                                 int formationId, CancellationToken token, bool automatic = false);
    /// The slots in which somebody stands for a man who had to leave.
    std::vector<int> ReplacementSlots(const std::vector<int>& previousXi) const;

    // A severe injury, at which the server has stopped.

    bool IsAwaitingDecision() const { return course.decision && course.decision->isOpen; }
    int DecisionCardId() const { return course.decision ? course.decision->card : 0; }
    bool IsDecisionFor(int cardId) const
    {
        return IsAwaitingDecision() && !course.decision->isResolving && course.decision->card == cardId;
    }
    void ResolveDecisionWithoutSubstitution();

    // After the match, as `MatchAftermath` keeps it.

    const std::optional<SecondHalfResult>& CachedResult() const { return services.aftermath.FinalReply(); }
    int XpForCard(int cardId) const;
    int RatingForCard(int cardId) const { return TryGetRatingForCard(cardId).value_or(0); }
    std::optional<int> TryGetRatingForCard(int cardId) const;
    const CardMatchResult* MatchResultForCard(int cardId) const { return services.aftermath.MatchResultOf(cardId); }
    const ProgressionState* ProgressionForCard(int cardId) const { return services.aftermath.ProgressionOf(cardId); }
    std::optional<int> PreviousUserRank() const { return services.aftermath.PreviousUserRank(); }
    Task<> WaitForPostMatchRefreshAsync(CancellationToken token) const;

private:
    using SegmentResult = Result<HalfSegmentPointer>;

    /// How the server is asked to go on.
    struct Resume
    {
        Substitutions queued; // made while it was played: they stand in the eleven already
        Substitutions chosen; // made at the stop: they come on when they are confirmed
        bool isAutomatic = false;
        Substitutions All() const;
    };
    struct Inflight
    {
        Task<SegmentResult> reply;
        bool hasChanges;
    };
    struct Decision
    {
        int card = 0;
        bool isOpen = false; // the injury has been seen
        bool isRaised = false;
        bool isResolving = false;
        CompletionSource<> gate;
    };
    /// All that one match leaves behind. The next begins with a new one.
    struct Course
    {
        MatchDataPointer match;
        MatchTeamData opponent;
        MatchSetupPointer setup;
        HalfSetupPointer secondHalf;
        int fixtureId = 0;
        int maxSubstitutions = 0;
        int seed = 0;
        bool userIsHome = false;
        QString homeLogoUrl;
        QString awayLogoUrl;
        SquadConditionLookup kickoffCondition;
        bool hasKickoffCondition = false;
        Task<> acknowledgement = Done();

        // Where the server stands.
        int serverStop = 0;
        bool serverAtHalfTime = false;
        bool serverFinished = false;
        bool forfeit = false;
        int forfeitMinute = 0;
        int nextHighlightId = 0;
        std::map<int, MatchIncident> incidentsById;
        std::set<int> serverSentOff; // seen or not
        std::set<int> serverRoster;  // whom the server has on the pitch

        // What is asked of it.
        std::optional<Inflight> inflight; // until its outcome is taken
        std::optional<Resume> unanswered; // from leaving the queue to the answer
        Substitutions queued;
        bool queuedAuto = false;
        std::optional<CompletionSource<bool>> retryGate; // true: again
        std::optional<Decision> decision;
        std::optional<Task<Result<>>> secondHalfStart;
        std::weak_ptr<MatchLineup> confirming; // a line-up that waits for the server's word

        // What has been seen.
        bool isLeft = false;
        bool halfTimeSeen = false;
        std::set<int> yellowCarded;
        std::set<int> sentOff;
        std::set<int> minorInjured;
        std::set<int> leftPitch; // taken off, wherever the request stands
        int substitutionsMade = 0;
    };

    Task<Result<>> StartAsync(CancellationToken token);
    Task<> LoadKickoffConditionAsync(Task<Result<std::vector<PlayerConditionState>>> asking);
    Task<> AckMatchStartAsync(int fixtureId);

    /// The stretch up to a stop, at which the server then stands. A forfeit ends it with a score of its own.
    HalfSegmentPointer BuildSegment(const std::vector<GoalHighlight>& highlights, int from, int stop,
                                    std::optional<MatchResultSummary> forfeit, const char* label);
    void LogHighlights(const char* label, const std::vector<GoalHighlight>& highlights, int from, int stop) const;
    /// Answers what a half asks while it is played.
    void Accompany(HalfSetup& half);
    HalfSegmentPointer AcceptReply(const SecondHalfResult& reply);
    int StopOf(std::optional<int> pausedAt, int from) const;
    /// A request without an answer comes before any new one.
    Resume NextRequest(Substitutions chosen, bool automatic);
    Task<SegmentResult> StartInflight(Resume request);
    Task<SegmentResult> ResumeAsync(Resume request);
    Task<> HandleResumeFailureAsync(GameServerError error, bool hadChanges, CancellationToken token);

    void DetectDecision(const HalfSegment& segment);
    void OpenDecision();
    void SettleDecision();
    Task<Result<>> ResolveDecisionAsync(Substitutions chosen, bool automatic);

    Task<Result<>> SendSecondHalfStartAsync(Substitutions chosen, bool automatic);

    /// Ends when it is known whether the men of an earlier choice have come on. What then stands in the way of a new
    /// one.
    Task<Result<>> SettleEarlierChoiceAsync();
    Task<Result<>> ChangeLineupAsync(MatchLineup wanted, int formationId, bool automatic);
    Task<> ChangeFormationAsync(int formationId);
    Substitutions DrainQueuedSubstitutions();
    void RecordConfirmedSubstitutions(const Substitutions& changes);
    /// With all later ones that rest on them.
    void RevertSubstitutions(Substitutions undone, Substitutions later = {});

    Services services;
    Course course;
    UserMatchTeam user; // of the running match, or of the last one
    std::weak_ptr<void> starting;
    CancellationSource life;
    CancellationSource match; // from one start to the next: every call of a match is made under it
};
