/*
 * Carries the club profile between server and game state. Reading and saving call the server
 * directly, while renaming goes through PaidCalls, and the writer copies a reply into the state.
 */
#include "server/profile/PlayerProfileApi.h"

Task<Result<ClubProfileResponse>> PlayerProfileGameServerApi::GetClubProfileAsync(CancellationToken token)
{
    const QString id = QStringLiteral("player_get_club_profile");
    return caller.CallAsync<ClubProfileResponse>(id, "{}", id, std::move(token));
}

Task<Result<ClubProfileResponse>> PlayerProfileGameServerApi::SaveClubProfileAsync(QString coachName, QString clubName,
                                                                                   int logoId, int kitId,
                                                                                   CancellationToken token)
{
    const QString id = QStringLiteral("player_save_club_profile");
    const Json request{{"coachName", coachName}, {"clubName", clubName}, {"logoId", logoId}, {"kitId", kitId}};
    return caller.CallAsync<ClubProfileResponse>(id, WriteJson(request), id, std::move(token));
}

// The token is ignored: a rename that has been sent runs on even if the caller leaves. Repeated
// with the same name after a lost answer, it can go out under the same id.
Task<Result<ClubProfileResponse>> PlayerProfileGameServerApi::RenameClubAsync(QString clubName, CancellationToken)
{
    return paid.AskAsync<ClubProfileResponse>(caller, QStringLiteral("player_rename_club"), {{"clubName", clubName}});
}

void ClubProfileStateWriter::Write(GameStateMain& gameState, const ClubProfileResponse& profile) const
{
    // Fields are handed on without a check, so an empty one in the reply is passed on as well.
    ClubProfileStateUpdater& club = gameState.GetClubProfile();
    club.SetClubId(profile.ClubId);
    club.SetCoachName(profile.CoachName);
    club.SetClubName(profile.ClubName);
    club.SetKitId(profile.KitId);
    club.SetLogoId(profile.LogoId);
    club.SetMobileNumber(profile.Phone);
    gameState.GetUserProfileState().SetUserAccountType(ToUserAccountType(profile.AccountType));
}

UserAccountType ClubProfileStateWriter::ToUserAccountType(const QString& accountType)
{
    // The comparison is exact: "Registered" or an empty text gives Anonymous.
    return accountType == QStringLiteral("registered") ? UserAccountType::OldUser : UserAccountType::Anonymous;
}
