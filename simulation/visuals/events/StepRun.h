#pragma once

#include "engine/tasks/Task.h"
#include "simulation/visuals/MatchVisualContext.h"

/// One showing of an event, from its step to the next. Moments are seconds since the step began, and every phase lasts
/// until its moment: a phase that begins a frame late still ends in time, and the next event finds the ball at its
/// man's feet.
class StepRun
{
public:
    static constexpr double SPRINT = 2;      // times the run speed
    static constexpr double BALL_SPEED = 40; // at most, at nominal speed

    StepRun(MatchVisualContext& context, const CancellationToken& token);
    ~StepRun() { End(), --*openRuns; }
    StepRun(const StepRun&) = delete;

    MatchVisualContext& Context;
    const double Duration; // until the next step

    double Left(double moment) const;
    /// How far a man gets by then. Any faster, and he would no longer look like one.
    double Reach(double moment) const { return SPRINT * Context.RunSpeed() * Left(moment); }
    void Move(const PlayerPointer& player, QPointF target, double moment,
              std::source_location site = std::source_location::current());
    void Roll(QPointF target, double moment, Ease ease = QEasingCurve::Linear);
    void Dribble(const PlayerPointer& carrier, QPointF target, double moment);
    /// Sends him there at a speed, whatever the step; how long he takes.
    double Send(const PlayerPointer& player, QPointF target, double speed,
                std::source_location site = std::source_location::current());
    /// Ends as cancelled when the next event has come.
    Task<> Until(double moment) const;

    /// What must happen however this ends, once. Cut off, it happens at once, before the next event begins: the pitch
    /// may be gone when a waiting coroutine hears of it.
    using Ending = std::shared_ptr<std::function<void()>>;
    Ending AtEnd(std::function<void()> action);
    /// The same, but now.
    static void Now(const Ending& ending);

    /// All men stand still by themselves until the end.
    Ending HoldBrains();
    /// The match clock rests: the next event waits.
    Ending RestClock();
    /// When something takes longer than until the moment, the clock rests for the difference.
    void MakeTime(double seconds, double moment);
    /// The least time in which an eye can follow the ball there.
    double FlightTime(QPointF target) const
    {
        return Distance(Context.Ball.BallPosition(), target) / (BALL_SPEED * Context.MatchSpeed);
    }
    double SprintTime(const PlayerPointer& player, QPointF target) const
    {
        return Distance(player->Position(), target) / (SPRINT * Context.RunSpeed());
    }
    Ending PauseEngine();
    /// Waits in a pause, which the step's moments don't count.
    Task<> WaitAside(double seconds);

private:
    void End();
    void CutOff();
    static Task<> NowAfter(double seconds, Ending ending, CancellationToken token);

    CancellationToken token;
    std::shared_ptr<int> openRuns;
    double began;
    std::vector<Tween> moves;
    std::vector<Ending> endings;
    Subscription link;
};
