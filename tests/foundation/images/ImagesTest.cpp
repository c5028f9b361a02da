/*
 * Tests the path of a picture from a link through the download queue, the disk cache and the
 * memory cache to an image on screen. The downloader owns the ImageService, and the fixture works
 * with both on a temporary folder, with HTTP exchanges that a test answers itself or through a
 * rule. File jobs finish on other threads, so tests wait with RunUntil, while ages and rest
 * periods are moved on with frames.Advance. Most checks concern limits: sizes, slots, priorities,
 * and who may still touch an image after a cancel.
 */
#include "foundation/images/ImageLoadHandle.h"
#include "foundation/images/TextureDownloader.h"
#include "tests/support/FakeHttp.h"
#include "tests/support/LogCapture.h"
#include "tests/support/RealFrames.h"

#include <QBuffer>
#include <QDir>
#include <QTemporaryDir>

#include <gtest/gtest.h>

namespace {
const CancellationToken always;

QByteArray Png(int width = 4, int height = 4, QColor color = Qt::red)
{
    QImage image(width, height, QImage::Format_ARGB32_Premultiplied);
    image.fill(color);
    QBuffer buffer;
    buffer.open(QIODevice::WriteOnly);
    image.save(&buffer, "PNG");
    return buffer.data();
}

QString Link(const QString& name)
{
    return QStringLiteral("http://pictures.test/%1.png").arg(name);
}

class ImagesTest : public testing::Test
{
protected:
    /// File jobs run on real threads.
    template <class T>
    T Get(Task<T> task)
    {
        // Gives up after five seconds, so a task that hangs fails the test and does not block it.
        EXPECT_TRUE(RunUntil([&] { return task.IsDone(); }, 5));
        std::optional<T> result;
        // The task is passed as a parameter so that it lives in the coroutine's frame. It is
        // already done, so the result is filled within the call.
        Forget([](Task<T> task, std::optional<T>* result) -> Task<> { result->emplace(co_await task); }(task, &result));
        // After a timeout there is no result, and the caller gets a default value such as false or
        // a null image.
        return std::move(result).value_or(T());
    }
    void Finish(const Task<>& task)
    {
        EXPECT_TRUE(RunUntil([&] { return task.IsDone(); }, 5));
    }
    Task<bool> Fetch(const QString& name, DownloadPriority priority = DownloadPriority::Interactive,
                     CancellationToken token = {})
    {
        return downloader.EnsureCachedAsync(Link(name), "banners", priority, token);
    }
    bool WaitForRequests(std::size_t count)
    {
        return RunUntil([&] { return http.exchanges.size() >= count; }, 5);
    }
    /// The requests sent so far, by the names of their pictures.
    QString Sent() const
    {
        QString names;
        for (const auto& exchange : http.exchanges)
            names += exchange->Path().mid(1, 1);
        // The path "/1.png" gives "1", so this works for names of one character.
        return names;
    }
    QString File(const QString& path) const { return folder.filePath("imagecache/" + path); }

