/*
 * Plays the walkout on a clock moved by hand and checks what is seen and heard at chosen moments.
 * The fixture loads the stage, gives its director an audio service that writes down its calls, and
 * fills the header pictures; Play then starts a show and world.frames moves it on. Advances add
 * up, so a moment is the sum of those before it. The numbers hang together: music starts at 1.21
 * s, the flag, league and club follow at 2.46, 3.75 and 5.0 s, the card is revealed at 7.42 s, and
 * the whole lasts ten.
 */
#include "ui/packs/walkout/PackWalkoutDirector.h"
#include "engine/elements/PictureDrawing.h"
#include "engine/motion/Offset.h"
#include "tests/support/Picture.h"
#include "tests/support/ScreenWorld.h"
#include "ui/ScreensInstaller.h"

namespace {
/// Writes down what the show wants to be heard, with the time.
class Ears : public AudioService
{
public:
    using AudioService::AudioService;
    Task<> PlayAmbienceAsync(const AudioCue* cue, double fade, CancellationToken) override
    {
        // Thrown from the call itself, not handed back in a task. Other cues still play, so a show
        // breaks only when its music is due.
        if (breaksAtMusic && names.value(cue) == "music")
            throw std::runtime_error("a torn tape");
        // The cue and its fade in seconds, such as "floating 0.3".
        heard << QStringLiteral("%1 %2").arg(cue ? names.value(cue) : "nothing").arg(fade);
        return Done();
    }
    Task<> StopAmbienceAsync(double, CancellationToken) override
    {
        heard << QStringLiteral("silence");
        return Done();
    }
    void SeekAmbience(double time) override { heard << QStringLiteral("seek %1").arg(time, 0, 'f', 2); }
    QMap<const AudioCue*, QString> names;
    QStringList heard;
    bool breaksAtMusic = false;
};
}

class PackWalkoutDirectorTest : public testing::Test
{
protected:
    PackWalkoutDirectorTest()
    {
        ScreensInstaller::InstallBindings(world.container);
        director = qobject_cast<PackWalkoutDirector*>(
            stage.Load(QUrl(QStringLiteral("qrc:/Screens/Packs/packs/walkout/stage/WalkoutStage.qml"))));
        ears.names = {{sounds.PackCardFloatingLoop(), "floating"}, {sounds.PackWalkoutBackground(), "music"}};
        director->Inject(world.logger, ears, sounds);
        // All three need a picture, because a beat without one is left out and the show gets
        // shorter by its length.
        for (DissolvePicture* picture : Headers())
            picture->SetSource(":/medallions/disc-gold.svg");
        // Replaces the disc which the loop has just given to the flag.
        director->attributes->bigFlagImage->SetSource(":/flags/ir.svg");
    }
    std::array<DissolvePicture*, 3> Headers() const
    {
        // In the order of their beats: 0 is the flag, 1 the league, 2 the club. Tests clear them
        // by this index.
        const AttributeRevealBeat& beat = *director->attributes;
        return {beat.bigFlagImage, beat.topLeagueImage, beat.topClubImage};
    }
    Task<> Play(bool isDuplicate = false)
    {
        // Says which card the show ends with, so it comes before the start.
        director->Prepare(isDuplicate);
        return director->PlayAsync(page.Token());
    }
    // Screen offsets grow downwards; the sign is turned so that a lifted card has a positive
    // height.
    double CardHeight() const { return -ItemOffset::Of(director->cardRoot).y(); }

    ScreenWorld world;
    SoundCatalog sounds;
    Ears ears{AudioMixerConfig(world.output), world.clips, world.logger, world.random};
    Stage stage;
    PackWalkoutDirector* director = nullptr;
    CancellationSource page;
};

TEST_F(PackWalkoutDirectorTest, TheFirstShowWaitsForItsPack)
{
    // Drawings left by earlier tests would be ready at once, and there would be nothing to wait
    // for.
    ImageElement::ForgetDrawings();
    PictureDrawing::SetPatience(PictureDrawing::GamePatience); // Frames don't wait for it.
    const Task<> show = Play();
    EXPECT_FALSE(director->IsPlaying());
    EXPECT_FALSE(director->charge->packRoot->IsActive()) << "it would hang in the dark";
    PictureDrawing::FinishAll();
    world.frames.Update(1.0 / 60);
    // The patience is set on the class, not on an object, so it would stay for the tests that
    // follow.
    PictureDrawing::SetPatience(PictureDrawing::NoHurry);
    EXPECT_TRUE(director->IsPlaying());
    // One frame is 1/60 = 0.0167 s, so the clock started with this frame and the wait didn't
    // count.
    EXPECT_LT(director->Position(), 0.02);
    // An equal cache key later on means that the pulse only scales or fades the picture and never
    // has it drawn anew.
    const qint64 drawn = director->shatter->packImage->Picture().cacheKey();
    world.frames.Advance(0.5);
    EXPECT_EQ(director->shatter->packImage->Picture().cacheKey(), drawn) << "it only pulses";
}

