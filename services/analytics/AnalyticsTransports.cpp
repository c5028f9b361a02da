/*
 * Shapes an event for each backend: whether it passes, what it is called and how long its texts
 * may be. GameMetricsTransport copies the event into waiting and sends it later from a job of the
 * main thread dispatcher, or at the latest in its destructor; the others do their work within
 * Send. For the server that work is only a call of Enqueue, and the batches go out from there. All
 * but the console transport work inside Guarded, with a failure text that shows the event.
 */
#include "services/analytics/AnalyticsTransports.h"

#include "engine/log/EnumName.h"
#include "foundation/tasks/JobQueues.h"
#include "services/analytics/AnalyticsEventsService.h"
#include "services/analytics/Guarded.h"
#include "services/analytics/clients/AnalyticsClients.h"

namespace {
// Holds the event by reference and writes the text only when called, so the event must live until
// Guarded returns.
auto FailedToSend(const char* transport, const AnalyticsEvent& event)
{
    return [transport, &event] {
        return QStringLiteral("[%1] Failed to send event '%2'").arg(QLatin1String(transport), event.ToString());
    };
}

bool IsAsciiLetter(QChar c)
{
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z');
}
bool IsAsciiDigit(QChar c)
{
    return c >= '0' && c <= '9';
}

/// The value of the first of these keys that the event has.
QString FirstOf(const AnalyticsEvent& event, std::initializer_list<const char*> keys)
{
    // An empty value counts as found: with status empty and Status set to "start", the answer is
    // empty.
    for (const char* const key : keys)
        if (const QString* const value = event.Parameter(QLatin1String(key)))
            return *value;
    return {};
}
}

// Game metrics

namespace {
constexpr int MaxSegmentLength = 16;
constexpr int MaxSegments = 5;

bool IsWanted(const AnalyticsEvent& event)
{
    if (event.EventName != QLatin1String("panel_time"))
        return true;
    // Panel times pass for two panels alone, and one without progression02 is dropped. Case is
    // ignored because the lowercasing link has already turned Splash into splash.
    const QString* const panel = event.Parameter(QStringLiteral("progression02"));
    return panel && (panel->compare(QLatin1String("Splash"), Qt::CaseInsensitive) == 0 ||
                     panel->compare(QLatin1String("Contract"), Qt::CaseInsensitive) == 0);
}

QString DesignEventId(const AnalyticsEvent& event)
{
    QStringList segments;
    // Empty texts take up no place, and after five segments the rest is left out. The event
    // splash_support with action open and has_user_id yes becomes splash_support:open:yes, while a
    // name such as splash_support_button is cut to splash_support_b.
    const auto add = [&](const QString& text) {
        if (!text.isEmpty() && segments.size() < MaxSegments)
            segments << text.left(MaxSegmentLength);
    };
    add(event.EventName);
    // The parameter called value stays out of the id because SendDesignEvent sends it as the
    // number.
    for (const AnalyticsParameter& parameter : event.OrderedParameters())
        if (parameter.Key != QLatin1String("value"))
            add(parameter.Value);
    return segments.join(':');
}

void SendDesignEvent(IGameMetricsClient& client, const AnalyticsEvent& event)
{
    QString id = DesignEventId(event);
    if (id.isEmpty())
    {
        EngineLog::Warning(
            QStringLiteral("[GameMetricsTransport] Empty event ID for design event '%1'. Using event name.")
                .arg(event.ToString()));
        id = event.EventName;
    }
    bool isNumber = false;
    // "2.5" goes along as 2.5; a missing value or a text such as "many" sends the event without a
    // number.
    const float value = FirstOf(event, {"value"}).toFloat(&isNumber);
    client.AddDesignEvent(id, isNumber ? std::optional(value) : std::nullopt);
}

ProgressionStatus StatusOf(const AnalyticsEvent& event)
{
    const QString status = FirstOf(event, {"status", "Status"}).toLower();
    if (status == "start" || status == "begin")
        return ProgressionStatus::Start;
    if (status == "complete" || status == "completed" || status == "finish" || status == "finished")
        return ProgressionStatus::Complete;
    // Any other status, or none at all, counts as Fail.
    return ProgressionStatus::Fail;
}

std::optional<int> ScoreOf(const AnalyticsEvent& event)
{
    for (const char* const key : {"score", "Score", "points", "Points"})
    {
        bool isNumber = false;
        const int score = FirstOf(event, {key}).toInt(&isNumber);
        // A text that is no whole number gives the next key its turn, but a number below 1 ends
        // the search: score 0 with points 5 gives no score.
        if (isNumber)
            return score < 1 ? std::nullopt : std::optional(score);
    }
    return {};
}

void SendProgressionEvent(IGameMetricsClient& client, const AnalyticsEvent& event)
{
    const QString first = FirstOf(event, {"progression01", "stage", "level"});
    const QString second = FirstOf(event, {"progression02", "phase", "sublevel"});
    const QString third = FirstOf(event, {"progression03", "section", "area"});
    if (first.isEmpty())
        return EngineLog::Warning(
            QStringLiteral("[GameMetricsTransport] Progression event '%1' missing required progression01 parameter.")
                .arg(event.ToString()));
    QStringList names{first};
    // An empty second name holds the place when only the third is there: level 3 with area cave
    // gives "3", "", "cave", so cave stays third.
    if (!second.isEmpty() || !third.isEmpty())
        names << second;
    if (!third.isEmpty())
        names << third;
    client.AddProgressionEvent(StatusOf(event), names, ScoreOf(event));
}
}

