/*
 * Turns the moments of one event into timed tweens and waits. Moments are measured from began,
 * which moves later whenever extra time is taken, so what follows keeps its spacing. Tweens
 * started here are collected for a cut-off to kill, and endings for whichever comes first: an
 * early call, the cut-off or the destructor.
 */
#include "simulation/visuals/events/StepRun.h"

#include "engine/frames/FrameLoop.h"
#include "simulation/visuals/MatchFieldViewer.h"

#include <algorithm>

// link is initialised last, so everything CutOff touches exists before the token can call it.
StepRun::StepRun(MatchVisualContext& context, const CancellationToken& token)
    : Context(context),
      Duration(context.StepDuration),
      token(token),
      openRuns(context.OpenRuns),
      began(context.StepBegan),
      link(token.Register([this] { CutOff(); }))
{
    ++*openRuns;
}

double StepRun::Left(double moment) const
{
    return std::max(began + moment - FrameLoop::Current().GameTime(), 0.0);
}

void StepRun::Move(const PlayerPointer& player, QPointF target, double moment, std::source_location site)
{
    moves.push_back(player->MoveTo(target, Left(moment), site));
}

void StepRun::Roll(QPointF target, double moment, Ease ease)
{
    moves.push_back(Context.Ball.MoveTo(target, Left(moment), std::move(ease)));
}

void StepRun::Dribble(const PlayerPointer& carrier, QPointF target, double moment)
{
    Context.Ball.Dribble(*carrier, ClampDistance(carrier->Position(), target, Reach(moment)), Left(moment),
                         Context.Physics);
    moves.push_back(carrier->CurrentMove());
    moves.push_back(Context.Ball.CurrentMove());
}

double StepRun::Send(const PlayerPointer& player, QPointF target, double speed, std::source_location site)
{
    const double seconds = Distance(player->Position(), target) / std::max(speed, 0.01);
    moves.push_back(player->MoveAtSpeed(target, speed, site));
    return seconds;
}

Task<> StepRun::Until(double moment) const
{
    const double left = Left(moment);
    return left > 0 ? FrameLoop::Current().Delay(left, token) : Done();
}

// Shifts began by the time that really passed, not by the seconds asked for, since a frame may
// overshoot them.
Task<> StepRun::WaitAside(double seconds)
{
    const double before = FrameLoop::Current().GameTime();
    co_await FrameLoop::Current().Delay(seconds, token);
    began += FrameLoop::Current().GameTime() - before;
}

StepRun::Ending StepRun::AtEnd(std::function<void()> action)
{
    return endings.emplace_back(std::make_shared<std::function<void()>>(std::move(action)));
}

// Empties the shared function before calling it, so the copy left in endings does nothing when End
// comes to it.
void StepRun::Now(const Ending& ending)
{
    if (const auto action = std::exchange(*ending, nullptr))
        action();
}

StepRun::Ending StepRun::HoldBrains()
{
    Context.Field.HoldBrains();
    return AtEnd([this] { Context.Field.ReleaseBrains(); });
}

StepRun::Ending StepRun::RestClock()
{
    Context.Field.RestClock();
    return AtEnd([this] { Context.Field.WakeClock(); });
}

void StepRun::MakeTime(double seconds, double moment)
{
    const double late = seconds - Left(moment);
    if (late <= 0)
        return;
    // With 2 seconds needed and 1.5 left, began moves 0.5 later, so Left(moment) becomes 2 while
    // the clock rests for that 0.5.
    began += late;
    Forget(NowAfter(late, RestClock(), token));
}

Task<> StepRun::NowAfter(double seconds, Ending ending, CancellationToken token)
{
    co_await FrameLoop::Current().Delay(seconds, token);
    Now(ending);
}

StepRun::Ending StepRun::PauseEngine()
{
    Context.Field.PauseEngine();
    return AtEnd([this] { Context.Field.ResumeEngine(); });
}

void StepRun::End()
{
    link.Detach();
    // The list is taken out first, so the destructor finds it empty after a cut-off.
    for (const Ending& ending : std::exchange(endings, {}))
        Now(ending);
}

void StepRun::CutOff()
{
    for (Tween& move : moves)
        move.Kill();
    End();
}
