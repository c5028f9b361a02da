/*
 * Loads the real pitch template, lets two teams walk on and judges the result by the pixels of
 * saved pictures. The container is filled before the template is loaded, and the item is injected
 * before it is initialized. One match then runs through the normal view, the zones and the skipped
 * view in turn.
 */
#include "simulation/visuals/show/MatchField.h"

#include "simulation/SimulationInstaller.h"
#include "tests/simulation/support/PitchLoader.h"
#include "tests/support/FakeLogger.h"
#include "tests/support/Picture.h"
#include "tests/support/RealFrames.h"

/// The template as the game has it, with everything that it needs.
TEST(MatchFieldTest, TwoTeamsWalkOnToAPitchThatCanBeSeen)
{
    FrameLoop frames;
    FakeLogger logger;
    Stage stage({900, 609});
    Container container;
    container.Instance(stage.engine);
    container.Instance<FakeLogger>(logger).As<IRestLogger>();
    container.Single<BuiltInFormations>().As<IFormationSource>();
    // A fixed seed, so that each run draws the same numbers.
    SeededRandom random(1);
    container.Instance<SeededRandom>(random).As<IRandom>();
    SimulationInstaller::InstallBindings(container);
    container.Get<IMatchFieldViewerLoader>(); // It knows the module.

    QQuickItem* item = stage.Load(QUrl("qrc:/Simulation/visuals/show/MatchField.qml"));
    auto* field = qobject_cast<MatchFieldItem*>(item);
    ASSERT_TRUE(field);
    item->setSize(PitchPlane::CanvasSize);
    field->Inject(container);
    field->Initialize();
    const MatchVisualConfig look{.Home = {QColor("#f2b01e"), QColor("#1a1a1a"), 1, {}},
                                 .Away = {QColor("#f4c430"), QColor("#7b1fa2"), 1, {}},
                                 .InitialState = MatchState::HomeKickOff(FieldSide::Right),
                                 .UserIsHome = true};
    const Task<> walkOn = field->BeginMatchAsync(look, {}, 1);
    // The walk-on is advanced only once the pitch reports that it is ready.
    ASSERT_TRUE(RunUntil([&] { return field->pitch->IsReady(); }));
    stage.Advance(12);
    EXPECT_TRUE(walkOn.IsDone());
    EXPECT_EQ(field->Frame().Discs.size(), 22u);

    const QImage picture = stage.Save("pitch");
    // Turns a place on the pitch into a pixel of the picture, 1.45 units from the centre of the
    // disc.
    const auto colourAt = [&](QPointF place) {
        return picture.pixelColor(PitchPlane(picture.size()).At(place + QPointF(0, -1.45)).toPoint());
    };
    for (const PitchFrame::Disc& disc : field->Frame().Discs)
    {
        const QColor colour = colourAt(disc.Place);
        // Home stands on the right in yellow, where green (b0) exceeds blue (1e). The first colour
        // of Away is yellow as well, so Away has to wear its second, violet, where blue (a2)
        // exceeds green (1f).
        EXPECT_EQ(colour.blue() > colour.green(), disc.Side == FieldSide::Left) << "violet, or yellow: " << disc.Number;
    }

    field->setProperty("visualizeZones", true);
    // Zone 12 has to lie around the centre spot.
    EXPECT_EQ(field->ZoneOnScreen(12).center().toPoint(), PitchPlane().At({0, 0}).toPoint());
    EXPECT_EQ(field->ZoneName(12), "F_22_Mid");
    stage.Save("pitch-zones");
    field->setProperty("visualizeZones", false);

    field->SetSkipPresentation(true);
    stage.Advance(0.5);
    // The middle of a picture of 900 by 609 must be darker than grey 90 of 255.
    EXPECT_LT(qGray(stage.Save("pitch-skipped").pixel(450, 304)), 90) << "white text can be read there";
}
