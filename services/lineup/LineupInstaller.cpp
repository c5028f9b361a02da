/*
 * Registers the line-up service and both publishers as singles, then fetches the publishers at the
 * start, since it is their constructors that subscribe to the changes.
 */
#include "services/lineup/LineupInstaller.h"

#include "engine/container/Wire.h"
#include "services/lineup/TeamPublishers.h"

void LineupInstaller::InstallBindings(Container& container)
{
    container.Single<LineupService>(&Wire<LineupService>);
    container.Single<TeamPowerPublisher>(&Wire<TeamPowerPublisher>);
    container.Single<TeamColorPublisher>(&Wire<TeamColorPublisher>);
}

void LineupInstaller::Start(Container& container)
{
    container.Get<TeamPowerPublisher>();
    container.Get<TeamColorPublisher>();
}
