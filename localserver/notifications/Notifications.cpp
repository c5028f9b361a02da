/*
 * Builds the list of reminders for the device: one for the moment the energy is full and one for
 * each evening. Times are absolute milliseconds, worked out from the call's own clock.
 */
#include "localserver/core/ServerSettings.h"
#include "localserver/wallet/Wallet.h"

#include <QDateTime>
#include <QTimeZone>

namespace {
/// Reminders that the device shows by itself while the game is closed. It drops what is due already, so each names its
/// next time.
Json GetSchedule(Call& call)
{
    Json notifications = Json::array();
    const auto add = [&](int id, const char* key, const char* title, const char* body, qint64 at, const char* repeat) {
        notifications.push_back({{"id", id},
                                 {"key", key},
                                 {"title", title},
                                 {"body", body},
                                 {"fireAtMs", at},
                                 {"repeat", repeat},
                                 {"data", {{"screen", "play"}}}});
    };
    // Energy that is full already gets no reminder.
    if (const qint64 fullAt = Wallet::EnergyFullAtMs(call); fullAt > call.nowMs)
        add(1001, "energy_full", "انرژی باشگاهت پر شد!", "وقت بازی بعدیه", fullAt, "none");
    // 12600 seconds are 3 hours 30 minutes, a fixed offset without summer time.
    const QTimeZone tehran(12600);
    QDateTime evening = QDateTime::fromMSecsSinceEpoch(call.nowMs, tehran);
    evening.setTime(QTime(20, 0));
    // At 19:00 in Tehran the reminder is for today; at 20:00 sharp or later it moves to tomorrow,
    // so the time sent is always ahead.
    if (evening.toMSecsSinceEpoch() <= call.nowMs)
        evening = evening.addDays(1);
    add(1002, "daily", "تیمت منتظرته!", "امشب هم یه بازی خوب داریم", evening.toMSecsSinceEpoch(), "daily");
    return {{"mode", "local"}, {"serverNowMs", call.nowMs}, {"notifications", notifications}};
}

const Feature notifications{{.procedures = {{"notifications_get_schedule", GetSchedule}}}};
}
