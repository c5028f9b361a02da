#pragma once

#include "foundation/screens/ViewBase.h"

#include <QElapsedTimer>
#include <QTimer>
#include <QUrl>

#include <functional>
#include <map>
#include <set>
#include <vector>

class Player;

/// Looks over a player's shoulder: notes which screens of the game he comes to see, and keeps a picture of each from
/// his first visit, once it stands still.
class ScreenDiary
{
public:
    struct Screen
    {
        QString Address;
        ViewBase* View = nullptr;
    };

    explicit ScreenDiary(Player& player);

    /// Where pictures go; empty for none, so that nobody waits for them.
    void SetFolder(const QString& value);
    /// All that are open at this moment, the one in front last.
    std::vector<Screen> Open();
    /// The page or popup that the player has to do with; nothing while an overlay keeps him waiting.
    Screen InFront();
    bool IsOpen(const char* address);
    const std::set<QString>& Visited() const { return visited; }
    /// What was too small to be read, with its screen.
    const QStringList& TooSmall() const { return tooSmall; }
    bool HasVisited(const QString& address) const { return visited.contains(address); }
    /// He sees this screen for the first time, and its picture is still to come.
    bool IsLooking(const QString& address) const;
    /// A better moment than the one at which the diary took its own picture.
    void TakesPicture(const QString& address);

private:
    /// Of a screen on its first visit.
    struct Sight
    {
        QElapsedTimer Since;
        bool HasSketch = false;
        bool HasPicture = false;
    };
    void Look();
    void Collect(QQuickItem* item, std::vector<Screen>& found);
    const QString& AddressOf(const ViewBase& view);

    Player& player;
    QString folder;
    std::map<QUrl, QString> addresses;
    std::set<QString> visited;
    QStringList tooSmall;
    std::map<QString, Sight> sights;
    QTimer looking;
    bool isDrawing = false;
};
