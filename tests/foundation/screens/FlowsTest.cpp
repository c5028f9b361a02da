/*
 * Plays page and popup navigation through a ScreenWorld, where time moves when a test advances
 * world.frames. Presenters registered by the fixture write their init, open and close into a
 * shared journal, so a test can check the order of events across screens. Open starts a page and
 * returns the presenter it got, or null when the page was refused or could not be made. Popup
 * returns the task of a showing, which stays unfinished until that popup has gone. The tests then
 * step through the frames and compare the journal, the number of living screens and the state of
 * the header.
 */
#include "foundation/popups/loading/LoadingService.h"
#include "foundation/popups/toast/ToastService.h"
#include "tests/support/LogCapture.h"
#include "tests/support/ScreenWorld.h"

#include <gtest/gtest.h>

namespace {
// Lives at namespace scope because the registry makes the presenters and a test cannot hand them a
// list. It outlasts a single test, so the fixture has to clear it.
QStringList journal;

class JournalPresenter : public PresenterBase
{
public:
    QString name;
    // The address "Page/L" counts as home, and no other letter does.
    // WhoComesHomeHasLeftAllOtherPages relies on it.
    bool IsHome() const override { return name == "L"; }
    void Initialize(DataModelPointer model) override
    {
        // Keeps what follows the first slash: "Page/A" gives "A". A page and a popup with the same
        // letter therefore write the same lines, and a test that uses both cannot tell them apart
        // here.
        name = model->AssetCatalogAddress.section('/', 1);
        journal << "init " + name;
    }
    void OnOpen() override
    {
        // Written before the base class runs, so whatever the base call sets off is journalled
        // after this line.
        journal << "open " + name;
        PresenterBase::OnOpen();
    }
    void OnClose() override
    {
        journal << "close " + name;
        PresenterBase::OnClose();
    }
};

class FakeGuard : public INavigationGuard
{
public:
    // By default a guard has something to lose and lets the player go. A test changes just the one
    // answer it is about.
    bool changed = true, agrees = true;
    int asked = 0;
    bool HasUnsavedChanges() const override { return changed; }
    Task<bool> TryProceedAsync() override
    {
        // Counts questions, not consents: a refusal raises it too.
        ++asked;
        return Done(bool(agrees));
    }
};

struct FlowsTest : testing::Test
{
    FlowsTest()
    {
        journal.clear();
        // Twelve letters in three kinds make 36 addresses. "MissingPage/" is registered like the
        // others, yet its page is expected to fail, while "Unknown/X" has no entry at all.
        for (char c = 'A'; c <= 'L'; ++c)
            for (const char* kind : {"Page/", "Popup/", "MissingPage/"})
                world.registry.Replace<JournalPresenter>(QString(kind) + c);
    }
    static DataModelPointer Model(const QString& address) { return std::make_shared<DataModelBase>(address); }
    // Returns what the flow has delivered by the time the call comes back. The flow must be
    // finished by then, because the result is written into a local variable.
    PresenterBase* Open(const QString& address, bool hidePrevious = true)
    {
        PresenterBase* page = nullptr;
        // The lambda captures nothing and takes all it needs as parameters. A coroutine copies its
        // parameters into its own frame, while captures would die with the temporary lambda at the
        // end of this statement.
        Forget([](PageFlow* pages, DataModelPointer model, bool hide, PresenterBase** page) -> Task<> {
            *page = co_await pages->ShowAsync(model, nullptr, hide);
        }(&world.pages, Model(address), hidePrevious, &page));
        return page;
    }
    // Hands the task on without waiting, so that a test can ask later whether the showing has
    // ended.
    Task<> Popup(const QString& address) { return world.popups.ShowAsync(Model(address)); }
    /// The popup in front.
    PresenterBase* Active()
    {
        // Later children are drawn over earlier ones, so the search runs from the back of the
        // list. Views that are closed but still kept in the layer are skipped as inactive.
        const QList<QQuickItem*> items = world.popupLayer.childItems();
        const auto front = std::find_if(items.rbegin(), items.rend(),
                                        [](QQuickItem* item) { return static_cast<ViewBase*>(item)->IsActive(); });
        // At least one popup must be active, otherwise the search ends at rend() and there is
        // nothing to dereference.
        return static_cast<ViewBase*>(*front)->Presenter();
    }

