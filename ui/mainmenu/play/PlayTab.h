#pragma once

#include "foundation/screens/UIFactory.h"
#include "services/luckybox/LuckyBoxOffers.h"
#include "ui/mainmenu/play/DailyLoginBadge.h"
#include "ui/mainmenu/play/FeedbackBadge.h"
#include "ui/mainmenu/play/LeagueSections.h"
#include "ui/mainmenu/play/QuestBadges.h"

class PlayTabView : public ViewBase
{
    Q_OBJECT
    QML_ELEMENT
    // One for each state of the league.
    ELEMENT(NoLeagueSectionPresenter, noLeagueSection)
    ELEMENT(ActiveLeagueSectionPresenter, activeSection)
    ELEMENT(FinishedLeagueSectionPresenter, finishedSection)
    ELEMENT(ManageLineupCard, manageLineupCard)
    ELEMENT(OnboardingBadge, onboardingBadge)
    ELEMENT(MonthlyQuestsBadge, monthlyQuestsBadge)
    ELEMENT(DailyRewardBadge, dailyRewardBadge)
    ELEMENT(FeedbackBadge, feedbackBadge)
    ELEMENT(DailyLoginBadge, dailyLoginBadge)
public:
    explicit PlayTabView(QQuickItem* parent = nullptr) : ViewBase(parent) {}
    std::array<LeagueSectionPresenterBase*, 3> LeagueSections() const
    {
        return {noLeagueSection, activeSection, finishedSection};
    }
};

/// The menu's first tab: the next match, or the way to one. It also opens by itself what waits for the player: once a
/// day the calendar of presents, then his lucky boxes.
class PlayTabPresenter : public PresenterBase
{
public:
    static constexpr const char* ADDRESS = "Tab/Play";

    struct Services
    {
        LeagueService& leagues;
        FreshFacts& facts;
        LuckyBoxService& luckyBoxes;
        LuckyBoxAutoOpenQueue& autoOpenQueue;
        LuckyBoxOffers& boxOffers;
        PopupFlow& popups;
        PageFlow& pages;
        IRestLogger& logger;
        const FeedbackBadge::Services& feedback;
        const LeagueSectionPresenterBase::Services& sections;
        const QuestChainBadge::Services& quests;
        const DailyLoginBadge::Services& dailyLogin;
    };
    explicit PlayTabPresenter(Services services) : services(services) {}

protected:
    void OnCreated() override;
    void OnOpen() override;
    void OnClose() override;

private:
    PlayTabView& Tab() const { return *GetView<PlayTabView>(); }
    /// The state, and the week of the next match while it is known.
    using LeagueSight = std::pair<LeagueDisplayState, std::optional<int>>;
    LeagueSight SeenLeague() const;
    void ShowLeague();
    void StartAutoOpen(bool withDailyLogin);
    void CancelAutoOpen();
    Task<> AutoOpenAsync(bool withDailyLogin, CancellationToken token);
    Task<bool> OpenLuckyBoxPageAsync();

    Services services;
    LeagueSight shownLeague;
    std::unique_ptr<CancellationSource> autoOpen;
    bool luckyBoxPageRequested = false; // since the tab last opened
};
