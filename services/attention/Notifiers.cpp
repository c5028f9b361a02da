/*
 * Turns the state of squad, shop and packs into a few flags that say whether something deserves a
 * mark. Each notifier works out its flags once in its constructor, then again on every change of
 * its sources, and logs and raises Changed only if the outcome differs. The squad notifiers share
 * Follow and Evaluate and supply just the marks and the statuses that count. The store and pack
 * notifiers also ask a SeenOccurrenceStore what the player has seen already.
 */
#include "services/attention/Notifiers.h"

#include "engine/container/Wire.h"
#include "engine/log/EnumName.h"
#include "foundation/text/TextUtility.h"

namespace {
/// What of a section can be had for an advert now. Its price is the number of claims in a window.
QStringList ClaimableKeys(const ShopService& shop, const QString& section)
{
    // With a price of 2, a product claimed once is listed and one claimed twice is not. A missing
    // price counts as 1 and a missing claim as 0. The reset time is part of the key, so the same
    // product is unseen again after a reset.
    QStringList keys;
    for (const auto& [code, products] : shop.GetSections({section}))
        for (const ShopProductPointer& product : products)
            if (product->PurchaseType == ShopPurchaseType::Ad &&
                product->Claimed.value_or(0) < product->Price.value_or(1))
                keys << SeenOccurrenceStore::OccurrenceKey(product->Code, product->NextResetAt);
    return keys;
}
}

void SquadMarkNotifier::Follow()
{
    // The first value is taken silently; Changed reports later differences from it.
    value = Evaluate();
    changes = snapshot.Changed.Subscribe([this] {
        const bool now = Evaluate();
        if (now == value)
            return;
        // Stored before the event is raised, so a handler that asks the notifier sees the new
        // value.
        value = now;
        logger.Info(logLine.arg(TrueOrFalse(value)));
        Changed.Raise(value);
    });
}

bool SquadMarkNotifier::Evaluate() const
{
    const SquadSnapshotPointer& squad = snapshot.GetSnapshot();
    if (!squad)
        return false;
    const Marks& marks = MarksOf(*squad);
    // One marked member with a status that counts is enough. The marks are looked up by CardId,
    // and a member without an entry counts as unmarked.
    return std::ranges::any_of(squad->Club().Squad, [&](const SquadMember& member) {
        const auto mark = marks.find(member.CardId);
        return Counts(member.SquadStatus) && mark != marks.end() && mark->second;
    });
}

NewPlayersNotifier::NewPlayersNotifier(SquadSnapshotService& snapshot, IRestLogger& logger)
    : SquadMarkNotifier(snapshot, logger, QStringLiteral("[NewPlayers] hasNewPlayers=%1"))
{
    // Follow calls the virtual MarksOf and Counts. While the base constructor runs, these are
    // still pure, so the call has to wait until here.
    Follow();
}

SquadUpgradesNotifier::SquadUpgradesNotifier(SquadSnapshotService& snapshot, IRestLogger& logger)
    : SquadMarkNotifier(snapshot, logger, QStringLiteral("[SquadUpgrades] hasUpgradable=%1"))
{
    Follow();
}

StoreClaimNotifier::StoreClaimNotifier(ShopService& shop, IPreferences& preferences, IRestLogger& logger)
    : shop(shop), logger(logger), seen(SeenKeysPrefsKey, preferences)
{
    Recompute();
    changes = shop.Changed.Subscribe([this] { Recompute(); });
}

void StoreClaimNotifier::Recompute()
{
    const QStringList keys = ClaimableKeys(shop, FREE_DAILY_SECTION);
    if (shop.IsLoaded()) // Before that an empty list says nothing about what was seen.
        seen.PruneTo(keys);
    const bool claimable = !keys.isEmpty();
    // Claimable and unseen are separate: a free item that was seen but not claimed gives true and
    // false.
    const bool unseen = seen.HasUnseen(keys);
    if (claimable == hasClaimable && unseen == hasUnseenClaim)
        return;
    hasClaimable = claimable;
    hasUnseenClaim = unseen;
    logger.Info(QStringLiteral("[StoreClaim] hasClaimable=%1 hasUnseenClaim=%2")
                    .arg(TrueOrFalse(hasClaimable), TrueOrFalse(hasUnseenClaim)));
    Changed.Raise();
}

