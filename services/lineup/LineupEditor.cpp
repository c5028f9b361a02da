/*
 * Keeps two copies of a line-up, the one being edited and the last one known to be on the server,
 * and moves cards between eleven and bench in the first. Swaps and fills end in BringOn whenever a
 * bench card is involved, so the rule, the bench order and the armband are handled in one place.
 * After an attempt to save, Rebase takes the server's line-up as the new base and replays on it
 * what the player changed.
 */
#include "services/lineup/LineupEditor.h"

#include <algorithm>
#include <utility>

void LineupEditor::Load(std::vector<int> xi, std::vector<int> bench, int captainId, int formationId)
{
    working = {std::move(xi), std::move(bench), captainId, formationId};
    isLoaded = true;
    MarkSaved();
}

void LineupEditor::MarkSaved()
{
    saved = working;
    sent.reset();
}

void LineupEditor::Discard()
{
    working = saved;
    sent.reset();
}

// Follows the chain of moved starters: whoever stood in the slot before is looked up in the new
// eleven, and his new slot is asked next, until somebody has left or the place was empty. With 7,
// 8 before and 9, 7 after, slot 0 leads from 7 to slot 1, where 8 is gone, so 9 came for 8. The
// hop limit ends the walk even if the moves form a circle.
std::size_t LineupEditor::PlaceTaken(const Lineup& before, const Lineup& after, std::size_t slot)
{
    for (int hop = 0; hop < ClubLineup::SLOT_COUNT; ++hop)
    {
        const int former = before.xi[slot];
        const auto now = std::ranges::find(after.xi, former);
        if (former == 0 || now == after.xi.end())
            break;
        slot = std::size_t(now - after.xi.begin());
    }
    return slot;
}

void LineupEditor::Rebase(const ClubLineup& lineup)
{
    const Lineup server{lineup.Xi, lineup.Bench, lineup.CaptainId, lineup.FormationId};
    if (server == saved)
        return;
    // What he did after an attempt to save counts from there, as far as it arrived: the formation travels by itself.
    const std::optional<Lineup> attempt = sent;
    Lineup before = saved;
    if (attempt && attempt->formation == server.formation)
        before.formation = attempt->formation;
    if (attempt && attempt->xi == server.xi && attempt->captain == server.captain)
    {
        before.xi = attempt->xi;
        before.captain = attempt->captain;
    }
    // Load overwrites the working copy and clears the sent one, so both are copied before it.
    const Lineup wanted = working;
    Load(lineup);
    if (attempt && !attempt->HasSameEleven(server))
        sent = attempt; // The rest may have arrived since.
    bool isCaptainChosen = wanted.captain != before.captain;
    for (std::size_t slot = 0; slot < ClubLineup::SLOT_COUNT; ++slot)
    {
        const int card = wanted.xi[slot];
        if (card == 0 || std::ranges::find(before.xi, card) != before.xi.end())
            continue;
        const std::size_t place = PlaceTaken(before, wanted, slot);
        const int former = before.xi[place];
        if (card == wanted.captain && former == before.captain)
            isCaptainChosen = false; // He got the armband with the place.
        if (FindSlot(card) >= 0)
            continue;
        // An empty former place is 0, which FindSlot never finds, so it goes the second way, as a
        // departed man does.
        const int present = FindSlot(former);
        BringOn(card, present >= 0 ? present : int(PlaceTaken(working, wanted, slot)));
    }
    // The newcomers have had their turn, so only swaps within the eleven remain, and a slot that
    // the player left alone starts none.
    for (std::size_t slot = 0; slot < ClubLineup::SLOT_COUNT; ++slot)
        if (const int from = FindSlot(wanted.xi[slot]); from >= 0 && wanted.xi[slot] != before.xi[slot])
            std::swap(working.xi[std::size_t(from)], working.xi[slot]);
    if (isCaptainChosen && FindSlot(wanted.captain) >= 0)
        working.captain = wanted.captain;
    if (wanted.formation != before.formation)
        working.formation = wanted.formation;
}

void LineupEditor::SetFormation(int formationId)
{
    working.formation = formationId;
}

void LineupEditor::SetCaptain(int cardId)
{
    working.captain = cardId;
}

bool LineupEditor::IsOnBench(int cardId) const
{
    return std::ranges::find(working.bench, cardId) != working.bench.end();
}

int LineupEditor::FindSlot(int cardId) const
{
    const auto found = std::ranges::find(working.xi, cardId);
    return found == working.xi.end() || cardId == 0 ? -1 : int(found - working.xi.begin());
}

SwapOutcome LineupEditor::TrySwap(int cardA, int cardB)
{
    const int slotA = FindSlot(cardA);
    const int slotB = FindSlot(cardB);
    if (slotA >= 0 && slotB >= 0)
    {
        std::swap(working.xi[std::size_t(slotA)], working.xi[std::size_t(slotB)]);
        return SwapOutcome::Swapped;
    }
    if (slotA < 0 && slotB < 0)
        return SwapOutcome::Ignored;
    return slotA < 0 ? BringOn(cardA, slotB) : BringOn(cardB, slotA);
}

SwapOutcome LineupEditor::TryFill(int cardId, int slot)
{
    if (slot < 0 || slot >= int(working.xi.size()) || working.xi[std::size_t(slot)] != 0)
        return SwapOutcome::Ignored;
    const int from = FindSlot(cardId);
    if (from < 0)
        return BringOn(cardId, slot);
    std::swap(working.xi[std::size_t(from)], working.xi[std::size_t(slot)]);
    return SwapOutcome::Swapped;
}

SwapOutcome LineupEditor::BringOn(int incoming, int slot)
{
    if (!IsOnBench(incoming))
        return SwapOutcome::Ignored;
    int& place = working.xi[std::size_t(slot)];
    if (const auto key = Rule ? Rule->Veto(*this, incoming, place) : std::nullopt)
    {
        lastRejectionKey = *key;
        return SwapOutcome::Rejected;
    }
    std::erase(working.bench, incoming);
    const int outgoing = std::exchange(place, incoming);
    if (outgoing != 0)
        working.bench.push_back(outgoing);
    // The check for 0 matters: without it, filling an empty place in a line-up with no captain
    // would make the newcomer captain.
    if (outgoing != 0 && outgoing == working.captain)
        working.captain = incoming;
    return SwapOutcome::SwappedWithBench;
}
