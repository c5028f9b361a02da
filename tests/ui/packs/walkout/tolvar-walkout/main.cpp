/*
 * Builds the walkout's stage from its QML, fills it with sample cards and emblems, and drives it
 * by a frame loop. `main` picks one of three ways: measuring, writing strips or playing in a
 * window. The first two use a `Hall`, whose clock is advanced by hand and whose sound is silent;
 * the third uses a `Window` that passes taps and keys on to the show. In each of them the stage is
 * dressed before it plays, and the frame loop is made before the stage and outlives it.
 */
#include "engine/audio/AudioOutput.h"
#include "engine/elements/TextElement.h"
#include "engine/look/Look.h"
#include "engine/window/GameWindow.h"
#include "foundation/audio/SoundServices.h"
#include "tests/support/FakeLogger.h"
#include "tests/support/SomeCards.h"
#include "ui/ScreensInstaller.h"
#include "ui/packs/walkout/PackWalkoutDirector.h"
#include "ui/packs/walkout/stage/WalkoutColors.h"

#include <QCommandLineParser>
#include <QDir>
#include <QGuiApplication>
#include <QKeyEvent>
#include <QPainter>
#include <QQmlComponent>

#include <cstdio>

// The walkout by itself: plays it in a window, from any moment and at any speed, or writes strips of pictures of its
// beats.

