/*
 * Stores players' feedback and tells clients whether it is open. Submit and the public
 * configuration read the same setting, so a test switch changes both at once.
 */
#include "localserver/core/Procedures.h"
#include "localserver/core/ServerSettings.h"

namespace {
constexpr int bestRating = 3;
constexpr int longestMessage = 2000;
constexpr int longestContact = 200;

Json Submit(Call& call)
{
    // Comes before the fields are read, so a closed form gives this refusal whatever the body
    // holds.
    if (!call.settings.feedbackEnabled)
        throw Refusal("PERMISSION_DENIED", "feedback.disabled");
    const int rating = call.Get<int>("rating");
    const QString message = call.Get<QString>("message");
    const QString contact = call.Get<QString>("contact", {});
    // Trimming only serves to detect a blank message; the text is measured and stored as it was
    // sent.
    if (rating < 0 || rating > bestRating || message.trimmed().isEmpty() || message.size() > longestMessage ||
        contact.size() > longestContact)
        throw Refusal("VALIDATION_ERROR", "common.validation");
    // An overlong version is cut to 200 characters, where an overlong message or contact is
    // refused.
    call.data.Run("INSERT INTO feedback VALUES (?, ?, ?, ?, ?, ?)", call.account, call.nowMs, rating, contact, message,
                  call.Get<QString>("appVersion").left(longestContact));
    return {{"ok", true}};
}

const Feature feedback{{
    .schema = "CREATE TABLE IF NOT EXISTS feedback (account TEXT NOT NULL, at INTEGER NOT NULL, rating INTEGER NOT "
              "NULL, contact TEXT, message TEXT NOT NULL, appVersion TEXT NOT NULL)",
    .procedures = {{"feedback_submit", Submit}},
    .publicConfig = [](Call& call) -> Json {
        return {{"feedback",
                 {{"feedback_settings",
                   {{"enabled", call.settings.feedbackEnabled}, {"cooldownSeconds", 600}, {"maxCount", 100}}}}}};
    },
}};
}
