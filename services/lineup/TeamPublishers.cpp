/*
 * Keeps two values of the club's profile up to date: the team's strength, published anew when the
 * squad snapshot changes, and the kit's first colour, published at construction and when the kit
 * id changes. Each publication runs as a task that nobody waits for, so it catches its own errors,
 * and logs them unless its token was cancelled.
 */
#include "services/lineup/TeamPublishers.h"

TeamPowerPublisher::TeamPowerPublisher(SquadSnapshotService& snapshot, LineupService& lineup,
                                       ClubProfileStateUpdater& profileState, IRestLogger& logger)
    : snapshot(snapshot), lineup(lineup), profileState(profileState), logger(logger)
{
    changes = snapshot.Changed.Subscribe([this] { Forget(PublishAsync(cts.Token())); });
}

void TeamPowerPublisher::Dispose()
{
    // Detaching first keeps a change from starting another task once the token is cancelled. The
    // destructor comes through here again after an explicit Dispose.
    changes.Detach();
    cts.Cancel();
}

Task<> TeamPowerPublisher::PublishAsync(CancellationToken token)
{
    // Asked before the early return, so that even a change with an outdated squad voids an answer
    // still under way; only the last question may publish.
    const int question = questions.Ask();
    // Asking for the strength of an outdated squad would refresh it, and come back here.
    if (snapshot.IsOutdated())
        co_return;
    try
    {
        const std::optional<int> strength = co_await lineup.GetTeamStrengthAsync(token);
        if (token.IsCancelled() || !strength || !questions.IsLast(question))
            co_return;
        profileState.SetTeamPower(*strength);
        logger.Info(QStringLiteral("[TeamPower] published %1").arg(*strength));
    }
    catch (const Cancelled&)
    {
        if (!token.IsCancelled())
            logger.Debug(QStringLiteral("[TeamPower] publish canceled"));
    }
    catch (...)
    {
        if (!token.IsCancelled())
            logger.Error(std::current_exception(), QStringLiteral("[TeamPower] publish failed"));
    }
}

TeamColorPublisher::TeamColorPublisher(KitService& kitService, ClubProfileStateUpdater& profileState,
                                       IRestLogger& logger)
    : kitService(kitService), profileState(profileState), logger(logger)
{
    // Only the kit id counts, so a notice about the colour that PublishAsync writes starts no
    // further round.
    changes = profileState.PropertyChanged.Subscribe([this](FeatureState&, const QString& name) {
        if (name == QStringLiteral("KitId"))
            Forget(PublishAsync(cts.Token()));
    });
    Forget(PublishAsync(cts.Token()));
}

void TeamColorPublisher::Dispose()
{
    changes.Detach();
    cts.Cancel();
}

Task<> TeamColorPublisher::PublishAsync(CancellationToken token)
{
    try
    {
        // Before anybody has signed in there is no kit, and nobody to ask for one.
        if (profileState.KitId() != 0)
            co_await kitService.EnsureLoadedAsync(token);
        // The kit id is read anew, as it may have changed during the wait. Id 0 passes without a
        // list.
        if (token.IsCancelled() || (profileState.KitId() != 0 && kitService.GetAll().empty()))
            co_return; // Without the list of kits, the last colour is the best that is known.
        const QString primary = kitService.GetKitColors(profileState.KitId()).Primary;
        profileState.SetTeamColorHex(primary);
        logger.Info("[TeamColor] published " + primary);
    }
    catch (const Cancelled&)
    {
        if (!token.IsCancelled())
            logger.Debug(QStringLiteral("[TeamColor] publish canceled"));
    }
    catch (...)
    {
        if (!token.IsCancelled())
            logger.Error(std::current_exception(), QStringLiteral("[TeamColor] publish failed"));
    }
}
