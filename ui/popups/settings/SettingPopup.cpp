/*
 * Binds three switches to the player's settings and opens the game's channels from links in the
 * configuration. OnInitialize shows the current settings and resolves one link per channel,
 * disabling the buttons whose link is empty. OnOpen then subscribes to the controls. Both walk
 * Channels() in the same order, which is how a button finds its link in `urls`.
 */
#include "ui/popups/settings/SettingPopup.h"

#include "foundation/screens/UIFactory.h"

const DeclaredScreen<SettingPopupPresenter> declared;

std::vector<SettingPopupPresenter::Channel> SettingPopupPresenter::Channels() const
{
    const SettingPopupView& view = GetView();
    return {{"Telegram", "telegram", view.telegramButton},
            {"Bale", "bale", view.baleButton},
            {"Eita", "eita", view.eitaButton}};
}

void SettingPopupPresenter::OnInitialize()
{
    GetView().musicToggle->SetOnSilently(settings.MusicEnabled());
    GetView().sfxToggle->SetOnSilently(settings.SfxEnabled());
    GetView().vibrationToggle->SetOnSilently(settings.VibrationEnabled());
    // Without this the links of an earlier showing would stay in front and be opened in place of
    // the new ones.
    urls.clear();
    for (const Channel& channel : Channels())
    {
        urls.push_back(ResolveUrl(channel.field));
        channel.button->SetInteractable(!urls.back().isEmpty());
    }
}

void SettingPopupPresenter::OnOpen()
{
    PresenterBase::OnOpen();
    whileOpen += GetView().musicToggle->Changed.Subscribe([this](bool on) { settings.SetMusic(on); });
    whileOpen += GetView().sfxToggle->Changed.Subscribe([this](bool on) { settings.SetSfx(on); });
    whileOpen += GetView().vibrationToggle->Changed.Subscribe([this](bool on) { settings.SetVibration(on); });
    whileOpen += GetView().closeButton->Clicked.Subscribe([this] { Hide(); });
    // `i++` in the capture gives each handler its own index, 0 to 2. `name` is copied out because
    // the vector from Channels() ends with the loop.
    for (std::size_t i = 0; const Channel& channel : Channels())
        whileOpen += channel.button->Clicked.Subscribe([this, name = channel.name, i = i++] {
            // Built at the click and not in OnInitialize, so that it carries the session of that
            // moment.
            const QString link = AppendSupportParams(urls[i]);
            logger.Info(QStringLiteral("[Setting] Open %1: %2").arg(name, link));
            platform.OpenUrl(link);
        });
}

QString SettingPopupPresenter::ResolveUrl(const char* field) const
{
    const Json* raw = config.TryGet(CONFIG_GROUP, CONFIG_KEY);
    if (!raw || raw->is_null())
    {
        logger.Warn(QStringLiteral("[Setting] Config 'links.social_links' missing; '%1' button disabled.").arg(field));
        return {};
    }
    Json links;
    try
    {
        // The value may be an object or a string with JSON in it; both end as an object in
        // `links`. Anything else throws, and the catch turns that into an empty link.
        links = raw->is_string() ? ParseJson(QByteArray::fromStdString(raw->get<std::string>())) : *raw;
        if (!links.is_object())
            throw std::runtime_error("it is no object");
    }
    catch (...)
    {
        logger.Error(std::current_exception(), QStringLiteral("[Setting] Failed to parse 'links.social_links'."));
        return {};
    }
    // A field that is missing or holds something other than a string counts as empty.
    const auto link = links.find(field);
    const QString url = link != links.end() && link->is_string() ? link->get<QString>() : QString();
    if (url.isEmpty())
        logger.Warn(QStringLiteral("[Setting] Channel URL '%1' empty; button disabled.").arg(field));
    return url;
}

QString SettingPopupPresenter::AppendSupportParams(const QString& url) const
{
    const SessionPointer session = sessions.Load();
    // The second call works on the result of the first, so the link gets both parameters. Without
    // a session `userId` is passed as an empty string.
    const QString withUser = WithQueryParameter(url, QStringLiteral("userId"), session ? session->UserId : QString());
    return WithQueryParameter(withUser, QStringLiteral("deviceName"), platform.DeviceModel());
}
