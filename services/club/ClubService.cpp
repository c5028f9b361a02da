/*
 * Turns club operations into named RPCs and adds the few steps that need more than one call. Reads
 * go straight to the caller, the four setters share `Change`, which also logs the request, and the
 * lineup optimisation goes through the paid calls. `SaveLineupAsync` chains two changes, while
 * `BindClub` starts a fetch that nobody awaits and reports only to its callback or the log.
 */
#include "services/club/ClubService.h"

#include "server/errors/KeyAndMessage.h"

Task<Result<UserClubResponse>> ClubGameServerApi::GetClub(CancellationToken token)
{
    return caller.CallAsync<UserClubResponse>(QStringLiteral("userclub_get"), std::move(token));
}

Task<Result<UserClubResponse>> ClubGameServerApi::SetCaptain(int cardId, CancellationToken token)
{
    return Change("userclub_set_captain", {{"cardId", cardId}}, std::move(token));
}

Task<Result<UserClubResponse>> ClubGameServerApi::SetFormation(int formationId, CancellationToken token)
{
    return Change("userclub_set_formation", {{"formationId", formationId}}, std::move(token));
}

Task<Result<UserClubResponse>> ClubGameServerApi::SetSquad(std::vector<SetSquadMemberRequest> members,
                                                           CancellationToken token)
{
    // Starting from an explicit array keeps an empty list as [] in the request; a default `Json`
    // would be null.
    Json rows = Json::array();
    for (const SetSquadMemberRequest& member : members)
        // The server wants to hear that there is no slot.
        rows.push_back({{"cardId", member.CardId},
                        {"squadStatus", member.SquadStatus},
                        {"slotIndex", member.SlotIndex ? Json(*member.SlotIndex) : Json()},
                        {"sortOrder", member.SortOrder},
                        {"isCaptain", member.IsCaptain}});
    return Change("userclub_set_squad", {{"members", rows}}, std::move(token));
}

Task<Result<UserClubResponse>> ClubGameServerApi::SetAppearance(int logoId, int kitId, CancellationToken token)
{
    return Change("userclub_set_appearance", {{"logoId", logoId}, {"kitId", kitId}}, std::move(token));
}

Task<Result<LineupRecommendationResponse>> ClubGameServerApi::GetLineupRecommendation(CancellationToken token)
{
    return caller.CallAsync<LineupRecommendationResponse>(QStringLiteral("userclub_lineup_recommendation"),
                                                          std::move(token));
}

Task<Result<OptimizeLineupResponse>> ClubGameServerApi::OptimizeLineup(CancellationToken)
{
    // The token is left unused, so a page that closes cannot cut a paid request short through it.
    return paid.AskAsync<OptimizeLineupResponse>(caller, QStringLiteral("userclub_optimize_lineup"), Json::object());
}

Task<Result<ClubStatsResponse>> ClubGameServerApi::GetStats(CancellationToken token)
{
    return caller.CallAsync<ClubStatsResponse>(QStringLiteral("userclub_stats"), std::move(token));
}

Task<Result<UserClubResponse>> ClubGameServerApi::Change(const char* rpcId, const Json& request,
                                                         CancellationToken token)
{
    // What was asked is worth a log line, since it changes the club.
    const QByteArray text = WriteJson(request);
    // The JSON goes along twice, as the UTF-8 bytes to send and decoded again as the text to log.
    return caller.CallAsync<UserClubResponse>(QString::fromLatin1(rpcId), text, QString::fromUtf8(text),
                                              std::move(token));
}

Task<Result<UserClubResponse>> ClubService::SaveLineupAsync(std::optional<int> changedFormationId,
                                                            std::vector<SetSquadMemberRequest> members,
                                                            CancellationToken token)
{
    if (changedFormationId)
    {
        // Each step that succeeds raises `SquadChanged` by itself, so a save with a new formation
        // can raise it twice. A formation that went through is not taken back when the squad then
        // fails.
        const Result<UserClubResponse> formation = co_await TellAsync(api.SetFormation(*changedFormationId, token));
        if (!formation.IsSuccess())
            co_return formation;
    }
    const Result<UserClubResponse> squad = co_await TellAsync(api.SetSquad(std::move(members), token));
    co_return squad;
}

void ClubService::BindClub(OnClub onReady, CancellationToken token)
{
    if (onReady)
        Forget(DeliverClubAsync(std::move(onReady), std::move(token)));
}

Task<> ClubService::DeliverClubAsync(OnClub onReady, CancellationToken token)
{
    // The token is copied, not moved, because it is asked again after the wait.
    const Result<UserClubResponse> club = co_await api.GetClub(token);
    // Checked before success: a reply that arrives after the page has left must not reach its
    // callback.
    if (token.IsCancelled())
        logger.Debug(QStringLiteral("BindClub canceled before delivering result"));
    else if (club.IsSuccess())
        onReady(club.Value());
    else
        logger.Error("Failed to fetch club " + KeyAndMessage(club.Error()));
}

int ClubService::ComputeTeamRating(const std::vector<int>& eleven, const std::unordered_map<int, int>& overallByCard)
{
    int rating = 0;
    // With eleven {7, 0, 9} and ratings 7→80 and 9→75 the sum is 155, as 0 has no entry. A card
    // listed twice counts twice.
    for (const int card : eleven)
        if (const auto overall = overallByCard.find(card); overall != overallByCard.end())
            rating += overall->second;
    return rating;
}
