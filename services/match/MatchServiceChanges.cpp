/*
 * Carries the user's changes from the chosen line-up to the server and back. A new line-up is
 * compared with the current eleven, and the differences take one of three ways: they answer an
 * open injury decision, go along with the start of the second half, or wait in a queue for the
 * next request. A confirmed change is entered in the roster and the count; a refused one is taken
 * back together with those that rest on it. Since requests are awaited in between, the line-up may
 * change during a wait, and differences are worked out again afterwards.
 */
#include "services/match/MatchFailure.h"
#include "services/match/MatchService.h"

#include <algorithm>

// The user's changes: substitutions, decisions after an injury, and the start of the second half that carries them.

namespace {
bool Contains(const std::vector<int>& cards, int card)
{
    return std::ranges::find(cards, card) != cards.end();
}

void Replace(std::vector<int>& cards, int card, int by)
{
    std::ranges::replace(cards, card, by);
}

bool Takes(const std::vector<SubstitutionRequest>& changes, int outCard)
{
    return std::ranges::find(changes, outCard, &SubstitutionRequest::OutCardId) != changes.end();
}

/// Who goes and who comes, in the order of their slots. Moving within the eleven is no change.
std::vector<SubstitutionRequest> Difference(const std::vector<int>& before, const std::vector<int>& after)
{
    const auto missing = [](const std::vector<int>& from, const std::vector<int>& in) {
        std::vector<int> cards;
        // Card 0 marks an empty slot and is neither a man who goes nor one who comes.
        std::ranges::copy_if(from, std::back_inserter(cards),
                             [&](int card) { return card != 0 && !Contains(in, card); });
        return cards;
    };
    const std::vector<int> outgoing = missing(before, after);
    const std::vector<int> incoming = missing(after, before);
    std::vector<SubstitutionRequest> changes;
    // Men are paired by position in the two lists: from 5, 6, 7 to 7, 5, 9 only 6 is missing and
    // only 9 is new, which gives 6 for 9. If one list is longer, its surplus stays without a
    // partner and makes no change.
    for (std::size_t i = 0; i < std::min(outgoing.size(), incoming.size()); ++i)
        changes.push_back({outgoing[i], incoming[i]});
    return changes;
}

/// Moves those changes that take off a man who, without the undone ones, has never come on.
void TakeWhatRestsOn(std::vector<SubstitutionRequest>& undone, std::vector<SubstitutionRequest>& later)
{
    // One pass is enough because each moved change joins the undone ones at once. With 1 to 12
    // undone and 12 to 13, 13 to 14 later, the first takes the second along, and that one the
    // third. This needs the later changes in the order in which they were made.
    std::erase_if(later, [&](const SubstitutionRequest& change) {
        if (std::ranges::find(undone, change.OutCardId, &SubstitutionRequest::InCardId) == undone.end())
            return false;
        undone.push_back(change);
        return true;
    });
}
}

int MatchService::UsedSubstitutions() const
{
    // A change counts in one of three places: confirmed, under way or queued. With 1 confirmed, 2
    // under way and 1 queued, 4 are used, and of 5 allowed 1 remains.
    const std::size_t underway = course.unanswered ? course.unanswered->All().size() : 0;
    return course.substitutionsMade + int(underway + course.queued.size());
}

int MatchService::RemainingSubstitutions() const
{
    return std::max(0, course.maxSubstitutions - UsedSubstitutions());
}

bool MatchService::CanSubstituteOn(int cardId) const
{
    return InjuryFor(cardId) != PlayerInjuryLevel::Severe &&
           course.kickoffCondition.ContractStatusFor(cardId, 0) != ContractStatus::Expired && !IsSuspended(cardId) &&
           !IsSentOff(cardId);
}

bool MatchService::CanReplace(int cardId) const
{
    // A man taken off moves to the bench list, so the bench alone doesn't tell who may come on;
    // those who have left the pitch must be sorted out.
    return RemainingSubstitutions() > 0 && !IsSentOff(cardId) &&
           std::ranges::any_of(user.Lineup.Bench,
                               [this](int card) { return card != 0 && !HasLeftPitch(card) && CanSubstituteOn(card); });
}

