/*
 * Films chosen moments of simulated halves and saves each as one sheet of labelled pictures. Write
 * plays half after half with rising seeds, all with the same Camera and the same list of wanted
 * names. In each half, Filming compares the simulation's steps with the table of moments and opens
 * a Strip when a wanted one begins. Its frame loop moves the half on, shows it to the camera and
 * lets the open strips take their pictures. A name leaves the list when its strip opens, so what
 * remains at the end never came up.
 */
#include "tests/simulation/tolvar-pitch/PitchStrips.h"

#include "engine/look/Look.h"
#include "simulation/events/FoulEvents.h"
#include "simulation/events/PlayEvents.h"
#include "simulation/events/ShotEvents.h"
#include "simulation/visuals/show/PitchElement.h"
#include "tests/simulation/support/MatchRig.h"
#include "tests/simulation/support/PitchLoader.h"
#include "tests/support/FakeLogger.h"

#include <QCoreApplication>
#include <QDir>
#include <QPainter>
#include <QQuickWindow>
#include <QThread>

#include <cmath>
#include <map>

namespace {
/// A moment worth looking at: how it begins, and how its pictures are spread.
struct Moment
{
    QString name;
    // Judged at every simulation step. It is empty for moments that no step announces; Filming
    // starts those by name.
    std::function<bool(const SimulationStep& step, const std::vector<SimulationStep>& next,
                       const MatchFieldViewer& pitch)>
        begins;
    int pictures = 9;
    double seconds = 0; // from the first to the last at normal speed; 0: as long as the event lasts
};

template <class Event>
Moment When(const QString& name, int pictures = 9, double seconds = 0)
{
    return {name, [](const SimulationStep& step, const auto&, const auto&) { return Is<Event>(step.LastEvent()); },
            pictures, seconds};
}
// Looks one step ahead, so the strip opens with the first event and catches the way to its
// outcome, such as the shot before the save.
template <class First, class Then>
Moment WhenAfter(const QString& name, int pictures, double seconds)
{
    return {name,
            [](const SimulationStep& step, const std::vector<SimulationStep>& next, const auto&) {
                return Is<First>(step.LastEvent()) && !next.empty() && Is<Then>(next.front().LastEvent());
            },
            pictures, seconds};
}

const std::vector<Moment>& Moments()
{
    // Static, because strips keep pointers to these entries.
    static const std::vector<Moment> moments{
        {"walk-on", {}, 9, 5},
        {"kick-off", [](const SimulationStep& step, const auto&, const auto&) { return !step.LastEvent(); }, 9, 1.2},
        When<PassForwardEvent>("pass"),
        When<DribbleForwardEvent>("dribble"),
        When<InterceptedPassEvent>("interception"),
        When<LoseBallEvent>("tackle"),
        When<OffsideEvent>("offside", 12, 1.4),
        // In reach of the goal, where there is a wall.
        {"free-kick",
         [](const SimulationStep& step, const std::vector<SimulationStep>& next, const auto&) {
             const MatchState& state = step.matchState;
             // The zones are counted in rows of five, so zone 8 lies in column 3.
             const int column = int(state.fieldZone) % 5;
             // The side in possession attacks to the right if it stands on the left: home on the
             // left with the ball, or home on the right while away has it. Then columns 3 and 4
             // count, otherwise 0 and 1; the middle column never does.
             const bool goesRight = (state.HomeSide == FieldSide::Left) == (state.possession == Possession::Home);
             return Is<FoulEvent>(step.LastEvent()) && (goesRight ? column > 2 : column < 2) && !next.empty() &&
                    Is<FreeKickEvent>(next[0].LastEvent());
         },
         12, 2},
        WhenAfter<PenaltyFoulEvent, PenaltyKickEvent>("penalty", 15, 4),
        When<CornerEvent>("corner", 12, 1.6),
        When<OutEvent>("throw-in", 12, 1.6),
        WhenAfter<ShootEvent, SaveEvent>("save", 12, 1.2),
        WhenAfter<ShootEvent, GoalKickOutEvent>("wide", 12, 1.6),
        WhenAfter<ShootEvent, GoalEvent>("goal", 15, 5.6),
        When<YellowCardEvent>("card", 12, 1.4),
        When<RedCardEvent>("sending-off", 12, 2.4),
        When<InjuryEvent>("injury", 12, 2.4),
        {"substitution", {}, 12, 2.4},
        {"walk-off", {}, 9, 3},
    };
    return moments;
}

/// The pitch in a window that nobody sees.
class Camera
{
public:
    Camera()
    {
        PrepareLook(engine);
        window.resize(900, 609);
        window.setColor(Qt::black);
        canvas.setParentItem(window.contentItem());
        // Items scale around their centre by default, which would shift the halved canvas away
        // from the window's corner.
        canvas.setTransformOrigin(QQuickItem::TopLeft);
        canvas.setScale(0.5);
        pitch.setSize(PitchPlane::CanvasSize);
        window.show();
    }
    void Follow(const MatchFieldViewer& viewer, double seconds)
    {
        const PitchMarkers markers{viewer.Whistle(), viewer.Card(), viewer.OffsideLine()};
        pitch.Show(viewer.Frame(), markers, seconds);
        // Waits for the pitch to be ready, so that no picture shows it half loaded. Time stands
        // still meanwhile: both the frame loop and the pitch are given 0 seconds. Before the teams
        // have a valid colour there is no waiting.
        while (!pitch.IsReady() && viewer.Frame().Teams[0].Fill.isValid())
        {
            QThread::msleep(2);
            FrameLoop::Current().Update(0);
            pitch.Show(viewer.Frame(), markers, 0);
        }
    }
    QImage Take()
    {
        QCoreApplication::processEvents();
        return window.grabWindow();
    }

private:
    QQmlEngine engine;
    QQuickWindow window;
    QQuickItem canvas;
    // Declared after the canvas, which is its parent. Members are destroyed in reverse order, so
    // the pitch leaves its parent before the canvas goes; the other way round, the canvas would
    // try to delete it.
    PitchElement pitch{&canvas};
};

/// Pictures of one moment, taken at even steps.
struct Strip
{
    const Moment* moment;
    int count;
    double every;
    // Both this and age count seconds of film since the strip began, not match time.
    double next = 0;
    double age = 0;
    std::vector<std::pair<QString, QImage>> pictures;