    ScreenWorld world;
};
}

TEST_F(FlowsTest, APageOpensAtTheEndOfTheFrameAndClosesTheOneBelow)
{
    // Both header parts are switched on first, so the checks below prove that opening a page
    // clears them, even before that page can be seen.
    world.currencies.Set({"coin"});
    world.settingsButton.Set(true);
    PresenterBase* a = Open("Page/A");
    ASSERT_TRUE(a);
    EXPECT_FALSE(a->View()->isVisible());
    EXPECT_TRUE(world.currencies.EnabledKeys().empty());
    EXPECT_FALSE(world.settingsButton.IsVisible());
    Open("Page/B");
    world.frames.Update(0.01);
    world.frames.Advance(0.5);
    // Both pages are initialised inside Open, while the openings wait for the frame. A is then
    // opened and closed again before B opens, so two pages are never open together.
    EXPECT_EQ(journal, (QStringList{"init A", "init B", "open A", "close A", "open B"}));
    EXPECT_FALSE(a->View()->IsActive());
    // Asks for three steps although the history holds one. Going back stops at A instead of
    // failing.
    world.pages.GoBack(3);
    world.frames.Advance(0.5);
    EXPECT_EQ(journal.mid(5), (QStringList{"close B", "open A"}));
    EXPECT_TRUE(a->View()->isVisible());
    EXPECT_EQ(a->View()->opacity(), 1);
    world.pages.GoBack();
    world.frames.Advance(0.5);
    // Five lines from the opening and two from the way back make seven. Another GoBack on the
    // first page adds none.
    EXPECT_EQ(journal.size(), 7) << "the first page is never left";
}

TEST_F(FlowsTest, AScreenReopenedWhileItClosesStaysVisibleAndInPlace)
{
    PresenterBase* a = Open("Page/A");
    world.frames.Advance(0.5);
    a->Hide();
    // Short enough to catch the closing in the middle of its motion. Show must then take back
    // whatever opacity and offset that motion had reached.
    world.frames.Advance(0.05);
    a->Show();
    world.frames.Advance(0.5);
    EXPECT_TRUE(a->View()->isVisible() && a->View()->IsInteractable());
    EXPECT_EQ(a->View()->opacity(), 1);
    // Mapping to the scene also shows a leftover shift from a transition, which the item's own
    // position might not.
    EXPECT_EQ(a->View()->mapToScene({0, 0}), QPointF());
}

TEST_F(FlowsTest, AGuardThatRefusesKeepsThePageAndTheHeader)
{
    FakeGuard calm, first, second;
    // A guard without unsaved changes is passed over and never asked.
    calm.changed = false;
    first.agrees = false;
    world.guards.Register(&calm);
    world.guards.Register(&first);
    // Registered twice on purpose: one attempt must still put the question once.
    world.guards.Register(&first);
    world.guards.Register(&second);
    world.settingsButton.Set(true);
    EXPECT_FALSE(Open("Page/A"));
    EXPECT_TRUE(journal.isEmpty());
    // The header is cleared only after the guards have agreed, so a refused page leaves it as it
    // was.
    EXPECT_TRUE(world.settingsButton.IsVisible());
    // calm had nothing to lose, and second was not reached because first had already refused.
    EXPECT_EQ(calm.asked + second.asked, 0);
    first.agrees = true;
    EXPECT_TRUE(Open("Page/A"));
    // One refusal and one consent make two. Had the double registration counted, there would be
    // more.
    EXPECT_EQ(first.asked, 2);
    EXPECT_EQ(second.asked, 1);
}

