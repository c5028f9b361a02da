/*
 * Checks the game's sounds by measuring the audio files themselves. All() decodes each file of the
 * catalogue once, applies the cue's volume and keeps the result with its loudness and peak, and
 * most tests walk through that shared list. Others play cues through the audio service or read a
 * clip directly. Draw and DrawAll paint the same list as picture sheets for somebody to look at.
 */
#include "assets/sounds/synth/Effects.h"
#include "assets/sounds/synth/Loudness.h"
#include "engine/assets/AssetCatalog.h"
#include "engine/random/Random.h"
#include "foundation/audio/AudioService.h"
#include "foundation/audio/SoundServices.h"
#include "tests/assets/Spectrum.h"
#include "tests/support/FakeLogger.h"
#include "tests/support/RealFrames.h"

#include <QDir>
#include <QFontDatabase>
#include <QPainter>

#include <gtest/gtest.h>

namespace {
// One file of a cue, with the cue's volume already worked into the samples. A cue with several
// clips gives several of these under the same name.
struct Heard
{
    std::string cue;
    QString file;
    Sound sound;
    bool loops;
    bool isMusic;
    // In LUFS: over the whole length for a loop, at the loudest stretch for the rest.
    double loudness;
    // The largest sample of both channels as a plain factor, where 1 is full scale.
    double peak;
};

Sound Decode(const QString& file)
{
    const AudioClipPointer clip = AudioClip::Load(file);
    EXPECT_TRUE(clip) << qUtf8Printable(file);
    // The expectation above has already failed the test; the empty sound merely lets the other
    // files be looked at.
    if (!clip)
        return Sound();
    EXPECT_EQ(clip->channels, 2);
    EXPECT_EQ(clip->rate, Rate);
    const std::vector<short> samples = clip->Read(0, clip->Count());
    // The samples lie left, right, left, right, so there are half as many frames as samples.
    Sound sound(samples.size() / 2);
    for (std::size_t i = 0; i < sound.Size(); ++i)
    {
        // Brings 16-bit samples into the range from -1 to just under 1: 16384 becomes 0.5.
        sound.left[i] = float(samples[i * 2]) / 32768;
        sound.right[i] = float(samples[i * 2 + 1]) / 32768;
    }
    return sound;
}

/// Everything that the catalogue can play, as loud as it plays it.
const std::vector<Heard>& All()
{
    // Decoding everything is slow, so it happens at the first call and later tests share the list.
    // It doesn't change afterwards, which is why DrawAll may keep pointers into it.
    static const std::vector<Heard> all = [] {
        std::vector<Heard> found;
        static const SoundCatalog catalog;
        for (const auto& [name, cue] : catalog.All())
        {
            // A cue plays one of its clips, but a streamed one has a single file that is found by
            // its key.
            std::vector<QString> files = cue.clips;
            if (cue.Streamed)
                files = {AssetCatalog::SoundFile(cue.LoadKey)};
            for (const QString& file : files)
            {
                Heard heard{name, file, Decode(file), cue.Loop, cue.Bus == AudioBus::Music, 0, 0};
                for (auto* channel : {&heard.sound.left, &heard.sound.right})
                    for (float& sample : *channel)
                    {
                        // The volume comes before both measurements, so the limits in the tests
                        // hold for what the player hears and not for the bare file.
                        sample *= float(cue.Volume);
                        heard.peak = std::max(heard.peak, double(std::abs(sample)));
                    }
                const Loudness loudness(heard.sound);
                heard.loudness = cue.Loop ? loudness.Whole() : loudness.Loudest();
                found.push_back(std::move(heard));
            }
        }
        return found;
    }();
    return all;
}

// Paints one sound into its box: a line of text, below it the spectrum over time, and the wave at
// the bottom. The spectrum gets the height that the other two leave: 300 - 24 - 44 = 232 pixels in
// a box 300 high.
void Draw(QPainter& painter, const QRect& box, const Heard& heard)
{
    constexpr int waveHeight = 44;
    const Sound& sound = heard.sound;
    QImage tones(box.width(), box.height() - 24 - waveHeight, QImage::Format_RGB32);
    QImage wave(box.width(), waveHeight, QImage::Format_RGB32);
    wave.fill(QColor(16, 20, 32));
    for (int x = 0; x < tones.width(); ++x)
    {
        // Each column covers the frames from here up to the start of the next, so none is lost
        // between them. At 380 columns, a sound of 44100 frames gives column 0 the frames 0 to
        // 115.
        const std::size_t from = sound.Size() * std::size_t(x) / std::size_t(tones.width());
        const std::size_t to = sound.Size() * std::size_t(x + 1) / std::size_t(tones.width());
        // A longer window tells close tones apart, which suits music; a shorter one shows better
        // when a brief effect happens.
        const std::vector<double> energies = SpectrumAt(sound, from, heard.isMusic ? 4096 : 2048);
        for (int y = 0; y < tones.height(); ++y)
        {
            // From 40 Hz at the bottom to 16 kHz at the top, an octave always as high as the next.
            const double share = 1 - double(y) / tones.height(), next = share + 1.0 / tones.height();
            // Turns a height between 0 and 1 into an index of the spectrum. Half way up is 40 *
            // 400^0.5 = 800 Hz, which is then multiplied by the window's length and divided by the
            // rate.
            const auto bin = [&](double s) { return 40 * std::pow(400, s) * double(energies.size()) * 2 / Rate; };
            double energy = 0;
            // The strongest value within the row counts. Both ends are included, so a low row that
            // is narrower than one step of the spectrum still shows something.
            for (auto i = std::size_t(bin(share)); i <= std::size_t(bin(next)) && i < energies.size(); ++i)
                energy = std::max(energy, energies[i]);
            // Maps -90 dB to 0 and -15 dB to 1, so -52.5 dB gives 0.5. The tiny addend keeps the
            // logarithm finite in silence.
            const double level = std::clamp((10 * std::log10(energy + 1e-12) + 90) / 75, 0.0, 1.0);
            // The hue runs from blue at 0.7 to orange at 0.1, and full brightness is reached at a
            // level of 0.625.
            tones.setPixelColor(x, y,
                                QColor::fromHsvF(float(0.7 - 0.6 * level), float(1 - 0.5 * level * level * level),
                                                 float(std::min(1.0, level * 1.6))));
        }
        // Starting from 0 makes every bar touch the middle line, so silence is drawn as a thin
        // stroke at row 22 of 44. Only the left channel is drawn.
        float low = 0, high = 0;
        for (std::size_t i = from; i < to; ++i)
        {
            low = std::min(low, sound.left[i]);
            high = std::max(high, sound.left[i]);
        }
        for (int y = int((1 - high) * waveHeight / 2); y <= int((1 - low) * waveHeight / 2) && y < waveHeight; ++y)
            wave.setPixelColor(x, y, QColor(120, 220, 160));
    }
    // The peak is written in decibels below full scale: 0.5 appears as -6.0.
    painter.drawText(box.adjusted(2, 0, 0, 0), Qt::AlignLeft | Qt::AlignTop,
                     QStringLiteral("%1  %2 s  %3 LUFS  peak %4")
                         .arg(heard.file.section('/', -1).section('.', 0, 0))
                         .arg(double(sound.Size()) / Rate, 0, 'f', 2)
                         .arg(heard.loudness, 0, 'f', 1)
                         .arg(20 * std::log10(heard.peak), 0, 'f', 1));
    painter.drawImage(box.topLeft() + QPoint(0, 20), tones);
    painter.drawImage(box.topLeft() + QPoint(0, 20 + tones.height()), wave);
}

// Puts either the music or the effects on one sheet, row by row, and saves it as a PNG under the
// given name.
void DrawAll(const char* name, bool music, int columns, QSize cell)
{
    QFontDatabase::addApplicationFont(":/fonts/Vazirmatn-Regular.ttf");
    std::vector<const Heard*> shown;
    for (const Heard& heard : All())
        if (heard.isMusic == music)
            shown.push_back(&heard);
    // Rounds up, so a last row that is only partly filled still gets its place: 11 sounds in 5
    // columns need 15 / 5 = 3 rows.
    const int rows = int(shown.size() + std::size_t(columns) - 1) / columns;
    QImage sheet(columns * (cell.width() + 8), rows * (cell.height() + 8), QImage::Format_RGB32);
    sheet.fill(QColor(8, 10, 18));
    QPainter painter(&sheet);
    QFont font("Vazirmatn");
    font.setPixelSize(14);
    painter.setFont(font);
    painter.setPen(Qt::white);
    // With 5 columns of cells 380 by 230, sound 7 lands in column 2 of row 1, at x = 2 * 388 + 4 =
    // 780 and y = 238 + 4 = 242.
    for (int i = 0; i < int(shown.size()); ++i)
        Draw(painter, QRect(QPoint(i % columns * (cell.width() + 8) + 4, i / columns * (cell.height() + 8) + 4), cell),
             *shown[std::size_t(i)]);
    // The painter has to let go of the sheet before it is saved.
    painter.end();
    QDir().mkpath(TOLVAR_PICTURES);
    EXPECT_TRUE(sheet.save(QStringLiteral(TOLVAR_PICTURES "/%1.png").arg(name)));
}
}

