/*
 * Follows a piece of feedback from the badge on the play tab through the popup to the server, and
 * on to the question about a store rating. The fake server keeps each request open until the test
 * accepts or refuses it, so the tests can tap, close or look while a send is under way. The
 * settings come from a fake config and the time from the test's clock, which lets a cooldown of
 * ten minutes pass at once. Whether the rating question comes depends on the chosen face, on the
 * store and on the popup still being open.
 */
#include "ui/popups/feedback/FeedbackPopup.h"
#include "tests/support/FakeConfig.h"
#include "tests/support/FakePlatform.h"
#include "tests/support/ScreenStage.h"
#include "ui/ScreensInstaller.h"
#include "ui/mainmenu/play/PlayTab.h"

namespace {
/// Answers when the test says so.
struct SlowFeedbackApi : IFeedbackApi
{
    std::vector<SubmitFeedbackRequest> requests;
    // Holds the answer to the latest request alone, as each `Submit` replaces it. It is null
    // before the first one, so `Accept` and `Refuse` need a request to have been made.
    std::unique_ptr<CompletionSource<Result<SubmitFeedbackResponse>>> reply;
    Task<Result<SubmitFeedbackResponse>> Submit(SubmitFeedbackRequest request, CancellationToken) override
    {
        requests.push_back(std::move(request));
        reply = std::make_unique<CompletionSource<Result<SubmitFeedbackResponse>>>();
        return reply->Task();
    }
    void Accept() { reply->TryComplete(Result<SubmitFeedbackResponse>::Ok({})); }
    void Refuse(const char* key)
    {
        reply->TryComplete(Result<SubmitFeedbackResponse>::Fail(GameServerError(key, "X")));
    }
};

struct FeedbackPopupTest : testing::Test, ScreenStage
{
    struct Stores : IStoreTargetSelector
    {
        // A pointer, so that a test can change the store after the services were built.
        const AppStore* store = &AppStore::Myket;
        const AppStore& GetStore() const override { return *store; }
    };
    FeedbackPopupTest()
    {
        // A fixed time makes the countdown on the badge the same in every run.
        world.frames.SetWallTime(1'800'000'000'000);
        config.Set(R"({"feedback":{"feedback_settings":{"enabled":true,"cooldownSeconds":600,"maxCount":9}}})");
        world.container.Instance(feedback);
        world.container.Instance<IToastService>(toasts);
        world.container.Instance<IRestLogger>(world.logger);
        ScreensInstaller::InstallBindings(world.container);
        ShowSomePage();
        auto* view = qobject_cast<PlayTabView*>(templates.Create("PlayTab", &world.pageLayer));
        badge = view->feedbackBadge;
        // The badge gets its services first; the refresh then shows the state that follows from
        // the config set above.
        badge->Follow(badgeServices);
        badge->Refresh();
    }
    FeedbackPopupView* OpensPopup()
    {
        Tap(badge);
        Pass(0.8);
        return Find<FeedbackPopupView>();
    }
    // The face has to exist, because the result of the search is used unchecked.
    // `FeedbackRating::None` stands for no choice, and the tests tap no face for it.
    static FeedbackFaceButton* Face(FeedbackPopupView* view, FeedbackRating rating)
    {
        const auto faces = view->findChildren<FeedbackFaceButton*>();
        return *std::ranges::find(faces, rating, &FeedbackFaceButton::Rating);
    }
    QString Toast() { return Find<ToastPopupView>() ? Find<ToastPopupView>()->messageText->Text() : QString(); }
    // Taps the field to give it the focus, then sends one key for each UTF-16 unit. The key code
    // is unknown, since the text carried by the event is what counts.
    void Types(const InputElement* field, const QString& text)
    {
        Tap(field);
        for (const QChar letter : text)
            QTest::sendKeyEvent(QTest::Click, &stage.window, Qt::Key_unknown, QString(letter), {});
    }

