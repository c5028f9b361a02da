#pragma once

#include "foundation/screens/PopupFlow.h"
#include "server/state/GameState.h"
#include "services/club/LogoService.h"
#include "services/match/MatchMakingService.h"
#include "simulation/match/MatchOrchestrator.h"
#include "ui/match/MatchPages.h"
#include "ui/match/intro/MatchIntroScreenPageView.h"

/// The show before the second half, over the page of the match. It closes by itself once its time is over, whoever
/// opened it is ready, and there is a pitch.
class MatchIntroScreenPagePresenter : public Presenter<MatchIntroScreenPageView, MatchIntroScreenPageDataModel>
{
public:
    static constexpr double DurationSeconds = 7;
    static constexpr double MessageIntervalSeconds = 1.5;

    struct Services
    {
        ConfigService& config;
        IRestLogger& logger;
        ClubProfileState& club;
        LogoService& logos;
        MatchOrchestrator& orchestrator;
        IAudioService& audio;
        const SoundCatalog& sounds;
        IRandom& random;
    };
    explicit MatchIntroScreenPagePresenter(Services services) : services(services) {}

protected:
    void OnCreated() override { GetView().InjectSounds(services.audio, services.sounds); }
    void OnInitialize() override;
    void OnOpen() override;
    void OnClose() override;

private:
    Task<> RunShowAsync(Task<> ready, CancellationToken token);
    Task<> WaitGateThenFinishAsync(Task<> ready, CancellationToken token);
    void Finish();

    Services services;
    std::optional<MatchMakingService> tips;
    bool isFinished = false;
};
