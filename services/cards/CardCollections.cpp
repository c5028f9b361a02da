/*
 * Serves card collections from a fixed catalogue and hands them to callbacks. A Bind method starts
 * the matching API call and passes its task to Deliver, which awaits it and calls back, or logs
 * what was thrown. The dummy API waits on the frame loop, then looks the entry up and returns a
 * copy of its data. An unknown id or slug and an impossible page become exceptions in the task.
 */
#include "services/cards/CardCollections.h"

#include "engine/frames/FrameLoop.h"
#include "services/cards/Delivery.h"

#include <algorithm>
#include <stdexcept>

namespace {
constexpr double answerSeconds = 0.2;

struct Entry
{
    // BannerUrl is left empty in the catalogue and filled in by WithBanner. PublishedPlayerCount
    // is a figure of its own: the first entry says 110 and lists nine roster ids.
    CollectionModel collection;
    std::vector<int> roster;
};

const std::vector<Entry>& Catalogue()
{
    // Built on the first call and kept until the program ends, so references into it stay valid
    // across calls.
    static const std::vector<Entry> catalogue{
        {{1,
          "hero-2025",
          "Hero 2025",
          {},
          true,
          "2025-01-01",
          "2025-12-31",
          110,
          "The ultimate Hero collection featuring legends of the game.",
          {1, 2, 3}},
         {1, 2, 3, 4, 5, 6, 7, 8, 9}},
        {{2,
          "tots-2025",
          "Team of the Season",
          {},
          true,
          "2025-05-01",
          "2025-07-31",
          55,
          "The best performers of the 2025 season.",
          {4, 5}},
         {10, 11, 12}},
        {{3,
          "gold-rare-2024",
          "Gold Rare 2024",
          {},
          false,
          "2024-01-01",
          "2024-12-31",
          200,
          "The 2024 Gold Rare collection.",
          {1}},
         {}},
        {{4, "bronze-rare-2025", "Bronze Rare 2025", {}, false, "2025-09-01", "2025-12-31", 0, "Coming soon.", {}}, {}},
    };
    return catalogue;
}

// Works on a copy, so the shared entry keeps its empty BannerUrl. The slug hero-2025 gives
// contentUrl + "/collections/hero-2025/banner.png".
CollectionModel WithBanner(const Entry& entry, const QString& contentUrl)
{
    CollectionModel collection = entry.collection;
    collection.BannerUrl = contentUrl + "/collections/" + collection.Slug + "/banner.png";
    return collection;
}

// The first match wins. `wanted` serves only the message of the exception, so FindById(9) reports
// "Collection not found: id=9".
template <class Matches>
const Entry& Find(Matches matches, const QString& wanted)
{
    const auto found = std::ranges::find_if(Catalogue(), matches);
    if (found == Catalogue().end())
        throw std::out_of_range(("Collection not found: " + wanted).toStdString());
    return *found;
}

const Entry& FindById(int id)
{
    return Find([id](const Entry& entry) { return entry.collection.Id == id; }, "id=" + QString::number(id));
}
}

Task<PaginatedResult<CollectionModel>> CollectionApiDummy::ListCollections(int page, int pageSize,
                                                                           CancellationToken token)
{
    // Copied before the wait: after co_await only the coroutine's own data is used, so the API
    // object may be gone by then.
    const QString content = contentUrl;
    co_await FrameLoop::Current().Delay(answerSeconds, token);
    if (page < 1 || pageSize < 0)
        throw std::out_of_range("there is no such page of collections");
    const qint64 total = qint64(Catalogue().size());
    // 64-bit arithmetic keeps the product from overflowing. With four entries and pageSize 3, page
    // 2 runs from 3 to 4 and holds one item; page 3 starts at min(6, 4) = 4 and is empty, with the
    // total still 4.
    const qint64 first = std::min(qint64(pageSize) * (page - 1), total);
    const qint64 last = std::min(first + pageSize, total);
    PaginatedResult<CollectionModel> result{{}, int(total), page, pageSize};
    for (qint64 i = first; i < last; ++i)
        result.Items.push_back(WithBanner(Catalogue()[std::size_t(i)], content));
    co_return result;
}

Task<CollectionModel> CollectionApiDummy::GetCollectionById(int id, CancellationToken token)
{
    const QString content = contentUrl;
    co_await FrameLoop::Current().Delay(answerSeconds, token);
    co_return WithBanner(FindById(id), content);
}

Task<CollectionModel> CollectionApiDummy::GetCollectionBySlug(QString slug, CancellationToken token)
{
    const QString content = contentUrl;
    co_await FrameLoop::Current().Delay(answerSeconds, token);
    const Entry& entry = Find([&](const Entry& entry) { return entry.collection.Slug == slug; }, "slug=" + slug);
    co_return WithBanner(entry, content);
}

Task<CollectionRosterModel> CollectionApiDummy::GetCollectionRoster(int collectionId, CancellationToken token)
{
    co_await FrameLoop::Current().Delay(answerSeconds, token);
    // A collection without cards, such as id 3, gives an empty roster; an id that isn't in the
    // catalogue throws.
    co_return CollectionRosterModel{collectionId, FindById(collectionId).roster};
}

// An empty callback means no request at all. The token goes to both the API and Deliver, so it is
// copied: the order of evaluating arguments is unspecified, and a move into one could leave the
// other with an emptied token. life.Token() lets the destructor silence the callback and the log.
void CollectionService::BindCollections(OnCollections onReady, int page, int pageSize, CancellationToken token)
{
    if (onReady)
        Forget(Deliver(api.ListCollections(page, pageSize, token), std::move(onReady), token, life.Token(), logger,
                       QStringLiteral("Failed to fetch collections")));
}

void CollectionService::BindCollectionById(int id, OnCollection onReady, CancellationToken token)
{
    if (onReady)
        Forget(Deliver(api.GetCollectionById(id, token), std::move(onReady), token, life.Token(), logger,
                       QStringLiteral("Failed to fetch collection")));
}

void CollectionService::BindCollectionBySlug(QString slug, OnCollection onReady, CancellationToken token)
{
    if (onReady)
        Forget(Deliver(api.GetCollectionBySlug(std::move(slug), token), std::move(onReady), token, life.Token(), logger,
                       QStringLiteral("Failed to fetch collection")));
}

void CollectionService::BindCollectionRoster(int collectionId, OnRoster onReady, CancellationToken token)
{
    if (onReady)
        Forget(Deliver(api.GetCollectionRoster(collectionId, token), std::move(onReady), token, life.Token(), logger,
                       QStringLiteral("Failed to fetch collection roster")));
}