namespace {
/// The sounds and the stage, dressed for one show.
class Theatre
{
public:
    explicit Theatre(QQuickItem* place, bool isSilent)
    {
        container.Instance<FakeLogger>(logger).As<IRestLogger>();
        container.Single<UnseededRandom>().As<IRandom>();
        // The silent output has to be in the container before the sounds are installed and the
        // audio service is fetched from it.
        if (isSilent)
            container.Instance(silence);
        SoundInstaller::InstallBindings(container);
        ScreensInstaller::InstallBindings(container);
        PrepareLook(engine);
        QQmlComponent component(&engine,
                                QUrl(QStringLiteral("qrc:/Screens/Packs/packs/walkout/stage/WalkoutStage.qml")));
        director.reset(qobject_cast<PackWalkoutDirector*>(component.create()));
        // Without a stage nothing here can work, so a QML error ends the program with its text.
        if (!director)
            qFatal("%s", qUtf8Printable(component.errorString()));
        // This sets the visual parent only. The director still belongs to the `unique_ptr`.
        director->setParentItem(place);
        LayOutRightToLeft(director.get());
        director->Inject(logger, container.Get<IAudioService>(), container.Get<SoundCatalog>());
    }
    // The tier has to be gold, silver or bronze: its index becomes the colour tier and also picks
    // the card, from `SomeCard(4)` for gold to `SomeCard(6)` for bronze. `missing` is the
    // lower-case name of an emblem, or empty when all are shown.
    void Dress(const QString& tier, const QString& missing)
    {
        const QStringList tiers{"gold", "silver", "bronze"};
        director->property("lights").value<WalkoutColors*>()->SetTier(WalkoutColors::Tier(tiers.indexOf(tier)));
        auto* card = director->property("card").value<QQuickItem*>();
        auto* face = card->property("face").value<QQuickItem*>();
        const PlayerCardPointer player = SomeCard(4 + int(tiers.indexOf(tier)));
        face->property("banner").value<ImageElement*>()->SetSource(":/cards/" + tier + ".svg");
        face->property("photo").value<ImageElement*>()->SetSource(player->PhotoUrl);
        face->property("nameText").value<TextElement*>()->SetText(player->DisplayName);
        face->property("ratingText")
            .value<TextElement*>()
            ->SetText(tier == "gold"     ? "94"
                      : tier == "silver" ? "75"
                                         : "58");
        const auto* gift = director->property("gift").value<RewardCurrencyElement*>();
        gift->icon->SetSource(":/prizes/token.svg");
        gift->amountText->SetText("250");
        const std::pair<const char*, const char*> emblems[] = {
            {"Flag", ":/flags/ir.svg"}, {"League", ":/medallions/disc-gold.svg"}, {"Club", ":/club/logos/3.svg"}};
        for (const auto& [name, source] : emblems)
        {
            // Each emblem appears in four places, whose property names are made from its name:
            // "Flag" gives `flag` on the card, and `flagHeader`, `rowFlag` and `barFlag` on the
            // director. A missing one gets an empty source in all four, so that the show meets the
            // same gap everywhere.
            const QString lower = QString::fromLatin1(name).toLower();
            const QString shown = missing == lower ? QString() : QString::fromLatin1(source);
            const auto set = [&](QObject* owner, const QString& property) {
                owner->property(qPrintable(property)).value<ImageElement*>()->SetSource(shown);
            };
            set(card, lower);
            set(director.get(), lower + "Header");
            set(director.get(), QStringLiteral("row") + name);
            set(director.get(), QStringLiteral("bar") + name);
        }
    }
    void Play(bool isDuplicate)
    {
        director->Prepare(isDuplicate);
        // A replay can begin while the last show still runs, so that one is cancelled first. A
        // cancelled source stays cancelled, which is why the new show needs a fresh one.
        stop.Cancel();
        stop = CancellationSource();
        // The task is not awaited: `Play` returns at once and the show goes on with the frame
        // loop.
        Forget(director->PlayAsync(stop.Token()));
    }

private:
    // The order of these members matters. The logger and the silent output are handed to the
    // container and so are declared before it, to be destroyed after it.
    FakeLogger logger;
    AudioOutput silence{AudioOutput::Device::Silent};
    Container container;
    QQmlEngine engine;
    CancellationSource stop;

public:
    // Declared last and therefore destroyed first, while the QML engine that created it and the
    // services it was given still exist.
    std::unique_ptr<PackWalkoutDirector> director;
};

class Window : public GameWindow
{
public:
    // Not owned. The handlers below use it without a check, so it has to be set before the window
    // can receive input.
    Theatre* theatre = nullptr;
    bool isDuplicate = false;

protected:
    void mousePressEvent(QMouseEvent*) override { theatre->director->SkipCurrentStep(); }
    void keyPressEvent(QKeyEvent* event) override
    {
        FrameLoop& frames = FrameLoop::Current();
        switch (event->key())
        {
        case Qt::Key_P:
            // Any speed above 0 pauses, and a pause ends at normal speed: whoever stops at 4 goes
            // on at 1.
            return frames.SetTimeScale(frames.TimeScale() > 0 ? 0 : 1);
        case Qt::Key_Up:
            // Doubling ends at 8. While paused it changes nothing, since twice 0 is 0.
            return frames.SetTimeScale(std::min(frames.TimeScale() * 2, 8.0));
        case Qt::Key_Down:
            return frames.SetTimeScale(frames.TimeScale() / 2);
        case Qt::Key_R:
            return theatre->Play(isDuplicate);
        default:
            GameWindow::keyPressEvent(event);
        }
    }
};

/// Moments of one show, in seconds since its beginning. The taps lead on to the next beat.
struct Strip
{
    QString name;
    // In ascending order, because the clock in `Write` runs only forwards.
    std::vector<double> moments;
    // Also ascending: `Write` goes through them with a single index. They are times on the clock,
    // not positions in the show, which a tap moves ahead.
    std::vector<double> taps;
    bool isDuplicate = false;
};

// Spreads the moments evenly with both ends included: `Even(0.1, 1.18, 10)` has steps of 1.08 / 9
// = 0.12. The count has to be at least 2, as it is divided by one less.
std::vector<double> Even(double from, double to, int count)
{
    std::vector<double> moments;
    for (int i = 0; i < count; ++i)
        moments.push_back(from + (to - from) * i / (count - 1));
    return moments;
}

const std::vector<Strip>& Strips()
{
    // Built on the first call and then shared. In the strips that begin with "skip", the first
    // picture is taken 0.02 seconds before the last tap, so that it shows the state the skip
    // starts from; the rest follow the jump for half a second. Each earlier tap brings the show
    // one beat further, so "skip-league" needs three.
    static const std::vector<Strip> strips{
        {"film", {0.25, 0.60, 0.95, 1.20, 1.25, 1.31, 1.41, 1.50, 1.62, 2.10, 2.50, 2.74, 3.20,
                  3.86, 4.62, 5.06, 5.22, 5.75, 6.70, 7.20, 7.44, 7.58, 8.78, 9.50, 10.90}},
        {"charge", Even(0.1, 1.18, 10)},
        {"shatter", Even(1.2, 2.1, 15)},
        {"nationality", Even(2.42, 3.4, 10)},
        {"league", Even(3.72, 4.9, 10)},
        {"club", Even(4.96, 6.3, 10)},
        {"build", Even(6.46, 7.4, 10)},
        {"reveal", Even(7.42, 8.2, 15)},
        {"ribbons", Even(8.2, 10, 15)},
        {"duplicate", Even(2.3, 6.5, 15), {}, true},
        {"skip-shatter", Even(0.48, 1.0, 10), {0.5}},
        {"skip-nationality", Even(0.48, 1.0, 10), {0.4, 0.5}},
        {"skip-league", Even(0.78, 1.3, 10), {0.2, 0.4, 0.8}},
        {"skip-club", Even(0.98, 1.5, 10), {0.2, 0.4, 0.6, 1.0}},
        {"skip-build", Even(0.98, 1.5, 10), {0.2, 0.4, 0.6, 0.8, 1.0}},
        {"skip-reveal", Even(1.18, 1.7, 10), {0.2, 0.4, 0.6, 0.8, 1.0, 1.2}},
        {"skip-end", Even(1.38, 1.9, 10), {0.2, 0.4, 0.6, 0.8, 1.0, 1.2, 1.4}},
    };
    return strips;
}

/// A window with the stage in it, without sound, whose clock turns when it is told to.
struct Hall
{
    explicit Hall(QSize size) : theatre(&canvas, true)
    {
        window.resize(size);
        canvas.setParentItem(window.contentItem());
        // Scaling from the default centre would push the canvas out of the window's corner.
        canvas.setTransformOrigin(QQuickItem::TopLeft);
        canvas.setScale(size.width() / GameWindow::canvasWidth);
        // The canvas is as much larger as it is scaled down, so it fills the window exactly: at a
        // scale of 0.5, a window 900 wide holds a canvas 1800 wide.
        canvas.setSize(QSizeF(size) / canvas.scale());
        theatre.director->setSize(canvas.size());
    }
    // The loop comes first, so that it is there while the stage is built. The theatre comes last
    // and goes first, before the canvas and the window it is drawn in.
    FrameLoop frames;
    QQuickWindow window;
    QQuickItem canvas;
    Theatre theatre;
};

/// Draws one strip after the other in a window of its own.
void Write(const Strip& strip, const QString& tier, const QString& missing, QSize size, const QString& folder)
{
    // A new hall for each strip starts the clock at zero again and leaves nothing over from the
    // strip before.
    Hall hall(size);
    FrameLoop& frames = hall.frames;
    QQuickWindow& window = hall.window;
    Theatre& theatre = hall.theatre;
    theatre.Dress(tier, missing);
    theatre.Play(strip.isDuplicate);
    window.show();

    const QSize cell = size / 3;
    constexpr int columns = 5;
    // Rounded up: 10 moments need 2 rows, and 11 would need 3.
    const int rows = (int(strip.moments.size()) + columns - 1) / columns;
    QImage sheet(columns * (cell.width() + 4), rows * (cell.height() + 4), QImage::Format_RGB32);
    sheet.fill(Qt::black);
    QPainter painter(&sheet);
    painter.setRenderHint(QPainter::SmoothPixmapTransform);
    QFont font(QStringLiteral("Vazirmatn"));
    font.setPixelSize(20);
    painter.setFont(font);
    painter.setPen(Qt::white);
    std::size_t tap = 0;
    for (int i = 0; i < int(strip.moments.size()); ++i)
    {
        const double moment = strip.moments[std::size_t(i)];
        // Goes forward in steps of at most a sixtieth, cut short so that the clock stops exactly
        // at the next tap or picture. With a tap at 0.5 and the clock at 0.4967, the step is
        // 0.0033. The tolerance of 1e-6 absorbs the rounding of the summed steps, which could
        // otherwise leave a moment just out of reach.
        while (frames.GameTime() < moment - 1e-6)
        {
            const double next = tap < strip.taps.size() ? std::min(moment, strip.taps[tap]) : moment;
            frames.Update(std::min(1.0 / 60, next - frames.GameTime()));
            if (tap < strip.taps.size() && frames.GameTime() >= strip.taps[tap] - 1e-6)
            {
                theatre.director->SkipCurrentStep();
                ++tap;
            }
        }
        // Lets Qt handle what the frames have posted before the picture is taken.
        QCoreApplication::processEvents();
        const QImage picture = window.grabWindow();
        // Gives names like "film-gold-03.png". The two digits keep the files in order when sorted
        // by name.
        const QString name = QStringLiteral("%1/%2-%3-%4.png").arg(folder, strip.name, tier).arg(i, 2, 10, QChar('0'));
        picture.save(name);
        // Picture 7 lands in column 2 of row 1. With cells of 300 by 650 and gaps of 4, that is
        // 608 from the left and 654 from the top.
        const QPoint corner(i % columns * (cell.width() + 4), i / columns * (cell.height() + 4));
        painter.drawImage(QRect(corner, cell), picture);
        // Labels the picture with the show's own position, which runs ahead of the clock after a
        // tap. Once the show is over, the clock's moment stands in for it.
        painter.drawText(
            corner + QPoint(8, 24),
            QStringLiteral("%1").arg(theatre.director->IsPlaying() ? theatre.director->Position() : moment, 0, 'f', 2));
    }
    // The painter has to let go of the sheet before it is saved.
    painter.end();
    sheet.save(QStringLiteral("%1/%2-%3.png").arg(folder, strip.name, tier));
}

/// Plays the show in a real window as fast as it can be drawn, and says how long a frame of each beat takes.
void Measure(QGuiApplication& application, QSize size)
{
    Hall hall(size);
    FrameLoop& frames = hall.frames;
    QQuickWindow& window = hall.window;
    Theatre& theatre = hall.theatre;
    theatre.Dress("gold", {});
    theatre.Play(false);
    // Each beat with the moment it ends, in ascending order. The last one ends the measurement.
    const std::pair<const char*, double> beats[] = {{"charge", 1.21}, {"shatter", 2.4}, {"nationality", 3.7},
                                                    {"league", 4.95}, {"club", 6.46},   {"build", 7.42},
                                                    {"reveal", 8.2},  {"ribbons", 10},  {"rest", 11}};
    std::size_t beat = 0;
    std::vector<double> times;
    QElapsedTimer clock;
    // Each frame moves the show by a fortieth of a second, however long it took to draw. Slow and
    // fast machines therefore draw the same frames, about 440 for the 11 seconds.
    QObject::connect(&window, &QQuickWindow::afterAnimating, &application, [&] { frames.Update(1.0 / 40); });
    // The signal can come from the render thread. Queued to the application, the handler runs on
    // the main thread, where the frame loop and the lists are used.
    QObject::connect(
        &window, &QQuickWindow::frameSwapped, &application,
        [&] {
            // The first frame has nothing to be measured from and just starts the clock.
            if (clock.isValid())
                times.push_back(double(clock.nsecsElapsed()) / 1e6);
            if (frames.GameTime() >= beats[beat].second)
            {
                // The median, so that a single slow frame doesn't distort the beat.
                std::ranges::sort(times);
                std::printf("%s %.1f\n", beats[beat].first, times[times.size() / 2]);
                std::fflush(stdout);
                times.clear();
                if (++beat == std::size(beats))
                    return application.quit();
            }
            // Started after the sorting and printing, to keep them out of the next frame's time.
            clock.start();
            // Asks for the next frame. Without this a still picture would not be drawn again and
            // the measurement would stop.
            window.update();
        },
        Qt::QueuedConnection);
    window.show();
    application.exec();
}
}

