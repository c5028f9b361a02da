/*
 * Slides `content` so that one card stands in the middle. `Rebuild` lays the cards out and fills
 * `targets`, the x of `content` for each card; these fall as the index grows, since later cards
 * need `content` further left. While a finger drags, its moves only store its place, and
 * `AfterFrame` shifts the cards once a frame. `EndDrag` then picks a card by speed or distance and
 * hands it to `SnapTo`, which also serves the wheel. `currentIndex` changes at the start of a
 * snap, not at its end.
 */
#include "foundation/widgets/SnapScrollPager.h"

#include "engine/frames/FrameLoop.h"

#include <algorithm>
#include <cmath>
#include <utility>

SnapScrollPager::SnapScrollPager(QQuickItem* parent) : VisualElement(parent)
{
    setAcceptedMouseButtons(Qt::LeftButton);
    setFiltersChildMouseEvents(true); // A drag may begin on a button of a card.
}

double SnapScrollPager::FractionalIndex() const
{
    if (PageCount() < 2)
        return 0;
    // Both differences are negative and cancel: with targets 0 and -220, x = -110 gives 0.5.
    return std::clamp((content->x() - targets[0]) / (targets[1] - targets[0]), 0.0, PageCount() - 1.0);
}

int SnapScrollPager::Clamped(int index) const
{
    // With no cards the upper bound would be -1, below the lower, which `std::clamp` does not
    // allow; callers check for cards first.
    return std::clamp(index, 0, PageCount() - 1);
}

void SnapScrollPager::Clear()
{
    snap.Kill();
    frames = {};
    dragging = false;
    currentIndex = 0;
    step = 0;
    targets.clear();
}

void SnapScrollPager::Rebuild(int startIndex)
{
    Clear();
    std::vector<VisualElement*> cards;
    for (QQuickItem* child : content->childItems())
        if (auto* card = qobject_cast<VisualElement*>(child); card && card->IsActive())
            cards.push_back(card);
    if (cards.empty())
        return;
    LayOut(cards);
    if (PageCount() > 1)
        step = std::abs(targets[1] - targets[0]);
    currentIndex = Clamped(startIndex);
    content->setX(targets[std::size_t(currentIndex)]);
    PageChanged.Raise(currentIndex);
    RaiseProgress();
}

void SnapScrollPager::LayOut(const std::vector<VisualElement*>& cards)
{
    // Room at both ends, so that the first and the last card can stand in the middle too.
    const auto room = [this](const VisualElement* card) {
        return std::max(0.0, std::nearbyint((width() - card->width()) / 2));
    };
    double x = room(cards.front());
    for (VisualElement* card : cards)
    {
        card->setX(x);
        // With a width of 400, cards of 200 and a spacing of 20, the cards stand at 100 and 320
        // and the targets are 0 and -220.
        targets.push_back(width() / 2 - (x + card->width() / 2));
        x += card->width() + spacing;
    }
    // The loop added one spacing too many.
    content->setWidth(x - spacing + room(cards.back()));
}

void SnapScrollPager::SnapTo(int index, double duration)
{
    if (targets.empty())
        return;
    snap.Kill();
    const int before = std::exchange(currentIndex, Clamped(index));
    snap = Tween::X(content, targets[std::size_t(currentIndex)], duration)
               .SetEase(QEasingCurve::Type(snapEase))
               .OnUpdate([this] { RaiseProgress(); })
               .SetLink(this);
    if (currentIndex != before)
        PageChanged.Raise(currentIndex);
}

int SnapScrollPager::NearestTarget() const
{
    const auto distance = [this](double target) { return std::abs(content->x() - target); };
    return int(std::ranges::min_element(targets, {}, distance) - targets.begin());
}

