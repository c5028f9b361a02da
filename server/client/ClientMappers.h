#pragma once

#include "server/client/ClientRecords.h"

// From the server's JSON to the game's records and back. They add nothing and mend nothing: a list or a nested record
// that is missing fails the call, except for the user of an account.

class AccountMapper
{
public:
    static AccountData ToAccountData(const Json& account);
    static GameServerUser ToGameServerUser(const Json& user);
    static std::vector<GameServerUser> ToGameServerUsers(const Json& page);
};

class SocialMapper
{
public:
    static Friend ToFriend(const Json& one);
    static FriendList ToFriendList(const Json& page);
    static GameServerNotification ToNotification(const Json& notification);
    static NotificationList ToNotificationList(const Json& page);
    static Group ToGroup(const Json& group);
    static GroupList ToGroupList(const Json& page);
    static UserGroup ToUserGroup(const Json& membership);
    static UserGroupList ToUserGroupList(const Json& page);
    static ValidatePurchaseResponse ToValidatePurchaseResponse(const Json& reply);
};

class StorageMapper
{
public:
    static StorageObject ToStorageObject(const Json& object);
    static std::vector<StorageObject> ToStorageObjects(const Json& page);
    static StorageObjectList ToStorageObjectList(const Json& page);
    static Json ToReadId(const StorageObjectId& id);
    static Json ToWriteObject(const WriteStorageObject& object);
    /// Nobody deletes what belongs to others, so the owner isn't told.
    static Json ToDeleteId(const StorageObjectId& id);
};

class LeaderboardMapper
{
public:
    /// Scores and ranks come as decimal texts; what is no number is 0.
    static LeaderboardRecord ToRecord(const Json& record);
    static LeaderboardRecordList ToRecordList(const Json& page);
};

/// Null stays null on the wire.
Json TextOrNull(const QString& text);
