/*
 * Builds the page and popup flows with what they depend on, for tests of screens and navigation.
 * Without templates from outside, views come from `FakeTemplates` and nothing is drawn;
 * `ScreenStage` passes real ones. Audio is silent and loads no clips, and time moves only when a
 * test updates `frames`. Toasts and loading come from the test, through `With` for code that takes
 * an `Everyday` and through `Bind` for what the container puts together.
 */
#pragma once

#include "engine/random/Random.h"
#include "foundation/audio/AudioService.h"
#include "foundation/screens/Everyday.h"
#include "foundation/screens/PopupViewBase.h"
#include "tests/support/FakeLogger.h"

/// Views without a drawing, by address. An address that starts with "Missing" has none.
class FakeTemplates : public ITemplateSource
{
public:
    ViewBase* Create(const QString& address, QQuickItem* parent) override
    {
        // Checked first, so "MissingPopup" gives null as well. This is how a test plays a template
        // that can't be made.
        if (address.startsWith("Missing"))
            return nullptr;
        ViewBase* view = address.startsWith("Popup") ? new PopupViewBase(parent) : new ViewBase(parent);
        view->setParentItem(parent);
        return view;
    }
};

class NoClips : public IClipLoader
{
public:
    // Is over at once with a default-made clip pointer, so no test waits for sound.
    Task<AudioClipPointer> LoadAsync(QString, CancellationToken) override { return Done(AudioClipPointer()); }
    void Release(const QString&) override {}
};

class FakePanelVisits : public IPanelVisitTracker
{
public:
    QStringList registered;
    // Keeps the addresses in the order of registration, repeats included.
    void Register(PresenterBase*, PanelKind, const QString& address) override { registered << address; }
};

/// Everything that screens live in, with a stepped clock and without a window.
class ScreenWorld
{
public:
    // The pointer decides two things: where views come from, and whether transitions are loaded or
    // keep their default settings. The templates aren't owned and must outlive this object.
    explicit ScreenWorld(ITemplateSource* templates = nullptr)
        : factory(templates ? *templates : fakeTemplates, registry, container),
          resolver(templates ? TransitionSettings::Load() : TransitionSettings{}, logger)
    {
        // Pages and popups get separate layers, so a test can put one above the other or search
        // them one by one.
        pages.SetDefaultContainer(&pageLayer);
        popups.SetDefaultContainer(&popupLayer);
    }

    /// What most flows and screens take first.
    Everyday With(IToastService& toasts, ILoadingService& loading)
    {
        // Filled by position, so the order here must match the fields of `Everyday`.
        return {logger, toasts, popups, pages, loading, audio, sounds};
    }
    /// The same for screens, which are put together by the container.
    void Bind(IToastService& toasts, ILoadingService& loading)
    {
        // Call this before the container builds a screen that needs one of these.
        container.Instance<IRestLogger>(logger);
        container.Instance<IToastService>(toasts);
        container.Instance(popups);
        container.Instance(pages);
        container.Instance<ILoadingService>(loading);
        container.Instance<IAudioService>(audio);
        container.Instance(sounds);
    }

    FakeLogger logger; // What still waits says so when the frames end.
    FrameLoop frames;
    SeededRandom random{1};
    AudioOutput output{AudioOutput::Device::Silent};
    NoClips clips;
    AudioService audio{AudioMixerConfig(output), clips, logger, random};
    SoundCatalog sounds{Json::object()};
    CurrencyVisibilityService currencies;
    CurrencyHeaderForegroundService headerForeground;
    SettingsButtonVisibilityService settingsButton;
    FakePanelVisits visits;
    ScreenBlurCapture blur{{}, {}, logger};
    Container container;
    // Belongs to the container, so it must stay below it; `factory` takes both and must stay below
    // them.
    ScreenRegistry& registry = ScreenRegistry::Of(container);
    FakeTemplates fakeTemplates;
    // Plain members without a parent. Give them a visual parent only, not an owner that would
    // delete them.
    QQuickItem pageLayer, popupLayer;
    UIFactory factory;
    TransitionResolver resolver;
    PageUINavigator pageNavigator{resolver};
    PopupUINavigator popupNavigator{resolver};
    NavigationGuardRegistry guards;
    PageFlow pages{pageNavigator, factory, guards, currencies, settingsButton, logger, visits};
    PopupFlow popups{popupNavigator, factory, audio, sounds, headerForeground, settingsButton, visits, blur};
};
