/*
 * Reads, saves and renames a player's club record through calls to the game server, and copies
 * such a record into the game state. All three calls resolve to a `Result` with the same
 * `ClubProfileResponse`, so a caller treats them alike and can hand the record on to
 * `ClubProfileStateWriter::Write`.
 */
#pragma once

#include "server/payments/PaidCalls.h"
#include "server/state/GameState.h"

struct ClubProfileResponse
{
    int ClubId = 0;
    QString CoachName;
    QString ClubName;
    int KitId = 0;
    int LogoId = 0;
    QString AccountType;
    QString Phone;
    int FormationId = 0;
    // This list, not the struct, ties the wire names to the members, so a new member needs an
    // entry here as well.
    static constexpr auto Fields()
    {
        using R = ClubProfileResponse;
        return FieldList(Field("clubId", &R::ClubId), Field("coachName", &R::CoachName),
                         Field("clubName", &R::ClubName), Field("kitId", &R::KitId), Field("logoId", &R::LogoId),
                         Field("accountType", &R::AccountType), Field("phone", &R::Phone),
                         Field("formationId", &R::FormationId));
    }
};

/// The server's short record of who the player is.
class IPlayerProfileApi
{
public:
    virtual ~IPlayerProfileApi() = default;
    virtual Task<Result<ClubProfileResponse>> GetClubProfileAsync(CancellationToken token) = 0;
    // The logo comes before the kit, and both are plain ints, so swapped arguments compile without
    // a word.
    virtual Task<Result<ClubProfileResponse>> SaveClubProfileAsync(QString coachName, QString clubName, int logoId,
                                                                   int kitId, CancellationToken token) = 0;
    virtual Task<Result<ClubProfileResponse>> RenameClubAsync(QString clubName, CancellationToken token) = 0;
};

class PlayerProfileGameServerApi : public IPlayerProfileApi
{
public:
    PlayerProfileGameServerApi(const RpcServices& services, PaidCalls& paid) : caller(services), paid(paid) {}
    Task<Result<ClubProfileResponse>> GetClubProfileAsync(CancellationToken token) override;
    Task<Result<ClubProfileResponse>> SaveClubProfileAsync(QString coachName, QString clubName, int logoId, int kitId,
                                                           CancellationToken token) override;
    Task<Result<ClubProfileResponse>> RenameClubAsync(QString clubName, CancellationToken token) override;

private:
    GameServerRpcCaller caller;
    // Held by reference, so the `PaidCalls` has to outlive this object.
    PaidCalls& paid;
};

/// Copies the record into the state that screens listen to.
class ClubProfileStateWriter
{
public:
    void Write(GameStateMain& gameState, const ClubProfileResponse& profile) const;
    static UserAccountType ToUserAccountType(const QString& accountType);
};
