/*
 * Walks a match forward in stretches: a request carries the substitutions to the server, and the
 * reply becomes a HalfSegment that NextAsync hands to its caller. Prefetch may send the request
 * early; NextAsync then waits for that one instead of sending another. All steps share course,
 * whose serverStop marks how far the server has played and where the next stretch begins. A
 * request stays in course.unanswered until the server itself replies, so a lost connection repeats
 * it unchanged.
 */
#include "foundation/text/TextUtility.h"
#include "services/match/MatchFailure.h"
#include "services/match/MatchService.h"

// How a match goes on: its stretches, the requests for them, and the start of the second half.

MatchService::Substitutions MatchService::Resume::All() const
{
    Substitutions all = queued;
    all.insert(all.end(), chosen.begin(), chosen.end());
    return all;
}

HalfSegmentPointer MatchService::BuildSegment(const std::vector<GoalHighlight>& highlights, int from, int stop,
                                              std::optional<MatchResultSummary> forfeit, const char* label)
{
    // Taken before the counter moves on. With nextHighlightId at 5 and three highlights, this
    // stretch numbers from 5 and the next from 8, even if one of the three is dropped.
    const int firstId = course.nextHighlightId;
    // Those that fall out of the window use up their ids as well.
    course.nextHighlightId += int(highlights.size());
    LogHighlights(label, highlights, from, stop);
    const auto segment = std::make_shared<HalfSegment>();
    segment->StopMinute = stop;
    segment->Moments = services.highlightMapper.Map(highlights, course.userIsHome, firstId, from, stop);
    services.removals.RecordHalf(from < HalfTimeMinute ? 1 : 2, segment->Moments);
    for (const MatchMoment& moment : segment->Moments)
        if (const std::optional<MatchIncident>& incident = moment.Incident)
        {
            course.incidentsById[incident->HighlightId] = *incident;
            // Only the user's own red cards are kept here, and only when the incident names a
            // card.
            if (incident->IsUserSide && incident->Kind == MatchIncidentKind::RedCard && incident->CardId)
                course.serverSentOff.insert(*incident->CardId);
        }
    if (forfeit)
    {
        segment->EndsMatch = true;
        // The result counts user and opponent, the segment home and away. A user playing away who
        // forfeits 0-3 gets a home score of 3 and an away score of 0.
        segment->FinalHomeScore = course.userIsHome ? forfeit->UserGoals : forfeit->OppGoals;
        segment->FinalAwayScore = course.userIsHome ? forfeit->OppGoals : forfeit->UserGoals;
    }

    course.serverStop = stop;
    // A forfeit exactly at HalfTimeMinute ends the match and is no half-time pause, so
    // serverAtHalfTime stays unset.
    const bool isHalfTime = !segment->EndsMatch && stop == HalfTimeMinute;
    segment->EndsHalf = segment->EndsMatch || isHalfTime || stop >= FullTimeMinute;
    if (isHalfTime && !course.secondHalf)
        course.serverAtHalfTime = true;
    return segment;
}

void MatchService::LogHighlights(const char* label, const std::vector<GoalHighlight>& highlights, int from,
                                 int stop) const
{
    services.logger.Info(
        QStringLiteral("[MatchService] %1 highlights received from server (fixture=%2, minutes %3-%4, count=%5)")
            .arg(QLatin1String(label))
            .arg(course.fixtureId)
            .arg(from)
            .arg(stop)
            .arg(highlights.size()));
    // The window excludes from and includes stop, so a highlight on the boundary minute is logged
    // with the earlier stretch and not again with the next.
    for (const GoalHighlight& highlight : highlights)
        if (highlight.Minute > from && highlight.Minute <= stop)
            services.logger.Info(
                QStringLiteral("[MatchService]   • %1' %2 %3%4")
                    .arg(QString::number(highlight.Minute), highlight.Side, highlight.Type,
                         highlight.CardId ? QStringLiteral(" card %1").arg(*highlight.CardId) : QString()));
}

void MatchService::Accompany(HalfSetup& half)
{
    // Both the source and the resolver point back to this service, so the half may use them only
    // while the service lives.
    half.SegmentSource = this;
    // Asked when it is shown: the man may have another place by then, or none.
    half.SlotResolver = [this](int highlightId) -> std::optional<IncidentTarget> {
        const auto incident = course.incidentsById.find(highlightId);
        if (incident == course.incidentsById.end())
            return {};
        return services.removals.Resolve(incident->second, user.Lineup.Xi);
    };
}

