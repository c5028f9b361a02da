/*
 * Plans substitutions on a copy of the line-up and leaves the match itself untouched. Each public
 * plan starts with BeginAsync, which checks the match and fetches the bench cards, and then works
 * on one Working without further waits. TryReplaceSlot is the one place that changes the line-up,
 * the budget and the count, so that they agree. A plan without a single change comes out as none.
 */
#include "services/match/AutoSubstitutionPlanner.h"

#include <algorithm>
#include <numeric>

Task<std::optional<AutoSubstitutionPlanner::Working>> AutoSubstitutionPlanner::BeginAsync(QString reason,
                                                                                          CancellationToken token)
{
    const MatchService& match = services.match;
    // Logs the reason and hands back an empty optional, so that a check can end the planning in
    // one statement. States that should not occur are warnings; a match that is locked or has no
    // substitutions left is ordinary.
    const auto refuse = [&](const char* why, bool isWarning = false) {
        const QString line = "[AutoSub] " + reason + ": " + QLatin1String(why);
        isWarning ? services.logger.Warn(line) : services.logger.Info(line);
        return std::optional<Working>();
    };
    if (match.IsLocked())
        co_return refuse("match already resolved; no automatic substitutions");
    if (!match.CurrentMatch() || match.CurrentXi().empty() || match.CatalogByInstance().empty() ||
        !match.CurrentFormation())
        co_return refuse("incomplete match state; no automatic substitutions", true);
    if (!match.HasKickoffCondition())
        co_return refuse("kickoff condition unavailable; no automatic substitutions", true);
    if (match.RemainingSubstitutions() == 0)
        co_return refuse("no substitutions left");

    std::map<int, PlayerCardPointer> cards;
    QStringList unfit;
    const std::vector<int> bench = match.CurrentBench();
    // This pass only writes the log. The unfit cards are fetched below all the same, and
    // PickReplacement asks CanComeOn again before it takes one.
    for (const int card : bench)
        if (card != 0 && !CanComeOn(card))
            unfit << Describe(card);
    if (!unfit.empty())
        services.logger.Info("[AutoSub] " + reason + ": bench card(s) that cannot come on: " + unfit.join(','));
    for (const int card : bench)
    {
        // 0 marks an empty place. A card that stands on the bench twice is fetched once.
        if (card == 0 || cards.contains(card))
            continue;
        const auto catalogId = match.CatalogByInstance().find(card);
        if (catalogId == match.CatalogByInstance().end())
        {
            services.logger.Warn(QStringLiteral("[AutoSub] no catalog id for card instance %1").arg(card));
            continue;
        }
        try
        {
            const PlayerCardPointer model =
                co_await services.playerCards.GetPlayerDetailAsync(catalogId->second, token);
            cards[card] = model;
        }
        catch (const Cancelled&)
        {
            // Without a branch of its own, a cancellation would fall to the one below, be logged
            // as a card that failed, and the loop would go on to the next card.
            throw;
        }
        catch (...)
        {
            services.logger.Warn(std::current_exception(),
                                 QStringLiteral("[AutoSub] failed to resolve bench card %1").arg(card));
        }
        // A fetch may still end well after the token was cancelled. Nobody waits for the plan
        // then, so the rest is not fetched.
        if (token.IsCancelled())
            co_return std::nullopt;
    }
    if (cards.empty())
        co_return refuse("no resolvable bench cards; no automatic substitutions");
    // The match may have gone on while cards were fetched.
    co_return Working{match.CurrentXi(),
                      match.CurrentBench(),
                      std::move(cards),
                      *match.CurrentFormation(),
                      {},
                      match.RemainingSubstitutions()};
}