TEST_F(FlowsTest, WhileSomebodyIsAskedNobodyIsAskedAgain)
{
    struct SlowGuard : INavigationGuard
    {
        // One source serves every question. Once it is completed, later questions get their answer
        // immediately, which the last Open of this test needs.
        CompletionSource<bool> answer;
        int asked = 0;
        bool HasUnsavedChanges() const override { return true; }
        Task<bool> TryProceedAsync() override
        {
            ++asked;
            return answer.Task();
        }
    } guard;
    world.guards.Register(&guard);
    // Leaves the question hanging. The Open below must give up at once instead of waiting for it
    // or asking a second time.
    const Task<bool> first = world.guards.CanNavigateAsync();
    EXPECT_FALSE(Open("Page/A"));
    EXPECT_EQ(guard.asked, 1);
    guard.answer.TryComplete(true);
    world.frames.Advance(0.05);
    EXPECT_TRUE(first.IsDone());
    EXPECT_TRUE(Open("Page/A"));
}

TEST_F(FlowsTest, TheCacheLetsTheLeastUsedGoButNeverWhatGoingBackCanReach)
{
    // QPointer turns null when its presenter is deleted, and the cache may delete presenters at
    // any time here.
    std::vector<QPointer<PresenterBase>> pages;
    for (char c = 'A'; c <= 'I'; ++c)
        pages.push_back(Open(QString("Page/") + c));
    world.frames.Advance(1);
    EXPECT_EQ(world.factory.LivingCount(), 9) << "all nine are in the history";

    std::vector<QPointer<PresenterBase>> popups;
    // Each popup is opened and fully closed before the next, which leaves eight closed ones in the
    // cache, with A as the least recently used.
    for (char c = 'A'; c <= 'H'; ++c)
    {
        Forget(Popup(QString("Popup/") + c));
        world.frames.Advance(0.3);
        world.popups.TryCloseActive();
        world.frames.Advance(0.3);
    }
    // Nine pages that going back can reach and eight cached popups.
    EXPECT_EQ(world.factory.LivingCount(), 17);
    Forget(Popup("Popup/A"));
    Forget(Popup("Popup/I"));
    world.frames.Advance(0.25);
    EXPECT_EQ(world.factory.LivingCount(), 18);
    world.frames.Advance(0.2);
    EXPECT_EQ(world.factory.LivingCount(), 17) << "B went, 0.3 s later";
    journal.clear();
    // C is still in the cache and is taken from there, so the count stays the same.
    Forget(Popup("Popup/C"));
    EXPECT_EQ(world.factory.LivingCount(), 17);
}

TEST_F(FlowsTest, APageMadeAheadWaitsForItsOpeningHoweverManyWereVisited)
{
    for (char c = 'A'; c <= 'H'; ++c)
        Open(QString("Page/") + c);
    // Comes when eight visited pages already fill the history. The page made ahead must not be
    // thrown out as surplus before anybody has opened it.
    Forget(world.pages.PrewarmAsync("Page/I", {}));
    world.frames.Advance(1);
    EXPECT_TRUE(world.pages.TryGetCached("Page/I"));
}

TEST_F(FlowsTest, WhoComesHomeHasLeftAllOtherPages)
{
    // The second visit to L is a return home and empties the history, hence nothing to go back to.
    for (const char* page : {"Page/L", "Page/A", "Page/B", "Page/L"})
        Open(page);
    world.frames.Advance(1);
    EXPECT_FALSE(world.pages.CanGoBack());
    for (char c = 'C'; c <= 'I'; ++c)
        Open(QString("Page/") + c);
    world.frames.Advance(1);
    EXPECT_EQ(world.factory.LivingCount(), 8) << "nobody can go back to A and B";
}

