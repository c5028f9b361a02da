/*
 * Stores what games report in batches: TrackEvents checks the form of an event and then writes a
 * row if its kind is known.
 */
#include "localserver/core/Procedures.h"

#include <set>

namespace {
constexpr std::size_t mostEvents = 50;
constexpr std::size_t mostParameters = 64;
// In QString characters, for a parameter's name as well as its value.
constexpr qsizetype longestValue = 200;

[[noreturn]] void Refuse()
{
    throw Refusal("VALIDATION_ERROR", "common.validation");
}

/// What players do, as their games tell it. Of one kind or another only these are kept.
Json TrackEvents(Call& call)
{
    static const std::set<QString> kinds{"screen_view", "match_skip", "notification_opened"};
    const Json events = call.Get<Json>("events");
    if (!events.is_array() || events.empty() || events.size() > mostEvents)
        Refuse();
    int accepted = 0;
    for (const Json& event : events)
    {
        // On a value that is no object, find gives end(), so it may stand before the test for one.
        const auto type = event.find("eventType"), payload = event.find("payload");
        if (!event.is_object() || type == event.end() || !type->is_string() || payload == event.end() ||
            !payload->is_object() || payload->size() > mostParameters)
            Refuse();
        // Values must be strings; a number or a nested object refuses the call.
        for (const auto& [key, value] : payload->items())
            if (!value.is_string() || QString::fromStdString(key).size() > longestValue ||
                value.get<QString>().size() > longestValue)
                Refuse();
        // Skipped only after the checks, so a malformed event of an unknown kind still refuses the
        // call. Of three good events with one unknown kind, accepted is 2.
        if (!kinds.contains(type->get<QString>()))
            continue;
        call.data.Run("INSERT INTO analytics_events (account, at, type, payload) VALUES (?, ?, ?, ?)", call.account,
                      call.nowMs, type->get<QString>(), *payload);
        ++accepted;
    }
    return {{"accepted", accepted}};
}

const Feature analytics{{
    .schema = "CREATE TABLE IF NOT EXISTS analytics_events (id INTEGER PRIMARY KEY, account TEXT NOT NULL, "
              "at INTEGER NOT NULL, type TEXT NOT NULL, payload TEXT NOT NULL)",
    .procedures = {{"analytics_track_events", TrackEvents}},
}};
}
