/*
 * Carries plain values between the game and the server's JSON, with no behaviour of its own.
 * Records whose JSON keys match their members one to one list the pairs in `Fields()`; those
 * without it are filled by mappers or by the client itself. `UpdateAccountRequest` and
 * `WriteStorageObject` go the other way, from the game to the wire. Where a list call takes a
 * cursor, the one from the last page goes back in to fetch the next.
 */
#pragma once

#include "engine/json/Json.h"

#include <QByteArray>
#include <QString>

#include <vector>

// What goes in and out of `IGameServerClient`. A text that the server doesn't give is null.

struct GameServerUser
{
    QString Id;
    QString Username;
    QString DisplayName;
    QString AvatarUrl;
    QString LangTag;
    QString Location;
    // Ties each JSON key to its member by pointer, so the order of the list is free and a member
    // may be renamed without touching the wire. The key strings are the server's names: change one
    // and its value is no longer found.
    static constexpr auto Fields()
    {
        using U = GameServerUser;
        return FieldList(Field("id", &U::Id), Field("username", &U::Username), Field("displayName", &U::DisplayName),
                         Field("avatarUrl", &U::AvatarUrl), Field("langTag", &U::LangTag),
                         Field("location", &U::Location));
    }
};

struct AccountData
{
    QString UserId;
    QString Username;
    QString DisplayName;
    QString AvatarUrl;
    QString LangTag;
    QString Location;
    QString Timezone;
    QString Email;
};

// All six texts go out with every update, as null where they were left null.
struct UpdateAccountRequest
{
    QString Username;
    QString DisplayName;
    QString AvatarUrl;
    QString LangTag;
    QString Location;
    QString Timezone;
};

struct RpcResponse
{
    QString Id;
    QByteArray Payload; // a JSON text
};

// For a delete, `UserId` isn't sent, so setting it there changes nothing.
struct StorageObjectId
{
    QString Collection;
    QString Key;
    QString UserId;
};
struct StorageObject
{
    QString Collection;
    QString Key;
    QString UserId;
    QString Value;
    QString Version;
    int PermissionRead = 0;
    int PermissionWrite = 0;
    static constexpr auto Fields()
    {
        using O = StorageObject;
        return FieldList(Field("collection", &O::Collection), Field("key", &O::Key), Field("userId", &O::UserId),
                         Field("value", &O::Value), Field("version", &O::Version),
                         Field("permissionRead", &O::PermissionRead), Field("permissionWrite", &O::PermissionWrite));
    }
};
struct StorageObjectList
{
    std::vector<StorageObject> Objects;
    QString Cursor; // where the next page begins
};
struct WriteStorageObject
{
    QString Collection;
    QString Key;
    QString Value;
    QString Version;
    // What is written starts with 1 for both permissions, whereas a `StorageObject` starts with 0
    // until the server's numbers are filled in.
    int PermissionRead = 1;
    int PermissionWrite = 1;
};

// Has no `Fields()`: the scores and the rank come as decimal texts, which `LeaderboardMapper`
// converts. "250" gives 250 and a text that is no number gives 0, so a 0 is no proof that the
// server sent a zero.
struct LeaderboardRecord
{
    QString LeaderboardId;
    QString OwnerId;
    QString Username;
    qint64 Score = 0;
    qint64 Subscore = 0;
    int NumScore = 0;
    QString Metadata;
    qint64 Rank = 0;
};
struct LeaderboardRecordList
{
    std::vector<LeaderboardRecord> Records;
    std::vector<LeaderboardRecord> OwnerRecords;
    QString NextCursor;
    QString PrevCursor;
};

struct Friend
{
    GameServerUser User;
    int State = 0; // the server's number for the friendship
};
struct FriendList
{
    std::vector<Friend> Friends;
    QString Cursor;
};

struct GameServerNotification
{
    QString Id;
    QString Subject;
    QString Content;
    int Code = 0;
    QString SenderId;
    bool Persistent = false;
    static constexpr auto Fields()
    {
        using N = GameServerNotification;
        return FieldList(Field("id", &N::Id), Field("subject", &N::Subject), Field("content", &N::Content),
                         Field("code", &N::Code), Field("senderId", &N::SenderId), Field("persistent", &N::Persistent));
    }
};
struct NotificationList
{
    std::vector<GameServerNotification> Notifications;
    QString Cursor;
};

struct Group
{
    QString Id;
    QString Name;
    QString Description;
    QString CreatorId;
    int EdgeCount = 0;
    int MaxCount = 0;
    bool Open = false;
    static constexpr auto Fields()
    {
        return FieldList(Field("id", &Group::Id), Field("name", &Group::Name),
                         Field("description", &Group::Description), Field("creatorId", &Group::CreatorId),
                         Field("edgeCount", &Group::EdgeCount), Field("maxCount", &Group::MaxCount),
                         Field("open", &Group::Open));
    }
};
struct GroupList
{
    std::vector<Group> Groups;
    QString Cursor;
};
// The member has the same name as its type, so the type is written `::Group`; without the colons
// the name would mean two things within the struct.
struct UserGroup
{
    ::Group Group;
    int State = 0; // the server's number for the membership
};
struct UserGroupList
{
    std::vector<UserGroup> UserGroups;
    QString Cursor;
};

struct ValidatedPurchase
{
    QString ProductId;
    QString TransactionId;
    bool SeenBefore = false;
    static constexpr auto Fields()
    {
        using P = ValidatedPurchase;
        return FieldList(Field("productId", &P::ProductId), Field("transactionId", &P::TransactionId),
                         Field("seenBefore", &P::SeenBefore));
    }
};
struct ValidatePurchaseResponse
{
    std::vector<ValidatedPurchase> ValidatedPurchases;
};
