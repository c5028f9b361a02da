/*
 * Checks tweens and sequences by moving a FrameLoop on by hand and looking at what they have
 * written. Most tests build on `Line`, whose linear run from 0 to 1 makes `value` equal to the
 * share of time passed, and on `Say`, which logs callbacks into `said` so that their order can be
 * compared as one string. A tween does its work during `Advance` or `Update`, or at once in calls
 * such as `GoTo` and `Complete`. Handles are often dropped right away, and the tween runs on
 * without them.
 */
#include "engine/motion/Tween.h"
#include "engine/frames/FrameLoop.h"
#include "engine/motion/Offset.h"
#include "engine/random/Random.h"

#include <QQuickItem>

#include <gtest/gtest.h>

#include <string>

namespace {
class TweenTest : public testing::Test
{
protected:
    std::function<void(const double&)> Keep()
    {
        return [this](double now) { value = now; };
    }
    // Each word gets a space after it, so expected logs end with one too.
    std::function<void()> Say(std::string word)
    {
        return [this, word = std::move(word)] { said += word + " "; };
    }
    Tween Line(double seconds, double to = 1)
    {
        return Tween::Float(0, to, seconds, Keep()).SetEase(QEasingCurve::Linear);
    }

    // Where the item really appears, with all its transforms, which `x()` and `y()` alone would
    // not show.
    static QPointF Drawn(const QQuickItem& item) { return item.mapToScene({0, 0}); }

    FrameLoop frames;
    // Lies outside the 0 to 1 of `Line`, so -1 means that nothing has been written yet.
    double value = -1;
    std::string said;
};
}

TEST_F(TweenTest, RunsWithItsEaseToItsEndAndSaysSoOnce)
{
    Tween::Float(10, 20, 1, Keep()).OnStart(Say("start")).OnComplete(Say("end"));
    EXPECT_EQ(value, -1) << "nothing moves before the next frame";
    frames.Advance(0.5);
    // Out-quad at half time is 1 - 0.5 * 0.5 = 0.75, so 10 + 10 * 0.75 = 17.5.
    EXPECT_NEAR(value, 17.5, 0.01) << "out-quad";
    frames.Advance(1);
    EXPECT_EQ(value, 20);
    EXPECT_EQ(said, "start end ");
}

TEST_F(TweenTest, EasesReachTheirEndsAndKeepTheirShape)
{
    for (int type = QEasingCurve::Linear; type < QEasingCurve::BezierSpline; ++type)
    {
        const Ease ease{QEasingCurve::Type(type)};
        // The sine and cosine curves do not run from 0 to 1, so they are compared with themselves,
        // which only rules out NaN.
        const bool comesBack = type >= QEasingCurve::SineCurve;
        EXPECT_NEAR(ease.At(0), comesBack ? ease.At(0) : 0, 1e-9) << type;
        EXPECT_NEAR(ease.At(1), comesBack ? ease.At(1) : 1, 1e-3) << type;
    }
    EXPECT_GT(Ease::OutBack(3).At(0.5), Ease::OutBack(1).At(0.5));
    // Both control points lie on the diagonal, so the curve is a straight line.
    EXPECT_NEAR(Ease::Bezier({0.25, 0.25}, {0.75, 0.75}).At(0.5), 0.5, 1e-3);
    const Ease keys = Ease::Keys({{0, 0, 0, 0}, {0.5, 1, 0, 0}, {1, 0.5, 0, 0}});
    // Midway between two keys the result is the mean of their values: (0 + 1) / 2 and (1 + 0.5) /
    // 2. Past the last key its value stays.
    EXPECT_DOUBLE_EQ(keys.At(0.25), 0.5);
    EXPECT_DOUBLE_EQ(keys.At(0.75), 0.75);
    EXPECT_DOUBLE_EQ(keys.At(2), 0.5);
}

TEST_F(TweenTest, LoopsRestartTurnOrAdd)
{
    struct Case
    {
        LoopKind kind;
        double at1_25, end;
    };
    // At 1.25 the second round is a quarter done: 0.25 from the start, 1 - 0.25 on the way back,
    // or 1 + 0.25 when adding. The third round runs forward again, so only Add ends elsewhere, at
    // 3.
    for (const Case& c :
         {Case{LoopKind::Restart, 0.25, 1}, Case{LoopKind::BackAndForth, 0.75, 1}, Case{LoopKind::Add, 1.25, 3}})
    {
        said.clear();
        Line(1).SetLoops(3, c.kind).OnStepComplete(Say("step")).OnComplete(Say("end"));
        frames.Advance(1.25);
        EXPECT_NEAR(value, c.at1_25, 1e-4);
        frames.Advance(2);
        EXPECT_NEAR(value, c.end, 1e-9);
        EXPECT_EQ(said, "step step step end ");
    }
}

