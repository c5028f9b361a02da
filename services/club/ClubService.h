/*
 * Declares the club's data as it travels to and from the server, the interface for asking for it,
 * and the service that wraps that interface. A request runs from `ClubService` through `IClubApi`
 * to `ClubGameServerApi`, which picks the RPC. Changes of captain, formation, squad or optimised
 * lineup pass through `TellAsync`, which raises `SquadChanged` with the server's new club before
 * the caller gets the reply.
 */
#pragma once

#include "engine/events/Event.h"
#include "server/payments/PaidCalls.h"
#include "simulation/positions/PositionCode.h"

#include <functional>
#include <unordered_map>
#include <vector>

enum class SquadStatus
{
    Xi = 0, // starts
    Bench = 1,
    OutOfSquad = 2,
};
// The argument only picks the overload by its type; its value is ignored. A status added after
// `OutOfSquad` has to be returned here instead.
constexpr SquadStatus LastOf(SquadStatus)
{
    return SquadStatus::OutOfSquad;
}

// The three optional ids may be absent, which stays distinct from an id of 0.
struct ClubModel
{
    int Id = 0;
    QString UserId;
    QString Name;
    std::optional<int> LogoId;
    std::optional<int> KitId;
    std::optional<int> FormationId;
    bool IsActive = false;

    // Ties each JSON name to its member. A new member needs an entry here too, or it takes no part
    // in the mapping.
    static constexpr auto Fields()
    {
        using C = ClubModel;
        return FieldList(Field("id", &C::Id), Field("userId", &C::UserId), Field("name", &C::Name),
                         Field("logoId", &C::LogoId), Field("kitId", &C::KitId), Field("formationId", &C::FormationId),
                         Field("isActive", &C::IsActive));
    }
};

/// Where one owned card stands.
struct SquadMember
{
    int CardId = 0; // the owned card's instance id
    // The member hides the enum of the same name inside this struct, hence the leading `::` in its
    // default.
    SquadStatus SquadStatus = ::SquadStatus::Xi;
    // Empty for a card without a slot; `SetSquad` then sends an explicit null instead of leaving
    // the key out.
    std::optional<int> SlotIndex; // a starter's place in the formation
    int SortOrder = 0;            // among the bench, or among those outside
    bool IsCaptain = false;

    static constexpr auto Fields()
    {
        using M = SquadMember;
        return FieldList(Field("cardId", &M::CardId), Field("squadStatus", &M::SquadStatus),
                         PlaceField("slotIndex", &M::SlotIndex, LastSlot), Field("sortOrder", &M::SortOrder),
                         Field("isCaptain", &M::IsCaptain));
    }
};
/// Rows are sent in the order starters by slot, bench, outside.
using SetSquadMemberRequest = SquadMember;

/// The server's account of the player's club.
struct UserClubResponse
{
    ClubModel Club;
    std::vector<SquadMember> Squad;
    static constexpr auto Fields()
    {
        return FieldList(Field("club", &UserClubResponse::Club), Field("squad", &UserClubResponse::Squad));
    }
};

struct SuggestedSlot
{
    int SlotIndex = 0;
    int CardId = 0;
    static constexpr auto Fields()
    {
        return FieldList(Field("slotIndex", &SuggestedSlot::SlotIndex), Field("cardId", &SuggestedSlot::CardId));
    }
};
// Advice only: asking for it changes nothing in the club, so no `SquadChanged` follows. The new
// lineup comes as pairs of slot and card, not as full squad rows.
struct LineupRecommendationResponse
{
    bool HasBetterLineup = false;
    int CurrentScore = 0;
    int OptimalScore = 0;
    int Gain = 0;
    std::vector<SuggestedSlot> SuggestedLineup;
    static constexpr auto Fields()
    {
        using R = LineupRecommendationResponse;
        return FieldList(Field("hasBetterLineup", &R::HasBetterLineup), Field("currentScore", &R::CurrentScore),
                         Field("optimalScore", &R::OptimalScore), Field("gain", &R::Gain),
                         Field("suggestedLineup", &R::SuggestedLineup));
    }
};
// `Club` and `Squad` bear the same names and types as in `UserClubResponse`; that is what lets
// `TellAsync` handle both replies with one template.
struct OptimizeLineupResponse
{
    ClubModel Club;
    std::vector<SquadMember> Squad;
    int Gain = 0;
    // Empty means unknown, not false, so test for presence before reading the value.
    std::optional<bool> Changed; // not every server says
    static constexpr auto Fields()
    {
        using R = OptimizeLineupResponse;
        return FieldList(Field("club", &R::Club), Field("squad", &R::Squad), Field("gain", &R::Gain),
                         Field("changed", &R::Changed));
    }
};
struct ClubStatsResponse
{
    int MatchesPlayed = 0;
    int GoalsScored = 0;
    int TeamPowerRecord = 0;
    int Championships = 0;
    static constexpr auto Fields()
    {
        using R = ClubStatsResponse;
        return FieldList(Field("matchesPlayed", &R::MatchesPlayed), Field("goalsScored", &R::GoalsScored),
                         Field("teamPowerRecord", &R::TeamPowerRecord), Field("championships", &R::Championships));
    }
};

/// Every change answers with the whole club as it is afterwards.
class IClubApi
{
public:
    virtual ~IClubApi() = default;
    virtual Task<Result<UserClubResponse>> GetClub(CancellationToken token) = 0;
    virtual Task<Result<UserClubResponse>> SetCaptain(int cardId, CancellationToken token) = 0;
    virtual Task<Result<UserClubResponse>> SetFormation(int formationId, CancellationToken token) = 0;
    virtual Task<Result<UserClubResponse>> SetSquad(std::vector<SetSquadMemberRequest> members,
                                                    CancellationToken token) = 0;
    virtual Task<Result<UserClubResponse>> SetAppearance(int logoId, int kitId, CancellationToken token) = 0;
    virtual Task<Result<LineupRecommendationResponse>> GetLineupRecommendation(CancellationToken token) = 0;
    virtual Task<Result<OptimizeLineupResponse>> OptimizeLineup(CancellationToken token) = 0;
    virtual Task<Result<ClubStatsResponse>> GetStats(CancellationToken token) = 0;
};

