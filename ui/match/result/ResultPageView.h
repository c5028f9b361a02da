/*
 * Declares the result page's view with its two panels, a goal row and the header that both panels
 * carry. The presenter pushes plain values in through the setters and hears back through
 * ContinueClicked alone. The template reads outcome, half time and goal lines as properties and
 * follows their signals. The scorer columns are filled in a fixed order: clear, request a row for
 * each goal, then rebuild the layout.
 */
#pragma once

#include "engine/elements/ButtonElement.h"
#include "engine/elements/ScrollElement.h"
#include "foundation/screens/ViewBase.h"
#include "ui/common/rewards/RewardRow.h"
#include "ui/match/result/WinCelebrationAnimator.h"
#include "ui/match/widgets/StatElement.h"
#include "ui/match/widgets/TeamHeader.h"

/// As the user's club sees it.
enum class MatchOutcome
{
    // The template gets these as plain numbers through Outcome(), so they must keep in step with
    // what it compares against.
    Win = 0,
    Draw = 1,
    Loss = 2,
};

/// One goal: who, and when.
class GoalScorerElement : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(TextElement, nameText)
    ELEMENT(TextElement, timeText)
public:
    explicit GoalScorerElement(QQuickItem* parent = nullptr) : VisualElement(parent) {}
    // Takes whole minutes and adds the minute mark itself.
    void SetScorer(const QString& playerName, int minute);
};

/// How it stood when the clock stopped. Both panels of the page begin with it.
class ResultHeaderElement : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(TeamHeader, home)
    ELEMENT(TeamHeader, away)
    ELEMENT(TextElement, legText)
    ELEMENT(TextElement, timeText)
    ELEMENT(VisualElement, timeDivider)
    ELEMENT(VisualElement, forfeitNotice)
public:
    explicit ResultHeaderElement(QQuickItem* parent = nullptr) : VisualElement(parent) {}
};

// The elements come from the template. The button is shared by both panels, and the view doesn't
// know where it leads: the presenter keeps track of that.
class ResultPageView : public ViewBase
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(VisualElement, resultPanel)
    ELEMENT(ResultHeaderElement, resultHeader)
    ELEMENT(TextElement, titleText)
    ELEMENT(TextElement, leagueNameText)
    ELEMENT(ImageElement, leagueLogoImage)
    ELEMENT(ScrollElement, details)
    ELEMENT(QQuickItem, homeScorersParent)
    ELEMENT(QQuickItem, awayScorersParent)
    ELEMENT(QQmlComponent, goalScorerTemplate)
    ELEMENT(StatBoardElement, statistics)
    ELEMENT(WinCelebrationAnimator, winCelebration)
    ELEMENT(VisualElement, rewardPanel)
    ELEMENT(ResultHeaderElement, rewardHeader)
    ELEMENT(VisualElement, matchRewardBox)
    ELEMENT(ScrollElement, rewardScroll)
    ELEMENT(QQuickItem, rewardContainer)
    ELEMENT(QQmlComponent, prizeTemplate)
    ELEMENT(ButtonElement, continueButton)
    Q_PROPERTY(QString defaultClubLogoSprite MEMBER defaultClubLogoSprite)
    Q_PROPERTY(QString defaultLeagueLogoSprite MEMBER defaultLeagueLogoSprite)
    Q_PROPERTY(QString packFallbackSprite MEMBER packFallbackSprite)
    // What the template chooses its word, its metals and its weather by.
    Q_PROPERTY(int outcome READ Outcome NOTIFY outcomeChanged) // 0: won, 1: drawn, 2: lost
    Q_PROPERTY(bool halfTime READ IsHalfTime NOTIFY outcomeChanged)
    Q_PROPERTY(int goalLines READ GoalLines NOTIFY goalLinesChanged) // of the longer column
