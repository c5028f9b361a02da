/*
 * Measures the picture downloader with a fake HTTP that answers each request with the same PNG, so
 * no network is involved. One benchmark fetches sixty pictures and then shows them from memory;
 * the other looks for 500 files on disk. Fetching is judged by the processor time of this thread
 * in its longest frame, showing by the clock, and the search by its ratio to a plain listing of
 * the folder.
 */
#include "benchmarks/Promises.h"
#include "foundation/images/ImageLoadHandle.h"
#include "foundation/images/TextureDownloader.h"
#include "tests/support/FakeHttp.h"
#include "tests/support/RealFrames.h"

#include <QBuffer>
#include <QDir>
#include <QTemporaryDir>
#include <QTest>

#include <ctime>

namespace {
/// A full screen of card art.
struct Pictures
{
    static constexpr int count = 60;

    Pictures()
    {
        QImage art(420, 600, QImage::Format_ARGB32);
        // The pattern varies from pixel to pixel, so the PNG does not shrink as a flat picture
        // would. At x = 100 and y = 97 it is red 100, green 100, blue 197.
        for (int y = 0; y < art.height(); ++y)
            for (int x = 0; x < art.width(); ++x)
                art.setPixel(x, y, qRgb(x * y / 97 % 256, x % 256, (x + y) % 256));
        QBuffer file;
        file.open(QIODevice::WriteOnly);
        art.save(&file, "PNG");
        // The bytes are captured by value, because the buffer ends with this constructor.
        http.rule = [bytes = file.data()](FakeHttp::Exchange& exchange) { exchange.Answer(bytes); };
    }
    static QString Link(int number) { return QStringLiteral("http://pictures.test/%1.png").arg(number); }

    // The order of the members matters: the downloader is built from the folder and the HTTP above
    // it, and is destroyed before them.
    QTemporaryDir folder;
    FrameLoop frames;
    FakeHttp http;
    TextureDownloader downloader{http, folder.path()};
};

/// What this thread has worked so far, in seconds: the others and other programs do not count.
double Worked()
{
    timespec time;
    // This clock stands still while the thread sleeps, and it counts the calling thread alone, so
    // both readings must come from the thread that runs the frames.
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) + double(time.tv_nsec) / 1e9;
}

/// Seconds of the longest frame until the tasks are done.
template <class T>
double LongestFrame(const std::vector<Task<T>>& tasks)
{
    // Stays 0 if all tasks are done already, since then no frame is run.
    double longest = 0;
    while (!std::ranges::all_of(tasks, &Task<T>::IsDone))
    {
        const double before = Worked();
        FrameLoop::Current().Update(1.0 / 60);
        longest = std::max(longest, Worked() - before);
        QTest::qSleep(2); // Other threads read, decode and write meanwhile.
    }
    return longest;
}

void PicturesOfAFullScreen(benchmark::State& state)
{
    double fetching = 1e9, showing = 1e9;
    for (auto _ : state)
    {
        // A new folder and a new downloader in each round, so that no file of the last round
        // spares a fetch.
        Pictures pictures;
        std::vector<Task<bool>> fetches;
        for (int i = 0; i < Pictures::count; ++i)
            fetches.push_back(
                pictures.downloader.WarmSpriteAsync(Pictures::Link(i), "banners", DownloadPriority::Interactive, {}));
        fetching = std::min(fetching, LongestFrame(fetches));

        // Sized once, because the handles are given pointers to its elements. The handles are
        // declared later and so are destroyed first.
        std::vector<ImageElement> images(Pictures::count);
        ImageLoadHandleSet handles;
        QElapsedTimer timer;
        timer.start();
        // Links and category must be those of the fetches above, or the pictures would not be
        // found in memory.
        for (int i = 0; i < Pictures::count; ++i)
            Forget(handles.Load(&images[std::size_t(i)], Pictures::Link(i), "banners", {}));
        showing = std::min(showing, double(timer.nsecsElapsed()) / 1e9);
        // No frame runs between the loading and this check, so a picture that comes a frame later
        // counts as a failure.
        if (!std::ranges::all_of(images, &ImageElement::IsActive))
            state.SkipWithError("a picture in memory did not appear within the call");
    }
    Promises::Keep(state, "fetching 60 pictures, of the longest frame", fetching * 1000, 4, "ms");
    Promises::Keep(state, "showing 60 pictures that are in memory", showing * 1000, 4, "ms");
}
BENCHMARK(PicturesOfAFullScreen)->Iterations(5)->Unit(benchmark::kMillisecond);

/// Against a look at the bare list of files: their content, 100 MB of it, must not matter.
void FindingCachedPictures(benchmark::State& state)
{
    Pictures pictures;
    QStringList links;
    // This file is never opened: its path only tells which folder to create and to list.
    QFile first(pictures.downloader.Images.ResolveFilePath(Pictures::Link(0), "playerPhotos"));
    const QDir folder = QFileInfo(first).dir();
    folder.mkpath(".");
    for (int i = 0; i < 500; ++i)
    {
        links << Pictures::Link(i);
        QFile file(pictures.downloader.Images.ResolveFilePath(links.last(), "playerPhotos"));
        // resize gives the file its length without writing content; 500 files of 200 KB make the
        // 100 MB.
        if (!file.open(QIODevice::WriteOnly) || !file.resize(200 * 1024))
            state.SkipWithError("no room for the pictures");
    }
    const auto find = [&] {
        const Task<QStringList> missing = pictures.downloader.Images.GetMissingUrlsAsync("playerPhotos", links);
        // Waited for within the call, so that the ratio covers the whole search and not just its
        // start.
        RunUntil([&] { return missing.IsDone(); });
    };
    // The names go into a set as well, as a search among them would need.
    const auto list = [&] {
        QSet<QString> names;
        for (const QString& name : folder.entryList(QDir::Files))
            names.insert(name);
        benchmark::DoNotOptimize(names);
    };
    Promises::Keep(state, "finding 500 cached pictures, to listing their folder", Promises::Ratio(state, find, list), 4,
                   "times");
}
BENCHMARK(FindingCachedPictures)->Iterations(20)->Unit(benchmark::kMillisecond);
}
