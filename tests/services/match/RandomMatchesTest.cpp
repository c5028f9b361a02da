/*
 * Plays random matches against a real server process over a bad line and compares how each one
 * ended for the game with what the server's database holds. PlayMatches keeps one server and calls
 * PlayLeagues with a new seed until enough matches are played. PlayLeagues runs many HastyPlayer
 * tasks on one FrameLoop, week by week. At the end of a week HastyPlayer::Seen() and
 * ServersBook::Of() each give an Outcome, and the two must be equal. A shared Tally counts what
 * happened on the way.
 */
#include "services/experiments/Experiments.h"
#include "services/luckybox/LuckyBoxService.h"
#include "services/match/AutoSubstitutionPlanner.h"
#include "services/match/MatchInstaller.h"
#include "services/match/SubstitutionLane.h"
#include "tests/support/RealRoad.h"

#include <gtest/gtest.h>

#include <QScopeGuard>
#include <QSqlDatabase>
#include <QSqlError>
#include <QSqlQuery>
#include <QThread>

#include <deque>
#include <set>

namespace {
using Eleven = std::set<int>;

/// How a match ended, for the server or for the game.
struct Outcome
{
    int own = 0;
    int others = 0;
    int changes = 0;
    Eleven eleven; // with those who were sent off or hurt and not replaced
    // Compares all four fields. The eleven is a set, so the places of the men do not count.
    bool operator==(const Outcome&) const = default;
    // GoogleTest prints both sides through this when a comparison fails.
    friend std::ostream& operator<<(std::ostream& out, const Outcome& outcome)
    {
        out << outcome.own << ":" << outcome.others << " after " << outcome.changes << " changes, with";
        for (const int card : outcome.eleven)
            out << ' ' << card;
        return out;
    }
};

/// What the server has written down, read behind its back.
class ServersBook
{
public:
    explicit ServersBook(const QString& file)
    {
        // The connection has a name of its own, so only one ServersBook may live at a time. It is
        // opened for reading only and waits up to 5000 ms while the server holds a lock. This
        // local handle is gone when the constructor ends, as removeDatabase() in the destructor
        // needs.
        QSqlDatabase book = QSqlDatabase::addDatabase("QSQLITE", "book");
        book.setConnectOptions("QSQLITE_OPEN_READONLY;QSQLITE_BUSY_TIMEOUT=5000");
        book.setDatabaseName(file);
        EXPECT_TRUE(book.open()) << book.lastError().text().toStdString();
    }
    ~ServersBook() { QSqlDatabase::removeDatabase("book"); }

