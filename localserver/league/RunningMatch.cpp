/*
 * Simulates a match half by half. At the start of each half `PlanHalf` draws what will happen and
 * when, but not to whom. `PlayOn` then takes the events from `ahead` in order and lets `MeetOwn`
 * or `MeetOther` pick the man from those still playing. It returns early when an own man is
 * severely injured and can be replaced. The caller may then `Substitute` and call `PlayOn` again,
 * which goes on with the remaining events. A side left with too few men forfeits, and that
 * overrides the score.
 */
#include "localserver/league/RunningMatch.h"

#include <algorithm>
#include <cmath>

namespace {
constexpr double goalsOfEquals = 1.4; // in a whole match
constexpr int mostGoalsInHalf = 3;

// The game has to lead play to each highlight, and after somebody has left it needs a little longer.
constexpr int firstMinute = 5;
constexpr int lastMinute = 42;
// Minutes kept free after an event, before the next may come.
constexpr int gap = 6;
constexpr int gapAfterLoss = 8;

bool TakesAway(Happening kind)
{
    return kind == Happening::RedCard || kind == Happening::SevereInjury;
}

/// The place that the chance falls on when each has its weight; nothing when all weigh nothing.
std::optional<std::size_t> Choose(double chance, const std::vector<int>& weights)
{
    // With weights 0, 1, 3 and a chance of 0.5, `left` starts at 2, falls to 2, then 1, then below
    // 0, so the last is chosen. A weight of 0 is never hit, and with a sum of 0 nothing is.
    int sum = 0;
    for (const int weight : weights)
        sum += weight;
    double left = chance * sum;
    for (std::size_t i = 0; i < weights.size(); ++i)
        if ((left -= weights[i]) < 0)
            return i;
    return {};
}

int WeightOf(Happening kind, int line)
{
    constexpr int scorers[] = {0, 1, 3, 6};
    constexpr int offenders[] = {0, 5, 4, 2};
    return kind == Happening::Goal                                       ? scorers[line]
           : kind == Happening::YellowCard || kind == Happening::RedCard ? offenders[line]
                                                                         : 1;
}
}

int GoalsInHalf(double chance, double own, double other)
{
    // Strengths lie close together: a tenth more must be felt.
    const double mean = goalsOfEquals / 2 * std::pow(own / std::max(other, 1.0), 5);
    // Walks up a Poisson distribution, taking each share off the chance. Equals have a mean of
    // 0.7, so the shares begin with 0.497 and 0.348. A chance of 0.6 passes the first, leaves
    // 0.103 and stops at one goal. A side stronger by a tenth has a mean of about 1.13.
    double share = std::exp(-mean);
    int goals = 0;
    for (; goals < mostGoalsInHalf && chance >= share; share *= mean / goals)
    {
        chance -= share;
        ++goals;
    }
    return goals;
}

