/*
 * Builds the analytics events of a league match and passes them to the reporter. The public
 * methods are independent of each other: each takes the state of the match as arguments, turns
 * enums, speeds and scores into fixed words through the helpers at the top, and ends in the
 * private Track. Track adds the league and its week and sends the event, so nothing may go to the
 * reporter around it. No match state is kept between calls.
 */
#include "services/analytics/MatchAnalytics.h"

#include "services/league/LeagueService.h"

namespace {
using Words = AnalyticsEventBuilder;

// Speeds fall into three steps by their lower bound: 4 and more is "x4", 2 up to below 4 is "x2",
// the rest "x1". So 3 is reported as "x2" and 1.5 as "x1".
const char* LabelOf(float speed)
{
    return speed >= 4 ? "x4" : speed >= 2 ? "x2" : "x1";
}
// The words go into the events, so renaming one splits a report into old and new values. A phase
// added to the enum reads as "playing" until it gets its own case.
const char* LabelOf(MatchPhaseKind phase)
{
    return phase == MatchPhaseKind::PreMatch      ? "prematch"
           : phase == MatchPhaseKind::FastForward ? "fastforward"
                                                  : "playing";
}
// Whatever is not half time counts as the HUD.
const char* LabelOf(SwitchSource source)
{
    return source == SwitchSource::HalfTime ? "half_time" : "hud";
}
const char* LabelOf(SwitchExit exit)
{
    return exit == SwitchExit::Back ? "back" : "cancel";
}
const char* LabelOf(HudTabKind tab)
{
    return tab == HudTabKind::Stats ? "stats" : "players";
}
const char* LabelOf(ResultPanelKind panel)
{
    switch (panel)
    {
    case ResultPanelKind::Reward:
        return "reward";
    case ResultPanelKind::PlayerLevels:
        return "player_levels";
    case ResultPanelKind::PlayerEnergy:
        return "player_energy";
    // Covers Result itself and also a kind that has no case of its own.
    default:
        return "result";
    }
}
const char* Changed(bool isChanged)
{
    return isChanged ? "changed" : "kept";
}
// The score from the user's side while the match may still go on: 2:1 is "ahead", 1:2 "behind",
// 1:1 "level".
const char* ScoreState(int user, int opponent)
{
    return user > opponent ? "ahead" : user < opponent ? "behind" : "level";
}
// Compares like ScoreState but in the words of a final result: 2:1 is "win", 1:1 "draw".
const char* ResultOf(int user, int opponent)
{
    return user > opponent ? "win" : user < opponent ? "loss" : "draw";
}
}

void MatchAnalytics::MatchQueued()
{
    Track(Words("match_queue"));
}

void MatchAnalytics::MatchStarted(float speed, bool isHome)
{
    Track(Words("match_start").With("speed", LabelOf(speed)).With("is_home", isHome));
}

void MatchAnalytics::SpeedPopupOpened(float current, int half, MatchPhaseKind phase, int minute)
{
    Track(Words("hud_speed_open")
              .With("current", LabelOf(current))
              .With("half", half)
              .With("phase", LabelOf(phase))
              .With("minute", minute));
}

// The new speed comes first, the old one second. Both pass through the same steps, so a change
// from 2 to 3 reads as "x2" from "x2".
void MatchAnalytics::SpeedChanged(float speed, float from, int half, MatchPhaseKind phase, int minute)
{
    Track(Words("hud_speed_change")
              .With("speed", LabelOf(speed))
              .With("from", LabelOf(from))
              .With("half", half)
              .With("phase", LabelOf(phase))
              .With("minute", minute));
}

// Opening, confirming and cancelling a skip share TrackSkip and thus the same fields, so the three
// events can be compared directly.
void MatchAnalytics::SkipOpened(MatchPhaseKind phase, int half, int scoreUser, int scoreOpponent, float speed,
                                int minute)
{
    TrackSkip("hud_skip_open", phase, half, scoreUser, scoreOpponent, speed, minute);
}

void MatchAnalytics::SkipConfirmed(MatchPhaseKind phase, int half, int scoreUser, int scoreOpponent, float speed,
                                   int minute)
{
    TrackSkip("hud_skip_confirm", phase, half, scoreUser, scoreOpponent, speed, minute);
}

void MatchAnalytics::SkipCancelled(MatchPhaseKind phase, int half, int scoreUser, int scoreOpponent, float speed,
                                   int minute)
{
    TrackSkip("hud_skip_cancel", phase, half, scoreUser, scoreOpponent, speed, minute);
}

