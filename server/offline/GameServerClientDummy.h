/*
 * Answers the client interface inside the process. Calls that return nothing end in Nothing, and
 * queries with no data to give end in Empty; the replies built from arguments are defined in the
 * source file. These three kinds all pass the caller's token to AfterShortWait, while
 * SessionFromToken and IsSessionExpired answer directly. The class has no fields, so a write
 * succeeds and a later read still finds nothing.
 */
#pragma once

#include "server/client/IGameServerClient.h"
#include "server/offline/ShortWait.h"

/// The whole client without a server: lets everybody in, keeps nothing, and answers a remote procedure with its own
/// request. To play without a server, bind it in place of `GameServerClientImpl`.
class GameServerClientDummy final : public IGameServerClient
{
public:
    SessionPointer SessionFromToken(const QString& authToken, const QString& refreshToken) override;
    // Neither the device id nor `create` affects the outcome. Default arguments follow the static
    // type, so a call through IGameServerClient uses the ones declared there, not these.
    Task<SessionPointer> AuthenticateDeviceAsync(QString deviceId, bool create = true, QString username = {},
                                                 CancellationToken token = {}) override;
    // The password is not looked at, and an unknown email gets a session even with `create` false.
    Task<SessionPointer> AuthenticateEmailAsync(QString email, QString password, bool create = true,
                                                CancellationToken token = {}) override;
    // The vars are dropped; they do not reach the session.
    Task<SessionPointer> AuthenticateCustomAsync(QString id, bool create = true, QString username = {},
                                                 std::map<QString, QString> vars = {},
                                                 CancellationToken token = {}) override;
    // The token's text is ignored, and the name is the same for everybody; only the user id
    // differs.
    Task<SessionPointer> AuthenticateAppleAsync(QString appleToken, bool create = true,
                                                CancellationToken token = {}) override;
    Task<SessionPointer> AuthenticateGoogleAsync(QString googleToken, bool create = true,
                                                 CancellationToken token = {}) override;
    // Gives a new session and leaves the one passed in unchanged, so the caller must replace its
    // own.
    Task<SessionPointer> RefreshSessionAsync(SessionPointer session, CancellationToken token = {}) override;
    // Depends on the session alone, so it needs neither a wait nor a token.
    bool IsSessionExpired(const GameServerSession& session) override { return session.IsExpired(); }

    // Linking and unlinking succeed without recording anything, so unlinking a device that was
    // never linked succeeds too.
    Task<> LinkDeviceAsync(SessionPointer, QString, CancellationToken token = {}) override { return Nothing(token); }
    Task<> UnlinkDeviceAsync(SessionPointer, QString, CancellationToken token = {}) override { return Nothing(token); }
    Task<> LinkCustomAsync(SessionPointer, QString, CancellationToken token = {}) override { return Nothing(token); }
    Task<> UnlinkCustomAsync(SessionPointer, QString, CancellationToken token = {}) override { return Nothing(token); }
    Task<AccountData> GetAccountAsync(SessionPointer session, CancellationToken token = {}) override;
    // The request is dropped: GetAccountAsync goes on giving the username of the session, also as
    // the display name.
    Task<> UpdateAccountAsync(SessionPointer, UpdateAccountRequest, CancellationToken token = {}) override
    {
        return Nothing(token);
    }
    // The list is empty even when ids or names were asked for, so callers must not expect one user
    // for each.
    Task<std::vector<GameServerUser>> GetUsersAsync(SessionPointer, Texts = {}, Texts = {},
                                                    CancellationToken token = {}) override
    {
        return Empty<std::vector<GameServerUser>>(token);
    }

    // The request id is ignored, so repeating a call with the same id is simply answered again.
    Task<RpcResponse> RpcAsync(SessionPointer session, QString rpcId, QByteArray payload = {},
                               CancellationToken token = {}, QByteArray requestId = {}) override;

    // Objects asked for by id are missing from the reply, even right after they were written.
    Task<std::vector<StorageObject>> ReadStorageObjectsAsync(SessionPointer, std::vector<StorageObjectId>,
                                                             CancellationToken token = {}) override
    {
        return Empty<std::vector<StorageObject>>(token);
    }
    // Reports success and discards the objects. Callers that must see their own writes have to
    // keep them.
    Task<> WriteStorageObjectsAsync(SessionPointer, std::vector<WriteStorageObject>,
                                    CancellationToken token = {}) override
    {
        return Nothing(token);
    }
    // Succeeds whether or not such objects were ever written.
    Task<> DeleteStorageObjectsAsync(SessionPointer, std::vector<StorageObjectId>,
                                     CancellationToken token = {}) override
    {
        return Nothing(token);
    }
    // The collection, limit and cursor are ignored; the reply is a default list.
    Task<StorageObjectList> ListStorageObjectsAsync(SessionPointer, QString, int, QString = {},
                                                    CancellationToken token = {}) override
    {
        return Empty<StorageObjectList>(token);
    }

