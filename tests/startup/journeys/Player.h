/*
 * Plays the game from outside: Launch builds window, preferences, analytics and host around one
 * temporary folder, and what follows is taps, keys and waiting until the item tree shows the
 * wanted view. Sees and SeesNo search that tree through Find, while Waits keeps the event loop
 * running, without which the game would not get any further. Some methods go past the screens, to
 * services of the running host or to test addresses of the server. Launch has to come before
 * anything that touches the window or the host.
 */
#pragma once

#include "engine/preferences/FilePreferences.h"
#include "engine/window/GameWindow.h"
#include "foundation/screens/PageFlow.h"
#include "services/club/ClubService.h"
#include "services/league/LeagueApi.h"
#include "services/luckybox/LuckyBoxService.h"
#include "startup/Game.h"
#include "tests/support/FakePlatform.h"
#include "tests/support/FrameWatch.h"
#include "tests/support/PhoneSize.h"
#include "tests/support/ServerProcess.h"
#include "ui/luckybox/LuckyBoxOpenPageView.h"
#include "ui/mainmenu/MainMenuPageView.h"
#include "ui/onboarding/accountlogin/AccountLoginPage.h"
#include "ui/onboarding/contract/ContractPage.h"
#include "ui/rewards/login/DailyLoginPopup.h"
#include "ui/splash/SplashPage.h"

#include <QDir>
#include <QTest>

#include <filesystem>

/// Somebody who plays the real game in a window against a real server: he sees screens, taps and types. All his actions
/// go through the window, as those of a finger do.
class Player
{
public:
    explicit Player(const QString& server, const QString& name) : server(server), name(name)
    {
        QCoreApplication::setApplicationVersion("1.0.0");
        QDir().mkpath(QStringLiteral(TOLVAR_PICTURES "/journeys"));
    }

    // The host is handed the window, the preferences and the analytics, so these are built before
    // it. A running game has to be ended with Leave first, because the first assignment here would
    // destroy the window under its host. The install folder stays the same, so a second Launch
    // finds the files that the first has left.
    void Launch()
    {
        window = std::make_unique<GameWindow>();
        window->resize(PhoneSize());
        preferences = std::make_unique<FilePreferences>(install.filePath("preferences.json"));
        analytics = std::make_unique<LocalAnalyticsClients>(GameFolder{install.path()});
        host = std::make_unique<GameHost>(
            GameSurroundings{*window,
                             *preferences,
                             GameServerEndpoint::From(QUrl(server), qEnvironmentVariable("TOLVAR_SERVER_KEY")),
                             platform,
                             {install.path()},
                             *analytics});
        window->show();
        window->Run();
        frames.Skip();
    }
    void Leave()
    {
        // The host goes first, as it was built on the preferences and the window that follow it.
        host.reset();
        preferences.reset();
        window.reset();
        frames.Skip();
    }