TEST_F(PackWalkoutDirectorTest, PlaysTenSecondsAndLetsTheCardFloat)
{
    const Task<> show = Play();
    world.frames.Advance(1.2);
    EXPECT_TRUE(director->charge->packRoot->IsActive());
    EXPECT_EQ(ears.heard, QStringList{"floating 0.3"});
    // Now at 1.5 s, past the start of the music at 1.21.
    world.frames.Advance(0.3);
    EXPECT_EQ(ears.heard.back(), "music 0");
    EXPECT_EQ(director->shatter->packImage->opacity(), 0) << "its shards fly in its place";
    world.frames.Advance(1.3); // 2.8
    EXPECT_FALSE(director->charge->packRoot->IsActive());
    EXPECT_EQ(director->attributes->bigFlag->opacity(), 1);
    EXPECT_EQ(director->attributes->topLeague->opacity(), 0);
    world.frames.Advance(4.2); // 7
    // Active but unseen 0.42 s before its reveal, so that drawing doesn't hold up the moment
    // itself.
    EXPECT_TRUE(director->reveal->realCard->IsActive()) << "its pictures are being drawn";
    EXPECT_EQ(director->reveal->realCard->opacity(), 0);
    world.frames.Advance(0.6); // 7.6
    EXPECT_EQ(director->reveal->realCard->opacity(), 1);
    EXPECT_FALSE(director->reveal->duplicateCard->IsActive());
    EXPECT_EQ(director->reveal->blackCard->opacity(), 0);
    EXPECT_EQ(director->attributes->bar->opacity(), 0);
    world.frames.Advance(1.45); // 9.05
    EXPECT_NEAR(CardHeight(), 62, 0.5);
    EXPECT_FALSE(show.IsDone());
    world.frames.Advance(1.1); // 10.15
    EXPECT_TRUE(show.IsDone());
    // The first two lines were checked above. Music is stopped before the floating loop returns.
    EXPECT_EQ(ears.heard.mid(2), (QStringList{"silence", "floating 0.3"}));
    world.frames.Advance(1.5);
    EXPECT_GT(CardHeight(), 55) << "it floats";
    director->StopIdle();
    EXPECT_EQ(CardHeight(), 0);
}

TEST_F(PackWalkoutDirectorTest, TapsLeadFromBeatToBeatWithTheMusic)
{
    const Task<> show = Play();
    world.frames.Advance(0.5);
    // Each seek is the position less 1.21, where the music begins: 3.75 - 1.21 = 2.54. Picture and
    // sound would drift apart if a tap moved only one of them.
    for (const auto& [position, heard] :
         {std::pair(1.21, "seek 0.00"), std::pair(2.46, "seek 1.25"), std::pair(3.75, "seek 2.54"),
          std::pair(5.0, "seek 3.79"), std::pair(6.46, "seek 5.25"), std::pair(7.42, "seek 6.21")})
    {
        director->SkipCurrentStep();
        EXPECT_NEAR(director->Position(), position, 1e-6);
        EXPECT_EQ(ears.heard.back(), heard);
    }
    EXPECT_GT(director->reveal->revealBurst->Count(), 0) << "due at this very moment";
    EXPECT_EQ(director->attributes->flagSparkles->Count(), 0);
    const int before = int(ears.heard.size());
    // The seventh tap has no checkpoint left and leads to the end; the next frame finishes the
    // show.
    director->SkipCurrentStep();
    EXPECT_EQ(ears.heard.size(), before) << "the music is over by then";
    world.frames.Update(0.01);
    EXPECT_TRUE(show.IsDone());
    EXPECT_FALSE(director->ribbons->headSparkles->childItems().isEmpty());
    director->SkipCurrentStep();
    EXPECT_EQ(world.logger.Count("debug [PackWalkout] Skip tap ignored — no reveal in progress"), 1);
    // Checkpoints count from zero, so the third tap, at 3.75 s, is number 2.
    EXPECT_EQ(world.logger.Count("debug [PackWalkout] Skip tap → checkpoint 2 at 3.75s"), 1);
}