TEST(SoundsTest, EveryMomentOfTheGameHasItsSound)
{
    const SoundCatalog catalog;
    // The list below names 33 cues as well. A new cue needs this number raised, a line in that
    // list and a place in the balance test.
    EXPECT_EQ(catalog.All().size(), 33);
    for (const AudioCue* cue : {catalog.MenuMusic(),
                                catalog.LoadingMusic(),
                                catalog.FindMatchMusic(),
                                catalog.GameStartAmbience(),
                                catalog.MidGameAmbience(),
                                catalog.GameEnd(),
                                catalog.KickOff(),
                                catalog.HalfTimeEnd(),
                                catalog.GoalCheer(),
                                catalog.GoalBoo(),
                                catalog.Foul(),
                                catalog.Pass(),
                                catalog.Shoot(),
                                catalog.Chance(),
                                catalog.ChanceLost(),
                                catalog.Net(),
                                catalog.UiClick(),
                                catalog.ToggleOnOff(),
                                catalog.MenuPop(),
                                catalog.Fail(),
                                catalog.Purchase(),
                                catalog.LevelUp(),
                                catalog.IncreaseXp(),
                                catalog.CardPlacement(),
                                catalog.CardSelect(),
                                catalog.PackCardReveal(),
                                catalog.PackCardFloatingLoop(),
                                catalog.PackTear(),
                                catalog.PackWalkoutBackground(),
                                catalog.LuckyBoxAmbience(),
                                catalog.LuckyBoxUpgrade(),
                                catalog.LuckyBoxNoUpgrade(),
                                catalog.LuckyBoxOpen()})
        EXPECT_TRUE(cue);
}

