/*
 * Gives the match page's small controls their behaviour. Each Bind turns button clicks into the
 * widget's own events, so listeners needn't know the buttons; it is to be called once, before
 * clicks are expected. The other methods set what is seen, and those that animate kill the running
 * tween first so that it can't overwrite the new state.
 */
#include "ui/match/hud/HudWidgets.h"

#include <QPointerEvent>
#include <QQuickWindow>

void TabBar::Bind()
{
    clicks += playersButton->Clicked.Subscribe([this] { PlayersClicked.Raise(); });
    clicks += statsButton->Clicked.Subscribe([this] { StatsClicked.Raise(); });
}

void TabBar::SetActive(HUDTab tab)
{
    playersPanel->SetActive(tab == HUDTab::Players);
    statsPanel->SetActive(tab == HUDTab::Stats);
    // The style is selected by the enum's number, so Players = 0 and Stats = 1 must match its
    // order.
    style->Select(int(tab));
}

void BottomBar::Bind()
{
    clicks += continueButton->Clicked.Subscribe([this] { ContinueClicked.Raise(); });
}

void BottomBar::SetResultInteractable(bool value)
{
    resultRoot->SetBlocksInput(value);
    resultRoot->setEnabled(value);
}

void BottomBar::ResetToInGame()
{
    fade.Kill();
    inPlayRoot->SetActive(true);
    resultRoot->setOpacity(0);
    SetResultInteractable(false);
}

void BottomBar::ShowResult(const QString& title)
{
    fade.Kill();
    inPlayRoot->SetActive(false);
    resultTitle->SetText(title);
    // The result takes input from the start of its fade, not from the end.
    SetResultInteractable(true);
    fade = Tween::Opacity(resultRoot, 1, resultFadeDuration);
}

void SkipProgress::Bind()
{
    clicks += skipButton->Clicked.Subscribe([this] { SkipClicked.Raise(); });
}

void SkipProgress::ShowProgress()
{
    motion.Kill();
    progressRoot->SetActive(true);
    Set(0);
}

void SkipProgress::HideProgress()
{
    motion.Kill();
    progressRoot->SetActive(false);
}

// Starts from the value now shown, so a new target in mid-motion causes no jump. Targets are held
// to 0 to 1: 1.3 moves to 1.
void SkipProgress::MoveTo(double wanted, double duration)
{
    motion.Kill();
    motion = Tween::Float(value, std::clamp(wanted, 0.0, 1.0), duration, [this](double now) { Set(now); })
                 .SetEase(QEasingCurve::Linear)
                 .SetLink(this);
}

void SkipProgress::Set(double wanted)
{
    value = wanted;
    Q_EMIT valueChanged();
}

void SpeedPopup::Bind()
{
    clicks += openButton->Clicked.Subscribe([this] { OpenClicked.Raise(); });
    const auto bind = [this](ButtonElement* button, float multiplier, const Event<>& event) {
        clicks += button->Clicked.Subscribe([this, multiplier, &event] {
            // The colour and speed are set before the event, so its listeners already find the new
            // speed.
            SetColor(multiplier);
            event.Raise();
        });
    };
    bind(normalButton, 1, NormalClicked);
    bind(doubleButton, 2, DoubleClicked);
    bind(quadButton, 4, QuadClicked);
    Close();
}

void SpeedPopup::Open()
{
    popupRoot->setScale(1);
    popupRoot->setEnabled(true);
    isOpen = true;
    // The window is known only once the popup is in a scene, so the filter is installed here, and
    // again only if the window changes.
    if (watchedWindow != popupRoot->window() && popupRoot->window())
    {
        watchedWindow = popupRoot->window();
        watchedWindow->installEventFilter(this);
    }
}

void SpeedPopup::Close()
{
    popupRoot->setScale(0);
    popupRoot->setEnabled(false);
    isOpen = false;
}

bool SpeedPopup::eventFilter(QObject* watched, QEvent* event)
{
    if (isOpen && (event->type() == QEvent::MouseButtonPress || event->type() == QEvent::TouchBegin))
    {
        const QPointF finger = static_cast<QPointerEvent*>(event)->point(0).position();
        const auto isOn = [finger](const QQuickItem* item) { return item->contains(item->mapFromScene(finger)); };
        // The open button is left out, so that its own click decides what happens to the bubble.
        if (!isOn(popupRoot) && !isOn(openButton))
            Close();
    }
    // The base returns false, so the press goes on to whatever lies under the finger.
    return QObject::eventFilter(watched, event);
}

namespace {
// Searches depth first and returns the first text of that name, or null.
TextElement* FindText(const QQuickItem* item, const QString& name)
{
    for (QQuickItem* child : item->childItems())
    {
        if (auto* text = qobject_cast<TextElement*>(child); text && text->objectName() == name)
            return text;
        if (TextElement* text = FindText(child, name))
            return text;
    }
    return nullptr;
}
}

void SpeedPopup::SetColor(float multiplier)
{
    // Rounds down to an offered speed: 3 becomes 2, and 0.5 becomes 1.
    speed = multiplier >= 4 ? 4 : multiplier >= 2 ? 2 : 1;
    Q_EMIT speedChanged();
    const ButtonElement* option = speed == 4 ? quadButton : speed == 2 ? doubleButton : normalButton;
    if (const TextElement* text = FindText(option, label->objectName()))
        label->SetColor(text->Color());
}