TEST_F(PackWalkoutDirectorTest, ASkipDropsOldSparksAndKeepsTheCall)
{
    const Task<> show = Play();
    // Just 0.005 s short of the checkpoint at 1.21. A tap that moved so little would seem lost, so
    // it leads on to 2.46.
    world.frames.Advance(1.205);
    director->SkipCurrentStep();
    EXPECT_NEAR(director->Position(), 2.46, 1e-6);
    EXPECT_EQ(director->shatter->packImage->opacity(), 0);
    // Sparks due in the stretch jumped over aren't thrown late, while pack and black card stand as
    // if it had been played.
    EXPECT_EQ(director->shatter->sparks->Count() + director->shatter->debris->Count(), 0);
    EXPECT_EQ(director->shatter->blackCard->opacity(), 1);
}

TEST_F(PackWalkoutDirectorTest, ADuplicateIsWorthSixSeconds)
{
    const Task<> show = Play(true);
    // The three header beats, from 2.46 to 6.46 s, are left out: 10 - 4 = 6 s in all, and the
    // reveal moves from 7.42 to 3.42 s.
    world.frames.Advance(3);
    EXPECT_EQ(director->attributes->bigFlag->opacity(), 0);
    EXPECT_EQ(director->attributes->bar->opacity(), 0);
    world.frames.Advance(0.5);
    EXPECT_TRUE(director->reveal->duplicateCard->IsActive());
    EXPECT_FALSE(director->reveal->realCard->IsActive());
    EXPECT_EQ(director->attributes->bar->opacity(), 0);
    world.frames.Advance(2.6); // 6.1
    EXPECT_TRUE(show.IsDone());
    EXPECT_EQ(ears.heard.back(), "music 0") << "it goes on";
    // At 10 s. The show's task ended at six, but its music plays out before the floating loop
    // returns.
    world.frames.Advance(3.9);
    EXPECT_EQ(ears.heard.back(), "floating 0.3");
}

TEST_F(PackWalkoutDirectorTest, AMissingPictureLeavesItsBeatOut)
{
    // Without flag and league the club comes at 2.46 instead of 5.0 s. That saves 2.54 s, so the
    // show lasts 7.46, and the music has to jump to 5.0 - 1.21 = 3.79.
    Headers()[0]->SetSource({});
    Headers()[1]->SetSource({});
    const Task<> show = Play();
    world.frames.Advance(2.7);
    EXPECT_EQ(ears.heard.back(), "seek 3.79") << "the club's music";
    EXPECT_EQ(director->attributes->topClub->opacity(), 1);
    EXPECT_EQ(director->attributes->bar->opacity(), 1);
    world.frames.Advance(4.9); // 7.6 of 7.46
    EXPECT_TRUE(show.IsDone());
    EXPECT_TRUE(director->reveal->realCard->IsActive());
}

TEST_F(PackWalkoutDirectorTest, TheCardIsThereWhateverBecomesOfTheShow)
{
    const auto expectResult = [&] {
        EXPECT_TRUE(director->reveal->realCard->IsActive());
        EXPECT_EQ(director->reveal->blackCard->opacity(), 0);
        EXPECT_FALSE(director->charge->packRoot->IsActive());
        EXPECT_FALSE(director->IsPlaying());
    };
    // Somebody leaves, and comes back.
    const Task<> left = Play();
    world.frames.Advance(3);
    page.Cancel();
    director->StopIdle();
    // Checked before another frame passes: the result must stand at once, not after the canceled
    // task has wound up.
    expectResult();
    world.frames.Advance(1);
    EXPECT_TRUE(left.HasFailed());

    // Something in it fails.
    page = CancellationSource();
    // The music is due at 1.21 s, so the 1.3 s below are enough to run into the failure.
    ears.breaksAtMusic = true;
    const Task<> broken = Play();
    world.frames.Advance(1.3);
    EXPECT_TRUE(broken.HasFailed());
    expectResult();
}

TEST_F(PackWalkoutDirectorTest, ANewerShowEndsTheOneBefore)
{
    const Task<> first = Play();
    world.frames.Advance(1);
    // The page's token is the same and not canceled; it is the second start alone that ends the
    // first show.
    const Task<> second = Play();
    world.frames.Advance(0.1);
    EXPECT_TRUE(first.HasFailed());
    EXPECT_FALSE(second.IsDone());
    world.frames.Advance(10);
    EXPECT_TRUE(second.IsDone() && !second.HasFailed());
    // The first show ended at 1 s, before its music began, so only the second had any to stop.
    EXPECT_EQ(ears.heard.count("silence"), 1);
}
