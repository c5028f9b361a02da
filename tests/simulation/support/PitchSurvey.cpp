/*
 * Plays whole halves on a real pitch that nobody draws and counts what a viewer would notice as
 * wrong. For each half a Watch owns a complete rig, feeds it frames of fixed length and looks at
 * the pitch in two ways: OnStep judges events as the simulation moves on, and Look compares the
 * places of men and ball from one frame to the next. Both report through Note, which raises a
 * counter and files the cause. The counters gather in one PitchSurvey across the halves, from
 * which IsSound and ToString draw the verdict and the table.
 */
#include "tests/simulation/support/PitchSurvey.h"

#include "engine/log/EngineLog.h"
#include "simulation/events/FoulEvents.h"
#include "simulation/events/PlayEvents.h"
#include "simulation/events/ShotEvents.h"
#include "tests/simulation/support/MatchRig.h"
#include "tests/simulation/support/PitchLoader.h"

#include <QElapsedTimer>

namespace {
class QuietLogger : public IRestLogger
{
    void Debug(const QString&) override {}
    void Info(const QString&) override {}
    void Warn(const QString&) override {}
    void Warn(const std::exception_ptr&, const QString&) override {}
    // Only errors get through, so the survey's own output stays readable over many halves.
    void Error(const QString& message) override { std::fprintf(stderr, "%s\n", qUtf8Printable(message)); }
    void Error(const std::exception_ptr& e, const QString& message) override
    {
        std::fprintf(stderr, "%s %s\n", qUtf8Printable(message), qUtf8Printable(Describe(e)));
    }
};

/// One half, seen frame by frame.
class Watch
{
public:
    // Restless changes draw from moods, a generator apart from the rig's, so that choosing them
    // takes nothing from the match's own chance. The survey and options are kept as references and
    // must outlive the Watch.
    Watch(PitchSurvey& survey, const PitchSurvey::Options& options, int seed)
        : survey(survey), options(options), seed(seed), rig(logger, quint64(seed)), moods(quint64(seed) + 5000)
    {
        MatchOrchestrator& match = rig.orchestrator;
        all +=
            rig.simulation.NextStepReached.Subscribe([this](const SimulationStep& step, const auto&) { OnStep(step); });
        all += match.MatchStarted.Subscribe([this](const QString&, const QString&) { isPlaying = true; });
        all += match.HalfTimeReached.Subscribe([this] { isPlaying = false; });
        all += match.ResultReady.Subscribe([this](bool) { hasResult = true; });
        // The page sends a substitute for a hurt man at once, though he still lies there.
        all += match.IncidentOccurred.Subscribe([this](const MatchIncident& incident) {
            if (incident.Kind != MatchIncidentKind::SevereInjury || !incident.IsUserSide)
                return;
            // Read without a check below, so the resolver must know every severe injury on the
            // user's side. Play stores the resolver before the match starts.
            const std::optional<IncidentTarget> hurt = slotOf(incident.HighlightId);
            substitutes.insert(hurt->Slot);
            rig.orchestrator.SendOnUserSlots({hurt->Slot});
        });
        all += match.GoalScored.Subscribe([this](const MatchGoal&) {
            // Written with this-> because the bare name would mean the constructor's parameter,
            // which the lambda does not capture.
            ++this->survey.goals;
            isCounted = true;
            const auto pitch = rig.loader.last.lock();
            // A goal may be counted only while its own step is showing and the ball has reached
            // the goal line. Positions are measured from the middle of the pitch, so that line
            // lies at half the length on either side.
            if (!Is<GoalEvent>(event) || std::abs(pitch->Context().Ball.BallPosition().x()) < PitchMeasures::Length / 2)
                Note(this->survey.lateGoals, "goal without a net");
            rig.gate.NotifyShown();
            // Plays the part of the overlay: shown now, and dismissed by the loop in Play once 2.5
            // seconds of game time have passed.
            overlayEnds = rig.frames.GameTime() + 2.5;
        });
    }

