#include "simulation/visuals/show/MatchField.h"

#include "engine/frames/FrameLoop.h"

MatchFieldItem::MatchFieldItem(QQuickItem* parent) : VisualElement(parent)
{
    setImplicitSize(PitchPlane::CanvasSize.width(), PitchPlane::CanvasSize.height());
}

void MatchFieldItem::OnCreated()
{
    // Also while it waits out of sight: the grass is then ready when the teams walk on.
    drawing = FrameLoop::Current().Drawing.Subscribe([this](double seconds) {
        pitch->Show(Frame(), {Whistle(), Card(), OffsideLine()}, seconds);
    });
}