TEST(SoundsTest, NothingClipsHumsOrStartsLate)
{
    for (const Heard& heard : All())
    {
        SCOPED_TRACE(qUtf8Printable(heard.file));
        // Ends the test on an empty sound, because the average and the last sample below need at
        // least one frame.
        ASSERT_GT(heard.sound.Size(), 0u);
        EXPECT_LT(heard.peak, 0.97);
        double sum = 0;
        // The sound's length stands for "not found yet". The sound begins at the first sample
        // louder than a fiftieth of its peak: 0.01 for a peak of 0.5.
        std::size_t begin = heard.sound.Size();
        for (std::size_t i = 0; i < heard.sound.Size(); ++i)
        {
            sum += heard.sound.left[i];
            if (begin == heard.sound.Size() && std::abs(heard.sound.left[i]) > heard.peak / 50)
                begin = i;
        }
        EXPECT_LT(std::abs(sum / double(heard.sound.Size())), 0.001) << "a constant push on the loudspeaker";
        if (!heard.loops)
        {
            // This cue has a start time of its own in the catalogue, so its 30 ms are counted from
            // there.
            const double start = heard.cue == "luckyBoxOpen" ? SoundCatalog().LuckyBoxOpenStartTime : 0;
            EXPECT_LT(double(begin) / Rate, start + 0.03) << "it answers a touch";
            EXPECT_LT(std::abs(heard.sound.left.back()), 0.002) << "it ends in silence";
        }
    }
}

