#pragma once

#include "engine/elements/ButtonElement.h"
#include "engine/elements/ScrollElement.h"
#include "foundation/pool/Pool.h"
#include "foundation/screens/ViewBase.h"
#include "foundation/widgets/TabSwitcherStyle.h"
#include "ui/common/RetryOffer.h"
#include "ui/league/overview/LeagueRows.h"

enum class LeagueOverviewTab
{
    Standings = 0,
    Fixtures = 1,
};

class LeagueOverviewPageView : public ViewBase
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(ImageElement, leagueIcon)
    ELEMENT(TextElement, leagueNameTxt)
    ELEMENT(TextElement, currentWeekTxt)
    ELEMENT(TextElement, totalWeeksTxt)
    ELEMENT(ButtonElement, prizeButton)
    ELEMENT(ButtonElement, leaveButton)
    ELEMENT(ButtonElement, standingsTabButton)
    ELEMENT(ButtonElement, fixturesTabButton)
    ELEMENT(ButtonElement, backButton)
    ELEMENT(ButtonElement, continueButton)
    ELEMENT(ButtonElement, onwardButton) // back to the menu, where the road of a match ends
    ELEMENT(TabSwitcherStyle, tabStyle)
    ELEMENT(VisualElement, standingsRoot)
    ELEMENT(VisualElement, fixturesRoot)
    // Rows lie in the containers by their `y`, not in a column: those of the standings change places.
    ELEMENT(ScrollElement, standingsScroll)
    ELEMENT(QQuickItem, standingsContainer)
    ELEMENT(VisualElement, spacer) // between the first three and the rest
    ELEMENT(QQmlComponent, rankTemplate)
    ELEMENT(ScrollElement, fixturesScroll)
    ELEMENT(QQuickItem, fixturesContainer)
    ELEMENT(QQmlComponent, playedGameTemplate)
    ELEMENT(QQmlComponent, upcomingGameTemplate)
    ELEMENT(RetryOffer, retry) // in place of both
    Q_PROPERTY(double rowSpacing MEMBER rowSpacing)
    Q_PROPERTY(QString leagueFallbackSprite MEMBER leagueFallbackSprite)
public:
    static constexpr int PREWARM_COUNT = 20;
    static constexpr double SCROLL_REVEAL_DURATION = 0.6;
    static constexpr double RANK_SLIDE_START_DELAY = 0.6;
    static constexpr double RANK_SLIDE_MIN_DURATION = 0.4;
    static constexpr double RANK_SLIDE_PER_SLOT = 0.14;
    static constexpr double RANK_SLIDE_MAX_DURATION = 1;
    static constexpr double RANK_CARD_DROP_DURATION = 0.28;
    // Of the height of what is seen.
    static constexpr double RANK_FOLLOW_EDGE_MARGIN = 0.25;
    static constexpr double RANK_FOLLOW_SPEED = 12;

    explicit LeagueOverviewPageView(QQuickItem* parent = nullptr) : ViewBase(parent) {}
    ~LeagueOverviewPageView() override;

    void SetActiveTab(LeagueOverviewTab tab);
    void SetFinishedMode(bool finished, bool afterMatch);
    void SetLeagueIcon(const QString& url);
    void SetLeagueName(const QString& name) { leagueNameTxt->SetText(name); }
    void SetWeek(int currentWeek, int totalWeeks);
    /// In order of rank. With an old rank the player's row then slides from there to its new place.
    void RenderStandings(const std::vector<RankedTeam>& rows, std::optional<int> animateUserFromRank);
    void RenderFixtures(const std::vector<UserFixture>& fixtures, const UserIdentityOverride& identity);
    /// To the player's row, or to his next match.
    void ScrollToRelevant(LeagueOverviewTab tab);
    void SetUserName(const QString& name);
    void SetUserLogoUrl(const QString& url);
    Task<> PrewarmAsync(int perFrame, CancellationToken token);

protected:
    void OnCreated() override;

private:
    /// The places of the table from top to bottom, and the rows that change theirs.
    struct Slide
    {
        std::vector<double> slots;
        std::vector<RankElement*> rows;
        int RankAt(double y) const;
    };
    void LayOutStandings();
    void TryAnimateUserRow(int oldRank);
    void FollowUserRow(bool instant);
    static void ScrollToCentre(ScrollElement* scroll, const QQuickItem* target, Tween& running);

    double rowSpacing = 0;
    QString leagueFallbackSprite;
    std::optional<Pool<RankElement>> ranks;
    std::optional<Pool<PlayedGame>> playedGames;
    std::optional<Pool<UpcomingGame>> upcomingGames;
    std::vector<RankElement*> activeRows; // in order of rank
    RankElement* userRow = nullptr;
    int userIndex = -1;
    UpcomingGame* firstUpcomingRow = nullptr;
    Sequence rankTween = Sequence::None();
    Tween standingsScrollTween;
    Tween fixturesScrollTween;
    ImageLoadHandle leagueIconLoad;
};