    // A record just returned by WriteLeaderboardRecordAsync does not show up here.
    Task<LeaderboardRecordList> ListLeaderboardRecordsAsync(SessionPointer, QString, int, QString = {},
                                                            CancellationToken token = {}) override
    {
        return Empty<LeaderboardRecordList>(token);
    }
    // The reply repeats the scores given, with no comparison to earlier ones: 50 sent after 80
    // comes back as 50.
    Task<LeaderboardRecord> WriteLeaderboardRecordAsync(SessionPointer session, QString leaderboardId, qint64 score,
                                                        qint64 subscore = 0, CancellationToken token = {}) override;

    // Stays empty after AddFriendsAsync, whose request is not kept.
    Task<FriendList> ListFriendsAsync(SessionPointer, int, std::optional<int> = {}, QString = {},
                                      CancellationToken token = {}) override
    {
        return Empty<FriendList>(token);
    }
    Task<> AddFriendsAsync(SessionPointer, Texts = {}, Texts = {}, CancellationToken token = {}) override
    {
        return Nothing(token);
    }
    // Removing and blocking succeed for anybody, friend or not.
    Task<> DeleteFriendsAsync(SessionPointer, Texts = {}, Texts = {}, CancellationToken token = {}) override
    {
        return Nothing(token);
    }
    Task<> BlockFriendsAsync(SessionPointer, Texts = {}, Texts = {}, CancellationToken token = {}) override
    {
        return Nothing(token);
    }
    // There is never a notification, so code that handles one is not exercised through this
    // client.
    Task<NotificationList> ListNotificationsAsync(SessionPointer, int, QString = {},
                                                  CancellationToken token = {}) override
    {
        return Empty<NotificationList>(token);
    }
    Task<> DeleteNotificationsAsync(SessionPointer, Texts, CancellationToken token = {}) override
    {
        return Nothing(token);
    }

    // Given just a name, the group returned has MaxCount 100, Open true and no description. It
    // exists only in that reply.
    Task<Group> CreateGroupAsync(SessionPointer session, QString name, QString description = {}, int maxCount = 100,
                                 bool open = true, CancellationToken token = {}) override;
    // Joining succeeds for any group id, even one that CreateGroupAsync never gave out, and has no
    // effect on the lists below.
    Task<> JoinGroupAsync(SessionPointer, QString, CancellationToken token = {}) override { return Nothing(token); }
    Task<> LeaveGroupAsync(SessionPointer, QString, CancellationToken token = {}) override { return Nothing(token); }
    Task<GroupList> ListGroupsAsync(SessionPointer, QString = {}, int = 20, QString = {},
                                    CancellationToken token = {}) override
    {
        return Empty<GroupList>(token);
    }
    // Also leaves out a group that the same user has just created or joined.
    Task<UserGroupList> ListUserGroupsAsync(SessionPointer, QString = {}, int = 20,
                                            CancellationToken token = {}) override
    {
        return Empty<UserGroupList>(token);
    }

    /// Confirms no purchase.
    Task<ValidatePurchaseResponse> ValidatePurchaseAppleAsync(SessionPointer, QString,
                                                              CancellationToken token = {}) override
    {
        return Empty<ValidatePurchaseResponse>(token);
    }
    // The answer is the same default response as for the other store, whatever is passed in.
    Task<ValidatePurchaseResponse> ValidatePurchaseGoogleAsync(SessionPointer, QString,
                                                               CancellationToken token = {}) override
    {
        return Empty<ValidatePurchaseResponse>(token);
    }
    // Finds no match under any filter.
    Task<Realtime::MatchList> ListMatchesAsync(SessionPointer, int, std::optional<bool> = {}, QString = {},
                                               CancellationToken token = {}) override
    {
        return Empty<Realtime::MatchList>(token);
    }

private:
    // T needs a default constructor. T() value-initialises, so in a plain struct a number without
    // an initialiser is 0 and not indeterminate.
    template <class T>
    static Task<T> Empty(CancellationToken token)
    {
        return AfterShortWait(std::move(token), [] { return T(); });
    }
    // The lambda returns no value, which makes the task a Task<>. What is left to the caller's
    // token is the wait itself, since there is no work to cancel.
    static Task<> Nothing(CancellationToken token)
    {
        return AfterShortWait(std::move(token), [] {});
    }
};
