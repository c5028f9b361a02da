#pragma once

#include "foundation/audio/IAudioService.h"
#include "foundation/audio/SoundCatalog.h"
#include "foundation/blur/ScreenBlur.h"
#include "foundation/header/HeaderState.h"
#include "foundation/screens/Navigators.h"
#include "foundation/screens/PanelVisits.h"
#include "foundation/screens/UIFactory.h"

#include <list>

/// For a popup presenter that opens with a sound of its own.
class IPlaysOwnOpenSound
{
public:
    virtual ~IPlaysOwnOpenSound() = default;
};

/// Finds an item by name, or by a path of names ("//Canvas/Header").
class SceneObjectResolver
{
public:
    static QQuickItem* Resolve(QQuickItem* root, const QString& selector);
};

/// The one way to open popups. A showing ends only when its popup has gone again.
class PopupFlow
{
public:
    using OnReady = std::function<void(PresenterBase&)>;

    PopupFlow(PopupUINavigator& navigator, UIFactory& factory, IAudioService& audio, const SoundCatalog& sounds,
              ICurrencyHeaderForeground& header, ISettingsButtonVisibility& settingsButton,
              IPanelVisitTracker& panelVisits, IScreenBlurCapture& blurCapture);
    ~PopupFlow() { life.Cancel(); }

    /// Never throws to its caller.
    Task<> ShowAsync(DataModelPointer dataModel, QQuickItem* container = nullptr, double delaySeconds = 0,
                     OnReady onReady = {});
    Task<> ShowAsync(DataModelPointer dataModel, const QString& containerSelector, double delaySeconds);
    /// The popup closes by itself when the token fires, whatever lies over it: a question that answers itself, or that
    /// ends with what it is about.
    Task<> ShowAsync(DataModelPointer dataModel, CancellationToken until);
    /// Closes the topmost popup that is still open, as the back key does. False when there is none.
    bool TryCloseActive();
    bool HasActivePopup() const { return Active(); }
    void SetDefaultContainer(QQuickItem* container) { defaultContainer = container; }
    /// Popups that are asked for from now on open when the page has gone.
    void WaitFor(PresenterBase& page) { waitedFor = PresenterBase::HasGone(&page); }

private:
    /// A popup from its call until it has gone, and the header that it found.
    struct Showing
    {
        QPointer<PresenterBase> popup;
        bool headerInFront;
        bool settingsButton;
    };
    using Showings = std::list<Showing>;
    Task<> RunAsync(DataModelPointer dataModel, QQuickItem* container, double delaySeconds, OnReady onReady);
    PresenterBase* GetOrCreate(const DataModelPointer& dataModel, QQuickItem* container);
    PresenterBase* Active() const;
    Showings::iterator Begin(PresenterBase* popup);
    void End(Showings::iterator showing);
    void SetHeader(bool inFront, bool withSettingsButton);

    PopupUINavigator& navigator;
    UIFactory& factory;
    PresenterCache cache;
    IAudioService& audio;
    const SoundCatalog& sounds;
    ICurrencyHeaderForeground& header;
    ISettingsButtonVisibility& settingsButton;
    IPanelVisitTracker& panelVisits;
    IScreenBlurCapture& blurCapture;
    QPointer<QQuickItem> defaultContainer;
    Showings showings; // the topmost last
    Task<> waitedFor = Done();
    bool settingHeader = false;
    Subscription settingsButtonChanges;
    CancellationSource life;
};
