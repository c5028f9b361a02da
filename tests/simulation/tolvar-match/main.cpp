/*
 * Plays one match without a window and prints it line by line. The highlights come either from the
 * command line or from ServersPlan, which lets the local server's RunningMatch decide both halves
 * beforehand. The orchestrator of the rig then plays them, while Reporter listens to its events
 * and turns them into lines and summaries. Nothing moves by itself: main drives the frames in a
 * loop, first to half-time and then to the end, and a failed half ends the loop as well.
 */
#include "engine/log/EngineLog.h"
#include "localserver/league/RunningMatch.h"
#include "simulation/chain/MatchSimulationEngine.h"
#include "tests/simulation/support/MatchRig.h"

#include <QCommandLineParser>
#include <QCoreApplication>
#include <QThread>

#include <cstdio>

// Tells a match in the terminal, with clock, score and statistics, as it would be shown on the pitch.

namespace {
void Print(const QString& line)
{
    std::printf("%s\n", qUtf8Printable(line));
    // Output into a pipe or a file is buffered in blocks, so without the flush the lines of a
    // slowly told match would arrive late and in lumps.
    std::fflush(stdout);
}

/// Shows what the engine says about its work, when asked to.
class ConsoleLogger : public IRestLogger
{
public:
    // Governs only plain messages up to warnings. Errors, and warnings that carry an exception,
    // are written regardless.
    bool isVerbose = false;
    void Debug(const QString& message) override { Write(isVerbose, message); }
    void Info(const QString& message) override { Write(isVerbose, message); }
    void Warn(const QString& message) override { Write(isVerbose, message); }
    void Warn(const std::exception_ptr& e, const QString& message) override
    {
        Write(true, message + ' ' + Describe(e));
    }
    void Error(const QString& message) override { Write(true, message); }
    void Error(const std::exception_ptr& e, const QString& message) override
    {
        Write(true, message + ' ' + Describe(e));
    }

private:
    // Goes to stderr, so that the story on stdout can be redirected without the engine's messages
    // in between.
    static void Write(bool isWanted, const QString& message)
    {
        if (isWanted)
            std::fprintf(stderr, "    %s\n", qUtf8Printable(message));
    }
};

/// "23:home:goal", "40:away:yellow", "50:home:red", "60:away:injury".
std::optional<MatchHighlight> ParseHighlight(const QString& text, int id)
{
    const QStringList parts = text.split(':');
    // The index in this list is cast to HighlightType below, so the order has to follow that enum.
    const QStringList types{"goal", "yellow", "red", "injury"};
    bool isNumber = false;
    const int minute = parts.front().toInt(&isNumber);
    // The size is tested first because parts[1] and parts[2] exist only when there are three
    // parts. The front can be read before that, as split returns at least one part even for an
    // empty text.
    if (parts.size() != 3 || !isNumber || !QStringList{"home", "away"}.contains(parts[1]) || !types.contains(parts[2]))
        return {};
    return MatchHighlight{MatchMinutes(minute), parts[1] == "home" ? Possession::Home : Possession::Away,
                          HighlightType(types.indexOf(parts[2])), id};
}

/// The sample match as the local server decides it, with nobody on the bench.
class ServersPlan
{
public:
    // Only the home men are entered one by one, since they are the server's own side; the
    // opponents count as their lines and one sum of strength. The data is kept by reference and
    // has to outlive the plan.
    ServersPlan(int seed, const MatchData& data) : data(data)
    {
        const std::vector<int> lines{0, 1, 1, 1, 1, 2, 2, 2, 2, 3, 3}; // of the 4-4-2 that both play
        match.luck = seed;
        match.lines = lines;
        match.otherLines = lines;
        for (std::size_t slot = 0; slot < lines.size(); ++slot)
        {
            const MatchPlayerData& player = data.Home.StartingXI[slot];
            // Each man is worth his overall in all eleven slots, so it makes no difference to the
            // server where he stands.
            match.men.push_back({.card = player.CardId,
                                 .where = RunningMatch::Where::Pitch,
                                 .slot = int(slot),
                                 .worth = std::vector<int>(lines.size(), player.Overall)});
            // Eleven men of 75 add up to 825.
            match.otherStrength += data.Away.StartingXI[slot].Overall;
        }
    }
    // Each call plays the same RunningMatch further, so the first call yields the first half and
    // the second call the second. The ids run on between calls, which keeps them unique within the
    // match.
    std::vector<MatchMoment> Next()
    {
        std::vector<MatchMoment> half;
        for (const Highlight& decided : match.PlayOn())
        {
            const int id = nextId++;
            const Possession side = decided.isOwn ? Possession::Home : Possession::Away;
            MatchMoment& moment = half.emplace_back();
            moment.Highlight = {MatchMinutes(decided.minute), side, TypeOf(decided.kind), id};
            // What decided.who means depends on the side: a card for the own team, a slot of the
            // starting eleven for the other. That is why an opponent's goal is told by looking up
            // a name.
            if (decided.kind == Happening::Goal && decided.isOwn)
                moment.ScorerCard = decided.who;
            else if (decided.kind == Happening::Goal)
                moment.AiScorer = {.Name = data.Away.StartingXI[std::size_t(decided.who)].Name};
            else
                moment.Incident = IncidentOf(decided, id, side);
        }
        return half;
    }

private:
    // Whatever is neither a goal nor a card counts as an injury, so different kinds of injury
    // share one highlight type. The incident keeps them apart by its Kind.
    static HighlightType TypeOf(Happening kind)
    {
        return kind == Happening::Goal         ? HighlightType::Goal
               : kind == Happening::YellowCard ? HighlightType::YellowCard
               : kind == Happening::RedCard    ? HighlightType::RedCard
                                               : HighlightType::Injury;
    }
    static MatchIncident IncidentOf(const Highlight& decided, int id, Possession side)
    {
        // Kind is found by distance: YellowCard gives 0, the happening after it 1, and so on. Both
        // enums must therefore list cards and injuries in the same order. Goals come with no
        // incident and must not get here.
        MatchIncident incident{.HighlightId = id,
                               .Type = TypeOf(decided.kind),
                               .Kind = MatchIncidentKind(int(decided.kind) - int(Happening::YellowCard)),
                               .Minute = decided.minute,
                               .Side = side,
                               .IsUserSide = decided.isOwn};
        (decided.isOwn ? incident.CardId : incident.SlotIndex) = decided.who;
        return incident;
    }

