/*
 * Shows screens and goes back, each as a task that first waits for the end of the frame and is
 * bound to the navigator's life token. A page show hides the last entry of the history, appends
 * the new presenter and opens it; going back pops entries from the end and shows the one then
 * last. The history holds weak pointers, so each step first drops the dead ones before it looks at
 * the last entry. An error inside a step is logged and ends that step alone.
 */
#include "foundation/screens/Navigators.h"

#include "engine/frames/FrameLoop.h"
#include "engine/log/EngineLog.h"

#include <algorithm>

namespace {
/// Lies under a screen that is on its way, and takes the taps that are meant for those below: a fast finger would open
/// the same screen twice.
class TapShield
{
public:
    explicit TapShield(ViewBase* screen)
    {
        if (!screen || !screen->parentItem())
            return;
        pane = new Pane(screen->parentItem());
        pane->setSize(screen->parentItem()->size());
        // The pane becomes a sibling directly beneath the screen, so the screen still gets its own
        // taps. Only what is stacked lower loses them.
        pane->stackBefore(screen);
    }
    ~TapShield() { delete pane.data(); }
    Q_DISABLE_COPY_MOVE(TapShield)

private:
    struct Pane : QQuickItem
    {
        explicit Pane(QQuickItem* parent) : QQuickItem(parent) { setAcceptedMouseButtons(Qt::AllButtons); }
        void mousePressEvent(QMouseEvent* event) override { event->accept(); }
    };
    QPointer<QQuickItem> pane; // It may go with the whole stage.
};
}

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
    const TapShield shield(presenter->View());
    co_await FrameLoop::Current().EndOfFrame(token);
    token.ThrowIfCancelled();
    // The presenter may have been destroyed during the wait; the history is then left as it was.
    if (!presenter)
        co_return;
    try
    {
        DropDead();
        // Popups are not put into the history, so for them there is no entry to hide here.
        if (hidePrevious && !history.empty() && history.back()->IsActive())
            OnBeforeShow(*history.back());
        // Cleared only after the hiding above, which needs the last entry. With A, B open, showing
        // home H leaves just H, and CanGoBack turns false. Hiding can destroy presenters, so this
        // one is checked again.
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
        co_return;
    }
    // A popup takes a picture of what lies behind it before it is seen.
    while (presenter && presenter->IsActive() && presenter->View() && !presenter->View()->IsVisible())
    {
        // Waiting here also keeps the shield alive, since it ends with this task.
        co_await FrameLoop::Current().NextFrame(token);
        token.ThrowIfCancelled();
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
        // The first entry is never popped: from A, B, C, one step leaves A, B, and five steps
        // leave A.
        for (; steps > 0 && history.size() >= 2; --steps)
        {
            const QPointer<PresenterBase> top = history.back();
            history.pop_back();
            popped = true;
            // A page that is already closed only leaves the history.
            if (!top->IsActive())
                continue;
            AssignTransition(*top, TransitionDirection::Back);
            top->Hide();
        }
        if (!popped || !history.back())
            co_return;
        const QPointer<PresenterBase> below = history.back();
        AssignTransition(*below, TransitionDirection::Back);
        // Does nothing for a page that stayed open beneath because it was covered with
        // hidePrevious false.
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
    // Counts without removing, as a const query must: A, a dead entry and B count as two.
    return int(std::ranges::count_if(history, [](const auto& one) { return !one.isNull(); }));
}

void UINavigatorBase::DropDead()
{
    std::erase_if(history, [](const auto& one) { return one.isNull(); });
}