TEST(SoundsTest, EverySoundHasItsPlaceInTheBalance)
{
    struct Place
    {
        double least, most; // LUFS
        std::vector<std::string> cues;
    };
    // Loudness ranges by kind of sound. Half a unit is allowed on either side, so goalCheer passes
    // from -15.5 to -12.5.
    const Place places[] = {
        {-15, -13, {"goalCheer"}},
        {-25, -16, {"goalBoo", "gameEnd", "halfTimeEnd", "kickOff", "foul", "shoot", "chance", "chanceLost", "net", "levelUp", "luckyBoxOpen"}},
        {-18, -16, {"packCardReveal", "packWalkoutBackground"}},
        {-21, -19, {"menuMusic", "findMatchMusic"}},
        {-26,
         -21,
         {"loadingMusic", "gameStartAmbience", "midGameAmbience", "packCardFloatingLoop", "luckyBoxAmbience"}},
        {-26, -20, {"purchase", "fail", "increaseXp", "packTear", "luckyBoxUpgrade", "luckyBoxNoUpgrade"}},
        // So short that the measure takes them for softer than they are.
        {-32, -24, {"uiClick", "toggleOnOff", "menuPop", "cardSelect", "cardPlacement", "pass"}},
    };
    for (const Heard& heard : All())
    {
        SCOPED_TRACE(qUtf8Printable(heard.file));
        const auto place = std::ranges::find_if(
            places, [&](const Place& place) { return std::ranges::count(place.cues, heard.cue) > 0; });
        // A cue that no row names stops the test here, before the missing place is read.
        ASSERT_NE(place, std::end(places));
        EXPECT_GE(heard.loudness, place->least - 0.5);
        EXPECT_LE(heard.loudness, place->most + 0.5);

        // A phone plays next to nothing below this.
        Sound small = heard.sound;
        CutDeep(small, 350, false);
        const Loudness onPhone(small);
        // Without its low notes a sound may lose less than 7 units: one at -20 must stay above
        // -27.
        EXPECT_GT(heard.loops ? onPhone.Whole() : onPhone.Loudest(), heard.loudness - 7);
    }
}

TEST(SoundsTest, LoopsHaveNoSeam)
{
    for (const Heard& heard : All())
    {
        if (!heard.loops)
            continue;
        // A click is a bend that the sound before it does not have.
        const auto& wave = heard.sound.left;
        const std::size_t size = wave.size();
        // The second difference of three neighbouring samples, with the index wrapping from the
        // end to the start. 0.1, 0.2, 0.3 gives 0, while 0.1, 0.2, 0.1 gives 0.2.
        const auto bend = [&](std::size_t i) {
            return std::abs(wave[i % size] - 2 * wave[(i + 1) % size] + wave[(i + 2) % size]);
        };
        // The sharpest bend in the last 0.2 seconds. The loop stops before the index would wrap,
        // so the seam isn't measured against itself.
        float before = 0;
        for (std::size_t i = size - Frames(0.2); i + 2 < size; ++i)
            before = std::max(before, bend(i));
        // These two are the only triples that reach across the seam. They may exceed the bends
        // before it by 3 percent of the peak.
        EXPECT_LE(std::max(bend(size - 2), bend(size - 1)), before + 0.03 * heard.peak) << qUtf8Printable(heard.file);
        const auto level = [&](std::size_t at) {
            // Not quite 0, so that the logarithm stays finite in full silence.
            double energy = 1e-9;
            for (std::size_t i = 0; i < Frames(0.05); ++i)
                energy += std::pow(wave[(at + i) % size], 2);
            return 10 * std::log10(energy);
        };
        // The stretch of 50 ms lies half before and half after the seam. It may be up to 25 dB
        // softer than the middle of the loop.
        EXPECT_GT(level(size - Frames(0.025)), level(size / 2) - 25) << "no hole: " << qUtf8Printable(heard.file);
    }
}

