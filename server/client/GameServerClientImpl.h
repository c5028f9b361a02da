/*
 * Serves the game's calls to the server over a `GameServerTransport`, behind the
 * `IGameServerClient` interface. A call that goes to the server is a task that gives its result or
 * throws; refusals and network errors are also written to the logger. No session is kept between
 * calls: it comes in as an argument each time, and a sign-in or a refresh hands a new one back
 * without storing it. Of the private helpers, `Ask` and `Tell` send a request and `Wrap` sorts the
 * failures.
 */
#pragma once

#include "engine/log/IRestLogger.h"
#include "server/client/GameServerTransport.h"
#include "server/client/IGameServerClient.h"

/// Turns every failure of the transport into one of three outcomes: the server's refusal, a network error, a
/// cancellation.
class GameServerClientImpl : public IGameServerClient
{
public:
    // Keeps references, not copies, so the transport and the logger have to outlive the client.
    GameServerClientImpl(GameServerTransport& transport, IRestLogger& logger) : transport(transport), logger(logger) {}
    // Cancels `life`, which running calls look at when they fail: they then end as cancelled and
    // leave the logger alone. This neither stops the transport's requests, which follow the
    // caller's token, nor waits for them.
    ~GameServerClientImpl() override { life.Cancel(); }

    // Works without the server and outside of `Wrap`: an unreadable token throws straight at the
    // caller, with no log entry. The expiry isn't checked, so an old token gives a session too.
    SessionPointer SessionFromToken(const QString& authToken, const QString& refreshToken) override;
    Task<SessionPointer> AuthenticateDeviceAsync(QString deviceId, bool create, QString username,
                                                 CancellationToken token) override;
    Task<SessionPointer> AuthenticateEmailAsync(QString email, QString password, bool create,
                                                CancellationToken token) override;
    Task<SessionPointer> AuthenticateCustomAsync(QString id, bool create, QString username,
                                                 std::map<QString, QString> vars, CancellationToken token) override;
    Task<SessionPointer> AuthenticateAppleAsync(QString appleToken, bool create, CancellationToken token) override;
    Task<SessionPointer> AuthenticateGoogleAsync(QString googleToken, bool create, CancellationToken token) override;
    Task<SessionPointer> RefreshSessionAsync(SessionPointer session, CancellationToken token) override;
    // The other methods don't ask this first: a call with an expired session still goes out, so it
    // is for the caller to check and refresh.
    bool IsSessionExpired(const GameServerSession& session) override { return session.IsExpired(); }
    Task<> LinkDeviceAsync(SessionPointer session, QString deviceId, CancellationToken token) override;
    Task<> UnlinkDeviceAsync(SessionPointer session, QString deviceId, CancellationToken token) override;
    Task<> LinkCustomAsync(SessionPointer session, QString id, CancellationToken token) override;
    Task<> UnlinkCustomAsync(SessionPointer session, QString id, CancellationToken token) override;
    Task<AccountData> GetAccountAsync(SessionPointer session, CancellationToken token) override;
    Task<> UpdateAccountAsync(SessionPointer session, UpdateAccountRequest request, CancellationToken token) override;
    Task<std::vector<GameServerUser>> GetUsersAsync(SessionPointer session, Texts ids, Texts usernames,
                                                    CancellationToken token) override;
    // An empty `requestId` is replaced by a new one for each call. To repeat an rpc after a
    // failure without having it acted on twice, pass the same id of your own both times.
    Task<RpcResponse> RpcAsync(SessionPointer session, QString rpcId, QByteArray payload, CancellationToken token,
                               QByteArray requestId) override;
    Task<std::vector<StorageObject>> ReadStorageObjectsAsync(SessionPointer session, std::vector<StorageObjectId> ids,
                                                             CancellationToken token) override;
    Task<> WriteStorageObjectsAsync(SessionPointer session, std::vector<WriteStorageObject> objects,
                                    CancellationToken token) override;
    Task<> DeleteStorageObjectsAsync(SessionPointer session, std::vector<StorageObjectId> ids,
                                     CancellationToken token) override;
    Task<StorageObjectList> ListStorageObjectsAsync(SessionPointer session, QString collection, int limit,
                                                    QString cursor, CancellationToken token) override;
    Task<LeaderboardRecordList> ListLeaderboardRecordsAsync(SessionPointer session, QString leaderboardId, int limit,
                                                            QString cursor, CancellationToken token) override;
    Task<LeaderboardRecord> WriteLeaderboardRecordAsync(SessionPointer session, QString leaderboardId, qint64 score,
                                                        qint64 subscore, CancellationToken token) override;
    Task<FriendList> ListFriendsAsync(SessionPointer session, int limit, std::optional<int> state, QString cursor,
                                      CancellationToken token) override;
    Task<> AddFriendsAsync(SessionPointer session, Texts ids, Texts usernames, CancellationToken token) override;
    Task<> DeleteFriendsAsync(SessionPointer session, Texts ids, Texts usernames, CancellationToken token) override;
    Task<> BlockFriendsAsync(SessionPointer session, Texts ids, Texts usernames, CancellationToken token) override;
    Task<NotificationList> ListNotificationsAsync(SessionPointer session, int limit, QString cursor,
                                                  CancellationToken token) override;
    Task<> DeleteNotificationsAsync(SessionPointer session, Texts ids, CancellationToken token) override;
    Task<Group> CreateGroupAsync(SessionPointer session, QString name, QString description, int maxCount, bool open,
                                 CancellationToken token) override;
    Task<> JoinGroupAsync(SessionPointer session, QString groupId, CancellationToken token) override;
    Task<> LeaveGroupAsync(SessionPointer session, QString groupId, CancellationToken token) override;
    Task<GroupList> ListGroupsAsync(SessionPointer session, QString name, int limit, QString cursor,
                                    CancellationToken token) override;
    Task<UserGroupList> ListUserGroupsAsync(SessionPointer session, QString userId, int limit,
                                            CancellationToken token) override;
    Task<ValidatePurchaseResponse> ValidatePurchaseAppleAsync(SessionPointer session, QString receipt,
                                                              CancellationToken token) override;
    Task<ValidatePurchaseResponse> ValidatePurchaseGoogleAsync(SessionPointer session, QString purchaseToken,
                                                               CancellationToken token) override;
    Task<Realtime::MatchList> ListMatchesAsync(SessionPointer session, int limit, std::optional<bool> authoritative,
                                               QString label, CancellationToken token) override;

private:
    // The bodies of both templates are in the source file, so they can be used only there.
    template <class T>
    Task<T> Wrap(Task<T> call);
    /// Asks for something and reads the answer; an answer that cannot be read counts as none.
    template <class Map>
    auto Ask(const SessionPointer& session, const char* operation, Json request, Map map, CancellationToken token);
    // For operations whose answer holds nothing to read: the task ends once the server has
    // accepted the request, and throws just as `Ask` does.
    Task<> Tell(const SessionPointer& session, const char* operation, Json request, CancellationToken token);

    GameServerTransport& transport;
    IRestLogger& logger;
    // Tells whether the client still lives. Running calls hold a token from it, which they can ask
    // after this object is gone.
    CancellationSource life;
};
