/*
 * Builds what the simulation tests and tools play with: two full teams, a seeded list of
 * highlights, the half that carries them and the incident for a card or an injury. Highlights are
 * wrapped into moments, and moments into one segment that ends the half. The home team gets card
 * ids and the away team zeros, while an incident names the user's man by card and an opponent by
 * slot.
 */
#include "tests/simulation/support/SampleMatch.h"

#include "engine/random/Random.h"

#include <QStringList>

#include <algorithm>

namespace {
// A firstCardId of 0 gives every man card 0; any other is counted up, so 100 gives eleven men 100
// to 110. There are eleven positions, so there must be no more names than that.
MatchTeamData Team(const QString& name, const QString& color, int firstCardId, const std::vector<QString>& players)
{
    // As in the formation 4-4-2.
    static const QStringList positions{"GK", "LB", "CB", "CB", "RB", "LM", "CM", "CM", "RM", "ST", "ST"};
    MatchTeamData team{.Name = name, .PrimaryColorHex = color, .SecondaryColorHex = "#FFFFFF", .FormationId = 7};
    for (std::size_t i = 0; i < players.size(); ++i)
        team.StartingXI.push_back({.CardId = firstCardId ? firstCardId + int(i) : 0,
                                   .Name = players[i],
                                   .Position = positions[int(i)],
                                   .Rating = 7,
                                   .BaseOverall = 75,
                                   .Overall = 75,
                                   .IsCaptain = i == 6});
    return team;
}
}

MatchDataPointer SampleMatchData()
{
    return std::make_shared<MatchData>(
        MatchData{Team("شاهین البرز", "#1E5AD9", 100,
                       {"کیان راد", "سامان دهقان", "آرش نیک‌پور", "بهرام شکیبا", "امید فرزان", "پویا مهرگان",
                        "سینا کاویان", "رامین آذرمهر", "نوید سپهری", "بابک تیرانداز", "شایان ارجمند"}),
                  Team("طوفان خلیج", "#D92E2E", 0,
                       {"فرهاد ناخدا", "میلاد دریابیگی", "کاوه بندری", "حامد صدفی", "یاشار لنگری", "پیمان موجی",
                        "داریوش کرانه", "مازیار بادبان", "جاوید سکان", "تیام مروارید", "آرمین توفانی"})});
}

std::vector<MatchHighlight> SampleHighlights(quint64 seed, int firstMinute, int firstId)
{
    constexpr int room = 4; // minutes between two of them
    SeededRandom random(seed);
    const int count = random.Range(0, 9);
    std::vector<int> minutes;
    // The range shrinks with the count to leave space for the minutes added below. With 8
    // highlights the draws lie in 2 to 17, and the last gets 28 more, so it comes no later than
    // minute 45.
    for (int i = 0; i < count; ++i)
        minutes.push_back(random.Range(2, 46 - room * (count - 1)));
    std::ranges::sort(minutes);
    std::vector<MatchHighlight> highlights;
    for (int i = 0; i < count; ++i)
    {
        const double kind = random.Value();
        const HighlightType type = kind < 0.4    ? HighlightType::Goal
                                   : kind < 0.88 ? HighlightType::YellowCard
                                   : kind < 0.92 ? HighlightType::RedCard
                                                 : HighlightType::Injury;
        // Adding 4 minutes per place to the sorted draws keeps neighbours apart: 5, 5, 9 become 5,
        // 9, 17. A highlight that takes over the time before it leaves the list in order.
        const MatchTime time = i > 0 && random.Chance(0.05)
                                   ? highlights.back().Time
                                   : MatchMinutes(firstMinute + minutes[std::size_t(i)] + room * i);
        highlights.push_back({time, random.Chance(0.5) ? Possession::Home : Possession::Away, type, firstId + i});
    }
    return highlights;
}

HalfSegmentPointer WholeHalf(const std::vector<MatchHighlight>& highlights)
{
    std::vector<MatchMoment> moments;
    for (const MatchHighlight& highlight : highlights)
        moments.push_back({.Highlight = highlight});
    return WholeHalfOf(std::move(moments));
}

HalfSegmentPointer WholeHalfOf(std::vector<MatchMoment> moments)
{
    return std::make_shared<HalfSegment>(HalfSegment{.EndsHalf = true, .Moments = std::move(moments)});
}

MatchIncident IncidentOf(const MatchHighlight& highlight, bool userIsHome, int slot, const MatchData& match)
{
    // Also true for an away highlight when the user plays away, as both comparisons are then
    // false.
    const bool isUserSide = (highlight.Team == Possession::Home) == userIsHome;
    // Whatever is not a card becomes a severe injury, so a goal must not be passed in. The slot
    // must be an index into StartingXI.
    MatchIncident incident{.HighlightId = highlight.Id,
                           .Type = highlight.Type,
                           .Kind = highlight.Type == HighlightType::YellowCard ? MatchIncidentKind::YellowCard
                                   : highlight.Type == HighlightType::RedCard  ? MatchIncidentKind::RedCard
                                                                               : MatchIncidentKind::SevereInjury,
                           .Minute = int(ToMinutes(highlight.Time)),
                           .Side = highlight.Team,
                           .IsUserSide = isUserSide};
    if (isUserSide)
        incident.CardId = (userIsHome ? match.Home : match.Away).StartingXI[std::size_t(slot)].CardId;
    else
        incident.SlotIndex = slot;
    return incident;
}
