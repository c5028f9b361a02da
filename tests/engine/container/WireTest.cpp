/*
 * Checks that Wire builds an object from a container by the types its constructor asks for,
 * whether they come as single parameters or as fields of a struct.
 */
#include "engine/container/Wire.h"

#include <gtest/gtest.h>

namespace {
struct Coach
{
    explicit Coach(int age) : age(age) {}
    int age;
};
struct Ball
{
    int bounces = 0;
};
struct Doctor
{
};

struct Team
{
    struct Bench
    {
        const Coach& coach;
        Ball& ball;
    };
    // References are required, a pointer may stay null, and a nested struct of services is filled
    // in the same way.
    struct Services
    {
        Coach& coach;
        const Ball& ball;
        Doctor* doctor;
        const Bench& bench;
    };
    explicit Team(Services services) : services(services) {}
    Services services;
};
struct Trainer
{
    Trainer(const Coach& coach, Ball& ball) : coach(coach), ball(ball) {}
    const Coach& coach;
    Ball& ball;
};
}

TEST(WireTest, AnObjectGetsTheServicesThatItsTypesAskFor)
{
    Container container;
    Coach coach(61);
    Ball ball;
    container.Instance(coach);
    container.Instance(ball);
    const std::unique_ptr<Team> team = Wire<Team>(container);
    EXPECT_EQ(&team->services.coach, &coach);
    EXPECT_EQ(&team->services.ball, &ball);
    EXPECT_EQ(team->services.doctor, nullptr);
    EXPECT_EQ(&team->services.bench.ball, &ball);
    EXPECT_EQ(&Wire<Trainer>(container)->coach, &coach);

    Container empty;
    // Nothing is bound here, so the references cannot be filled.
    EXPECT_THROW(Wire<Team>(empty), std::logic_error);
}
