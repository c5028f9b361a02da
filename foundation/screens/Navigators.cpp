#include "foundation/screens/Navigators.h"

#include "engine/frames/FrameLoop.h"
#include "engine/log/EngineLog.h"

#include <algorithm>

void UINavigatorBase::AssignTransition(PresenterBase& presenter, TransitionDirection direction)
{
    if (ViewBase* view = presenter.View())
        view->SetTransition(resolver.Resolve(*view, TransitionTarget(), direction));
}

void UINavigatorBase::ShowUI(PresenterBase* presenter, bool hidePrevious)
{
    if (!presenter)
        return;
    if (ViewBase* view = presenter->View())
    {
        AssignTransition(*presenter, TransitionDirection::Forward);
        view->PrepareTransition();
    }
    Forget(ShowLaterAsync(presenter, hidePrevious, life.Token()));
}

Task<> UINavigatorBase::ShowLaterAsync(QPointer<PresenterBase> presenter, bool hidePrevious, CancellationToken token)
{
    co_await FrameLoop::Current().EndOfFrame(token);
    token.ThrowIfCancelled();
    if (!presenter)
        co_return;
    try
    {
        DropDead();
        if (hidePrevious && !history.empty() && history.back()->IsActive())
            OnBeforeShow(*history.back());
        if (presenter && presenter->IsHome())
            history.clear();
        if (TransitionTarget() == TransitionKindTarget::Page)
            history.push_back(presenter);
        if (presenter)
            presenter->Show();
    }
    catch (...)
    {
        EngineLog::Error("Navigator: Error showing: " + Describe(std::current_exception()));
    }
}

void UINavigatorBase::Back(int steps)
{
    if (steps > 0 && CanGoBack())
        Forget(BackLaterAsync(steps, life.Token()));
}

Task<> UINavigatorBase::BackLaterAsync(int steps, CancellationToken token)
{
    co_await FrameLoop::Current().EndOfFrame(token);
    token.ThrowIfCancelled();
    try
    {
        DropDead();
        bool popped = false;
        for (; steps > 0 && history.size() >= 2; --steps)
        {
            const QPointer<PresenterBase> top = history.back();
            history.pop_back();
            popped = true;
            if (!top->IsActive())
                continue;
            AssignTransition(*top, TransitionDirection::Back);
            top->Hide();
        }
        if (!popped || !history.back())
            co_return;
        const QPointer<PresenterBase> below = history.back();
        AssignTransition(*below, TransitionDirection::Back);
        below->Show();
    }
    catch (...)
    {
        EngineLog::Error("Navigator: Error going back: " + Describe(std::current_exception()));
    }
}

void UINavigatorBase::OnBeforeShow(PresenterBase& current)
{
    AssignTransition(current, TransitionDirection::Forward);
    current.Hide();
}

bool UINavigatorBase::Remembers(const PresenterBase& presenter) const
{
    return std::ranges::any_of(history, [&](const auto& one) { return one == &presenter; });
}

int UINavigatorBase::LivingHistory() const
{
    return int(std::ranges::count_if(history, [](const auto& one) { return !one.isNull(); }));
}

void UINavigatorBase::DropDead()
{
    std::erase_if(history, [](const auto& one) { return one.isNull(); });
}
