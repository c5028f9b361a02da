/*
 * Sends the game's requests through the transport and turns the answers into records. A public
 * method builds the JSON, and `Ask` or `Tell` adds the session's token and the name of the
 * operation; `Read` then runs a mapper over the reply, while `Finish` drops it. Sign-ins and rpc
 * calls have transport methods of their own. All these tasks pass through `Wrap`, the one place
 * where failures are logged and translated, so a new call that went around it would let the
 * transport's raw exceptions out.
 */
#include "server/client/GameServerClientImpl.h"

#include "server/client/ClientMappers.h"
#include "server/errors/GameServerExceptions.h"
#include "server/realtime/RealtimeMappers.h"

namespace {
// Runs the mapper inside the task, so a reply that it can't read throws where `Wrap` catches it
// and ends as a network error. Both parameters are taken by value because they have to live in the
// coroutine's frame until the call is done.
template <class Map>
auto Read(Task<Json> call, Map map) -> Task<std::invoke_result_t<Map, const Json&>>
{
    const Json reply = co_await call;
    co_return map(reply);
}

// `AskAsync` has parsed the body before it is dropped here, so a reply that is neither blank nor
// JSON still fails the call; a blank one is fine.
Task<> Finish(Task<Json> call)
{
    co_await call; // What the server acknowledges is no news.
}

template <class T, class Map>
Json All(const std::vector<T>& items, Map map)
{
    // Begun as an array because a plain `Json` is null: with no items, null would go out in place
    // of [].
    Json list = Json::array();
    for (const T& item : items)
        list.push_back(map(item));
    return list;
}

// Both keys go out even if the caller names people in just one way; the other list is then sent
// empty.
Json People(const IGameServerClient::Texts& ids, const IGameServerClient::Texts& usernames)
{
    return {{"ids", ids}, {"usernames", usernames}};
}

/// Where the server wants a text, none is the empty one.
QString OrEmpty(const QString& text)
{
    return text.isNull() ? QStringLiteral("") : text;
}
}

// Lets a result through untouched and sorts the failures. The handlers stand from the special to
// the general, since the one for `std::exception` would otherwise take any type derived from it.
// The client may be destroyed while the call is under way, so after the wait no member is touched
// until `alive` has been asked.
template <class T>
Task<T> GameServerClientImpl::Wrap(Task<T> call)
{
    // Taken before the wait and kept in the frame: afterwards `this` may be gone, and `life` with
    // it, but this token can still be asked.
    const CancellationToken alive = life.Token();
    std::exception_ptr failure;
    try
    {
        co_return co_await call;
    }
    catch (const Cancelled&)
    {
        // A cancellation is no error, so it is neither logged nor mapped.
        throw;
    }
    catch (const ApiResponseException& reply)
    {
        // Has to come before the logger: once the client is gone `logger` can't be reached, and
        // the failure ends as a cancellation instead.
        alive.ThrowIfCancelled();
        logger.Error(std::current_exception(), QStringLiteral("GameServer API error %1").arg(reply.StatusCode));
        ExceptionMapper::Throw(reply);
    }
    catch (const std::exception& e)
    {
        alive.ThrowIfCancelled();
        logger.Error(std::current_exception(), QStringLiteral("GameServer network error"));
        // The caught exception goes along with its text, so the cause isn't lost. Replies that
        // can't be mapped end here as well, such as a page without its list.
        throw ExceptionMapper::MapNetwork(QString::fromUtf8(e.what()), std::current_exception());
    }
}

// Not a coroutine: the session's token is copied before the task is returned, so the reference
// needn't outlive this call, but the session must not be null. The return type is deduced from the
// mapper, `Task<Group>` for `ToGroup`, so this body must stand above the first method that uses
// it.
template <class Map>
auto GameServerClientImpl::Ask(const SessionPointer& session, const char* operation, Json request, Map map,
                               CancellationToken token)
{
    return Wrap(Read(transport.AskAsync(session->AuthToken, operation, std::move(request), std::move(token)), map));
}

Task<> GameServerClientImpl::Tell(const SessionPointer& session, const char* operation, Json request,
                                  CancellationToken token)
{
    return Wrap(Finish(transport.AskAsync(session->AuthToken, operation, std::move(request), std::move(token))));
}