GameMetricsTransport::~GameMetricsTransport()
{
    // Cancelling first makes the jobs still in the dispatcher do nothing, since they hold a this
    // that is about to go. The loop then sends what they would have sent, so client must still be
    // alive here.
    life.Cancel();
    while (!waiting.empty())
        SendOldest();
}

void GameMetricsTransport::Send(const AnalyticsEvent& analyticsEvent, const AnalyticsContext&)
{
    if (!IsWanted(analyticsEvent))
        return;
    // Each event brings one job and each job sends one event, the oldest, so the order is kept.
    // The job counts on the push_back below being done when it runs.
    EngineMainThreadDispatcher::Instance().Enqueue([this, alive = life.Token()] {
        if (!alive.IsCancelled())
            SendOldest();
    });
    // A copy, because the caller's event may be gone by the time the job runs.
    waiting.push_back(analyticsEvent);
}

void GameMetricsTransport::SendOldest()
{
    // The event leaves the queue before it is sent, so a failed one is not tried again and the
    // destructor's loop comes to an end.
    const AnalyticsEvent event = std::move(waiting.front());
    waiting.pop_front();
    Guarded(
        [&] {
            if (event.Category == AnalyticsCategory::Progression)
                SendProgressionEvent(client, event);
            else if (event.Category == AnalyticsCategory::Design)
                SendDesignEvent(client, event);
            else
                EngineLog::Warning(QStringLiteral("[GameMetricsTransport] Unknown category '%1' for event '%2'.")
                                       .arg(int(event.Category))
                                       .arg(event.ToString()));
        },
        FailedToSend("GameMetricsTransport", event));
}

// App cloud

namespace {
constexpr int MaxEventNameLength = 40;
constexpr int MaxParamNameLength = 40;
constexpr int MaxParamValueLength = 100;
const char* const reservedEventNamePrefixes[] = {"appcloud_", "google_", "ga_"};

/// Empty when nothing of the name can be used.
QString SanitizeEventName(const QString& name)
{
    QString clean;
    // The result has to start with a letter: "2nd match-skip" loses the 2 and becomes
    // nd_match_skip.
    for (const QChar c : name)
        if (IsAsciiLetter(c) || (!clean.isEmpty() && IsAsciiDigit(c)))
            clean += c;
        else if (!clean.isEmpty())
            clean += '_';
    clean.truncate(MaxEventNameLength);
    // Tested on the cleaned name, since cleaning can make a prefix: "GA panel" turns into GA_panel
    // and is refused.
    for (const char* const prefix : reservedEventNamePrefixes)
        if (clean.startsWith(QLatin1String(prefix), Qt::CaseInsensitive))
        {
            EngineLog::Warning(QStringLiteral("[AppCloudAnalyticsTransport] Event name '%1' uses reserved prefix '%2'. "
                                              "Falling back to the category name.")
                                   .arg(name, QLatin1String(prefix)));
            return {};
        }
    return clean;
}
}