TEST_F(TweenTest, ASequenceKeepsItsOrderHoweverLongAFrameTakes)
{
    // The times are first 0, b 0.2, early 0.3, a and half 0.5, last 1. At 0.5 the end of the tween
    // comes before the callback appended after it.
    const auto build = [this] {
        said.clear();
        return Sequence()
            .Append(Line(0.5).OnComplete(Say("a")))
            .Join(Line(0.2).OnComplete(Say("b")))
            .AppendCallback(Say("half"))
            .AppendInterval(0.5)
            .AppendCallback(Say("last"))
            .InsertCallback(0, Say("first"))
            .InsertCallback(0.3, Say("early"));
    };
    const std::string wanted = "first b early a half last ";
    build();
    frames.Advance(1.1);
    EXPECT_EQ(said, wanted);
    build();
    // A single frame far longer than the sequence must give the same order.
    frames.Update(5);
    EXPECT_EQ(said, wanted);
    Sequence jump = build();
    frames.Advance(0.25);
    // The jump from 0.25 to 0.6 runs what lies between, early, a and half, but not last at 1.
    jump.GoTo(0.6);
    EXPECT_EQ(said, "first b early a half ");
    frames.Advance(1);
    EXPECT_EQ(said, wanted);
}

TEST_F(TweenTest, ARepeatedSequenceRunsItsCallbacksEachTimeAlsoOnTheWayBack)
{
    const auto build = [this](LoopKind kind) {
        said.clear();
        Sequence().Append(Line(1)).InsertCallback(0.25, Say("a")).InsertCallback(0.75, Say("b")).SetLoops(3, kind);
    };
    build(LoopKind::Restart);
    // One frame covers two full rounds and 0.9 of the third, which has passed both callbacks
    // again.
    frames.Update(2.9);
    EXPECT_NEAR(value, 0.9, 1e-4);
    EXPECT_EQ(said, "a b a b a b ");
    build(LoopKind::BackAndForth);
    frames.Advance(1.5);
    EXPECT_NEAR(value, 0.5, 1e-4);
    frames.Advance(2);
    // The second round runs backwards and meets b before a, so each word appears twice in a row at
    // the turns.
    EXPECT_EQ(said, "a b b a a b ");
}

TEST_F(TweenTest, ASequenceThatAddsGoesOnFromWhereItEnded)
{
    Sequence().Append(Line(1)).SetLoops(2, LoopKind::Add);
    frames.Advance(1.5);
    EXPECT_NEAR(value, 1.5, 1e-4);
}

TEST_F(TweenTest, ANestedSequenceRunsInTheTimeOfTheOuterOne)
{
    Sequence inner;
    inner.Append(Line(0.4)).AppendCallback(Say("inner"));
    Sequence().AppendInterval(0.5).Append(inner).InsertCallback(0.7, Say("outer"));
    frames.Update(0.6);
    // The inner sequence starts at 0.5, so at 0.6 it has run 0.1 of its 0.4. Its callback is due
    // at 0.9, after the outer one at 0.7.
    EXPECT_NEAR(value, 0.25, 1e-4);
    frames.Update(1);
    EXPECT_EQ(said, "outer inner ");
}

TEST_F(TweenTest, APauseInsideACallbackStopsThereAndGoesOnLater)
{
    Sequence sequence;
    sequence.Append(Line(1))
        .InsertCallback(0.5,
                        [&] {
                            said += "pause ";
                            sequence.Pause();
                        })
        .InsertCallback(0.6, Say("later"));
    // The frame would reach 0.9, but the pause at 0.5 drops the rest of it, and the callback at
    // 0.6 must wait.
    frames.Update(0.9);
    EXPECT_NEAR(value, 0.5, 1e-4);
    frames.Advance(1);
    EXPECT_EQ(said, "pause ");
    sequence.Resume();
    // Goes on from 0.5 to 0.7, past the callback at 0.6.
    frames.Advance(0.2);
    EXPECT_EQ(said, "pause later ");
}

