/*
 * Carries out the game's requests to the system through Qt and the session bus: links, clipboard,
 * device name, screen and exit. A link must pass the scheme check before it goes to the desktop; a
 * refused one leaves only a warning in the log. Nothing is stored between calls, so they need no
 * order among themselves, but the clipboard needs a running QGuiApplication.
 */
#include "foundation/device/Platform.h"

#include "engine/log/EngineLog.h"

#include <QClipboard>
#include <QDBusConnection>
#include <QDBusMessage>
#include <QDesktopServices>
#include <QGuiApplication>
#include <QSysInfo>
#include <QUrl>

bool IsSafeLink(const QString& url)
{
    static const QStringList schemes{"http", "https", "myket"}; // Web pages, and the store's own app.
    // Strict mode turns a malformed address into an invalid one, where the default would try to
    // mend it.
    const QUrl link(url, QUrl::StrictMode);
    return link.isValid() && schemes.contains(link.scheme()); // QUrl writes schemes small.
}

void Platform::OpenUrl(const QString& url)
{
    if (IsSafeLink(url))
        QDesktopServices::openUrl(QUrl(url));
    else
        EngineLog::Warning(QStringLiteral("[Platform] A link of another kind was not opened."));
}

void Platform::CopyToClipboard(const QString& text)
{
    QGuiApplication::clipboard()->setText(text);
}

QString Platform::DeviceModel() const
{
    const QString name = QSysInfo::prettyProductName();
    return name.isEmpty() || name == QStringLiteral("unknown") ? QStringLiteral("n/a") : name;
}

void Platform::KeepScreenAwake()
{
    // Without a session there is no screen to go dark, and asking for one would start one.
    if (!qEnvironmentVariableIsSet("DBUS_SESSION_BUS_ADDRESS"))
        return;
    const QString screenSaver = QStringLiteral("org.freedesktop.ScreenSaver");
    QDBusMessage request = QDBusMessage::createMethodCall(screenSaver, QStringLiteral("/org/freedesktop/ScreenSaver"),
                                                          screenSaver, QStringLiteral("Inhibit"));
    request << QCoreApplication::applicationName() << QStringLiteral("A match is watched, not touched.");
    request.setAutoStartService(false);
    QDBusConnection::sessionBus().send(request); // It holds until the game leaves the bus.
}

void Platform::Quit()
{
    QCoreApplication::quit();
}

QString WithQueryParameter(const QString& url, const QString& key, const QString& value)
{
    // Only the value is encoded: "page?a=1" with "k" and "x y" gives "page?a=1&k=x%20y", while
    // "page" alone gets "?k=x%20y".
    return url + (url.contains('?') ? '&' : '?') + key + '=' + QString::fromLatin1(QUrl::toPercentEncoding(value));
}
