#include "services/cards/CardInstallers.h"

#include "services/cards/BannerAssets.h"
#include "services/cards/CardCollections.h"
#include "services/cards/CardTiers.h"
#include "services/cards/OutOfSquad.h"
#include "services/cards/PlayerCardService.h"
#include "services/cards/PlayerCondition.h"
#include "services/cards/Progression.h"
#include "services/cards/UniqueAttributes.h"

void PlayerCardInstaller::InstallBindings(Container& container)
{
    container.Single<PlayerCardGameServerApi, RpcServices>().As<IPlayerCardApi>();
    container.Single<PlayerCardService, IPlayerCardApi, IRestLogger>();
}

void UniqueAttributeInstaller::InstallBindings(Container& container)
{
    container.Single<UniqueAttributeApiDummy>().As<IUniqueAttributeApi>();
    container.Single<UniqueAttributeService, IUniqueAttributeApi, IRestLogger>();
}

void CollectionInstaller::InstallBindings(Container& container)
{
    container
        .Single<CollectionApiDummy>(
            [](Container& c) { return std::make_unique<CollectionApiDummy>(c.Get<GameServerEndpoint>().BaseUrl()); })
        .As<ICollectionApi>();
    container.Single<CollectionService, ICollectionApi, IRestLogger>();
}

void BannerAssetInstaller::InstallBindings(Container& container)
{
    container.Single<BannerAssetGameServerApi, RpcServices>().As<IBannerAssetApi>();
    container.Single<BannerAssetService, IBannerAssetApi, IPreferences, IRestLogger>();
}

void OwnedCardInstaller::InstallBindings(Container& container)
{
    container.Single<OwnedCardGameServerApi, RpcServices, PaidCalls>().As<IOwnedCardApi>();
    container.Single<OwnedCardService, IOwnedCardApi>();
}

void OutOfSquadInstaller::InstallBindings(Container& container)
{
    container.Single<OutOfSquadGameServerApi, RpcServices>().As<IOutOfSquadApi>();
    container.Single<OutOfSquadService, IOutOfSquadApi>();
}

void PlayerConditionInstaller::InstallBindings(Container& container)
{
    container.Single<ConditionConfigReader, ConfigService>();
    container.Single<PlayerConditionGameServerApi, RpcServices, PaidCalls>().As<IPlayerConditionApi>();
}

void ProgressionInstaller::InstallBindings(Container& container)
{
    container.Single<ProgressionGameServerApi, RpcServices, PaidCalls>().As<IProgressionApi>();
}

void CardsConfigInstaller::InstallBindings(Container& container)
{
    container.Single<CardTiers>();
    container.Single<CardSellPricing, ConfigService>();
    container.Single<CardCapReader, ConfigService>();
}