void StoreClaimNotifier::MarkSeen()
{
    // Without a new key nothing was stored, so the flags cannot have changed through this call.
    if (seen.MarkSeen(ClaimableKeys(shop, FREE_DAILY_SECTION)))
        Recompute();
}

PackFooterNotifier::PackFooterNotifier(ShopService& shop, PacksService& packs, IPreferences& preferences,
                                       IRestLogger& logger)
    : shop(shop), packs(packs), logger(logger), seen(SeenKeysPrefsKey, preferences)
{
    Recompute();
    // Two sources feed one result, so both subscriptions are kept.
    changes += shop.Changed.Subscribe([this] { Recompute(); });
    changes += packs.InventoryChanged.Subscribe([this] { Recompute(); });
}

QStringList PackFooterNotifier::OfferKeys(const QString& section) const
{
    // Takes every product of the section, however it is paid for. The end of the offer is part of
    // the key, so an offer that returns with another end is unseen.
    QStringList keys;
    for (const auto& [code, products] : shop.GetSections({section}))
        for (const ShopProductPointer& product : products)
            keys << SeenOccurrenceStore::OccurrenceKey(product->Code, product->OfferExpiresAt);
    return keys;
}

void PackFooterNotifier::Recompute()
{
    const QStringList claimable = ClaimableKeys(shop, PACK_FREE_SECTION);
    const QStringList special = OfferKeys(SPECIAL_OFFER_SECTION);
    const QStringList bundle = OfferKeys(BUNDLE_SECTION);
    // One store serves the three sections, so it must be pruned to their union; pruning to one
    // would forget what was seen in the others.
    if (shop.IsLoaded())
        seen.PruneTo(claimable + special + bundle);

    // The first section with an unseen key wins: special offers, then bundles, then free packs. If
    // everything has been seen, the state stays None with an empty section.
    Shown now;
    if (seen.HasUnseen(special))
        now = {PackFooterState::Special, SPECIAL_OFFER_SECTION};
    else if (seen.HasUnseen(bundle))
        now = {PackFooterState::Special, BUNDLE_SECTION};
    else if (seen.HasUnseen(claimable))
        now = {PackFooterState::Claim, PACK_FREE_SECTION};
    // Must follow the choice above, because each assignment there replaces the whole struct and
    // would set these flags back to false.
    now.hasClaimable = !claimable.isEmpty();
    now.hasUnopened = !packs.GetCachedInventory().empty();
    if (now == shown)
        return;
    shown = now;
    logger.Info(QStringLiteral("[PackFooter] state=%1 section=%2 claimable=%3 unopened=%4")
                    .arg(EnumName(shown.state), shown.section, TrueOrFalse(shown.hasClaimable),
                         TrueOrFalse(shown.hasUnopened)));
    Changed.Raise();
}

void PackFooterNotifier::MarkSeen()
{
    // Marks the three sections together, so the announcement goes away, while hasClaimable and
    // hasUnopened may stay true.
    if (seen.MarkSeen(OfferKeys(SPECIAL_OFFER_SECTION) + OfferKeys(BUNDLE_SECTION) +
                      ClaimableKeys(shop, PACK_FREE_SECTION)))
        Recompute();
}

void NotifiersInstaller::InstallBindings(Container& container)
{
    container.Single<NewPlayersNotifier>(&Wire<NewPlayersNotifier>);
    container.Single<SquadUpgradesNotifier>(&Wire<SquadUpgradesNotifier>);
    container.Single<StoreClaimNotifier>(&Wire<StoreClaimNotifier>);
    container.Single<PackFooterNotifier>(&Wire<PackFooterNotifier>);
}
