#pragma once

#include "server/profile/PlayerProfileApi.h"

/// Keeps the club's name, crest and kit in step with the server. Screens listen to the state that it writes.
class ClubProfileService
{
public:
    ClubProfileService(IPlayerProfileApi& profiles, const ClubProfileStateWriter& writer, GameStateMain& gameState,
                       IRestLogger& logger)
        : profiles(profiles), writer(writer), gameState(gameState), logger(logger)
    {
    }
    ~ClubProfileService() { life.Cancel(); }
    /// Its tasks end with it.
    CancellationToken Life() const { return life.Token(); }

    Task<Result<>> RefreshAsync(CancellationToken token);

private:
    IPlayerProfileApi& profiles;
    const ClubProfileStateWriter& writer;
    GameStateMain& gameState;
    IRestLogger& logger;
    CancellationSource life;
};
