/*
 * Fetches the club profile and writes it to the game state on success only; a failure is logged
 * and returned, and the state stays as it was.
 */
#include "services/club/ClubProfileService.h"

Task<Result<>> ClubProfileService::RefreshAsync(CancellationToken token)
{
    const Result<ClubProfileResponse> profile = co_await profiles.GetClubProfileAsync(token);
    if (profile.IsSuccess())
        writer.Write(gameState, profile.Value());
    else
        logger.Warn("[ClubProfile] player_get_club_profile failed: " + profile.Error().Key);
    co_return profile.IsSuccess() ? Result<>::Ok() : Result<>::Fail(profile.Error());
}
