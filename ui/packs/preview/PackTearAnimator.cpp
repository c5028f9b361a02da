/*
 * Cuts the picture of a pack into two halves along a random seam and throws them apart.
 * ResetVisual shows the whole picture and draws a new seam; Prepare puts the two halves in its
 * place. Both Tear and the end of a drag lead to PlayFling, which raises Torn when its motion is
 * complete. Inject has to come before either, as both play their sound through the pointers it
 * sets.
 */
#include "ui/packs/preview/PackTearAnimator.h"

#include "engine/elements/PicturePainter.h"

#include <cmath>

namespace {
constexpr double margin = 0.15; // No half is narrower.
// A share of the picture's width, as is the margin.
constexpr double paperEdge = 0.016;
// The scale of the light at rest; the fling lets it grow to 1.
constexpr double leastLight = 0.4;
}

PackTearAnimator::~PackTearAnimator()
{
    // The sequence's completion handler holds this object, so it must not outlive it.
    activeSequence.Kill();
    if (dragSound)
        dragSound->Stop();
}

void PackTearAnimator::OnCreated()
{
    ResetVisual();
    fingers += DragBegan.Subscribe([this](const PointerDragPointer& finger) { BeginDrag(*finger); });
    fingers += Dragged.Subscribe([this](const PointerDragPointer& finger) { Drag(*finger); });
    fingers += DragEnded.Subscribe([this](const PointerDragPointer&) { EndDrag(); });
}

std::vector<double> PackTearAnimator::MakeSeam(int rows, double jitter, IRandom& random)
{
    // A random walk from the middle: each row strays from the one below by at most the jitter, so
    // the seam has no jumps. From 0.83 a step of 0.05 would give 0.88, and is held at 0.85.
    std::vector<double> cut{0.5};
    while (int(cut.size()) < rows)
        cut.push_back(std::clamp(cut.back() + random.Range(-jitter, jitter), margin, 1 - margin));
    return cut;
}

QPolygonF PackTearAnimator::BuildMask(const std::vector<double>& cut, bool left)
{
    const double side = left ? 0 : 1;
    QPolygonF mask{{side, 1}, {cut.front(), 1}};
    // The cut counts from the lowest row, while y grows downwards, hence the subtraction. Each
    // point lies at the middle of its row: four rows give 0.875, 0.625, 0.375 and 0.125. The
    // points before and after the loop carry the seam to the edges.
    for (std::size_t row = 0; row < cut.size(); ++row)
        mask << QPointF(cut[row], 1 - (double(row) + 0.5) / double(cut.size()));
    return mask << QPointF(cut.back(), 0) << QPointF(side, 0);
}

void PackTearAnimator::GenerateSeamMasks()
{
    const std::vector<double> cut = MakeSeam(std::max(seamRows, 1), seamStepJitter, random);
    // Both halves come from the same cut, so they fit together. Each is given the mask of the
    // other side, because TearOff erases what it is given.
    for (const bool left : {true, false})
        (left ? leftHalfImage : rightHalfImage)->SetRetouch([other = BuildMask(cut, !left)](QImage& picture) {
            TearOff(picture, other);
        });
}

void PackTearAnimator::TearOff(QImage& picture, const QPolygonF& half)
{
    // The erased part has to become transparent, which needs a format with an alpha channel.
    picture.convertTo(QImage::Format_ARGB32_Premultiplied);
    const QPolygonF shape = QTransform::fromScale(picture.width(), picture.height()).map(half);
    PicturePainter painter(picture);
    painter.setRenderHint(QPainter::Antialiasing);
    // Torn paper is white inside.
    painter.setCompositionMode(QPainter::CompositionMode_SourceAtop);
    // The pen is centred on the seam, so half of its width falls on the side that is erased next.
    // On a picture 500 wide it draws 16, and a white edge of 8 remains.
    painter.setPen(QPen(Qt::white, 2 * paperEdge * picture.width(), Qt::SolidLine, Qt::FlatCap, Qt::MiterJoin));
    // With 48 rows the shape has 52 points; 50 are drawn, leaving out the first and the last.
    painter.drawPolyline(shape.constData() + 1, int(shape.size()) - 2); // without the corners: the seam
    // Erasing comes after the white line, or the line would leave paint on the far side of the
    // seam.
    painter.setCompositionMode(QPainter::CompositionMode_DestinationOut);
    painter.setPen(Qt::NoPen);
    painter.setBrush(Qt::black);
    painter.drawPolygon(shape);
}