    FakeConfig config;
    MemoryPreferences preferences;
    SlowFeedbackApi api;
    // Each service is declared after the fakes it is given, and the badge's bundle after the
    // services, so nothing is used before it is built.
    FeedbackService feedback{api, config.service, preferences, world.logger};
    Stores stores;
    NoOtherApps apps;
    FakePlatform platform;
    StoreReviewLauncher review{stores, apps, platform, world.logger};
    FeedbackBadge::Services badgeServices{feedback, review, world.popups, world.logger};
    FeedbackBadge* badge = nullptr;
};
}

TEST_F(FeedbackPopupTest, WhoIsHappyIsAskedForARatingInTheStore)
{
    FeedbackPopupView* view = OpensPopup();
    ASSERT_TRUE(view);
    Save("feedback-empty");
    // Spaces alone count as an empty message: there is a toast, and no request goes out.
    Types(view->messageInput, "   ");
    Tap(view->submitButton);
    Pass(0.3);
    EXPECT_EQ(Toast(), FeedbackPopupPresenter::EMPTY_MESSAGE_ERROR);
    // The toast must not cover the buttons on short or tall screens. The last height, 1950, is the
    // one the rest of the test goes on with.
    for (const int height : {1600, 2100, 1950})
    {
        Resize({900, height});
        Pass(0.1);
        Save(QStringLiteral("feedback-toast-%1").arg(height));
        // The items have different parents, so their rectangles can be compared only in scene
        // coordinates.
        const auto place = [](const QQuickItem* item) { return item->mapRectToScene({{}, item->size()}); };
        const QRectF toast = place(Find<ToastPopupView>()->messageText);
        EXPECT_FALSE(toast.intersects(place(view->submitButton))) << "he has to press it again";
        EXPECT_FALSE(toast.intersects(place(view->closeButton)));
    }
    EXPECT_TRUE(api.requests.empty());

    Types(view->messageInput,
          "بازی عالیه، فقط لیگ‌های بیشتری بذارید. منتظر نسخهٔ بعدی "
          "هستم!");
    Tap(Face(view, FeedbackRating::Love));
    Pass(0.4);
    EXPECT_EQ(view->ratingLabel->Text(), FeedbackPopupPresenter::LOVE_LABEL);
    Save("feedback");
    SaveShortAndLong("feedback");
    Tap(view->submitButton);
    // The second tap comes while the first send is still open and must not send again.
    Tap(view->submitButton);
    ASSERT_EQ(api.requests.size(), 1u);
    EXPECT_EQ(api.requests[0].Rating, 3);
    api.Accept();
    Pass(0.8);
    EXPECT_FALSE(Find<FeedbackPopupView>());
    ASSERT_TRUE(Find<ConfirmPopupView>());
    EXPECT_EQ(Find<ConfirmPopupView>()->titleText->Text(), FeedbackBadge::RATING_TITLE);
    Save("feedback-store");
    Tap(Find<ConfirmPopupView>()->yesButton);
    Pass(0.6);
    EXPECT_EQ(platform.opened, QStringList{"https://myket.ir/app/game.tolvar"});

    // Then the badge counts down to the next time, by itself.
    EXPECT_FALSE(badge->button->IsInteractable());
    Save("feedback-badge");
    // The cooldown is 600 seconds and about 1.4 have passed since the answer, so the timer stands
    // a little below ten minutes. The prefix accepts 09:50 to 09:59.
    EXPECT_TRUE(badge->timerText->Text().startsWith("09:5")) << badge->timerText->Text().toStdString();
    Tap(badge);
    Pass(0.5);
    EXPECT_FALSE(world.popups.HasActivePopup());
    // More than what is left of the cooldown. Nothing refreshes the badge here, so it has to
    // notice the end by itself.
    world.frames.Advance(600);
    EXPECT_TRUE(badge->button->IsInteractable());
    EXPECT_FALSE(badge->timerText->IsActive());
}