Task<AutoSubstitutionPlanner::Plan> AutoSubstitutionPlanner::PlanAsync(CancellationToken token)
{
    std::optional<Working> plan = co_await BeginAsync(QStringLiteral("half time"), std::move(token));
    if (!plan)
        co_return std::nullopt;
    // The severe ones go first, because the budget may not last for both. With 1 substitution
    // left, one severe and one minor injury, the minor one stays on.
    ReplaceInjured(*plan, PlayerInjuryLevel::Severe);
    ReplaceInjured(*plan, PlayerInjuryLevel::Minor);
    // The constant caps only this roll; the replacements above are bound by the budget alone. With
    // 2 left in the budget the bounds are 0 and 3.
    const int more = services.random.Range(0, std::min(MaxAutoSubstitutions, plan->budget) + 1);
    services.logger.Info(
        QStringLiteral("[AutoSub] half time: %1 required substitution(s), rolled %2 more (budget left %3)")
            .arg(plan->made)
            .arg(more)
            .arg(plan->budget));
    // A failed try has changed nothing in the plan, and it has already gone through each slot, so
    // another would find no one either.
    for (int i = 0; i < more && plan->budget > 0; ++i)
        if (!TryOptionalSubstitution(*plan))
        {
            services.logger.Info(
                QStringLiteral("[AutoSub] no eligible bench option left after %1 substitution(s)").arg(plan->made));
            break;
        }
    co_return plan->Result();
}

Task<AutoSubstitutionPlanner::Plan> AutoSubstitutionPlanner::PlanInjuryReplacementAsync(int injuredCardId,
                                                                                        CancellationToken token)
{
    std::optional<Working> plan =
        co_await BeginAsync(QStringLiteral("severe injury to card %1").arg(injuredCardId), std::move(token));
    if (!plan)
        co_return std::nullopt;
    // BeginAsync reads the line-up after its waits, so the injured man may have been replaced in
    // the meantime.
    const auto place = std::ranges::find(plan->xi, injuredCardId);
    if (place == plan->xi.end())
    {
        services.logger.Info(
            QStringLiteral("[AutoSub] injured card %1 is no longer in the XI; nothing to replace").arg(injuredCardId));
        co_return std::nullopt;
    }
    // For an injured man anyone fit will do, if nobody on the bench prefers the position. What is
    // left of the budget goes to the minor injuries.
    TryReplaceSlot(*plan, int(place - plan->xi.begin()), false);
    ReplaceInjured(*plan, PlayerInjuryLevel::Minor);
    co_return plan->Result();
}

Task<AutoSubstitutionPlanner::Plan> AutoSubstitutionPlanner::PlanMinorInjuryRemovalsAsync(CancellationToken token)
{
    std::optional<Working> plan = co_await BeginAsync(QStringLiteral("level-1 injuries"), std::move(token));
    if (!plan)
        co_return std::nullopt;
    ReplaceInjured(*plan, PlayerInjuryLevel::Minor);
    co_return plan->Result();
}

// All conditions must hold, but stamina counts only where the experiment is on: a card with 20 may
// come on, one with 19 may not.
bool AutoSubstitutionPlanner::CanComeOn(int card) const
{
    return services.match.CanSubstituteOn(card) && !services.match.HasLeftPitch(card) &&
           services.match.InjuryFor(card) == PlayerInjuryLevel::None &&
           (!services.experiment.IsStaminaEnabled() || services.match.KickoffStaminaFor(card) >= MinStaminaToComeOn);
}

// Higher is better in PickReplacement, and the Low band gives 0. Where players do not tire each
// card gets 0, so that only the overall rating decides.
int AutoSubstitutionPlanner::Freshness(int card) const
{
    return services.experiment.IsStaminaEnabled()
               ? int(EnergyBand::Low) - int(services.conditions.EnergyBandFor(services.match.KickoffStaminaFor(card)))
               : 0;
}

QString AutoSubstitutionPlanner::Describe(int card) const
{
    // Picked by the enum's number: the names must stand in the order of PlayerInjuryLevel.
    static const QStringList levels{"None", "Minor", "Severe"};
    return QStringLiteral("%1(energy %2%, injury %3)")
        .arg(card)
        .arg(services.match.KickoffStaminaFor(card))
        .arg(levels.at(int(services.match.InjuryFor(card))));
}

