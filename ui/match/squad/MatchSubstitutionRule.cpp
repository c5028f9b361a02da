/*
 * Judges whether a card may come on, from the editor's elevens and what is known of the match.
 * Without a test for who has left the pitch it falls back on the starting eleven alone.
 */
#include "ui/match/squad/MatchSubstitutionRule.h"

#include <algorithm>

namespace {
const QString limitReached = QStringLiteral("client.max_substitutions_reached");
const QString cannotReturn = QStringLiteral("client.substitute_cannot_return");
const QString cannotReplace = QStringLiteral("client.sent_off_cannot_be_replaced");

bool Contains(const std::vector<int>& xi, int cardId)
{
    return std::ranges::find(xi, cardId) != xi.end();
}
}

int MatchSubstitutionRule::UsedSubstitutions(const LineupEditor& editor) const
{
    // With 2 confirmed, 1, 2, 3 saved and 1, 2, 9 on the board, 3 are used. Without the test all
    // changes since the start are counted, so nothing is added.
    const std::vector<int>& before = hasLeftPitch ? editor.SavedXi() : matchStartXi;
    const int confirmed = hasLeftPitch ? confirmedSubstitutions : 0;
    return confirmed + int(std::ranges::count_if(editor.WorkingXi(),
                                                 [&](int card) { return card != 0 && !Contains(before, card); }));
}

std::optional<QString> MatchSubstitutionRule::Veto(const LineupEditor& editor, int incomingCardId, int outgoingCardId)
{
    if (!hasLeftPitch)
        return KickoffVeto(editor, incomingCardId);
    // This comes before the taking back, so it holds for that too.
    if (isSentOff && isSentOff(outgoingCardId))
        return cannotReplace;
    // Taking an exchange back makes no new one, so it may also be done at the limit.
    if (Contains(editor.SavedXi(), incomingCardId))
        return {};
    if (hasLeftPitch(incomingCardId))
        return cannotReturn;
    return UsedSubstitutions(editor) < maxSubstitutions ? std::nullopt : std::optional(limitReached);
}

std::optional<QString> MatchSubstitutionRule::KickoffVeto(const LineupEditor& editor, int incomingCardId) const
{
    // A starter still in the saved eleven was only taken off in the editor and may return; one
    // missing there has really gone.
    if (Contains(matchStartXi, incomingCardId))
        return Contains(editor.SavedXi(), incomingCardId) ? std::nullopt : std::optional(cannotReturn);
    return UsedSubstitutions(editor) < maxSubstitutions ? std::nullopt : std::optional(limitReached);
}
