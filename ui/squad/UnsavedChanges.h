#pragma once

#include "engine/frames/FrameLoop.h"
#include "engine/tasks/Busy.h"
#include "foundation/screens/PageFlow.h"
#include "foundation/screens/PopupFlow.h"
#include "foundation/screens/PresenterBase.h"

enum class NavConfirmChoice
{
    None, // The question was closed without an answer.
    Yes,
    No,
};

/// Asks a player who is leaving whether his changes of the squad shall be saved.
Task<NavConfirmChoice> AskAboutChangesAsync(PopupFlow& popups);

/// A screen on which the squad is rearranged. Whoever leaves it with changes is asked what shall become of them.
template <class TView, class TModel>
class SquadChangingPresenter : public Presenter<TView, TModel>, public INavigationGuard
{
public:
    bool HasUnsavedChanges() const final { return isDirty || changing; }
    Task<bool> TryProceedAsync() final
    {
        const CancellationToken open = this->UntilClosed();
        while (changing && !open.IsCancelled())
            co_await FrameLoop::Current().NextFrame(open);
        if (!isDirty || !this->IsOpen())
            co_return true;
        const NavConfirmChoice choice = co_await AskAboutChangesAsync(popups);
        if (choice == NavConfirmChoice::Yes)
            co_return co_await SaveChangesAsync(open);
        if (choice == NavConfirmChoice::No)
            DiscardChanges();
        co_return choice == NavConfirmChoice::No;
    }

protected:
    explicit SquadChangingPresenter(PopupFlow& popups) : popups(popups) {}
    /// Whether nothing is left to lose.
    virtual Task<bool> SaveChangesAsync(CancellationToken open) = 0;
    virtual void DiscardChanges() = 0;

    bool isDirty = false;
    Busy changing; // something on the server, until the screen shows what came of it

private:
    PopupFlow& popups;
};
