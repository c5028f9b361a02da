#pragma once

#include "services/lineup/LineupEditor.h"

#include <functional>

/// Who may still come on in a running match. Moving starters about costs nothing.
class MatchSubstitutionRule : public ISwapRule
{
public:
    using CardTest = std::function<bool(int cardId)>;

    MatchSubstitutionRule(std::vector<int> matchStartXi, int maxSubstitutions)
        : matchStartXi(std::move(matchStartXi)), maxSubstitutions(maxSubstitutions)
    {
    }
    /// `confirmedSubstitutions`: those that the match knows of already. `hasLeftPitch` and `isSentOff` may be empty.
    MatchSubstitutionRule(std::vector<int> matchStartXi, int maxSubstitutions, int confirmedSubstitutions,
                          CardTest hasLeftPitch, CardTest isSentOff)
        : matchStartXi(std::move(matchStartXi)),
          maxSubstitutions(maxSubstitutions),
          confirmedSubstitutions(confirmedSubstitutions),
          hasLeftPitch(std::move(hasLeftPitch)),
          isSentOff(std::move(isSentOff))
    {
    }

    int MaxSubstitutions() const { return maxSubstitutions; }
    /// With those of the editor that nobody has confirmed yet.
    int UsedSubstitutions(const LineupEditor& editor) const;
    std::optional<QString> Veto(const LineupEditor& editor, int incomingCardId, int outgoingCardId) override;

private:
    /// When nothing is known of the match but who began it.
    std::optional<QString> KickoffVeto(const LineupEditor& editor, int incomingCardId) const;

    std::vector<int> matchStartXi;
    int maxSubstitutions;
    int confirmedSubstitutions = 0;
    CardTest hasLeftPitch;
    CardTest isSentOff;
};