int MatchService::StopOf(std::optional<int> pausedAt, int from) const
{
    if (pausedAt)
        return *pausedAt;
    // A stretch starting exactly at HalfTimeMinute belongs to the second half and is assumed to
    // run to FullTimeMinute.
    const int assumed = from < HalfTimeMinute ? HalfTimeMinute : FullTimeMinute;
    services.logger.Warn(QStringLiteral("[MatchService] Paused reply without pausedAt after minute %1; assuming %2")
                             .arg(from)
                             .arg(assumed));
    return assumed;
}

HalfSegmentPointer MatchService::AcceptReply(const SecondHalfResult& reply)
{
    // Read first, because BuildSegment overwrites course.serverStop with the new stop.
    const int from = course.serverStop;
    // Forfeit is checked before Paused. Without a forfeit minute the stretch has no length: it
    // stops where it began.
    const int stop = reply.Forfeit  ? reply.ForfeitMinute.value_or(from)
                     : reply.Paused ? StopOf(reply.PausedAt, from)
                                    : FullTimeMinute;
    if (reply.Forfeit)
    {
        course.forfeit = true;
        course.forfeitMinute = stop;
    }
    const HalfSegmentPointer segment =
        BuildSegment(reply.SecondHalf.Highlights, from, stop,
                     reply.Forfeit ? std::optional(reply.Result) : std::nullopt, reply.Forfeit ? "Forfeit" : "Resume");
    // A paused match has more stretches to come; everything below settles the final result and
    // must run only at the end.
    if (reply.Paused)
        return segment;

    course.serverFinished = true;
    // What was still to travel has been made all the same, and counts.
    course.substitutionsMade += int(course.queued.size());
    course.queued.clear();
    services.logger.Info(QStringLiteral("[MatchService] Match resolved (fixture=%1, outcome=%2, forfeit=%3)")
                             .arg(course.fixtureId)
                             .arg(reply.Result.Outcome, TrueOrFalse(reply.Forfeit)));
    services.logger.Info(QStringLiteral("[MatchService] Server final: user %1 - %2 opponent (userIsHome=%3)")
                             .arg(reply.Result.UserGoals)
                             .arg(reply.Result.OppGoals)
                             .arg(TrueOrFalse(course.userIsHome)));
    services.aftermath.Accept(reply);
    return segment;
}

MatchService::Resume MatchService::NextRequest(Substitutions chosen, bool automatic)
{
    // A request still without an answer is repeated as it was, and the arguments are ignored. The
    // queue is drained only for a new request, so its substitutions are already inside the old
    // one.
    if (course.unanswered)
        return *course.unanswered;
    return {DrainQueuedSubstitutions(), std::move(chosen), automatic};
}

Task<MatchService::SegmentResult> MatchService::StartInflight(Resume request)
{
    // Worked out before the move, which leaves request without its substitutions.
    const bool hasChanges = !request.All().empty();
    const Task<SegmentResult> reply = ResumeAsync(std::move(request));
    course.inflight = Inflight{reply, hasChanges};
    return reply;
}

void MatchService::Prefetch()
{
    // At most one request is under way, and none starts while the server waits at half time, a
    // decision is open or the match is finished.
    if (course.match && !course.inflight && !course.serverFinished && !course.serverAtHalfTime && !course.decision)
        Forget(StartInflight(NextRequest({}, course.queuedAuto)));
}

