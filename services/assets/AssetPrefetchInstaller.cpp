/*
 * Binds the picture downloader, the assets API, and the prefetch and warm-up services as singles
 * in the container.
 */
#include "services/assets/AssetPrefetchInstaller.h"

#include "engine/container/Wire.h"
#include "foundation/device/GameFolder.h"
#include "services/assets/AssetPrefetchService.h"
#include "services/assets/AssetWarmupService.h"

void AssetPrefetchInstaller::InstallBindings(Container& container)
{
    container.Single<TextureDownloader>(
        [](Container& c) { return std::make_unique<TextureDownloader>(c.Get<IHttp>(), c.Get<GameFolder>().path); });
    container.Single<AssetsGameServerApi, RpcServices>().As<IAssetsApi>();
    // The product pictures come through Find as a pointer, and the service passes over the shop
    // when it is null. The other dependencies are taken with Get and handed over as references.
    container.Single<AssetPrefetchService>([](Container& c) {
        return std::make_unique<AssetPrefetchService>(
            c.Get<IAssetsApi>(), c.Get<BannerAssetService>(), c.Find<IProductPictures>(), c.Get<ConfigService>(),
            c.Get<TextureDownloader>(), c.Get<IPreferences>(), c.Get<IRestLogger>());
    });
    container.Single<AssetWarmupService>(&Wire<AssetWarmupService>);
}