TEST_F(FlowsTest, AShowingEndsWhenItsPopupHasGoneAndTheLastOneGivesTheHeaderBack)
{
    world.headerForeground.Set(true);
    world.settingsButton.Set(true);
    const Task<> lower = Popup("Popup/A");
    const Task<> upper = Popup("Popup/B");
    world.frames.Advance(0.5);
    EXPECT_TRUE(world.popups.HasActivePopup());
    EXPECT_FALSE(world.headerForeground.IsForeground() || world.settingsButton.IsVisible());
    // The first child lies lowest, so this closes A while B still covers it.
    static_cast<ViewBase*>(world.popupLayer.childItems().first())->Presenter()->Hide(); // the lower one first
    world.frames.Advance(0.1);
    EXPECT_FALSE(lower.IsDone()) << "it still fades";
    world.frames.Advance(0.2);
    EXPECT_TRUE(lower.IsDone());
    // B is still open, so the end of A must not bring the button back yet.
    EXPECT_FALSE(world.settingsButton.IsVisible());
    EXPECT_TRUE(world.popups.TryCloseActive());
    // A popup that has begun to close no longer counts as active, although it is still fading.
    EXPECT_FALSE(world.popups.TryCloseActive());
    world.frames.Advance(0.5);
    EXPECT_TRUE(upper.IsDone());
    EXPECT_TRUE(world.headerForeground.IsForeground() && world.settingsButton.IsVisible());
}

TEST_F(FlowsTest, TheBackKeyClosesOnePopupAfterTheOther)
{
    const Task<> lower = Popup("Popup/A");
    const Task<> upper = Popup("Popup/B");
    world.frames.Advance(0.5);
    EXPECT_TRUE(world.popups.TryCloseActive());
    world.frames.Advance(0.5);
    EXPECT_TRUE(upper.IsDone());
    // With the upper popup gone, the lower one becomes the active one again and the next back key
    // belongs to it.
    EXPECT_TRUE(world.popups.HasActivePopup()) << "nobody sees the page yet";
    EXPECT_TRUE(world.popups.TryCloseActive());
    EXPECT_FALSE(world.popups.TryCloseActive());
    world.frames.Advance(0.5);
    EXPECT_TRUE(lower.IsDone());
}

TEST_F(FlowsTest, AQuestionEndsWithWhatItIsAboutAndLeavesOthersOpen)
{
    // Each round closes Popup/B at its end, so the second round starts without open popups.
    for (const double seconds : {0.0, 0.5}) // before it has opened, and after
    {
        CancellationSource about;
        const Task<> question = world.popups.ShowAsync(std::make_shared<DataModelBase>("Popup/A"), about.Token());
        world.frames.Advance(seconds);
        const Task<> other = Popup("Popup/B");
        // Cancels only the showing that was given this token. B was opened without one and has to
        // stay.
        about.Cancel();
        world.frames.Advance(0.5);
        EXPECT_TRUE(question.IsDone());
        EXPECT_FALSE(other.IsDone());
        EXPECT_TRUE(world.popups.TryCloseActive());
        world.frames.Advance(0.5);
        EXPECT_FALSE(world.popups.HasActivePopup());
    }
}

TEST_F(FlowsTest, EveryPopupGivesBackTheHeaderThatItFound)
{
    Forget(Popup("Popup/A"));
    world.frames.Advance(0.5);
    PresenterBase* prizes = Active();
    // Set after A has opened, so A itself found the header in the background, while B will find it
    // in front.
    world.headerForeground.Set(true); // as a popup does whose prizes fly into the header
    for (const bool upperFirst : {true, false})
    {
        Forget(Popup("Popup/B"));
        world.frames.Advance(0.5);
        EXPECT_FALSE(world.headerForeground.IsForeground());
        (upperFirst ? Active() : prizes)->Hide();
        world.frames.Advance(0.5);
        // If B goes first, it gives back the foreground that it found under A. If A goes first,
        // its wish goes with it and the header stays in the background under B.
        EXPECT_EQ(world.headerForeground.IsForeground(), upperFirst);
    }
    // In the second round B outlived A. It must give back what A had found, not the foreground
    // that B saw when it opened.
    Active()->Hide();
    world.frames.Advance(0.5);
    EXPECT_FALSE(world.headerForeground.IsForeground());
}

TEST_F(FlowsTest, APageOpenedFromAPopupKeepsItsSettingsButton)
{
    Forget(Popup("Popup/A"));
    world.frames.Advance(0.5);
    Open("Page/A");
    // The popup found the button hidden when it opened. Its closing must not put that older state
    // over what the new page has set since.
    world.settingsButton.Set(true); // as the page does when it opens
    world.popups.TryCloseActive();
    world.frames.Advance(0.5);
    EXPECT_TRUE(world.settingsButton.IsVisible());
}

