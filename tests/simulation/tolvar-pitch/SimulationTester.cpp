/*
 * Plays one scripted half from start to end and logs what happens on the way. PlayAsync fixes the
 * seed and the highlights, subscribes its logging, has the pitch loaded, lets the teams walk on,
 * runs the simulation and then walks everybody off; each stage is awaited before the next begins.
 * The key handlers act on the same pitch and simulation while that coroutine is suspended, so they
 * first check whether there is a pitch where they need one. After each await the token is checked
 * before anything of the tester is touched.
 */
#include "tests/simulation/tolvar-pitch/SimulationTester.h"

#include "engine/frames/FrameLoop.h"
#include "engine/log/EnumName.h"
#include "simulation/SimulationInstaller.h"
#include "simulation/visuals/show/MatchField.h"
#include "tests/simulation/support/PitchLoader.h"

#include <algorithm>

namespace {
/// The compiler writes "8GoalInfo".
QString ClassName(const MatchEventInfo& info)
{
    // The leading digits are the length of the name, so "8GoalInfo" becomes "GoalInfo". A class
    // name cannot begin with a digit, so the loop stops before the string is empty.
    QString name = QString::fromLatin1(typeid(info).name());
    while (name.front().isDigit())
        name.remove(0, 1);
    return name;
}
}

void SimulationSceneInstaller::InstallBindings(Container& container)
{
    container.Single<BuiltInFormations>().As<IFormationSource>();
    container.Single<UnseededRandom>().As<IRandom>();
    SimulationInstaller::InstallBindings(container);
}

SimulationTester::SimulationTester(MatchSimulationService& simulationService, MatchFieldViewerLoader& matchFieldLoader,
                                   IRandom& random, IRestLogger& logger)
    : simulationService(simulationService), matchFieldLoader(matchFieldLoader), random(random), logger(logger)
{
}