void MatchAnalytics::TrackSkip(const char* eventName, MatchPhaseKind phase, int half, int scoreUser, int scoreOpponent,
                               float speed, int minute)
{
    // Carries the score twice: as a word for grouping and as goals for detail. At 0:2 that is
    // "behind", 0 and 2. Both come from the same two arguments and so cannot disagree.
    Track(Words(eventName)
              .With("phase", LabelOf(phase))
              .With("half", half)
              .With("score_state", ScoreState(scoreUser, scoreOpponent))
              .With("speed", LabelOf(speed))
              .With("score_user", scoreUser)
              .With("score_opp", scoreOpponent)
              .With("minute", minute));
}

void MatchAnalytics::TabSelected(HudTabKind tab, int half, MatchPhaseKind phase, int minute)
{
    Track(Words("hud_tab")
              .With("tab", LabelOf(tab))
              .With("half", half)
              .With("phase", LabelOf(phase))
              .With("minute", minute));
}

void MatchAnalytics::SwitchOpened(SwitchSource source, int half)
{
    Track(Words("hud_switch_open").With("source", LabelOf(source)).With("half", half));
}

void MatchAnalytics::SwitchApplied(int substitutions, bool formationChanged, bool captainChanged, SwitchSource source,
                                   int half)
{
    // Formation and captain are told only as "changed" or "kept", while substitutions are a count.
    Track(Words("hud_switch_apply")
              .With("subs", substitutions)
              .With("formation", Changed(formationChanged))
              .With("captain", Changed(captainChanged))
              .With("source", LabelOf(source))
              .With("half", half));
}

void MatchAnalytics::SwitchClosed(bool hadChanges, SwitchExit exit, SwitchSource source, int half)
{
    Track(Words("hud_switch_close")
              .With("had_changes", hadChanges)
              .With("exit", LabelOf(exit))
              .With("source", LabelOf(source))
              .With("half", half));
}

// `isNetwork` is the caller's judgement and is passed on as it is; `errorKey` goes along in either
// case.
void MatchAnalytics::SwitchFailed(bool isNetwork, SwitchSource source, int half, const QString& errorKey)
{
    Track(Words("hud_switch_fail")
              .With("network", isNetwork)
              .With("source", LabelOf(source))
              .With("half", half)
              .With("error_key", errorKey));
}

// Uses the state of the score, not a result, because a half can end with the match still
// undecided.
void MatchAnalytics::HalfEnded(int half, bool skipped, float speedEnd, int scoreUser, int scoreOpponent, int minute)
{
    Track(Words("match_half_end")
              .With("half", half)
              .With("skipped", skipped)
              .With("speed_end", LabelOf(speedEnd))
              .With("score_state", ScoreState(scoreUser, scoreOpponent))
              .With("score_user", scoreUser)
              .With("score_opp", scoreOpponent)
              .With("minute", minute));
}

void MatchAnalytics::MatchEnded(bool skipped, float speedEnd, int scoreUser, int scoreOpponent)
{
    Track(Words("match_end")
              .With("result", ResultOf(scoreUser, scoreOpponent))
              .With("skipped", skipped)
              .With("speed_end", LabelOf(speedEnd))
              .With("score_user", scoreUser)
              .With("score_opp", scoreOpponent));
}

// Tells the score only as a word: 0:1 and 0:3 are both "behind". An abandoned match gets no win or
// loss.
void MatchAnalytics::MatchAbandoned(MatchPhaseKind phase, int half, bool skipped, int scoreUser, int scoreOpponent,
                                    int minute)
{
    Track(Words("match_abandon")
              .With("phase", LabelOf(phase))
              .With("half", half)
              .With("skipped", skipped)
              .With("score_state", ScoreState(scoreUser, scoreOpponent))
              .With("minute", minute));
}

// At half time the result is only that of the score so far: 1:0 is sent as "win" with mode
// "half_time". Read it together with the mode.
void MatchAnalytics::ContinueClicked(bool isFullTime, bool skipped, int scoreUser, int scoreOpponent)
{
    Track(Words("hud_continue")
              .With("mode", isFullTime ? "full_time" : "half_time")
              .With("result", ResultOf(scoreUser, scoreOpponent))
              .With("skipped", skipped));
}

void MatchAnalytics::ResultPanelShown(ResultPanelKind panel, int scoreUser, int scoreOpponent)
{
    Track(Words("result_panel").With("panel", LabelOf(panel)).With("result", ResultOf(scoreUser, scoreOpponent)));
}

// Takes the builder by value, so the league fields are added to its own copy before Build.
void MatchAnalytics::Track(AnalyticsEventBuilder event)
{
    // The league is looked up anew for each event, so an event sent after the week has moved on
    // names the new week. Without a current league the event still goes out, with an empty code
    // and week 0.
    const auto& current = league.Current();
    reporter.Track(event.With("league_code", current ? current->LeagueCode : QString())
                       .With("week", current ? current->CurrentWeek : 0)
                       .Build());
}
