/*
 * Declares the login calendar as nested parts: cells for single presents, rows that pair a free
 * and an advert cell, the view that pools the rows, and the presenter that talks to the services.
 * Each level passes claims up by an event and takes its data down by a bind or render call. QML
 * reads the state of cells and rows through properties that are refreshed by their `bound`
 * signals.
 */
#pragma once

#include "doors/RewardPopups.h"
#include "engine/elements/ButtonElement.h"
#include "flows/rewards/DailyLoginClaims.h"
#include "foundation/header/HeaderState.h"
#include "foundation/popups/toast/IToastService.h"
#include "foundation/screens/PopupViewBase.h"
#include "ui/common/RetryOffer.h"
#include "ui/common/rewards/RewardRow.h"

/// One present of a day: a free one, or one for an advert. Its template draws it locked, claimable and claimed.
class DailyLoginRewardCell : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(QQuickItem, rewardContainer)
    ELEMENT(QQmlComponent, prizeTemplate)
    ELEMENT(QQuickItem, rewardGroup)
    ELEMENT(ButtonElement, claimButton)
    ELEMENT(TextElement, claimLabel)
    ELEMENT(VisualElement, adGlyph)
    Q_PROPERTY(bool showAdGlyph MEMBER showAdGlyph)
    Q_PROPERTY(double claimedRewardAlpha MEMBER claimedRewardAlpha)
    Q_PROPERTY(QString packFallbackSprite MEMBER packFallbackSprite)
    Q_PROPERTY(bool claimable READ IsClaimable NOTIFY bound)
    Q_PROPERTY(bool claimed READ IsClaimed NOTIFY bound)
public:
    static inline const QString CLAIM_LABEL = QStringLiteral("دریافت");
    static inline const QString CLAIMED_LABEL = QStringLiteral("دریافت شد");

    explicit DailyLoginRewardCell(QQuickItem* parent = nullptr) : VisualElement(parent) {}

    // Raised for any click that the button lets through; the row adds the day and the kind.
    Event<> Clicked;
    void Bind(const DailyLoginSlot& slot, const CurrencyCatalog& catalog, const LuckyBoxArt& boxArt);
    // True cannot open a locked or claimed cell: it only lifts a lock from one that is claimable.
    void SetInteractable(bool value) { claimButton->SetInteractable(value && IsClaimable()); }
    bool IsClaimable() const { return state == DailyLoginRewardState::Claimable; }
    bool IsClaimed() const { return state == DailyLoginRewardState::Claimed; }

Q_SIGNALS:
    // Must follow each change of `state`, or QML keeps showing the old `claimable` and `claimed`.
    void bound();

protected:
    void OnCreated() override
    {
        clicks = claimButton->Clicked.Subscribe([this] { Clicked.Raise(); });
    }

private:
    bool showAdGlyph = false;
    // Opacity of the reward once claimed; before that it is drawn at 1. The template may override
    // it.
    double claimedRewardAlpha = 0.4;
    QString packFallbackSprite;
    // Before the first Bind a cell is thus neither claimable nor claimed.
    DailyLoginRewardState state = DailyLoginRewardState::Locked;
    // Made by the first Bind, which brings the catalog and art that it needs.
    std::optional<RewardRowRenderer> rewards;
    Subscription clicks;
};

class DailyLoginDayRow : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(TextElement, dayLabel)
    ELEMENT(TextElement, dayNumber)
    ELEMENT(DailyLoginRewardCell, freeCell)
    ELEMENT(DailyLoginRewardCell, adCell)
    Q_PROPERTY(QColor currentDayColor MEMBER currentDayColor)
    Q_PROPERTY(QColor otherDayColor MEMBER otherDayColor)
    Q_PROPERTY(bool isCurrent READ IsCurrent NOTIFY bound)
public:
    explicit DailyLoginDayRow(QQuickItem* parent = nullptr) : VisualElement(parent) {}

    // Carries the day's number and which of its two presents was clicked.
    Event<int, DailyLoginRewardKind> ClaimRequested;
    void Bind(const DailyLoginDay& value, bool isCurrentDay, const CurrencyCatalog& catalog, const LuckyBoxArt& boxArt);
    // Passes the lock to both cells, each of which still checks its own state.
    void SetInteractable(bool value);
    bool IsCurrent() const { return isCurrent; }

Q_SIGNALS:
    // Raised by Bind after `isCurrent` is set, so that QML reads it again.
    void bound();

protected:
    void OnCreated() override;

private:
    QColor currentDayColor = Qt::white;
    QColor otherDayColor = QColor::fromRgbF(0.5, 0.5, 0.5);
    // The number last bound, which goes out with each claim; 0 until then.
    int day = 0;
    bool isCurrent = false;
    Subscriptions clicks;
};

class DailyLoginPopupView : public PopupViewBase
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(QQuickItem, rowContainer)
    ELEMENT(QQmlComponent, rowTemplate)
    ELEMENT(ButtonElement, backButton)
    ELEMENT(RetryOffer, retry)
public:
    // Repeats the claims of all rows, so the presenter subscribes once and need not follow the
    // pool.
    Event<int, DailyLoginRewardKind> ClaimRequested;

    void Render(const std::vector<DailyLoginDay>& days, int currentDay, const CurrencyCatalog& catalog,
                const LuckyBoxArt& boxArt);
    // Acts on the rows shown now. A later Render binds the cells anew and loses the lock.
    void SetClaimsInteractable(bool value);
    // Empty before the first Render, when there is no pool yet. The presenter takes an empty list
    // as nothing to show.
    std::vector<DailyLoginDayRow*> Rows() { return pool ? pool->ActiveItems() : std::vector<DailyLoginDayRow*>(); }

private:
    std::optional<Pool<DailyLoginDayRow>> pool;
    // Subscriptions to the rows' claims, replaced as a whole by each Render.
    Subscriptions clicks;
};

/// A present for each day on which the player comes, and a second one for an advert.
class DailyLoginPopupPresenter : public Presenter<DailyLoginPopupView, DailyLoginPopupDataModel>
{
public:
    // Holds references only: copying it copies no service, and all of them must outlive the
    // presenter.
    struct Services
    {
        DailyLoginService& logins;
        DailyLoginClaims& claims;
        RewardEffects& rewards;
        ICurrencyHeaderForeground& headerForeground;
        IToastService& toasts;
        const CurrencyCatalog& catalog;
        const LuckyBoxArt& boxArt;
        IRestLogger& logger;
    };
    explicit DailyLoginPopupPresenter(Services services) : services(services) {}

protected:
    void OnOpen() override;
    void OnClose() override;

private:
    void Render(const DailyLoginStatus& status);
    Task<> FetchAsync(CancellationToken token);
    Task<> ClaimAsync(int day, DailyLoginRewardKind kind, CancellationToken token);
    Task<> TakeAsync(int day, DailyLoginRewardKind kind, CancellationToken token);

    Services services;
    // True from the start of a claim until its cells are unlocked. New claims are ignored
    // meanwhile.
    bool isClaiming = false;
};
