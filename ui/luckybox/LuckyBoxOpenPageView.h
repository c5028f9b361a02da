#pragma once

#include "engine/elements/ButtonElement.h"
#include "engine/elements/ScrollElement.h"
#include "foundation/screens/ViewBase.h"
#include "ui/common/rewards/RewardRow.h"

/// Where the chest can be tapped, which is nearly everywhere. Tells the point, in the window's coordinates.
class LuckyBoxTapArea : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
public:
    explicit LuckyBoxTapArea(QQuickItem* parent = nullptr);
    Event<QPointF> Tapped;

protected:
    void mousePressEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
};

/// One of the taps that a box takes.
class LuckyBoxTapDot : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(QQuickItem, fill)
public:
    explicit LuckyBoxTapDot(QQuickItem* parent = nullptr) : VisualElement(parent) {}
};

/// What can be read and tapped on the page of a lucky box. What moves is the animator's.
class LuckyBoxOpenPageView : public ViewBase
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(LuckyBoxTapArea, tapArea)
    ELEMENT(VisualElement, tapPrompt)
    ELEMENT(VisualElement, tapCounterLine)
    ELEMENT(VisualElement, tapDotsRow)
    ELEMENT(TextElement, readyText)
    ELEMENT(TextElement, tapCounterText)
    ELEMENT(TextElement, tapCounterPreviousText) // rolls out as the new one rolls in
    ELEMENT(QQuickItem, tapDots)
    ELEMENT(QQmlComponent, tapDotTemplate)
    ELEMENT(VisualElement, rewardCard)
    ELEMENT(ScrollElement, rewardScroll)
    ELEMENT(QQuickItem, rewardContent)
    ELEMENT(QQmlComponent, rewardItemTemplate)
    ELEMENT(ButtonElement, continueButton)
    ELEMENT(ButtonElement, laterButton)
    Q_PROPERTY(QString packFallbackSprite MEMBER packFallbackSprite REQUIRED)
    Q_PROPERTY(double rewardCardMinWidth MEMBER rewardCardMinWidth)
    Q_PROPERTY(double rewardCardMaxWidth MEMBER rewardCardMaxWidth)
    Q_PROPERTY(double rewardCardPadding MEMBER rewardCardPadding)
public:
    static inline const QString READY_TEXT = QStringLiteral("جعبه‌ت آماده‌ی باز شدنه!");
    static QString CounterText(int taps, int total);

    explicit LuckyBoxOpenPageView(QQuickItem* parent = nullptr) : ViewBase(parent) {}

    Event<QPointF> Tapped;
    Event<> ContinueClicked;
    Event<> LaterClicked;

    void ShowTapPhase();
    void SetReadyToOpen(bool ready);
    void SetTapProgress(int taps, int total);
    /// The way out of a box that does not open.
    void SetLaterActive(bool active) { laterButton->SetActive(active); }
    /// What fills the dot of a tap, the first one with the index 0.
    QQuickItem* DotFill(int tapIndex) const;

    void ShowReward(const std::optional<RewardBucket>& reward);
    /// Where a currency of the prize stands, for its gain to fly off from. One that is scrolled out of sight sends it
    /// from the middle of the prizes.
    QQuickItem* RewardSourceOf(CurrencyKey currency) const;

protected:
    void OnCreated() override;

private:
    void FitRewardCard();
    void ResetRewardScroll();
    bool IsInsideViewport(const QQuickItem* item) const;

    QString packFallbackSprite;
    double rewardCardMinWidth = 488.33;
    double rewardCardMaxWidth = 900;
    double rewardCardPadding = 28;
    CurrencyCatalog currencyCatalog;
    LuckyBoxArt luckyBoxArt;
    std::optional<Pool<LuckyBoxTapDot>> dots;
    std::optional<RewardRowRenderer> rewardRow;
    Subscriptions links;
};