    void Play()
    {
        const MatchSetupPointer setup = rig.FirstHalf(seed, SampleHighlights(quint64(seed)));
        setup->FirstHalf->VisualConfig.UserIsHome = true;
        slotOf = setup->FirstHalf->SlotResolver;
        rig.orchestrator.SetSpeedMultiplier(options.speed);
        // The task is held until Play returns, so it lives through the closing frames below.
        const Task<> playing = rig.orchestrator.StartMatchAsync(rig.match, setup, stop.Token());
        constexpr double patience = 400; // seconds, far more than any half takes
        QElapsedTimer timer;
        timer.start();
        while (!hasResult && rig.frames.GameTime() < patience)
        {
            // Zero means that no overlay is open.
            if (overlayEnds && rig.frames.GameTime() > overlayEnds)
            {
                rig.gate.NotifyDismissed();
                overlayEnds = 0;
            }
            if (options.isRestless && isPlaying)
                ChangeMind();
            // Each frame lasts the same game time however long the computer takes, so the wall
            // clock measured here has no influence on the match.
            rig.frames.Update(1.0 / options.framesPerSecond);
            ++survey.frames;
            Look();
        }
        survey.milliseconds += double(timer.nsecsElapsed()) / 1e6;
        survey.playedSeconds += rig.frames.GameTime();
        if (!hasResult)
            Note(survey.stuck, "stuck");
        // Gives animations that are about to end a moment to do so. The open ones are then counted
        // before stop is cancelled, as cancelling could end them and hide the finding.
        rig.frames.Advance(0.1);
        if (const auto pitch = rig.loader.last.lock())
        {
            if (*pitch->Context().OpenRuns != 0)
                Note(survey.openAnimations, "never ended");
            for (const int slot : substitutes)
                if (std::ranges::find(pitch->Context().Players(FieldSide::Left), slot,
                                      &PlayerAIController::SlotIndex) ==
                    pitch->Context().Players(FieldSide::Left).end())
                    Note(survey.missing, "substitute missing");
            survey.substitutes += int(substitutes.size());
            if (pitch->HeldBy() != 0)
                Note(survey.wrongPauses, "still held");
        }
        // Lets the coroutines woken by the cancellation run out while the rig still exists.
        stop.Cancel();
        rig.frames.Advance(0.1);
    }

private:
    void OnStep(const SimulationStep& step)
    {
        // Until the exchange further down, event is still that of the step before. A save is thus
        // judged at the moment the next step arrives, when the ball should have been in the
        // holder's hands.
        if (Is<SaveEvent>(event))
        {
            ++survey.saves;
            const auto pitch = rig.loader.last.lock();
            const PlayerPointer& holder = pitch->Context().Carrier;
            // The ball may be up to 4 m away from the holder before the save counts as fumbled.
            if (!holder || Distance(holder->Position(), pitch->Context().Ball.BallPosition()) > 4)
                Note(survey.fumbled, "save");
        }
        if (Is<InjuryEvent>(step.LastEvent()))
        {
            // He may also have hurt himself with his own foul.
            const MatchVisualContext& context = rig.loader.last.lock()->Context();
            // The injury is judged on the new step, while the carrier is still the man who had the
            // ball. It counts only if the hurt man's side had the ball, and it is unfouled if he
            // was not the carrier himself.
            const PlayerPointer hurt = context.TryResolveIncident(step);
            const bool hadBall = hurt && context.Carrier && hurt->Side() == context.Carrier->Side();
            survey.injuries += hadBall;
            survey.unfouled += hadBall && hurt != context.Carrier;
        }
        // The next step has come and nobody has counted the goal of the last one. The flag is
        // cleared afterwards for the step that begins now.
        if (Is<GoalEvent>(event) && !isCounted)
            Note(survey.lateGoals, "late goal");
        isCounted = false;
        // Must come after the checks above, which need the old event. The one before it is kept
        // for the description in Note.
        former = std::exchange(event, step.LastEvent());
        ++survey.steps;
    }