    Outcome Of(int fixture) const
    {
        QSqlQuery query(QSqlDatabase::database("book"));
        query.prepare("SELECT course FROM league_matches WHERE fixture = ? AND lastReply IS NOT NULL");
        query.addBindValue(fixture);
        EXPECT_TRUE(query.exec() && query.next()) << "the server has not ended match " << fixture;
        // Without a row there is no course to parse. The failure is already noted above, and the
        // empty outcome lets the caller go on.
        if (!query.isValid())
            return {};
        const Json course = ParseJson(query.value(0).toByteArray());
        const auto number = [&course](const char* member) { return course.at(member).get<int>(); };
        Outcome outcome{number("goals"), number("otherGoals"), number("substitutions"), {}};
        constexpr int onPitch = 1;
        constexpr int hurt = 2;
        // A man who was sent off counts through his red card, wherever the book says he is now.
        // Substitutes who never came on and men who were replaced are left out.
        for (const Json& man : course.at("men"))
            if (man.at("where") == onPitch || man.at("where") == hurt || man.at("red") == 1)
                outcome.eleven.insert(man.at("card").get<int>());
        return outcome;
    }
};

/// What has happened in all matches.
struct Tally
{
    int played = 0;
    int left = 0; // before their end
    // Counts men, not confirmations: two exchanged at once add 2.
    int changed = 0;
    int decided = 0;
    int unanswered = 0;
};

// Adds the bindings of four installers to the container of RealRoad, before HastyPlayer fetches
// MatchService and AutoSubstitutionPlanner from it.
struct MatchRoad : RealRoad
{
    explicit MatchRoad(const QString& server) : RealRoad(server)
    {
        for (const auto install : {ExperimentsInstaller::InstallBindings, FormationInstaller::InstallBindings,
                                   LuckyBoxInstaller::InstallBindings, MatchInstaller::InstallBindings})
            install(container);
    }
};

/// A player without a screen and a pitch. He taps whatever the pages of a match would let him tap, at any moment.
class HastyPlayer
{
public:
    HastyPlayer(const QString& server, quint64 seed, Tally& tally) : road(server), tally(tally), chance(seed)
    {
        EXPECT_TRUE(road.Wait(road.Get<RegistrationService>().GuestLoginAsync()).IsSuccess());
        const auto offers = road.Wait(road.Get<ILeagueApi>().ListEligibleLeagues({})).Value();
        EXPECT_TRUE(road.Wait(road.Get<ILeagueApi>().JoinLeague(offers.front().Code, {})).IsSuccess());
        // Forget() starts the answer without waiting for it, so it runs beside the task that
        // watches the match. What the two share goes through fields such as isSquadOpen.
        heard += match.DecisionRequired.Subscribe([this](int) { Forget(DecideAsync()); });
        // A lost connection belongs to the test and is answered as a player would. Any other error
        // fails it.
        heard += match.ResumeFailed.Subscribe([this](const GameServerError& error) {
            if (error.IsNetwork())
                Forget(AnswerNoConnectionAsync(page->Token()));
            else
                ADD_FAILURE() << "thrown out of his match: " << error.Key.toStdString();
        });
    }
    // Runs before the members are destroyed, so whoever holds the token from Life() hears of the
    // end while they still exist.
    ~HastyPlayer() { life.Cancel(); }
    /// Its tasks end with it.
    CancellationToken Life() const { return life.Token(); }

    /// Plays a match to its end, however often he leaves it before.
    Task<> PlayAsync()
    {
        // The log then holds this week's match only, which is what PlayLeagues prints after a
        // failure.
        road.logger.lines.clear();
        // PlayLeagues takes a player whose isPlaying is false for finished, so this is raised
        // before the first wait.
        isPlaying = true;
        hasPlayed = false;
        co_await ChooseElevenAsync();
        // Leaving throws Cancelled out of the watching, hasPlayed stays false, and the next turn
        // enters again through StartNextMatchAsync(). Only a match watched to its end stops the
        // loop; nothing here limits the number of turns, that is left to RunUntil() in
        // PlayLeagues.
        while (!hasPlayed)
        {
            co_await Pause(2, 5); // The way through the menu.
            const Result<> started = co_await match.StartNextMatchAsync({});
            if (started.Error().Key.startsWith("leagues."))
                co_await ChooseElevenAsync(); // That one has cost him a man.
            if (!started.IsSuccess())
                continue;
            // Each entry counts from nothing. The score that Seen() reports does not depend on
            // this count, since WatchHalfAsync overwrites it with the final score of the last
            // segment.
            home = away = 0;
            afterwards.clear();
            late.clear();
            isAskedAhead = false;
            isSkipping = chance.Chance(0.2);
            isSquadOpen = false;
            lane.emplace();
            // A new source for each entry: the old one has been cancelled, and its token would end
            // the new watching at the first check.
            page.emplace();
            try
            {
                co_await WatchMatchAsync(page->Token());
                hasPlayed = true;
            }
            catch (const Cancelled&)
            {
                ++tally.left;
            }
            // Cancelled after a full match too, so that forgotten tasks which still hold this
            // page's token stop at their next check.
            page->Cancel();
            if (!hasPlayed)
                match.Leave();
        }
        // Waited for before isPlaying falls, so the player's week is not over while the refresh
        // still runs.
        co_await match.WaitForPostMatchRefreshAsync({});
        isPlaying = false;
    }
    /// As the game has it, without the changes that nobody told the server: it had ended the match by then.
    Outcome Seen() const
    {
        // home and away are counted by side of the pitch, while the server's book has own and
        // other goals, so they are turned round for a guest.
        const bool isHome = match.CurrentSetup()->UserIsHome;
        Outcome outcome{isHome ? home : away, isHome ? away : home, match.UsedSubstitutions() - int(afterwards.size()),
                        Eleven(match.CurrentXi().begin(), match.CurrentXi().end())};
        // Undone from the last to the first. If 15 came for 7 and then 18 for 15, going back takes
        // out 18, puts in 15, takes out 15 and puts in 7. In the order they were made, 15 would
        // wrongly stay in the eleven.
        for (auto change = afterwards.rbegin(); change != afterwards.rend(); ++change)
        {
            outcome.eleven.erase(change->InCardId);
            outcome.eleven.insert(change->OutCardId);
        }
        return outcome;
    }

