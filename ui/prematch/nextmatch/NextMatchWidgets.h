/*
 * Declares the widgets that make up the page: the club panels, the issue rows, the drawer that
 * holds them, the readiness bar and the player rows. Each takes its data through one or more
 * setters and shows it through read-only properties, whose change signals tell QML when to read
 * again. Values that move in steps, such as the bar's fill or the frame's alpha, have a signal of
 * their own where the rest need not be read again.
 */
#pragma once

#include "engine/elements/ButtonElement.h"
#include "engine/elements/ImageElement.h"
#include "engine/elements/TextElement.h"
#include "engine/motion/Tween.h"
#include "foundation/images/ImageLoadHandle.h"
#include "ui/prematch/nextmatch/NextMatchRows.h"

#include <QStringList>

// What a club panel shows. Address and category together decide whether the logo has to be loaded
// again.
struct NextMatchTeamInfo
{
    QString Name;
    QString LogoUrl;
    QString LogoCategory;
    int Power = 0;
    QColor Color;
    int Rank = 0; // below 1: none
    std::vector<QString> Form;
};

/// One of the two clubs that meet.
class NextMatchTeamPanel : public GroupElement
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(ImageElement, logoImg)
    Q_PROPERTY(QString clubName READ ClubName NOTIFY changed)
    Q_PROPERTY(QString power READ Power NOTIFY changed)
    Q_PROPERTY(QString rank READ Rank NOTIFY changed)
    Q_PROPERTY(QStringList form READ Form NOTIFY changed)
    Q_PROPERTY(QColor clubColor READ ClubColor NOTIFY changed)
    Q_PROPERTY(QColor powerColor READ PowerColor NOTIFY changed) // one that can be read
    Q_PROPERTY(QString fallbackLogo MEMBER fallbackLogo)
public:
    explicit NextMatchTeamPanel(QQuickItem* parent = nullptr) : GroupElement(parent) {}
    // Takes over the whole team; every text and colour below is read from that copy.
    void Render(NextMatchTeamInfo value);

    QString ClubName() const { return team.Name; }
    QString Power() const { return QString::number(team.Power); }
    QString Rank() const;
    // Copied into the list type that QML understands.
    QStringList Form() const { return {team.Form.begin(), team.Form.end()}; }
    QColor ClubColor() const { return team.Color; }
    // Made from the club's colour, adjusted for use as text.
    QColor PowerColor() const;

Q_SIGNALS:
    void changed();

private:
    NextMatchTeamInfo team;
    QString fallbackLogo;
    // Kept for the life of the panel, so successive logos go through the same handle.
    ImageLoadHandle logoLoad;
};

/// One check, with the button that mends it.
class PreMatchIssueElement : public GroupElement
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(ButtonElement, fixButton)
    ELEMENT(QQuickItem, icon) // how bad it is
    Q_PROPERTY(QString text READ Text NOTIFY changed)
    Q_PROPERTY(bool passed READ IsPassed NOTIFY changed)
    Q_PROPERTY(bool blocking READ IsBlocking NOTIFY changed)
    Q_PROPERTY(bool hasFix READ HasFix NOTIFY changed)
    Q_PROPERTY(bool optimizes READ Optimizes NOTIFY changed)
    Q_PROPERTY(QString currency READ Currency NOTIFY changed)
    Q_PROPERTY(int cost READ Cost NOTIFY changed)
    Q_PROPERTY(bool affordable READ IsAffordable NOTIFY changed)
    Q_PROPERTY(bool armed READ IsArmed NOTIFY changed)
public:
    explicit PreMatchIssueElement(QQuickItem* parent = nullptr) : GroupElement(parent) {}
    // The punch works on the button, so it is ended before this element goes.
    ~PreMatchIssueElement() override { punch.Kill(); }

    // Raised for any tap on the button, affordable or not and armed or not. Whoever listens has to
    // tell these cases apart.
    Event<const IssueRowModel&> FixClicked;

    // Disarms the row but leaves its affordability alone, so SetAffordable has to follow.
    void Render(const IssueRowModel& value);
    void SetAffordable(bool value);
    /// The next tap on its button mends it.
    void SetArmed(bool value);
    // Refers to the element's own copy, which the next Render overwrites. Copy it if it must last
    // longer.
    const IssueRowModel& Row() const { return row; }

    QString Text() const { return row.Text; }
    bool IsPassed() const { return row.Passed; }
    bool IsBlocking() const { return row.Blocking; }
    bool HasFix() const { return row.HasFix; }
    bool Optimizes() const { return row.IsOptimize; }
    // A name for QML to choose by, not a text to show.
    QString Currency() const;
    int Cost() const { return row.Cost; }
    bool IsAffordable() const { return affordable; }
    bool IsArmed() const { return armed; }

Q_SIGNALS:
    void changed();

protected:
    void OnCreated() override;

private:
    IssueRowModel row;
    // True until told otherwise, and kept from one Render to the next.
    bool affordable = true;
    bool armed = false;
    Tween punch;
    // Holds the one subscription to the button, made in OnCreated.
    Subscription taps;
};

/// Holds the checks. Its dock grows upwards over the page, however many rows there are.
class QuickFixDrawerView : public GroupElement
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(ButtonElement, toggleButton)
    ELEMENT(ButtonElement, dimmerButton)
    Q_PROPERTY(double openness READ Openness NOTIFY changed) // 0 closed, 1 open
    Q_PROPERTY(bool isOpen READ IsOpen NOTIFY changed)
    Q_PROPERTY(QString countdown READ Countdown NOTIFY changed)
