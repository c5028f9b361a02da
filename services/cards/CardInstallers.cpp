/*
 * Registers the card APIs, services and config readers in the container. Most installers bind an
 * implementation under its interface and then a service, with Wire as the factory that builds it
 * from the container. Code that asks for an interface thus doesn't depend on which class answers:
 * for unique attributes and collections it is a dummy, for the others a game-server class or, for
 * conditions, a service on top of one.
 */
#include "services/cards/CardInstallers.h"

#include "engine/container/Wire.h"
#include "services/cards/BannerAssets.h"
#include "services/cards/CardCollections.h"
#include "services/cards/CardTiers.h"
#include "services/cards/OutOfSquad.h"
#include "services/cards/PlayerCardService.h"
#include "services/cards/PlayerConditionService.h"
#include "services/cards/Progression.h"
#include "services/cards/UniqueAttributes.h"

void PlayerCardInstaller::InstallBindings(Container& container)
{
    container.Single<PlayerCardGameServerApi>(&Wire<PlayerCardGameServerApi>).As<IPlayerCardApi>();
    container.Single<PlayerCardService>(&Wire<PlayerCardService>);
}

void UniqueAttributeInstaller::InstallBindings(Container& container)
{
    container.Single<UniqueAttributeApiDummy>().As<IUniqueAttributeApi>();
    container.Single<UniqueAttributeService>(&Wire<UniqueAttributeService>);
}

void CollectionInstaller::InstallBindings(Container& container)
{
    // Built by hand because the constructor takes a string, here the game server's base URL, below
    // which the banners are then addressed.
    container
        .Single<CollectionApiDummy>(
            [](Container& c) { return std::make_unique<CollectionApiDummy>(c.Get<GameServerEndpoint>().BaseUrl()); })
        .As<ICollectionApi>();
    container.Single<CollectionService>(&Wire<CollectionService>);
}

void BannerAssetInstaller::InstallBindings(Container& container)
{
    container.Single<BannerAssetGameServerApi>(&Wire<BannerAssetGameServerApi>).As<IBannerAssetApi>();
    container.Single<BannerAssetService>(&Wire<BannerAssetService>);
}

void OwnedCardInstaller::InstallBindings(Container& container)
{
    container.Single<OwnedCardGameServerApi>(&Wire<OwnedCardGameServerApi>).As<IOwnedCardApi>();
    container.Single<OwnedCardService>(&Wire<OwnedCardService>);
}

void OutOfSquadInstaller::InstallBindings(Container& container)
{
    container.Single<OutOfSquadGameServerApi>(&Wire<OutOfSquadGameServerApi>).As<IOutOfSquadApi>();
    container.Single<OutOfSquadService>(&Wire<OutOfSquadService>);
}

void PlayerConditionInstaller::InstallBindings(Container& container)
{
    container.Single<ConditionConfigReader>(&Wire<ConditionConfigReader>);
    // Bound only as itself. IPlayerConditionApi belongs to the service below, so whoever asks for
    // the interface goes through the service and not straight to the server class.
    container.Single<PlayerConditionGameServerApi>(&Wire<PlayerConditionGameServerApi>);
    container
        .Single<PlayerConditionService>([](Container& c) {
            FreshFacts& facts = c.Get<FreshFacts>();
            auto conditions = std::make_unique<PlayerConditionService>(c.Get<PlayerConditionGameServerApi>(), facts);
            // Registers RefreshAsync for the Conditions fact as part of building the service. The
            // reference stays good after the return, since moving the unique_ptr leaves the object
            // where it is.
            facts.Keep(Fact::Conditions, *conditions, &PlayerConditionService::RefreshAsync);
            return conditions;
        })
        .As<IPlayerConditionApi>();
}

void ProgressionInstaller::InstallBindings(Container& container)
{
    container.Single<ProgressionGameServerApi>(&Wire<ProgressionGameServerApi>).As<IProgressionApi>();
}

void CardsConfigInstaller::InstallBindings(Container& container)
{
    // Needs no Wire: its one function is static and it depends on nothing.
    container.Single<CardTiers>();
    container.Single<CardSellPricing>(&Wire<CardSellPricing>);
    container.Single<CardCapReader>(&Wire<CardCapReader>);
}
