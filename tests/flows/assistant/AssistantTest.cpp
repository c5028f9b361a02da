/*
 * Follows a hint from the assistant API to a coach on the screen. AssistantService asks for the
 * hints of a surface, puts a coach under the given item, or uses one placed there, and dismisses
 * the hint when hidden. The fixture replaces the popup with a coach that only records what it is
 * told, and the API with one that records dismissals. The last test asks a real server process and
 * checks what it remembers between requests.
 */
#include "flows/assistant/AssistantService.h"
#include "services/assistant/AssistantApiDummy.h"
#include "tests/support/RealRoad.h"
#include "tests/support/ScreenWorld.h"

namespace {
/// A coach without a drawing.
struct PlainCoach : AssistantPopupBase
{
    QStringList said;
    int prepared = 0;
    // Records the text with the size as a number and the bubble width, which tells where the
    // layout came from: "(0, 5)" is the fixture's catalog, "(1, 77)" is the coach's own
    // CaptureLayout.
    void ShowHint(const QString& text, AssistantViewSize size, const AssistantSizeLayout& layout) override
    {
        said << QStringLiteral("%1 (%2, %3)").arg(text).arg(int(size)).arg(layout.BubbleWidth);
        Show();
    }
    void PrepareHidden() override
    {
        // Counted because hiding a coach who already stands there would make him flicker.
        ++prepared;
        Hide();
    }
    AssistantSizeLayout CaptureLayout() const override
    {
        return {.Size = AssistantViewSize::FullBody, .BubbleWidth = 77};
    }
};

struct AssistantTest : testing::Test
{
    struct Api : AssistantApiDummy
    {
        QStringList dismissed;
        // When set, it is the answer to every request; when empty, the dummy's own hints are used.
        std::optional<Result<GetHintResponse>> reply;
        Task<Result<GetHintResponse>> GetHint(QString surface, CancellationToken token) override
        {
            return reply ? Done(*reply) : AssistantApiDummy::GetHint(surface, token);
        }
        Task<Result<DismissHintResponse>> DismissHint(QString code, CancellationToken token) override
        {
            dismissed << code;
            return AssistantApiDummy::DismissHint(code, token);
        }
    };
    AssistantTest() { world.registry.Replace<PlainCoach>("Popup/Assistant"); }
    void Show(QQuickItem& screen, AssistantSurface surface = AssistantSurface::MainMenu)
    {
        Forget(service.ShowForAsync(surface, &screen, {}));
        world.frames.Advance(0.1);
    }
    // Looks only at direct children and takes the first view it meets. Returns null when there is
    // none or when its presenter is not a PlainCoach.
    static PlainCoach* CoachOn(const QQuickItem& screen)
    {
        for (QQuickItem* item : screen.childItems())
            if (auto* view = qobject_cast<ViewBase*>(item))
                return dynamic_cast<PlainCoach*>(view->Presenter());
        return nullptr;
    }
    // The service is built from the world, the API and the catalog, so all of them have to be
    // declared before it.
    ScreenWorld world;
    QQuickItem menu, match;
    Api api;
    AssistantSurfaceCatalog catalog{{{AssistantSurface::MainMenu, AssistantViewSize::UpperBody}},
                                    {{.Size = AssistantViewSize::UpperBody, .BubbleWidth = 5}}};
    AssistantService service{world.factory, api, catalog, world.logger};
};
}

TEST_F(AssistantTest, HintsRetireWhenTheScreenIsLeftUnlessTheyAlwaysReturn)
{
    Show(menu);
    const PlainCoach* coach = CoachOn(menu);
    ASSERT_TRUE(coach);
    Show(menu); // Asked again without leaving, it says the same.
    // Each Hide moves on by one hint until the third. That one returns at every visit, so it is
    // said twice and is missing from the dismissed codes.
    for (int visit = 0; visit < 3; ++visit)
    {
        service.Hide();
        EXPECT_FALSE(coach->IsOpen());
        Show(menu);
    }
    EXPECT_EQ(coach->said,
              (QStringList{"بازی خوبی بود، تبریک می‌گم! (0, 5)",
                           "بازی خوبی بود، تبریک می‌گم! (0, 5)",
                           "بعضی بازیکن‌ها می‌تونن ارتقا پیدا کنن! (0, 5)",
                           "مربی!\nیک لیگ <b>انتخاب</b> کنید (0, 5)", "مربی!\nیک لیگ <b>انتخاب</b> کنید (0, 5)"}));
    EXPECT_EQ(api.dismissed, (QStringList{"MAIN_MENU_AFTER_WIN", "MAIN_MENU_UPGRADEABLE_CARDS"}));
}

