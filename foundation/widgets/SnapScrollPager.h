#pragma once

#include "engine/elements/Element.h"
#include "engine/elements/PointerDrag.h"
#include "engine/motion/Tween.h"

/// Cards side by side, one of them in the middle. A drag or a flick moves on by one card; the next card stands to the
/// right of the last. `Pager.qml` is its look.
class SnapScrollPager : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QQuickItem* content MEMBER content REQUIRED)
    Q_PROPERTY(double spacing MEMBER spacing)
    Q_PROPERTY(double dragThresholdRatio MEMBER dragThresholdRatio)
    Q_PROPERTY(double flickVelocityThreshold MEMBER flickVelocityThreshold)
    Q_PROPERTY(double snapDuration MEMBER snapDuration)
    Q_PROPERTY(int snapEase MEMBER snapEase)
public:
    explicit SnapScrollPager(QQuickItem* parent = nullptr);

    Event<int> PageChanged;
    /// The place between the cards, as `FractionalIndex`, whenever they move.
    Event<double> ScrollProgressChanged;

    int CurrentIndex() const { return currentIndex; }
    int PageCount() const { return int(targets.size()); }
    double FractionalIndex() const;

    /// Takes the active elements in `content` as its cards and lays them out.
    void Rebuild(int startIndex);
    void Clear();
    void SnapTo(int index) { SnapTo(index, snapDuration); }
    void SnapTo(int index, double duration);

    // What fingers do; `x` counts from the left edge.
    void BeginDrag(double x);
    void DragTo(double x);
    void EndDrag();

protected:
    bool childMouseEventFilter(QQuickItem* item, QEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent*) override { EndDrag(); }
    void mouseUngrabEvent() override { EndDrag(); }
    /// By one card for each notch. At the end the wheel belongs to the page, as over any other row.
    void wheelEvent(QWheelEvent* event) override;

private:
    void LayOut(const std::vector<VisualElement*>& cards);
    void AfterFrame();
    void RaiseProgress() { ScrollProgressChanged.Raise(FractionalIndex()); }
    int Clamped(int index) const;
    int NearestTarget() const;
    int ResolveTargetIndex(double delta) const;
    bool BeginsDrag(const QMouseEvent& event);

    QQuickItem* content = nullptr;
    double spacing = 0;
    double dragThresholdRatio = 0.15;
    double flickVelocityThreshold = 400;
    double snapDuration = 0.25;
    int snapEase = QEasingCurve::OutCubic;

    std::vector<double> targets; // where `content` stands when that card is in the middle
    double step = 0;
    double turned = 0; // by a touchpad, in parts of a notch that make no whole card yet
    int currentIndex = 0;
    Tween snap;

    QPointF pressed; // in the window
    bool dragging = false;
    double dragStartX = 0;
    double grip = 0;
    double fingerX = 0;
    FingerTrail trail; // of the cards, which stop where the finger goes on
    Subscription frames;
};