    // Must stand before match and planner, which are fetched from it while the members are being
    // initialised.
    MatchRoad road;
    MatchService& match = road.Get<MatchService>();
    bool isPlaying = false;
    bool hasPlayed = false;

private:
    using Changes = std::vector<SubstitutionRequest>;

    // Takes no token, so a caller that may have been left meanwhile has to check its own token
    // afterwards, as TapAsync does.
    Task<> Pause(double least, double most) { return FrameLoop::Current().Delay(chance.Range(least, most)); }

    Task<> ChooseElevenAsync()
    {
        // Three requests in a row, and any of them may be spoiled. After a failure it begins again
        // with fresh advice, and it returns only when the server has confirmed the squad.
        for (bool isSaved = false; !isSaved;)
        {
            const auto advice = co_await road.Get<ClubService>().GetLineupRecommendationAsync({});
            const Result<UserClubResponse> club = co_await road.Get<IClubApi>().GetClub({});
            if (!advice.IsSuccess() || !club.IsSuccess())
                continue;
            std::map<int, int> slots;
            // From card to slot, so that each man of the squad is sent either with his slot in the
            // eleven or as a substitute. The whole squad goes out, not just the eleven.
            for (const SuggestedSlot& place : advice.Value().SuggestedLineup)
                slots[place.CardId] = place.SlotIndex;
            std::vector<SetSquadMemberRequest> members;
            for (const SquadMember& member : club.Value().Squad)
                if (const auto slot = slots.find(member.CardId); slot != slots.end())
                    members.push_back({member.CardId, SquadStatus::Xi, slot->second});
                else
                    members.push_back({member.CardId, SquadStatus::Bench});
            const Result<UserClubResponse> saved = co_await road.Get<IClubApi>().SetSquad(members, {});
            isSaved = saved.IsSuccess();
        }
    }

    // Watching.