std::vector<int> MatchService::ReplacementSlots(const std::vector<int>& previousXi) const
{
    const std::vector<int>& xi = user.Lineup.Xi;
    std::vector<int> slots;
    // Slots are compared one by one. If 4, 7, 9 has become 4, 12, 9 and 7 was removed, slot 1 is
    // reported; had 7 gone off by choice, none would be.
    for (std::size_t slot = 0; slot < std::min(xi.size(), previousXi.size()); ++slot)
        if (previousXi[slot] != 0 && previousXi[slot] != xi[slot] && IsRemovedFromPitch(previousXi[slot]))
            slots.push_back(int(slot));
    return slots;
}

MatchService::Substitutions MatchService::DrainQueuedSubstitutions()
{
    Substitutions kept;
    Substitutions dropped;
    for (const SubstitutionRequest& change : std::exchange(course.queued, {}))
        (IsSentOff(change.OutCardId) || IsSentOff(change.InCardId) ? dropped : kept).push_back(change);
    if (!dropped.empty())
    {
        // With 7 to 12 and 12 to 15 queued and 7 sent off, 12 never comes on, so the second change
        // must go as well. The queue was emptied above, so RevertSubstitutions finds nothing more
        // in it, and the dependants have to be taken out of the kept ones here.
        TakeWhatRestsOn(dropped, kept);
        services.logger.Info(
            QStringLiteral("[MatchService] Dropped %1 queued substitution(s): the outgoing player was sent off first")
                .arg(dropped.size()));
        RevertSubstitutions(dropped);
    }
    return kept;
}

void MatchService::RecordConfirmedSubstitutions(const Substitutions& changes)
{
    bool hasMoved = false;
    course.substitutionsMade += int(changes.size());
    for (const SubstitutionRequest& change : changes)
    {
        course.leftPitch.insert(change.OutCardId);
        course.serverRoster.erase(change.OutCardId);
        course.serverRoster.insert(change.InCardId);
        // Those made at a stop come on with the server's word, whatever has been chosen since.
        MatchLineup& lineup = user.Lineup;
        // Queued changes have been in the line-up since they were made and are skipped here, while
        // those chosen at a stop are carried out now.
        if (!Contains(lineup.Xi, change.OutCardId) || Contains(lineup.Xi, change.InCardId))
            continue;
        Replace(lineup.Xi, change.OutCardId, change.InCardId);
        Replace(lineup.Bench, change.InCardId, change.OutCardId);
        hasMoved = true;
    }
    // While a line-up is waiting for confirmation, a move is what its owner expects. Without one,
    // it comes as a surprise and is announced.
    if (hasMoved && course.confirming.expired())
        EarlierChangeHeld.Raise();
}

void MatchService::RevertSubstitutions(Substitutions undone, Substitutions later)
{
    // Undoing 7 to 12 and 12 to 15 from the end turns 15 into 12 and then 12 into 7. From the
    // front, the first step would find no 12 on the pitch and do nothing, and 12 would be left
    // standing there.
    if (undone.empty())
        return;
    TakeWhatRestsOn(undone, later);
    TakeWhatRestsOn(undone, course.queued);
    std::vector<MatchLineup*> lineups{&user.Lineup};
    // It would bring a man back whose change is being undone.
    const std::shared_ptr<MatchLineup> confirming = course.confirming.lock();
    // ChangeLineupAsync copies this line-up over the user's when it is done, so it has to be
    // corrected as well.
    if (confirming)
        lineups.push_back(confirming.get());
    // From the last to the first: the one before may have brought on who was taken off again.
    for (auto change = undone.rbegin(); change != undone.rend(); ++change)
    {
        course.leftPitch.erase(change->OutCardId);
        for (MatchLineup* lineup : lineups)
            if (Contains(lineup->Xi, change->InCardId) && !Contains(lineup->Xi, change->OutCardId))
            {
                Replace(lineup->Xi, change->InCardId, change->OutCardId);
                Replace(lineup->Bench, change->OutCardId, change->InCardId);
            }
    }
    SubstitutionsReverted.Raise();
}

