/*
 * Checks how views enter and leave, which motion is chosen for them, and how a popup waits for the
 * blurred picture behind it. The tests move a FrameLoop by hand and count finished motions through
 * the callback from End. Backdrop tests build on the same fixture and add a popup whose capture
 * stays open until a test completes it, so the moment of the picture can be placed before, during
 * or after other steps.
 */
#include "engine/motion/Offset.h"
#include "foundation/blur/BlurredBackdrop.h"
#include "foundation/screens/PopupViewBase.h"
#include "foundation/screens/Transitions.h"
#include "tests/support/FakeLogger.h"

#include <gtest/gtest.h>

namespace {
struct TransitionsTest : testing::Test
{
    FrameLoop frames;
    FakeLogger logger;
    ViewBase view;
    int ended = 0;
    // Every callback made here raises the same counter, so a motion that ends twice, or one that
    // should have been dropped, shows in ended.
    std::function<void()> End()
    {
        return [this] { ++ended; };
    }
};
}

TEST_F(TransitionsTest, EveryKindEntersAndLeavesAndStandsWhereItBelongs)
{
    for (const TransitionKind kind :
         {TransitionKind::None, TransitionKind::Fade, TransitionKind::ScalePop, TransitionKind::Slide})
    {
        ended = 0;
        TransitionConfig config;
        config.kind = kind;
        TweenViewTransition transition(config, TransitionDirection::Forward);
        transition.Prepare(view);
        // Every kind starts out transparent, so the view cannot flash up in its place before the
        // motion begins.
        EXPECT_EQ(view.opacity(), 0);
        transition.PlayIn(view, End());
        if (kind == TransitionKind::Slide)
        {
            // Forward comes in from the right, 800 away from its place. The leaving below goes on
            // to the left.
            EXPECT_EQ(ItemOffset::Of(&view).x(), 800);
        }
        // Without a motion the end is reported inside PlayIn. The other kinds need frames for it.
        EXPECT_EQ(ended, kind == TransitionKind::None ? 1 : 0);
        frames.Advance(0.25);
        EXPECT_EQ(ended, 1);
        EXPECT_EQ(view.opacity(), 1);
        EXPECT_EQ(view.scale(), 1);
        EXPECT_EQ(ItemOffset::Of(&view), QPointF());
        transition.PlayOut(view, End());
        frames.Advance(0.1);
        if (kind == TransitionKind::Slide)
        {
            EXPECT_LT(ItemOffset::Of(&view).x(), 0);
        }
        frames.Advance(0.15);
        EXPECT_EQ(ended, 2);
        EXPECT_EQ(view.opacity(), 0);
        // The shift is taken back after leaving, so the next showing finds the view where it
        // belongs.
        EXPECT_EQ(ItemOffset::Of(&view), QPointF());
    }
}

TEST_F(TransitionsTest, ANewMotionTakesThePlaceOfTheOldWhoseEndNeverComes)
{
    TransitionConfig config;
    config.kind = TransitionKind::Slide;
    TweenViewTransition out(config, TransitionDirection::Forward), in(config, TransitionDirection::Back);
    out.PlayOut(view, End());
    frames.Advance(0.1);
    in.PlayIn(view, {[this] { ended += 10; }});
    // Back enters from the left. Its starting point replaces at once the shift that the
    // interrupted motion had reached.
    EXPECT_EQ(ItemOffset::Of(&view).x(), -800);
    frames.Advance(0.5);
    // The old motion would add 1 and the new one adds 10, so exactly 10 shows that only the new
    // one reported its end.
    EXPECT_EQ(ended, 10);
    EXPECT_EQ(ItemOffset::Of(&view), QPointF());
}

TEST_F(TransitionsTest, AScreensOwnMotionComesFirstThenItsKindsThenAFade)
{
    TransitionSettings settings;
    settings.PageDefault = TransitionConfig{.kind = TransitionKind::Slide};
    const TransitionResolver resolver(settings, logger);
    EXPECT_EQ(resolver.ResolveConfig(view, TransitionKindTarget::Page)->kind, TransitionKind::Slide);
    // Only pages were given a default. An empty result means that neither the view nor its kind
    // asks for a motion.
    EXPECT_FALSE(resolver.ResolveConfig(view, TransitionKindTarget::Popup));
    TransitionOverride own;
    own.setProperty("kind", TransitionOverride::ScalePop);
    // The view's own property now wins over the Slide set for all pages.
    view.setProperty("transition", QVariant::fromValue(&own));
    EXPECT_EQ(resolver.ResolveConfig(view, TransitionKindTarget::Page)->kind, TransitionKind::ScalePop);
    ViewBase other;
    EXPECT_FALSE(TransitionResolver({}, logger).ResolveConfig(other, TransitionKindTarget::Page));
    EXPECT_EQ(logger.Count("No TransitionSettings bound; falling back to Fade."), 1);
}

