/*
 * Turns match statistics into pairs of growing bars and rounded numbers. The board lays the
 * statistics out as a table and gives each entry to the stat element at the same position among
 * the children of `rows`. That element cleans the two values, works out each side's share and
 * sends its bars there by tween, while texts and leader change at once. Colours come by a separate
 * path: ShownTeamColors settles them for both teams together, and SetStatColors hands a pair to
 * the rows.
 */
#include "ui/match/widgets/StatElement.h"

#include "engine/text/ParseColor.h"
#include "simulation/match/MatchOrchestrator.h"
#include "simulation/visuals/show/Kits.h"

#include <cmath>

void StatElement::SetColors(const QColor& homeValue, const QColor& awayValue)
{
    homeColor = homeValue;
    awayColor = awayValue;
    Q_EMIT colorsChanged();
}

void StatElement::SetValue(double homeValue, double awayValue, const QString& suffix, bool isPercentage)
{
    // Negative, infinite and NaN values count as 0, so neither the sum nor a share can be spoiled
    // by them.
    const auto possible = [](double value) { return std::isfinite(value) && value > 0 ? value : 0.0; };
    homeValue = possible(homeValue);
    awayValue = possible(awayValue);
    // Counts of 6 and 2 make a whole of 8 and bars of 0.75 and 0.25. A percentage of 80 fills 0.8
    // of its bar whatever the other side has. Two zero counts make a whole of 0, which `share`
    // answers with empty bars instead of dividing.
    const double whole = isPercentage ? 100 : homeValue + awayValue;
    const auto share = [whole](double value) { return whole > 0 ? std::min(value / whole, 1.0) : 0.0; };
    Grow(home, share(homeValue));
    Grow(away, share(awayValue));
    // Halves go to the even neighbour.
    const double homeShown = std::nearbyint(homeValue), awayShown = std::nearbyint(awayValue);
    homeText->SetText(QString::number(homeShown, 'f', 0) + suffix);
    awayText->SetText(QString::number(awayShown, 'f', 0) + suffix);
    // Compares the rounded numbers, so that the mark agrees with the text: 50.4 against 49.6 reads
    // 50 and 50, and nobody leads.
    leader = homeShown > awayShown ? 1 : homeShown < awayShown ? -1 : 0;
    Q_EMIT leaderChanged();
}

void StatElement::Grow(Bar& bar, double share)
{
    // Comes before the early return: a tween still under way would otherwise carry the bar off the
    // share it has just been given.
    bar.motion.Kill();
    if (bar.shown == share)
        return;
    // Starts from what is shown now, so a value that arrives in mid-growth bends the movement
    // without a jump. The callback keeps a reference to a member of this element, hence the link
    // to it.
    bar.motion = Tween::Float(bar.shown, share, tweenDuration,
                              [this, &bar](double value) {
                                  bar.shown = value;
                                  Q_EMIT sharesChanged();
                              })
                     .SetEase(QEasingCurve::OutCubic)
                     .SetLink(this);
}

void StatElement::itemChange(ItemChange change, const ItemChangeData& data)
{
    VisualElement::itemChange(change, data);
    if (change == ItemVisibleHasChanged && !data.boolValue)
        for (Bar* bar : {&home, &away})
            bar->motion.Complete(); // Nobody sees it grow, and it is there when it is seen again.
}

std::vector<StatElement*> StatBoardElement::StatSlots() const
{
    std::vector<StatElement*> found;
    // Other children of `rows` are skipped and take no position in the result.
    for (QQuickItem* item : rows->childItems())
        if (auto* row = qobject_cast<StatElement*>(item))
            found.push_back(row);
    return found;
}

void StatBoardElement::SetStatColors(const QColor& home, const QColor& away)
{
    for (StatElement* row : StatSlots())
        row->SetColors(home, away);
}

void StatBoardElement::ShowStatistics(const TeamStatistics& statistics, const QString& rateSuffix)
{
    struct Row
    {
        double home;
        double away;
        QString suffix;
        bool isPercentage;
    };
    // Rates come as fractions: 0.5 becomes 50 for the text, and SetValue divides by 100 again for
    // the bar.
    const auto rates = [&](const StatisticProperty<float>& rate) {
        return Row{double(rate.HomeValue) * 100, double(rate.AwayValue) * 100, rateSuffix, true};
    };
    const auto counts = [](const StatisticProperty<int>& count) {
        return Row{double(count.HomeValue), double(count.AwayValue), {}, false};
    };
    const auto& possession = statistics.Possession;
    const double played = possession.HomeValue + possession.AwayValue;
    // Possession is brought to percentages of the sum: 30 and 10 become 75 and 25. Before anything
    // is played both sides get 0.
    const auto part = [played](double value) { return played > 0 ? value / played * 100 : 0; };
    // The order is the contract with the children of `rows`, since the two are matched by position
    // alone; possession has to stay at PossessionStatIndex.
    const Row values[]{
        {part(possession.HomeValue), part(possession.AwayValue), QStringLiteral("%"), true},
        counts(statistics.ShootsCount),
        rates(statistics.PassSuccessRate()),
        counts(statistics.Tackles),
        counts(statistics.Saves),
        rates(statistics.ShootsSuccessRate()),
    };
    const std::vector<StatElement*> slots = StatSlots();
    // The shorter list decides: surplus rows keep what they show, and surplus values are dropped.
    for (std::size_t i = 0; i < std::min(slots.size(), std::size(values)); ++i)
        slots[i]->SetValue(values[i].home, values[i].away, values[i].suffix, values[i].isPercentage);
}

std::array<QColor, 2> ShownTeamColors(const MatchOrchestrator& match)
{
    // A team that is not there has no colour to parse, so white is handed over as the fallback.
    const auto outline = [](const MatchTeamData* team) {
        return ParseColor(team ? team->SecondaryColorHex : QString(), Qt::white);
    };
    const std::array<Kit, 2> kits = DressTeams({{{match.HomeColor(), outline(match.Home()), match.UserIsHome()},
                                                 {match.AwayColor(), outline(match.Away()), !match.UserIsHome()}}});
    return {kits[0].Fill, kits[1].Fill};
}