void AppCloudAnalyticsTransport::Send(const AnalyticsEvent& analyticsEvent, const AnalyticsContext&)
{
    Guarded(
        [&] {
            QString name = SanitizeEventName(analyticsEvent.EventName);
            // Empty for a reserved prefix and for a name without usable letters, such as "123".
            if (name.isEmpty())
                name = analyticsEvent.Category == AnalyticsCategory::Progression ? "progression" : "design_event";
            std::vector<AppCloudParameter> parameters;
            for (const AnalyticsParameter& parameter : analyticsEvent.OrderedParameters())
                parameters.push_back(
                    {parameter.Key.left(MaxParamNameLength), parameter.Value.left(MaxParamValueLength)});
            client.LogEvent(name, parameters);
        },
        FailedToSend("AppCloudAnalyticsTransport", analyticsEvent));
}

// App statistics

void AppStatsTransport::Send(const AnalyticsEvent& analyticsEvent, const AnalyticsContext&)
{
    Guarded(
        [&] {
            const QString name =
                analyticsEvent.EventName.isEmpty() ? EnumName(analyticsEvent.Category) : analyticsEvent.EventName;
            if (analyticsEvent.OrderedParameters().empty())
                return client.ReportEvent(name);
            Json parameters = Json::object();
            for (const AnalyticsParameter& parameter : analyticsEvent.OrderedParameters())
                parameters[parameter.Key.toStdString()] = parameter.Value;
            client.ReportEvent(name, WriteJson(parameters));
        },
        FailedToSend("AppStatsTransport", analyticsEvent));
}

// The game server

void ServerAnalyticsTransport::Send(const AnalyticsEvent& analyticsEvent, const AnalyticsContext&)
{
    // Three names go to the server and the rest end here. Case counts, and the lowercasing link
    // leaves names alone.
    const QString& name = analyticsEvent.EventName;
    if (name != QLatin1String("screen_view") && name != QLatin1String("match_skip") &&
        name != QLatin1String("notification_opened"))
        return;
    Guarded(
        logger,
        [&] {
            std::map<QString, QString> payload;
            // An event has no repeated keys, so emplace drops nothing. The map sorts by key, so
            // the order of the parameters is not kept.
            for (const AnalyticsParameter& parameter : analyticsEvent.OrderedParameters())
                payload.emplace(parameter.Key, parameter.Value);
            events.Enqueue(name, std::move(payload));
        },
        [&] { return "[ServerAnalyticsTransport] Failed to queue event '" + analyticsEvent.ToString() + "'."; });
}

// The console

void EngineDebugTransport::Send(const AnalyticsEvent& analyticsEvent, const AnalyticsContext& context)
{
    // One call fills in all six texts at once. With a chain of arg calls, a %2 inside the event's
    // own text would be taken for a place to fill.
    EngineLog::Plain(QStringLiteral("[Analytics Debug] Event: %1\n"
                                    "Context:\n"
                                    "  SessionId: %2\n"
                                    "  PlayerIdHash: %3\n"
                                    "  Platform: %4\n"
                                    "  Locale: %5\n"
                                    "  AnalyticsGlobalVersion: %6\n")
                         .arg(analyticsEvent.ToString(), context.SessionId, context.PlayerIdHash, context.Platform,
                              QLocale::languageToString(context.Locale),
                              QString::number(context.AnalyticsGlobalVersion)));
}