public:
    /// More goals, and they scroll together with the statistics.
    static constexpr int MaxFixedGoalLines = 5;

    explicit ResultPageView(QQuickItem* parent = nullptr) : ViewBase(parent) {}
    // The sequence animates prize items, so it is stopped before the view's members go.
    ~ResultPageView() override { arrival.Kill(); }

    Event<> ContinueClicked;

    void ShowResultPanel();
    // Call it after SetOutcome and SetMatchReward: it reads the outcome and whether the reward box
    // is active to decide if the celebration plays again.
    void ShowRewardPanel();
    void SetTitle(const QString& title) { titleText->SetText(title); }
    void SetLeg(const QString& leg);
    // Hides the divider along with the leg; the time stays.
    void SetLegVisible(bool visible);
    void SetTime(const QString& time);
    void SetForfeitNotice(bool visible);
    void SetHomeTeam(const QString& name, int score);
    void SetAwayTeam(const QString& name, int score);
    void SetHomeLogo(const QString& url, const QString& category);
    void SetAwayLogo(const QString& url, const QString& category);
    void SetLeague(const QString& name, const QString& logoUrl);
    void SetStatColors(const QColor& home, const QColor& away) { statistics->SetStatColors(home, away); }
    void SetArrowColors(const QColor& home, const QColor& away);
    /// The word and the metal of the score. At half time nothing is won yet, so the words are others.
    void SetOutcome(MatchOutcome value, bool isHalfTime);
    /// Without a reward its box is gone.
    void SetMatchReward(const std::optional<RewardBucket>& bucket, const CurrencyCatalog& catalog,
                        const LuckyBoxArt& boxArt, const RewardItems& items);

    // Puts the rows back into the pool without deleting them. The layout isn't touched until
    // RebuildScorerLayouts.
    void ClearHomeScorers() { HomeScorers().DeactivateAllItems(); }
    void ClearAwayScorers() { AwayScorers().DeactivateAllItems(); }
    // Gives a row that may still carry the text of an earlier goal, so SetScorer has to follow.
    // The caller tests for null.
    GoalScorerElement* RequestHomeScorer() { return HomeScorers().RequestActive(); }
    GoalScorerElement* RequestAwayScorer() { return AwayScorers().RequestActive(); }
    /// Makes room for the goals that are there.
    void RebuildScorerLayouts();

    int Outcome() const { return int(outcome); }
    bool IsHalfTime() const { return halfTime; }
    int GoalLines() const { return goalLines; }

Q_SIGNALS:
    // Raised for outcome and halfTime together, as SetOutcome changes both in one go.
    void outcomeChanged();
    void goalLinesChanged();

protected:
    void OnCreated() override;

private:
    using Scorers = std::optional<Pool<GoalScorerElement>>;
    // Setters loop over this pair, which keeps the two headers alike; a setter that wrote to one
    // of them would show a different state after the panel turns.
    std::array<ResultHeaderElement*, 2> Headers() const { return {resultHeader, rewardHeader}; }
    Pool<GoalScorerElement>& HomeScorers() { return PoolOf(homeScorers, homeScorersParent); }
    Pool<GoalScorerElement>& AwayScorers() { return PoolOf(awayScorers, awayScorersParent); }
    // Changes nothing of the view itself but fills the optional it is given, which is why it can
    // be const.
    Pool<GoalScorerElement>& PoolOf(Scorers& pool, QQuickItem* column) const;

    // This and the next two are set by the template: the first two stand in for logos, the third
    // goes to the prize row.
    QString defaultClubLogoSprite;
    QString defaultLeagueLogoSprite;
    QString packFallbackSprite;
    // A draw until the first SetOutcome, so nothing is celebrated before a score is known.
    MatchOutcome outcome = MatchOutcome::Draw;
    bool halfTime = false;
    int goalLines = 0;
    // Both columns stay empty optionals until they are first cleared or asked for a row.
    Scorers homeScorers;
    Scorers awayScorers;
    // Empty as long as no reward has been shown.
    std::optional<RewardRowRenderer> rewards;
    // Begins as None because Kill is called on it before the first prizes arrive, and in the
    // destructor even if none ever did.
    Sequence arrival = Sequence::None();
    ImageLoadHandle leagueLogoLoad;
    Subscription clicks;
};
