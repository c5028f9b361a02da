/*
 * Fills one league card from a record and turns taps on it into calls with the card's index. Bind
 * stores the callbacks, starts both crest loads and then fills each section, hiding those with
 * nothing to show. Cards are reused, so every section first clears or hides what the last league
 * left behind. Selection, crest blend and affordability change later without a new Bind.
 */
#include "ui/league/choice/LeagueElement.h"

#include "foundation/images/AssetCategories.h"

namespace {
/// A demand that the player does not meet is red.
QColor DemandColour(bool isMet)
{
    return isMet ? Qt::white : Qt::red;
}
}

void LeagueIconElement::Bind(const QString& iconUrl)
{
    // An empty address arrives here when BindPrereq finds no crest for the league; the default
    // sprite is handed along for the loader to use.
    Forget(load.Load(image, iconUrl, AssetCategories::LeagueLogos, defaultLeagueSprite));
}

// Runs once and must come before Bind, which uses both pools. The click handlers read index and
// callbacks at the moment of the tap, so a reused card needs no new subscription and reports its
// present league. Before the first Bind the index is -1 and taps do nothing.
void LeagueElement::OnCreated()
{
    prereqIcons.emplace(leagueIconTemplate, 0, prereqContainer);
    prizes.emplace(prizeTemplate, 0, rewardContainer);
    clicks += Clicked.Subscribe([this] {
        if (index >= 0 && onCardClicked)
            onCardClicked(index);
    });
    clicks += selectButton->Clicked.Subscribe([this] {
        if (index >= 0 && onSelectClicked)
            onSelectClicked(index);
    });
}

void LeagueElement::Bind(const LeagueEligibility& data, const std::map<QString, QString>& codeToIconUrl, int cardIndex,
                         OnIndex cardClicked, OnIndex selectClicked, CanAfford canAfford, const Art& art)
{
    index = cardIndex;
    onCardClicked = std::move(cardClicked);
    onSelectClicked = std::move(selectClicked);
    // Has to be stored before BindEntryFee, which colours the fee through it.
    canAffordEntryFee = std::move(canAfford);
    Forget(iconLoad.Load(leagueIcon, data.IconUrl, AssetCategories::LeagueLogos, defaultLeagueSprite));
    Forget(
        whiteIconLoad.Load(leagueIconWhite, data.WhiteIconUrl, AssetCategories::LeagueLogos, defaultLeagueWhiteSprite));
    leagueNameTxt->SetText(data.Name);
    BindRequiredPower(data);
    BindPrereq(data, codeToIconUrl);
    BindMatchReward(data.MatchReward, art);
    BindRewards(data, art);
    BindEntryFee(data, art);
}

void LeagueElement::BindRequiredPower(const LeagueEligibility& data)
{
    requiredPowerRoot->SetActive(data.RequiredPower > 0);
    requiredPowerTxt->SetText(QString::number(data.RequiredPower));
    // The colour follows the lock reason of the record, not a comparison of numbers: a league
    // locked for another reason keeps its power in white.
    requiredPowerTxt->SetColor(DemandColour(data.LockReason != LeagueEligibility::PowerTooLow));
}

void LeagueElement::BindPrereq(const LeagueEligibility& data, const std::map<QString, QString>& codeToIconUrl)
{
    // Comes before the early return, or a reused card would keep the crest of its last league.
    prereqIcons->DeactivateAllItems();
    prereqRoot->SetActive(!data.PrereqLeagueCode.isEmpty());
    if (data.PrereqLeagueCode.isEmpty())
        return;
    const auto url = codeToIconUrl.find(data.PrereqLeagueCode);
    if (LeagueIconElement* icon = prereqIcons->RequestActive())
        icon->Bind(url == codeToIconUrl.end() ? QString() : url->second);
}