TEST_F(TweenTest, KillStaysAndCompleteJumpsToTheEnd)
{
    Tween stays = Line(1).OnComplete(Say("end")).OnKill(Say("kill"));
    frames.Advance(0.5);
    stays.Kill();
    // Has no effect on a killed tween: the value stays at 0.5 and "end" is not said.
    stays.Complete();
    EXPECT_NEAR(value, 0.5, 1e-4);
    EXPECT_EQ(said, "kill ");
    Tween jumps = Sequence().Append(Line(1)).InsertCallback(0.5, Say("half")).OnComplete(Say("end"));
    // No frame has passed yet, and still the callback on the way runs before the end. The second
    // call does nothing.
    jumps.Complete();
    jumps.Complete();
    EXPECT_EQ(value, 1);
    EXPECT_EQ(said, "kill half end ");
    frames.Advance(2);
    EXPECT_EQ(said, "kill half end ");
}

TEST_F(TweenTest, WhateverHappensToARunningTweenCountsFromTheNextFrame)
{
    Tween tween = Line(1).SetLoops(2, LoopKind::BackAndForth);
    frames.Advance(0.5);
    tween.GoTo(0.25);
    // `GoTo` writes the value at once, without waiting for a frame.
    EXPECT_NEAR(value, 0.25, 1e-9);
    frames.Advance(0.25);
    EXPECT_NEAR(value, 0.5, 1e-4);
    // 1.5 is halfway back; a further 0.25 leads to 1.75, where the value is 1 - 0.75 = 0.25.
    tween.GoTo(1.5);
    frames.Advance(0.25);
    EXPECT_NEAR(value, 0.25, 1e-4) << "on its way back";
    int updates = 0;
    tween.OnUpdate([&updates] { ++updates; });
    frames.Update(0.01);
    frames.Update(0.01);
    EXPECT_EQ(updates, 2);
    tween.Restart();
    frames.Advance(0.5);
    EXPECT_NEAR(value, 0.5, 1e-4);
}

TEST_F(TweenTest, TheTimeScaleChangesWhileItRunsAndUnscaledTweensIgnoreTheGame)
{
    Tween tween = Line(1);
    frames.Advance(0.25);
    tween.SetTimeScale(2);
    frames.Advance(0.25);
    // 0.25 at normal speed and 0.25 at double speed make 0.75; the time already passed is not
    // scaled afterwards.
    EXPECT_NEAR(value, 0.75, 1e-4);
    tween.Kill();
    // The game stands still now, so only an unscaled tween can move.
    frames.SetTimeScale(0);
    Line(1).SetUnscaled();
    frames.Advance(0.5);
    EXPECT_NEAR(value, 0.5, 1e-4);
}

TEST_F(TweenTest, EverythingDiesWithItsObject)
{
    auto item = std::make_unique<QQuickItem>();
    const Tween alone = Tween::X(item.get(), 100, 1).OnComplete(Say("end"));
    const Task<bool> waiting = alone.Finished();
    // Only the step that needs the item ends with it; the sequence still reaches its callback.
    Sequence().Append(Tween::Opacity(item.get(), 0, 1)).AppendCallback(Say("sequence goes on"));
    QObject widget;
    // The link is to the widget, which outlives the item, yet the tween must also end with the
    // item it moves.
    Tween::Scale(item.get(), 2, 1).SetLink(&widget).OnComplete(Say("touched a dead item"));
    frames.Advance(0.5);
    EXPECT_GT(item->x(), 0);
    item.reset();
    frames.Advance(2);
    EXPECT_EQ(said, "sequence goes on ");
    // Whoever waits for a tween whose object died gets a failure, not an answer of true or false.
    EXPECT_TRUE(waiting.HasFailed());
    EXPECT_FALSE(alone.IsRunning());
}

TEST_F(TweenTest, AllTweensOfOneObjectEndTogether)
{
    QQuickItem one, other;
    Tween::X(&one, 100, 1);
    Tween::Y(&one, 100, 1);
    Tween::X(&other, 100, 1).SetEase(QEasingCurve::Linear);
    frames.Advance(0.5);
    Tween::CompleteAllOf(&one);
    Tween::KillAllOf(&other);
    frames.Advance(1);
    EXPECT_EQ(one.position(), QPointF(100, 100));
    EXPECT_NEAR(other.x(), 50, 0.01);
    EXPECT_EQ(frames.Tweens().RunningCount(), 0);
}

