#include "startup/PictureDiary.h"

#include "engine/window/GameWindow.h"
#include "services/analytics/PanelVisitTracker.h"

#include <QDir>

PictureDiary::PictureDiary(GameWindow& window, GameHost& host, QString folder)
    : window(window), host(host), folder(std::move(folder))
{
    QDir().mkpath(this->folder);
    QObject::connect(
        &window, &QQuickWindow::frameSwapped, &window, [this] { Look(); }, Qt::QueuedConnection);
}

void PictureDiary::Look()
{
    const QStringList open = [this] {
        QStringList names;
        for (const PanelVisit& visit : host.Running().Get<PanelVisitTracker>().OpenVisits())
            names << visit.Name;
        return names;
    }();
    const QString now = open.join('-');
    // Things come with a motion: the picture waits until they have stood still for a while.
    const double time = host.Running().Get<FrameLoop>().RealTime();
    if (now != seen)
    {
        seen = now;
        since = time;
    }
    if (now == pictured)
        return;
    if (time - since < 1)
        return window.update(); // What stands still is not drawn again, and we would not come back.
    pictured = now;
    window.SavePicture(QDir(folder).filePath(QStringLiteral("%1-%2.png").arg(++number, 3, 10, QChar('0')).arg(now)));
}
