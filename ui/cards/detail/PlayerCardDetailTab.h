#pragma once

#include "doors/PlayerCardDetail.h"
#include "foundation/screens/PresenterBase.h"

enum class PlayerCardDetailTab
{
    Contract = 0,
    Info = 1,
    Level = 2,
    Status = 3,
};

/// One tab of a card's popup. The popup is kept and shows one card after the other, so everything that a tab begins
/// knows for whom: what it loads and plays ends when another tab is chosen, what it draws when the popup closes. What
/// the player has paid for is carried through and told to whoever opened the popup, whatever he looks at by then.
class PlayerCardDetailTabPresenterBase : public QObject
{
    Q_OBJECT
public:
    using Popup = PlayerCardDetailPopupDataModel;
    using PopupPointer = std::shared_ptr<Popup>;

    PlayerCardDetailTabPresenterBase(PresenterBase& popup, VisualElement& panel) : popup(popup), panel(panel)
    {
        active.Cancel();
        shown.Cancel();
        panel.SetActive(false);
    }
    ~PlayerCardDetailTabPresenterBase() override
    {
        active.Cancel();
        shown.Cancel();
    }

    /// There is nothing to show, for the server did not say it. Choosing the tab once more asks again.
    Event<> Missing;

    virtual PlayerCardDetailTab Tab() const = 0;
    /// For each showing, before the first tab is chosen.
    virtual void Bind(PopupPointer value)
    {
        Leave();
        shown = CancellationSource();
        model = std::move(value);
    }
    /// Also when it is chosen once more.
    virtual void Activate()
    {
        End();
        active = CancellationSource{shown.Token()};
        panel.SetActive(true);
    }
    void Deactivate()
    {
        End();
        panel.SetActive(false);
    }
    /// The popup closes.
    void Leave()
    {
        End();
        shown.Cancel();
    }

protected:
    /// Whatever the tab plays stops here.
    virtual void OnEnded() {}

    /// Whose card something is done to, and who still looks. A payment keeps what it began with.
    struct Showing
    {
        PopupPointer Card;
        CancellationToken Active;
        CancellationToken Shown;
        /// Tells who opened the popup.
        void Tell(Popup::OnChange Popup::*change) const
        {
            if (const Popup::OnChange& told = (*Card).*change)
                Forget(told(Card->InstanceId));
        }
    };
    Showing Now() const { return {model, active.Token(), shown.Token()}; }
    bool IsActive() const { return !active.IsCancelled(); }
    /// For who goes to the shop.
    std::function<void()> ClosePopup()
    {
        return [&popup = popup, token = shown.Token()] {
            if (!token.IsCancelled())
                popup.Hide();
        };
    }

    PresenterBase& popup;
    PopupPointer model; // null before the first showing

private:
    void End()
    {
        if (!IsActive())
            return;
        active.Cancel();
        OnEnded();
    }

    VisualElement& panel;
    CancellationSource active;
    CancellationSource shown;
};