SessionPointer GameServerClientImpl::SessionFromToken(const QString& authToken, const QString& refreshToken)
{
    return GameServerTransport::RestoreSession(authToken, refreshToken);
}

Task<SessionPointer> GameServerClientImpl::AuthenticateDeviceAsync(QString deviceId, bool create, QString username,
                                                                   CancellationToken token)
{
    return Wrap(transport.AuthenticateDeviceAsync(std::move(deviceId), create, std::move(username), std::move(token)));
}

Task<SessionPointer> GameServerClientImpl::AuthenticateCustomAsync(QString id, bool create, QString username,
                                                                   std::map<QString, QString> vars,
                                                                   CancellationToken token)
{
    return Wrap(transport.AuthenticateCustomAsync(std::move(id), create, std::move(username), std::move(vars),
                                                  std::move(token)));
}

// Sends the refresh token and not the auth token. The answer is a new session object; whoever
// holds the old one must swap it, as its tokens stay as they were.
Task<SessionPointer> GameServerClientImpl::RefreshSessionAsync(SessionPointer session, CancellationToken token)
{
    return Wrap(transport.RefreshSessionAsync(session->RefreshToken, std::move(token)));
}

// The payload goes out and comes back as bytes that aren't parsed here. `rpcId` is copied into the
// call, not moved, because the response needs it afterwards: its `Id` is the one asked for, not
// one read from the reply.
Task<RpcResponse> GameServerClientImpl::RpcAsync(SessionPointer session, QString rpcId, QByteArray payload,
                                                 CancellationToken token, QByteArray requestId)
{
    const QByteArray reply = co_await Wrap(
        transport.RpcAsync(session->AuthToken, rpcId, std::move(payload), std::move(token), std::move(requestId)));
    // After the wait only the frame's own values are used, so this line doesn't need the client to
    // be alive still.
    co_return RpcResponse{rpcId, reply};
}

// The kind becomes the end of the path, here `/session/email`. The username is always null, as
// this method has no parameter for one.
Task<SessionPointer> GameServerClientImpl::AuthenticateEmailAsync(QString email, QString password, bool create,
                                                                  CancellationToken token)
{
    return Wrap(transport.AuthenticateAsync(
        "email", {{"email", email}, {"password", password}, {"username", nullptr}, {"create", create}}, token));
}

Task<SessionPointer> GameServerClientImpl::AuthenticateAppleAsync(QString appleToken, bool create,
                                                                  CancellationToken token)
{
    return Wrap(transport.AuthenticateAsync("apple", {{"token", appleToken}, {"username", nullptr}, {"create", create}},
                                            token));
}

Task<SessionPointer> GameServerClientImpl::AuthenticateGoogleAsync(QString googleToken, bool create,
                                                                   CancellationToken token)
{
    return Wrap(transport.AuthenticateAsync(
        "google", {{"token", googleToken}, {"username", nullptr}, {"create", create}}, token));
}

// The bare key `id` is used for devices and custom ids alike; only the operation's name tells the
// server which kind is meant.
Task<> GameServerClientImpl::LinkDeviceAsync(SessionPointer session, QString deviceId, CancellationToken token)
{
    return Tell(session, "link_device", {{"id", deviceId}}, token);
}

Task<> GameServerClientImpl::UnlinkDeviceAsync(SessionPointer session, QString deviceId, CancellationToken token)
{
    return Tell(session, "unlink_device", {{"id", deviceId}}, token);
}

Task<> GameServerClientImpl::LinkCustomAsync(SessionPointer session, QString id, CancellationToken token)
{
    return Tell(session, "link_custom", {{"id", id}}, token);
}

Task<> GameServerClientImpl::UnlinkCustomAsync(SessionPointer session, QString id, CancellationToken token)
{
    return Tell(session, "unlink_custom", {{"id", id}}, token);
}

// There is nothing to ask with, yet the request must be {}: a default-made `Json` would go out as
// null.
Task<AccountData> GameServerClientImpl::GetAccountAsync(SessionPointer session, CancellationToken token)
{
    return Ask(session, "get_account", Json::object(), AccountMapper::ToAccountData, token);
}

