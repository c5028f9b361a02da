/*
 * Defines collection data, the interface that reads it, and a service that turns those reads into
 * callbacks. The interface's tasks hold plain models rather than Results, so failures travel as
 * exceptions, which the service's Bind methods log instead of passing on. The service borrows its
 * API and logger, and both must outlive it; its own CancellationSource covers reads still running
 * when it is destroyed.
 */
#pragma once

#include "engine/log/IRestLogger.h"
#include "engine/tasks/Task.h"
#include "services/cards/PaginatedResult.h"

#include <functional>

/// A set of catalogue cards, such as the best of a season.
struct CollectionModel
{
    int Id = 0;
    // A lookup key, and in the dummy also a folder in the banner's path.
    QString Slug;
    QString DisplayName;
    QString BannerUrl;
    bool IsActive = false;
    QString StartDate; // "2025-01-01"
    QString ExpireDate;
    int PublishedPlayerCount = 0;
    QString Description;
    std::vector<int> DefaultUniqueAttributeIds;

    // Pairs each JSON name with its member; a new member needs a pair here to be among them.
    static constexpr auto Fields()
    {
        using C = CollectionModel;
        return FieldList(Field("id", &C::Id), Field("slug", &C::Slug), Field("displayName", &C::DisplayName),
                         Field("bannerUrl", &C::BannerUrl), Field("isActive", &C::IsActive),
                         Field("startDate", &C::StartDate), Field("expireDate", &C::ExpireDate),
                         Field("publishedPlayerCount", &C::PublishedPlayerCount), Field("description", &C::Description),
                         Field("defaultUniqueAttributeIds", &C::DefaultUniqueAttributeIds));
    }
};
struct CollectionRosterModel
{
    int CollectionId = 0;
    std::vector<int> PlayerCollectionDataIds; // ids of catalogue cards

    static constexpr auto Fields()
    {
        using R = CollectionRosterModel;
        return FieldList(Field("collectionId", &R::CollectionId),
                         Field("playerCollectionDataIds", &R::PlayerCollectionDataIds));
    }
};

/// Throws for what it doesn't hold.
class ICollectionApi
{
public:
    virtual ~ICollectionApi() = default;
    // The dummy counts pages from 1 and throws for a lower page or a negative size; a page past
    // the end is empty.
    virtual Task<PaginatedResult<CollectionModel>> ListCollections(int page, int pageSize, CancellationToken token) = 0;
    virtual Task<CollectionModel> GetCollectionById(int id, CancellationToken token) = 0;
    virtual Task<CollectionModel> GetCollectionBySlug(QString slug, CancellationToken token) = 0;
    virtual Task<CollectionRosterModel> GetCollectionRoster(int collectionId, CancellationToken token) = 0;
};

/// The catalogue that the game is built with; no server has one.
class CollectionApiDummy : public ICollectionApi
{
public:
    /// Pictures lie below this address.
    explicit CollectionApiDummy(QString contentUrl) : contentUrl(std::move(contentUrl)) {}
    Task<PaginatedResult<CollectionModel>> ListCollections(int page, int pageSize, CancellationToken token) override;
    Task<CollectionModel> GetCollectionById(int id, CancellationToken token) override;
    Task<CollectionModel> GetCollectionBySlug(QString slug, CancellationToken token) override;
    Task<CollectionRosterModel> GetCollectionRoster(int collectionId, CancellationToken token) override;

private:
    // Joined to "/collections/" as it stands, so it should come without a trailing slash.
    QString contentUrl;
};

// Callbacks get a reference to a result that lives only during the call, so they must copy what
// they want to keep. After a failure or a cancellation they aren't called, and a caller that waits
// for an answer gets no sign of it.
class CollectionService
{
public:
    using OnCollections = std::function<void(const PaginatedResult<CollectionModel>&)>;
    using OnCollection = std::function<void(const CollectionModel&)>;
    using OnRoster = std::function<void(const CollectionRosterModel&)>;

    CollectionService(ICollectionApi& api, IRestLogger& logger) : api(api), logger(logger) {}
    // Reads in flight hold a token of `life`. Once it has fired, Deliver neither calls back nor
    // touches the logger, which may be destroyed after this service.
    ~CollectionService() { life.Cancel(); }
    void BindCollections(OnCollections onReady, int page, int pageSize, CancellationToken token);
    void BindCollectionById(int id, OnCollection onReady, CancellationToken token);
    void BindCollectionBySlug(QString slug, OnCollection onReady, CancellationToken token);
    void BindCollectionRoster(int collectionId, OnRoster onReady, CancellationToken token);

private:
    ICollectionApi& api;
    IRestLogger& logger;
    CancellationSource life;
};