int main(int argc, char** argv)
{
    QGuiApplication application(argc, argv);
    QCommandLineParser options;
    QStringList names;
    for (const Strip& strip : Strips())
        names << strip.name;
    options.setApplicationDescription(
        "Plays the walkout. A tap skips; P pauses, up and down change the speed, R plays it "
        "again.\nStrips: " +
        names.join(", "));
    options.addHelpOption();
    options.addOptions({{"tier", "gold, silver or bronze.", "tier", "gold"},
                        {"duplicate", "The club has the player already."},
                        {"missing", "An emblem without a picture: flag, league or club.", "emblem"},
                        {"from", "Begins there.", "seconds", "0"},
                        {"speed", "How many times as fast as normal.", "times", "1"},
                        {"measure", "Says how many milliseconds a frame of each beat takes."},
                        {"height", "Of a window 900 wide.", "pixels", "1950"},
                        {"strips", "Writes strips of pictures into the folder instead.", "folder"}});
    options.addPositionalArgument("strips", "Which; all without a name.", "[strip...]");
    // Ends the program itself on `--help` or an unknown option.
    options.process(application);
    const QSize size(900, options.value("height").toInt());

    // Measuring goes before strips when both are asked for.
    if (options.isSet("measure"))
    {
        Measure(application, size);
        return 0;
    }
    if (options.isSet("strips"))
    {
        QDir().mkpath(options.value("strips"));
        // A name that matches no strip writes nothing.
        for (const Strip& strip : Strips())
            if (options.positionalArguments().isEmpty() || options.positionalArguments().contains(strip.name))
                Write(strip, options.value("tier"), options.value("missing"), size, options.value("strips"));
        return 0;
    }

    // Made before the window and the theatre and destroyed after them. The key handler reaches it
    // through `FrameLoop::Current()`.
    FrameLoop frames;
    Window window;
    window.resize(size);
    Theatre theatre(window.Layer(WindowLayer::Pages), false);
    theatre.director->setSize(window.Layer(WindowLayer::Pages)->size());
    theatre.Dress(options.value("tier"), options.value("missing"));
    window.theatre = &theatre;
    window.isDuplicate = options.isSet("duplicate");
    window.show();
    window.Run();
    // A speed of 0 opens the show paused; P then starts it.
    frames.SetTimeScale(options.value("speed").toDouble());
    theatre.Play(window.isDuplicate);
    // The jump comes after `Play`, since it moves a show that has already begun.
    if (const double from = options.value("from").toDouble(); from > 0)
        theatre.director->JumpTo(from);
    return application.exec();
}