TEST_F(FlowsTest, ANewPopupLiesOverAllThatAreOpen)
{
    for (const char* address : {"Popup/A", "Popup/B"})
    {
        Forget(Popup(address));
        world.frames.Advance(0.5);
    }
    PresenterBase* b = Active();
    // Closes all but B. A's view may stay behind in the layer, at its old place below B.
    for (QQuickItem* item : world.popupLayer.childItems())
        if (PresenterBase* a = static_cast<ViewBase*>(item)->Presenter(); a != b)
            a->Hide();
    world.frames.Advance(0.5);
    Forget(Popup("Popup/A"));
    world.frames.Update(0.01);
    EXPECT_TRUE(b->IsOpen());
    // A was made before B, so without being raised it would come back underneath.
    EXPECT_NE(Active(), b);
}

TEST_F(FlowsTest, TheSameKindOfPopupOverItselfIsOneOfItsOwn)
{
    const Task<> first = Popup("Popup/A");
    world.frames.Advance(0.5);
    const Task<> second = Popup("Popup/A");
    world.frames.Advance(0.5);
    // The open A cannot be taken from the cache for a second showing, so another instance is made.
    EXPECT_EQ(world.factory.LivingCount(), 2);
    world.popups.TryCloseActive();
    world.frames.Advance(0.5);
    EXPECT_TRUE(second.IsDone());
    EXPECT_FALSE(first.IsDone());
}

TEST_F(FlowsTest, WhatCannotBeShownEndsAtOnceWithALine)
{
    LogCapture log;
    EXPECT_FALSE(Open("MissingPage/A"));
    // The page failure is read from world.logger and the popup failures from the captured log,
    // because they are reported in different places.
    EXPECT_EQ(world.logger.Count("[PageFlow] Failed to create page 'MissingPage/A'"), 1);
    EXPECT_TRUE(Popup("Unknown/X").IsDone());
    EXPECT_EQ(log.lines.filter("[PopupFlow] Failed to create popup").size(), 1);
    // Popup/A can be created, so what fails from here on is only the missing place to put it.
    world.popups.SetDefaultContainer(nullptr);
    EXPECT_TRUE(Popup("Popup/A").IsDone());
    EXPECT_EQ(log.lines.filter("No container provided").size(), 1);
}

TEST_F(FlowsTest, APrewarmedPageWaitsInTheCacheUnseen)
{
    Forget(world.pages.PrewarmAsync("Page/A", {}));
    // The second request finds the page already made and must not make another.
    Forget(world.pages.PrewarmAsync("Page/A", {}));
    EXPECT_EQ(world.factory.LivingCount(), 1);
    PresenterBase* a = world.pages.TryGetCached("Page/A");
    ASSERT_TRUE(a);
    EXPECT_FALSE(a->View()->IsActive());
    // Making a page ahead does not initialise it. That waits for Open, which brings the model.
    EXPECT_TRUE(journal.isEmpty());
    EXPECT_EQ(Open("Page/A"), a);
}

TEST_F(FlowsTest, EventsOfAScreenComeOnceEach)
{
    PresenterBase* a = Open("Page/A");
    QStringList events;
    Subscriptions links;
    links += a->Opened.Subscribe([&](PresenterBase&) { events << "opened"; });
    links += a->Closed.Subscribe([&](PresenterBase&) { events << "closed"; });
    links += a->Rendered.Subscribe([&](PresenterBase&) { events << "rendered"; });
    // The opening happens in this frame. Rendered would need a later one, and the page is hidden
    // before that comes.
    world.frames.Update(0.01);
    a->Show();
    a->Hide();
    // A second Hide, like the Show on an open screen above, sends no event.
    a->Hide();
    a->Show();
    // Switching off the view behind the presenter's back also counts as closing. The second
    // opening ends here, again without having been rendered.
    a->View()->SetActive(false);
    world.frames.Update(0.01);
    EXPECT_EQ(events, (QStringList{"opened", "closed", "opened", "closed"}));
    a->Show();
    world.frames.Update(0.01);
    EXPECT_EQ(events.mid(4), (QStringList{"opened", "rendered"}));
}