void MatchService::DetectDecision(const HalfSegment& segment)
{
    // Only a stop in the middle of a half can wait for a decision.
    if (segment.EndsHalf || segment.EndsMatch)
        return;
    for (const MatchMoment& moment : segment.Moments)
    {
        const std::optional<MatchIncident>& incident = moment.Incident;
        if (!incident || !incident->IsUserSide || incident->Kind != MatchIncidentKind::SevereInjury ||
            !incident->CardId || incident->Minute != segment.StopMinute)
            continue;
        const int card = *incident->CardId;
        // There is nothing to decide about a man whom the server no longer has on the pitch, who
        // is being taken off by a queued change, or for whom nobody can come on.
        if (!course.serverRoster.contains(card) || Takes(course.queued, card) || !CanReplace(card))
            continue;
        // The decision is only prepared here. It opens when ApplyPlayedIncident reports that the
        // injury has been shown.
        course.decision = Decision{.card = card};
        services.logger.Info(QStringLiteral("[MatchService] Severe injury to card %1 at minute %2: waiting for the "
                                            "substitution decision")
                                 .arg(card)
                                 .arg(segment.StopMinute));
        return;
    }
}

void MatchService::OpenDecision()
{
    if (course.decision->isOpen)
        return;
    const int card = course.decision->card;
    // The question is asked again because the user may have made changes since the stretch
    // arrived. If the man hurt at minute 30 was taken off at 28, the queue holds that change and
    // the decision is settled unopened. A decision must exist when this is called.
    course.decision->isOpen = !Takes(course.queued, card) && CanReplace(card);
    if (course.decision->isOpen)
        return;
    services.logger.Info(QStringLiteral("[MatchService] Severe injury to card %1 needs no decision: settled by "
                                        "substitutions made before it")
                             .arg(card));
    SettleDecision();
}

void MatchService::SettleDecision()
{
    // The gate belongs to the decision, so whoever waits at it must be released before the reset
    // destroys it.
    course.decision->gate.TryComplete();
    course.decision.reset();
}

void MatchService::ResolveDecisionWithoutSubstitution()
{
    if (!IsAwaitingDecision() || course.decision->isResolving)
        return;
    services.logger.Info(QStringLiteral("[MatchService] No substitution for injured card %1; the match continues")
                             .arg(DecisionCardId()));
    SettleDecision();
    // No change is chosen, but queued ones may travel along. Nobody waits for the reply here.
    Forget(StartInflight(NextRequest({}, course.queuedAuto)));
}

Task<Result<>> MatchService::ResolveDecisionAsync(Substitutions chosen, bool automatic)
{
    if (course.decision->isResolving)
    {
        services.logger.Warn(QStringLiteral("[MatchService] Decision for card %1 is already being resolved; ignoring "
                                            "another substitution")
                                 .arg(DecisionCardId()));
        co_return Unexpected();
    }
    const CancellationToken current = match.Token();
    // Set before the first await, so that a second choice made during the wait is turned away
    // above.
    course.decision->isResolving = true;
    while (true)
    {
        // An earlier request without an answer may come back here instead of this choice. Say 7 to
        // 12 is still open and 7 to 14 is wanted now: if the first succeeds, the caller learns
        // that the earlier change holds; if the server refuses it, the next round sends the
        // second. A network error ends the loop, as the outcome is still unknown.
        const Resume request = NextRequest(chosen, automatic);
        const bool isThisChoice = request.chosen == chosen;
        const SegmentResult reply = co_await StartInflight(request);
        current.ThrowIfCancelled();
        if (reply.IsSuccess())
        {
            SettleDecision();
            co_return isThisChoice ? Result<>::Ok() : Result<>::Fail(GameServerError::Client(EarlierChangeHolds));
        }
        course.inflight.reset();
        services.logger.Warn("[MatchService] Decision substitution failed (key=" + reply.Error().Key +
                             "); still waiting for the decision");
        // Once an earlier choice is refused, this one has its turn.
        if (isThisChoice || reply.Error().IsNetwork())
        {
            // The decision stays open and can be answered again.
            course.decision->isResolving = false;
            co_return Result<>::Fail(reply.Error());
        }
    }
}

