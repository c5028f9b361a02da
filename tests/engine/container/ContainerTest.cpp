/*
 * Checks when services are made and ended, and how wrong bindings fail. Births and deaths go into
 * one shared journal, which is cleared before use. The event test keeps a similar record in a
 * string that its handlers extend.
 */
#include "engine/container/Container.h"
#include "engine/events/Event.h"

#include <gtest/gtest.h>

namespace {
std::string journal;
struct IBall
{
    virtual ~IBall() = default;
    virtual int Bounce() = 0;
};
struct Ball : IBall
{
    Ball() { journal += "ball "; }
    ~Ball() override { journal += "~ball "; }
    int Bounce() override { return 7; }
};
struct Match
{
    explicit Match(IBall& ball) : ball(ball) { journal += "match "; }
    // Calls the ball while dying, so the 7 in the journal shows that the ball still lived.
    ~Match() { journal += "~match " + std::to_string(ball.Bounce()) + " "; }
    IBall& ball;
};
struct Loop
{
    explicit Loop(Loop&) {}
};
}

TEST(ContainerTest, MakesServicesOnFirstUseAndEndsThemInReverse)
{
    journal.clear();
    {
        Container container;
        // Bound before the ball, yet made after it, since its constructor asks for one.
        container.Single<Match, IBall>();
        container.Single<Ball>().As<IBall>();
        EXPECT_EQ(journal, "");
        EXPECT_EQ(&container.Get<Match>().ball, &container.Get<Ball>());
        EXPECT_EQ(&container.Get<Match>(), &container.Get<Match>());
    }
    EXPECT_EQ(journal, "ball match ~match 7 ~ball ");
}

TEST(ContainerTest, AMistakeInTheBindingsSaysWhichType)
{
    Container container;
    EXPECT_EQ(container.Find<Ball>(), nullptr);
    EXPECT_THROW(container.Get<Ball>(), std::logic_error);
    container.Single<Ball>();
    EXPECT_THROW(container.Single<Ball>(), std::logic_error);
    // Needs itself, so making it could never end; Get throws instead.
    container.Single<Loop, Loop>();
    EXPECT_THROW(container.Get<Loop>(), std::logic_error);
}

TEST(EventTest, CallsASnapshotInOrderAndNobodyWhoLeft)
{
    Event<int> event;
    std::string heard;
    Subscription second, late;
    Subscription first = event.Subscribe([&](int n) {
        heard += "a" + std::to_string(n);
        second.Detach();
        late = event.Subscribe([&](int) { heard += "late"; });
    });
    second = event.Subscribe([&](int) { heard += "b"; });
    Subscription third = event.Subscribe([&](int) { heard += "c"; });
    // The first handler removes the second before its turn; the late one joins after the snapshot
    // and waits for the next raise.
    event.Raise(1);
    EXPECT_EQ(heard, "a1c");
    first.Detach();
    event.Raise(2);
    EXPECT_EQ(heard, "a1cclate");
    Subscription survivor;
    {
        Event<> shortLived;
        survivor = shortLived.Subscribe([] {});
    }
    // The event is gone by now; detaching must still do no harm.
    survivor.Detach();
}