Task<MatchService::SegmentResult> MatchService::ResumeAsync(Resume request)
{
    const CancellationToken current = match.Token();
    const Substitutions changes = request.All();
    // Stored before the first wait, so that a network failure at any later point still leaves
    // something to repeat.
    course.unanswered = request;
    co_await course.acknowledgement;
    current.ThrowIfCancelled();
    services.logger.Info(QStringLiteral("[MatchService] Resuming from minute %1 with %2 substitution(s)")
                             .arg(course.serverStop)
                             .arg(changes.size()));
    const Result<SecondHalfResult> reply =
        co_await services.league.PlaySecondHalf(course.fixtureId, changes, request.isAutomatic, current);
    current.ThrowIfCancelled();
    if (course.isLeft)
        services.facts.Outdate(MatchAftermath::ChangedByMatch, reply.Error().IsNetwork());
    if (reply.IsSuccess())
    {
        course.unanswered.reset();
        RecordConfirmedSubstitutions(changes);
        co_return SegmentResult::Ok(AcceptReply(reply.Value()));
    }
    services.logger.Warn(QStringLiteral("[MatchService] PlaySecondHalf failed from minute %1 (key=%2)")
                             .arg(course.serverStop)
                             .arg(reply.Error().Key));
    // A refusal is a real answer: the request is forgotten and its substitutions are taken back.
    // After a network error it is unknown whether the server acted, so both are kept.
    if (!reply.Error().IsNetwork())
    {
        course.unanswered.reset();
        RevertSubstitutions(request.queued, request.chosen);
    }
    co_return SegmentResult::Fail(reply.Error());
}

Task<HalfSegmentPointer> MatchService::NextAsync(CancellationToken token)
{
    const CancellationToken current = match.Token();
    while (true)
    {
        if (course.decision)
            OpenDecision();
        // Asked again because OpenDecision runs in between, and there is only something to wait
        // for if a decision still stands.
        if (course.decision)
        {
            const Task<> settled = course.decision->gate.Task();
            // The flag lets the event go out once per decision, even when a cancelled call is
            // followed by a new one.
            if (!std::exchange(course.decision->isRaised, true))
                DecisionRequired.Raise(course.decision->card);
            co_await UntilCancelled(settled, token);
            current.ThrowIfCancelled();
        }
        if (!course.inflight)
            Prefetch();
        if (!course.inflight)
        {
            services.logger.Error(
                QStringLiteral("[MatchService] No segment to request (stop=%1, finished=%2, awaitingHalfTime=%3)")
                    .arg(QString::number(course.serverStop), TrueOrFalse(course.serverFinished),
                         TrueOrFalse(course.serverAtHalfTime)));
            throw Cancelled{};
        }
        const bool hadChanges = course.inflight->hasChanges;
        // The request is reset only after this wait, so a caller who gives up leaves it in place
        // for the next call to pick up.
        const SegmentResult reply = co_await UntilCancelled(course.inflight->reply, token);
        current.ThrowIfCancelled();
        course.inflight.reset();
        if (reply.IsSuccess())
        {
            DetectDecision(*reply.Value());
            co_return reply.Value();
        }
        // Returns only once a new request is under way, which the loop then awaits; otherwise it
        // throws Cancelled.
        co_await HandleResumeFailureAsync(reply.Error(), hadChanges, token);
        current.ThrowIfCancelled();
    }
}

Task<> MatchService::HandleResumeFailureAsync(GameServerError error, bool hadChanges, CancellationToken token)
{
    const CancellationToken current = match.Token();
    if (error.IsNetwork())
    {
        services.logger.Warn(QStringLiteral("[MatchService] Resume failed offline at minute %1; waiting for retry")
                                 .arg(course.serverStop));
        // Whoever hears of it may answer at once.
        const Task<bool> answer = course.retryGate.emplace().Task();
        ResumeFailed.Raise(error);
        const bool again = co_await UntilCancelled(answer, token);
        current.ThrowIfCancelled();
        course.retryGate.reset();
        if (!again)
            throw Cancelled{};
        // NextRequest finds the unanswered request here, so the retry sends the same substitutions
        // again.
        Forget(StartInflight(NextRequest({}, course.queuedAuto)));
        co_return;
    }
    if (hadChanges)
    {
        services.logger.Warn("[MatchService] Resume rejected the queued substitutions (key=" + error.Key +
                             "); continuing without them");
        // The refused changes were already reverted in ResumeAsync. This request carries none, so
        // a second refusal falls through to the end below instead of looping.
        Forget(StartInflight({}));
        co_return;
    }
    services.logger.Error(
        QStringLiteral("[MatchService] Resume failed at minute %1 (key=%2)").arg(course.serverStop).arg(error.Key));
    Leave();
    ResumeFailed.Raise(error);
    throw Cancelled{};
}

void MatchService::RetryResume()
{
    // The gate exists only while a failed request waits for its retry; at other times the call
    // does nothing.
    if (course.retryGate)
        course.retryGate->TryComplete(true);
}