    void Save(const QString& folder) const
    {
        // Long strips get smaller cells: three columns make them 600 pixels wide, six make them
        // 300.
        const int columns = count > 15 ? 6 : 3;
        const QSize cell = QSize(1800, 1217) / columns;
        // Rounded up, so 10 pictures in 3 columns take 4 rows.
        const int rows = (int(pictures.size()) + columns - 1) / columns;
        QImage sheet(columns * (cell.width() + 4), rows * (cell.height() + 4), QImage::Format_RGB32);
        sheet.fill(QColor(10, 18, 32));
        QPainter painter(&sheet);
        QFont font(QStringLiteral("Vazirmatn"));
        font.setPixelSize(15);
        painter.setFont(font);
        painter.setPen(Qt::white);
        for (int i = 0; i < int(pictures.size()); ++i)
        {
            const auto& [label, picture] = pictures[std::size_t(i)];
            const QPoint corner(i % columns * (cell.width() + 4), i / columns * (cell.height() + 4));
            painter.drawImage(corner, picture.scaled(cell, Qt::IgnoreAspectRatio, Qt::SmoothTransformation));
            painter.drawText(corner + QPoint(40, 16), label);
        }
        // The painter has to let go of the sheet before it is saved.
        painter.end();
        QDir().mkpath(folder);
        sheet.save(folder + '/' + moment->name + ".png");
    }
};

/// One half from the walk-on to the walk-off.
class Filming
{
public:
    // The whole half is filmed inside the constructor. The step listener is connected before play
    // starts, so that the kick-off is not missed.
    Filming(Camera& camera, QStringList& wanted, const QString& folder, int seed, float speed, int rate)
        : camera(camera), wanted(wanted), folder(folder), rig(logger, quint64(seed)), speed(speed), rate(rate)
    {
        const MatchSetupPointer setup = rig.FirstHalf(seed, SampleHighlights(quint64(seed)));
        half = setup->FirstHalf;
        links += rig.simulation.NextStepReached.Subscribe(
            [this](const SimulationStep& step, const std::vector<SimulationStep>& next) { OnStep(step, next); });
        Forget(PlayAsync(this));
        // Ends early once no strip is open and nothing is wanted any more.
        while (!isOver && !(strips.empty() && wanted.isEmpty()))
        {
            rig.frames.Update(frame);
            if (viewer)
                camera.Follow(*viewer, frame);
            TakePictures();
        }
        // Strips that the end of the half cut short are saved with the pictures they have.
        for (const Strip& strip : strips)
            Finish(strip);
    }

private:
    static constexpr double frame = 1.0 / 60;

