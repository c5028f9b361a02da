#pragma once

#include "engine/container/Container.h"
#include "services/attention/SeenOccurrenceStore.h"
#include "services/club/SquadSnapshot.h"
#include "services/packs/PacksService.h"
#include "services/shop/ShopService.h"

/// Something in the squad that deserves a mark.
class SquadMarkNotifier
{
public:
    Event<bool> Changed;

protected:
    using Marks = std::unordered_map<int, bool>; // by instance id
    SquadMarkNotifier(SquadSnapshotService& snapshot, IRestLogger& logger, QString logLine)
        : snapshot(snapshot), logger(logger), logLine(std::move(logLine))
    {
    }
    /// From the derived constructor: what counts is asked of it.
    void Follow();
    virtual const Marks& MarksOf(const SquadSnapshot& squad) const = 0;
    virtual bool Counts(SquadStatus status) const = 0;
    bool Value() const { return value; }

private:
    bool Evaluate() const;

    SquadSnapshotService& snapshot;
    IRestLogger& logger;
    QString logLine;
    bool value = false;
    Subscription changes;
};

/// Whether a new man sits on the bench.
class NewPlayersNotifier final : public SquadMarkNotifier
{
public:
    NewPlayersNotifier(SquadSnapshotService& snapshot, IRestLogger& logger);
    bool HasNewPlayers() const { return Value(); }

private:
    const Marks& MarksOf(const SquadSnapshot& squad) const override { return squad.IsNewByInstanceId(); }
    bool Counts(SquadStatus status) const override { return status == SquadStatus::Bench; }
};

/// Whether a man of the squad can rise to the next rank.
class SquadUpgradesNotifier final : public SquadMarkNotifier
{
public:
    SquadUpgradesNotifier(SquadSnapshotService& snapshot, IRestLogger& logger);
    bool HasUpgradableSquadPlayers() const { return Value(); }

private:
    const Marks& MarksOf(const SquadSnapshot& squad) const override { return squad.ReadyToUpgradeByInstanceId(); }
    bool Counts(SquadStatus status) const override { return status != SquadStatus::OutOfSquad; }
};

/// Whether the store has something free for an advert, and whether the player has seen it.
class StoreClaimNotifier
{
public:
    static inline const QString FREE_DAILY_SECTION = QStringLiteral("free_daily");
    static inline const QString SeenKeysPrefsKey = QStringLiteral("StoreFooter.SeenKeys");

    StoreClaimNotifier(ShopService& shop, IPreferences& preferences, IRestLogger& logger);

    Event<> Changed;
    bool HasClaimable() const { return hasClaimable; }
    bool HasUnseenClaim() const { return hasUnseenClaim; }
    const QString& SectionCode() const { return FREE_DAILY_SECTION; }
    /// When the store has been opened.
    void MarkSeen();

private:
    void Recompute();

    ShopService& shop;
    IRestLogger& logger;
    SeenOccurrenceStore seen;
    bool hasClaimable = false;
    bool hasUnseenClaim = false;
    Subscription changes;
};

enum class PackFooterState
{
    None = 0,
    Claim = 1,
    Special = 2,
};

/// What the button of the packs announces: an offer, else a free pack. And whether closed packs wait.
class PackFooterNotifier
{
public:
    static inline const QString PACK_FREE_SECTION = QStringLiteral("pack_free");
    static inline const QString SPECIAL_OFFER_SECTION = QStringLiteral("pack_special_offer");
    static inline const QString BUNDLE_SECTION = QStringLiteral("bundle");
    static inline const QString SeenKeysPrefsKey = QStringLiteral("PackFooter.SeenKeys");

    PackFooterNotifier(ShopService& shop, PacksService& packs, IPreferences& preferences, IRestLogger& logger);

    Event<> Changed;
    PackFooterState State() const { return shown.state; }
    /// The section that decided the state; empty without one.
    const QString& SectionCode() const { return shown.section; }
    bool HasClaimable() const { return shown.hasClaimable; }
    bool HasUnopenedPacks() const { return shown.hasUnopened; }
    /// When the packs have been opened.
    void MarkSeen();

private:
    struct Shown
    {
        PackFooterState state = PackFooterState::None;
        QString section;
        bool hasClaimable = false;
        bool hasUnopened = false;
        friend bool operator==(const Shown&, const Shown&) = default;
    };
    QStringList OfferKeys(const QString& section) const;
    void Recompute();

    ShopService& shop;
    PacksService& packs;
    IRestLogger& logger;
    SeenOccurrenceStore seen;
    Shown shown;
    Subscriptions changes;
};

struct NotifiersInstaller
{
    static void InstallBindings(Container& container);
};