    void ChangeMind()
    {
        // Scales the draw so that the limits below are rates per second at speed 1, whatever the
        // frame rate. With an even draw from 0 to 1, 50 frames a second and speed 2, the value
        // runs up to 25; a limit of 0.15 is then met in 0.6 percent of frames, or 0.3 times a
        // second.
        const double what = moods.Value() * options.framesPerSecond / options.speed;
        MatchOrchestrator& match = rig.orchestrator;
        if (what < 0.15)
            Forget(match.RepositionFormationAsync(moods.Pick(rig.loader.formations.all), stop.Token()));
        else if (what < 0.3 && !isPaused)
            match.Pause(), isPaused = true;
        else if (what < 0.4)
            match.SetSpeedMultiplier(options.speed * (moods.Chance(0.5) ? 1.0f : 2.0f));
        else if (what < 1.5 && isPaused)
            match.Resume(), isPaused = false;
    }

    void Look()
    {
        const auto pitch = rig.loader.last.lock();
        // Entrance and break are left out, so men are followed only while play is on.
        if (!pitch || !isPlaying)
            return;
        const MatchVisualContext& context = pitch->Context();
        const double seconds = 1.0 / options.framesPerSecond;
        for (const FieldSide side : {FieldSide::Left, FieldSide::Right})
            for (const PlayerPointer& player : context.Players(side))
            {
                const auto before = places.find(player->Id());
                // The man's place is stored before this is asked. Inserting into a std::map leaves
                // its iterators valid, so before still equals end() for somebody seen for the
                // first time.
                const auto isNew = [&](const PlayerPointer&) { return before == places.end(); };
                const double way = before == places.end() ? 0 : Distance(before->second, player->Position());
                // Speed as a multiple of the run speed. At 50 frames a second, 2 m in one frame
                // are 100 m a second; with a run speed of 20 that is 5 times, and is noted.
                const double speed = way / seconds / context.RunSpeed();
                // Ways of up to 1 m are let pass, whatever speed they amount to.
                if (speed > mostRunSpeeds && way > 1)
                    Note(survey.discJumps, QStringLiteral("%1 m, %2 times the run speed").arg(way).arg(speed));
                places[player->Id()] = player->Position();
                // A margin of 0.1 on each side keeps men on the very line from counting as
                // strayed.
                const QRectF near = PitchGeometry::Field().adjusted(-0.1, -0.1, 0.1, 0.1);
                // Whoever sets foot on the field loses his leave to be outside, so the next time
                // he needs a new reason.
                if (near.contains(player->Position()))
                    guests.erase(player->Id());
                else if ((Is<OutEvent>(event) && player == context.Carrier) || isNew(player))
                    guests.insert(player->Id()); // He throws the ball in, or comes on.
                else if (!guests.contains(player->Id()))
                    Note(survey.strayed,
                         QStringLiteral("at %1, %2").arg(player->Position().x()).arg(player->Position().y()));
            }
        const QPointF ball = context.Ball.BallPosition();
        // The farthest the ball may go in one frame: at match speed 1 and 50 frames a second 46 /
        // 50 = 0.92 m.
        const double mostBallWay = 46 * context.MatchSpeed * seconds;
        // A ball that was set down anew may jump, which shows in the changed count of placements.
        // Only frames with the same count are compared.
        if (placements == context.Ball.Placements() && Distance(ball, lastBall) > mostBallWay)
            Note(survey.ballJumps, QStringLiteral("ball %1 m").arg(Distance(ball, lastBall)));
        placements = context.Ball.Placements();
        lastBall = ball;
    }

