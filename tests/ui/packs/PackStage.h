/*
 * Builds a market in which packs can be opened without a network. The nested fakes take the place
 * of the banner, card, prompt and audio services, and most of them note what was asked of them.
 * The constructor hands them to the container, and a real launcher is put together over them. A
 * test sets a fake's fields before it acts and reads its counters or lines afterwards. Fields are
 * built in the order they are declared, and several hold references to those above, so the
 * launcher has to stay below all it is given.
 */
#pragma once

#include "doors/MainMenu.h"
#include "flows/packs/PackOpeningLauncher.h"
#include "foundation/screens/BackKey.h"
#include "server/errors/ErrorCatalog.h"
#include "tests/support/FakeHttp.h"
#include "tests/support/FakePictures.h"
#include "tests/support/MarketStage.h"
#include "tests/support/SomeCards.h"

#include <QTemporaryDir>

/// The market with packs: one of two owned ones holds a golden striker. Pictures come at once.
class PackStage : public MarketStage
{
public:
    /// Frames as the server numbers them.
    struct Frames : IBannerAssetApi
    {
        Task<Result<std::vector<BannerAssetModel>>> GetBannerAssets(CancellationToken) override
        {
            // The number picks the tier: a card whose BannerAssetId is 3 gets ":/cards/silver.svg"
            // and its outline. Small and large share one picture, and the shadow is the same for
            // all three.
            std::vector<BannerAssetModel> all;
            for (const auto& [id, tier] : {std::pair(1, "gold"), std::pair(3, "silver"), std::pair(4, "bronze")})
            {
                BannerAssetModel one;
                one.Id = id;
                one.SmallBannerUrl = one.LargeBannerUrl = QStringLiteral(":/cards/%1.svg").arg(tier);
                one.SmallGemOutlineUrl = one.LargeGemOutlineUrl = QStringLiteral(":/cards/%1-outline.svg").arg(tier);
                one.SmallShadowUrl = one.LargeShadowUrl = QStringLiteral(":/cards/shadow.svg");
                all.push_back(one);
            }
            return Done(Result<std::vector<BannerAssetModel>>::Ok(all));
        }
    };
    /// The catalogue; it may fail some times first.
    struct Cards : IPlayerCardApi
    {
        int failures = 0;
        int asked = 0;
        // Read at each call, so a test may change it between two openings. Empty gives a card that
        // names no frame.
        std::optional<int> frame = 1;
        GameServerError failure{"common.network", GameServerError::CODE_NETWORK};
        Task<PaginatedResult<PlayerCardModel>> ListPlayers(PlayerListFilter, CancellationToken) override
        {
            return Done(PaginatedResult<PlayerCardModel>());
        }
        Task<PlayerCardModel> GetPlayerCard(int id, CancellationToken) override
        {
            // Counted before the failure, so failed tries are in the number too.
            ++asked;
            // With failures = 2 the first two calls throw and the third one answers. The counter
            // then sinks below zero, where the comparison stays false.
            if (failures-- > 0)
                throw PlayerCardGameServerApi::ToException(failure, "cards_get_player_card");
            // A copy, so that the changes below don't reach the sample card.
            PlayerCardModel card = *SomeCard(id);
            card.BaseOverall = 88;
            card.BannerAssetId = frame;
            card.FlagUrl = ":/flags/ir.svg";
            card.LeagueLogoUrl = ":/club/logos/3.svg";
            card.LeagueSmallLogoUrl = ":/club/logos/4.svg";
            card.LeagueWhiteLogoUrl = ":/icons/trophy.svg";
            card.ClubLogoUrl = ":/club/logos/5.svg";
            co_return card;
        }
    };
    /// Asks for half a second, and notes whether it can be seen.
    struct CapPrompt : ICardCapPrompt
    {
        explicit CapPrompt(const LoadingService& loading) : loading(loading) {}
        int shown = 0;
        bool isCovered = false;
        // Called only when the half second is over, so it can still be replaced while the prompt
        // waits.
        std::function<bool()> answer = [] { return false; };
        Task<bool> ShowAsync() override
        {
            ++shown;
            co_await FrameLoop::Current().Delay(0.5);
            // Taken after the wait and before the answer: if the loading cover is still up by
            // then, the player couldn't have seen the question.
            isCovered = loading.IsShown();
            co_return answer();
        }
        const LoadingService& loading;
    };
    /// What would be heard of music and ambience.
    struct Ears : IAudioService
    {
        // In the order of the calls: a cue's name for ambience and for effects played through a
        // handle, "silence" for a stop, "seek 1.25" for a jump. Plain effects and music leave no
        // line. The cue must not be null where its name is read.
        QStringList lines;
        void PlaySfx(const AudioCue*) override {}
        std::unique_ptr<ISfxHandle> PlaySfxHandle(const AudioCue* cue, double) override
        {
            lines << cue->name;
            return nullptr;
        }
        Task<> PlayMusicAsync(const AudioCue*, double, CancellationToken, double) override { return Done(); }
        Task<> StopMusicAsync(double, CancellationToken) override { return Done(); }
        const AudioCue* CurrentMusicCue() const override { return nullptr; }
        double MusicPlaybackTime() const override { return 0; }
        void SetBusVolume(AudioBus, double) override {}
        void SetBusMuted(AudioBus, bool) override {}
        void DuckMusic(double, double) override {}
        Task<> PlayAmbienceAsync(const AudioCue* cue, double, CancellationToken) override
        {
            lines << cue->name;
            return Done();
        }
        Task<> StopAmbienceAsync(double, CancellationToken) override
        {
            lines << "silence";
            return Done();
        }
        void DuckAmbience(double, double) override {}
        void SeekAmbience(double time) override { lines << QStringLiteral("seek %1").arg(time); }
    };

