#pragma once

#include "services/lineup/ClubLineup.h"

#include <QString>

#include <optional>
#include <vector>

class LineupEditor;

enum class SwapOutcome
{
    Ignored = 0,          // nothing changed
    Swapped = 1,          // two starters changed places
    SwappedWithBench = 2, // somebody came on for a starter, or into an empty place
    Rejected = 3,         // by the rule; see `LastRejectionKey`
};

/// For a screen on which not everybody may come on.
class ISwapRule
{
public:
    virtual ~ISwapRule() = default;
    /// The key of the error that the player reads, or nothing when the swap may be made.
    virtual std::optional<QString> Veto(const LineupEditor& editor, int incomingCardId, int outgoingCardId) = 0;
};

/// A line-up while somebody edits it, beside the one that the server has. Cards go by their instance ids; 0 in the
/// eleven is an empty place.
class LineupEditor
{
public:
    /// Both copies. The eleven stands in the order of the formation's slots.
    void Load(std::vector<int> xi, std::vector<int> bench, int captainId, int formationId);
    void Load(const ClubLineup& lineup) { Load(lineup.Xi, lineup.Bench, lineup.CaptainId, lineup.FormationId); }
    bool IsLoaded() const { return isLoaded; }
    /// The server has what is being edited.
    void MarkSaved();
    /// What is being edited is on its way to the server. If no answer comes, the next `Rebase` shows whether it
    /// arrived.
    void MarkSent() { sent = working; }
    /// Back to what the server has.
    void Discard();
    /// The server has another line-up than was thought. Whoever the player has moved goes to his place in that one,
    /// too, as far as it still has a meaning. Who stands there already stays: the change was saved, and its answer
    /// lost. When the man to be replaced has gone already, whoever stands in his place goes.
    void Rebase(const ClubLineup& lineup);

    /// Everybody keeps the number of his slot.
    void SetFormation(int formationId);
    void SetCaptain(int cardId);
    /// -1 when he is not in the eleven.
    int FindSlot(int cardId) const;
    /// The dragged card comes first, then the one it was dropped on. Who leaves the eleven goes to the end of the
    /// bench, and a captain hands his armband to the one who replaces him.
    SwapOutcome TrySwap(int cardA, int cardB);
    /// Somebody from the bench fills an empty place, or a starter moves there.
    SwapOutcome TryFill(int cardId, int slot);
    bool IsDirty() const { return isLoaded && working != saved; }
    /// Whether this is what the saved copy says.
    bool IsSaved(const ClubLineup& lineup) const
    {
        return saved == Lineup{lineup.Xi, lineup.Bench, lineup.CaptainId, lineup.FormationId};
    }

    const std::vector<int>& WorkingXi() const { return working.xi; }
    const std::vector<int>& WorkingBench() const { return working.bench; }
    int WorkingCaptainId() const { return working.captain; }
    int WorkingFormationId() const { return working.formation; }
    const std::vector<int>& SavedXi() const { return saved.xi; }
    const std::vector<int>& SavedBench() const { return saved.bench; }
    int SavedCaptainId() const { return saved.captain; }
    int SavedFormationId() const { return saved.formation; }
    /// Of the last veto.
    const QString& LastRejectionKey() const { return lastRejectionKey; }

    ISwapRule* Rule = nullptr;

private:
    struct Lineup
    {
        std::vector<int> xi;
        std::vector<int> bench; // in the order in which it is saved
        int captain = 0;
        int formation = 0;
        bool operator==(const Lineup&) const = default;
        bool HasSameEleven(const Lineup& other) const
        {
            return xi == other.xi && captain == other.captain && formation == other.formation;
        }
    };
    /// The place of the man who left for the one in this slot, though others may have moved between the two. It may
    /// have been empty.
    static std::size_t PlaceTaken(const Lineup& before, const Lineup& after, std::size_t slot);
    SwapOutcome BringOn(int incoming, int slot);
    bool IsOnBench(int cardId) const;

    Lineup working;
    Lineup saved;
    std::optional<Lineup> sent; // and not known to have arrived
    bool isLoaded = false;
    QString lastRejectionKey;
};
