/*
 * Starts and leaves a match, and answers for the state of the user's men while it runs. A start
 * empties what the last match left, sends its calls side by side, and then builds teams, first
 * stretch and setup from the replies. All of it lives in the course, which is replaced as a whole,
 * and runs under a cancellation source that is renewed with each start. Incidents shown on the
 * pitch come in later and fill the sets that the card and injury questions read.
 */
#include "services/match/MatchService.h"

#include "engine/tasks/Combine.h"
#include "services/match/MatchFailure.h"

#include <algorithm>

Task<Result<>> MatchService::StartNextMatchAsync(CancellationToken token)
{
    if (!starting.expired())
    {
        services.logger.Warn(QStringLiteral("[MatchService] A match is being started already; ignoring another start"));
        co_return Unexpected();
    }
    const std::shared_ptr<void> start = std::make_shared<int>(); // Ends with this start, however it ends.
    starting = start;
    const CancellationToken alive = life.Token();
    // A request of the last match may reach the server still, though nobody waits for it any more.
    const bool isLastOver = !course.match || course.serverFinished;
    // The old token is cancelled before the course is emptied: a coroutine of the last match that
    // checks it after an await then throws instead of writing into the new one. Whether the last
    // match was over has to be read above, while its course still exists.
    match.Cancel();
    match = CancellationSource{alive};
    course = Course();
    services.injuries.Reset();
    services.removals.Reset();
    services.aftermath.Begin();

    const CancellationToken current = match.Token();
    // Either the caller's token or the end of this match stops the start.
    const CancellationSource wanted{token, current};
    Result<> outcome = Unexpected();
    try
    {
        outcome = co_await StartAsync(wanted.Token());
    }
    catch (const Cancelled&)
    {
    }
    catch (const GameServerException& e)
    {
        if (e.Error && e.Error->IsNetwork())
            outcome = Result<>::Fail(*e.Error); // The player has heard of it already.
    }
    catch (...)
    {
        if (!alive.IsCancelled())
            services.logger.Error(std::current_exception(),
                                  QStringLiteral("[MatchService] Failed to build match data"));
    }
    // This token is a local copy, so it can be asked even after the service is gone. The throw
    // keeps the lines below from touching members that no longer exist.
    alive.ThrowIfCancelled();
    if (!outcome.IsSuccess())
        course = Course();
    // The fixture may be paid for by now, answered or not: then the next start costs nothing.
    services.facts.Outdate(isLastOver ? Facts{Fact::Wallet, Fact::League} : MatchAftermath::ChangedByMatch,
                           outcome.Error().IsNetwork());
    co_return outcome;
}

void MatchService::Leave()
{
    // The exchange makes a second call do nothing. Without a match it is not reached, and the flag
    // stays as it was.
    if (!course.match || std::exchange(course.isLeft, true))
        return;
    services.facts.Outdate(MatchAftermath::ChangedByMatch, course.unanswered.has_value());
    // Answering false releases whoever waits at the gate without sending the request again.
    if (course.retryGate)
        course.retryGate->TryComplete(false);
}

