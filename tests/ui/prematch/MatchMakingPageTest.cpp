#include "ui/prematch/matchmaking/MatchMakingPage.h"
#include "simulation/commentary/CommentaryGenerator.h"
#include "tests/simulation/support/PitchStandIn.h"
#include "tests/ui/prematch/PrematchStage.h"

#include <gtest/gtest.h>

namespace {
/// Pitches that come when the test says so.
struct SlowPitches : IMatchFieldViewerLoader
{
    explicit SlowPitches(PitchLoaderStandIn& pitches) : pitches(pitches) {}
    // Suspends until the test completes the source, then passes the call on unchanged. Once
    // completed the source stays so, and later calls go straight through.
    Task<MatchFieldViewerPointer> CreateAsync(QQuickItem* parent, CancellationToken token) override
    {
        co_await comes.Task();
        co_return co_await pitches.CreateAsync(parent, token);
    }
    PitchLoaderStandIn& pitches;
    CompletionSource<> comes;
};

struct MatchMakingPageTest : testing::Test, PrematchStage
{
    MatchMakingPageTest()
    {
        Container& c = world.container;
        InstallMatch();
        c.Single<PitchLoaderStandIn, MatchSimulationService, GoalOverlayGate>();
        c.Single<SlowPitches, PitchLoaderStandIn>().As<IMatchFieldViewerLoader>();
    }
    MatchMakingPageView* Open()
    {
        Forget(world.pages.ShowAsync(MatchMakingPageBuilder()
                                         .SetHomeTeam("یاران", {}, 801)
                                         .SetAwayTeam("آبی دریا", {}, 62)
                                         .SetColors(QColor("#7A2ED9"), QColor("#1E8A4C"))
                                         .Build()));
        Pass(0.1);
        return Find<MatchMakingPageView>();
    }
    // Casts to a reference, so a page with another kind of animator throws here instead of handing
    // back null.
    static MatchMakingAnimator& ShowOf(const MatchMakingPageView& page)
    {
        return dynamic_cast<MatchMakingAnimator&>(*page.Animator());
    }
};
}

TEST_F(MatchMakingPageTest, ItHandsOverOnceWhenTheShowAndThePitchAreReady)
{
    MatchMakingPageView* page = Open();
    ASSERT_TRUE(page);
    EXPECT_TRUE(page->progressPercentTxt->Text().contains('%'));
    // Making and opening are added up: 1 means the HUD was made ahead but not opened, 2 that this
    // same one was opened. A second making would give 3.
    const auto steps = [this] { return made["Page/HUD"] + opened["Page/HUD"]; };
    EXPECT_EQ(steps(), 1) << "made ahead";
    Pass(9);
    EXPECT_EQ(ShowOf(*page).Progress(), 1);
    EXPECT_EQ(page->homePowerTxt->Text(), "801");
    EXPECT_EQ(page->awayPowerTxt->Text(), "62");
    EXPECT_EQ(steps(), 1) << "the pitch is still on its way";
    world.container.Get<SlowPitches>().comes.TryComplete();
    Pass(1);
    EXPECT_EQ(steps(), 2);
}

TEST_F(MatchMakingPageTest, WithoutAShowTheBarAloneLeadsToTheMatch)
{
    MatchMakingPageView* page = Open();
    ASSERT_TRUE(page);
    // Another page is shown in between so that the matchmaking page can be opened anew with its
    // show switched off.
    Forget(world.pages.ShowAsync(std::make_shared<MainMenuPageDataModel>()));
    Pass(0.5);
    ShowOf(*page).SetActive(false);
    ASSERT_EQ(Open(), page);
    // The pitch is released at once, so from here only the bar can hold the HUD back: not yet open
    // after 5.5 seconds, open after 3.5 more.
    world.container.Get<SlowPitches>().comes.TryComplete();
    EXPECT_EQ(page->homePowerTxt->Text(), "801");
    const int before = opened["Page/HUD"];
    Pass(5.5);
    EXPECT_EQ(opened["Page/HUD"], before);
    EXPECT_GT(page->Progress(), 0.6);
    Pass(3.5);
    EXPECT_EQ(opened["Page/HUD"], before + 1);
}

TEST_F(MatchMakingPageTest, TheLastPhaseOfAShowWaitsForItsGate)
{
    MatchMakingPageView* page = Open();
    ASSERT_TRUE(page);
    MatchMakingAnimator& show = ShowOf(*page);
    // Runs the show once with a gate that is completed or cancelled at gateAt seconds. 0.6 seconds
    // later only the cancelled show has ended; the completed one plays its last phase and ends
    // within the next 0.4.
    const auto play = [&](double gateAt, bool isCancelled) {
        show.Prepare(2, 1, Qt::red, Qt::blue);
        CompletionSource<> gate;
        bool hasEnded = false;
        // The coroutine gets its task and pointer as parameters, which are kept in its frame.
        // Captures would die with this temporary lambda while the coroutine is still suspended.
        Forget([](Task<> show, bool* hasEnded) -> Task<> {
            co_await show;
            *hasEnded = true;
        }(show.PlayAsync(7, gate.Task(), {}), &hasEnded));
        Pass(gateAt);
        EXPECT_FALSE(hasEnded);
        // The casts give both branches the type void, whatever the two calls return.
        isCancelled ? (void)gate.TryCancel() : (void)gate.TryComplete();
        Pass(0.6);
        EXPECT_EQ(hasEnded, isCancelled) << "nobody leaves when the match does not come";
        Pass(0.4);
        EXPECT_TRUE(hasEnded);
    };
    play(8, false);
    play(8, true);
}
