#pragma once

#include "services/lineup/LineupModels.h"
#include "services/match/PreMatch.h"

#include <vector>

/// One of the server's checks, as the drawer shows it.
struct IssueRowModel
{
    QString Code;
    QString Text;
    bool Blocking = false;
    bool HasFix = false;
    QString FixKind;
    CurrencyKey Currency = CurrencyKey::Coin;
    int Cost = 0;
    bool Passed = false;
    bool IsOptimize = false;
};

/// From the checks; from the mere issues when the server sends no checks.
class PreMatchCheckRowBuilder
{
public:
    std::vector<IssueRowModel> Build(const std::optional<PreMatchState>& state, bool includeStaminaChecks) const;

private:
    /// A problem. What cannot be paid with kits is shown without a button.
    IssueRowModel Row(const QString& code, const QString& text, const QString& severity,
                      const std::optional<PreMatchFix>& fix) const;
    PreMatchVocabulary vocabulary;
};

/// One of the eleven.
struct NextMatchPlayerRowModel
{
    StarterInfo Starter;
    bool IsBanned = false;
    bool BlocksKickoff = false;
    bool IsFit() const
    {
        return !IsBanned && Starter.Injury == PlayerInjuryLevel::None && Starter.Contract == ContractStatus::Ok;
    }
};

class NextMatchPlayerRowBuilder
{
public:
    std::vector<NextMatchPlayerRowModel> Build(const std::vector<StarterInfo>& starters,
                                               const std::vector<qint64>& bannedInstanceIds) const;
};
