/*
 * Gathers events in a queue and sends them to the game server in batches of at most 50. Enqueue
 * asks for a flush once 50 wait, and FlushRegularly asks after each pause of 30 seconds. Both meet
 * in FlushAsync, where the flushing flag lets one batch at a time go out. A batch leaves the queue
 * before it is sent.
 */
#include "services/analytics/AnalyticsEventsService.h"

#include "engine/container/Wire.h"

void to_json(Json& json, const ClientEventInput& event)
{
    // An object from the start, so an event without payload is sent with {} and not with null.
    Json payload = Json::object();
    for (const auto& [key, value] : event.Payload)
        payload[key.toStdString()] = value;
    json = {{"eventType", event.EventType}, {"payload", std::move(payload)}};
}

Task<Result<TrackEventsResponse>> AnalyticsEventsGameServerApi::TrackEvents(std::vector<ClientEventInput> events,
                                                                            CancellationToken token)
{
    Json request = Json::object();
    request["events"] = events;
    return caller.CallAsync<TrackEventsResponse>(QStringLiteral("analytics_track_events"), WriteJson(request),
                                                 QStringLiteral("count=%1").arg(events.size()), token.Quietly());
}

AnalyticsEventsService::AnalyticsEventsService(IAnalyticsEventsApi& api, IRestLogger& logger) : api(api), logger(logger)
{
    Forget(FlushRegularly(life.Token()));
}

void AnalyticsEventsService::Enqueue(const QString& eventType, std::map<QString, QString> payload)
{
    // The new event is dropped, not an old one. A batch on its way no longer counts here, so up to
    // 250 events can be held.
    if (queue.size() >= MaxQueueSize)
        return logger.Warn(QStringLiteral("[AnalyticsEventsService] Queue full (%1); dropping '%2'.")
                               .arg(MaxQueueSize)
                               .arg(eventType));
    queue.push_back({eventType, std::move(payload)});
    if (queue.size() >= MaxBatchSize)
        Forget(FlushAsync(life.Token()));
}

Task<> AnalyticsEventsService::FlushAsync(CancellationToken token)
{
    if (flushing || queue.empty())
        co_return;
    flushing = true;
    // The destructor cancels life, and the service may be gone when the await returns. This copy
    // lives with the coroutine, so it can still be asked before any member is touched.
    const CancellationToken alive = life.Token();
    // With 70 waiting, 50 go and 20 stay.
    const auto end = queue.begin() + std::min<std::ptrdiff_t>(MaxBatchSize, std::ssize(queue));
    std::vector<ClientEventInput> batch(std::make_move_iterator(queue.begin()), std::make_move_iterator(end));
    queue.erase(queue.begin(), end);
    const int count = int(batch.size());

    // The outcome is kept and logged only after the check of alive, because logger is a member.
    std::optional<GameServerError> refusal;
    std::exception_ptr failure;
    try
    {
        const Result<TrackEventsResponse> reply = co_await api.TrackEvents(std::move(batch), std::move(token));
        if (!reply.IsSuccess())
            refusal = reply.Error();
    }
    catch (const Cancelled&)
    {
    }
    catch (...)
    {
        failure = std::current_exception();
    }
    if (alive.IsCancelled())
        co_return;
    flushing = false;
    if (refusal)
        logger.Warn(QStringLiteral("[AnalyticsEventsService] Flush failed (%1); dropped %2 event(s).")
                        .arg(refusal->Key)
                        .arg(count));
    if (failure)
        logger.Error(failure, QStringLiteral("[AnalyticsEventsService] Flush failed unexpectedly."));
}

Task<> AnalyticsEventsService::FlushRegularly(CancellationToken token)
{
    while (true)
    {
        co_await FrameLoop::Current().Delay(FlushIntervalSeconds, token);
        co_await FlushAsync(token);
        // FlushAsync swallows Cancelled, so the loop has to ask the token itself before another
        // round.
        token.ThrowIfCancelled();
    }
}

void AnalyticsEventsInstaller::InstallBindings(Container& container)
{
    container.Single<AnalyticsEventsGameServerApi, RpcServices>().As<IAnalyticsEventsApi>();
    container.Single<AnalyticsEventsService>(&Wire<AnalyticsEventsService>);
}
