#pragma once

#include <QElapsedTimer>
#include <QImage>
#include <QString>

#include <chrono>
#include <condition_variable>
#include <functional>
#include <memory>
#include <mutex>
#include <vector>

/// A picture that is drawn beside the main thread. The frame that wants it waits for it, but only for a moment: what
/// takes longer comes with a later frame, and the game goes on meanwhile. All calls are the main thread's, or are made
/// while it stands still for the window to be drawn.
class PictureDrawing
{
public:
    /// Owns all it touches.
    using Work = std::function<QImage()>;

    /// How long frames wait, counted from when a picture is asked for. Without a window that plays the game, nobody
    /// wants a frame without its pictures.
    static constexpr std::chrono::milliseconds GamePatience{24};
    static constexpr std::chrono::milliseconds NoHurry{60'000};
    static void SetPatience(std::chrono::milliseconds value);
    static std::chrono::milliseconds Patience();

    /// Pictures with the same key are the same: what was drawn lately, or is being drawn, is not drawn again. What
    /// nobody sees yet is drawn after all else.
    static std::shared_ptr<PictureDrawing> Begin(const QString& key, bool isSeen,
                                                 const std::function<Work()>& makeWork);
    /// Ends when nothing is being drawn any more, and whoever waited for it knows.
    static void FinishAll();
    /// Gives the memory of finished pictures back.
    static void Forget();
    /// A large picture isn't kept once it is on a screen: that would be a phone's memory for two of them.
    static void ForgetLarge(const QString& key);

    explicit PictureDrawing(QString key) : key(std::move(key)) { sinceAsked.start(); }
    /// Null when it is not there in time: then `arrived` is called on the main thread as soon as it is.
    const QImage* Picture(bool mayWait, std::function<void()> arrived);

private:
    void Draw();

    const QString key;
    QElapsedTimer sinceAsked;
    Work work;
    QImage picture;
    std::mutex guard;
    std::condition_variable finished;
    bool isBegun = false;
    bool isDone = false;
    bool isKnown = false;
    std::vector<std::function<void()>> waiting;
};
