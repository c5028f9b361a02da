#pragma once

#include "foundation/widgets/PressScale.h"
#include "foundation/widgets/UISparkBurst.h"
#include "foundation/widgets/WidgetBehaviour.h"
#include "ui/mainmenu/play/LeagueSections.h"

/// Lets a section of the play tab come in each time it is activated: it fades in, its cards rise, light flares up and
/// runs over the button. Then it breathes until the section leaves the screen, which puts everything back at rest.
///
/// Put into the section, it acts upon it.
class PlaySectionAnimatorBase : public WidgetBehaviour
{
    Q_OBJECT
    ELEMENT(LeagueSectionPresenterBase, presenter)
    ELEMENT(QQuickItem, glow)
    ELEMENT(QQuickItem, flash)
    ELEMENT(QQuickItem, sweepStreak)
    Q_PROPERTY(double riseDistance MEMBER riseDistance)
public:
    explicit PlaySectionAnimatorBase(QQuickItem* parent = nullptr) : WidgetBehaviour(parent) {}

protected:
    void OnCreated() override;
    void OnDisabled() override;

    // What each section adds.
    virtual void CaptureRestState() {}
    virtual void ApplyExtraPreState() {}
    virtual void RestoreExtra() {}
    virtual void BeginEntrance() { PlayEntrance(); }
    virtual double RiseDelay(int) const { return 0; }
    virtual void BuildEntrance(Sequence& sequence) = 0;
    virtual void OnIdleStarted() {}
    virtual void OnIdleBeat(int) { PlaySweep(); }
    virtual void KillExtra() {}

    void RegisterRise(QQuickItem* item) { risers.push_back(item); }
    void PlayEntrance();
    void PlaySweep();
    void AddFlash(Sequence& sequence, double at);
    void AddGlow(Sequence& sequence, double at);
    void AddSweep(Sequence& sequence, double at);

    /// How an item looks when nothing moves it.
    struct Rest
    {
        QQuickItem* item = nullptr;
        double scale = 1;
        double opacity = 1;
        explicit Rest(QQuickItem* item = nullptr);
        void Restore() const;
        void Set(double scaleFactor, double newOpacity) const;
    };

private:
    void CaptureRest();
    void HandleActivated();
    void KillAll();
    void ApplyPreState();
    void RestoreRest();
    void StartIdle();
    void Park();

    double riseDistance = 150;
    std::vector<QQuickItem*> risers;
    bool captured = false;
    Rest group;
    Rest glowRest;
    Rest flashRest;
    Sequence entrance = Sequence::None();
    Sequence idle = Sequence::None();
    Tween glowPulse;
    Tween sweep;
    Subscription activations;
};

/// The season's section: the opponent's crest is stamped onto its plinth, and his strength counts up.
class ActiveLeagueSectionAnimator : public PlaySectionAnimatorBase
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(ActiveLeagueSectionView, view)
    ELEMENT(QQuickItem, nextMatchCard)
    ELEMENT(QQuickItem, tableCard)
    ELEMENT(QQuickItem, manageLineupCard)
    ELEMENT(ImageElement, opponentCrest)
    ELEMENT(QQuickItem, leagueLogo)
    ELEMENT(TextElement, opponentPowerTxt)
public:
    explicit ActiveLeagueSectionAnimator(QQuickItem* parent = nullptr) : PlaySectionAnimatorBase(parent) {}
    ~ActiveLeagueSectionAnimator() override { crestWait.Cancel(); }

protected:
    void CaptureRestState() override;
    void ApplyExtraPreState() override;
    void RestoreExtra() override;
    void BeginEntrance() override;
    double RiseDelay(int index) const override { return index > 0 ? 0.08 : 0; }
    void BuildEntrance(Sequence& sequence) override;
    void KillExtra() override { crestWait.Cancel(); }

private:
    Task<> WaitForCrestAsync(Until stopped);

    Rest crest;
    Rest logo;
    Rest power;
    CancellationSource crestWait;
};

/// The end of a season: cups in a shower of sparks, and stars that twinkle.
class FinishedLeagueSectionAnimator : public PlaySectionAnimatorBase
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(QQuickItem, panelRoot)
    ELEMENT(QQuickItem, button)
    ELEMENT(QQuickItem, title)
    ELEMENT(QQuickItem, subtitle)
    ELEMENT(UISparkBurst, burst)
    ELEMENT(QQuickItem, stars) // holds those that twinkle
public:
    explicit FinishedLeagueSectionAnimator(QQuickItem* parent = nullptr) : PlaySectionAnimatorBase(parent) {}

protected:
    void CaptureRestState() override;
    void ApplyExtraPreState() override;
    void RestoreExtra() override;
    void BuildEntrance(Sequence& sequence) override;
    void OnIdleStarted() override;
    void KillExtra() override;

private:
    void Twinkle(std::size_t index, double delay);

    std::vector<Tween> twinkles; // one for each star
    Rest titleRest;
    Rest subtitleRest;
    Rest buttonRest;
    std::vector<Rest> starRests;
    UnseededRandom random; // Looks only.
};

/// No league yet: the card nudges now and then, unless a finger lies on it.
class NoLeagueSectionAnimator : public PlaySectionAnimatorBase
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(QQuickItem, card)
    ELEMENT(QQuickItem, label)
    ELEMENT(ButtonElement, pressed)
public:
    static constexpr int nudgeEvery = 2;
    explicit NoLeagueSectionAnimator(QQuickItem* parent = nullptr) : PlaySectionAnimatorBase(parent) {}

protected:
    void CaptureRestState() override;
    void ApplyExtraPreState() override;
    void RestoreExtra() override;
    void BuildEntrance(Sequence& sequence) override;
    void OnIdleBeat(int beat) override;
    void KillExtra() override;

private:
    Rest labelRest;
    Tween nudge;
};