    Task<> WatchMatchAsync(CancellationToken open)
    {
        if (co_await WatchHalfAsync(match.CurrentSetup()->FirstHalf->FirstSegment, open))
            co_return; // lost by forfeit
        match.MarkHalfTimeSeen();
        co_await PassHalfTimeAsync(open);
        // Read only now: PassHalfTimeAsync returns normally only once IsSecondHalfReady() holds.
        co_await WatchHalfAsync(match.CurrentSecondHalf()->FirstSegment, open);
    }
    /// Whether that was the end of the match.
    Task<bool> WatchHalfAsync(HalfSegmentPointer segment, CancellationToken open)
    {
        // Each turn shows the moments of one segment, then ends the half or fetches the next
        // segment.
        while (true)
        {
            for (const MatchMoment& moment : segment->Moments)
            {
                co_await TapAsync(open);
                if (moment.Highlight.Type == MatchHighlight::HighlightType::Goal)
                    ++(moment.Highlight.Team == Possession::Home ? home : away);
                if (!moment.Incident)
                    continue;
                // Applied only when its moment is shown, so the eleven on the pitch follows what
                // he has watched and not what the segment already knows.
                match.ApplyPlayedIncident(*moment.Incident);
                // While skipping, a minor injury is dealt with in the background and the moments
                // run on.
                if (isSkipping && moment.Incident->Kind == MatchIncidentKind::MinorInjury)
                    Forget(TakeOffMinorInjuredAsync(open));
                // The question for a quick simulation may stand over it, and he answers at the stop.
                else if (match.IsDecisionFor(moment.Incident->CardId.value_or(0)) && chance.Chance(0.7))
                    co_await DecideAsync();
            }
            // The score the segment brings replaces the counted goals, which may lack those from
            // before he came back.
            if (segment->EndsMatch)
            {
                home = segment->FinalHomeScore;
                away = segment->FinalAwayScore;
            }
            if (segment->EndsMatch || segment->EndsHalf)
                co_return segment->EndsMatch;
            // Seven times of ten the next segment is asked for early. If he changes the line-up
            // during the tap that follows, the request is already out, and ConfirmAsync files the
            // change under late.
            if (chance.Chance(0.7))
            {
                match.Prefetch();
                isAskedAhead = true;
                co_await TapAsync(open);
            }
            segment = co_await match.NextAsync(open);
            // Waits frame by frame until VisitSquadAsync has closed the page; otherwise the next
            // moments would play while he is still choosing.
            while (isSquadOpen) // The match stands still.
                co_await FrameLoop::Current().NextFrame(open);
            // Those that were made while the last answer was on its way.
            if (match.IsLocked())
                afterwards.insert(afterwards.end(), late.begin(), late.end());
            // If the answer had locked the match, these changes now stand in afterwards for Seen()
            // to undo. If not, they count like any other and need no list.
            late.clear();
            isAskedAhead = false;
        }
    }
    Task<> TapAsync(CancellationToken open)
    {
        co_await Pause(0, 1.5);
        open.ThrowIfCancelled();
        // One draw decides among all taps: below 0.01 he leaves, up to 0.05 he begins to skip, up
        // to 0.3 he opens the squad page, and above that he does nothing. So 0.03 starts skipping
        // and 0.2 opens the page. Once skipping, only leaving is still possible.
        const double tap = chance.Value();
        if (tap < 0.01)
            throw Cancelled{}; // He closes the game, or a call comes.
        if (isSkipping)
            co_return;
        if (tap < 0.05)
            isSkipping = true;
        else if (tap < 0.3)
            co_await VisitSquadAsync();
    }

    // The page with the line-up.

