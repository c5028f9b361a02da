#pragma once

#include "localserver/core/Procedures.h"
#include "localserver/core/ServerSettings.h"
#include "localserver/core/Tokens.h"

#include <QAbstractHttpServer>
#include <QCache>

/// The game server: HTTP outside, one transaction for each call inside. README.md shows how a feature is added.
class GameServer : public QAbstractHttpServer
{
public:
    GameServer(const QString& dataFile, ServerSettings settings);

    /// From this machine only, unless `everywhere`. 0 takes any free port. The port, or 0 when it is taken.
    quint16 Start(quint16 port, bool everywhere = false);
    ServerSettings& Settings() { return settings; }

    struct Answer
    {
        int status = 200;
        QByteArray body = "{}";
        QByteArray type = "application/json";
    };
    /// Nothing for a token that speaks for nobody now.
    std::optional<Tokens::Claims> CallerOf(const QString& token) const;
    Answer CallProcedure(const QString& procedure, const QString& token, const QString& requestId,
                         const QByteArray& question);
    /// Throws on what is no JSON, or too deep.
    static Json ReadRequest(const QByteArray& body);

protected:
    bool handleRequest(const QHttpServerRequest& request, QTcpSocket* socket) override;
    void missingHandler(const QHttpServerRequest& request, QTcpSocket* socket) override;

private:
    Answer Respond(const QHttpServerRequest& request);
    void SendImage(const QString& category, const QString& name, const QHttpServerRequest& request, QTcpSocket* socket);
    Answer OpenSession(const QString& kind, const QHttpServerRequest& request);
    Answer AskLocally(const Feature::Handler& handler, const QHttpServerRequest& request);
    Answer Perform(const QString& procedure, const Feature::Handler& handler, const Tokens::Claims& caller,
                   const QString& requestId, const Json& body);
    Call MakeCall(const Json& request, const QString& account);
    qint64 NowMs() const;

    Database data;
    ServerSettings settings;
    Tokens tokens;
    SeededRandom random;
    bool isForEverybody = false;
    QString address; // where the caller reaches this server, for the links in his answer
    QCache<QString, QByteArray> images{64 * 1024 * 1024};
};

/// Where `GET /images/{category}/{name}` gets its pictures.
class ImageSource
{
public:
    /// A PNG, empty for an unknown name. Called from many threads.
    using Draw = std::function<QByteArray(const QString& category, const QString& name)>;
    explicit ImageSource(Draw draw) { Current() = std::move(draw); }
    static Draw& Current()
    {
        static Draw draw;
        return draw;
    }
};
