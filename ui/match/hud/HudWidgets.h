#pragma once

#include "engine/elements/ButtonElement.h"
#include "engine/elements/TextElement.h"
#include "engine/motion/Tween.h"
#include "foundation/widgets/TabSwitcherStyle.h"

enum class HUDTab
{
    Players = 0,
    Stats = 1,
};

/// Players or numbers.
class TabBar : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(ButtonElement, playersButton)
    ELEMENT(ButtonElement, statsButton)
    ELEMENT(VisualElement, playersPanel)
    ELEMENT(VisualElement, statsPanel)
    ELEMENT(TabSwitcherStyle, style)
public:
    Event<> PlayersClicked;
    Event<> StatsClicked;

    void Bind();
    void SetActive(HUDTab tab);

private:
    Subscriptions clicks;
};

/// The controls of a running match, and in their place how it ended.
class BottomBar : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(VisualElement, inPlayRoot)
    ELEMENT(GroupElement, resultRoot)
    ELEMENT(TextElement, resultTitle)
    ELEMENT(ButtonElement, continueButton)
    Q_PROPERTY(double resultFadeDuration MEMBER resultFadeDuration)
public:
    Event<> ContinueClicked;

    void Bind();
    void ResetToInGame();
    void ShowResult(const QString& title);

private:
    void SetResultInteractable(bool value);

    double resultFadeDuration = 0.35;
    Tween fade;
    Subscriptions clicks;
};

/// The way to the result, and how much of it is done.
class SkipProgress : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(ButtonElement, skipButton)
    ELEMENT(VisualElement, progressRoot)
    Q_PROPERTY(double value READ Value NOTIFY valueChanged)
    Q_PROPERTY(double tweenDuration MEMBER tweenDuration)
public:
    Event<> SkipClicked;

    void Bind();
    void ShowProgress();
    void HideProgress();
    void SetProgress(double wanted) { MoveTo(wanted, tweenDuration); }
    /// So slowly that something seems to happen.
    void Creep(double target, double duration) { MoveTo(target, duration); }
    double Value() const { return value; }

Q_SIGNALS:
    void valueChanged();

private:
    void MoveTo(double wanted, double duration);
    void Set(double wanted);

    double value = 0;
    double tweenDuration = 0.12;
    Tween motion;
    Subscriptions clicks;
};

/// How fast the match is played: a button that names the speed, and a bubble with all three.
class SpeedPopup : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(ButtonElement, openButton)
    ELEMENT(QQuickItem, popupRoot)
    ELEMENT(ButtonElement, normalButton)
    ELEMENT(ButtonElement, doubleButton)
    ELEMENT(ButtonElement, quadButton)
    ELEMENT(TextElement, label)
    Q_PROPERTY(int speed MEMBER speed NOTIFY speedChanged) // 1, 2 or 4
public:
    Event<> OpenClicked;
    Event<> NormalClicked;
    Event<> DoubleClicked;
    Event<> QuadClicked;

    void Bind();
    void Open();
    void Close();
    void SetLabel(const QString& text) { label->SetText(text); }
    /// The label takes the colour that the option of this speed has for its text of the same name.
    void SetColor(float multiplier);

    /// A finger beside the open bubble closes it, and does what it came for.
    bool eventFilter(QObject* watched, QEvent* event) override;

Q_SIGNALS:
    void speedChanged();

private:
    int speed = 1;
    bool isOpen = false;
    QPointer<QObject> watchedWindow;
    Subscriptions clicks;
};