    /// Waits until a screen of that kind is there and has come to rest.
    template <class View>
    View* Sees(double seconds = 15)
    {
        View* view = nullptr;
        const bool found = Waits([&] { return (view = Find<View>(window->Canvas())) != nullptr; }, seconds);
        EXPECT_TRUE(found) << "never saw " << View::staticMetaObject.className();
        if (found)
            WaitsForRest(view);
        return view;
    }
    template <class View>
    bool SeesNo(double seconds = 15)
    {
        return Waits([&] { return !Find<View>(window->Canvas()); }, seconds);
    }
    template <class Condition>
    bool Waits(Condition condition, double seconds = 15)
    {
        // qWaitFor handles events between its looks at the condition and returns as soon as it
        // holds, or false when the time is up; 0.5 seconds become 500 ms. The condition runs many
        // times, so one with effects, like the tapping in OpensLuckyBoxes, acts again at each
        // look.
        return QTest::qWaitFor(condition, int(seconds * 1000));
    }
    /// Screens come with a motion, which takes longer on a busy machine.
    static void WaitsForRest(QQuickItem* item)
    {
        QTest::qWait(450);
        if (auto* view = qobject_cast<ViewBase*>(item))
            item = view->Rect(); // That is what grows.
        const auto place = [item] { return item->mapRectToScene({0, 0, item->width(), item->height()}); };
        // Two looks 50 ms apart have to give the same rectangle in the scene, and the item must be
        // visible. The empty rectangle at the start makes for at least one such pause before an
        // item of any size counts as resting.
        for (QRectF last; last != place() || !item->isVisible(); QTest::qWait(50))
            last = place();
    }
    void Taps(const QQuickItem* item)
    {
        ASSERT_TRUE(item);
        // The item may lie in moved or scaled parents, so its middle is turned into a point of the
        // scene. The click goes to the window there: whatever lies on top gets it, not necessarily
        // this item.
        const QPointF middle = item->mapToScene({item->width() / 2, item->height() / 2});
        QTest::mouseClick(window.get(), Qt::LeftButton, {}, middle.toPoint());
        QTest::qWait(60);
    }
    /// With a finger that takes its time, from the middle of one thing to that of another. It may rest first.
    void Drags(const QQuickItem* from, const QQuickItem* to, const std::function<void()>& onTheWay = {}, int restMs = 0)
    {
        ASSERT_TRUE(from && to);
        const QPointF start = from->mapToScene({from->width() / 2, from->height() / 2});
        const QPointF end = to->mapToScene({to->width() / 2, to->height() / 2});
        QTest::mousePress(window.get(), Qt::LeftButton, {}, start.toPoint());
        QTest::qWait(restMs);
        // Twenty moves of 16 ms make about a third of a second. From x = 100 to x = 300, step 12
        // is at 100 + 200 * 12 / 20 = 220, and there onTheWay runs, with the button still held
        // down.
        for (int step = 1; step <= 20; ++step)
        {
            QTest::mouseMove(window.get(), (start + (end - start) * step / 20).toPoint());
            QTest::qWait(16);
            if (onTheWay && step == 12)
                onTheWay();
        }
        QTest::mouseRelease(window.get(), Qt::LeftButton, {}, end.toPoint());
        QTest::qWait(450);
    }
    void Types(const QString& text)
    {
        for (const QChar letter : text)
            QTest::sendKeyEvent(QTest::Click, window.get(), Qt::Key_unknown, QString(letter), {});
        QTest::qWait(60);
    }
    void FoundsClub(const QString& coach, const QString& club)
    {
        auto* contract = Sees<ContractPageView>();
        ASSERT_TRUE(contract);
        Taps(contract->coachNameInp);
        Types(coach);
        Taps(contract->clubNameInp);
        Types(club);
        TakesPicture("contract");
        Taps(contract->signBtn);
    }
    /// The quickest way into the menu: as a guest.
    void JoinsAsGuest()
    {
        Launch();
        auto* login = Sees<AccountLoginPageView>();
        ASSERT_TRUE(login);
        Taps(login->guestButton);
        FoundsClub(QStringLiteral("آرش نیک"), QStringLiteral("یاران باد"));
        ASSERT_TRUE(Sees<MainMenuPageView>());
        ASSERT_TRUE(SeesNo<SplashPageView>());
        ClosesCalendar();
    }
    /// The presents of the day greet him when he first comes.
    void ClosesCalendar()
    {
        auto* calendar = Sees<DailyLoginPopupView>();
        ASSERT_TRUE(calendar);
        Taps(calendar->backButton);
        ASSERT_TRUE(SeesNo<DailyLoginPopupView>());
    }

    /// The chests that he has won open by themselves when he comes into the menu. He taps until none is left.
    void OpensLuckyBoxes()
    {
        if (Awaits(Get<ILuckyBoxApi>().List({})).Value().Boxes.empty())
            return;
        auto* page = Sees<LuckyBoxOpenPageView>();
        ASSERT_TRUE(page);
        // Looking and tapping share one condition: as long as the page is visible, each look taps
        // the continue button if it can be used and the tap area otherwise. The 90 seconds are for
        // all boxes together.
        ASSERT_TRUE(Waits(
            [&] {
                const bool isOpened = page->continueButton->IsActive() && page->continueButton->IsInteractable();
                if (page->isVisible())
                    Taps(isOpened ? static_cast<QQuickItem*>(page->continueButton) : page->tapArea);
                return !page->isVisible();
            },
            90));
        ASSERT_TRUE(Sees<MainMenuPageView>());
    }

