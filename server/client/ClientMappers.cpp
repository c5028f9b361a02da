/*
 * Turns the server's JSON into the client's types, and storage requests back into JSON. Pages are
 * read with ListOf, which is given the mapper for one element, and most carry a cursor beside
 * their list. Larger types build on smaller ones, so a friend or an account goes through the same
 * user mapping. The mappers hold no state and can be called in any order.
 */
#include "server/client/ClientMappers.h"

#include "server/client/JsonMembers.h"

// Keeps null apart from empty: QString() becomes JSON null, "" stays an empty text.
Json TextOrNull(const QString& text)
{
    return text.isNull() ? Json() : Json(text);
}

AccountData AccountMapper::ToAccountData(const Json& account)
{
    AccountData data;
    data.Email = Text(account, "email");
    const auto found = account.find("user");
    // An account without a user still gives its email; the other members keep their defaults.
    if (found == account.end() || found->is_null())
        return data;
    const GameServerUser user = ToGameServerUser(*found);
    data.UserId = user.Id;
    data.Username = user.Username;
    data.DisplayName = user.DisplayName;
    data.AvatarUrl = user.AvatarUrl;
    data.LangTag = user.LangTag;
    data.Location = user.Location;
    // Read from the raw user, beside the members copied from the mapped one.
    data.Timezone = Text(*found, "timezone");
    return data;
}

GameServerUser AccountMapper::ToGameServerUser(const Json& user)
{
    return user.get<GameServerUser>();
}

std::vector<GameServerUser> AccountMapper::ToGameServerUsers(const Json& page)
{
    return ListOf(page, "users", ToGameServerUser);
}

// The user is required, since at() throws when it is absent. The state belongs to the friendship
// and so sits beside the user, not in it.
Friend SocialMapper::ToFriend(const Json& one)
{
    return {AccountMapper::ToGameServerUser(one.at("user")), Member<int>(one, "state")};
}

FriendList SocialMapper::ToFriendList(const Json& page)
{
    return {ListOf(page, "friends", ToFriend), Text(page, "cursor")};
}

GameServerNotification SocialMapper::ToNotification(const Json& notification)
{
    return notification.get<GameServerNotification>();
}

// The cursor has another name here than in the other lists.
NotificationList SocialMapper::ToNotificationList(const Json& page)
{
    return {ListOf(page, "notifications", ToNotification), Text(page, "cacheableCursor")};
}

Group SocialMapper::ToGroup(const Json& group)
{
    return group.get<Group>();
}

GroupList SocialMapper::ToGroupList(const Json& page)
{
    return {ListOf(page, "groups", ToGroup), Text(page, "cursor")};
}

// Like a friend: the group is required, and the state is that of the membership.
UserGroup SocialMapper::ToUserGroup(const Json& membership)
{
    return {ToGroup(membership.at("group")), Member<int>(membership, "state")};
}

UserGroupList SocialMapper::ToUserGroupList(const Json& page)
{
    return {ListOf(page, "userGroups", ToUserGroup), Text(page, "cursor")};
}

ValidatePurchaseResponse SocialMapper::ToValidatePurchaseResponse(const Json& reply)
{
    return {ListOf(reply, "validatedPurchases", [](const Json& one) { return one.get<ValidatedPurchase>(); })};
}

StorageObject StorageMapper::ToStorageObject(const Json& object)
{
    return object.get<StorageObject>();
}

std::vector<StorageObject> StorageMapper::ToStorageObjects(const Json& page)
{
    return ListOf(page, "objects", ToStorageObject);
}

// The same objects as ToStorageObjects, with the cursor that the plain list drops.
StorageObjectList StorageMapper::ToStorageObjectList(const Json& page)
{
    return {ToStorageObjects(page), Text(page, "cursor")};
}

Json StorageMapper::ToReadId(const StorageObjectId& id)
{
    return {{"collection", TextOrNull(id.Collection)}, {"key", TextOrNull(id.Key)}, {"userId", TextOrNull(id.UserId)}};
}

// Texts that were not set go out as null, so an unset version differs from an empty one. The
// permissions are written as they are.
Json StorageMapper::ToWriteObject(const WriteStorageObject& object)
{
    return {{"collection", TextOrNull(object.Collection)}, {"key", TextOrNull(object.Key)},
            {"value", TextOrNull(object.Value)},           {"version", TextOrNull(object.Version)},
            {"permissionRead", object.PermissionRead},     {"permissionWrite", object.PermissionWrite}};
}

// Unlike a read id, this leaves the user out, so a UserId set by the caller has no effect on the
// request.
Json StorageMapper::ToDeleteId(const StorageObjectId& id)
{
    return {{"collection", TextOrNull(id.Collection)}, {"key", TextOrNull(id.Key)}};
}

LeaderboardRecord LeaderboardMapper::ToRecord(const Json& record)
{
    // These numbers are read as text and converted to 64 bits: "1500" gives 1500, while text that
    // is no number gives 0.
    const auto number = [&record](const char* name) { return Text(record, name).toLongLong(); };
    // Filled by position, so the order must follow the members of LeaderboardRecord.
    return {Text(record, "leaderboardId"),
            Text(record, "ownerId"),
            Text(record, "username"),
            number("score"),
            number("subscore"),
            Member<int>(record, "numScore"),
            Text(record, "metadata"),
            number("rank")};
}

// Two lists from one page, both read by ToRecord, with a cursor for each direction.
LeaderboardRecordList LeaderboardMapper::ToRecordList(const Json& page)
{
    return {ListOf(page, "records", ToRecord), ListOf(page, "ownerRecords", ToRecord), Text(page, "nextCursor"),
            Text(page, "prevCursor")};
}