TEST_F(FeedbackPopupTest, OnlyTheHappiestFaceLeadsToTheStore)
{
    // Without a cooldown the badge can be tapped again right after each send. The five sends of
    // this test stay below the limit of 9.
    config.Set(R"({"feedback":{"feedback_settings":{"enabled":true,"cooldownSeconds":0,"maxCount":9}}})");
    for (const auto rating :
         {FeedbackRating::None, FeedbackRating::Angry, FeedbackRating::Love, FeedbackRating::Thinking})
    {
        FeedbackPopupView* view = OpensPopup();
        ASSERT_TRUE(view);
        if (rating != FeedbackRating::None)
            Tap(Face(view, rating));
        Types(view->messageInput, "خوب");
        Tap(view->submitButton);
        EXPECT_EQ(api.requests.back().Rating, int(rating));
        api.Accept();
        Pass(0.8);
        EXPECT_EQ(Find<ConfirmPopupView>() != nullptr, rating == FeedbackRating::Love) << int(rating);
        // Closes the rating question after `Love`. After the other faces none is open.
        world.popups.TryCloseActive();
        Pass(0.5);
    }
    stores.store = &AppStore::GooglePlay;
    Tap(Face(OpensPopup(), FeedbackRating::Love));
    Types(Find<FeedbackPopupView>()->messageInput, "خوب");
    Tap(Find<FeedbackPopupView>()->submitButton);
    api.Accept();
    Pass(0.8);
    EXPECT_FALSE(Find<ConfirmPopupView>()) << "that store has no such page";
    EXPECT_EQ(world.logger.Count("rating question skipped"), 1);
}

TEST_F(FeedbackPopupTest, ASendGoesOnAfterThePopupWasClosedButOffersNothing)
{
    FeedbackPopupView* view = OpensPopup();
    ASSERT_TRUE(view);
    Tap(Face(view, FeedbackRating::Love));
    Types(view->messageInput, "خوب");
    Tap(view->submitButton);
    // A click beside the popup closes it while the send is still open.
    QTest::mouseClick(&stage.window, Qt::LeftButton, {}, {20, 400});
    Pass(0.6);
    EXPECT_FALSE(Find<FeedbackPopupView>());
    // The answer still reaches the player as a toast, but the rating question is dropped although
    // the happiest face was chosen. The log tells that it was left out.
    api.Accept();
    Pass(0.3);
    EXPECT_EQ(Toast(), FeedbackPopupPresenter::SENT_MESSAGE);
    Pass(0.6);
    EXPECT_FALSE(Find<ConfirmPopupView>());
    EXPECT_EQ(world.logger.Count("store rating not offered"), 1);
}

TEST_F(FeedbackPopupTest, AFailedSendCanBeRepeatedUnlessFeedbackIsSwitchedOff)
{
    FeedbackPopupView* view = OpensPopup();
    ASSERT_TRUE(view);
    Types(view->messageInput, "خوب");
    Tap(view->submitButton);
    EXPECT_EQ(api.requests.back().Rating, 0) << "no face was chosen";
    // Locked while the send is open. The refusal below has to unlock it, or the second tap could
    // not send.
    EXPECT_FALSE(view->submitButton->IsInteractable());
    // A general error keeps the popup and its text, so the player can send again without typing.
    api.Refuse("common.internal");
    Pass(0.3);
    EXPECT_EQ(view->MessageText(), "خوب");
    Tap(view->submitButton);
    ASSERT_EQ(api.requests.size(), 2u);
    // This key means that feedback is switched off. Trying again would be useless, so the popup
    // closes and the badge disappears too.
    api.Refuse("feedback.disabled");
    Pass(0.8);
    EXPECT_EQ(Toast(), "ارسال بازخورد فعلا ممکن نیست.");
    EXPECT_FALSE(Find<FeedbackPopupView>());
    EXPECT_FALSE(badge->IsActive());
}