Task<> GameServerClientImpl::UpdateAccountAsync(SessionPointer session, UpdateAccountRequest request,
                                                CancellationToken token)
{
    return Tell(session, "update_account",
                {{"username", TextOrNull(request.Username)},
                 {"displayName", TextOrNull(request.DisplayName)},
                 {"avatarUrl", TextOrNull(request.AvatarUrl)},
                 {"langTag", TextOrNull(request.LangTag)},
                 {"location", TextOrNull(request.Location)},
                 {"timezone", TextOrNull(request.Timezone)}},
                token);
}

// Nothing here checks that everybody was found or ties a user to the id or name that asked for it;
// the caller has to match them by the fields.
Task<std::vector<GameServerUser>> GameServerClientImpl::GetUsersAsync(SessionPointer session, Texts ids,
                                                                      Texts usernames, CancellationToken token)
{
    return Ask(session, "get_users", People(ids, usernames), AccountMapper::ToGameServerUsers, token);
}

Task<std::vector<StorageObject>> GameServerClientImpl::ReadStorageObjectsAsync(SessionPointer session,
                                                                               std::vector<StorageObjectId> ids,
                                                                               CancellationToken token)
{
    return Ask(session, "read_storage", {{"ids", All(ids, StorageMapper::ToReadId)}}, StorageMapper::ToStorageObjects,
               token);
}

// All the objects go in one request, and the reply is dropped, so the caller learns of success or
// failure for the request as a whole.
Task<> GameServerClientImpl::WriteStorageObjectsAsync(SessionPointer session, std::vector<WriteStorageObject> objects,
                                                      CancellationToken token)
{
    return Tell(session, "write_storage", {{"objects", All(objects, StorageMapper::ToWriteObject)}}, token);
}

Task<> GameServerClientImpl::DeleteStorageObjectsAsync(SessionPointer session, std::vector<StorageObjectId> ids,
                                                       CancellationToken token)
{
    return Tell(session, "delete_storage", {{"ids", All(ids, StorageMapper::ToDeleteId)}}, token);
}

// Pass a null cursor to begin, then the `Cursor` of the last list to go on.
Task<StorageObjectList> GameServerClientImpl::ListStorageObjectsAsync(SessionPointer session, QString collection,
                                                                      int limit, QString cursor,
                                                                      CancellationToken token)
{
    return Ask(session, "list_storage", {{"collection", collection}, {"limit", limit}, {"cursor", TextOrNull(cursor)}},
               StorageMapper::ToStorageObjectList, token);
}

Task<LeaderboardRecordList> GameServerClientImpl::ListLeaderboardRecordsAsync(SessionPointer session,
                                                                              QString leaderboardId, int limit,
                                                                              QString cursor, CancellationToken token)
{
    return Ask(session, "list_leaderboard",
               {{"leaderboardId", leaderboardId}, {"limit", limit}, {"cursor", TextOrNull(cursor)}},
               LeaderboardMapper::ToRecordList, token);
}

// The scores go out as JSON numbers but come back as decimal texts, which `ToRecord` turns into
// numbers again.
Task<LeaderboardRecord> GameServerClientImpl::WriteLeaderboardRecordAsync(SessionPointer session, QString leaderboardId,
                                                                          qint64 score, qint64 subscore,
                                                                          CancellationToken token)
{
    return Ask(session, "write_leaderboard",
               {{"leaderboardId", leaderboardId}, {"score", score}, {"subscore", subscore}},
               LeaderboardMapper::ToRecord, token);
}

Task<FriendList> GameServerClientImpl::ListFriendsAsync(SessionPointer session, int limit, std::optional<int> state,
                                                        QString cursor, CancellationToken token)
{
    return Ask(session, "list_friends", {{"state", Json(state)}, {"limit", limit}, {"cursor", TextOrNull(cursor)}},
               SocialMapper::ToFriendList, token);
}

// Adding, deleting and blocking send the same request and differ in the operation alone.
Task<> GameServerClientImpl::AddFriendsAsync(SessionPointer session, Texts ids, Texts usernames,
                                             CancellationToken token)
{
    return Tell(session, "add_friends", People(ids, usernames), token);
}

Task<> GameServerClientImpl::DeleteFriendsAsync(SessionPointer session, Texts ids, Texts usernames,
                                                CancellationToken token)
{
    return Tell(session, "delete_friends", People(ids, usernames), token);
}