    const MatchData& data;
    RunningMatch match;
    int nextId = 0;
};

// Keeps the latest clock and statistics from the events and prints them when there is something to
// tell. The callbacks hold this, so a reporter must stay where it was built, and it must exist
// before the match starts or it misses the first events.
class Reporter
{
public:
    explicit Reporter(MatchRig& rig) : rig(rig)
    {
        MatchOrchestrator& match = rig.orchestrator;
        all += rig.simulation.NextStepReached.Subscribe(
            [this](const SimulationStep& step, const auto&) { clock = step.Time; });
        // Sets the clock to the beginning of the half, so that a line told before its first step
        // does not carry an old time.
        all += match.MatchStarted.Subscribe([this](const QString&, const QString&) {
            clock = MatchMinutes(this->rig.orchestrator.CurrentHalf() == 1 ? 0 : 45);
        });
        all += match.StatsChanged.Subscribe([this](const TeamStatistics& now) { statistics = now; });
        all +=
            match.Commentary.Subscribe([this](const QString& line, bool isGoal) { Tell(isGoal ? "⚽ " + line : line); });
        all += match.IncidentOccurred.Subscribe([this](const MatchIncident& incident) { Tell(Line(incident)); });
        all += match.HalfTimeReached.Subscribe([this] { Summarise("پایان نیمه اول"); });
        all += match.MatchFinished.Subscribe([this] { Summarise("پایان بازی"); });
    }

private:
    void Tell(const QString& line) const
    {
        // Minutes are not folded into hours: 4505 seconds are shown as 75:05.
        const int seconds = int(ToSeconds(clock));
        // The line is filled in last, so a percent sign with a digit inside it cannot be taken for
        // a place marker.
        Print(QStringLiteral("%1:%2  %3-%4  %5")
                  .arg(seconds / 60, 2, 10, QLatin1Char('0'))
                  .arg(seconds % 60, 2, 10, QLatin1Char('0'))
                  .arg(rig.orchestrator.HomeScore())
                  .arg(rig.orchestrator.AwayScore())
                  .arg(line));
    }
    QString Line(const MatchIncident& incident) const
    {
        // Indexed by the incident's kind, so the order has to follow MatchIncidentKind. The third
        // man leaves the pitch, the fourth plays on.
        const QStringList kinds{
            "🟨 کارت زرد برای %1", "🟥 کارت قرمز! %1 از زمین اخراج شد",
            "✚ %1 مصدوم شد و زمین را ترک کرد", "✚ %1 ضربه دید، اما ادامه می‌دهد"};
        QString name;
        const MatchPlayers& players =
            incident.Side == Possession::Home ? rig.orchestrator.HomePlayers() : rig.orchestrator.AwayPlayers();
        for (int slot = 0; slot < int(players.size()); ++slot)
            if (players[std::size_t(slot)]->CardId == incident.CardId || slot == incident.SlotIndex)
                name = players[std::size_t(slot)]->Name;
        return kinds[int(incident.Kind)].arg(name);
    }
    void Summarise(const QString& title) const
    {
        const MatchOrchestrator& match = rig.orchestrator;
        // Possession is an amount for each side, and its share comes from dividing by the sum: 27
        // and 18 are shown as 60% and 40%.
        const double minutes = statistics.Possession.HomeValue + statistics.Possession.AwayValue;
        // The unit may itself be a percent sign. The spaces behind its marker keep it from joining
        // a following digit and being read as another marker.
        const auto row = [](const QString& label, double home, double away, const char* unit = "") {
            Print(QStringLiteral("  %1%2  %3%4  %5")
                      .arg(home, 3, 'f', 0)
                      .arg(unit)
                      .arg(away, 3, 'f', 0)
                      .arg(unit, label));
        };
        Print(QStringLiteral("\n%1: %2 %3-%4 %5")
                  .arg(title, match.Home()->Name)
                  .arg(match.HomeScore())
                  .arg(match.AwayScore())
                  .arg(match.Away()->Name));
        row("مالکیت توپ", 100 * statistics.Possession.HomeValue / minutes,
            100 * statistics.Possession.AwayValue / minutes, "%");
        row("شوت", statistics.ShootsCount.HomeValue, statistics.ShootsCount.AwayValue);
        row("پاس", statistics.PassCount.HomeValue, statistics.PassCount.AwayValue);
        // The rate is a fraction, so 0.8 is printed as 80%.
        const StatisticProperty<float> passes = statistics.PassSuccessRate();
        row("دقت پاس", 100 * double(passes.HomeValue), 100 * double(passes.AwayValue), "%");
        row("تکل", statistics.Tackles.HomeValue, statistics.Tackles.AwayValue);
        row("مهار", statistics.Saves.HomeValue, statistics.Saves.AwayValue);
        Print("");
    }

