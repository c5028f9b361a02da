/*
 * Remembers the target's own opacity, scale and enabled state once, then plays from an invisible,
 * smaller, disabled start back to them; disabling jumps straight there.
 */
#include "foundation/widgets/PanelPopIn.h"

void PanelPopIn::OnCreated()
{
    const QQuickItem* around = Target()->parentItem();
    // `isEnabled` is also false under a disabled parent, so only an enabled parent, or none, shows
    // that the target itself is off.
    const bool offByItself = !Target()->isEnabled() && (!around || around->isEnabled());
    rest = {Target()->opacity(), Target()->scale(), !offByItself};
}

void PanelPopIn::OnEnabled()
{
    sequence.Kill();
    Target()->setOpacity(0);
    Target()->setScale(rest.scale * startScale);
    Target()->setEnabled(false);
    const auto curve = QEasingCurve::Type(ease);
    sequence = Sequence();
    sequence.Insert(delay, Tween::Opacity(Target(), rest.opacity, duration).SetEase(curve))
        .Insert(delay, Tween::Scale(Target(), rest.scale, duration).SetEase(curve))
        .OnComplete([this] { Target()->setEnabled(rest.enabled); })
        .SetLink(this);
}

void PanelPopIn::OnDisabled()
{
    sequence.Kill();
    Target()->setOpacity(rest.opacity);
    Target()->setScale(rest.scale);
    Target()->setEnabled(rest.enabled);
}
