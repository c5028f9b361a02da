/*
 * Keeps the tab in step with the league while it is open, and runs the chain that opens waiting
 * things without a tap. OnCreated hands services to sections and badges; OnOpen then refreshes
 * them and starts the chain. The chain goes from the daily login through open popups to the lucky
 * boxes, and starts itself anew after a failed fetch or a stale calendar. The source in autoOpen
 * belongs to the latest run, so each start, and closing the tab, cancels the run before it.
 */
#include "ui/mainmenu/play/PlayTab.h"

#include "doors/LuckyBox.h"

const DeclaredScreen<PlayTabPresenter> declared;

void PlayTabPresenter::OnCreated()
{
    for (LeagueSectionPresenterBase* section : Tab().LeagueSections())
        section->Follow(services.sections);
    Tab().manageLineupCard->Follow(services.sections, *Tab().activeSection);
    for (QuestChainBadge* badge : std::initializer_list<QuestChainBadge*>{
             Tab().onboardingBadge, Tab().monthlyQuestsBadge, Tab().dailyRewardBadge})
        badge->Follow(services.quests);
    Tab().feedbackBadge->Follow(services.feedback);
    Tab().dailyLoginBadge->Follow(services.dailyLogin);
}

void PlayTabPresenter::OnOpen()
{
    PresenterBase::OnOpen();
    whileOpen += services.leagues.Changed.Subscribe([this] {
        // ShowLeague activates the section again, so it runs only on a difference. A step from
        // week 3 to week 4 is one, though the state stays Active.
        if (SeenLeague() != shownLeague)
            ShowLeague();
    });
    ShowLeague();
    // A slip of the network must neither hide a running season nor leave it without its next match.
    if (!services.leagues.IsStateKnown() && services.facts.AreFresh({Fact::League}))
        Forget(services.facts.RefreshAsync({Fact::League})); // He waits for his next match.
    Tab().onboardingBadge->Refresh();
    Tab().monthlyQuestsBadge->Refresh();
    Tab().dailyRewardBadge->Refresh();
    Tab().feedbackBadge->Refresh();
    // Must be cleared before the chain starts: a flag left from the last visit would pass for a
    // page already asked for.
    luckyBoxPageRequested = false;
    whileOpen += services.autoOpenQueue.Requested.Subscribe([this] { StartAutoOpen(false); });
    StartAutoOpen(true);
}

void PlayTabPresenter::OnClose()
{
    CancelAutoOpen();
    PresenterBase::OnClose();
}

// The week is given only for a known state. With an unknown state, NoLeague becomes Active without
// a week, while Finished stays Finished.
PlayTabPresenter::LeagueSight PlayTabPresenter::SeenLeague() const
{
    const LeagueService& leagues = services.leagues;
    const bool isKnown = leagues.IsStateKnown();
    // Nobody is asked to choose a league while he may have one.
    const bool mayPlay = !isKnown && leagues.State() == LeagueDisplayState::NoLeague;
    return {mayPlay ? LeagueDisplayState::Active : leagues.State(),
            isKnown && leagues.NextMatch() ? std::optional(leagues.NextMatch()->Week) : std::nullopt};
}

void PlayTabPresenter::ShowLeague()
{
    shownLeague = SeenLeague();
    for (LeagueSectionPresenterBase* section : Tab().LeagueSections())
        section->State() == shownLeague.first ? section->Activate() : section->Deactivate();
}

void PlayTabPresenter::StartAutoOpen(bool withDailyLogin)
{
    CancelAutoOpen();
    autoOpen = std::make_unique<CancellationSource>();
    Forget(AutoOpenAsync(withDailyLogin, autoOpen->Token()));
}

void PlayTabPresenter::CancelAutoOpen()
{
    // The member is emptied before Cancel, so whatever Cancel sets off finds no running source.
    if (const auto running = std::exchange(autoOpen, nullptr))
        running->Cancel();
}

Task<> PlayTabPresenter::AutoOpenAsync(bool withDailyLogin, CancellationToken token)
{
    // Taken while the tab surely exists, so that the catch blocks need no member of it.
    IRestLogger& log = services.logger; // It outlives the tab.
    try
    {
        if (withDailyLogin)
            co_await Tab().dailyLoginBadge->RefreshAsync(true, token);
        while (services.popups.HasActivePopup())
            co_await FrameLoop::Current().NextFrame(token);
        // With no popup open the loop above does not touch the token, hence a check of its own.
        token.ThrowIfCancelled();
        const Result<LuckyBoxService::Boxes> boxes = co_await services.luckyBoxes.RefreshAsync(token.Quietly());
        if (token.IsCancelled() || !IsActive())
            co_return;
        if (!boxes.IsSuccess())
            log.Warn("[PlayTab] Lucky Box check skipped, failed to fetch unopened boxes: " +
                     boxes.Error().DebugMessage);
        else if (services.boxOffers.Next() && co_await OpenLuckyBoxPageAsync())
            co_return;
        co_await Tab().dailyLoginBadge->ReopenPendingAsync();
        token.ThrowIfCancelled();
        // Otherwise the wait below could end at once on a fact still held fresh, and the failed
        // fetch would repeat without pause.
        if (!boxes.IsSuccess())
            services.facts.Outdate({Fact::LuckyBoxes});
        const bool isCalendarMissing = !services.facts.AreFresh({Fact::Calendar});
        if (boxes.IsSuccess() && !isCalendarMissing)
            co_return;
        co_await services.facts.UntilFreshAsync({Fact::LuckyBoxes, Fact::Calendar});
        token.ThrowIfCancelled();
        // The daily login is repeated only if the calendar was stale; after failed boxes alone it
        // is left out.
        StartAutoOpen(isCalendarMissing); // The last thing to do here: it cancels this.
    }
    catch (const Cancelled&)
    {
        log.Debug(QStringLiteral("[PlayTab] Auto-open cancelled"));
    }
    catch (...)
    {
        log.Error(std::current_exception(), QStringLiteral("[PlayTab] Auto-open failed"));
    }
}

Task<bool> PlayTabPresenter::OpenLuckyBoxPageAsync()
{
    // True tells the caller to stop, also when an earlier run asked for the page. The flag is set
    // before the await, so a run started meanwhile can't open a second one.
    if (luckyBoxPageRequested)
        co_return true;
    luckyBoxPageRequested = true;
    // The caller has checked that Next gives a box. The copy keeps it usable after the await.
    const LuckyBoxModel first = *services.boxOffers.Next();
    services.logger.Info(QStringLiteral("[PlayTab] Opening the Lucky Box page for box %1 (%2 unopened)")
                             .arg(first.Id)
                             .arg(services.luckyBoxes.Unopened().size()));
    const auto model = std::make_shared<LuckyBoxOpenPageDataModel>(first);
    PresenterBase* page = co_await services.pages.ShowAsync(model);
    if (page)
        co_return true;
    // Lets a later run try again during the same visit.
    luckyBoxPageRequested = false;
    services.logger.Warn(QStringLiteral("[PlayTab] The Lucky Box page did not open for box %1").arg(first.Id));
    co_return false;
}
