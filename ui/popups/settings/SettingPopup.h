/*
 * Shows three settings as switches and leads to the game's channels. The presenter reads settings
 * and links at initialization, hands a switch's change straight to the settings service and opens
 * a channel through the platform. Links are resolved once per showing, but their query parameters
 * are added only at the click.
 */
#pragma once

#include "doors/Popups.h"
#include "engine/elements/InputElements.h"
#include "foundation/device/Platform.h"
#include "foundation/screens/PopupViewBase.h"
#include "foundation/screens/PresenterBase.h"
#include "foundation/settings/SettingsService.h"
#include "server/config/ConfigService.h"
#include "server/session/GameServerSession.h"

class SettingPopupView : public PopupViewBase
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(ToggleElement, musicToggle)
    ELEMENT(ToggleElement, sfxToggle)
    ELEMENT(ToggleElement, vibrationToggle)
    ELEMENT(ButtonElement, closeButton)
    ELEMENT(ButtonElement, telegramButton)
    ELEMENT(ButtonElement, baleButton)
    ELEMENT(ButtonElement, eitaButton)
};

/// The player's three switches, and the ways to the game's channels.
class SettingPopupPresenter : public Presenter<SettingPopupView, SettingPopupDataModel>
{
public:
    static constexpr const char* CONFIG_GROUP = "links";
    static constexpr const char* CONFIG_KEY = "social_links";

    SettingPopupPresenter(SettingsService& settings, ConfigService& config, IRestLogger& logger,
                          ISessionStore& sessions, IPlatform& platform)
        : settings(settings), config(config), logger(logger), sessions(sessions), platform(platform)
    {
    }

protected:
    void OnInitialize() override;
    void OnOpen() override;

private:
    // Ties a channel's name for the log and its key in the configured object to its button. The
    // button belongs to the view, so Channels() builds these anew at each call.
    struct Channel
    {
        const char* name;
        const char* field;
        ButtonElement* button;
    };
    std::vector<Channel> Channels() const;
    /// Empty when the configuration has none.
    QString ResolveUrl(const char* field) const;
    QString AppendSupportParams(const QString& url) const;

    SettingsService& settings;
    ConfigService& config;
    IRestLogger& logger;
    ISessionStore& sessions;
    IPlatform& platform;
    // An empty link keeps its place, so that a missing first one does not shift the second away
    // from index 1.
    std::vector<QString> urls; // in the order of the channels
};
