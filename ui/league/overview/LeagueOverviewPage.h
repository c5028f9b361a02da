#pragma once

#include "doors/LeaguePages.h"
#include "foundation/screens/BackKey.h"
#include "foundation/screens/Everyday.h"
#include "services/club/LogoService.h"
#include "services/league/LeagueService.h"
#include "ui/league/overview/LeagueOverviewPageView.h"

/// The player's league: its table and his matches.
class LeagueOverviewPagePresenter : public Presenter<LeagueOverviewPageView, LeagueOverviewPageDataModel>,
                                    public IPrewarmable
{
public:
    static inline const QString LEAVE = QStringLiteral("انصراف از لیگ");
    static inline const QString LEAVE_QUESTION =
        QStringLiteral("آیا مطمئن هستید که می‌خواهید از حضور در این لیگ "
                       "انصراف دهید؟ هزینه ورودی بازگردانده "
                       "نمی‌شود.");
    static inline const QString STAY = QStringLiteral("بی‌خیال");

    struct Services : Everyday
    {
        BackKey& backKey;
        LeagueService& leagues;
        FreshFacts& facts;
        PaidCalls& paid;
        ClubProfileState& clubProfile;
        LogoService& logos;
    };
    explicit LeagueOverviewPagePresenter(const Services& services) : services(services) {}

    Task<> PrewarmAsync(CancellationToken token) override;

protected:
    void OnOpen() override;

private:
    /// With the ways on and back, which a season's end changes.
    void RenderHeader();
    Task<> ShowTableAsync(Until closed);
    void ApplyTable(const std::optional<TableView>& table);
    /// The player's club may be called otherwise than when the server made the table.
    void ApplyUserRowOverrides();
    void SelectTab(LeagueOverviewTab tab);
    void HandleBack();
    void HandleContinue();
    Task<> LeaveAsync(Until closed);

    Services services;
    LeagueOverviewTab activeTab = LeagueOverviewTab::Standings;
    bool leaving = false;
    UserIdentityOverride identity;
};