TEST_F(TweenTest, SpeedRelativeAndDelay)
{
    QQuickItem item;
    item.setX(50);
    // Relative means from 50 to 150, and at a speed of 200 the distance of 100 takes 0.5. With the
    // delay the item is at 100 after 0.5 and at its goal after 0.75.
    Tween tween = Tween::X(&item, 100, 200).SetSpeedBased().SetRelative().SetEase(QEasingCurve::Linear).SetDelay(0.25);
    frames.Advance(0.25);
    EXPECT_NEAR(item.x(), 50, 0.01);
    frames.Advance(0.25);
    EXPECT_NEAR(item.x(), 100, 0.01);
    frames.Advance(0.25);
    EXPECT_EQ(item.x(), 150);
    EXPECT_TRUE(tween.IsComplete());
}

TEST_F(TweenTest, PunchAndShakeComeHome)
{
    QQuickItem item;
    item.setPosition({30, 40});
    SeededRandom random(3);
    Tween::PunchPosition(&item, {20, 0}, 0.5, {.vibration = 10, .elasticity = 0.5});
    double least = 30, most = 30;
    // Forty frames of 1/60 make about 0.67, longer than the punch of 0.5, so the item must be back
    // home after the loop.
    for (int i = 0; i < 40; ++i)
    {
        frames.Update(1.0 / 60);
        least = std::min(least, Drawn(item).x());
        most = std::max(most, Drawn(item).x());
    }
    // The push of 20 from 30 has to get past 45; the swing back goes below 30 but less than 10
    // beyond it.
    EXPECT_GT(most, 45);
    EXPECT_LT(least, 30);
    EXPECT_GT(least, 20);
    EXPECT_EQ(Drawn(item), QPointF(30, 40));
    Tween shake = Tween::ShakePosition(&item, 10, 0.5, {.vibration = 20, .fades = true}, random);
    frames.Advance(0.1);
    EXPECT_NE(Drawn(item), QPointF(30, 40));
    // Ending a shake early has to put the item back as well.
    shake.Kill();
    EXPECT_EQ(Drawn(item), QPointF(30, 40)) << "or the next one would tremble around another place";
}

TEST_F(TweenTest, SwingsAddUpAndLeaveNothingBehind)
{
    QQuickItem item;
    item.setSize({100, 100});
    SeededRandom random(3);
    const auto drawn = [&item] { return item.mapRectToScene({0, 0, 100, 100}); };
    Tween::Scale(&item, 2, 0.3);
    Tween::PunchScale(&item, 0.5, 0.4, {.vibration = 5, .elasticity = 0.5});
    frames.Advance(0.05); // While the first one is at its widest.
    EXPECT_GT(drawn().width(), 120);
    Tween::PunchScale(&item, 0.5, 0.4, {.vibration = 5, .elasticity = 0.5});
    Tween::PunchRotation(&item, 30, 0.4, {.vibration = 5, .elasticity = 0.5});
    Tween shake = Tween::ShakeRotation(&item, 30, 2, {}, random);
    frames.Advance(0.05);
    shake.Kill();
    // Outlasts the scale and every punch; the shake of 2 was killed above.
    frames.Advance(0.5);
    // An item of 100 scaled by 2 around its centre covers -50 to 150. Any remainder of a swing
    // would shift or turn this rectangle.
    EXPECT_EQ(drawn(), QRectF(-50, -50, 200, 200));
}

TEST_F(TweenTest, APathPassesItsPointsAtAnEvenSpeed)
{
    QQuickItem item;
    // The way is 100 + 300 = 400 long and takes 4, so the item covers 100 per second: at the
    // corner after 1, at y 100 after 2.
    Tween::Path(&item, {{100, 0}, {100, 300}}, 4, PathKind::Straight).SetEase(QEasingCurve::Linear);
    frames.Advance(1);
    EXPECT_NEAR(item.x(), 100, 0.1);
    frames.Advance(1);
    EXPECT_NEAR(item.y(), 100, 0.1);
    // Moving the item by hand midway must not change the path, which was fixed when it began.
    item.setPosition({0, 0});
    frames.Advance(3);
    EXPECT_EQ(item.position(), QPointF(100, 300));
}