// The replies are awaited in the order server, team, logos, condition, whichever arrives first.
// The token is checked after each, so a cancelled start goes no further.
Task<Result<>> MatchService::StartAsync(CancellationToken token)
{
    // Nobody waits for answers in a row that can be asked for at once. A start changes neither team nor condition.
    const Task<Result<FirstHalfPlayback>> calling = services.league.PlayNext(token);
    const Task<Result<std::vector<PlayerConditionState>>> condition = services.conditions.GetSquad(token);
    const Task<UserMatchTeam> gathering = services.teams.BuildUserTeamAsync(token);
    const Task<> logos = services.logos.EnsureLoadedAsync(token);
    const Result<FirstHalfPlayback> reply = co_await calling;
    token.ThrowIfCancelled();
    if (!reply.IsSuccess())
    {
        Forget(WhenAny(gathering)); // Its error would be the same one, told twice.
        services.logger.Warn("[MatchService] PlayNext failed (key=" + reply.Error().Key + ")");
        co_return Result<>::Fail(reply.Error());
    }
    const FirstHalfPlayback& told = reply.Value();
    UserMatchTeam own = co_await gathering;
    token.ThrowIfCancelled();
    // The new team waits in a local until the token has been checked; a cancelled start leaves the
    // last match's team in place.
    user = std::move(own);
    co_await logos;
    token.ThrowIfCancelled();
    // This has to be done before DetectDecision below, which asks through CanReplace whether a
    // bench player is fit to come on.
    co_await LoadKickoffConditionAsync(condition);
    token.ThrowIfCancelled();

    course.fixtureId = told.FixtureId;
    course.maxSubstitutions = told.MaxSubstitutions;
    course.seed = told.Seed;
    course.userIsHome = told.HomeTeam.IsUser();
    const TeamRef& opponent = course.userIsHome ? told.AwayTeam : told.HomeTeam;
    course.homeLogoUrl = services.logos.GetLogoUrl(services.logos.GetSelectedLogoId());
    course.awayLogoUrl = opponent.LogoUrl;
    course.opponent = MatchTeamBuilder::BuildOpponentTeam(opponent, course.seed);
    course.match = std::make_shared<MatchData>(MatchData{user.Team, course.opponent});
    if (!course.userIsHome)
    {
        // The match was put together with the user's team as Home. For an away game teams and
        // logos change places together, so that userIsHome picks the right side from here on.
        std::swap(course.match->Home, course.match->Away);
        std::swap(course.homeLogoUrl, course.awayLogoUrl);
    }
    // The server's roster begins as the starting eleven. DetectDecision passes over a card that is
    // not in it, so it must be filled before the first stretch is examined, as must the number of
    // substitutions.
    course.serverRoster.insert(user.StartXi.begin(), user.StartXi.end());

    // Without a pause the first stretch runs from 0 to 45; with one it ends at the stop that
    // StopOf finds.
    const int firstStop = told.Paused ? StopOf(told.PausedAt, 0) : HalfTimeMinute;
    const HalfSegmentPointer segment = BuildSegment(told.FirstHalf.Highlights, 0, firstStop, {}, "Kickoff");
    course.setup = services.setupFactory.BuildFirstHalf(*course.match, course.seed, course.userIsHome, segment);
    course.setup->UserIsHome = course.userIsHome;
    Accompany(*course.setup->FirstHalf);
    DetectDecision(*segment);
    services.logger.Info(QStringLiteral("[MatchService] Match started (fixture=%1, maxSubs=%2, seed=%3, firstStop=%4)")
                             .arg(course.fixtureId)
                             .arg(course.maxSubstitutions)
                             .arg(course.seed)
                             .arg(firstStop));
    // It belongs to the match: the page that asked for the start may close.
    course.acknowledgement = AckMatchStartAsync(course.fixtureId);
    co_return Result<>::Ok();
}

Task<> MatchService::LoadKickoffConditionAsync(Task<Result<std::vector<PlayerConditionState>>> asking)
{
    // Taken before the await, since by the time the reply is there the member may belong to the
    // next match.
    const CancellationToken current = match.Token();
    const Result<std::vector<PlayerConditionState>> reply = co_await asking;
    current.ThrowIfCancelled();
    if (!reply.IsSuccess())
    {
        // The start goes on without the condition, and hasKickoffCondition stays false.
        services.logger.Warn("[MatchService] Kickoff condition fetch failed (key=" + reply.Error().Key +
                             "); no injury icons this match");
        co_return;
    }
    const std::vector<PlayerConditionState>& states = reply.Value();
    course.kickoffCondition = SquadConditionLookup(states);
    course.hasKickoffCondition = true;
    services.logger.Info(
        QStringLiteral("[MatchService] Kickoff condition loaded (cards=%1, injured=%2, banned=%3)")
            .arg(states.size())
            .arg(std::ranges::count_if(states, [](const PlayerConditionState& state) { return !state.IsHealthy(); }))
            .arg(std::ranges::count_if(states, &PlayerConditionState::IsSuspended)));
}