// Takes exactly this level, not the worse ones, and goes by slot number. When the budget runs out,
// the later slots keep their men.
void AutoSubstitutionPlanner::ReplaceInjured(Working& plan, PlayerInjuryLevel level)
{
    for (int slot = 0; slot < int(plan.xi.size()) && plan.budget > 0; ++slot)
    {
        const int card = plan.xi[std::size_t(slot)];
        if (card != 0 && !plan.usedSlots.contains(slot) && !services.match.IsSentOff(card) &&
            services.match.InjuryFor(card) == level)
            TryReplaceSlot(plan, slot, false);
    }
}

bool AutoSubstitutionPlanner::TryOptionalSubstitution(Working& plan)
{
    std::vector<int> slots(plan.xi.size());
    std::iota(slots.begin(), slots.end(), 0);
    // The shuffle decides among equals, since the sort below is stable. With stamina 70, 45 and
    // 45, the two with 45 come first, in random order.
    services.random.Shuffle(slots);
    const auto cardIn = [&](int slot) { return plan.xi[std::size_t(slot)]; };
    if (services.experiment.IsStaminaEnabled()) // The tired ones first.
        std::ranges::stable_sort(slots, {}, [&](int slot) { return services.match.KickoffStaminaFor(cardIn(slot)); });
    // Stops at the first slot that works, so one call makes at most one substitution. Unlike an
    // injury, a voluntary change needs a newcomer who prefers the position.
    return std::ranges::any_of(slots, [&](int slot) {
        return cardIn(slot) != 0 && !plan.usedSlots.contains(slot) && !services.match.IsSentOff(cardIn(slot)) &&
               services.match.InjuryFor(cardIn(slot)) != PlayerInjuryLevel::Severe && TryReplaceSlot(plan, slot, true);
    });
}

bool AutoSubstitutionPlanner::TryReplaceSlot(Working& plan, int slot, bool requirePosition)
{
    // A slot's number counts both in `xi` and in the formation. One beyond the formation has no
    // position to fill and is left alone.
    if (slot >= int(plan.formation.Slots.size()) || plan.budget == 0)
        return false;
    const PositionCode position = plan.formation.Slots[std::size_t(slot)].Code;
    std::optional<std::size_t> picked = PickReplacement(plan, position, true);
    if (!picked && !requirePosition)
        picked = PickReplacement(plan, position, false);
    if (!picked)
        return false;
    int& onPitch = plan.xi[std::size_t(slot)];
    // Logged before the swap, while both places still hold the cards that the line names.
    services.logger.Info(QStringLiteral("[AutoSub] %1 slot %2: out card %3, in card %4")
                             .arg(NameOf(position))
                             .arg(slot)
                             .arg(Describe(onPitch), Describe(plan.bench[*picked])));
    // Who leaves takes the newcomer's place on the bench. He is not among `benchCards`, which
    // holds the bench of the beginning, so no later pick can bring him back on.
    std::swap(onPitch, plan.bench[*picked]);
    plan.usedSlots.insert(slot);
    --plan.budget;
    ++plan.made;
    return true;
}

// Returns the place on the bench, not the card, because the caller swaps the two places.
std::optional<std::size_t> AutoSubstitutionPlanner::PickReplacement(const Working& plan, PositionCode position,
                                                                    bool inPositionOnly)
{
    std::optional<std::size_t> best;
    std::pair<int, int> bestWorth;
    for (std::size_t i = 0; i < plan.bench.size(); ++i)
    {
        const auto card = plan.benchCards.find(plan.bench[i]);
        if (card == plan.benchCards.end() || !CanComeOn(card->first))
            continue;
        const std::vector<PositionCode> preferred = services.playerCards.GetPreferredPositions(*card->second);
        if (inPositionOnly && std::ranges::find(preferred, position) == preferred.end())
            continue;
        // Pairs compare the first value before the second: freshness 2 with overall 70 beats
        // freshness 1 with overall 90. Of equals, the one earlier on the bench stays.
        const std::pair worth(Freshness(card->first), card->second->BaseOverall);
        if (best && worth <= bestWorth)
            continue;
        best = i;
        bestWorth = worth;
    }
    return best;
}