    template <class T>
    T& Get()
    {
        return host->Running().Get<T>();
    }
    template <class T>
    T Awaits(Task<T> task)
    {
        std::optional<T> result;
        // The task and the pointer are parameters, not captures: a coroutine keeps its parameters
        // in its own frame, while captures would die with the lambda at the end of this statement.
        // If no result comes in time, value() below throws std::bad_optional_access.
        Forget([](Task<T> task, std::optional<T>* result) -> Task<> { result->emplace(co_await task); }(task, &result));
        EXPECT_TRUE(Waits([&] { return result.has_value(); }));
        return std::move(result).value();
    }
    /// Of those who may play. The next sit on the bench, the others stay at home.
    void ChoosesBestEleven()
    {
        const auto advice = Awaits(Get<ClubService>().GetLineupRecommendationAsync({})).Value();
        std::map<int, int> slots;
        for (const SuggestedSlot& place : advice.SuggestedLineup)
            slots[place.CardId] = place.SlotIndex;
        std::vector<SetSquadMemberRequest> members;
        // The bench fills in the order of the squad. Of 25 men with 11 suggested, 14 are left: the
        // first nine sit on the bench and five are out of the squad.
        int seats = 9;
        const auto club = Awaits(Get<IClubApi>().GetClub({}));
        for (const SquadMember& member : club.Value().Squad)
            if (const auto slot = slots.find(member.CardId); slot != slots.end())
                members.push_back({member.CardId, SquadStatus::Xi, slot->second});
            else
                members.push_back({member.CardId, seats-- > 0 ? SquadStatus::Bench : SquadStatus::OutOfSquad});
        EXPECT_TRUE(Awaits(Get<IClubApi>().SetSquad(members, {})).IsSuccess());
        Get<FreshFacts>().Outdate({Fact::Squad}); // No screen has done it.
    }
    /// The best eleven plays, and nobody watches.
    void PlaysMatch()
    {
        ChoosesBestEleven();
        ILeagueApi& api = Get<ILeagueApi>();
        Result<FirstHalfPlayback> start = Awaits(api.PlayNext({}));
        if (!start.IsSuccess())
        {
            // After seasons in which nobody looks after them, fewer than eleven may be fit. The operators help out.
            const auto club = Awaits(Get<IClubApi>().GetClub({}));
            for (const SquadMember& member : club.Value().Squad)
                SwitchServer("condition",
                             {{"card", member.CardId}, {"suspension", 0}, {"injury", 0}, {"contract", 10}});
            start = Awaits(api.PlayNext({}));
        }
        ASSERT_TRUE(start.IsSuccess()) << start.Error().Key.toStdString();
        while (Awaits(api.PlaySecondHalf(start.Value().FixtureId, {}, false, {})).Value().Paused)
            ;
    }
    /// What the operators do to the server meanwhile.
    void SwitchServer(const QString& name, const Json& body)
    {
        HttpRequest request;
        request.method = "POST";
        request.url = QUrl(server + "/test/" + name);
        request.headers = {{"Content-Type", "application/json"}};
        request.body = WriteJson(body);
        bool isDone = false;
        HttpClient http(true);
        Forget([](Task<HttpReply> sending, bool* isDone) -> Task<> {
            EXPECT_TRUE((co_await sending).IsSuccess());
            *isDone = true;
        }(http.SendAsync(request), &isDone));
        EXPECT_TRUE(Waits([&] { return isDone; }));
    }
    /// What the analytics services were told that holds these words.
    QStringList Told(const char* part) const
    {
        QFile diary(install.filePath(AnalyticsDiary::FileName));
        EXPECT_TRUE(diary.open(QFile::ReadOnly));
        return QString::fromUtf8(diary.readAll()).split('\n').filter(part);
    }
    void PressesBack()
    {
        QTest::keyClick(window.get(), Qt::Key_Escape);
        QTest::qWait(60);
    }
    void TakesPicture(const QString& what)
    {
        EXPECT_TRUE(window->SavePicture(QStringLiteral(TOLVAR_PICTURES "/journeys/%1-%2.png").arg(name, what)));
        frames.Skip();
    }

    /// As it looks on the shortest and on the longest phone.
    void TakesPictureShortAndLong(const QString& what)
    {
        const QSize usual = window->size();
        for (const auto& [shape, height] : {std::pair("-16x9", 16), std::pair("-21x9", 21)})
        {
            // Multiplied before it is divided, or whole numbers would spoil the shape: a width of
            // 360 gives 360 * 16 / 9 = 640 and 360 * 21 / 9 = 840.
            window->resize(usual.width(), usual.width() * height / 9);
            QTest::qWait(400);
            TakesPicture(what + QLatin1String(shape));
        }
        window->resize(usual);
        QTest::qWait(300);
    }

    template <class View>
    static View* Find(QQuickItem* item)
    {
        // Children are gone through from the last to the first, since among siblings of the same z
        // the later one is painted on top. A hidden child is skipped with all that is in it, a
        // match is returned before its own children are searched, and the item handed in is no
        // candidate itself.
        const QList<QQuickItem*> children = item->childItems();
        for (auto child = children.rbegin(); child != children.rend(); ++child)
        {
            if (!(*child)->isVisible())
                continue;
            if (auto* view = qobject_cast<View*>(*child))
                return view;
            if (View* view = Find<View>(*child))
                return view;
        }
        return nullptr;
    }

    QString server;
    QString name;
    // Members are destroyed from the last to the first: the host goes before the analytics,
    // preferences, window and platform it was built with, and the temporary folder goes after them
    // all. Moving a line here changes that order.
    QTemporaryDir install;
    FakePlatform platform;
    std::unique_ptr<GameWindow> window;
    std::unique_ptr<FilePreferences> preferences;
    std::unique_ptr<LocalAnalyticsClients> analytics;
    std::unique_ptr<GameHost> host;
    FrameWatch frames{[this] { return window.get(); }};
};