    QTemporaryDir folder;
    FrameLoop frames;
    LogCapture log;
    FakeHttp http;
    // Declared after the folder and the HTTP fake it uses, so it is destroyed before them.
    TextureDownloader downloader{http, folder.path()};
    ImageService& images = downloader.Images;
};

TEST_F(ImagesTest, FilesAreNamedByTheirWholeLink)
{
    // Colon, slash, question mark and bar become underscores, while &, = and % stay.
    Finish(images.SaveBytesToDeviceAsync(Png(), "http://a.b/c?d=1&e|%20f.png", "banners"));
    EXPECT_TRUE(QFile::exists(File("banners/http___a.b_c_d=1&e_%20f.png")));
    Finish(images.SaveBytesToDeviceAsync(Png(), "x", {}));
    EXPECT_TRUE(QFile::exists(File("_uncategorized/x")));
    // Empty bytes are refused with an error line and nothing is written.
    Finish(images.SaveBytesToDeviceAsync({}, "x", "banners"));
    EXPECT_EQ(log.lines, QStringList("error SaveBytesToDevice: Invalid image bytes or filename."));
    // The second link has * where the saved one has ?. Both turn into the same file name, so it
    // counts as present. The missing links keep their order and their duplicates.
    EXPECT_EQ(Get(images.GetMissingUrlsAsync("banners", {"b", "http://a.b/c*d=1&e|%20f.png", "a", "b"})),
              QStringList({"b", "a", "b"}));
    EXPECT_EQ(Get(images.GetMissingUrlsAsync("logos", {"b"})), QStringList("b"));
}

TEST_F(ImagesTest, ACategoryNeverLeavesTheCache)
{
    for (const char* category : {"..", "../..", ".", "/etc", "a/../../.."})
        EXPECT_EQ(QDir::cleanPath(images.ResolveFilePath("x", category)).count('/'), File("a/b").count('/'))
            << category;
}

TEST_F(ImagesTest, AFullMemoryLosesWhatWasNotSeenForLongest)
{
    // 96 MiB are six pictures of 2048 × 2048.
    const auto fill = [this](int number) {
        // Time passes before every insert, so that the pictures differ in when they were last
        // seen.
        frames.Advance(0.1);
        images.Insert(QStringLiteral("banners/%1").arg(number), QImage(2048, 2048, QImage::Format_ARGB32));
    };
    ImageElement shown, reused;
    for (int i = 0; i < 6; ++i)
        fill(i);
    EXPECT_EQ(images.MemoryBytes(), ImageService::MaxMemoryBytes);
    // A pin counts as long as its holder shows the pinned sprite, so the sprite has to be set on
    // the holder as well.
    const auto pin = [this](const QString& link, ImageElement& holder) {
        const SpriteCacheEntryPointer entry = images.TryPin(link, "banners", &holder);
        holder.SetImage(entry->Sprite);
    };
    pin("0", shown);
    pin("1", reused);
    // Taking the sprite off ends the pin on 1 without any call to the service.
    reused.SetImage({});
    // Six more pictures need the whole memory, but 0 is pinned, so one of the others has to go in
    // its place.
    for (int i = 6; i < 12; ++i)
        fill(i);
    EXPECT_TRUE(images.TryPin("0", "banners", &shown)) << "somebody looks at it";
    EXPECT_FALSE(images.TryPin("1", "banners", &reused)) << "its holder shows something else now";
    EXPECT_EQ(images.MemoryBytes(), ImageService::MaxMemoryBytes);
    images.Insert("banners/20", QImage(2048, 2048, QImage::Format_ARGB32));
    // 4096 × 4096 at 4 bytes is 64 MiB. No time passes after 20 was inserted, so 20 belongs to the
    // current frame and may not be evicted to make room.
    images.Insert("banners/21", QImage(4096, 4096, QImage::Format_ARGB32));
    EXPECT_TRUE(images.TryPin("20", "banners", &reused)) << "never what this very frame needs";
}

TEST_F(ImagesTest, AnEvictedCategoryIsGoneFromDiskAndMemory)
{
    for (const char* category : {"banners", "logos"})
    {
        // The same name in two categories makes two separate entries, so evicting one must not
        // touch the other.
        Finish(images.SaveBytesToDeviceAsync(Png(), "x", category));
        EXPECT_FALSE(Get(images.GetSprite("x", category, always)).isNull());
    }
    Finish(images.EvictCategoryAsync("banners"));
    EXPECT_TRUE(Get(images.GetSprite("x", "banners", always)).isNull());
    EXPECT_FALSE(Get(images.GetSprite("x", "logos", always)).isNull());
    Finish(images.SaveBytesToDeviceAsync(Png(), "x", "banners"));
    EXPECT_FALSE(Get(images.GetSprite("x", "banners", always)).isNull()) << "its folder comes back";
}

TEST_F(ImagesTest, AFullDiskLosesWhatWasNotReadForLongest)
{
    // Files without content, as large as the cache may be in all.
    const auto add = [this](const QString& name, qint64 size, int daysAgo) {
        QDir(folder.path()).mkpath("imagecache/banners");
        QFile file(File("banners/" + name));
        // ASSERT_TRUE leaves the lambda, not the test, and needs it to return void.
        ASSERT_TRUE(file.open(QIODevice::ReadWrite));
        ASSERT_TRUE(file.resize(size));
        // The sweep goes by access time, so a larger daysAgo makes a file an earlier candidate.
        file.setFileTime(QDateTime::fromSecsSinceEpoch(1'700'000'000 - daysAgo * 86400), QFileDevice::FileAccessTime);
    };
    const auto left = [this] { return QDir(File("banners")).entryList(QDir::Files).join(' '); };
    add("old", 1000, 3);
    add("older", 1000, 7);
    // 1000 + 1000 + (MaxCacheBytes - 2000) is exactly the cap, which is still allowed.
    add("new", ImageService::MaxCacheBytes - 2000, 1);
    Finish(images.SweepIfOverCapAsync());
    EXPECT_EQ(left(), "new old older");
    // One byte over the cap. Removing older, read 7 days ago, frees 1000 bytes, and the sweep
    // stops there.
    add("one", 1, 2);
    Finish(images.SweepIfOverCapAsync());
    EXPECT_EQ(left(), "new old one");
}

TEST_F(ImagesTest, OneFileIsReadOnceForAllWhoWait)
{
    Finish(images.SaveBytesToDeviceAsync(Png(), "x", "banners"));
    CancellationSource leaving;
    const Task<QImage> first = images.GetSprite("x", "banners", leaving.Token());
    const Task<QImage> second = images.GetSprite("x", "banners", always);
    // One reader leaves while the file is being read. It gets a null image, and the other still
    // gets the picture.
    leaving.Cancel();
    EXPECT_TRUE(Get(first).isNull());
    EXPECT_FALSE(Get(second).isNull());
    // One picture of 4 × 4 pixels at 4 bytes, 64 in all, so the two requests left a single entry.
    EXPECT_EQ(images.MemoryBytes(), 4 * 4 * 4);
}

TEST_F(ImagesTest, TwoPicturesAreDecodedInAFrame)
{
    TextureDecodeQueue queue;
    std::vector<Task<bool>> turns;
    for (int i = 0; i < 5; ++i)
        turns.push_back(queue.WaitForSlotAsync({}));
    // Two turns are granted within the calls themselves, then two more a frame: 2, 4, and the last
    // one makes 5.
    for (const std::size_t expected : {2, 4, 5})
    {
        EXPECT_EQ(std::ranges::count_if(turns, &Task<bool>::IsDone), expected);
        frames.Update(1.0 / 60);
    }
}

TEST_F(ImagesTest, OnlyRealPicturesAreKept)
{
    const std::pair<const char*, QByteArray> broken[] = {
        {"words", "<html>not found</html>"},
        {"half", Png(64, 64).left(90)},
        {"huge", Png(5000, 1)},
        {"vector", "<svg xmlns='http://www.w3.org/2000/svg' width='4' height='4'/>"},
    };
    for (const auto& [name, bytes] : broken)
    {
        // The rule refers to the bytes in broken, which outlives the loop. Get waits for the
        // answer before the next round replaces the rule.
        http.rule = [&bytes = bytes](FakeHttp::Exchange& exchange) { exchange.Answer(bytes); };
        EXPECT_FALSE(Get(Fetch(name))) << name;
        EXPECT_FALSE(QFile::exists(images.ResolveFilePath(Link(name), "banners"))) << name;
    }
    http.rule = [](FakeHttp::Exchange& exchange) { exchange.Answer(Png()); };
    // This link has just failed on its content, and yet it is asked for again at once. A 404 would
    // have made it rest.
    EXPECT_TRUE(Get(Fetch("words"))) << "the line was fine, so the link need not rest";
    const std::size_t sent = http.exchanges.size();
    // A link that is not a web address is turned down before any request is sent.
    EXPECT_FALSE(Get(downloader.EnsureCachedAsync("file:///etc/passwd", "banners", DownloadPriority::Interactive, {})));
    EXPECT_EQ(http.exchanges.size(), sent);
}

TEST_F(ImagesTest, FiveDownloadsRunAndTheMostUrgentComesNext)
{
    std::vector<Task<bool>> tasks;
    const auto ask = [&](const char* name, DownloadPriority priority) {
        tasks.push_back(downloader.WarmSpriteAsync(Link(name), "banners", priority, {}));
    };
    // Five downloads of the lowest urgency take up all the slots, so whatever is asked for next
    // has to queue.
    for (const char* name : {"1", "2", "3", "4", "5"})
        ask(name, DownloadPriority::Trickle);
    const std::pair<const char*, DownloadPriority> later[] = {
        {"t", DownloadPriority::Trickle},     {"u", DownloadPriority::Trickle}, {"p", DownloadPriority::Preload},
        {"i", DownloadPriority::Interactive}, {"u", DownloadPriority::Preload}, // joins, and moves up
    };
    for (const auto& [name, priority] : later)
        ask(name, priority);
    EXPECT_EQ(Sent(), "12345");
    // The list grows as answers free slots, so its size is read anew every round. After answer i
    // there should be i + 6 requests, up to 9: the first five and i, p, u and t.
    for (std::size_t i = 0; i < http.exchanges.size(); ++i)
    {
        http.exchanges[i]->Answer(Png());
        WaitForRequests(std::min<std::size_t>(i + 6, 9));
    }
    // u was raised to Preload after p had asked, so it follows p but overtakes t. Its two requests
    // share one download.
    EXPECT_EQ(Sent(), "12345iput");
    for (const Task<bool>& task : tasks)
        EXPECT_TRUE(Get(task));
}

TEST_F(ImagesTest, AFailedLinkRestsForAMinute)
{
    http.rule = [](FakeHttp::Exchange& exchange) { exchange.Answer("gone", 404); };
    EXPECT_FALSE(Get(Fetch("x")));
    EXPECT_EQ(log.lines, QStringList("warning Error downloading image from http://pictures.test/x.png: 404 "));
    // Still within the minute, so the second attempt fails without a request. With the 2.5 seconds
    // added below, 60.5 have passed.
    frames.Advance(58);
    EXPECT_FALSE(Get(Fetch("x")));
    EXPECT_EQ(http.exchanges.size(), 1u);
    http.rule = [](FakeHttp::Exchange& exchange) { exchange.Answer(Png()); };
    frames.Advance(2.5);
    EXPECT_TRUE(Get(Fetch("x")));
    // Served from disk, so the number of requests stays at two.
    EXPECT_TRUE(Get(Fetch("x")));
    EXPECT_EQ(http.exchanges.size(), 2u) << "what is on disk is not asked for again";
}

TEST_F(ImagesTest, APictureInMemoryAppearsWithinTheCall)
{
    http.rule = [](FakeHttp::Exchange& exchange) { exchange.Answer(Png()); };
    EXPECT_TRUE(Get(downloader.WarmSpriteAsync(Link("x"), "banners", DownloadPriority::Interactive, {})));
    ImageElement image;
    ImageLoadHandle handle;
    // Nothing is waited for after this call: the warmed sprite has to be set before Load returns.
    Forget(handle.Load(&image, Link("x"), "banners", {}));
    EXPECT_TRUE(image.IsActive());
    EXPECT_FALSE(image.Image().isNull());
}

TEST_F(ImagesTest, ASlotShowsItsLatestPictureOnly)
{
    ImageElement image;
    ImageLoadHandleSet slots;
    const Task<> first = slots.Load(&image, Link("a"), "banners", ":/icons/ball.svg");
    const Task<> second = slots.Load(&image, Link("b"), "banners", ":/icons/ball.svg");
    EXPECT_FALSE(image.IsActive());
    ASSERT_TRUE(WaitForRequests(2));
    // The newer picture arrives first. The widths 8 and 2 tell which of the two is on show after
    // the older one arrives.
    http.exchanges[1]->Answer(Png(8, 8));
    Finish(second);
    http.exchanges[0]->Answer(Png(2, 2));
    Finish(first);
    EXPECT_EQ(image.Image().width(), 8);
    EXPECT_TRUE(images.IsPinned(*images.TryPin(Link("b"), "banners", &image)));

    const Task<> third = slots.Load(&image, Link("c"), "banners", ":/icons/ball.svg");
    // Cancelled before its request fails, so the failure must not bring up the fallback.
    slots.CancelAll();
    ASSERT_TRUE(WaitForRequests(3));
    http.exchanges[2]->Break();
    Finish(third);
    EXPECT_FALSE(image.IsActive()) << "nobody wants it, not even the fallback";
    // The link has just failed and rests, so the load ends with the fallback although nobody
    // answers another request.
    Finish(slots.Load(&image, Link("c"), "banners", ":/icons/ball.svg"));
    EXPECT_TRUE(image.IsActive());
    EXPECT_EQ(image.Source(), ":/icons/ball.svg");
    Finish(slots.Load(&image, {}, "banners", {}));
    EXPECT_FALSE(image.IsActive());
}

TEST_F(ImagesTest, WhatIsNoPictureIsAskedForAndLoggedOnce)
{
    http.rule = [](FakeHttp::Exchange& exchange) { exchange.Answer("<html>"); };
    ImageElement image;
    ImageLoadHandle handle;
    Finish(handle.Load(&image, Link("x"), "banners", ":/icons/ball.svg"));
    // The load must not try again when the answer itself is no picture, unlike when another slot
    // gave up a shared download.
    EXPECT_EQ(http.exchanges.size(), 1u);
    EXPECT_EQ(log.lines.size(), 1);
}

TEST_F(ImagesTest, ASlotTriesAgainWhenSomebodyElseGaveUpItsDownload)
{
    ImageElement leaving, staying;
    ImageLoadHandle first, second;
    Forget(first.Load(&leaving, Link("x"), "banners", {}));
    // Joins the download that the first slot started, so there is one request for both.
    Forget(second.Load(&staying, Link("x"), "banners", {}));
    ASSERT_TRUE(WaitForRequests(1));
    // Cancels the download they share. Its answer no longer serves the second slot, which has to
    // send a request of its own.
    first.Cancel();
    http.exchanges[0]->Answer(Png());
    ASSERT_TRUE(WaitForRequests(2));
    http.exchanges[1]->Answer(Png());
    EXPECT_TRUE(RunUntil([&] { return staying.IsActive(); }, 5));
    EXPECT_FALSE(leaving.IsActive());
}

TEST_F(ImagesTest, NothingIsLeftWaitingWhenTheDownloaderGoes)
{
    auto own = std::make_unique<TextureDownloader>(http, folder.path());
    std::vector<Task<bool>> tasks;
    // Five run, the sixth waits for a slot, and the repeated 6 joins it, so each kind of waiting
    // is cut off by the reset.
    for (const char* name : {"1", "2", "3", "4", "5", "6", "6"})
        tasks.push_back(own->WarmSpriteAsync(Link(name), "banners", DownloadPriority::Interactive, {}));
    ASSERT_TRUE(WaitForRequests(5));
    own.reset();
    frames.Advance(0.2);
    for (const Task<bool>& task : tasks)
        EXPECT_TRUE(task.IsDone());
}

TEST_F(ImagesTest, ASlotThatComesFreeInTheLastFrameIsNotTaken)
{
    auto own = std::make_unique<TextureDownloader>(http, folder.path());
    for (const char* name : {"1", "2", "3", "4", "5", "6"})
        Forget(own->WarmSpriteAsync(Link(name), "banners", DownloadPriority::Trickle, {}));
    ASSERT_EQ(http.exchanges.size(), 5u) << "the sixth waits for a slot";
    http.exchanges[0]->Answer("gone", 404);
    // A single frame: long enough for the failure to be logged, but not for the sixth download to
    // send its request.
    frames.Advance(1.0 / 60);
    EXPECT_EQ(log.lines.size(), 1) << "the slot is passed on";
    own.reset();
    frames.Advance(0.2);
    EXPECT_EQ(http.exchanges.size(), 5u);
}
}
