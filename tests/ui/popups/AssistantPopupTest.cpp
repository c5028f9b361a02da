/*
 * Plays the assistant's hints against a clock moved by hand and looks at the popup between and
 * after its motions. The first three tests drive the presenter or its view directly: a hint comes,
 * is replaced, is interrupted or goes. The last lets the service create the popup on a screen.
 * Most checks depend on the exact time passed before them, so changing the length of a motion
 * changes what they see.
 */
#include "ui/popups/assistant/AssistantPopup.h"
#include "services/assistant/AssistantApiDummy.h"
#include "tests/support/ScreenStage.h"
#include "ui/ScreensInstaller.h"

namespace {
struct AssistantPopupTest : testing::Test, ScreenStage
{
    AssistantPopupTest()
    {
        // The bindings have to be in the container before the factory creates the presenter.
        ScreensInstaller::InstallBindings(world.container);
        ShowSomePage();
        coach = world.factory.TryCreate<AssistantPopupPresenter>(&world.pageLayer,
                                                                 std::make_shared<AssistantPopupDataModel>());
        view = coach->GetView<AssistantPopupView>();
    }
    void Says(const QString& text, AssistantViewSize size = AssistantViewSize::UpperBody)
    {
        coach->ShowHint(text, size, *AssistantSurfaceCatalog::Load().LayoutFor(size));
    }
    AssistantPopupPresenter* coach = nullptr;
    AssistantPopupView* view = nullptr;
    const QString first = "بازی خوبی بود، تبریک می‌گم!";
    // Holds a line break and markup. The tests recognise this hint by the `<br>` that its line
    // break becomes.
    const QString second = "مربی!\nیک لیگ <b>انتخاب</b> کنید، وگرنه تیم‌های دیگر بازی را شروع می‌کنند و "
                           "عقب "
                           "می‌مانیم.";
    const QString third = "وضعیت تیم بحرانیه!";
};
}

TEST_F(AssistantPopupTest, TheCoachComesSpeaksAndGoes)
{
    Says(first);
    EXPECT_EQ(view->characterImage->opacity(), 0);
    // Long enough for the whole entrance: the popup takes input, the words are opaque and the
    // character stands at rest.
    world.frames.Advance(0.45);
    EXPECT_TRUE(view->IsInteractable());
    EXPECT_EQ(view->hintText->opacity(), 1);
    EXPECT_EQ(view->property("characterDrop").toDouble(), 0);
    Save("assistant");
    const double small = view->bubble->height();

    Says(second);
    world.frames.Advance(0.05);
    EXPECT_EQ(view->hintText->Text(), first) << "the old words fade before the new ones come";
    // Now 0.15 seconds into the change: the bubble is growing and the character is off the ground,
    // which a negative drop means.
    world.frames.Advance(0.1);
    EXPECT_GT(view->bubble->height(), small);
    EXPECT_LT(view->property("characterDrop").toDouble(), 0) << "he hops";
    world.frames.Advance(0.3);
    EXPECT_TRUE(view->hintText->Text().contains("<br>"));
    EXPECT_EQ(view->hintText->opacity(), 1);
    Save("assistant-long");
    SaveShortAndLong("assistant");

    coach->Hide();
    world.frames.Advance(0.26);
    EXPECT_FALSE(view->isVisible());
    Says(third, AssistantViewSize::FullBody);
    world.frames.Advance(0.45);
    Save("assistant-whole");
}

TEST_F(AssistantPopupTest, ASecondChangeOfTheHintCompletesTheFirstAtOnce)
{
    Says(first);
    world.frames.Advance(0.5);
    Says(second);
    world.frames.Advance(0.05);
    // Arrives while the first words are still fading. The pending change is finished on the spot,
    // so the second hint stands there at full opacity before the third begins to replace it.
    Says(third);
    EXPECT_TRUE(view->hintText->Text().contains("<br>")) << "the second hint stands there, in its final look";
    EXPECT_EQ(view->hintText->opacity(), 1);
    world.frames.Advance(0.05);
    Says(first); // back to what once stood there
    // The same rule again: the change to the third hint is completed first, even though the new
    // text is one that was shown before.
    EXPECT_EQ(view->hintText->Text(), third);
    world.frames.Advance(0.5);
    EXPECT_EQ(view->hintText->Text(), first);
}

TEST_F(AssistantPopupTest, WhatIsInterruptedLeavesNothingHalfDone)
{
    int opened = 0;
    view->Show([&] { ++opened; });
    world.frames.Advance(0.1);
    view->Hide();
    // Far longer than the opening would have taken, so a callback that was merely late would be
    // counted too.
    world.frames.Advance(0.5);
    EXPECT_EQ(opened, 0) << "it was closed before it was open";
    Says(first);
    world.frames.Advance(0.1);
    // Called in the middle of the entrance. Scale and opacity have to return to their resting
    // values, or the next showing would start from a half-finished state.
    coach->PrepareHidden();
    EXPECT_FALSE(view->IsActive());
    EXPECT_EQ(view->bubble->scale(), 1);
    EXPECT_EQ(view->characterImage->opacity(), 1);
    EXPECT_EQ(coach->CaptureLayout().CharacterSize, QSizeF(640, 790)) << "the picture's own size";
}

TEST_F(AssistantPopupTest, TheServiceBringsHimToAScreenAndTakesHimAway)
{
    AssistantApiDummy api;
    const AssistantSurfaceCatalog catalog = AssistantSurfaceCatalog::Load();
    AssistantService service(world.factory, api, catalog, world.logger);
    QQuickItem screen(&world.pageLayer);
    screen.setSize(world.pageLayer.size());
    Forget(service.ShowForAsync(AssistantSurface::NextMatch, &screen, {}));
    Pass(0.5);
    // The service adds its popup to the screen, so it is the last child.
    auto* shared = qobject_cast<AssistantPopupView*>(screen.childItems().constLast());
    ASSERT_TRUE(shared);
    EXPECT_EQ(shared->hintText->Text(), third);
    // Compares in the screen's coordinates: the middle of what the popup draws has to lie within
    // the screen.
    EXPECT_TRUE(screen.contains(shared->mapRectToItem(&screen, shared->childrenRect()).center()));
    EXPECT_TRUE(shared->isVisible());
    service.Hide();
    Pass(0.3);
    EXPECT_FALSE(shared->isVisible());
}
