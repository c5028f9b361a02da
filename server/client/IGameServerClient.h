/*
 * Declares the calls by which game code reaches the game server, as pure virtual functions, so
 * that callers depend on this class alone. Control starts at SessionFromToken or one of the
 * sign-ins, whose SessionPointer the later calls take as their first argument. Apart from
 * SessionFromToken and IsSessionExpired the calls are Tasks with a CancellationToken, which may be
 * left out. Default arguments belong to this declaration: a call through the interface uses them
 * whatever an override writes.
 */
#pragma once

#include "engine/tasks/Task.h"
#include "server/client/ClientRecords.h"
#include "server/realtime/RealtimeRecords.h"
#include "server/session/GameServerSession.h"

#include <map>
#include <optional>
#include <vector>

/// The game's own view of the game server. Failures are the exceptions of `server/errors/GameServerExceptions.h`.
/// The game itself signs in, refreshes and calls remote procedures; the rest is what the server offers besides.
class IGameServerClient
{
public:
    using Texts = std::vector<QString>;

    virtual ~IGameServerClient() = default;

    // Answers at once, without a Task, so it has no room to wait for the server. Both arguments
    // are strings, so a swapped pair still compiles: the auth token goes first.
    virtual SessionPointer SessionFromToken(const QString& authToken, const QString& refreshToken) = 0;
    // The second place is a bool, and a string literal converts to bool: a username put there by
    // mistake compiles as create = true with no username. To pass only a token, write out the
    // defaults before it: (id, true, {}, token).
    virtual Task<SessionPointer> AuthenticateDeviceAsync(QString deviceId, bool create = true, QString username = {},
                                                         CancellationToken token = {}) = 0;
    virtual Task<SessionPointer> AuthenticateEmailAsync(QString email, QString password, bool create = true,
                                                        CancellationToken token = {}) = 0;
    virtual Task<SessionPointer> AuthenticateCustomAsync(QString id, bool create = true, QString username = {},
                                                         std::map<QString, QString> vars = {},
                                                         CancellationToken token = {}) = 0;
    virtual Task<SessionPointer> AuthenticateAppleAsync(QString appleToken, bool create = true,
                                                        CancellationToken token = {}) = 0;
    virtual Task<SessionPointer> AuthenticateGoogleAsync(QString googleToken, bool create = true,
                                                         CancellationToken token = {}) = 0;
    virtual Task<SessionPointer> RefreshSessionAsync(SessionPointer session, CancellationToken token = {}) = 0;
    // Takes the session itself, not the pointer, so a caller must know that its SessionPointer is
    // not null before dereferencing it for this call.
    virtual bool IsSessionExpired(const GameServerSession& session) = 0;

    virtual Task<> LinkDeviceAsync(SessionPointer session, QString deviceId, CancellationToken token = {}) = 0;
    virtual Task<> UnlinkDeviceAsync(SessionPointer session, QString deviceId, CancellationToken token = {}) = 0;
    virtual Task<> LinkCustomAsync(SessionPointer session, QString id, CancellationToken token = {}) = 0;
    virtual Task<> UnlinkCustomAsync(SessionPointer session, QString id, CancellationToken token = {}) = 0;
    virtual Task<AccountData> GetAccountAsync(SessionPointer session, CancellationToken token = {}) = 0;
    virtual Task<> UpdateAccountAsync(SessionPointer session, UpdateAccountRequest request,
                                      CancellationToken token = {}) = 0;
    // Ids and usernames have the same type, so only their order tells them apart. A search by name
    // alone leaves the first list empty: (session, {}, names).
    virtual Task<std::vector<GameServerUser>> GetUsersAsync(SessionPointer session, Texts ids = {},
                                                            Texts usernames = {}, CancellationToken token = {}) = 0;

    /// Calls with one request id are one call to the server, which then repeats its first answer. Without one, each is
    /// its own.
    virtual Task<RpcResponse> RpcAsync(SessionPointer session, QString rpcId, QByteArray payload = {},
                                       CancellationToken token = {}, QByteArray requestId = {}) = 0;

