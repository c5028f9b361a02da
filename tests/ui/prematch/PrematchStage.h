/*
 * Sets up what the prematch tests stand on: services and screens in one container, over a fake
 * server. A request goes through Judge, which leaves it waiting, answers it from the replies table
 * or hands it to the usual server, in that order. Some neighbouring screens are replaced by ones
 * that only count, so a test can see where the page led without building them. The constructor
 * binds everything; tests then adjust replies, call Open and read the counters.
 */
#pragma once

#include "doors/EconomyPopupModels.h"
#include "doors/Match.h"
#include "doors/NextMatch.h"
#include "flows/FlowsInstaller.h"
#include "services/analytics/MatchAnalytics.h"
#include "services/lineup/LineupInstaller.h"
#include "services/match/PreMatch.h"
#include "simulation/commentary/CommentaryGenerator.h"
#include "simulation/match/GoalOverlayGate.h"
#include "simulation/match/MatchSimulationService.h"
#include "tests/support/FakeAnalytics.h"
#include "tests/support/FakeAnalyticsClients.h"
#include "tests/support/FakeMarket.h"
#include "tests/support/FakePictures.h"
#include "tests/support/MatchStage.h"
#include "tests/support/ScreenStage.h"
#include "ui/ScreensInstaller.h"
#include "ui/mainmenu/MainMenuPage.h"
#include "ui/prematch/matchmaking/MatchMakingPageView.h"
#include "ui/prematch/nextmatch/NextMatchPageView.h"

/// The road from the next-match page to the pitch, over a server whose answers a test writes.
class PrematchStage : public MatchStage, public ScreenStage
{
public:
    /// A screen that only counts how often it was made and opened.
    struct Other : PresenterBase
    {
        // Making is counted at once; only the counter of openings is kept for later. It refers to
        // an entry of the stage's map, which stays in place when other entries are added.
        explicit Other(int& openings, int& makings) : openings(openings) { ++makings; }
        void OnOpen() override
        {
            ++openings;
            PresenterBase::OnOpen();
        }
        int& openings;
    };

    PrematchStage()
    {
        world.frames.SetWallTime(ServerRoad::start);
        // Set before any service is resolved, so that even the first request is answered by the
        // rule.
        http.rule = [this](FakeHttp::Exchange& exchange) { Judge(exchange); };
        Container& c = world.container;
        Bind(c);
        c.Instance<IToastService>(toasts);
        c.Instance<ILoadingService>(loading);
        c.Instance<ICurrencyGainEffect>(witness);
        c.Single<PositionAffinityCalculator>();
        c.Single<MatchAnalytics, IAnalyticsReporter, LeagueService>();
        c.Instance<IPanelVisitTracker>(world.visits);
        c.Instance<IAudioService>(world.audio);
        c.Instance<IAnalyticsReporter>(analytics);
        c.Instance<IGameMetricsClient>(analyticsClients);
        c.Instance(world.sounds);
        c.Instance(world.pages);
        c.Instance(world.popups);
        c.Instance(world.factory);
        c.Instance(world.guards);
        c.Single<BackKey>();
        c.Single<MainMenuNavigator>();
        for (const auto install :
             {BannerAssetInstaller::InstallBindings, WalletInstaller::InstallBindings, LineupInstaller::InstallBindings,
              PreMatchInstaller::InstallBindings, FlowsInstaller::InstallBindings, ScreensInstaller::InstallBindings})
            install(c);
        // Runs after the installers, so that the counting screens are what stands under these
        // addresses in the end. The counters are looked up when a screen is made, which also
        // creates them at zero.
        for (const char* address : {"Page/MainMenu", "Page/HUD", "Popup/Energy", "Tab/Squad"})
            world.registry.Replace(address, [this, address](Container&) {
                return std::make_unique<Other>(opened[QString::fromLatin1(address)],
                                               made[QString::fromLatin1(address)]);
            });
        match = &c.Get<MatchService>();
    }

    // The same match is given to the page and to the server's reply, so a refresh does not look
    // like a change of opponent. Open overwrites that reply: a test that wants the server to name
    // another match has to write it afterwards.
    NextMatchPageView* Open(std::optional<NextMatch> fixture = {})
    {
        if (!fixture)
        {
            fixture.emplace();
            fixture->Week = 3;
            fixture->IsHome = true;
            fixture->LeagueName = QStringLiteral("لیگ برتر ایران");
            fixture->EnergyCost = 1;
            fixture->Home = {
                .Name = QStringLiteral("یاران"), .Strength = 801, .Rank = 2, .RecentForm = {"W", "D", "L"}};
            fixture->Away = {.Name = QStringLiteral("آبی دریا"), .Strength = 796, .Rank = 4, .RecentForm = {"W"}};
        }
        replies["league_get_next_match"] = Json(*fixture);
        Forget(world.pages.ShowAsync(
            NextMatchPageBuilder().SetMatch(*fixture).SetColors(QColor("#7A2ED9"), QColor("#1E8A4C")).Build()));
        Pass(0.8);
        return Find<NextMatchPageView>();
    }
    /// What plays a match, but for its pitch.
    void InstallMatch()
    {
        Container& c = world.container;
        c.Single<SimulationPhysicsConfig>();
        c.Single<MatchSimulationService, SimulationPhysicsConfig, IRandom, IRestLogger>();
        c.Single<GoalOverlayGate>();
        // Needs a factory of its own, because the map comes from its static Load and not from
        // other services.
        c.Single<CommentaryMap>([](Container&) { return std::make_unique<CommentaryMap>(CommentaryMap::Load()); });
        c.Single<CommentaryGenerator, MatchSimulationService, CommentaryMap, IRandom, IRestLogger>();
    }
    // Counts from the start of the stage, answered or not, so tests that care about one step
    // compare two readings.
    int Asked(const QString& procedure) const { return http.Count("/rpc/" + procedure); }
    /// Answers a call that was left waiting.
    void Answer(const QString& procedure, const Json& reply, int which = 0)
    {
        for (const auto& exchange : http.exchanges)
            if (exchange->Path() == "/rpc/" + procedure && !exchange->reply.IsDone() && which-- == 0)
                return exchange->Answer(WriteJson(reply));
        ADD_FAILURE() << "nobody asks " << procedure.toStdString();
    }

    // A test may change a single field, such as the energy's value, but a wallet service that has
    // already read it needs a refresh to notice.
    std::map<QString, Json> replies{{"wallet_get",
                                     {{"coin", 100},
                                      {"money", 1270},
                                      {"token", 5},
                                      {"stamina_point", 12},
                                      {"health_point", 9},
                                      {"energy", {{"value", 5}, {"cap", 6}}}}}};
    std::set<QString> waiting; // procedures whose answers the test gives later
    // Both counters are keyed by screen address, and reading one that was never touched gives 0.
    std::map<QString, int> opened;
    std::map<QString, int> made;
    FakeAnalytics analytics;
    FakeAnalyticsClients analyticsClients;
    FakePictures pictures{true};
    PurchaseWitness witness;

private:
    void Judge(FakeHttp::Exchange& exchange)
    {
        // The last part of the path is the procedure, so /rpc/wallet_get becomes wallet_get.
        const QString procedure = exchange.Path().section('/', -1);
        // Returning without an answer keeps the exchange open for Answer. This comes first, so a
        // procedure in both places waits even though a reply is written for it.
        if (waiting.contains(procedure))
            return;
        if (const auto reply = replies.find(procedure); reply != replies.end())
            return exchange.Answer(WriteJson(reply->second));
        Serve(exchange);
    }
};
