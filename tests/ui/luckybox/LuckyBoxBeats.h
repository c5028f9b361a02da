/*
 * Turns moments of the chest's show into strips of still pictures. Each moment has a set-up that
 * brings a new stand to its second zero, and a list of seconds counted from there. Strip runs the
 * set-up, steps the simulated frames from one second to the next and grabs the window at each. The
 * set-ups are built on one another: opening uses taps, and taps uses open.
 */
#pragma once

#include "tests/ui/luckybox/LuckyBoxStand.h"

#include <QPainter>

/// The moments of the show, each with the way to it and the seconds at which it is worth a picture.
struct LuckyBoxBeat
{
    QString name;
    std::function<void(LuckyBoxStand&)> begin;
    // In rising order, since Strip can only go forward: a smaller second after a larger one would
    // show the later picture again under the wrong number.
    std::vector<double> times;

    static const std::vector<LuckyBoxBeat>& All()
    {
        using S = LuckyBoxStand;
        // Static, so the functions kept in the list can use it without capturing it.
        static const RewardBucket prize{.Coin = 40, .Token = 25, .Packs = {{"PKG_RWD_3", 1, ":/prizes/pack.svg"}}};
        const auto open = [](std::vector<int> levels) {
            return [levels](S& s) {
                s.server.boxes.clear();
                s.server.Add(1, levels, prize);
                // A second box waits behind the first, for the moment in which one follows the
                // other.
                s.server.Add(1, {2, 3}, {.Money = 60});
                s.Open();
                s.WaitForDrawings();
            };
        };
        // Makes some taps and lets each die down, then makes one more, and that last tap is second
        // zero. With {2, 3, 4} and 2 before, the chest goes from 1 to 2 to 3, and the pictures
        // show it turning from 3 to 4.
        const auto taps = [open](std::vector<int> levels, int before) {
            return [=](S& s) {
                open(levels)(s);
                s.SkipEntrance();
                for (int i = 0; i < before; ++i)
                {
                    s.TapChest();
                    s.Step(1.6);
                }
                s.Step(1);
                s.TapChest();
            };
        };
        // As many taps come before as there are levels, so the last one is the tap that opens the
        // box. With {2, 3} that is the third. The server's delay is set first, because the claim
        // reads it as soon as that tap is made.
        const auto opening = [taps](std::vector<int> levels, double serverSeconds) {
            return [=](S& s) {
                s.server.seconds = serverSeconds;
                taps(levels, int(levels.size()))(s);
            };
        };
        static const std::vector<LuckyBoxBeat> all{
            {"entrance", open({2, 3, 4}), {0.05, 0.2, 0.35, 0.43, 0.5, 0.6, 0.73, 0.9, 1.1, 1.5}},
            {"entrance-skipped",
             [open](S& s) {
                 open({2, 3, 4})(s);
                 s.Step(0.3);
                 s.TapChest();
             },
             {0, 0.1, 0.4}},
            {"tap", taps({2, 2, 3}, 1), {0.02, 0.06, 0.1, 0.17, 0.25, 0.35, 0.5, 0.7}},
            {"better-2", taps({2, 3}, 0), {0.07, 0.12, 0.17, 0.25, 0.39, 0.5, 0.62, 0.7, 0.9, 1.2}},
            {"better-3", taps({2, 3}, 1), {0.07, 0.12, 0.17, 0.25, 0.39, 0.5, 0.62, 0.7, 0.9, 1.2}},
            {"better-4", taps({2, 3, 4}, 2), {0.07, 0.12, 0.17, 0.25, 0.39, 0.5, 0.62, 0.7, 0.9, 1.2}},
            {"better-5", taps({2, 3, 4, 5}, 3), {0.07, 0.12, 0.17, 0.25, 0.39, 0.5, 0.62, 0.7, 0.9, 1.2}},
            {"taps-in-a-hurry",
             [taps](S& s) {
                 taps({2, 3, 4}, 0)(s);
                 // Shorter than a better chest keeps its tap locked, so the next tap cuts into the
                 // one before. Second zero is the third tap.
                 s.Step(0.2);
                 s.TapChest();
                 s.Step(0.2);
                 s.TapChest();
             },
             {0, 0.1, 0.3, 0.6, 1}},
            {"opening",
             opening({2, 3, 4, 5}, 0.1),
             {0.1, 0.45, 0.65, 0.78, 0.84, 0.9, 1.1, 1.22, 1.3, 1.4, 1.6, 1.8, 2.1, 2.7}},
            {"opening-wood", opening({1, 1, 1}, 0.1), {0.45, 0.78, 0.84, 0.9, 1.1, 1.3, 1.6, 2.7}},
            {"opening-green", opening({2, 2}, 0.1), {0.45, 0.78, 0.84, 0.9, 1.1, 1.3, 1.6, 2.7}},
            {"slow-server", opening({2, 3, 4}, 3), {0.6, 0.75, 1, 1.5, 2, 2.5, 2.95, 3.05, 3.1, 3.3, 3.6, 5}},
            {"refused",
             [opening](S& s) {
                 opening({2, 3}, 1)(s);
                 // Set after the opening tap and still in time: the server looks for a refusal
                 // only when its one second is over.
                 s.server.refusal = GameServerError("common.internal", "CONFLICT");
             },
             {0.5, 0.9, 1.02, 1.2, 1.5, 1.8}},
            {"next-box",
             [opening](S& s) {
                 opening({2, 3}, 0.1)(s);
                 // Long enough for the show to end and the button to be there. Second zero is the
                 // click.
                 s.Step(4);
                 s.view->continueButton->Click();
             },
             {0.05, 0.4, 0.6, 1.3}},
        };
        return all;
    }

    /// A strip of pictures side by side, each with its second.
    QImage Strip(const std::vector<double>& at, double scale = 0.4) const
    {
        // A new stand for each strip, so no moment starts from what another left behind.
        LuckyBoxStand stand;
        begin(stand);
        const QSize size = stand.stage.window.size() * scale;
        // Each picture takes its width and 8 pixels of white: at a width of 400, the third begins
        // at 816.
        QImage strip(int(at.size()) * (size.width() + 8), size.height(), QImage::Format_RGB32);
        strip.fill(Qt::white);
        QPainter painter(&strip);
        painter.setFont(QFont("Vazirmatn", 11));
        painter.setPen(Qt::white);
        double now = 0;
        for (int i = 0; i < int(at.size()); ++i)
        {
            stand.Step(at[std::size_t(i)] - now);
            now = std::max(now, at[std::size_t(i)]);
            // Delivers what Qt has queued, such as pending layout changes, before the window is
            // grabbed.
            QCoreApplication::sendPostedEvents();
            const QImage picture = stand.stage.window.grabWindow();
            const QPoint corner(i * (size.width() + 8), 0);
            painter.drawImage(corner, picture.scaled(size, Qt::IgnoreAspectRatio, Qt::SmoothTransformation));
            painter.drawText(corner + QPoint(10, 22), QString::number(at[std::size_t(i)], 'f', 2));
        }
        return strip;
    }
};
