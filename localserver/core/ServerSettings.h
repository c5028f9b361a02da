#pragma once

#include "engine/json/Json.h"
#include "engine/random/Random.h"

#include <QString>

#include <map>
#include <optional>

/// What can be changed while the server runs, by its test switches.
class ServerSettings
{
public:
    std::optional<quint64> seed; // of all chance; empty: another one each time
    QString serverKey;           // what clients show before they have a session; empty: none is asked for
    qint64 authTokenSeconds = 3600;
    qint64 refreshTokenSeconds = 30 * 24 * 3600;
    qint64 otpTtlSeconds = 120;
    qint64 otpCooldownSeconds = 60;
    qint64 energyIntervalMs = 3600 * 1000;
    qint64 advertPauseMs = 5000;
    /// What a new club begins with. The first session buys a pack and ranks somebody up.
    Json firstWallet{{"coin", 60}, {"money", 600}, {"token", 40}, {"stamina_point", 100}, {"health_point", 10}};
    std::optional<int> firstContract; // matches; none: by chance
    int minimumBuild = 0;
    int latestBuild = 0;
    bool feedbackEnabled = true;
    int strictness = 0; // of the referee: so many more of the player's men are sent off in each half
    int injuries = 0;   // that he lets pass: so many more of them are badly hurt in each half
    /// Added to the machine's clock, to see tomorrow today.
    qint64 clockOffsetMs = 0;
    Json maintenance{{"maintenanceActive", false}, {"message", nullptr}, {"endsAt", nullptr}};
    std::optional<Json> adverts; // in place of the usual configuration of adverts
    bool silent = false;         // accepts requests and answers none, as a server that hangs

    /// What shall happen to the next reply of one procedure, or of a way in: "session/custom".
    struct Mishap
    {
        int status = 0; // answered with this HTTP status, nothing happens
        int delayMs = 0;
        bool drop = false;         // the call happens, the answer is lost
        bool silent = false;       // the call happens, and the line stays open without a word
        bool damaged = false;      // the call happens, half of the answer arrives
        bool gateway = false;      // the call happens, and somebody on the way answers 502
        std::optional<Json> error; // refused with this, nothing happens
        int times = 1;
    };
    std::map<QString, Mishap> mishaps;
    std::optional<Mishap> TakeMishap(const QString& procedure);

    /// How many of a hundred answers to players a bad line loses, damages, delays, or turns into a 502. What they asked
    /// for happens; with a 502 only every other time.
    struct Line
    {
        int lost = 0;
        int damaged = 0;
        int late = 0;
        int failed = 0;
        int delayMs = 1000; // at most
        quint64 seed = 1;
    };
    std::optional<Line> line;
    std::optional<Mishap> TakeBadLuck();
    QString nextSale; // how the app store's next sale goes wrong: "wrong_payload", "refunded"

    /// `POST /test/{name}` with a JSON body; the reply, or nothing for an unknown name.
    std::optional<Json> Switch(const QString& name, const Json& body);

private:
    SeededRandom luck{1}; // of the line
};
