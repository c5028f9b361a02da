/*
 * Runs the real box services and page over fake servers, on a clock that the test moves. The
 * constructor registers all that the page needs and shows a plain page to go back to. A test then
 * adds boxes and calls Open, which refreshes the service, shows the first unopened box and fills
 * view and show. The tap helpers use these two, so they work only after Open. The server's delay
 * passes with the same Step that moves the show.
 */
#pragma once

#include "tests/support/FakeMarket.h"
#include "tests/support/FakePictures.h"
#include "tests/support/RealFrames.h"
#include "tests/support/ScreenStage.h"
#include "ui/ScreensInstaller.h"
#include "ui/luckybox/LuckyBoxOpenPage.h"
#include "ui/luckybox/animation/LuckyBoxOpenAnimator.h"

/// A server with boxes that it gives away when, and if, the test wants.
struct BoxServer : ILuckyBoxApi
{
    std::vector<LuckyBoxModel> boxes;
    // Stays until the test resets it, so repeated claims are refused too.
    std::optional<GameServerError> refusal;
    double seconds = 0.1; // until it answers
    bool isSecondClaim = false;
    int claims = 0;

    void Add(int startLevel, std::vector<int> levels, RewardBucket reward)
    {
        // Ids go by the present length of the list: 41, 42 and so on, and 41 again once it is
        // empty. The last level is read before the levels are moved away, as the fields are filled
        // in the order written.
        boxes.push_back({.Id = qint64(boxes.size()) + 41,
                         .StartLevel = startLevel,
                         .FinalLevel = levels.empty() ? startLevel : levels.back(),
                         .TapLevels = std::move(levels),
                         .Reward = std::move(reward)});
    }
    Task<Result<LuckyBoxList>> List(CancellationToken) override { return Done(Result<LuckyBoxList>::Ok({boxes})); }
    Task<Result<LuckyBoxClaimResult>> Claim(qint64 id, CancellationToken) override
    {
        // Counted before the wait, so refused claims and those still waiting are in the number.
        ++claims;
        co_await FrameLoop::Current().Delay(seconds);
        // Read after the wait, so a test can still refuse a claim that is on its way.
        if (refusal)
            co_return Result<LuckyBoxClaimResult>::Fail(*refusal);
        // The id must be one of the boxes in the list.
        const auto box = std::ranges::find(boxes, id, &LuckyBoxModel::Id);
        // Copied first, because erasing the box takes its reward with it.
        const std::optional<RewardBucket> reward = box->Reward;
        boxes.erase(box);
        co_return Result<LuckyBoxClaimResult>::Ok({id, reward, isSecondClaim});
    }
};

/// The page of lucky boxes over another page, with all that it needs.
class LuckyBoxStand : public ScreenStage
{
public:
    LuckyBoxStand()
    {
        fresh.facts.Keep(Fact::LuckyBoxes, boxes, &LuckyBoxService::RefreshAsync);
        Container& c = world.container;
        world.Bind(witness, loading);
        c.Instance(backKey);
        c.Instance(boxes);
        c.Instance(offers);
        c.Instance(fresh.paid);
        c.Instance(effects);
        c.Instance(items);
        c.Instance(haptics);
        c.Instance<ICurrencyVisibility>(world.currencies);
        ScreensInstaller::InstallBindings(c);
        world.registry.Replace<PresenterBase>("Page/Splash"); // Somewhere to go back to.
        templates.plain.insert("Page/Splash");
        Forget(world.pages.ShowAsync(std::make_shared<DataModelBase>("Page/Splash")));
        Step(0.1);
    }

    /// Opens the first box, as the menu does.
    void Open()
    {
        Forget(boxes.RefreshAsync({}));
        // One frame for the list to arrive. There must be an unopened box by then, as the next
        // line takes the first.
        Step(1.0 / 60);
        Forget(world.pages.ShowAsync(std::make_shared<LuckyBoxOpenPageDataModel>(boxes.Unopened().front())));
        Step(1.0 / 60);
        view = Find<LuckyBoxOpenPageView>();
        if (view)
            show = view->findChild<LuckyBoxOpenAnimator*>();
    }
    /// Until all pictures have been drawn, on other threads.
    void WaitForDrawings()
    {
        RunUntil([this] { return show->IsDrawn(); }, 30, 0);
    }
    /// Time goes by, and nothing is drawn.
    void Step(double seconds)
    {
        // Goes in whole frames and then the rest: 0.02 seconds are one frame of 1/60 and one of
        // about 0.0033. The small limit keeps rounding from adding an empty frame, and with zero
        // or less nothing happens.
        for (; seconds > 1e-9; seconds -= 1.0 / 60)
            world.frames.Update(std::min(seconds, 1.0 / 60));
    }
    /// A finger on the chest, a little right of its middle.
    void TapChest() { view->tapArea->Tapped.Raise(stage.canvas.mapToScene({1150, stage.canvas.height() / 2 - 250})); }
    void SkipEntrance()
    {
        // The tap that ends the entrance isn't counted, so this leaves the box at its start level.
        while (show->IsEntering())
            TapChest();
    }
    /// All taps but the one that opens it.
    void TapUntilReady()
    {
        SkipEntrance();
        while (!view->readyText->IsActive())
        {
            TapChest();
            // Longer than the 0.7 seconds for which a better chest locks its taps, so each tap has
            // ended before the next. A box with {2, 2, 3} takes three rounds.
            Step(0.8);
        }
    }
    bool IsPageOpen() const { return Find<LuckyBoxOpenPageView>() != nullptr; }

    struct Vibrator : IVibrator
    {
        int taps = 0;
        // Only counts. The callback is not called.
        void PerformHapticFeedback(int, int, std::function<void(std::exception_ptr)>) override { ++taps; }
    };
    struct NoExperiments : IExperimentsApi
    {
        Task<Result<ExperimentAssignments>> GetAssignments(CancellationToken) override
        {
            return Done(Result<ExperimentAssignments>::Ok({}));
        }
    };

    FakePictures pictures{true};
    // The servers stand before the services that are built on them, and these before what uses
    // them in turn. Keep this order, since members are built in it.
    BoxServer server;
    LuckyBoxService boxes{server, world.logger};
    LuckyBoxOffers offers{boxes};
    LuckyBoxAutoOpenQueue autoOpen;
    BackKey backKey;
    FakeShopServer market;
    // Takes the toasts and is handed to the effects as well, so messages and gains are found in
    // one place.
    PurchaseWitness witness;
    WalletService wallet{market, world.logger};
    ShopService shop{market, world.logger};
    PacksService packs{market, world.logger};
    FreshMarket fresh{wallet, shop, packs};
    NoExperiments experimentsApi;
    ExperimentsService experiments{experimentsApi, world.logger};
    EnergyStaminaExperiment experiment{experiments, world.logger};
    RewardItems items;
    RewardEffects effects{witness, witness, fresh.facts, autoOpen, experiment, items, world.logger};
    MemoryPreferences preferences;
    SettingsService settings{preferences, world.logger};
    Vibrator vibrator;
    HapticFeedback haptics{settings, vibrator, world.logger};
    // Both belong to the open page and not to the stand. They are null until Open has found them.
    LuckyBoxOpenPageView* view = nullptr;
    LuckyBoxOpenAnimator* show = nullptr;
};
