#pragma once

#include "engine/elements/ImageElement.h"
#include "engine/elements/TextElement.h"
#include "engine/motion/Tween.h"
#include "engine/random/Random.h"
#include "foundation/audio/IAudioService.h"
#include "foundation/audio/SoundCatalog.h"

/// The show that passes the time before a half: two clubs charge in from their sides, clash, wait, and dash out. Its
/// stage belongs to the template; here it moves.
///
///     show.Prepare(824, 796, red, blue);
///     co_await show.PlayAsync(7, Done(), token);
class MatchShowAnimator : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(QQuickItem, contentRoot)
    ELEMENT(QQuickItem, leagueLogo)
    // A side: its blade, its crest, and what is written on it.
    ELEMENT(QQuickItem, homeColumn)
    ELEMENT(ImageElement, homeCrest)
    ELEMENT(QQuickItem, homeName)
    ELEMENT(TextElement, homeNumber)
    ELEMENT(QQuickItem, homeShade) // on which the words can be read
    ELEMENT(QQuickItem, homeTrails)
    ELEMENT(QQuickItem, awayColumn)
    ELEMENT(ImageElement, awayCrest)
    ELEMENT(QQuickItem, awayName)
    ELEMENT(TextElement, awayNumber)
    ELEMENT(QQuickItem, awayShade)
    ELEMENT(QQuickItem, awayTrails)
    // Where they meet.
    ELEMENT(QQuickItem, centreBadge)
    ELEMENT(QQuickItem, burst)
    ELEMENT(QQuickItem, seam)
    ELEMENT(QQuickItem, flash) // into the next screen
    ELEMENT(TextElement, message)
    ELEMENT(TextElement, progressPercent)
    Q_PROPERTY(double progress READ Progress NOTIFY progressChanged)
    Q_PROPERTY(double whiteness READ Whiteness NOTIFY progressChanged) // of the bar, as it bursts
    Q_PROPERTY(bool playsMusic MEMBER playsMusic)
    Q_PROPERTY(bool whistles MEMBER whistles) // as the clubs dash out
public:
    static constexpr double KickoffDuration = 0.8;
    static constexpr double CrestReadyTimeout = 1.5;

    explicit MatchShowAnimator(QQuickItem* parent = nullptr) : VisualElement(parent) {}
    ~MatchShowAnimator() override { Stop(); }

    void Inject(IAudioService& audioService, const SoundCatalog& catalog)
    {
        audio = &audioService;
        sounds = &catalog;
    }
    /// The pose from which it begins. The numbers are counted up to.
    void Prepare(int home, int away, const QColor& homeColor, const QColor& awayColor);
    /// A new tip rises into place; the same one stays.
    void SetMessage(const QString& text);
    /// Ends normally, also when it is cancelled. The clubs wait, breathing, until the time is spent and `ready` has
    /// ended. They don't leave when that one was cancelled.
    Task<> PlayAsync(double totalDuration, Task<> ready, Until stopped);
    void Stop();

    double Progress() const { return progress; }
    double Whiteness() const { return whiteness; }

Q_SIGNALS:
    void progressChanged();

private:
    struct Side
    {
        QQuickItem* column;
        ImageElement* crest;
        QQuickItem* name;
        TextElement* number;
        QQuickItem* shade;
        QQuickItem* trails;
        int goal;
        QColor color;
        double direction; // home stands, and comes in, on the right
    };
    std::array<Side, 2> Sides() const;
    Sequence BuildOpening();
    Sequence BuildClash();
    Sequence BuildKickoff();
    Task<> PlaySequenceAsync(Sequence sequence, CancellationToken token);
    void StartIdle();
    void StopIdle();
    void StartProgress(double seconds);
    void ApplyProgress(double value);
    void SetWhiteness(double value);
    void PlaySfx(const AudioCue* (SoundCatalog::*cue)() const) const;

    IAudioService* audio = nullptr;
    const SoundCatalog* sounds = nullptr;
    UnseededRandom random;
    bool playsMusic = false;
    bool whistles = false;
    int numbers[2] = {};
    QColor colors[2];
    double progress = 0;
    double whiteness = 0;
    int lastDecile = 0;
    QString currentMessage;
    Sequence running = Sequence::None();
    Sequence messageChange = Sequence::None();
    Tween filling;
    std::vector<Tween> idle;
};