TEST(BlurChainPlanTest, HalvesDownToEight)
{
    const BlurChainPlan plan;
    // Each step halves both sides: 1080 to 540, 270 and 135, as many times as asked.
    EXPECT_EQ(plan.Build(1080, 2400, 3), (std::vector<BlurStepSize>{{540, 1200}, {270, 600}, {135, 300}}));
    // Half of 9 would fall below 8 and is held there. A further step could not shrink it, so one
    // step remains of the five asked for.
    EXPECT_EQ(plan.Build(9, 9, 5), (std::vector<BlurStepSize>{{8, 8}}));
    // Already at the lower limit, so there is nothing to halve. An empty size or no steps at all
    // likewise gives an empty plan.
    EXPECT_TRUE(plan.Build(8, 8, 3).empty());
    EXPECT_TRUE(plan.Build(0, 5, 3).empty());
    EXPECT_TRUE(plan.Build(100, 100, 0).empty());
}

namespace {
struct FakeCapture : IScreenBlurCapture
{
    // Stays open until a test completes it, with a picture or with an empty one.
    CompletionSource<QImage> answer;
    Task<QImage> CaptureAsync(QQuickItem*, CancellationToken) override { return answer.Task(); }
};
struct BackdropTest : TransitionsTest
{
    BackdropTest()
    {
        // Sets by hand the links between popup, backdrop and picture. The capture has to be in
        // place before the first Show, which asks for it.
        backdrop->setProperty("picture", QVariant::fromValue(picture));
        backdrop->SetCapture(&capture);
        popup.setProperty("blurBackdrop", QVariant::fromValue(backdrop));
        link = popup.Hidden.Subscribe([this] { ++hidden; });
    }
    QImage shot{4, 4, QImage::Format_ARGB32};
    // Declared before the popup and so destroyed after it, because the backdrop keeps a pointer to
    // it.
    FakeCapture capture;
    PopupViewBase popup;
    // Both items take the popup as their parent, so it must be constructed before them.
    ImageElement* picture = new ImageElement(&popup);
    BlurredBackdrop* backdrop = new BlurredBackdrop(&popup);
    int hidden = 0;
    Subscription link;
};
}

TEST_F(BackdropTest, APopupAppearsOverThePictureOfWhatLiesBehind)
{
    popup.Show(End());
    frames.Advance(0.1);
    EXPECT_FALSE(popup.isVisible()) << "it must not stand in its own picture";
    capture.answer.TryComplete(shot);
    frames.Advance(0.5);
    EXPECT_TRUE(popup.isVisible());
    EXPECT_EQ(backdrop->BlurShare(), 1);
    EXPECT_EQ(backdrop->DimShare(), 1);
    EXPECT_EQ(ended, 1);
    popup.Hide();
    // Hidden is reported at once, without waiting for a frame, and the backdrop drops its picture,
    // so the next showing has to take a new one.
    EXPECT_EQ(hidden, 1);
    EXPECT_FALSE(backdrop->IsPrepared());
}

TEST_F(BackdropTest, TheBlurFadesInAfterTheLongFrameThatFirstDrawsThePopup)
{
    popup.Show();
    capture.answer.TryComplete(shot);
    double former = 0;
    int steps = 0;
    // The 0.6 s frame is the long one. If the fade counted it, the blur would be complete in one
    // jump.
    for (const double length : {1.0 / 60, 0.6, 0.1, 0.1, 0.1, 0.1, 0.1})
    {
        frames.Update(length);
        // Counts only frames in which the blur grew and was not yet full, so a jump from 0 to 1
        // adds nothing.
        steps += backdrop->BlurShare() > former && backdrop->BlurShare() < 1;
        former = backdrop->BlurShare();
    }
    EXPECT_GE(steps, 3);
    EXPECT_EQ(former, 1);
}

TEST_F(BackdropTest, AHideDuringThePreparationMeansNeverShownYetHidden)
{
    popup.Show(End());
    frames.Advance(0.1);
    popup.Hide();
    // The picture arrives after the popup was given up. It must neither show the popup nor prepare
    // the backdrop.
    capture.answer.TryComplete(shot);
    frames.Advance(0.5);
    EXPECT_EQ(hidden, 1);
    // The callback belongs to a finished entrance, and there was none.
    EXPECT_EQ(ended, 0);
    EXPECT_FALSE(popup.isVisible() || backdrop->IsPrepared());
}

TEST_F(BackdropTest, AFailedPictureGivesTheFlatDim)
{
    popup.Show();
    // An empty picture stands for a failed capture. The popup must still appear, with the dimming
    // at full strength and no blur.
    capture.answer.TryComplete(QImage());
    frames.Advance(0.5);
    EXPECT_TRUE(popup.isVisible());
    EXPECT_TRUE(backdrop->UsesFallback());
    EXPECT_EQ(backdrop->BlurShare(), 0);
    EXPECT_EQ(backdrop->DimShare(), 1);
}
