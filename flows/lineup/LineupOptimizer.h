#pragma once

#include "flows/paying/Paying.h"
#include "foundation/popups/loading/ILoadingService.h"
#include "foundation/popups/toast/IToastService.h"
#include "server/config/ConfigService.h"
#include "services/club/ClubService.h"

enum class OptimizeOutcome
{
    Cancelled = 0, // the player did not want to pay, or has left
    Failed = 1,
    Unchanged = 2, // there was no better line-up, and nothing was charged
    Applied = 3,
};

/// What the server's reply means.
struct OptimizeOutcomeReader
{
    OptimizeOutcome OutcomeOf(const OptimizeLineupResponse& response) const
    {
        return response.Changed.value_or(true) ? OptimizeOutcome::Applied : OptimizeOutcome::Unchanged;
    }
};

/// Lets the server find the strongest line-up, for money. It ends when the squad has been read anew, so that nobody
/// edits the old one meanwhile.
class LineupOptimizer
{
public:
    static inline const QString INSUFFICIENT_FUNDS = QStringLiteral("economy.insufficient_funds");
    static inline const QString NO_BETTER_LINEUP = QStringLiteral("ترکیب بهتری پیدا نشد.");
    static inline const QString LINEUP_FIXED = QStringLiteral("ترکیب اصلاح شد.");
    static inline const QString LINEUP_IMPROVED = QStringLiteral("ترکیب با %1+ امتیاز بهینه شد.");

    struct Services : Paying
    {
        ClubService& clubs;
        ConfigService& config;
        ILoadingService& loading;
        IToastService& toasts;
        IRestLogger& logger;
    };
    explicit LineupOptimizer(Services services) : services(services) {}
    ~LineupOptimizer() { life.Cancel(); }
    CancellationToken Life() const { return life.Token(); }

    /// In money. Nothing as long as the configuration has not come: nobody pays what he has not read.
    std::optional<qint64> Price() const;
    /// `cost` is what the player has read. The token ends the way to the payment. What was asked of the server runs to
    /// its end. At most one runs at a time.
    Task<OptimizeOutcome> OptimizeAsync(qint64 cost, CancellationToken token);

private:
    OptimizeOutcome Settle(const OptimizeLineupResponse& reply, qint64 cost);

    Services services;
    OptimizeOutcomeReader outcomeReader;
    CancellationSource life;
};