    void Note(int& count, const QString& what)
    {
        ++count;
        const auto name = [](const MatchEventPointer& one) {
            return one ? one->ToString().remove("Event") : QStringLiteral("kick-off");
        };
        const QString kind = name(former) + " > " + name(event);
        // Files the note under the two events and the last two words of its text. "2 m, 5 times
        // the run speed" goes under "run speed", so jumps of different size share one line.
        ++survey.causes[kind + ": " + what.section(' ', -2)];
        // Only the first 20 notes of the whole survey are kept word for word; the counters go on.
        if (survey.examples.size() < 20)
            survey.examples << QStringLiteral("half %1 at %2 s, %3: %4")
                                   .arg(seed)
                                   .arg(rig.frames.GameTime(), 0, 'f', 2)
                                   .arg(kind, what);
    }

    /// Twice is a sprint, and one that began before the match was slowed down to half looks like four.
    static constexpr double mostRunSpeeds = 4.01;

    PitchSurvey& survey;
    const PitchSurvey::Options& options;
    const int seed;
    // Declared above rig, whose constructor receives it.
    QuietLogger logger;
    MatchRigWith<PitchLoader> rig;
    SeededRandom moods;
    CancellationSource stop;
    // Declared after rig, so the subscriptions go before the services they listen to.
    Subscriptions all;
    bool isPlaying = false;
    bool hasResult = false;
    bool isPaused = false;
    bool isCounted = false; // the goal of this step
    double overlayEnds = 0;
    MatchEventPointer event;
    MatchEventPointer former;
    std::map<int, QPointF> places;
    // Ids of men who may be off the field for now, because they throw the ball in or are just
    // coming on.
    std::set<int> guests;
    std::set<int> substitutes; // their slots
    IncidentSlotResolver slotOf;
    QPointF lastBall;
    // No count equals -1 at the start, so the first frame has no earlier ball to be compared with.
    int placements = -1;
};
}

PitchSurvey PitchSurvey::Of(const Options& options)
{
    PitchSurvey survey;
    // The counter of halves doubles as the offset of the seed. Each Watch is a temporary and is
    // gone, with its frame loop, before the next half begins.
    for (; survey.halves < options.halves; ++survey.halves)
        Watch(survey, options, options.firstSeed + survey.halves).Play();
    return survey;
}

bool PitchSurvey::IsSound() const
{
    // Sums the findings only. Goals, saves, injuries and substitutes are totals to compare them
    // with and do not count against the result.
    return !(stuck + lateGoals + fumbled + unfouled + missing + discJumps + ballJumps + strayed + openAnimations +
             wrongPauses);
}

QString PitchSurvey::ToString() const
{
    const auto line = [](const QString& name, const QString& value) { return name.leftJustified(44) + value + '\n'; };
    const auto number = [](double value, int digits = 0) { return QString::number(value, 'f', digits); };
    // The averages need at least one half played.
    QString text =
        line("halves on the pitch", number(halves) + ", " + number(playedSeconds / halves, 1) + " s each") +
        line("halves that stood still for good", number(stuck)) +
        line("goals counted without the ball in the net", number(lateGoals) + " of " + number(goals)) +
        line("saves without the ball in a man's hands", number(fumbled) + " of " + number(saves)) +
        line("injured men whom nobody had fouled", number(unfouled) + " of " + number(injuries)) +
        line("substitutes who never came", number(missing) + " of " + number(substitutes)) +
        line("jumps of men and of the ball", number(discJumps) + " and " + number(ballJumps)) +
        line("men off the pitch without a reason", number(strayed)) +
        line("halves with an animation that never ended", number(openAnimations) + ", of " + number(steps) + " steps") +
        line("halves that ended with a pause or hold", number(wrongPauses)) +
        line("a frame with match and pitch", number(milliseconds / frames, 3) + " ms");
    for (const auto& [cause, count] : causes)
        text += line("  " + cause, number(count));
    return text + (examples.isEmpty() ? QString() : examples.join('\n') + '\n');
}