void SnapScrollPager::BeginDrag(double x)
{
    if (targets.empty())
        return;
    if (snap.IsRunning())
    {
        // A snap names its goal at once, but `AfterFrame` holds the cards between the neighbours
        // of `currentIndex`, so that must be the card nearest to where they are now.
        snap.Kill();
        if (const int nearest = NearestTarget(); std::exchange(currentIndex, nearest) != nearest)
            PageChanged.Raise(currentIndex);
    }
    dragging = true;
    dragStartX = content->x();
    // Keeps the gap between cards and finger, so that they do not jump to it.
    grip = content->x() - x;
    fingerX = x;
    trail.Clear();
    trail.Add(content->position());
    frames = FrameLoop::Current().LateUpdating.Subscribe([this](double) { AfterFrame(); });
}

void SnapScrollPager::DragTo(double x)
{
    fingerX = x;
}

void SnapScrollPager::AfterFrame()
{
    const std::size_t current = std::size_t(currentIndex);
    // The next card has the smaller target, so it is the lower bound. At either end there is no
    // neighbour and the cards follow freely.
    const double lower =
        currentIndex + 1 < PageCount() ? targets[current + 1] : -std::numeric_limits<double>::infinity();
    const double upper = currentIndex > 0 ? targets[current - 1] : std::numeric_limits<double>::infinity();
    content->setX(std::clamp(grip + fingerX, lower, upper));
    trail.Add(content->position());
    RaiseProgress();
}

void SnapScrollPager::EndDrag()
{
    // Release and the loss of the grab both come here; only the first may snap.
    if (!std::exchange(dragging, false))
        return;
    frames = {};
    SnapTo(ResolveTargetIndex(content->x() - dragStartX), snapDuration);
}

int SnapScrollPager::ResolveTargetIndex(double delta) const
{
    if (step <= 0)
        return currentIndex;
    const double velocity = trail.Speed().x();
    // A fast flick decides by direction alone; distance counts only for slower fingers. With a
    // step of 220 and a ratio of 0.15, a way of 33 is enough.
    if (std::abs(velocity) >= flickVelocityThreshold)
        return Clamped(currentIndex + (velocity < 0 ? 1 : -1));
    if (std::abs(delta) >= step * dragThresholdRatio)
        return Clamped(currentIndex + (delta < 0 ? 1 : -1));
    return currentIndex;
}

bool SnapScrollPager::BeginsDrag(const QMouseEvent& event)
{
    const QPointF way = event.scenePosition() - pressed;
    if (dragging || std::abs(way.x()) < PointerDrag::Threshold() || std::abs(way.x()) < std::abs(way.y()))
        return false;
    grabMouse();
    // Keeps a list around the pager from taking the finger back midway.
    setKeepMouseGrab(true);
    BeginDrag(mapFromScene(event.scenePosition()).x());
    return true;
}

bool SnapScrollPager::childMouseEventFilter(QQuickItem* item, QEvent* event)
{
    if (event->type() == QEvent::MouseButtonPress)
        pressed = static_cast<QMouseEvent*>(event)->scenePosition();
    else if (event->type() == QEvent::MouseMove && !item->keepMouseGrab())
        return BeginsDrag(*static_cast<QMouseEvent*>(event));
    return false;
}

void SnapScrollPager::mousePressEvent(QMouseEvent* event)
{
    setKeepMouseGrab(false); // A page that scrolls upwards may still take the finger.
    pressed = event->scenePosition();
}

void SnapScrollPager::mouseMoveEvent(QMouseEvent* event)
{
    if (dragging)
        DragTo(mapFromScene(event->scenePosition()).x());
    else
        BeginsDrag(*event);
}

void SnapScrollPager::wheelEvent(QWheelEvent* event)
{
    const double notches = -event->angleDelta().y() / 120.0; // Downwards is onwards.
    const bool isAtEnd = notches < 0 ? currentIndex <= 0 : currentIndex >= PageCount() - 1;
    event->setAccepted(notches != 0 && !isAtEnd && !dragging);
    if (!event->isAccepted())
        return;
    turned += notches;
    // Cuts towards zero and keeps the rest: four turns of 0.25 make one card.
    const int cards = int(turned);
    turned -= cards;
    if (cards != 0)
        SnapTo(currentIndex + cards);
}
