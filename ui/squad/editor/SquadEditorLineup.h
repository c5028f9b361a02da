#pragma once

#include <functional>
#include <vector>

/// The squad while it is moved around: any card may change places with any other. Cards go by their instance ids.
struct SquadEditorLineup
{
    std::vector<int> Xi; // by slot; 0 is an empty place
    std::vector<int> Bench;
    int CaptainId = 0;         // 0: nobody
    std::vector<int> MovedOut; // of the squad, since it was saved

    /// False when nothing changes: both stand outside.
    bool TrySwap(int sourceId, int targetId);
    /// The best sit first.
    void SortBench(const std::function<int(int)>& overallOf);
    bool IsInXi(int cardId) const;
    bool IsInSquad(int cardId) const;
    friend bool operator==(const SquadEditorLineup& a, const SquadEditorLineup& b)
    {
        return a.Xi == b.Xi && a.Bench == b.Bench && a.CaptainId == b.CaptainId;
    }

private:
    int* PlaceOf(int cardId);
};