TEST(SoundsTest, TheMenuTakesOverTheLoadingMusicInTheMiddleOfABar)
{
    // The result of the search is used unchecked, so both names must be in the catalogue. Lengths
    // are compared in frames, which makes a difference of a single one count.
    const auto lengthOf = [](const char* cue) { return std::ranges::find(All(), cue, &Heard::cue)->sound.Size(); };
    EXPECT_EQ(lengthOf("loadingMusic"), lengthOf("menuMusic"));
}

TEST(SoundsTest, TheLoudestMomentOfAMatchStaysClear)
{
    FrameLoop frames;
    // The loopback device lets the test take back the mixed samples.
    AudioOutput output(AudioOutput::Device::Loopback);
    FakeLogger logger;
    AssetCatalogClipLoader loader(logger);
    SeededRandom random(1);
    AudioService audio(AudioMixerConfig(output), loader, logger, random);
    const SoundCatalog catalog;
    Forget(audio.PlayMusicAsync(catalog.MidGameAmbience(), 0, {}, 0));
    // The clip is loaded in the background, so the effects wait until the ambience is really
    // playing.
    ASSERT_TRUE(RunUntil([&] { return audio.CurrentMusicCue() != nullptr; }));
    // Throws away what has been heard so far, so that only the mix with the effects is counted.
    output.TakeHeard();
    for (const AudioCue* cue : {catalog.Shoot(), catalog.GoalCheer(), catalog.KickOff(), catalog.UiClick()})
        audio.PlaySfx(cue);
    frames.Advance(3);
    const std::vector<short> heard = output.TakeHeard();
    const auto clipped = std::ranges::count_if(heard, [](short sample) { return std::abs(int(sample)) > 32700; });
    // A few samples near full scale are tolerated. The line below makes sure that the mix wasn't
    // simply silent: 8000 is about a quarter of full scale.
    EXPECT_LT(clipped, 20);
    EXPECT_GT(*std::ranges::max_element(heard), 8000);
}

TEST(SoundsTest, TheLoadingMusicPlaysFromTheFirstMoment)
{
    FrameLoop frames;
    FakeLogger logger;
    MemoryPreferences preferences;
    SeededRandom random(1);
    Container container;
    container.Instance(preferences).As<IPreferences>();
    container.Instance(logger).As<IRestLogger>();
    container.Instance(random).As<IRandom>();
    SettingsInstaller::InstallBindings(container);
    SoundInstaller::InstallBindings(container);
    // The test doesn't ask for any music itself: the loading music has to come from this call.
    SoundInstaller::Start(container);
    auto& audio = container.Get<IAudioService>();
    const AudioCue* loading = container.Get<SoundCatalog>().LoadingMusic();
    EXPECT_TRUE(RunUntil([&] { return audio.CurrentMusicCue() == loading; }));
    EXPECT_GT(audio.MusicPlaybackTime(), 0.9) << "it has faded in";
    EXPECT_EQ(logger.Count("warn") + logger.Count("error"), 0);
}

// Fails only if a sheet can't be saved. Whether the sounds look right is left to the person who
// opens the pictures.
TEST(SoundsTest, PicturesOfAllSounds)
{
    DrawAll("sounds-music", true, 1, {1100, 300});
    DrawAll("sounds-effects", false, 5, {380, 230});
}

// Reading from the middle of a streamed clip must give the same samples as cutting them out of a
// full read.
TEST(SoundsTest, MusicIsDecodedFromAnyPlaceOn)
{
    static const SoundCatalog catalog;
    const AudioClipPointer music = AudioClip::Load(AssetCatalog::SoundFile(catalog.MenuMusic()->LoadKey));
    ASSERT_TRUE(music);
    EXPECT_TRUE(music->samples.empty()) << "a whole one would fill a phone's memory";
    const std::vector<short> whole = music->Read(0, music->Count());
    // The places count samples, not frames. Dividing by 4 before doubling keeps the middle one
    // even, so it falls on a left sample: 1000002 gives 500000. The last place needs music of more
    // than 400000 samples.
    for (const std::size_t from : {std::size_t(44100), whole.size() / 4 * 2, whole.size() - 400000})
        EXPECT_EQ(music->Read(from, 5000),
                  std::vector<short>(whole.begin() + long(from), whole.begin() + long(from) + 5000))
            << from;
}
