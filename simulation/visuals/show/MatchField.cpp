#include "simulation/visuals/show/MatchField.h"

#include "engine/frames/FrameLoop.h"
#include "engine/log/EnumName.h"

MatchFieldItem::MatchFieldItem(QQuickItem* parent) : VisualElement(parent)
{
    setImplicitSize(PitchPlane::CanvasSize.width(), PitchPlane::CanvasSize.height());
}

QRectF MatchFieldItem::ZoneOnScreen(int zone) const
{
    return PitchPlane(size()).Around(PitchGeometry::GetZoneCenter(FieldZone(zone)), PitchGeometry::ZoneSize());
}

QString MatchFieldItem::ZoneName(int zone) const
{
    return EnumName(FieldZone(zone));
}

void MatchFieldItem::OnCreated()
{
    // Also while it waits out of sight: the grass is then ready when the teams walk on.
    drawing = FrameLoop::Current().Drawing.Subscribe([this](double seconds) {
        pitch->Show(Frame(), {Whistle(), Card(), OffsideLine()}, seconds);
    });
}
