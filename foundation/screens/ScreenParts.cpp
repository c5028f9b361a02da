/*
 * Lets a button close the screen around it, and runs a repeated opacity tween on a target item.
 */
#include "foundation/screens/ScreenParts.h"

#include "engine/elements/ButtonElement.h"
#include "engine/log/EngineLog.h"
#include "foundation/screens/PresenterBase.h"

void ClosePresenterOnClick::componentComplete()
{
    QQuickItem::componentComplete();
    if (auto* button = FindAbove<ButtonElement>(this))
        click = button->Clicked.Subscribe([this] { Close(); });
    else
        EngineLog::Error(QStringLiteral("ClosePresenterOnClick stands in no button."));
}

void ClosePresenterOnClick::Close()
{
    // The nearest view may have no presenter, so the climb goes on to the view above it; without
    // any presenter the click does nothing.
    for (auto* view = FindAbove<ViewBase>(this); view; view = FindAbove<ViewBase>(view))
        if (PresenterBase* presenter = view->Presenter())
            return presenter->Hide();
}

void CanvasGroupPulse::itemChange(ItemChange change, const ItemChangeData& data)
{
    VisualElement::itemChange(change, data);
    if (change == ItemVisibleHasChanged && isComponentComplete())
        Play();
}

void CanvasGroupPulse::Play()
{
    // Killed before the check, so hiding ends the pulse and showing starts it anew from fromAlpha.
    tween.Kill();
    if (!isVisible() || !target)
        return;
    target->setOpacity(fromAlpha);
    tween = Tween::Opacity(target, toAlpha, duration).SetEase(QEasingCurve::Type(ease)).SetLoops(0).SetLink(this);
}
