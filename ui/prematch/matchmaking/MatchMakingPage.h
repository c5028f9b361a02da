/*
 * Defines the data, the builder and the presenter of the matchmaking page. A caller fills the
 * model through the builder's chained setters; the presenter then reads it, draws the view and
 * runs the show beside the prewarming. The model carries the fixture as it was given, and the
 * presenter lays the user's own club over one side.
 */
#pragma once

#include "foundation/screens/Everyday.h"
#include "server/state/GameState.h"
#include "services/analytics/MatchAnalytics.h"
#include "services/club/LogoService.h"
#include "services/match/MatchMakingService.h"
#include "simulation/match/MatchOrchestrator.h"
#include "ui/prematch/matchmaking/MatchMakingPageView.h"

struct MatchMakingTeamInfo
{
    QString Name;
    QString LogoUrl;
    int Power = 0;
};

class MatchMakingPageDataModel : public DataModelBase
{
public:
    static constexpr const char* ADDRESS = "Page/MatchMaking";
    MatchMakingPageDataModel() : DataModelBase(ADDRESS) {}
    QString LeagueLogoUrl;
    MatchMakingTeamInfo Home;
    MatchMakingTeamInfo Away;
    // Chooses the side that gets the club's live name, logo and power. Left at false, the away
    // team is taken for the user's.
    bool IsUserHome = false;
    QColor HomeColor;
    QColor AwayColor;
};

class MatchMakingPageBuilder : public BuilderBase
{
public:
    MatchMakingPageBuilder() : BuilderBase(std::make_shared<MatchMakingPageDataModel>()) {}
    MatchMakingPageBuilder& SetLeagueLogo(const QString& url)
    {
        Model().LeagueLogoUrl = url;
        return *this;
    }
    MatchMakingPageBuilder& SetHomeTeam(const QString& name, const QString& logoUrl, int power)
    {
        // Filled by position, so the order of the struct's fields matters: swapping its two
        // strings would still compile.
        Model().Home = {name, logoUrl, power};
        return *this;
    }
    MatchMakingPageBuilder& SetAwayTeam(const QString& name, const QString& logoUrl, int power)
    {
        Model().Away = {name, logoUrl, power};
        return *this;
    }
    MatchMakingPageBuilder& SetUserIsHome(bool value)
    {
        Model().IsUserHome = value;
        return *this;
    }
    MatchMakingPageBuilder& SetColors(const QColor& home, const QColor& away)
    {
        Model().HomeColor = home;
        Model().AwayColor = away;
        return *this;
    }
    // Hands out the model the setters write to, so a setter called after Build changes what was
    // already given away.
    DataModelPointer Build() override { return DataModel; }

private:
    // The cast holds because the constructor creates the model with this very type.
    MatchMakingPageDataModel& Model() const { return static_cast<MatchMakingPageDataModel&>(*DataModel); }
};

/// The show between the start of a match and its pitch. Page and pitch are made meanwhile; it hands over once, when
/// both the show and they are ready.
class MatchMakingPagePresenter : public Presenter<MatchMakingPageView, MatchMakingPageDataModel>
{
public:
    static constexpr double MinDurationSeconds = 6;
    static constexpr double MaxDurationSeconds = 8;
    // At this interval a show of 6 seconds has time for about four tips.
    static constexpr double MessageIntervalSeconds = 1.5;

    // Holds references, so the services have to outlive the presenter.
    struct Services : Everyday
    {
        ConfigService& config;
        ClubProfileState& club;
        LogoService& logos;
        MatchOrchestrator& orchestrator;
        MatchAnalytics& analytics;
        IRandom& random;
    };
    explicit MatchMakingPagePresenter(Services services) : services(services) {}

protected:
    void OnCreated() override { GetView().InjectSounds(services.audio, services.sounds); }
    void OnInitialize() override;
    void OnOpen() override;
    void OnClose() override;

private:
    Task<> PrewarmMatchAsync(CancellationToken token);
    Task<> RunShowAsync(double duration, CancellationToken token);
    Task<> ShowHudAsync(CancellationToken token);

    Services services;
    // Empty until OnOpen, which makes a new one for each opening.
    std::optional<MatchMakingService> tips;
    Task<> prepared = Done(); // page and pitch
};