    explicit PackStage(PackOpeningStyle style = PackOpeningStyle::Classic) : settings(style)
    {
        TextureDownloaderExtensions::Shared = &pictures; // The last one made is the downloader behind the warm-up.
        // Warm-up downloads get an empty 404, but each exchange is still kept, and that is all
        // WarmedPictures needs.
        http.rule = [](FakeHttp::Exchange& exchange) { exchange.Answer("", 404); };
        // Two of them, so that one is left to offer after the first is opened.
        server.ownedPacks = {{.PackCode = "PKG",
                              .Quantity = 2,
                              .TitleKey = "قهرمانان",
                              .ImageUrl = ":/prizes/pack.svg",
                              .Colors = ProductColors{"#40248c", "#8a5cf0"}}};
        server.drawn = {"o-1", {{.PlayerCardId = 2, .Tier = "gold"}}};
        Container& c = world.container;
        c.Instance(packs);
        c.Instance(banners);
        c.Instance(catalog);
        c.Instance(world.pages);
        c.Instance(world.popups);
        c.Instance(backKey);
        c.Instance<IPackOpeningLauncher>(launcher);
        c.Instance(settings);
        c.Instance<ICurrencyVisibility>(world.currencies);
        c.Instance<ICurrencySource>(wallet);
        c.Instance(colors);
        c.Instance<IAudioService>(ears);
        c.Instance(sounds);
        // Takes the place of the real main menu, so a test can see that the menu was opened, and
        // on which tab, without building it.
        world.registry.Replace("Page/MainMenu", [this](Container&) {
            struct Menu : PresenterBase
            {
                explicit Menu(std::vector<std::optional<MainMenuTab>>& tabs) : tabs(tabs) {}
                void Initialize(DataModelPointer model) override
                {
                    // Another model, or none, gives null here and adds nothing. A menu model
                    // without a tab adds an empty entry, so the size of the list still counts the
                    // openings.
                    if (const auto* menu = dynamic_cast<MainMenuPageDataModel*>(model.get()))
                        tabs.push_back(menu->InitialTab);
                }
                std::vector<std::optional<MainMenuTab>>& tabs;
            };
            return std::make_unique<Menu>(menuTabs);
        });
        // Both loads are only started here; the tenth of a second lets them finish. The calls they
        // made are cleared last, so a test finds only its own.
        Forget(banners.EnsureLoadedAsync({}));
        Forget(packs.RefreshInventoryAsync({}));
        Pass(0.1);
        server.calls.clear();
    }
    QStringList WarmedPictures() const
    {
        // In the order they were asked for, with repeats kept.
        QStringList paths;
        for (const auto& exchange : http.exchanges)
            paths << exchange->request.url.toString();
        return paths;
    }

    QTemporaryDir folder;
    FakeHttp http;
    TextureDownloader downloader{http, folder.path()};
    FakePictures pictures{true};
    AssetWarmupService warmup{downloader, world.logger};
    Frames frames;
    MemoryPreferences preferences;
    BannerAssetService banners{frames, preferences, world.logger};
    Cards cards;
    PlayerCardService playerCards{cards, world.logger};
    CapPrompt capPrompt{loading};
    Ears ears;
    SoundCatalog sounds;
    PackOpeningSettings settings;
    ProductColorResolver colors{world.logger};
    BackKey backKey;
    std::vector<std::optional<MainMenuTab>> menuTabs;
    PackOpeningLauncher launcher{
        {world.With(witness, loading), packs, fresh.paid, fresh.facts, playerCards, warmup, capPrompt, settings}};
};
