/*
 * Turns the server's pre-match state and the list of starters into plain row models, ready to
 * show. The checks builder decides which problems appear and which of them get a button with a
 * price; the player builder decides who keeps the match from starting. Neither changes its input,
 * and both keep its order.
 */
#include "ui/prematch/nextmatch/NextMatchRows.h"

#include <algorithm>

std::vector<IssueRowModel> PreMatchCheckRowBuilder::Build(const std::optional<PreMatchState>& state,
                                                          bool includeStaminaChecks) const
{
    std::vector<IssueRowModel> rows;
    const auto isShown = [&](const QString& code, const QString& text) {
        // A check without text is dropped, and so is a stamina check when the caller leaves those
        // out.
        return !text.isEmpty() && (includeStaminaChecks || !vocabulary.IsStaminaIssue(code));
    };
    if (!state)
        return rows;
    // The issues stand in when there is no list of checks at all. A list that is present but empty
    // gives no rows.
    if (!state->Checks)
    {
        // value_or returns a vector of its own, which the loop keeps alive until it ends.
        for (const PreMatchIssue& issue : state->Issues.value_or(std::vector<PreMatchIssue>()))
            if (isShown(issue.Code, issue.Text))
                rows.push_back(Row(issue.Code, issue.Text, issue.Severity, issue.Fix));
        return rows;
    }
    for (const PreMatchCheck& check : *state->Checks)
    {
        if (!isShown(check.Code, check.Text))
            continue;
        if (check.Passed)
        {
            // A passed check takes neither severity nor fix, so it does not block and has no
            // button.
            rows.push_back({.Code = check.Code, .Text = check.Text, .Passed = true});
            continue;
        }
        // The reference holds because nothing more is added to rows before the next turn of the
        // loop.
        IssueRowModel& row = rows.emplace_back(Row(check.Code, check.Text, check.Severity, check.Fix));
        // Always paid in money, whatever it says; it may cost nothing.
        if (check.Fix && check.Fix->Kind == PreMatchFix::Optimize && check.Fix->Cost >= 0)
        {
            row.HasFix = row.IsOptimize = true;
            row.FixKind = PreMatchFix::Optimize;
            row.Currency = CurrencyKey::Money;
            row.Cost = check.Fix->Cost;
        }
    }
    return rows;
}

IssueRowModel PreMatchCheckRowBuilder::Row(const QString& code, const QString& text, const QString& severity,
                                           const std::optional<PreMatchFix>& fix) const
{
    IssueRowModel row{.Code = code, .Text = text, .Blocking = vocabulary.IsBlocking(severity)};
    // Without a fix there is no currency either, so the test below returns before it touches fix.
    const std::optional<CurrencyKey> currency = fix ? vocabulary.TryCurrencyOf(fix->Currency) : std::nullopt;
    // A price of 0 gives no button here; the optimizing fix, which may be free, is settled in
    // Build.
    if (!currency || fix->Kind.isEmpty() || fix->Cost < 1)
        return row;
    row.HasFix = true;
    row.FixKind = fix->Kind;
    row.Currency = *currency;
    row.Cost = fix->Cost;
    return row;
}

std::vector<NextMatchPlayerRowModel>
NextMatchPlayerRowBuilder::Build(const std::vector<StarterInfo>& starters,
                                 const std::vector<qint64>& bannedInstanceIds) const
{
    std::vector<NextMatchPlayerRowModel> rows;
    for (const StarterInfo& starter : starters)
    {
        const bool isBanned = std::ranges::find(bannedInstanceIds, starter.CardId) != bannedInstanceIds.end();
        // A minor injury or an expiring contract does not block, though such a player is no longer
        // fit either.
        rows.push_back(
            {starter, isBanned,
             isBanned || starter.Injury == PlayerInjuryLevel::Severe || starter.Contract == ContractStatus::Expired});
    }
    return rows;
}
