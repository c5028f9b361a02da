/*
 * Moves cards between the eleven, the bench and the outside by exchanging ids in place, and keeps
 * the captain and the list of moved-out cards in step.
 */
#include "ui/squad/editor/SquadEditorLineup.h"

#include <algorithm>
#include <utility>

int* SquadEditorLineup::PlaceOf(int cardId)
{
    for (std::vector<int>* part : {&Xi, &Bench})
        if (const auto place = std::ranges::find(*part, cardId); place != part->end())
            return &*place;
    return nullptr;
}

bool SquadEditorLineup::IsInXi(int cardId) const
{
    return std::ranges::find(Xi, cardId) != Xi.end();
}

bool SquadEditorLineup::IsInSquad(int cardId) const
{
    return IsInXi(cardId) || std::ranges::find(Bench, cardId) != Bench.end();
}

bool SquadEditorLineup::TrySwap(int sourceId, int targetId)
{
    int* const source = PlaceOf(sourceId);
    int* const target = PlaceOf(targetId);
    if (!source && !target)
        return false;
    if (source && target)
        std::swap(*source, *target);
    else
    {
        // One card is outside. With 7 in the eleven and 9 outside, 9 takes the place of 7,
        // MovedOut gains 7 and loses 9, and if 7 was captain, 9 is now.
        const int incoming = source ? targetId : sourceId;
        const int outgoing = std::exchange(source ? *source : *target, incoming);
        std::erase(MovedOut, incoming);
        MovedOut.push_back(outgoing);
        if (outgoing == CaptainId)
            CaptainId = incoming;
    }
    // A captain who sits on the bench is none.
    if (!IsInXi(CaptainId))
        CaptainId = 0;
    return true;
}

void SquadEditorLineup::SortBench(const std::function<int(int)>& overallOf)
{
    // Stable, so cards of equal overall keep their order.
    std::ranges::stable_sort(Bench, std::greater(), overallOf);
}
