#pragma once

#include "doors/Popups.h"
#include "simulation/commentary/CommentaryGenerator.h"
#include "tests/simulation/support/PitchStandIn.h"
#include "tests/ui/prematch/PrematchStage.h"
#include "ui/match/hud/HUDPage.h"

/// The real page of a running match, with the real match under it. The server is written by the test; the pages beside
/// it only remember what they were opened with.
class HudStage : public PrematchStage
{
public:
    /// A page next door.
    struct Neighbour : PresenterBase
    {
        explicit Neighbour(DataModelPointer& model) : model(model) {}
        void Initialize(DataModelPointer value) override { model = std::move(value); }
        DataModelPointer& model;
    };

    HudStage()
    {
        Container& c = world.container;
        InstallMatch();
        c.Single<PitchLoaderStandIn, MatchSimulationService, GoalOverlayGate>().As<IMatchFieldViewerLoader>();
        world.registry.Replace<HUDPagePresenter>("Page/HUD");
        for (const char* address : {"Page/MatchSquad", "Page/Result", "Page/MatchIntroScreen", "Popup/NoConnection"})
        {
            templates.plain.insert(QString::fromLatin1(address));
            world.registry.Replace(address, [this, address](Container&) {
                return std::make_unique<Neighbour>(models[QString::fromLatin1(address)]);
            });
        }
        orchestrator = &c.Get<MatchOrchestrator>();
        clockChanges = orchestrator->ClockChanged.Subscribe([this](MatchTime time) { clock = time; });
    }

    /// Kicks off, with the page open.
    HUDPageView* Watch(int pausedAt = 45, const std::vector<Told>& highlights = {})
    {
        WriteStart(pausedAt, highlights);
        Forget(match->StartNextMatchAsync({}));
        world.frames.Advance(1);
        return Open();
    }
    HUDPageView* Open()
    {
        Forget(world.pages.ShowAsync(HUDPageBuilder().Build()));
        Pass(0.1);
        return Find<HUDPageView>();
    }
    /// The show before the second half closes by itself once all is ready.
    void EndIntro()
    {
        const auto* intro = ModelOf<MatchIntroScreenPageDataModel>("Page/MatchIntroScreen");
        ASSERT_TRUE(intro);
        EXPECT_TRUE(Until([&] { return intro->ReadyGate.IsDone(); }, 5));
        world.popups.TryCloseActive();
        Pass(0.5);
    }
    /// Plays on without drawing, until something is so.
    template <class Condition>
    bool Until(Condition condition, double seconds = 120)
    {
        for (; seconds > 0 && !condition(); seconds -= 1.0 / 30)
            world.frames.Update(1.0 / 30);
        return condition();
    }
    bool UntilMinute(int minute)
    {
        return Until([&] { return orchestrator->CurrentHalf() && clock >= MatchMinutes(minute); });
    }
    template <class Model>
    Model* ModelOf(const char* address)
    {
        return dynamic_cast<Model*>(models[QString::fromLatin1(address)].get());
    }
    int Reported(const QString& name) const
    {
        return int(
            std::ranges::count(analytics.events, name, [](const AnalyticsEvent& event) { return event.EventName; }));
    }

    std::map<QString, DataModelPointer> models;
    MatchOrchestrator* orchestrator = nullptr;
    MatchTime clock{};

private:
    Subscription clockChanges;
};