Task<> GameServerClientImpl::BlockFriendsAsync(SessionPointer session, Texts ids, Texts usernames,
                                               CancellationToken token)
{
    return Tell(session, "block_friends", People(ids, usernames), token);
}

// The cursor's key is `cacheableCursor` here, not the plain `cursor` of the other lists.
Task<NotificationList> GameServerClientImpl::ListNotificationsAsync(SessionPointer session, int limit, QString cursor,
                                                                    CancellationToken token)
{
    return Ask(session, "list_notifications", {{"limit", limit}, {"cacheableCursor", TextOrNull(cursor)}},
               SocialMapper::ToNotificationList, token);
}

Task<> GameServerClientImpl::DeleteNotificationsAsync(SessionPointer session, Texts ids, CancellationToken token)
{
    return Tell(session, "delete_notifications", {{"ids", ids}}, token);
}

// A null description is sent as "", while the name goes out as given. The group returned is read
// from the reply, not built from the arguments.
Task<Group> GameServerClientImpl::CreateGroupAsync(SessionPointer session, QString name, QString description,
                                                   int maxCount, bool open, CancellationToken token)
{
    return Ask(session, "create_group",
               {{"name", name}, {"description", OrEmpty(description)}, {"open", open}, {"maxCount", maxCount}},
               SocialMapper::ToGroup, token);
}

Task<> GameServerClientImpl::JoinGroupAsync(SessionPointer session, QString groupId, CancellationToken token)
{
    return Tell(session, "join_group", {{"groupId", groupId}}, token);
}

Task<> GameServerClientImpl::LeaveGroupAsync(SessionPointer session, QString groupId, CancellationToken token)
{
    return Tell(session, "leave_group", {{"groupId", groupId}}, token);
}

// A null `name` is sent as "" but a null `cursor` stays null, so the two helpers can't be swapped.
Task<GroupList> GameServerClientImpl::ListGroupsAsync(SessionPointer session, QString name, int limit, QString cursor,
                                                      CancellationToken token)
{
    return Ask(session, "list_groups", {{"name", OrEmpty(name)}, {"limit", limit}, {"cursor", TextOrNull(cursor)}},
               SocialMapper::ToGroupList, token);
}

// A null `userId` goes out as null; the session's own user isn't put in its place.
Task<UserGroupList> GameServerClientImpl::ListUserGroupsAsync(SessionPointer session, QString userId, int limit,
                                                              CancellationToken token)
{
    return Ask(session, "list_user_groups", {{"userId", TextOrNull(userId)}, {"limit", limit}},
               SocialMapper::ToUserGroupList, token);
}

// `persist` is fixed to true and the caller has no say in it. Success means that the reply was
// read, not that it lists a purchase: `ValidatedPurchases` may be empty.
Task<ValidatePurchaseResponse> GameServerClientImpl::ValidatePurchaseAppleAsync(SessionPointer session, QString receipt,
                                                                                CancellationToken token)
{
    return Ask(session, "validate_apple", {{"receipt", receipt}, {"persist", true}},
               SocialMapper::ToValidatePurchaseResponse, token);
}

// The purchase token goes under the key `receipt`, the same one that the Apple call uses.
Task<ValidatePurchaseResponse> GameServerClientImpl::ValidatePurchaseGoogleAsync(SessionPointer session,
                                                                                 QString purchaseToken,
                                                                                 CancellationToken token)
{
    return Ask(session, "validate_google", {{"receipt", purchaseToken}, {"persist", true}},
               SocialMapper::ToValidatePurchaseResponse, token);
}

// An unset `authoritative` is sent as false, so the server can't tell it from an explicit false.
// Both sizes are fixed at 0 and the query is empty; the caller can set only the limit, that flag
// and the label.
Task<Realtime::MatchList> GameServerClientImpl::ListMatchesAsync(SessionPointer session, int limit,
                                                                 std::optional<bool> authoritative, QString label,
                                                                 CancellationToken token)
{
    return Ask(session, "list_matches",
               {{"minSize", 0},
                {"maxSize", 0},
                {"limit", limit},
                {"authoritative", authoritative.value_or(false)},
                {"label", OrEmpty(label)},
                {"query", ""}},
               MatchMapper::ToMatchList, token);
}
