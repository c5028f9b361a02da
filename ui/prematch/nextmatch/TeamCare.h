#pragma once

#include "engine/tasks/Busy.h"
#include "flows/lineup/LineupOptimizer.h"
#include "flows/paying/Paying.h"
#include "foundation/screens/Everyday.h"
#include "ui/common/squad/CardDetailPopupFactory.h"
#include "ui/prematch/nextmatch/NextMatchPageView.h"

/// What the player can do for his team before a match: pay for what the server found wrong, have the line-up improved,
/// and look after one of his men.
class TeamCare
{
public:
    struct Services : Everyday, Paying
    {
        IPreMatchApi& preMatch;
        FreshFacts& facts;
        LineupOptimizer& optimizer;
        CardDetailPopupFactory& cards;
        ClubService& clubs;
        SquadSnapshotService& squad;
    };
    /// Asks the server what it thinks of the team now.
    using Judge = std::function<Task<>(CancellationToken closed)>;
    /// `busy` is the page's: of all that it offers, one thing runs at a time.
    TeamCare(NextMatchPageView& view, const Busy& busy, Judge judge, Services services)
        : view(view), busy(busy), judge(std::move(judge)), services(services)
    {
    }
    ~TeamCare() { life.Cancel(); }
    /// Its tasks end with it.
    CancellationToken Life() const { return life.Token(); }

    Event<const PreMatchState&> Mended; // what the server thinks of the team after a fix

    void HandleFixClicked(const IssueRowModel& row, const CancellationToken& closed);
    /// The check whose next tap mends it, by its code. None when it is empty.
    void SetArmedFix(const QString& code);
    Task<> ShowPlayerCardDetailAsync(NextMatchPlayerRowModel row, Until closed);

private:
    Task<> ArmFixAsync(IssueRowModel row, Until closed);
    Task<> FixAsync(IssueRowModel row, Until closed);
    Task<> HandleFixFailedAsync(IssueRowModel row, GameServerError error, std::optional<PaymentTurn> turn,
                                Until closed);
    /// Perhaps after a purchase.
    Task<bool> CanPayAsync(const IssueRowModel& row);
    Task<> OptimizeAsync(int cost, Until closed);
    /// After a payment without an answer: the fault may be mended all the same.
    Task<> JudgeWhenSettledAsync(Until closed);

    Task<bool> ChangeCaptainAsync(int cardId, CancellationToken closed);
    Task<> ReloadAfterCardChangeAsync(CancellationToken closed);

    NextMatchPageView& view;
    const Busy& busy;
    Judge judge;
    Services services;
    QString armedFix;
    CancellationSource life;
};