void PackTearAnimator::PutTogether()
{
    // A fling still running would move the halves again after they are put back.
    activeSequence.Kill();
    for (QQuickItem* half : {leftHalf, rightHalf})
    {
        ItemOffset::Put(half, {});
        half->setRotation(0);
    }
    light->setOpacity(0);
    light->setScale(leastLight);
}

void PackTearAnimator::ResetVisual()
{
    PutTogether();
    GenerateSeamMasks();
    leftHalf->setVisible(false);
    rightHalf->setVisible(false);
    sourceImage->setOpacity(1);
}

void PackTearAnimator::Prepare()
{
    PutTogether();
    // A picture already in memory is handed to the halves directly; without one they are given its
    // source to load.
    for (ImageElement* half : {leftHalfImage, rightHalfImage})
        if (const QImage picture = sourceImage->Image(); picture.isNull())
            half->SetSource(sourceImage->Source());
        else
            half->SetImage(picture);
    leftHalf->setVisible(true);
    rightHalf->setVisible(true);
    sourceImage->setOpacity(0);
}

void PackTearAnimator::Tear()
{
    SetInteractable(false);
    Prepare();
    // There may be no handle, and then the tear goes on without a change of pitch.
    if (const auto sound = audio->PlaySfxHandle(sounds->PackTear(), 0))
        sound->SetPitch(tapPitch);
    PlayFling();
}

void PackTearAnimator::PlayFling()
{
    activeSequence.Kill();
    activeSequence = Sequence();
    const Ease speedingUp = QEasingCurve::InQuad;
    for (const auto& [half, way] : {std::pair(leftHalf, -1), std::pair(rightHalf, 1)})
    {
        // The halves mirror each other: with the defaults the left one goes to -1400 and turns by
        // 25, the right one to 1400 and turns by -25.
        activeSequence.Insert(0, Tween::Offset(half, {way * flingDistance, 0}, flingDuration).SetEase(speedingUp));
        activeSequence.Insert(0, Tween::Rotation(half, -way * flingRotation, flingDuration).SetEase(speedingUp));
    }
    activeSequence.Insert(0, Tween::Opacity(light, 1, flingDuration));
    activeSequence.Insert(0, Tween::Scale(light, 1, flingDuration));
    activeSequence.SetLink(this).OnComplete([this] { Torn.Raise(); });
    scraps->play();
}

void PackTearAnimator::BeginDrag(const PointerDrag& finger)
{
    if (!dragEnabled)
        return;
    Prepare();
    // Measured from where the finger went down, so the way it moved before the drag was recognised
    // counts too.
    dragStartX = iconRect->mapFromScene(finger.PressPosition).x();
    draggingLeft = dragStartX < iconRect->width() / 2;
    dragOffset = 0;
    lastDragPosition = finger.Position;
    DragStarted.Raise();
    dragSound = audio->PlaySfxHandle(sounds->PackTear(), 0);
}

void PackTearAnimator::Drag(const PointerDrag& finger)
{
    if (!dragEnabled)
        return;
    const int way = draggingLeft ? -1 : 1;
    // Positive means away from the middle for either half. On the left, a finger going from 100 to
    // 60 gives 40; back at 80 it gives 20, but the half stays at -40.
    const double outward = (iconRect->mapFromScene(finger.Position).x() - dragStartX) * way;
    dragOffset = std::max(dragOffset, outward); // What is torn does not grow together again.
    ItemOffset::Put(draggingLeft ? leftHalf : rightHalf, {way * dragOffset, 0});

    const QPointF step = iconRect->mapFromScene(finger.Position) - iconRect->mapFromScene(lastDragPosition);
    lastDragPosition = finger.Position;
    // The lower bound keeps a frame of no length from dividing by zero.
    const double speed = std::hypot(step.x(), step.y()) / std::max(FrameLoop::Current().RealDeltaTime(), 0.0001);
    // The pitch follows the speed up to a limit: 1500 of 3000 is half way, which gives 1.225
    // between 0.85 and 1.6. Anything faster stays at 1.6.
    if (dragSound)
        dragSound->SetPitch(std::lerp(minDragPitch, maxDragPitch, std::clamp(speed / maxDragSpeedForPitch, 0.0, 1.0)));
}

void PackTearAnimator::EndDrag()
{
    if (!dragEnabled)
        return;
    dragSound.reset(); // It sounds on by itself.
    // There is no least distance: letting go after a short drag also finishes the tear.
    PlayFling();
}