void RunningMatch::PlanHalf()
{
    // The minute sets the two halves apart. The same luck with the same strengths, strictness and
    // injuries plans the same half again, as long as the draws below keep their order.
    SeededRandom random(quint64(luck) + quint64(minute));
    int strength = 0;
    // Uses the worth in the slot a man holds now. Someone lost in the first half weakens the team
    // for the second, but a loss within a half no longer changes its planned goals.
    for (const Man& man : men)
        if (man.where == Where::Pitch)
            strength += man.worth.at(std::size_t(man.slot));

    std::vector<Planned> events;
    // The chance is drawn now and used when the event's turn comes, so that it falls on somebody
    // who is still on the pitch then.
    const auto add = [&](bool isOwn, Happening kind) { events.push_back({0, isOwn, kind, random.Value()}); };
    const int ownGoals = GoalsInHalf(random.Value(), strength, otherStrength);
    const int theirGoals = GoalsInHalf(random.Value(), otherStrength, strength);
    for (int i = 0; i < ownGoals + theirGoals; ++i)
        add(i < ownGoals, Happening::Goal);
    for (int i = 0; i < strictness; ++i)
        add(true, Happening::RedCard);
    // Taken after the red cards of `strictness`, so they are kept like the goals. What is added
    // from here on can be dropped, the last first.
    const std::size_t goalCount = events.size();
    for (int i = 0; i < injuries; ++i)
        add(true, Happening::SevereInjury);
    for (const bool isOwn : {true, false})
        for (const auto& [kind, chance] :
             {std::pair(Happening::YellowCard, 0.5), std::pair(Happening::YellowCard, 0.2),
              std::pair(Happening::MinorInjury, 0.06), std::pair(Happening::SevereInjury, 0.05),
              std::pair(Happening::RedCard, 0.03)})
            if (random.Chance(chance))
                add(isOwn, kind);

    // What finds no room falls away, but never a goal.
    const auto room = [&] {
        int left = lastMinute - firstMinute;
        for (const Planned& event : events)
            left -= TakesAway(event.kind) ? gapAfterLoss : gap;
        return left + gap; // The last needs nothing behind it.
    };
    while (room() < 0 && events.size() > goalCount)
        events.pop_back();
    // Only after the dropping, which relies on the order in which the events were added.
    random.Shuffle(events);

    // Spreads the spare minutes. Three goals leave 37 - 18 + 6 = 25. Sorted delays of 0, 10 and 25
    // in the first half give minutes 5, 21 and 42, and no two events come closer than the gap.
    std::vector<int> delays;
    for (std::size_t i = 0; i < events.size(); ++i)
        delays.push_back(random.Range(0, std::max(room(), 0) + 1));
    std::ranges::sort(delays);
    int earliest = minute + firstMinute;
    for (std::size_t i = 0; i < events.size(); ++i)
    {
        events[i].minute = earliest + delays[i];
        earliest += TakesAway(events[i].kind) ? gapAfterLoss : gap;
    }
    ahead = std::move(events);
}

// Returns the card of the man it happens to, or nothing when nobody is eligible; the event then
// passes without a trace.
std::optional<int> RunningMatch::MeetOwn(const Planned& event)
{
    const bool isBooking = event.kind == Happening::YellowCard || event.kind == Happening::RedCard;
    std::vector<int> weights;
    // One weight for each man, in the order of `men`, so the chosen index fits both. A man already
    // booked gets no further card.
    for (const Man& man : men)
        weights.push_back(man.where == Where::Pitch && !(isBooking && man.yellowCards > 0)
                              ? WeightOf(event.kind, lines.at(std::size_t(man.slot)))
                              : 0);
    const auto chosen = Choose(event.chance, weights);
    if (!chosen)
        return {};
    Man& man = men[*chosen];
    switch (event.kind)
    {
    case Happening::Goal:
    {
        ++goals;
        ++man.goals;
        // Somebody else made it, more often than not.
        weights[*chosen] = 0;
        // Draws two more fractions out of the one chance of the event. A chance of 0.4 gives 0.8
        // here, which is not below 0.7, so that goal has no assist.
        const double chance = std::fmod(event.chance * 997, 1);
        if (const auto helper = Choose(std::fmod(event.chance * 89, 1), weights); helper && chance < 0.7)
            ++men[*helper].assists;
        break;
    }
    case Happening::YellowCard:
        ++man.yellowCards;
        break;
    case Happening::MinorInjury:
        man.injury = std::max(man.injury, 1);
        break;
    case Happening::RedCard:
    case Happening::SevereInjury:
        // His minutes are settled now, since the end of the match counts only those still on the
        // pitch. A hurt man can still be replaced; one who is `Gone` cannot.
        man.minutes = event.minute - man.cameOn;
        man.where = event.kind == Happening::RedCard ? Where::Gone : Where::Hurt;
        (event.kind == Happening::RedCard ? man.redCards : man.injury) = event.kind == Happening::RedCard ? 1 : 2;
        break;
    }
    return man.card;
}