    static Task<> PlayAsync(Filming* self)
    {
        const MatchFieldViewerPointer made = co_await self->rig.loader.CreateAsync(nullptr, {});
        self->viewer = std::dynamic_pointer_cast<MatchFieldViewer>(made);
        MatchFieldViewer& pitch = *self->viewer;
        pitch.Initialize();
        pitch.SetSlotResolver(self->half->SlotResolver);
        // The strip is opened before the entrance begins, so its first picture shows the start of
        // it. The walk-off below does the same.
        self->Begin("walk-on");
        // Speed is match seconds per second of film, and 60 is normal, which gives a multiplier of
        // 1.
        const float multiplier = self->speed / 60;
        co_await pitch.BeginMatchAsync(self->half->VisualConfig, {}, multiplier);
        const MatchState state = self->half->VisualConfig.InitialState;
        self->rig.simulation.StartMatch(state, self->half->Seed);
        co_await self->rig.simulation.PlayAsync(state, MatchTime::zero(), MatchMinutes(46),
                                                self->half->FirstSegment->PlayedHighlights(), self->speed, {}, false);
        pitch.FreezeBrains();
        self->Begin("walk-off");
        const MatchExitHandle exit = pitch.StartExit(multiplier, {});
        co_await exit.Completion;
        self->isOver = true;
    }
    void Begin(const QString& name, double length = 0)
    {
        // Does nothing for a name that is not wanted or was already filmed, so callers need not
        // ask first.
        if (!wanted.removeOne(name))
            return;
        const auto moment = std::ranges::find(Moments(), name, &Moment::name);
        // Moments with a fixed length shrink with speed: 5 seconds become 2.5 at speed 120. The
        // others last as long as their event.
        const double seconds = moment->seconds > 0 ? moment->seconds * 60 / double(speed) : length;
        // A rate overrides the table: 2 seconds at 10 pictures a second give 21, counting both
        // ends.
        const int count = rate > 0 ? int(std::ceil(seconds * rate)) + 1 : moment->pictures;
        // Without a rate, 9 pictures over 5 seconds are 0.625 apart, as there are 8 gaps. The step
        // is never shorter than a frame, since a strip takes at most one picture per frame.
        strips.push_back({&*moment, count, std::max(rate > 0 ? 1.0 / rate : seconds / (count - 1), frame), 0, 0, {}});
    }
    void OnStep(const SimulationStep& step, const std::vector<SimulationStep>& next)
    {
        event = step.LastEvent() ? step.LastEvent()->ToString() : QStringLiteral("kick-off");
        // The event lasts until the next step: 90 match seconds at speed 60 are 1.5 seconds. The
        // last step has no successor and gets half a second.
        const double length = next.empty() ? 0.5 : ToSeconds(next.front().Time - step.Time) / double(speed);
        for (const Moment& moment : Moments())
            if (moment.begins && wanted.contains(moment.name) && moment.begins(step, next, *viewer))
                Begin(moment.name, length);
        // Whoever was taken off is replaced a little later.
        if (std::exchange(slotToFill, -1) >= 0)
        {
            Begin("substitution");
            viewer->SendOnMany(true, {emptySlot});
        }
        if (Is<InjuryEvent>(step.LastEvent()) && step.HighlightId)
            if (const auto target = half->SlotResolver(*step.HighlightId); target && target->Team == Possession::Home)
                slotToFill = emptySlot = target->Slot;
    }
    void TakePictures()
    {
        if (strips.empty())
            return;
        // Taken at most once per frame and shared by all strips that are due.
        QImage now;
        for (Strip& strip : strips)
        {
            // The small margin absorbs the rounding error of adding up sixtieths, which could
            // otherwise delay a picture by a frame.
            if (strip.age >= strip.next - 0.0001)
            {
                if (now.isNull())
                    now = camera.Take();
                strip.pictures.emplace_back(QStringLiteral("%1 s  %2").arg(strip.age, 0, 'f', 2).arg(event), now);
                // Counted on from the planned time and not from the age, so that delays do not add
                // up.
                strip.next += strip.every;
            }
            strip.age += frame;
        }
        std::erase_if(strips, [this](const Strip& strip) {
            const bool isFull = int(strip.pictures.size()) >= strip.count;
            if (isFull)
                Finish(strip);
            return isFull;
        });
    }
    void Finish(const Strip& strip) { strip.Save(folder); }

    Camera& camera;
    QStringList& wanted;
    const QString folder;
    FakeLogger logger;
    MatchRigWith<PitchLoader> rig;
    const float speed;
    const int rate;
    HalfSetupPointer half;
    std::shared_ptr<MatchFieldViewer> viewer;
    Subscriptions links;
    std::vector<Strip> strips;
    QString event;
    int slotToFill = -1;
    // Keeps the slot after slotToFill has been cleared, for the call that sends the new man on.
    int emptySlot = -1;
    bool isOver = false;
};
}

QStringList PitchStrips::Names()
{
    QStringList names;
    for (const Moment& moment : Moments())
        names += moment.name;
    return names;
}

// Takes its own copy of the list, which the halves empty, and returns the names that did not
// occur.
QStringList PitchStrips::Write(QStringList wanted, const QString& folder, int seed, float speed, int rate)
{
    // With seed 1 the halves use seeds 1 to 40, so a rare or misspelt name cannot keep it playing
    // forever.
    constexpr int patience = 40; // halves
    Camera camera;
    for (int half = 0; half < patience && !wanted.isEmpty(); ++half)
        Filming(camera, wanted, folder, seed + half, speed, rate);
    return wanted;
}
