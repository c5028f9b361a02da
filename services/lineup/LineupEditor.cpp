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
    edits.clear();
}

void LineupEditor::Discard()
{
    working = saved;
    edits.clear();
}

void LineupEditor::Rebase(const ClubLineup& lineup)
{
    const Lineup wanted = working;
    const std::vector<Edit> wishes = edits;
    Load(lineup);
    if (working == wanted)
        return; // A save whose answer was lost: doing it again would undo it.
    for (const Edit& wish : wishes)
        Redo(wish);
}

void LineupEditor::Redo(const Edit& edit)
{
    switch (edit.kind)
    {
    case Edit::Kind::Exchange:
        if (FindSlot(edit.card) >= 0 && FindSlot(edit.other) >= 0)
            TrySwap(edit.card, edit.other);
        break;
    case Edit::Kind::Replacement:
        if (IsOnBench(edit.card) && FindSlot(edit.other) >= 0)
            TrySwap(edit.card, edit.other);
        break;
    case Edit::Kind::Filling:
        TryFill(edit.card, edit.other);
        break;
    case Edit::Kind::Captain:
        if (FindSlot(edit.card) >= 0)
            SetCaptain(edit.card);
        break;
    case Edit::Kind::Formation:
        SetFormation(edit.card);
    }
}

void LineupEditor::SetFormation(int formationId)
{
    working.formation = formationId;
    edits.push_back({Edit::Kind::Formation, formationId});
}

void LineupEditor::SetCaptain(int cardId)
{
    working.captain = cardId;
    edits.push_back({Edit::Kind::Captain, cardId});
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
        edits.push_back({Edit::Kind::Exchange, cardA, cardB});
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
    edits.push_back({Edit::Kind::Filling, cardId, slot});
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
    if (outgoing != 0 && outgoing == working.captain)
        working.captain = incoming;
    edits.push_back(outgoing != 0 ? Edit{Edit::Kind::Replacement, incoming, outgoing}
                                  : Edit{Edit::Kind::Filling, incoming, slot});
    return SwapOutcome::SwappedWithBench;
}