Task<> SimulationTester::PlayAsync(std::optional<int> wantedSeed)
{
    const CancellationToken destroyToken = destroy.Token();
    // The argument of value_or is worked out in either case, so a number is drawn from random even
    // when a seed was given. The seed is logged so that the same half can be asked for again.
    const int seed = wantedSeed.value_or(random.Range(0, 999999999));
    logger.Debug(QStringLiteral("[SimulationTester] seed: %1").arg(seed));
    const MatchState initialState = MatchState::HomeKickOff(FieldSide::Left);
    using Type = MatchHighlight::HighlightType;
    // Minute, side, kind and id. The ids are what the slot resolver below is asked for, and the
    // last minute, 41, lies within the 45 that are played.
    const std::vector<MatchHighlight> highlights{{MatchMinutes(5), Possession::Away, Type::Injury, 0},
                                                 {MatchMinutes(12), Possession::Home, Type::YellowCard, 1},
                                                 {MatchMinutes(20), Possession::Away, Type::RedCard, 2},
                                                 {MatchMinutes(25), Possession::Home, Type::Goal, 3},
                                                 {MatchMinutes(33), Possession::Home, Type::RedCard, 4},
                                                 {MatchMinutes(41), Possession::Away, Type::Injury, 5}};
    // Highlight id to the side and slot of the man concerned; the side has to agree with the
    // highlight. Id 4, a red card for Home, hits slot 0 of Home. Ids 0 and 3 have no entry, so for
    // them the resolver answers with nothing.
    incidentTargets = {
        {1, {Possession::Home, 5}}, {2, {Possession::Away, 3}}, {4, {Possession::Home, 0}}, {5, {Possession::Away, 8}}};

    // Subscribed before the half starts, so that its first steps are logged as well.
    links += simulationService.NextStepReached.Subscribe([this](const SimulationStep& step, const auto&) {
        logger.Debug(QStringLiteral("[SimulationTester] Time: %1 - state: %2 - statistics: %3")
                         .arg(ToText(step.Time), step.matchState.ToString(), step.Statistics.ToString()));
    });
    links += simulationService.SimulationFinished.Subscribe([this](const SimulationOutput&) {
        logger.Debug(QStringLiteral("[SimulationTester] Simulation finished"));
        LogSpeeds();
    });
    links += simulationService.MatchEventOccurred.Subscribe([this](const MatchEventInfo& info) {
        logger.Debug(QStringLiteral("[SimulationTester] MatchEvent: %1 - team: %2 - zone: %3 - time: %4")
                         .arg(ClassName(info), EnumName(info.Team), EnumName(info.Zone), ToText(info.Time)));
    });

    const MatchFieldViewerPointer pitch = co_await matchFieldLoader.CreateAsync(nullptr, destroyToken);
    // The tester may have been destroyed during the wait. This throws before the next line writes
    // to a member.
    destroyToken.ThrowIfCancelled();
    if (!pitch)
        co_return;
    matchFieldViewer = pitch;
    // Here somebody looks for men who run too fast, or wait offside for a pass.
    if (auto* field = dynamic_cast<MatchFieldItem*>(pitch.get()))
    {
        field->SetLogPlayerSpeeds(true);
        field->SetLogOffside(true);
        field->setProperty("visualizeZones", showsZones);
    }
    pitch->Initialize();
    // The map is copied into the resolver, which therefore does not depend on the tester's own
    // map.
    pitch->SetSlotResolver([targets = incidentTargets](int id) -> std::optional<IncidentTarget> {
        const auto found = targets.find(id);
        return found == targets.end() ? std::nullopt : std::optional(found->second);
    });
    const MatchVisualConfig look{.Home = {QColor::fromRgbF(0.2f, 0.4f, 1), Qt::white, 1, {}},
                                 .Away = {QColor::fromRgbF(1, 0, 0), Qt::white, 1, {}},
                                 .InitialState = initialState,
                                 .UserIsHome = true};
    co_await pitch->BeginMatchAsync(look, destroyToken, 1);
    destroyToken.ThrowIfCancelled();
    // The walk-on has ended by now. The simulation gets the same initial state that the pitch was
    // given, or the two would begin from different kick-offs.
    simulationService.StartMatch(initialState, seed);
    co_await simulationService.PlayAsync(initialState, MatchTime::zero(), MatchMinutes(45), highlights, 60,
                                         destroyToken, false);
    destroyToken.ThrowIfCancelled();
    // The men stop deciding for themselves before they are sent off the pitch.
    pitch->FreezeBrains();
    const MatchExitHandle exit = pitch->StartExit(1, destroyToken);
    co_await exit.Completion;
}

void SimulationTester::PressPause()
{
    if (!matchFieldViewer)
        return;
    if (paused)
        matchFieldViewer->ResumeEngine();
    else
        matchFieldViewer->PauseEngine();
    // The flag still holds the state before the key press, so true means that the pause has just
    // ended. It is turned over only afterwards.
    logger.Debug(paused ? QStringLiteral("[SimulationTester] Resumed") : QStringLiteral("[SimulationTester] Paused"));
    paused = !paused;
}

void SimulationTester::ChangeSpeed(double factor)
{
    // The floor keeps the speed above zero. From 60, nine halvings give about 0.117; the tenth
    // would give 0.059 and ends at 0.1.
    const float speed = std::max(0.1f, simulationService.MatchSpeed() * float(factor));
    simulationService.UpdateMatchSpeed(speed);
    logger.Debug(QStringLiteral("[SimulationTester] Speed -> %1").arg(double(speed)));
}

void SimulationTester::PressSkip()
{
    if (!matchFieldViewer)
        return;
    skips = !skips;
    matchFieldViewer->SetSkipPresentation(skips);
    // Leaving the skip returns to 60, the speed at which PlayAsync starts, and not to one chosen
    // with ChangeSpeed.
    simulationService.UpdateMatchSpeed(skips ? 2000 : 60);
}

void SimulationTester::LogSpeeds()
{
    if (matchFieldViewer)
        matchFieldViewer->LogSpeedReport();
}