TEST_F(AssistantTest, OneCoachGoesFromScreenToScreen)
{
    Show(menu);
    PlainCoach* coach = CoachOn(menu);
    Show(match, AssistantSurface::NextMatch); // has no entry of its own, so the first serves
    EXPECT_EQ(CoachOn(match), coach);
    EXPECT_FALSE(CoachOn(menu));
    EXPECT_EQ(coach->said.back(), "وضعیت تیم بحرانیه! (0, 5)");
    // The coach was moved and not built anew, so one popup is alive after two screens.
    EXPECT_EQ(world.factory.LivingCount(), 1);
}

TEST_F(AssistantTest, AScreensOwnCoachSpeaksThereWithHisOwnLayout)
{
    PlainCoach first, second;
    for (PlainCoach* own : {&first, &second})
    {
        auto* view = new ViewBase(&match);
        // The names matter for the warning below, which gives the path of the coach that was
        // chosen. With two to choose from, the first child serves.
        view->setObjectName(own == &first ? "first" : "second");
        own->Attach(view);
    }
    match.setObjectName("match");
    Show(menu);
    PlainCoach* shared = CoachOn(menu);
    // Uses the main menu surface again, so the hint is the same as before and only the layout
    // differs. The shared coach has to be closed, or two would speak.
    Show(match);
    EXPECT_FALSE(shared->IsOpen());
    EXPECT_EQ(first.said, QStringList{"بازی خوبی بود، تبریک می‌گم! (1, 77)"});
    EXPECT_EQ(world.logger.Count("2 placed assistants under match; using match/first."), 1);
    Show(match); // He is there: nothing hides him for a moment.
    EXPECT_EQ(first.prepared, 1);
}

TEST_F(AssistantTest, WithoutAnAnswerOrAPlanNobodySpeaks)
{
    api.reply = Result<GetHintResponse>::Fail(GameServerError("common.internal", "INTERNAL"));
    Show(menu);
    EXPECT_EQ(world.logger.Count("warn [Assistant] GetHint failed for MainMenu: common.internal"), 1);
    // The null entry must be skipped, and a hint with neither code nor repeat policy can still be
    // spoken.
    api.reply = Result<GetHintResponse>::Ok(
        ParseJson(QByteArray(R"({"hints":[null,{"text":"x","repeatPolicy":null}]})")).get<GetHintResponse>());
    CancellationSource left;
    Forget(service.ShowForAsync(AssistantSurface::MainMenu, &menu, left.Token()));
    EXPECT_EQ(CoachOn(menu)->said, QStringList{"x (0, 5)"});
    service.Hide();
    EXPECT_TRUE(api.dismissed.isEmpty()) << "there is no code to name";

    // The reply set above would still give a hint, so it is the missing plan alone that keeps this
    // service silent.
    const AssistantSurfaceCatalog empty({}, {});
    AssistantService lost(world.factory, api, empty, world.logger);
    Forget(lost.ShowForAsync(AssistantSurface::NextMatch, &menu, {}));
    EXPECT_EQ(world.logger.Count("No presentation configured for surface NextMatch."), 1);
}

TEST(AssistantRoadTest, TheServerRemembersWhatWasSaid)
{
    FrameLoop frames;
    ServerProcess server(TOLVAR_SERVER);
    RealRoad road(server.Url());
    AssistantInstaller::InstallBindings(road.container);
    ASSERT_TRUE(road.Wait(road.Get<RegistrationService>().GuestLoginAsync()).IsSuccess());
    auto& api = road.Get<IAssistantApi>();
    const auto codes = [&](const QString& surface) {
        const GetHintResponse reply = road.Wait(api.GetHint(surface, {})).Value();
        QStringList list;
        // Each entry is followed without a null check, so this relies on the server sending no
        // empty hints.
        for (const auto& hint : reply.Hints)
            list << hint->HintCode;
        return list;
    };
    EXPECT_EQ(codes("main_menu"),
              (QStringList{"MAIN_MENU_AFTER_WIN", "MAIN_MENU_UPGRADEABLE_CARDS", "MAIN_MENU_NO_LEAGUE"}));
    // Dismissing the same code twice, or one that is unknown, also counts as success, so a client
    // may repeat the request.
    for (const char* code : {"MAIN_MENU_AFTER_WIN", "MAIN_MENU_AFTER_WIN", "MAIN_MENU_NO_LEAGUE", "nobody said this"})
        EXPECT_TRUE(road.Wait(api.DismissHint(code, {})).IsSuccess());
    // The league hint was dismissed too and is still there, because it always returns.
    EXPECT_EQ(codes("main_menu"), (QStringList{"MAIN_MENU_UPGRADEABLE_CARDS", "MAIN_MENU_NO_LEAGUE"}));
    EXPECT_EQ(codes("next_match"), QStringList{"NEXT_MATCH_CRITICAL"});
}