public:
    // In seconds, the same for opening and closing and however far there is to go.
    static constexpr double Duration = 0.3;

    explicit QuickFixDrawerView(QQuickItem* parent = nullptr) : GroupElement(parent) {}
    // The tween's setter writes to this object, so it must not run on after it.
    ~QuickFixDrawerView() override { moving.Kill(); }

    // A wish to open or close, from the toggle button or the dimmer. Nothing moves until SetOpen
    // is called.
    Event<> Toggled;

    // onComplete runs when the drawer has arrived, or at once if animate is false.
    void SetOpen(bool value, bool animate, std::function<void()> onComplete = {});
    // Where the drawer is heading, not where it is: while closing this is already false, though
    // openness is still above 0.
    bool IsOpen() const { return open; }
    double Openness() const { return openness; }
    /// An empty one takes no place.
    void SetCountdown(const QString& text);
    QString Countdown() const { return countdown; }

Q_SIGNALS:
    void changed();

protected:
    void OnCreated() override;

private:
    bool open = false;
    double openness = 0;
    QString countdown;
    Tween moving;
    // Gathers the subscriptions to both buttons.
    Subscriptions taps;
};

/// How ready the team is.
class ReadinessBarView : public GroupElement
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(int band READ Band NOTIFY changed)
    Q_PROPERTY(QString label READ Label NOTIFY changed)
    Q_PROPERTY(double fill READ Fill NOTIFY fillChanged)
public:
    static constexpr double FillDuration = 0.35;

    explicit ReadinessBarView(QQuickItem* parent = nullptr) : GroupElement(parent) {}
    // As with the drawer, the tween writes to this object and has to end with it.
    ~ReadinessBarView() override { filling.Kill(); }

    // fill01 runs from 0 to 1 and is cut to that range. The bar slides on from its present fill.
    void SetReadiness(double fill01, ReadinessBand newBand, const QString& newLabel);
    // QML gets the band as a plain number, so the order of the enum's values matters to the
    // template.
    int Band() const { return int(band); }
    QString Label() const { return label; }
    double Fill() const { return fill; }

Q_SIGNALS:
    void changed();
    // Apart from changed, because it comes with each step of the slide, while band and label stay
    // as they are.
    void fillChanged();

private:
    // Unknown until the first SetReadiness.
    ReadinessBand band = ReadinessBand::Unknown;
    QString label;
    double fill = 0;
    Tween filling;
};

/// One of the eleven.
class NextMatchPlayerRow : public GroupElement
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(ButtonElement, button)
    Q_PROPERTY(QString position READ Position NOTIFY changed)
    Q_PROPERTY(QString playerName READ PlayerName NOTIFY changed)
    Q_PROPERTY(int overall READ Overall NOTIFY changed)
    Q_PROPERTY(bool outOfPosition READ IsOutOfPosition NOTIFY changed)
    /// What is wrong with him, by name; "fit" when nothing is.
    Q_PROPERTY(QStringList signs READ Signs NOTIFY changed)
    Q_PROPERTY(bool showsStamina READ ShowsStamina NOTIFY changed)
    Q_PROPERTY(double stamina READ Stamina NOTIFY changed)
    Q_PROPERTY(int staminaBand READ StaminaBand NOTIFY changed)
    Q_PROPERTY(bool blocksKickoff READ BlocksKickoff NOTIFY changed)
    Q_PROPERTY(double frameAlpha READ FrameAlpha NOTIFY frameAlphaChanged)
    Q_PROPERTY(bool flashing READ IsFlashing NOTIFY frameAlphaChanged)
public:
    // One flash is the way out and back, so five of them take ten half passes.
    static constexpr int BlockingFlashCount = 5;
    static constexpr double BlockingFlashHalfDuration = 0.15;

    explicit NextMatchPlayerRow(QQuickItem* parent = nullptr) : GroupElement(parent) {}
    // The flash writes to frameAlpha and calls back into this row, so it ends first.
    ~NextMatchPlayerRow() override { flash.Kill(); }

    // Carries the model of the player on show at the time of the tap.
    Event<const NextMatchPlayerRowModel&> Clicked;

    // Ends a running flash as well, so a flash for the new player has to be asked for afterwards.
    void Render(const NextMatchPlayerRowModel& value, bool withStamina);
    // Does nothing visible for a player who does not block. Called again during a flash, it starts
    // over.
    void FlashBlockingFrame();
    // Puts the frame back to full alpha. Also runs when a flash ends by itself.
    void StopBlockingFlash();

    QString Position() const { return NameOf(row.Starter.Position); }
    QString PlayerName() const { return row.Starter.Name; }
    int Overall() const { return row.Starter.Overall; }
    bool IsOutOfPosition() const { return row.Starter.OutOfPosition; }
    QStringList Signs() const;
    bool ShowsStamina() const { return showsStamina; }
    // From percent to a share: 73 gives 0.73, and 120 is cut to 1. Dividing by 100.0 keeps the
    // fraction.
    double Stamina() const { return std::clamp(row.Starter.Stamina / 100.0, 0.0, 1.0); }
    int StaminaBand() const { return int(row.Starter.Band); }
    bool BlocksKickoff() const { return row.BlocksKickoff; }
    double FrameAlpha() const { return frameAlpha; }
    // Read from the tween itself, so there is no flag to keep in step. It shares its signal with
    // frameAlpha.
    bool IsFlashing() const { return flash.IsRunning(); }

Q_SIGNALS:
    void changed();
    void frameAlphaChanged();

protected:
    void OnCreated() override;

private:
    NextMatchPlayerRowModel row;
    bool showsStamina = false;
    // Rests at 1; a flash takes it down to 0 and back.
    double frameAlpha = 1;
    Tween flash;
    Subscription taps;
};