    std::pair<std::vector<int>, std::vector<int>> ThinkOfLineup()
    {
        std::vector<int> xi = match.CurrentXi();
        std::vector<int> bench = match.CurrentBench();
        // Range() leaves out its upper bound for whole numbers, as the indexing below needs, so he
        // tries two changes at most and never more than remain.
        int changes = std::min(chance.Range(0, 3), match.RemainingSubstitutions());
        // With a decision open he usually wants at least one change, or the question would seldom
        // be answered with a substitute.
        if (match.IsAwaitingDecision() && match.RemainingSubstitutions() > 0 && chance.Chance(0.8))
            changes = std::max(changes, 1);
        for (int i = 0; i < changes; ++i)
        {
            int& out = xi[std::size_t(chance.Range(0, int(xi.size())))];
            int& in = bench[std::size_t(chance.Range(0, int(bench.size())))];
            const auto isNew = [](int card, const std::vector<int>& before) {
                return std::ranges::find(before, card) == before.end();
            };
            // A 0 is an empty place. Both men must stand where they stood before this visit: if 15
            // has just come for 7, a second round that draws 15 finds him new in the eleven and
            // leaves him there. A pair that does not fit is skipped, so fewer changes than planned
            // may come out.
            if (in && out && match.CanSubstituteOn(in) && !match.HasLeftPitch(in) && !match.IsSentOff(out) &&
                !isNew(out, match.CurrentXi()) && !isNew(in, match.CurrentBench()))
                std::swap(in, out);
        }
        if (chance.Chance(0.2))
            std::swap(xi[1], xi[2]); // Within the eleven that is no change.
        return {xi, bench};
    }
    Task<Result<>> ConfirmAsync(std::vector<int> xi, std::vector<int> bench, bool automatic)
    {
        // The eleven and both flags are taken before the wait, because the request changes the
        // line-up and the match may move on meanwhile.
        const std::vector<int> before = match.CurrentXi();
        const bool wasLocked = match.IsLocked();
        const bool wasOnItsWay = isAskedAhead && !match.IsAwaitingDecision();
        const Result<> done = co_await match.ApplyInMatchLineupChangeAsync(
            xi, bench, match.CurrentCaptainId(), match.CurrentFormationId(), page->Token(), automatic);
        if (!done.IsSuccess())
            co_return done;
        std::vector<int> gone;
        std::vector<int> come;
        // Collects the cards of one list that the other lacks. Called both ways, {1, 7, 9} turned
        // into {1, 15, 9} gives 7 as gone and 15 as come. A mere exchange of places gives neither.
        const auto tell = [](const std::vector<int>& from, const std::vector<int>& in, std::vector<int>& missing) {
            for (const int card : from)
                if (std::ranges::find(in, card) == in.end())
                    missing.push_back(card);
        };
        tell(before, xi, gone);
        tell(xi, before, come);
        // The pairs go by position. Who is paired with whom does not matter, since Seen() only
        // puts the gone back and takes the come out.
        for (std::size_t i = 0; i < gone.size(); ++i)
        {
            ++tally.changed;
            // In a locked match the change is surely one the server does not count. With a request
            // on its way that is open until the answer is there, so it waits in late.
            if (wasLocked || wasOnItsWay)
                (wasLocked ? afterwards : late).push_back({gone[i], come[i]});
        }
        co_return done;
    }
    Task<> VisitSquadAsync()
    {
        // Taps and decisions can both lead here. The second visitor returns at once, so only one
        // line-up is being worked on.
        if (std::exchange(isSquadOpen, true))
            co_return;
        // Kept as a copy, so the check after the waits asks about the page this visit began on,
        // even if he has opened another one since.
        const CancellationToken open = page->Token();
        auto [xi, bench] = ThinkOfLineup();
        for (int tries = 0; tries < 3; ++tries)
        {
            co_await Pause(0, 1);
            const Result<> done = co_await ConfirmAsync(xi, bench, false);
            // Leaving from here keeps isSquadOpen set; PlayAsync clears it at the next entry.
            open.ThrowIfCancelled();
            if (done.IsSuccess() || chance.Chance(0.3))
                break;
            // When the match has moved on the page begins afresh; else his wish still stands there.
            if (!done.Error().IsNetwork() || chance.Chance(0.5))
                std::tie(xi, bench) = ThinkOfLineup();
        }
        isSquadOpen = false;
        // Closing the page settles an open question without a change, so the match does not go on
        // waiting for it.
        if (match.IsAwaitingDecision())
            match.ResolveDecisionWithoutSubstitution();
    }

    // What he is asked.