Task<Result<>> MatchService::StartSecondHalfAsync(Substitutions changes, CancellationToken token, bool automatic)
{
    // A start that has ended without a second half no longer counts as under way, so the next call
    // sends a new one.
    const bool isUnderWay = course.secondHalfStart && !course.secondHalfStart->IsDone();
    if (!course.match || !(course.serverAtHalfTime || course.secondHalf))
    {
        services.logger.Warn(course.match ? QStringLiteral("[MatchService] StartSecondHalfAsync before half time")
                                          : QStringLiteral("[MatchService] StartSecondHalfAsync with no active match"));
        return Done(Unexpected());
    }
    // Changes can't join a request that has already left, so they are refused rather than lost in
    // its outcome.
    if (!changes.empty() && (isUnderWay || course.secondHalf))
    {
        services.logger.Warn(QStringLiteral("[MatchService] Second half is already being started; not sending %1 "
                                            "substitution(s) planned before it lands")
                                 .arg(changes.size()));
        return Done(Unexpected());
    }
    if (course.secondHalf)
        return Done(Result<>::Ok());
    if (!isUnderWay)
        course.secondHalfStart = SendSecondHalfStartAsync(std::move(changes), automatic);
    return OutcomeFor(*course.secondHalfStart, std::move(token));
}

Task<Result<>> MatchService::SendSecondHalfStartAsync(Substitutions chosen, bool automatic)
{
    const CancellationToken current = match.Token();
    Resume request = NextRequest(chosen, automatic);
    SegmentResult reply = co_await ResumeAsync(request);
    current.ThrowIfCancelled();
    // True if the request held nothing but this choice. Then a refusal is meant for the choice
    // itself, and a second try without the rest would be the same request.
    const bool isNew = request.queued.empty() && request.chosen == chosen;
    if (!reply.IsSuccess() && !reply.Error().IsNetwork() && !isNew)
    {
        services.logger.Warn("[MatchService] Second-half start rejected with queued substitutions aboard (key=" +
                             reply.Error().Key + "); starting without them");
        Substitutions refused = request.queued;
        // If 7 to 12 was queued and refused, a chosen 12 to 15 has no ground left and is dropped,
        // while 9 to 14 is still sent.
        TakeWhatRestsOn(refused, chosen);
        request = {{}, chosen, automatic};
        reply = co_await ResumeAsync(request);
        current.ThrowIfCancelled();
    }
    if (!reply.IsSuccess())
        co_return Result<>::Fail(reply.Error());

    const HalfSegmentPointer& segment = reply.Value();
    // Cleared only after a success: a failed start leaves the server at half time, and the user
    // can try again.
    course.serverAtHalfTime = false;
    // Asked when the teams walk on: changes until then count.
    const MatchSetupFactory::Slots own = [this] {
        return services.removals.ExcludedUserSlotsBefore(2, user.Lineup.Xi);
    };
    const MatchSetupFactory::Slots others = [this] { return services.removals.ExcludedAiSlotsBefore(2); };
    course.secondHalf =
        services.setupFactory.BuildSecondHalf(*course.match, course.seed, course.userIsHome, segment,
                                              course.userIsHome ? own : others, course.userIsHome ? others : own);
    Accompany(*course.secondHalf);
    DetectDecision(*segment);
    services.logger.Info(QStringLiteral("[MatchService] Second half started (fixture=%1, firstStop=%2)")
                             .arg(course.fixtureId)
                             .arg(segment->StopMinute));
    // Whoever wanted no change starts with the earlier one, too.
    co_return chosen.empty() || request.chosen == chosen ? Result<>::Ok()
                                                         : Result<>::Fail(GameServerError::Client(EarlierChangeHolds));
}

Task<Result<>> MatchService::ApplyInMatchLineupChangeAsync(std::vector<int> finalXi, std::vector<int> finalBench,
                                                           int captainId, int formationId, CancellationToken token,
                                                           bool automatic)
{
    return OutcomeFor(ChangeLineupAsync({std::move(finalXi), std::move(finalBench), captainId}, formationId, automatic),
                      std::move(token));
}

Task<Result<>> MatchService::SettleEarlierChoiceAsync()
{
    // A decision and half time send it again by themselves, with the new choice behind it.
    if (course.serverFinished || IsAwaitingDecision() || IsAtHalfTime() || !course.unanswered ||
        course.unanswered->chosen.empty())
        co_return Result<>::Ok();
    // The earlier choice has no answer and none is on its way, so nobody can say whether it holds,
    // and a new one can't be built on it.
    if (!course.inflight)
        co_return Unexpected();
    const CancellationToken current = match.Token();
    const SegmentResult reply = co_await course.inflight->reply;
    current.ThrowIfCancelled();
    // If the earlier choice was accepted, the new one was planned on an outdated eleven and fails.
    // If it was refused, the way is free. After a network error its fate is still open, so the new
    // one fails with the same error.
    if (reply.IsSuccess())
        co_return Result<>::Fail(GameServerError::Client(EarlierChangeHolds));
    co_return reply.Error().IsNetwork() ? Result<>::Fail(reply.Error()) : Result<>::Ok();
}

