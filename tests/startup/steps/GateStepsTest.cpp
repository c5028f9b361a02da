/*
 * Feeds the version gate scripted update verdicts and checks whether start-up goes on, waits or
 * stops. The fixture itself answers as the config API and as the source of the build number. Run
 * stores a verdict, starts a fresh step and lets 60 seconds pass; an empty result means that the
 * step is still waiting. The tests then call the buttons through the model that the replaced popup
 * has kept.
 */
#include "startup/steps/GateSteps.h"
#include "tests/support/FakeConfig.h"
#include "tests/support/FakePlatform.h"
#include "tests/support/ScreenWorld.h"
#include "ui/popups/update/UpdatePopups.h"

#include <gtest/gtest.h>

namespace {
// A popup that shows nothing and keeps its model for the test. Each model type has its own static
// pointer, so the hard and the soft popup do not overwrite one another's.
template <class TModel>
struct KeepsModel : Presenter<PopupViewBase, TModel>
{
    static inline TModel* opened = nullptr;
    void OnInitialize() override { opened = &this->Model(); }
};
using HardUpdate = KeepsModel<HardUpdatePopupDataModel>;
using SoftUpdate = KeepsModel<SoftUpdatePopupDataModel>;

struct VersionGateTest : testing::Test, IConfigApi, IBundleVersionProvider
{
    VersionGateTest()
    {
        screens.registry.Replace<HardUpdate>("Popup/HardUpdate");
        screens.registry.Replace<SoftUpdate>("Popup/SoftUpdate");
        container.Instance<IConfigApi>(*this);
        container.Instance<IStoreTargetSelector>(stores);
        container.Instance<IBundleVersionProvider>(*this);
        container.Instance(screens.popups);
        container.Instance<IPlatform>(platform);
        container.Instance<IRestLogger>(screens.logger);
    }
    int GetBundleCode() const override { return 57; }
    Task<Result<CheckUpdateResponse>> CheckUpdate(CheckUpdateRequest request, CancellationToken) override
    {
        // The request must carry the number from GetBundleCode and the store name from the
        // selector.
        EXPECT_EQ(WriteJson(Json(request)), R"({"version":57,"store":"Myket"})");
        return Done(verdict);
    }
    Task<Result<PublicConfigBundle>> GetPublicConfig(CancellationToken) override
    {
        return Done(Result<PublicConfigBundle>::Ok({}));
    }
    /// Whether start-up went on, if the step has ended.
    std::optional<bool> Run(const QString& action)
    {
        CheckUpdateResponse update;
        update.Action = action;
        update.LatestVersionName = "2.0";
        update.StoreUrl = "https://store.test/game";
        return Run(Result<CheckUpdateResponse>::Ok(update));
    }
    std::optional<bool> Run(Result<CheckUpdateResponse> reply)
    {
        verdict = std::move(reply);
        // Without this, a step that waits would seem to have ended with the result of the run
        // before.
        went.reset();
        step = std::make_unique<VersionGateStartupStep>(container);
        // The task is passed as a parameter, so it lives in the coroutine frame for as long as the
        // step waits.
        Forget([](Task<bool> running, std::optional<bool>* went) -> Task<> {
            *went = co_await running;
        }(step->RunSelfAsync(), &went));
        return After(60);
    }
    std::optional<bool> After(double seconds)
    {
        screens.frames.Advance(seconds);
        return went;
    }
    Result<CheckUpdateResponse> verdict = Result<CheckUpdateResponse>::Ok({});
    std::optional<bool> went;
    ScreenWorld screens;
    FakePlatform platform;
    TolvarStoreTargetSelector stores;
    Container container;
    std::unique_ptr<VersionGateStartupStep> step;
};
}

TEST_F(VersionGateTest, ASoftUpdateWaitsForAnAnswerAndAHardOneForGood)
{
    // The capital letter makes it an unknown word, and an unknown action lets start-up go on, just
    // as a failed check does below.
    EXPECT_EQ(Run("Hard"), true) << "only the agreed words count";
    EXPECT_EQ(Run(Result<CheckUpdateResponse>::Fail(GameServerError("x", "INTERNAL"))), true);
    EXPECT_EQ(screens.logger.Count("[VersionGate] check failed (x) — continuing (fail-open)."), 1);
    EXPECT_FALSE(screens.popups.HasActivePopup());

    for (const bool updates : {false, true})
    {
        EXPECT_EQ(Run("soft"), std::nullopt);
        // Closing the popup is no answer: the step waits until OnUpdate or OnLater is called.
        screens.popups.TryCloseActive();
        EXPECT_EQ(After(1), std::nullopt) << "nothing was tapped";
        (updates ? SoftUpdate::opened->OnUpdate : SoftUpdate::opened->OnLater)();
        EXPECT_EQ(After(1), true);
        // Later comes first in the loop, so nothing has been opened by then; Update afterwards
        // adds the one link.
        EXPECT_EQ(platform.opened.size(), updates ? 1 : 0);
    }

    EXPECT_EQ(Run("hard"), std::nullopt);
    EXPECT_EQ(HardUpdate::opened->LatestVersion, "2.0");
    HardUpdate::opened->OnUpdate();
    // A hard update opens the store but does not release start-up, even after the tap.
    EXPECT_EQ(After(60), std::nullopt);
    // The first link is from the soft update above, the second from this tap.
    EXPECT_EQ(platform.opened, (QStringList{"https://store.test/game", "https://store.test/game"}));
    HardUpdate::opened->OnExit();
    EXPECT_EQ(platform.quits, 1);
    screens.popups.TryCloseActive();
    // False, unlike the empty result before: the step has ended and start-up must not continue.
    EXPECT_EQ(After(1), false) << "nobody plays an old build by closing its popup";
}