Task<> MatchService::AckMatchStartAsync(int fixtureId)
{
    const CancellationToken current = match.Token();
    const Result<AckMatchStartResult> reply = co_await services.league.AckMatchStart(fixtureId, current);
    if (!current.IsCancelled() && !reply.IsSuccess())
        services.logger.Warn(QStringLiteral("[MatchService] AckMatchStart failed (fixture=%1, key=%2)")
                                 .arg(fixtureId)
                                 .arg(reply.Error().Key));
}

Task<std::vector<MatchPlayerData>> MatchService::BuildCurrentUserXiPlayersAsync(CancellationToken token)
{
    return services.teams.BuildXiAsync(user, std::move(token));
}

PlayerInjuryLevel MatchService::InjuryFor(int cardId) const
{
    // A severe injury seen in this match outranks everything. After it the level at kickoff
    // counts, and a minor injury from the match shows only if that level was None.
    if (services.injuries.IsSeverelyInjured(cardId))
        return PlayerInjuryLevel::Severe;
    const PlayerInjuryLevel atKickoff = course.kickoffCondition.InjuryFor(cardId);
    return atKickoff == PlayerInjuryLevel::None && course.minorInjured.contains(cardId) ? PlayerInjuryLevel::Minor
                                                                                        : atKickoff;
}

MatchCardState MatchService::CardStateFor(int cardId) const
{
    // Red is asked first, because a man booked before he was sent off is in both sets.
    return course.sentOff.contains(cardId)        ? MatchCardState::Red
           : course.yellowCarded.contains(cardId) ? MatchCardState::Yellow
                                                  : MatchCardState::None;
}

void MatchService::ApplyPlayedIncident(const MatchIncident& incident)
{
    if (!incident.IsUserSide || !incident.CardId)
        return;
    // Indexed by the enum's number, so the names must stand in the order of MatchIncidentKind, and
    // a new kind needs a name here.
    static const QStringList kinds{"YellowCard", "RedCard", "SevereInjury", "MinorInjury"};
    const int card = *incident.CardId;
    services.logger.Info(QStringLiteral("[MatchService] %1 played for card %2 at minute %3")
                             .arg(kinds.at(int(incident.Kind)))
                             .arg(card)
                             .arg(incident.Minute));
    switch (incident.Kind)
    {
    case MatchIncidentKind::YellowCard:
        course.yellowCarded.insert(card);
        break;
    case MatchIncidentKind::RedCard:
        course.sentOff.insert(card);
        break;
    case MatchIncidentKind::MinorInjury:
        course.minorInjured.insert(card);
        break;
    // DecisionCardId is 0 when there is no decision, so an injury that DetectDecision passed over
    // goes straight on to the report.
    case MatchIncidentKind::SevereInjury:
        // Whoever hears of the injury finds the decision open.
        if (DecisionCardId() == card)
            OpenDecision();
        services.injuries.ReportSevere(card);
        break;
    }
}

int MatchService::XpForCard(int cardId) const
{
    const CardXpGain* gain = services.aftermath.GainOf(cardId);
    return gain ? gain->XpGained : 0;
}

std::optional<int> MatchService::TryGetRatingForCard(int cardId) const
{
    // No gain on record gives no rating, whereas XpForCard answers 0 in the same case.
    const CardXpGain* gain = services.aftermath.GainOf(cardId);
    return gain ? std::optional(gain->Rating) : std::nullopt;
}

Task<> MatchService::WaitForPostMatchRefreshAsync(CancellationToken token) const
{
    return UntilCancelled(services.aftermath.Refreshed(), std::move(token));
}