namespace {
class SlowPresenter : public JournalPresenter, public IPrewarmable
{
public:
    // Static because the registry creates the presenter itself. A test must point it to its own
    // source before the prewarming starts.
    static inline CompletionSource<>* data;
    Task<> PrewarmAsync(CancellationToken) override { return data->Task(); }
};
class BrokenPresenter : public PresenterBase
{
public:
    // Fails after the presenter has been constructed, so whatever was created up to then has to be
    // cleared away again.
    void Initialize(DataModelPointer) override { throw std::runtime_error("no data"); }
};
}

TEST_F(FlowsTest, APlayerFasterThanThePrewarmingKeepsHisPage)
{
    CompletionSource<> data;
    SlowPresenter::data = &data;
    world.registry.Replace<SlowPresenter>("Page/Slow");
    const Task<PresenterBase*> prewarming = world.pages.PrewarmAsync("Page/Slow", {});
    PresenterBase* page = Open("Page/Slow");
    world.frames.Advance(0.5);
    // The preparation ends when the page has long been open. It must neither hide that page nor
    // put a second one into the cache.
    data.TryComplete();
    world.frames.Advance(0.5);
    EXPECT_TRUE(prewarming.IsDone());
    EXPECT_TRUE(page->IsOpen());
    EXPECT_EQ(world.pages.TryGetCached("Page/Slow"), page);
    EXPECT_EQ(world.factory.LivingCount(), 1);
}

TEST_F(FlowsTest, ABrokenScreenLeavesNothingBehindAndItsPopupEnds)
{
    LogCapture log;
    world.registry.Replace<BrokenPresenter>("Popup/Broken");
    EXPECT_TRUE(Popup("Popup/Broken").IsDone());
    EXPECT_EQ(log.lines.filter("Error creating UI element 'Popup/Broken'").size(), 1);
    // Neither the presenter nor its view may survive the exception, and the task of the showing
    // must still end, or its caller would wait forever.
    EXPECT_EQ(world.factory.LivingCount(), 0);
    EXPECT_EQ(world.popupLayer.childItems().size(), 0);
}

TEST_F(FlowsTest, ATabClosesWithThePartOfThePageThatItStandsIn)
{
    ViewBase page;
    // Stands between page and tab, so the closing has to pass through an element that is no screen
    // itself.
    VisualElement corner(&page);
    ViewBase tabView(&corner);
    // Declared last and so destroyed first, while its view still exists. The items above likewise
    // go child before parent.
    JournalPresenter tab;
    tab.Attach(&tabView, false);
    tab.Show();
    page.SetVisible(false); // Out of sight for its entrance, but still there.
    EXPECT_TRUE(tab.IsOpen());
    page.SetActive(false);
    EXPECT_FALSE(tab.IsOpen());
}

TEST_F(FlowsTest, WithoutTheirTemplatesToastsAndTheOverlayDoNoHarm)
{
    LogCapture log;
    ToastService toasts(world.factory, world.logger, world.audio, world.sounds, world.popups);
    LoadingService loading(world.factory, world.logger);
    toasts.SetContainer(&world.popupLayer);
    // Two attempts each show that the failure is logged once, while the sound is played for every
    // call.
    for (int i = 0; i < 2; ++i)
        toasts.Show("no", ToastType::Error);
    EXPECT_EQ(world.logger.Count("PlaySfx"), 2) << "the fail sound does not wait for the popup";
    EXPECT_EQ(world.logger.Count("[ToastService] Failed to create ToastPopupPresenter."), 1);
    for (int i = 0; i < 2; ++i)
        EXPECT_TRUE(loading.ShowAsync().IsDone());
    world.frames.Advance(0.2);
    EXPECT_EQ(world.logger.Count("[LoadingService] Failed to create LoadingPopupPresenter."), 1);
}
