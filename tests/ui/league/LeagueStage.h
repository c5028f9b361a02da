/*
 * Runs the league pages against a scripted server. A test fills the server's fields, calls Load so
 * that the service reads them, then shows a page with Open and gets its view back. Answers are
 * taken from the fields when a call is made, so a later change reaches the pages only with another
 * request. The stage puts its services into the container, lets the installer add the screens, and
 * puts a stub in place of the main menu that notes the tab it was opened with.
 */
#pragma once

#include "services/league/LeagueService.h"
#include "services/rewards/RewardItems.h"
#include "tests/support/FakeAnalytics.h"
#include "tests/support/FakePictures.h"
#include "tests/support/Payments.h"
#include "tests/support/ScreenStage.h"
#include "ui/ScreensInstaller.h"
#include "ui/mainmenu/MainMenuPage.h"

/// A league server that holds what the test gives it. A call whose error is set fails.
class FakeLeagueServer : public ILeagueApi
{
public:
    std::optional<ActiveLeagueStatus> status;
    TableView table;
    std::vector<LeagueEligibility> offers;
    // Looked up by the bare call name, so "table" or "status" work as well. An entry stays until
    // the test removes it, and repeated calls go on failing.
    std::map<QString, GameServerError> errors; // by call: "join", "leave", "claim", "list"
    // In order of arrival. A join has its code attached without a gap: joining "gold" is noted as
    // "joingold".
    QStringList calls;
    std::unique_ptr<CompletionSource<>> holds; // While there is one, joining, leaving and claiming wait for it.

    // These two are no coroutines, so the exception leaves the call itself and not a task. They
    // are not noted in calls either.
    Task<PaginatedResult<LeagueModel>> ListLeagues(LeagueListFilter, CancellationToken) override { throw Cancelled(); }
    Task<LeagueModel> GetLeague(int, CancellationToken) override { throw Cancelled(); }
    Task<Result<FirstHalfPlayback>> PlayNext(CancellationToken) override { return Answer("play", FirstHalfPlayback()); }
    Task<Result<AckMatchStartResult>> AckMatchStart(int, CancellationToken) override
    {
        return Answer("ack", AckMatchStartResult());
    }
    Task<Result<SecondHalfResult>> PlaySecondHalf(int, std::vector<SubstitutionRequest>, bool,
                                                  CancellationToken) override
    {
        return Answer("second", SecondHalfResult());
    }
    Task<Result<std::optional<ActiveLeagueStatus>>> GetActiveLeague(CancellationToken) override
    {
        return Answer("status", status);
    }
    Task<Result<std::optional<NextMatch>>> GetNextMatch(CancellationToken) override
    {
        return Answer("next", std::optional<NextMatch>());
    }
    Task<Result<TableView>> GetTable(CancellationToken) override { return Answer("table", table); }
    Task<Result<RewardBucket>> ClaimReward(CancellationToken) override { return Answer("claim", RewardBucket()); }
    Task<Result<std::vector<LeagueEligibility>>> ListEligibleLeagues(CancellationToken) override
    {
        return Answer("list", offers);
    }
    Task<Result<LeagueJoinResult>> JoinLeague(QString code, CancellationToken) override
    {
        return Answer("join", LeagueJoinResult(), code);
    }
    Task<Result<LeaveLeagueResult>> LeaveLeague(CancellationToken) override
    {
        return Answer("leave", LeaveLeagueResult{true});
    }

private:
    // The value is taken by copy, so a held call still answers with what the server had when it
    // was made.
    template <class T>
    Task<Result<T>> Answer(QString call, T value, QString detail = {})
    {
        // Noted before the wait, so a test can see a call that is still held.
        calls << call + detail;
        if (holds && (call == "join" || call == "leave" || call == "claim"))
            co_await holds->Task();
        // Looked up after the wait, so a test can hold a join, set its error and then let it go.
        if (const auto error = errors.find(call); error != errors.end())
            co_return Result<T>::Fail(error->second);
        co_return Result<T>::Ok(value);
    }
};

/// The league's pages in a window, with a menu behind them that only says how it was opened.
class LeagueStage : public ScreenStage
{
public:
    LeagueStage()
    {
        Container& c = world.container;
        world.Bind(toasts, loading);
        c.Instance(leagues);
        c.Instance(backKey);
        c.Instance<ICurrencyVisibility>(world.currencies);
        c.Instance(catalog);
        c.Instance(luckyBoxes);
        payments.facts.Keep(Fact::League, leagues, &LeagueService::RefreshAsync, &LeagueService::Outdate);
        payments.facts.Keep(Fact::LeagueOffers, leagues, &LeagueService::RefreshEligibleAsync);
        c.Instance(payments.paid);
        c.Instance(payments.facts);
        ScreensInstaller::InstallBindings(c);
        // The menus share the stage's list by reference, so the record outlives them.
        world.registry.Replace("Page/MainMenu", [this](Container&) { return std::make_unique<Menu>(menuOpenings); });
    }
    /// From 16:9 to 21:9.
    void SetWindow(QSize size)
    {
        stage.window.resize(size);
        // The canvas counts in its own units: at a scale of 0.5, a window of 1600x900 makes a
        // canvas of 3200x1800. The scale stays as it was.
        stage.canvas.setSize(QSizeF(size) / stage.canvas.scale());
        for (QQuickItem* layer : {&world.pageLayer, &world.popupLayer})
            layer->setSize(stage.canvas.size());
    }
    void Load()
    {
        Forget(leagues.RefreshAsync({}));
        Pass(0.05);
    }
    template <class View>
    View* Open(DataModelPointer model, double seconds = 0.6)
    {
        // Nothing waits for this task, so the given seconds are all the page has to appear before
        // Find looks for it.
        Forget(world.pages.ShowAsync(std::move(model)));
        Pass(seconds);
        return Find<View>();
    }

    struct Menu : PresenterBase
    {
        explicit Menu(std::vector<std::optional<MainMenuTab>>& openings) : openings(openings) {}
        void Initialize(DataModelPointer model) override
        {
            // The cast is unchecked: this page must be shown with a MainMenuPageDataModel.
            openings.push_back(std::static_pointer_cast<MainMenuPageDataModel>(model)->InitialTab);
        }
        std::vector<std::optional<MainMenuTab>>& openings;
    };
    std::vector<std::optional<MainMenuTab>> menuOpenings;
    FakePictures pictures{true};
    // Stands before the service that is built on it, as members are built in this order.
    FakeLeagueServer server;
    LeagueService leagues{server, world.logger};
    Payments payments;
    BackKey backKey;
    CurrencyCatalog catalog;
    LuckyBoxArt luckyBoxes;
};
