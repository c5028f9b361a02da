#include "engine/elements/PictureDrawing.h"

#include <QCache>
#include <QCoreApplication>
#include <QHash>
#include <QThreadPool>

#include <algorithm>
#include <utility>

namespace {
using namespace std::chrono;

milliseconds patience = PictureDrawing::NoHurry;

/// What was drawn lately: the same pictures stand on every screen.
QCache<QString, QImage>& Known()
{
    static QCache<QString, QImage> cache(32 * 1024); // kilobytes
    return cache;
}

QHash<QString, std::weak_ptr<PictureDrawing>>& UnderWay()
{
    static QHash<QString, std::weak_ptr<PictureDrawing>> drawings;
    return drawings;
}

/// Of its own: the window needs the common threads in the middle of a frame when there is no graphics card. Two, because
/// each holds a large picture, and whoever waits for one draws as well.
QThreadPool& Threads()
{
    static QThreadPool* const threads = [] {
        auto* pool = new QThreadPool;
        pool->setMaxThreadCount(std::min(pool->maxThreadCount(), 2));
        qAddPostRoutine([] {
            Threads().clear();
            Threads().waitForDone();
        });
        return pool;
    }();
    return *threads;
}
}

void PictureDrawing::SetPatience(milliseconds value)
{
    patience = value;
}

milliseconds PictureDrawing::Patience()
{
    return patience;
}

std::shared_ptr<PictureDrawing> PictureDrawing::Begin(const QString& key, bool isSeen,
                                                      const std::function<Work()>& makeWork)
{
    auto& drawings = UnderWay();
    if (auto drawing = drawings.value(key).lock())
        return drawing;
    auto drawing = std::make_shared<PictureDrawing>(key);
    if (const QImage* known = Known().object(key))
    {
        drawing->picture = *known;
        drawing->isBegun = drawing->isDone = drawing->isKnown = true;
        return drawing;
    }
    drawing->work = makeWork();
    if (drawings.size() > 100) // What nobody waited for stays behind.
        drawings.removeIf([](const auto& entry) { return entry.value().expired(); });
    drawings.insert(key, drawing);
    const auto draw = [weak = std::weak_ptr(drawing)] {
        if (const auto wanted = weak.lock())
            wanted->Draw();
    };
    Threads().start(draw, isSeen ? 1 : 0);
    return drawing;
}

void PictureDrawing::FinishAll()
{
    Threads().waitForDone();
    QCoreApplication::sendPostedEvents(qApp, QEvent::MetaCall);
}

void PictureDrawing::Forget()
{
    Known().clear();
}

void PictureDrawing::ForgetLarge(const QString& key)
{
    constexpr qsizetype large = 128 * 1024;
    if (const QImage* known = Known().object(key); known && known->sizeInBytes() > large)
        Known().remove(key);
}

const QImage* PictureDrawing::Picture(bool mayWait, std::function<void()> arrived)
{
    if (mayWait)
    {
        // Whoever waits can as well help. A large picture could keep him for longer than he has.
        if (patience == NoHurry)
            Draw();
        std::unique_lock lock(guard);
        finished.wait_for(lock, patience - milliseconds(sinceAsked.elapsed()), [this] { return isDone; });
    }
    const std::lock_guard lock(guard);
    if (!isDone)
    {
        waiting.push_back(std::move(arrived));
        return nullptr;
    }
    if (!std::exchange(isKnown, true))
    {
        UnderWay().remove(key);
        Known().insert(key, new QImage(picture), int(picture.sizeInBytes() / 1024) + 1);
    }
    return &picture;
}

void PictureDrawing::Draw()
{
    {
        const std::lock_guard lock(guard);
        if (std::exchange(isBegun, true))
            return;
    }
    QImage drawn = work();
    std::vector<std::function<void()>> late;
    {
        const std::lock_guard lock(guard);
        picture = std::move(drawn);
        work = nullptr;
        isDone = true;
        late = std::exchange(waiting, {});
    }
    finished.notify_all();
    for (auto& arrived : late)
        QMetaObject::invokeMethod(qApp, std::move(arrived), Qt::QueuedConnection);
}