// Uses two ways to the server: `caller` for ordinary calls and `paid` for the lineup optimisation.
// `paid` is only borrowed and must outlive this object.
class ClubGameServerApi : public IClubApi
{
public:
    ClubGameServerApi(const RpcServices& services, PaidCalls& paid) : caller(services), paid(paid) {}
    Task<Result<UserClubResponse>> GetClub(CancellationToken token) override;
    Task<Result<UserClubResponse>> SetCaptain(int cardId, CancellationToken token) override;
    Task<Result<UserClubResponse>> SetFormation(int formationId, CancellationToken token) override;
    Task<Result<UserClubResponse>> SetSquad(std::vector<SetSquadMemberRequest> members,
                                            CancellationToken token) override;
    Task<Result<UserClubResponse>> SetAppearance(int logoId, int kitId, CancellationToken token) override;
    Task<Result<LineupRecommendationResponse>> GetLineupRecommendation(CancellationToken token) override;
    Task<Result<OptimizeLineupResponse>> OptimizeLineup(CancellationToken token) override;
    Task<Result<ClubStatsResponse>> GetStats(CancellationToken token) override;

private:
    // The common path of the four setters, which differ only in the RPC name and the request body.
    Task<Result<UserClubResponse>> Change(const char* rpcId, const Json& request, CancellationToken token);
    GameServerRpcCaller caller;
    PaidCalls& paid;
};

/// Reads and changes the club. It keeps nothing: the assembled squad is `SquadSnapshotService`'s, which hears of every
/// change.
class ClubService
{
public:
    using OnClub = std::function<void(const UserClubResponse&)>;

    ClubService(IClubApi& api, IRestLogger& logger) : api(api), logger(logger) {}
    ~ClubService() { life.Cancel(); }
    /// Its tasks end with it.
    CancellationToken Life() const { return life.Token(); }

    /// The club as the server says that it is after a change of its squad.
    Event<const UserClubResponse&> SquadChanged;

    // A read raises no event; only the methods that go through `TellAsync` do.
    Task<Result<UserClubResponse>> GetClubAsync(CancellationToken token) { return api.GetClub(std::move(token)); }
    Task<Result<UserClubResponse>> SetCaptainAsync(int cardId, CancellationToken token)
    {
        return TellAsync(api.SetCaptain(cardId, std::move(token)));
    }
    // Goes round `TellAsync` on purpose of its content: logo and kit leave the squad as it is, so
    // listeners of `SquadChanged` have nothing to read anew.
    Task<Result<UserClubResponse>> SetAppearanceAsync(int logoId, int kitId, CancellationToken token)
    {
        return api.SetAppearance(logoId, kitId, std::move(token));
    }
    Task<Result<LineupRecommendationResponse>> GetLineupRecommendationAsync(CancellationToken token)
    {
        return api.GetLineupRecommendation(std::move(token));
    }
    // Although the reply has another type, it carries the changed squad, so listeners hear of it
    // just as they do after a manual change.
    Task<Result<OptimizeLineupResponse>> OptimizeLineupAsync(CancellationToken token)
    {
        return TellAsync(api.OptimizeLineup(std::move(token)));
    }
    Task<Result<ClubStatsResponse>> GetStatsAsync(CancellationToken token) { return api.GetStats(std::move(token)); }

    /// The formation goes first, and only when it changed. Without it the squad would not fit, so it is then not sent.
    Task<Result<UserClubResponse>> SaveLineupAsync(std::optional<int> changedFormationId,
                                                   std::vector<SetSquadMemberRequest> members, CancellationToken token);
    // Returns at once and calls `onReady` at most once, after a successful fetch. An empty
    // callback sends no request; a cancelled token or a failed fetch leaves the callback uncalled
    // and a line in the log.
    void BindClub(OnClub onReady, CancellationToken token);
    /// The plain sum; empty slots are 0 and add nothing.
    static int ComputeTeamRating(const std::vector<int>& eleven, const std::unordered_map<int, int>& overallByCard);

private:
    // Awaits a change and tells the listeners before the caller resumes, so a caller that reads
    // the snapshot next finds what the listeners made of the reply. Works for any reply with a
    // `Club` and a `Squad`.
    template <class Reply>
    Task<Result<Reply>> TellAsync(Task<Result<Reply>> change)
    {
        // Taken before the wait, because `life` is a member and may be gone afterwards; the copied
        // token can still say that the destructor has run.
        const CancellationToken alive = life.Token();
        const Result<Reply> reply = co_await change;
        // Has to stand before the first use of a member after the wait. If the service has been
        // destroyed, it throws here instead of touching `SquadChanged`. The caller then gets no
        // reply, though the server may have made the change.
        alive.ThrowIfCancelled();
        // A failed change raises nothing. The argument is a temporary built for this call, so a
        // listener must copy what it wants to keep, as `SquadSnapshotService::TakeClub` does.
        if (reply.IsSuccess())
            SquadChanged.Raise({reply.Value().Club, reply.Value().Squad});
        co_return reply;
    }
    Task<> DeliverClubAsync(OnClub onReady, CancellationToken token);

    // Borrowed, like the logger: both must outlive the service.
    IClubApi& api;
    IRestLogger& logger;
    CancellationSource life;
};
