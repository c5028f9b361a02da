/*
 * Declares the popup that shows the prizes of a league by rank. The presenter turns the league
 * status into PrizeRow values, the view spreads them over pooled elements, and each element draws
 * its rank and its bucket of rewards. Catalogue and art are passed down with every render, for the
 * view holds neither.
 */
#pragma once

#include "engine/elements/ButtonElement.h"
#include "engine/elements/ScrollElement.h"
#include "foundation/screens/PopupViewBase.h"
#include "foundation/screens/PresenterBase.h"
#include "services/league/LeagueService.h"
#include "ui/common/rewards/RewardRow.h"

class LeaguePrizePopupDataModel : public DataModelBase
{
public:
    static constexpr const char* ADDRESS = "Popup/LeaguePrize";
    LeaguePrizePopupDataModel() : DataModelBase(ADDRESS) {}
};

/// What a place in the table earns.
struct PrizeRow
{
    // Counted from 1. The podium sprites hang on the values 1, 2 and 3.
    int Rank = 0;
    // Optional, so a place can be listed without a bucket.
    std::optional<RewardBucket> Bucket;
};

// One line of the list. Pooled, so Bind has to set anew whatever depends on the row.
class PrizeElement : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(ImageElement, rankBackground)
    ELEMENT(TextElement, rankTxt)
    ELEMENT(QQuickItem, prizeContainer)
    ELEMENT(QQmlComponent, prizeTemplate)
    Q_PROPERTY(QString goldSprite MEMBER goldSprite)
    Q_PROPERTY(QString silverSprite MEMBER silverSprite)
    Q_PROPERTY(QString bronzeSprite MEMBER bronzeSprite)
    Q_PROPERTY(QString defaultSprite MEMBER defaultSprite)
    Q_PROPERTY(QString packFallbackSprite MEMBER packFallbackSprite)
public:
    explicit PrizeElement(QQuickItem* parent = nullptr) : VisualElement(parent) {}
    void Bind(const PrizeRow& row, const CurrencyCatalog& catalog, const LuckyBoxArt& boxArt);

private:
    // Ranks beyond the third share defaultSprite.
    QString RankSprite(int rank) const;

    QString goldSprite;
    QString silverSprite;
    QString bronzeSprite;
    QString defaultSprite;
    QString packFallbackSprite;
    // Empty until the first Bind, which is the first to bring the catalogue and art it is built
    // with.
    std::optional<RewardRowRenderer> prizes;
};

class LeaguePrizePopupView : public PopupViewBase
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(TextElement, titleText)
    ELEMENT(ScrollElement, prizeScroll)
    ELEMENT(QQuickItem, prizeContainer)
    ELEMENT(QQmlComponent, prizeTemplate)
    ELEMENT(ButtonElement, backButton)
    Q_PROPERTY(QString titleFormat MEMBER titleFormat) // with %1 for the league's name
public:
    // A format of "Prizes of %1" and the name "Gold" give "Prizes of Gold". The wording stays in
    // QML.
    void SetTitle(const QString& leagueName) { titleText->SetText(titleFormat.arg(leagueName)); }
    void RenderPrizes(const std::vector<PrizeRow>& rows, const CurrencyCatalog& catalog, const LuckyBoxArt& boxArt);

private:
    QString titleFormat;
    // Empty until the first RenderPrizes, then kept for later ones.
    std::optional<Pool<PrizeElement>> pool;
};

/// The season's prize of every rank in the player's league.
class LeaguePrizePopupPresenter : public Presenter<LeaguePrizePopupView, LeaguePrizePopupDataModel>
{
public:
    // Keeps references, not copies, so all four must outlive the presenter.
    LeaguePrizePopupPresenter(LeagueService& leagues, CurrencyCatalog& catalog, LuckyBoxArt& boxArt,
                              IRestLogger& logger)
        : leagues(leagues), catalog(catalog), boxArt(boxArt), logger(logger)
    {
    }

protected:
    void OnOpen() override;

private:
    // Static, for the rows depend on the status alone.
    static std::vector<PrizeRow> BuildRows(const ActiveLeagueStatus& status);

    LeagueService& leagues;
    CurrencyCatalog& catalog;
    LuckyBoxArt& boxArt;
    IRestLogger& logger;
};