    Task<> DecideAsync()
    {
        ++tally.decided;
        // On the way to skipping the planner answers in his place. The three kinds of automatic
        // change all run through the same lane.
        if (!isSkipping)
            return VisitSquadAsync();
        return lane->RunAsync<void>([this] { return ReplaceInjuredAsync(page->Token()); });
    }
    // He thinks for up to three seconds, then mostly tries again and one time in twenty gives up.
    // If the page was left meanwhile, the check ends this before it touches the match.
    Task<> AnswerNoConnectionAsync(CancellationToken open)
    {
        ++tally.unanswered;
        co_await Pause(0, 3);
        open.ThrowIfCancelled();
        if (chance.Chance(0.95))
            match.RetryResume();
        else
            match.Leave();
    }
    Task<> PassHalfTimeAsync(CancellationToken open)
    {
        co_await Pause(0, 2);
        open.ThrowIfCancelled();
        if (isSkipping)
            co_await lane->RunAsync<void>([this, open] { return CoachHalfTimeAsync(open); });
        else if (chance.Chance(0.7))
            co_await VisitSquadAsync();
        // Asks until the second half is there. Only network errors are allowed on the way, and
        // after each one there is a small chance that he leaves.
        while (!match.IsSecondHalfReady())
        {
            const Result<> started = co_await match.StartSecondHalfAsync({}, open);
            open.ThrowIfCancelled();
            EXPECT_TRUE(started.IsSuccess() || started.Error().IsNetwork()) << started.Error().Key.toStdString();
            if (!started.IsSuccess() && chance.Chance(0.05))
                throw Cancelled{};
        }
    }

    // A skipped match decides by itself, as its page does.

    Task<> ApplyAsync(AutoSubstitutionPlanner::Plan plan)
    {
        // An empty plan means that nothing is to be changed.
        if (plan)
            co_await ConfirmAsync(plan->FinalXi, plan->FinalBench, true);
    }
    Task<> CoachHalfTimeAsync(CancellationToken open) { co_await ApplyAsync(co_await planner.PlanAsync(open)); }
    Task<> TakeOffMinorInjuredAsync(CancellationToken open)
    {
        co_await lane->RunAsync<void>([this, open] { return RemoveMinorInjuredAsync(open); });
    }
    Task<> RemoveMinorInjuredAsync(CancellationToken open)
    {
        // Checked when the lane gets to it, not when the injury was shown. An open decision and
        // half-time have their own automatic answers, and a locked match needs none.
        if (match.IsAwaitingDecision() || match.IsLocked() || match.IsAtHalfTime())
            co_return;
        const AutoSubstitutionPlanner::Plan plan = co_await planner.PlanMinorInjuryRemovalsAsync(open);
        // Asked again, since a decision may have come up while the plan was being made.
        if (!match.IsAwaitingDecision())
            co_await ApplyAsync(plan);
    }
    Task<> ReplaceInjuredAsync(CancellationToken open)
    {
        const int card = match.DecisionCardId();
        // The card is noted before planning and asked about again afterwards. If the same question
        // is still open, because there was no plan or the change failed, it is settled without a
        // substitute and the match can go on.
        if (match.IsDecisionFor(card))
            co_await ApplyAsync(co_await planner.PlanInjuryReplacementAsync(card, open));
        if (match.IsDecisionFor(card))
            match.ResolveDecisionWithoutSubstitution();
    }