void LeagueElement::BindMatchReward(const std::optional<RewardBucket>& bucket, const Art& art)
{
    // Built at the first Bind, because the art is not known earlier. It is kept from then on, so
    // other art in a later Bind would not reach this row.
    if (!matchReward)
        matchReward.emplace(matchRewardContainer, prizeTemplate, art.currencies, art.luckyBoxes, packFallbackSprite,
                            RewardItems());
    matchReward->Render(bucket);
    matchRewardRoot->SetActive(matchReward->Count() > 0);
}

void LeagueElement::BindRewards(const LeagueEligibility& data, const Art& art)
{
    prizes->DeactivateAllItems();
    // Only the prizes filed under "1" are shown. Without that entry the prize row stays empty.
    const auto champion = data.RewardSpec.find("1");
    if (champion == data.RewardSpec.end())
        return;
    const RewardBucket& bucket = champion->second;
    TryAddPrize(CurrencyKey::Coin, bucket.Coin, art);
    TryAddPrize(CurrencyKey::Money, bucket.Money, art);
    TryAddPrize(CurrencyKey::Token, bucket.Token, art);
    TryAddPack(bucket.PackImageUrl, bucket.PackCount.value_or(0));
}

void LeagueElement::TryAddPrize(CurrencyKey key, std::optional<qint64> amount, const Art& art)
{
    const CurrencyDefinition* currency = art.currencies.TryGet(key);
    // An amount without a value counts as 0, so absent, zero and negative amounts add no prize,
    // nor does a currency that the catalog lacks.
    if (amount.value_or(0) <= 0 || !currency)
        return;
    if (LeaguePrizeElement* element = prizes->RequestActive())
        element->BindCurrency(currency->Icon, CurrencyFormatter::Format(*amount, CurrencyFormatStyle::Grouped));
}

void LeagueElement::TryAddPack(const QString& imageUrl, int count)
{
    // Either a count or a picture is enough. A picture with count 0 is shown as "1"; count 3
    // without a picture is shown as "3", with the fallback sprite handed over.
    if (count < 1 && imageUrl.isEmpty())
        return;
    if (LeaguePrizeElement* element = prizes->RequestActive())
        element->BindPack(imageUrl, packFallbackSprite, QString::number(std::max(count, 1)));
}

void LeagueElement::BindEntryFee(const LeagueEligibility& data, const Art& art)
{
    // Kept for RefreshAffordability. A free league sets it to 0, which also stops later refreshes
    // from colouring the hidden text.
    entryFee = data.EntryFee;
    entryFeeRoot->SetActive(entryFee > 0);
    if (entryFee < 1)
        return;
    if (const CurrencyDefinition* money = art.currencies.TryGet(CurrencyKey::Money))
        entryFeeIcon->SetSource(money->Icon);
    entryFeeTxt->SetText(CurrencyFormatter::Format(entryFee, CurrencyFormatStyle::Grouped));
    RefreshAffordability();
}

void LeagueElement::RefreshAffordability()
{
    if (entryFee > 0 && canAffordEntryFee)
        entryFeeTxt->SetColor(DemandColour(canAffordEntryFee(entryFee)));
}

void LeagueElement::SetSelected(bool value, bool animate)
{
    selected = value;
    Q_EMIT selectedChanged();
    selectBg->SetActive(selected);
    const double target = selected ? 1 : unselectedScale;
    // A tween still running would go on writing the scale and undo the value set below.
    scaleTween.Kill();
    if (animate)
        scaleTween = Tween::Scale(this, target, scaleDuration).SetEase(Ease::OutBack());
    else
        setScale(target);
}

void LeagueElement::SetIconBlend(double weight)
{
    // The pager's view passes values below 0 for distant cards. A weight of 0.75 gives the
    // coloured crest opacity 0.75 and the white one 0.25; -1 becomes 0, all white.
    const double share = std::clamp(weight, 0.0, 1.0);
    leagueIcon->setOpacity(share);
    leagueIconWhite->setOpacity(1 - share);
}
