/*
 * Checks which batches of events the server takes, thins out or refuses, all sent by one guest
 * through the same call.
 */
#include "tests/localserver/ServerTest.h"

TEST_F(ServerTest, OnlyEventsThatTheServerWantsAreKept)
{
    const QByteArray token = SignIn("a-guest-of-the-house");
    const auto event = [](const Json& type, const Json& payload) {
        return Json{{"eventType", type}, {"payload", payload}};
    };
    const auto track = [&](const Json& events) {
        Json request = Json::object();
        request["events"] = events;
        return Rpc(token, "analytics_track_events", request);
    };
    const Json view = event("screen_view", {{"screen", "menu"}, {"tab", "play"}});
    // "secret" is dropped without an error, so three events sent give 2 accepted.
    EXPECT_EQ(track({view, event("secret", Json::object()), event("match_skip", Json::object())}).body["accepted"], 2);

    const Json tooMany(51, view);
    // One malformed event refuses the whole batch, even next to a good one, while an unknown type
    // as above merely goes uncounted. An empty batch and one of 51 events are refused too.
    const Json refused[] = {Json::array(),
                            "text",
                            {view, "text"},
                            {view, event(7, Json::object())},
                            {view, event("screen_view", "text")},
                            {view, event("screen_view", {{"half", 1}, {"minute", "2"}})},
                            {view, event("screen_view", {{"screen", std::string(201, 'x')}, {"tab", "play"}})},
                            tooMany};
    for (const Json& events : refused)
        EXPECT_EQ(track(events).Error(), "common.validation") << events.dump().substr(0, 99);
}