Task<Result<>> MatchService::ChangeLineupAsync(MatchLineup lineup, int formationId, bool automatic)
{
    if (!course.match)
    {
        services.logger.Warn(QStringLiteral("[MatchService] ApplyInMatchLineupChangeAsync with no active match"));
        co_return Unexpected();
    }
    const CancellationToken current = match.Token();
    // Shared, so that RevertSubstitutions can reach and correct this line-up while this method
    // waits. Only one is registered at a time; a second one leaves the first in place.
    const auto wanted = std::make_shared<MatchLineup>(std::move(lineup));
    if (course.confirming.expired())
        course.confirming = wanted;
    const char* route = "local";
    Result<> result = Result<>::Ok();
    // Moving men within the eleven needs no word from the server and skips the wait.
    if (!Difference(user.Lineup.Xi, wanted->Xi).empty())
        result = co_await SettleEarlierChoiceAsync();
    current.ThrowIfCancelled();
    // Worked out anew, because the wait may have confirmed or undone changes in the current
    // line-up.
    const Substitutions changes = Difference(user.Lineup.Xi, wanted->Xi);
    if (!result.IsSuccess())
        route = "earlier";
    else if (!changes.empty() && !course.serverFinished && IsAwaitingDecision())
    {
        route = "decision";
        result = co_await ResolveDecisionAsync(changes, automatic);
    }
    else if (!changes.empty() && !course.serverFinished && IsAtHalfTime())
    {
        route = "half-time";
        result = co_await StartSecondHalfAsync(changes, current, automatic);
    }
    else if (!changes.empty())
    {
        // These men are off at once for the user, though the server hears of it later. On the
        // other two ways RecordConfirmedSubstitutions notes it.
        for (const SubstitutionRequest& change : changes)
            course.leftPitch.insert(change.OutCardId);
        if (course.serverFinished)
            course.substitutionsMade += int(changes.size()); // Nobody needs to be told, but they count.
        else
        {
            route = "queued";
            course.queued.insert(course.queued.end(), changes.begin(), changes.end());
            course.queuedAuto |= automatic;
        }
    }
    current.ThrowIfCancelled();
    if (!result.IsSuccess())
    {
        services.logger.Warn(QStringLiteral("[MatchService] In-match substitution failed (route=%1, key=%2)")
                                 .arg(QLatin1String(route), result.Error().Key));
        co_return result;
    }
    // Reached only after a success, so a refused choice never overwrites the line-up.
    user.Lineup = *wanted;
    if (formationId != CurrentFormationId())
    {
        co_await ChangeFormationAsync(formationId);
        current.ThrowIfCancelled();
    }
    services.logger.Info(
        QStringLiteral("[MatchService] In-match lineup updated (subs=%1, route=%2, used=%3/%4, formationId=%5)")
            .arg(QString::number(changes.size()), QLatin1String(route), QString::number(UsedSubstitutions()),
                 QString::number(course.maxSubstitutions), QString::number(CurrentFormationId())));
    co_return result;
}

Task<> MatchService::ChangeFormationAsync(int formationId)
{
    const CancellationToken current = match.Token();
    const Result<FormationModel> formation = co_await services.formations.GetFormationAsync(formationId, current);
    current.ThrowIfCancelled();
    if (!formation.IsSuccess())
    {
        // The line-up change stands even so; only the old formation stays, model and id together.
        services.logger.Warn(
            QStringLiteral("[MatchService] Formation %1 load failed (key=%2); keeping previous formation")
                .arg(formationId)
                .arg(formation.Error().Key));
        co_return;
    }
    // The id is kept in several places, and all are changed after the load has succeeded, so that
    // none gets ahead of the others.
    user.Formation = formation.Value();
    user.Team.FormationId = formationId;
    (course.userIsHome ? course.match->Home : course.match->Away).FormationId = formationId;
    // The half that was set up with the change walks on in it.
    if (course.secondHalf)
    {
        MatchVisualConfig& looks = course.secondHalf->VisualConfig;
        (course.userIsHome ? looks.Home : looks.Away).FormationId = formationId;
    }
}
