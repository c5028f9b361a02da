/*
 * Declares a league card and the small crest it uses for a required league. The card is made once,
 * bound many times and owns its pools, image loads and click subscriptions; what a tap means is
 * left to the callbacks given to Bind. OnCreated has to run before the first Bind, and Bind before
 * the fee can be coloured again.
 */
#pragma once

#include "engine/elements/ButtonElement.h"
#include "engine/motion/Tween.h"
#include "services/league/LeagueRecords.h"
#include "ui/common/rewards/RewardRow.h"

/// The crest of a league.
class LeagueIconElement : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(ImageElement, image)
    Q_PROPERTY(QString defaultLeagueSprite MEMBER defaultLeagueSprite)
public:
    explicit LeagueIconElement(QQuickItem* parent = nullptr) : VisualElement(parent) {}
    // May be called again for another league, since the pool hands out the same element
    // repeatedly.
    void Bind(const QString& iconUrl);

private:
    QString defaultLeagueSprite;
    // A member, so that it outlives the call to Bind, which does not wait for the load.
    ImageLoadHandle load;
};

using LeaguePrizeElement = CurrencyPrizeElement;

/// One league to choose: what it asks and what it gives. It says by its index what was tapped; the page decides.
class LeagueElement : public ButtonElement
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(ImageElement, leagueIcon)
    ELEMENT(ImageElement, leagueIconWhite)
    ELEMENT(TextElement, leagueNameTxt)
    ELEMENT(VisualElement, requiredPowerRoot)
    ELEMENT(TextElement, requiredPowerTxt)
    ELEMENT(VisualElement, prereqRoot)
    ELEMENT(QQuickItem, prereqContainer)
    ELEMENT(VisualElement, matchRewardRoot)
    ELEMENT(QQuickItem, matchRewardContainer)
    ELEMENT(QQuickItem, rewardContainer)
    ELEMENT(ButtonElement, selectButton)
    ELEMENT(VisualElement, selectBg)
    ELEMENT(VisualElement, entryFeeRoot)
    ELEMENT(ImageElement, entryFeeIcon)
    ELEMENT(TextElement, entryFeeTxt)
    ELEMENT(QQmlComponent, leagueIconTemplate)
    ELEMENT(QQmlComponent, prizeTemplate)
    Q_PROPERTY(QString defaultLeagueSprite MEMBER defaultLeagueSprite)
    Q_PROPERTY(QString defaultLeagueWhiteSprite MEMBER defaultLeagueWhiteSprite)
    Q_PROPERTY(QString packFallbackSprite MEMBER packFallbackSprite)
    Q_PROPERTY(double unselectedScale MEMBER unselectedScale)
    Q_PROPERTY(double scaleDuration MEMBER scaleDuration)
    Q_PROPERTY(bool selected READ IsSelected NOTIFY selectedChanged)
public:
    using OnIndex = std::function<void(int)>;
    using CanAfford = std::function<bool(qint64)>;
    /// Where prizes have their pictures.
    struct Art
    {
        // Held by reference: catalog and box art must outlive every card bound with them. The
        // references also make Art impossible to assign, so whoever stores one has to construct it
        // anew.
        const CurrencyCatalog& currencies;
        const LuckyBoxArt& luckyBoxes;
    };

    explicit LeagueElement(QQuickItem* parent = nullptr) : ButtonElement(parent) {}
    // The scale tween works on this element and must not run on after it.
    ~LeagueElement() override { scaleTween.Kill(); }

    /// `codeToIconUrl`: the crests of all leagues on offer.
    void Bind(const LeagueEligibility& data, const std::map<QString, QString>& codeToIconUrl, int index,
              OnIndex onCardClicked, OnIndex onSelectClicked, CanAfford canAffordEntryFee, const Art& art);
    /// The one in the middle.
    void SetSelected(bool value, bool animate);
    bool IsSelected() const { return selected; }
    /// 1 shows the crest in its colours, 0 in white.
    void SetIconBlend(double weight);
    // To be called when the balance changes. It asks the stored callback again about the stored
    // fee and touches only the text's colour; with no fee or no callback it does nothing.
    void RefreshAffordability();

Q_SIGNALS:
    // Emitted at every SetSelected, even if the value stays the same.
    void selectedChanged();

protected:
    void OnCreated() override;

private:
    void BindRequiredPower(const LeagueEligibility& data);
    void BindPrereq(const LeagueEligibility& data, const std::map<QString, QString>& codeToIconUrl);
    void BindMatchReward(const std::optional<RewardBucket>& bucket, const Art& art);
    void BindRewards(const LeagueEligibility& data, const Art& art);
    void TryAddPrize(CurrencyKey key, std::optional<qint64> amount, const Art& art);
    void TryAddPack(const QString& imageUrl, int count);
    void BindEntryFee(const LeagueEligibility& data, const Art& art);

    QString defaultLeagueSprite;
    QString defaultLeagueWhiteSprite;
    QString packFallbackSprite;
    // Scale of a card that is not in the middle; the selected one has scale 1.
    double unselectedScale = 0.9;
    double scaleDuration = 0.25;
    bool selected = false;
    // Position in the list last bound; -1 until then, which mutes both taps.
    int index = -1;
    OnIndex onCardClicked;
    OnIndex onSelectClicked;
    CanAfford canAffordEntryFee;
    qint64 entryFee = 0;
    Tween scaleTween;
    // Optional because a pool needs its template and container, which are there only in OnCreated.
    std::optional<Pool<LeagueIconElement>> prereqIcons;
    std::optional<Pool<LeaguePrizeElement>> prizes;
    // Empty until the first BindMatchReward, which has the art it needs.
    std::optional<RewardRowRenderer> matchReward;
    // The coloured and the white crest load side by side, so each has a handle of its own.
    ImageLoadHandle iconLoad;
    ImageLoadHandle whiteIconLoad;
    Subscriptions clicks;
};