TEST_F(TweenTest, AnAwaitedTweenTellsWhetherItReachedItsEnd)
{
    // Takes the tween and the log as parameters, so the waiting coroutine does not depend on
    // captures of the lambda.
    const auto wait = [](Tween tween, std::string* said) -> Task<> {
        const bool reached = co_await tween.Finished();
        *said += reached ? "reached " : "killed ";
    };
    Forget(wait(Line(0.5), &said));
    Tween killed = Line(0.5);
    Forget(wait(killed, &said));
    frames.Advance(0.25);
    killed.Kill();
    frames.Advance(0.5);
    EXPECT_EQ(said, "killed reached ");
}

TEST_F(TweenTest, ATweenMayStartAgainInsideItsOwnEnd)
{
    int rounds = 0;
    Tween tween = Line(0.5);
    tween.OnComplete([&] {
        // The ends fall at 0.5 and 1, and both start the tween again. At 1.25 the third run is
        // half done, so the ending must not undo a restart made inside it.
        if (++rounds < 3)
            tween.Restart();
    });
    frames.Advance(1.25);
    EXPECT_EQ(rounds, 2);
    EXPECT_NEAR(value, 0.5, 0.05);
}

TEST_F(TweenTest, WhatTakesNoTimeStillHappens)
{
    Line(0);
    // Even with no duration the value is written in a frame, not when the tween is made.
    frames.Advance(0.02);
    EXPECT_EQ(value, 1);
    value = -1;
    Sequence sequence;
    sequence.Append(Line(0)).OnComplete(Say("end"));
    frames.Advance(0.02);
    EXPECT_EQ(value, 1);
    EXPECT_EQ(said, "end ");
}

TEST_F(TweenTest, ASpeedIsMeasuredWhereTheWayBegins)
{
    QQuickItem item;
    // 200 at a speed of 100 takes 2, so half the way is done after 1.
    Tween::Path(&item, {{200, 0}}, 100, PathKind::Straight).SetSpeedBased().SetEase(QEasingCurve::Linear);
    frames.Advance(1);
    EXPECT_NEAR(item.x(), 100, 0.1);
    frames.Advance(1.1);

    // There and back: when the way back is added, the item still stands at its goal.
    item.setX(0);
    // Measured now, the way back would be 0 long. Measured at its start it is 100 long and takes
    // 1, so the item is at 50 after 1 and the callback comes at 1.5.
    Sequence()
        .Append(Tween::X(&item, 100, 0.5))
        .Append(Tween::X(&item, 0, 100).SetSpeedBased().SetEase(QEasingCurve::Linear))
        .AppendCallback(Say("back"));
    frames.Advance(1);
    EXPECT_NEAR(item.x(), 50, 0.1);
    EXPECT_EQ(said, "");
    frames.Advance(0.6);
    EXPECT_EQ(said, "back ");

    Tween::X(&item, 100, 100).SetSpeedBased().SetDelay(0.5).SetEase(QEasingCurve::Linear);
    frames.Advance(0.25);
    // Moved during the delay, so the tween sets out from 50. It starts at 0.5, and at 0.75 it has
    // covered 25.
    item.setX(50);
    frames.Advance(0.5);
    EXPECT_NEAR(item.x(), 75, 0.1);
}

TEST_F(TweenTest, AnEndlessTweenWithNowhereToGoLetsTheGameGoOn)
{
    QQuickItem item;
    // A round takes about 1e-12, so 0.1 would hold some 1e11 of them; stepping through each would
    // hang the frame.
    Tween::X(&item, 1e-10, 100).SetSpeedBased().SetLoops(0, LoopKind::BackAndForth);
    frames.Advance(0.1);
    EXPECT_NEAR(item.x(), 0, 1e-9);
}

TEST_F(TweenTest, AJumpInsideACallbackRunsTheRestInOrder)
{
    Sequence sequence;
    sequence.InsertCallback(0.1, [&] {
        said += "skip ";
        // Completing from inside a callback still runs the others once and in order, also the one
        // due at the same time.
        sequence.Complete();
    });
    sequence.InsertCallback(0.1, Say("beside")).InsertCallback(0.3, Say("later")).Insert(0.4, Line(0.5));
    frames.Update(0.2);
    EXPECT_EQ(said, "skip beside later ");
    EXPECT_EQ(value, 1);
    EXPECT_TRUE(sequence.IsComplete());

    said.clear();
    Sequence half;
    // The jump to 0.5 runs a at 0.3 and ends the frame's work there: the rest up to 0.9 is
    // dropped, so b at 0.7 is not reached.
    half.InsertCallback(0.1, [&] { half.GoTo(0.5); }).InsertCallback(0.3, Say("a")).InsertCallback(0.7, Say("b"));
    frames.Update(0.9);
    EXPECT_EQ(said, "a ");
    EXPECT_NEAR(half.Elapsed(), 0.5, 1e-9);
}