    MatchRig& rig;
    Subscriptions all;
    MatchTime clock{};
    TeamStatistics statistics;
};
}

int main(int argc, char** argv)
{
    const QCoreApplication application(argc, argv);
    QCommandLineParser options;
    options.setApplicationDescription("Tells a match in words, as the local server decides it.");
    options.addHelpOption();
    options.addOptions({{"seed", "Fixes the match.", "number", "1"},
                        {"speed", "Match minutes for each second; 0 waits for nothing.", "minutes", "0"},
                        {"graph", "Prints every situation of a half and what may follow it."},
                        {"log", "Prints what the engine says about its work."}});
    options.addPositionalArgument("highlights",
                                  "Decided by you: 23:home:goal 40:away:yellow 50:home:red 60:away:injury.",
                                  "[minute:side:kind...]");
    options.process(application);

    ConsoleLogger logger;
    logger.isVerbose = options.isSet("log");
    const int seed = options.value("seed").toInt();
    MatchRig rig(logger, quint64(seed));
    // Prints the graph and leaves before any match is set up.
    if (options.isSet("graph"))
    {
        const MatchSimulationEngine engine(MatchState::HomeKickOff(FieldSide::Left), seed, rig.config, rig.random,
                                           nullptr);
        Print(engine.GetGraph().ToString());
        return 0;
    }

    std::vector<MatchMoment> first;
    std::vector<MatchMoment> second;
    int id = 0;
    // Ids follow the order of the arguments across both halves. Minute 45 still belongs to the
    // first half, 46 to the second. A text that cannot be read ends the program before anything is
    // played.
    for (const QString& text : options.positionalArguments())
    {
        const std::optional<MatchHighlight> highlight = ParseHighlight(text, id++);
        if (!highlight)
        {
            std::fprintf(stderr, "This is no highlight: %s\n", qUtf8Printable(text));
            return 1;
        }
        (highlight->Time > MatchMinutes(45) ? second : first).push_back({.Highlight = *highlight});
    }
    // One highlight given by hand is enough to switch the server's plan off for the whole match.
    const bool isPlanned = options.positionalArguments().isEmpty();
    if (isPlanned)
    {
        ServersPlan plan(seed, *rig.match);
        first = plan.Next();
        second = plan.Next();
    }
    // The rig builds its setup from bare highlights, which say nothing of scorers or incidents.
    // For a planned match the segment is therefore replaced by one with the full moments; with
    // highlights given by hand, the rig's own segment stays.
    const auto nameMen = [isPlanned](HalfSetup& setup, const std::vector<MatchMoment>& half) {
        if (isPlanned)
            setup.FirstSegment = WholeHalfOf(half);
    };

    const Reporter reporter(rig);
    const float minutesPerSecond = options.value("speed").toFloat();
    // Speed 0 still needs a multiplier above zero for the match to advance. It plays at 1, and
    // only the sleep between frames is left out.
    rig.orchestrator.SetSpeedMultiplier(minutesPerSecond > 0 ? minutesPerSecond : 1);
    // Each round moves the match on by a sixtieth of a second, whatever time has really passed.
    // The sleep is whole milliseconds, 16 of them.
    const auto playUntil = [&](auto condition) {
        while (!condition())
        {
            rig.frames.Update(1.0 / 60);
            if (minutesPerSecond > 0)
                QThread::msleep(1000 / 60);
        }
    };
    CancellationSource stop;
    bool isOver = false;
    const Subscription over = rig.orchestrator.MatchFinished.Subscribe([&isOver] { isOver = true; });
    // A half that fails does not finish the match, so without this the loops below would wait
    // forever.
    const Subscription failed = rig.orchestrator.HalfFailed.Subscribe([&isOver] { isOver = true; });
    const MatchSetupPointer setup = rig.FirstHalf(seed, WholeHalfOf(first)->PlayedHighlights());
    // Has to come before the start, which takes over the setup.
    nameMen(*setup->FirstHalf, first);
    Forget(rig.orchestrator.StartMatchAsync(rig.match, setup, stop.Token()));
    playUntil([&] { return isOver || rig.orchestrator.IsAwaitingSecondHalf(); });
    const HalfSetupPointer rest = rig.SecondHalf(seed, WholeHalfOf(second)->PlayedHighlights());
    nameMen(*rest, second);
    // After a failure in the first half there is nothing to continue, and the last loop returns at
    // once.
    if (!isOver)
        Forget(rig.orchestrator.ContinueSecondHalfAsync(rest, stop.Token()));
    playUntil([&] { return isOver; });
    return 0;
}