// The rival has no men here, only slots: those booked and those gone are remembered by number, and
// nobody comes on for them. Returns the slot.
std::optional<int> RunningMatch::MeetOther(const Planned& event)
{
    const auto contains = [](const std::vector<int>& all, int slot) {
        return std::ranges::find(all, slot) != all.end();
    };
    const bool isBooking = event.kind == Happening::YellowCard || event.kind == Happening::RedCard;
    std::vector<int> weights;
    for (int slot = 0; slot < int(otherLines.size()); ++slot)
        weights.push_back(contains(otherGone, slot) || (isBooking && contains(otherBooked, slot))
                              ? 0
                              : WeightOf(event.kind, otherLines[std::size_t(slot)]));
    const auto chosen = Choose(event.chance, weights);
    if (!chosen)
        return {};
    const int slot = int(*chosen);
    if (event.kind == Happening::Goal)
    {
        ++otherGoals;
        // A goal counts against everybody on the pitch, whatever his line.
        for (Man& man : men)
            man.conceded += man.where == Where::Pitch;
    }
    else if (event.kind == Happening::YellowCard)
        otherBooked.push_back(slot);
    else if (TakesAway(event.kind))
        otherGone.push_back(slot);
    return slot;
}

std::vector<Highlight> RunningMatch::PlayOn()
{
    // After a stop within a half the rest of the plan is still in `ahead` and must not be drawn
    // again.
    if (minute == 0 || minute == halfTime)
        PlanHalf();
    GiveUpIfTooFew(minute); // Nobody came on for the last who was hurt.
    std::vector<Highlight> highlights;
    while (!ahead.empty() && !isForfeit)
    {
        const Planned event = ahead.front();
        ahead.erase(ahead.begin());
        const std::optional<int> who = event.isOwn ? MeetOwn(event) : MeetOther(event);
        if (!who)
            continue;
        highlights.push_back({event.minute, event.isOwn, event.kind, *who});
        // Leaves before the men are counted, so that the caller can send on a substitute first.
        // The next call does the counting.
        if (event.isOwn && event.kind == Happening::SevereInjury && CanReplace())
        {
            minute = event.minute;
            return highlights;
        }
        GiveUpIfTooFew(event.minute);
    }
    // The plan is used up, so the half has run its course, even if it was resumed in the middle.
    if (!isForfeit)
        minute = minute < halfTime ? halfTime : fullTime;
    if (IsOver())
        for (Man& man : men)
            if (man.where == Where::Pitch)
                man.minutes = minute - man.cameOn;
    return highlights;
}

// Replaces whatever was scored by the fixed result of a forfeit, for the teams and for each man.
// Otherwise the men's goals would not add up to the score.
void RunningMatch::GiveUpIfTooFew(int now)
{
    if (std::ranges::count(men, Where::Pitch, &Man::where) >= fewestMen)
        return;
    isForfeit = true;
    minute = now;
    goals = 0;
    otherGoals = goalsOfForfeit;
    for (Man& man : men)
    {
        man.goals = man.assists = 0;
        man.conceded = goalsOfForfeit;
    }
}

bool RunningMatch::CanReplace() const
{
    return substitutions < maxSubstitutions &&
           std::ranges::any_of(men, [](const Man& man) { return man.where == Where::Bench && man.canPlay; });
}

// The pointer leads into `men` and holds as long as that list does not grow or shrink.
RunningMatch::Man* RunningMatch::Find(int card)
{
    const auto found = std::ranges::find(men, card, &Man::card);
    return found == men.end() ? nullptr : &*found;
}

// Works on a copy, so one bad change in the list rejects them together and leaves the match
// untouched. Changes apply in turn: a man brought on by one may go off by a later one, but nobody
// who went off returns.
bool RunningMatch::Substitute(const std::vector<Substitution>& changes)
{
    RunningMatch after = *this;
    for (const Substitution& change : changes)
    {
        Man* out = after.Find(change.out);
        Man* in = after.Find(change.in);
        if (!out || !in || after.substitutions == maxSubstitutions || in->where != Where::Bench || !in->canPlay ||
            (out->where != Where::Pitch && out->where != Where::Hurt))
            return false;
        ++after.substitutions;
        // A hurt man's minutes were settled when he was injured and must not grow during the stop.
        if (out->where == Where::Pitch)
            out->minutes = minute - out->cameOn;
        out->where = Where::Gone;
        in->where = Where::Pitch;
        // The slot decides his line and his worth from now on.
        in->slot = out->slot;
        in->cameOn = minute;
    }
    *this = std::move(after);
    return true;
}
