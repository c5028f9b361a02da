/*
 * Opens the system popups for updates, a lost connection and maintenance from hand-made models,
 * and checks when each one stays, closes or changes. Open shows a model and returns the view found
 * after one second; the tests then tap buttons and watch the model's callbacks and the popup host.
 * The callbacks capture the test's locals by reference, so the taps that run them must come while
 * those locals live.
 */
#include "tests/support/ScreenStage.h"
#include "ui/ScreensInstaller.h"
#include "ui/popups/connection/NoConnectionPopup.h"
#include "ui/popups/maintenance/MaintenancePopup.h"
#include "ui/popups/update/UpdatePopups.h"

namespace {
struct SystemPopupsTest : testing::Test, ScreenStage
{
    SystemPopupsTest()
    {
        ScreensInstaller::InstallBindings(world.container);
        ShowSomePage();
    }
    // The model decides which popup is shown, while View only names the type to look for, so the
    // two must match; the tests assert the result before they use it.
    template <class View>
    View* Open(DataModelPointer model)
    {
        Forget(world.popups.ShowAsync(std::move(model)));
        Pass(1);
        return Find<View>();
    }
};
}

TEST_F(SystemPopupsTest, AHardUpdateStaysWhateverIsTapped)
{
    QStringList tapped;
    const auto model = std::make_shared<HardUpdatePopupDataModel>();
    model->CurrentVersion = "1.4.2";
    model->LatestVersion = "2.0.0";
    model->Message = "برای ادامهٔ بازی، نسخهٔ تازهٔ تُلوار را نصب کن.";
    model->ChangeList =
        QStringList{"زمین بازی زنده‌تر شد",
                    "لیگ‌های جدید با جایزه‌های بزرگ‌تر", "رفع چند اشکال"};
    model->OnUpdate = [&] { tapped << "update"; };
    model->OnExit = [&] { tapped << "exit"; };
    auto* view = Open<HardUpdatePopupView>(model);
    ASSERT_TRUE(view);
    Save("hard-update");
    SaveShortAndLong("hard-update");
    // Three changes give two matches, because the first bullet has no line break in front of it.
    EXPECT_EQ(view->changeListText->Text().count("\n• "), 2);
    Tap(view->updateButton);
    Tap(view->exitButton);
    Pass(0.5);
    EXPECT_EQ(tapped, (QStringList{"update", "exit"}));
    EXPECT_TRUE(world.popups.HasActivePopup());
}

TEST_F(SystemPopupsTest, ASoftUpdateClosesAfterEitherButtonAndAnswersOnce)
{
    int later = 0;
    for (int showing = 1; showing <= 2; ++showing)
    {
        const auto model = std::make_shared<SoftUpdatePopupDataModel>();
        model->Message = "نسخهٔ تازه‌ای از بازی آماده است.";
        // Only the first showing has a change list, so the second proves that the panel is hidden
        // again and not left over from the showing before.
        if (showing == 1)
            model->ChangeList = QStringList{"کارت‌های تازهٔ فصل", "سرعت بیشتر"};
        model->OnLater = [&] { ++later; };
        auto* view = Open<SoftUpdatePopupView>(model);
        ASSERT_TRUE(view);
        EXPECT_EQ(view->changeListPanel->isVisible(), showing == 1);
        Save(QString("soft-update-%1").arg(showing));
        Tap(view->laterButton);
        Pass(0.5);
        EXPECT_FALSE(world.popups.HasActivePopup());
        // The count runs over both showings: 1 after the first, 2 after the second. An answer
        // given twice would already break the first check.
        EXPECT_EQ(later, showing);
    }
}

TEST_F(SystemPopupsTest, ARetryCanBeRepeatedUntilTheConnectionIsBack)
{
    // One pending answer for each expected try. A fourth try would make at() throw instead of
    // passing unnoticed.
    std::vector<CompletionSource<bool>> answers(3);
    std::size_t tries = 0;
    const auto model = std::make_shared<NoConnectionPopupDataModel>();
    model->Title = "اتصال برقرار نیست";
    model->Body = "برای ادامه بازی به اینترنت نیاز است.";
    model->OnRetryAsync = [&] { return answers.at(tries++).Task(); };
    auto* view = Open<NoConnectionPopupView>(model);
    ASSERT_TRUE(view);
    Save("no-connection");
    // The second tap comes while the first answer is still pending and must not start another try.
    Tap(view->retryButton);
    Tap(view->retryButton);
    EXPECT_EQ(tries, 1u);
    EXPECT_FALSE(view->retryButton->IsInteractable());
    answers[0].TryComplete(false);
    Pass(0.1);
    EXPECT_TRUE(view->retryButton->IsInteractable());
    Tap(view->retryButton);
    // A failed task has to free the button just as an answer of false does; otherwise one network
    // error would end the retries.
    answers[1].TryFail(std::make_exception_ptr(std::runtime_error("no such host")));
    Pass(0.1);
    EXPECT_TRUE(view->retryButton->IsInteractable()) << "a retry that broke is no reason to lock the player out";
    Tap(view->retryButton);
    answers[2].TryComplete(true);
    Pass(0.1);
    EXPECT_FALSE(view->retryButton->IsInteractable()) << "who opened the popup closes it";
}

TEST_F(SystemPopupsTest, MaintenanceCountsDownToAnEndThatCanChange)
{
    constexpr qint64 now = 1'700'000'000'000, second = 1000;
    world.frames.SetWallTime(now);
    const auto model = std::make_shared<MaintenancePopupDataModel>();
    model->Message = "سرورها در حال به‌روزرسانی هستند. کمی بعد برگرد.";
    auto* view = Open<MaintenancePopupView>(model);
    ASSERT_TRUE(view);
    EXPECT_FALSE(view->countdownContainer->isVisible());
    // The hours do not wrap at a day: 26 * 3600 seconds read 26:00:00. 3723 is 3600 + 2 * 60 + 3,
    // so 01:02:03. An end that is now or past clears the text and hides the container, and the
    // last case shows that the countdown comes back after that.
    const struct
    {
        qint64 seconds;
        const char* shown;
    } cases[] = {{3723, "01:02:03"}, {26 * 3600, "26:00:00"}, {0, ""}, {-5, ""}, {7509, "02:05:09"}};
    for (const auto& [seconds, shown] : cases)
    {
        world.frames.SetWallTime(now);
        // The end is changed on the model of a popup that is already open, so the view has to read
        // it again on a frame update.
        model->EndsAt = QDateTime::fromMSecsSinceEpoch(now + seconds * second, Qt::UTC);
        world.frames.Update(0);
        EXPECT_EQ(view->countdownText->Text(), shown);
        EXPECT_EQ(view->countdownContainer->isVisible(), *shown != 0);
    }
    Save("maintenance");
}
