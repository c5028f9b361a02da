/*
 * Fills the list of events. Its order is part of the behaviour: moving or inserting an entry can
 * change which event the same random numbers pick.
 */
#include "simulation/events/MatchEventRegistry.h"

#include "simulation/events/FoulEvents.h"
#include "simulation/events/PlayEvents.h"
#include "simulation/events/ShotEvents.h"

// make_shared is required, as ApplyTransition calls shared_from_this. Get takes the first entry
// that fits and does not check for none, so each kind asked for must be listed; asking for
// IncidentEvent would give the yellow card.
MatchEventRegistry::MatchEventRegistry(IRandom& random)
    : events{
          std::make_shared<PassForwardEvent>(),
          std::make_shared<PassBackwardEvent>(),
          std::make_shared<PassHorizontalEvent>(random),
          std::make_shared<DribbleForwardEvent>(),
          std::make_shared<DribbleBackwardEvent>(),
          std::make_shared<DribbleHorizontalEvent>(random),
          std::make_shared<LoseBallEvent>(),
          std::make_shared<InterceptedPassEvent>(),
          std::make_shared<ShootEvent>(),
          std::make_shared<GoalEvent>(),
          std::make_shared<FoulEvent>(),
          std::make_shared<FreeKickEvent>(),
          std::make_shared<PenaltyFoulEvent>(),
          std::make_shared<PenaltyKickEvent>(),
          std::make_shared<OffsideEvent>(),
          std::make_shared<SaveEvent>(),
          std::make_shared<OutEvent>(),
          std::make_shared<GoalKickOutEvent>(),
          std::make_shared<CornerEvent>(),
          std::make_shared<YellowCardEvent>(),
          std::make_shared<RedCardEvent>(),
          std::make_shared<InjuryEvent>(),
      }
{
}