TEST_F(TweenTest, ATweenInASequenceCanBeAwaitedKilledAndCompleted)
{
    double other = -1;
    const Tween awaited = Line(0.5);
    Tween killed = Tween::Float(0, 1, 0.5, [&](double now) { other = now; }).OnKill(Say("kill"));
    const Task<bool> reached = awaited.Finished();
    const Task<bool> stopped = killed.Finished();
    Sequence().Append(awaited).Join(killed).AppendInterval(0.5).AppendCallback(Say("end"));
    frames.Advance(0.25);
    // The handle still controls the tween inside the sequence. Killing it freezes its value, while
    // the sequence keeps its full length and says "end" at 1.
    killed.Kill();
    const double stays = other;
    frames.Advance(0.3);
    EXPECT_TRUE(reached.IsDone());
    EXPECT_TRUE(stopped.IsDone());
    EXPECT_EQ(other, stays);
    frames.Advance(0.5);
    EXPECT_EQ(said, "kill end ");
}

TEST_F(TweenTest, KillingAllOfAnObjectFindsItsMotionWhereverItIs)
{
    QQuickItem item, card;
    QObject widget;
    // Linked to the widget, but it moves the item, and must be found through the item too.
    Tween::X(&item, 100, 1).SetLink(&widget);
    Sequence().Append(Tween::Y(&item, 100, 1)).Join(Tween::X(&card, 100, 1));
    frames.Advance(0.5);
    // Must match nothing; otherwise the card would never reach 100.
    Tween::KillAllOf(nullptr);
    const QPointF stays = item.position();
    // Ends only the item's part of the sequence, and the card's part runs on.
    Tween::KillAllOf(&item);
    frames.Advance(1);
    EXPECT_EQ(item.position(), stays);
    EXPECT_EQ(card.x(), 100);
}

TEST_F(TweenTest, AnEndlessTweenRestsWhileItsObjectIsHidden)
{
    QQuickItem page, icon;
    // The icon is hidden only through its parent: hiding the page makes it invisible without a
    // call on the icon itself.
    icon.setParentItem(&page);
    Tween pulse = Tween::Scale(&icon, 2, 1).SetLoops(0).SetEase(QEasingCurve::Linear).SetPausesWhileHidden();
    frames.Advance(0.25);
    pulse.Pause();
    page.setVisible(false);
    frames.Advance(5);
    EXPECT_NEAR(icon.scale(), 1.25, 0.001);
    page.setVisible(true);
    frames.Advance(0.25);
    EXPECT_NEAR(icon.scale(), 1.5, 0.001);
}

TEST_F(TweenTest, JoiningAPauseStartsWithThePause)
{
    // The joined tween starts with the interval at 1, not with the line at 0, so it is still quiet
    // at 0.9 and moving at 1.1.
    Sequence().Append(Line(1)).AppendInterval(1).Join(Tween::Float(0, 1, 0.5, [&](double) { said = "moves"; }));
    frames.Advance(0.9);
    EXPECT_EQ(said, "");
    frames.Advance(0.2);
    EXPECT_EQ(said, "moves");
}

TEST_F(TweenTest, WhatHasEndedLetsGoOfItsCallbacks)
{
    const auto token = std::make_shared<int>();
    {
        // Each callback holds the handle of the tween that holds the callback. Such a ring frees
        // itself only if a tween drops its callbacks when it completes or is killed.
        Tween ends = Line(0.1);
        ends.OnComplete([ends, token] {});
        Tween killed = Line(0.1);
        killed.OnUpdate([killed, token]() mutable { killed.Kill(); });
        Sequence sequence;
        sequence.Append(Line(0.1)).AppendCallback([sequence, token] {});
    }
    frames.Advance(0.5);
    // Only the local token is left, so all three callbacks are gone.
    EXPECT_EQ(token.use_count(), 1);
}
