/*
 * Opens the popups for choosing a club's logo or kit and follows a pick into the profile, the
 * analytics and the services. The fakes answer at once from a list that the tests can extend, and
 * count how often they are asked. The services stand between them and the popups, and live as long
 * as the fixture, so what they have loaded is still there when a popup opens a second time.
 */
#include "engine/assets/AssetCatalog.h"
#include "tests/support/FakeAnalytics.h"
#include "tests/support/ScreenStage.h"
#include "ui/ScreensInstaller.h"
#include "ui/popups/emblems/EmblemSelectionPopups.h"

namespace {
// What both fakes share: the items to answer with and the number of requests. The answer is
// already complete when it is returned, so no test has to wait for it.
template <class Item>
struct Catalogue
{
    std::vector<Item> items;
    int asked = 0;
    Task<Result<std::vector<Item>>> Answer()
    {
        ++asked;
        return Done(Result<std::vector<Item>>::Ok(items));
    }
};
struct FakeLogos : ILogoApi, Catalogue<LogoItem>
{
    Task<Result<std::vector<LogoItem>>> GetLogos(CancellationToken) override { return Answer(); }
};
struct FakeKits : IKitApi, Catalogue<KitItem>
{
    Task<Result<std::vector<KitItem>>> GetKits(CancellationToken) override { return Answer(); }
};

struct EmblemSelectionTest : testing::Test, ScreenStage
{
    EmblemSelectionTest()
    {
        for (int id = 1; id <= 9; ++id)
        {
            logoApi.items.push_back({id});
            kitApi.items.push_back({id});
        }
        const auto library = std::make_shared<ClubAppearanceLibrary>(
            AssetCatalog::LoadData("ClubAppearanceLibrary")->get<ClubAppearanceLibrary>());
        logos.SetAppearanceLibrary(library);
        kits.SetAppearanceLibrary(library);
        // Registered before a popup is created, so that the popups work with the same services the
        // tests look into.
        world.container.Instance(logos);
        world.container.Instance(kits);
        world.container.Instance<IAnalyticsReporter>(analytics);
        ScreensInstaller::InstallBindings(world.container);
        ShowSomePage();
    }
    std::vector<EmblemElement*> Open(DataModelPointer model)
    {
        Forget(world.popups.ShowAsync(std::move(model)));
        Pass(0.8);
        // Gathers just the visible cells, in the order of the container's children, so that an
        // index in the tests means what the player sees. Without an open popup the list is empty.
        std::vector<EmblemElement*> cells;
        if (const auto* view = Find<EmblemSelectionPopupView>())
            for (QQuickItem* item : view->cellContainer->childItems())
                if (auto* cell = qobject_cast<EmblemElement*>(item); cell && cell->isVisible())
                    cells.push_back(cell);
        return cells;
    }
    FakeLogos logoApi;
    FakeKits kitApi;
    // Declared before the two services that are given it, and therefore destroyed after them.
    ClubProfileStateUpdater profile;
    LogoService logos{logoApi, world.logger, profile};
    KitService kits{kitApi, world.logger, profile};
    FakeAnalytics analytics;
};
}

TEST_F(EmblemSelectionTest, APickIsKeptToldOnceAndClosesThePopup)
{
    // The same logo is picked twice. In the first round nothing is ticked and the pick is
    // reported; in the second the fifth cell has its tick already, and the count of events stays
    // at 1.
    for (int round = 1; round <= 2; ++round)
    {
        const auto cells = Open(std::make_shared<LogoSelectionPopupDataModel>());
        ASSERT_EQ(cells.size(), 9u);
        EXPECT_EQ(cells[4]->tick->isVisible(), round == 2);
        Save("logo-selection");
        Tap(cells[4]);
        Pass(0.5);
        EXPECT_FALSE(world.popups.HasActivePopup());
        // Ids begin at 1, so the cell at index 4 is logo 5.
        EXPECT_EQ(profile.LogoId(), 5);
        ASSERT_EQ(analytics.events.size(), 1u) << "the same logo again is no change";
        EXPECT_EQ(analytics.events[0].ToString(), "logo_changed Design {logo:logo_5}");
    }
    // The second opening used the list that was loaded for the first.
    EXPECT_EQ(logoApi.asked, 1);
}

TEST_F(EmblemSelectionTest, AKitWithoutAPictureCanStillBeChosen)
{
    // Added before the popup opens, as the catalogue may be asked just once. The kit still has to
    // get a cell, the tenth, and that cell has to take the tap.
    kitApi.items.push_back({77});
    const auto cells = Open(std::make_shared<KitSelectionPopupDataModel>());
    ASSERT_EQ(cells.size(), 10u);
    Save("kit-selection");
    Tap(cells[9]);
    Pass(0.5);
    EXPECT_EQ(kits.GetSelectedKitId(), 77);
}
