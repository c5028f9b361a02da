#pragma once

#include "engine/json/Json.h"

#include <QObject>
#include <QWebSocket>

#include <map>
#include <memory>

class GameServer;

/// The realtime end: those who are connected meet in matches and chats. Nothing of it is kept. A place ends when the
/// last has left, and who falls silent has left.
class Meetings : public QObject
{
public:
    /// Base64 makes bytes a third longer, and clients read up to 256 KiB.
    static constexpr int longestMessage = 128 * 1024;

    explicit Meetings(GameServer& server);

private:
    struct Guest
    {
        std::unique_ptr<QWebSocket> socket;
        QString token;
        Json presence;
        bool isAwake = true; // heard since the last ping
    };
    struct Place
    {
        const char* kind; // "match" or "channel"
        std::map<Guest*, bool> isHidden;
    };

    void LetIn(std::unique_ptr<QWebSocket> socket);
    void Hear(Guest& guest, const QString& text);
    Json Do(Guest& guest, const std::string& operation, const Json& request);
    /// Who is there already.
    Json Enter(Guest& guest, const QString& id, const char* kind, bool isHidden = false);
    void Leave(Guest& guest, const QString& id);
    Place& PlaceOf(Guest& guest, const char* kind, const QString& id);
    void SeeOff(QWebSocket* socket);
    void LookWhoIsThere();

    void Say(Guest& guest, const Json& message);
    void SayToAll(const Place& place, const std::string& event, const Json& body, const Guest* but = nullptr);

    GameServer& server;
    std::map<QWebSocket*, std::unique_ptr<Guest>> guests;
    std::map<QString, Place> places;
};
