/*
 * Fills a container through four installers and some hand-given test services, shows a loading
 * popup and a confirmation from it, then destroys it to see what dies first. The presenter of the
 * loading popup notes its end in a diary that lives in the same container, and the diary passes
 * its lines on as it dies. The note arrives only if the presenter goes before the service it uses.
 */
#include "foundation/screens/UIInstaller.h"
#include "foundation/screens/BackKey.h"
#include "tests/support/ScreenStage.h"

namespace {
/// Hands over what was written in it when it dies.
struct Diary
{
    QStringList lines;
    QStringList& heir;
    ~Diary() { heir = lines; }
};
/// Uses a service until its very end.
class WritingPresenter : public PresenterBase
{
public:
    explicit WritingPresenter(Diary& diary) : diary(diary) {}
    ~WritingPresenter() override { diary.lines << "end"; }

private:
    Diary& diary;
};
}

TEST(UIInstallerTest, ScreensOpenFromTheContainerAndGoBeforeTheServicesTheyUse)
{
    ScreenStage outside;
    ScreenWorld& world = outside.world;
    auto container = std::make_unique<Container>();
    QStringList written;
    ToastInstaller::InstallBindings(*container);
    LoadingInstaller::InstallBindings(*container);
    UIInstaller::InstallBindings(*container);
    UIBlurInstaller::InstallBindings(*container);
    container->Instance(outside.stage.engine);
    container->Instance<IRestLogger>(world.logger);
    container->Instance<IAudioService>(world.audio);
    container->Instance(world.sounds);
    container->Instance<ICurrencyVisibility>(world.currencies);
    container->Instance<ICurrencyHeaderForeground>(world.headerForeground);
    container->Instance<IPanelVisitTracker>(world.visits);
    container->Single<Diary>([&](Container&) { return std::unique_ptr<Diary>(new Diary{{}, written}); });
    // Showing "Popup/Loading" below now creates the presenter that holds the diary.
    ScreenRegistry::Of(*container).Replace<WritingPresenter>("Popup/Loading");

    auto& popups = container->Get<PopupFlow>();
    popups.SetDefaultContainer(&world.popupLayer);
    Forget(popups.ShowAsync(std::make_shared<DataModelBase>("Popup/Loading")));
    Forget(popups.ShowAsync(ConfirmPopupBuilder().AsInfo("باشه", {}).Build()));
    outside.Pass(0.5);
    EXPECT_TRUE(popups.HasActivePopup());
    EXPECT_TRUE(container->Has<BackKey>() && container->Find<PageFlow>() && container->Find<IToastService>());
    // Done by hand, because written is declared after the container and would otherwise be gone
    // before the diary hands its lines to it.
    container.reset();
    EXPECT_EQ(written, QStringList{"end"});
}
