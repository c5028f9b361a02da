#pragma once

#include "foundation/screens/PresenterBase.h"
#include "foundation/screens/Transitions.h"

#include <vector>

class IUIManager
{
public:
    virtual ~IUIManager() = default;
    virtual void ShowUI(PresenterBase* presenter) = 0;
};

class IUINavigator : public IUIManager
{
public:
    virtual void Back() = 0;
    virtual bool CanGoBack() const = 0;
};

/// Decides when a screen is shown and what going back means. Every step is taken at the end of its frame, in the order
/// of asking; until then a new screen stays out of sight.
class UINavigatorBase : public IUINavigator
{
public:
    explicit UINavigatorBase(TransitionResolver& resolver) : resolver(resolver) {}
    ~UINavigatorBase() override { life.Cancel(); }

    virtual TransitionKindTarget TransitionTarget() const = 0;
    bool CanGoBack() const override { return LivingHistory() >= 2; }
    void ShowUI(PresenterBase* presenter) override { ShowUI(presenter, true); }
    virtual void ShowUI(PresenterBase* presenter, bool hidePrevious);
    void Back() override { Back(1); }
    virtual void Back(int steps);
    /// Whether going back can still lead to this screen.
    bool Remembers(const PresenterBase& presenter) const;

protected:
    /// Before another screen covers the current one.
    virtual void OnBeforeShow(PresenterBase& current);
    void AssignTransition(PresenterBase& presenter, TransitionDirection direction);

private:
    Task<> ShowLaterAsync(QPointer<PresenterBase> presenter, bool hidePrevious, CancellationToken token);
    Task<> BackLaterAsync(int steps, CancellationToken token);
    int LivingHistory() const;
    void DropDead();

    TransitionResolver& resolver;
    std::vector<QPointer<PresenterBase>> history; // the current one last
    CancellationSource life;
};

class PageUINavigator : public UINavigatorBase
{
public:
    using UINavigatorBase::UINavigatorBase;
    TransitionKindTarget TransitionTarget() const override { return TransitionKindTarget::Page; }
};

/// Popups lie on top of each other, close by themselves and leave no history.
class PopupUINavigator : public UINavigatorBase
{
public:
    using UINavigatorBase::UINavigatorBase;
    TransitionKindTarget TransitionTarget() const override { return TransitionKindTarget::Popup; }
    bool CanGoBack() const override { return false; }

protected:
    void OnBeforeShow(PresenterBase&) override {}
};