    virtual Task<std::vector<StorageObject>>
    ReadStorageObjectsAsync(SessionPointer session, std::vector<StorageObjectId> ids, CancellationToken token = {}) = 0;
    virtual Task<> WriteStorageObjectsAsync(SessionPointer session, std::vector<WriteStorageObject> objects,
                                            CancellationToken token = {}) = 0;
    virtual Task<> DeleteStorageObjectsAsync(SessionPointer session, std::vector<StorageObjectId> ids,
                                             CancellationToken token = {}) = 0;
    // The limit must be given, while the cursor starts empty, as a first page has no earlier one
    // to go on from.
    virtual Task<StorageObjectList> ListStorageObjectsAsync(SessionPointer session, QString collection, int limit,
                                                            QString cursor = {}, CancellationToken token = {}) = 0;

    virtual Task<LeaderboardRecordList> ListLeaderboardRecordsAsync(SessionPointer session, QString leaderboardId,
                                                                    int limit, QString cursor = {},
                                                                    CancellationToken token = {}) = 0;
    virtual Task<LeaderboardRecord> WriteLeaderboardRecordAsync(SessionPointer session, QString leaderboardId,
                                                                qint64 score, qint64 subscore = 0,
                                                                CancellationToken token = {}) = 0;

    // The state is optional because 0 is a value like any other: {} means that no state was given,
    // 0 asks for state 0. A cursor without a state is (session, 20, {}, cursor).
    virtual Task<FriendList> ListFriendsAsync(SessionPointer session, int limit, std::optional<int> state = {},
                                              QString cursor = {}, CancellationToken token = {}) = 0;
    virtual Task<> AddFriendsAsync(SessionPointer session, Texts ids = {}, Texts usernames = {},
                                   CancellationToken token = {}) = 0;
    virtual Task<> DeleteFriendsAsync(SessionPointer session, Texts ids = {}, Texts usernames = {},
                                      CancellationToken token = {}) = 0;
    virtual Task<> BlockFriendsAsync(SessionPointer session, Texts ids = {}, Texts usernames = {},
                                     CancellationToken token = {}) = 0;
    virtual Task<NotificationList> ListNotificationsAsync(SessionPointer session, int limit, QString cursor = {},
                                                          CancellationToken token = {}) = 0;
    virtual Task<> DeleteNotificationsAsync(SessionPointer session, Texts ids, CancellationToken token = {}) = 0;

    // An int and a bool stand side by side and convert into each other without an error: (session,
    // name, {}, false) gives maxCount 0 and leaves open at true. For a group that is not open
    // write both, as in (session, name, {}, 100, false).
    virtual Task<Group> CreateGroupAsync(SessionPointer session, QString name, QString description = {},
                                         int maxCount = 100, bool open = true, CancellationToken token = {}) = 0;
    virtual Task<> JoinGroupAsync(SessionPointer session, QString groupId, CancellationToken token = {}) = 0;
    virtual Task<> LeaveGroupAsync(SessionPointer session, QString groupId, CancellationToken token = {}) = 0;
    virtual Task<GroupList> ListGroupsAsync(SessionPointer session, QString name = {}, int limit = 20,
                                            QString cursor = {}, CancellationToken token = {}) = 0;
    // Takes no cursor, unlike ListGroupsAsync, so a caller who needs more entries has to raise the
    // limit above 20.
    virtual Task<UserGroupList> ListUserGroupsAsync(SessionPointer session, QString userId = {}, int limit = 20,
                                                    CancellationToken token = {}) = 0;

    virtual Task<ValidatePurchaseResponse> ValidatePurchaseAppleAsync(SessionPointer session, QString receipt,
                                                                      CancellationToken token = {}) = 0;
    virtual Task<ValidatePurchaseResponse> ValidatePurchaseGoogleAsync(SessionPointer session, QString purchaseToken,
                                                                       CancellationToken token = {}) = 0;
    // Three cases, not two: {} states no wish, true and false each ask for one kind. A plain bool
    // would have to pick one of them as its default.
    virtual Task<Realtime::MatchList> ListMatchesAsync(SessionPointer session, int limit,
                                                       std::optional<bool> authoritative = {}, QString label = {},
                                                       CancellationToken token = {}) = 0;
};
