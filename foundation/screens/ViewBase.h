#pragma once

#include "engine/elements/Element.h"
#include "engine/motion/Tween.h"

#include <functional>
#include <memory>

class PresenterBase;
class TransitionOverride;
class ViewBase;

/// How a view comes and goes. Each play calls `onComplete` once at its end, unless another play takes its place.
class IViewTransition
{
public:
    virtual ~IViewTransition() = default;
    /// The state from which the view will enter.
    virtual void Prepare(ViewBase& view) = 0;
    virtual void PlayIn(ViewBase& view, std::function<void()> onComplete) = 0;
    virtual void PlayOut(ViewBase& view, std::function<void()> onComplete) = 0;
};

/// The drawn side of a screen: the root of its template. It shows and moves; what happens is decided by its presenter.
class ViewBase : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    Q_MOC_INCLUDE("foundation/screens/Transitions.h")
    Q_PROPERTY(TransitionOverride* transition MEMBER ownTransition)
    Q_PROPERTY(QQuickItem* rect READ Rect WRITE SetRect)
public:
    explicit ViewBase(QQuickItem* parent = nullptr);
    ~ViewBase() override;

    /// Raised when the view has finished hiding.
    Event<> Hidden;

    virtual void Show(std::function<void()> onComplete = {});
    virtual void Hide(std::function<void()> onComplete = {});
    /// Out of sight until `Show`.
    void PrepareTransition();
    void SetTransition(std::shared_ptr<IViewTransition> value) { transition = std::move(value); }
    /// A motion of the view's own, set in its template.
    TransitionOverride* OwnTransition() const { return ownTransition; }

    bool IsInteractable() const { return interactable; }
    /// A view that is not takes the taps that are meant for it, and does nothing.
    void SetInteractable(bool value);
    /// Drawn or not, while it is active.
    bool IsVisible() const { return drawn; }
    void SetVisible(bool value);

    /// Fills the container from now on, in front of everything in it.
    void MoveInto(QQuickItem* container);
    /// What grows when the view pops up: the whole of it, unless the template names a part.
    QQuickItem* Rect() { return rect ? rect.data() : this; }
    void SetRect(QQuickItem* value) { rect = value; }
    /// One motion for a view at a time: a new one takes the place of the old, whose end never comes.
    void Move(const Tween& motion);
    void StopMoving() { moving.Kill(); }

    /// The presenter that this view belongs to, if any.
    PresenterBase* Presenter() const { return presenter; }

protected:
    bool IsShown() const override { return IsActive() && drawn; }
    bool childMouseEventFilter(QQuickItem* item, QEvent* event) override;

private:
    friend class PresenterBase;
    void FinishHiding(const std::function<void()>& onComplete);

    PresenterBase* presenter = nullptr;
    TransitionOverride* ownTransition = nullptr;
    std::shared_ptr<IViewTransition> transition;
    QPointer<QQuickItem> rect;
    Tween moving;
    bool drawn = true;
    bool interactable = true;
};
