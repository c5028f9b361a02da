#pragma once

#include "ui/packs/walkout/WalkoutTimeline.h"

/// A time, colour or size of a beat, with its usual value. The template may set another.
#define SETTING(Type, name, ...)                                                                                       \
    Q_PROPERTY(Type name MEMBER name)                                                                                  \
public:                                                                                                                \
    Type name = __VA_ARGS__;

namespace WalkoutBeat {
/// Colours a light; its alpha is how strong it is.
inline void SetColor(VisualElement* light, const QColor& color)
{
    light->setProperty("color", QColor(color.rgb()));
    WalkoutTimeline::SetAlpha(light, color.alphaF());
}
inline void Disable(std::initializer_list<VisualElement*> lights)
{
    for (VisualElement* light : lights)
        WalkoutTimeline::SetAlpha(light, 0);
}
inline const Ease linear = QEasingCurve::Linear;
inline const Ease outQuad = QEasingCurve::OutQuad;
inline const Ease inQuad = QEasingCurve::InQuad;
inline const Ease outSine = QEasingCurve::OutSine;
inline const Ease inOutSine = QEasingCurve::InOutSine;
}
