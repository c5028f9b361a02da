/*
 * Plays one match from queue to result panel through MatchAnalytics and compares the text of each
 * reported event word for word. The fake reporter collects the events, while the league code and
 * week come from a LeagueService fed by a scripted server answer. The first event is sent before
 * the league has loaded and carries an empty code and week 0; the later ones share the loaded
 * values. Names, order of fields and wording are all part of the comparison, so a change in any of
 * them shows up here.
 */
#include "services/analytics/MatchAnalytics.h"
#include "services/league/LeagueService.h"
#include "tests/support/FakeAnalytics.h"
#include "tests/support/ScriptedServer.h"

#include <gtest/gtest.h>

TEST(MatchAnalyticsTest, EveryStepOfAMatchIsToldInFixedWords)
{
    ScriptedServer server;
    server.answers["league_get_active"] = R"({"leagueCode":"GOLD","currentWeek":4})";
    LeagueGameServerApi api(server.services, server.paid);
    LeagueService league(api, server.logger);
    FakeAnalytics reporter;
    MatchAnalytics match(reporter, league);
    // Takes the whole list and leaves an empty one behind, so each check sees only what was sent
    // since the check before. It needs at least one new event, because back() on an empty list is
    // undefined.
    const auto told = [&] { return std::exchange(reporter.events, {}).back().ToString(); };

    match.MatchQueued();
    EXPECT_EQ(told(), "match_queue Design {league_code:, week:0}"); // in no league yet
    // The load is started without being waited for; advancing the frames lets the scripted answer
    // arrive before the next event is built.
    Forget(league.EnsureLoadedAsync({}));
    server.frames.Advance(0.1);
    using enum MatchPhaseKind;
    using enum SwitchSource;
    const QString where = ", league_code:GOLD, week:4}";
    match.MatchStarted(1, true);
    EXPECT_EQ(told(), "match_start Design {speed:x1, is_home:yes" + where);
    match.SpeedPopupOpened(0.5, 1, PreMatch, 0);
    EXPECT_EQ(told(), "hud_speed_open Design {current:x1, half:1, phase:prematch, minute:0" + where);
    // Speeds are told in steps: 8 becomes x4, 3 becomes x2, and the 0.5 above became x1. The new
    // speed comes first, the old one second.
    match.SpeedChanged(8, 3, 2, FastForward, 60);
    EXPECT_EQ(told(), "hud_speed_change Design {speed:x4, from:x2, half:2, phase:fastforward, minute:60" + where);
    const QString skip = " Design {phase:playing, half:1, score_state:behind, speed:x2, score_user:0, score_opp:1, "
                         "minute:30" +
                         where;
    // The user's 0 against 1 gives score_state:behind. The three skip events differ in name only,
    // so they share one expected text.
    match.SkipOpened(Playing, 1, 0, 1, 2, 30);
    EXPECT_EQ(told(), "hud_skip_open" + skip);
    match.SkipConfirmed(Playing, 1, 0, 1, 2, 30);
    EXPECT_EQ(told(), "hud_skip_confirm" + skip);
    match.SkipCancelled(Playing, 1, 0, 1, 2, 30);
    EXPECT_EQ(told(), "hud_skip_cancel" + skip);
    match.TabSelected(HudTabKind::Stats, 1, Playing, 5);
    EXPECT_EQ(told(), "hud_tab Design {tab:stats, half:1, phase:playing, minute:5" + where);
    match.SwitchOpened(HalfTime, 1);
    EXPECT_EQ(told(), "hud_switch_open Design {source:half_time, half:1" + where);
    match.SwitchApplied(2, true, false, Hud, 2);
    EXPECT_EQ(told(), "hud_switch_apply Design {subs:2, formation:changed, captain:kept, source:hud, half:2" + where);
    match.SwitchClosed(false, SwitchExit::Back, Hud, 2);
    EXPECT_EQ(told(), "hud_switch_close Design {had_changes:no, exit:back, source:hud, half:2" + where);
    // An empty error key keeps its field, with nothing after the colon.
    match.SwitchFailed(true, Hud, 2, {});
    EXPECT_EQ(told(), "hud_switch_fail Design {network:yes, source:hud, half:2, error_key:" + where);
    match.HalfEnded(1, true, 4, 2, 2, 45);
    EXPECT_EQ(told(), "match_half_end Design {half:1, skipped:yes, speed_end:x4, score_state:level, score_user:2, "
                      "score_opp:2, minute:45" +
                          where);
    match.MatchEnded(false, 1, 0, 1);
    EXPECT_EQ(told(), "match_end Design {result:loss, skipped:no, speed_end:x1, score_user:0, score_opp:1" + where);
    match.MatchAbandoned(Playing, 2, false, 3, 1, 80);
    EXPECT_EQ(told(), "match_abandon Design {phase:playing, half:2, skipped:no, score_state:ahead, minute:80" + where);
    match.ContinueClicked(true, false, 2, 2);
    EXPECT_EQ(told(), "hud_continue Design {mode:full_time, result:draw, skipped:no" + where);
    match.ResultPanelShown(ResultPanelKind::PlayerEnergy, 1, 0);
    EXPECT_EQ(told(), "result_panel Design {panel:player_energy, result:win" + where);
    // The cast value 9 is told with the general word "result" instead of failing.
    match.ResultPanelShown(ResultPanelKind(9), 1, 0);
    EXPECT_EQ(told(), "result_panel Design {panel:result, result:win" + where);
}