    Tally& tally;
    AutoSubstitutionPlanner& planner = road.Get<AutoSubstitutionPlanner>();
    SeededRandom chance;
    Subscriptions heard;
    std::optional<CancellationSource> page; // that shows the match
    std::optional<SubstitutionLane> lane;
    int home = 0;
    int away = 0;
    bool isSkipping = false;
    bool isSquadOpen = false;
    bool isAskedAhead = false;
    Changes late; // made while a request was on its way
    Changes afterwards;
    CancellationSource life;
};

/// The first weeks of many players at once, each in a league of his own, on a line that spoils three answers of ten.
void PlayLeagues(const ServerProcess& server, const ServersBook& book, int players, int wanted, quint64 seed,
                 Tally& tally)
{
    constexpr double speed = 10;
    constexpr int weeks = 3; // Later on too few of their men may be fit.
    FrameLoop frames;
    // A deque does not move its elements when it grows. The players need that, since their
    // handlers hold their address.
    std::deque<HastyPlayer> all;
    // Declared after the players, so it runs before they are destroyed, and the loop itself goes
    // last.
    const auto end = qScopeGuard([&frames] { frames.End(); }); // As in the game: nothing goes on while services go.
    // Seed 1 gives its players the seeds 1000, 1001 and so on, which stay apart from those of seed
    // 2 for up to 1000 players.
    for (int i = 0; i < players; ++i)
        all.emplace_back(server.Url(), seed * 1000 + quint64(i), tally);
    RealRoad& road = all.front().road;
    road.Switch("lifetimes", {{"energyIntervalMs", 1}});
    // Weeks 0, 1 and 2 switch injuries to 1, 0, 1 and strictness to 0, 0, 1, so each has its own
    // mixture.
    for (int week = 0; week < weeks && tally.played < wanted; ++week)
    {
        // Most that can go wrong follows from an injury or a red card.
        road.Switch("referee", {{"injuries", (week + 1) % 2}, {"strictness", week / 2}});
        // The line's seed differs for each week of each round: seed 1 gives 3, 4 and 5, seed 2
        // gives 6, 7 and 8.
        road.Switch(
            "line",
            {{"damaged", 10}, {"failed", 10}, {"late", 10}, {"delayMs", 1200}, {"seed", seed * weeks + quint64(week)}});
        for (HastyPlayer& player : all)
            Forget(player.PlayAsync());
        const auto areDone = [&all] {
            QThread::msleep(1); // Others want to work, too.
            return std::ranges::none_of(all, &HastyPlayer::isPlaying);
        };
        RunUntil(areDone, 120, speed);
        road.Switch("line", Json::object());
        for (const HastyPlayer& player : all)
        {
            EXPECT_FALSE(player.isPlaying) << "his match stands still";
            // Only a finished match can be compared; the book has no outcome for one that still
            // runs.
            if (player.hasPlayed && !player.isPlaying)
            {
                ++tally.played;
                EXPECT_EQ(player.Seen(), book.Of(player.match.FixtureId()));
            }
            // Ends PlayLeagues at the first failure, with the seed to repeat it and the end of
            // this player's log.
            ASSERT_FALSE(testing::Test::HasFailure())
                << "seed " << seed << ", week " << week << "\n"
                << player.road.logger.lines.filter(QRegularExpression("^(info|warn|error)"))
                       .join('\n')
                       .right(12000)
                       .toStdString();
        }
    }
}

void PlayMatches(int wanted, int players, quint64 seed)
{
    ServerProcess server{TOLVAR_SERVER};
    const ServersBook book(server.dataFile);
    Tally tally;
    // Each round brings new guests to the same server. With 25 players and three weeks a round
    // gives at most 75 matches, so 2000 take at least 27 rounds.
    while (tally.played < wanted && !testing::Test::HasFailure())
    {
        PlayLeagues(server, book, players, wanted, seed++, tally);
        std::printf("%d matches: %d changes, %d decisions, %d times without connection, %d left\n", tally.played,
                    tally.changed, tally.decided, tally.unanswered, tally.left);
        std::fflush(stdout);
    }
    // Keeps the test from passing on matches in which hardly anything was changed: 20 matches need
    // at least 11 changes.
    EXPECT_GT(tally.changed, tally.played / 2);
}
}

TEST(RandomMatchesTest, EndAsTheServerHasThemOnABadLine)
{
    PlayMatches(20, 20, 1);
}

// GoogleTest runs this only when disabled tests are asked for. The seed printed with a failure can
// be given in TOLVAR_SEED to begin with that round.
TEST(RandomMatchesTest, DISABLED_TwoThousandEndAsTheServerHasThem)
{
    PlayMatches(2000, 25, qEnvironmentVariable("TOLVAR_SEED", "24").toULongLong());
}
