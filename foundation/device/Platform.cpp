#include "foundation/device/Platform.h"

#include <QClipboard>
#include <QDesktopServices>
#include <QGuiApplication>
#include <QSysInfo>
#include <QUrl>

void Platform::OpenUrl(const QString& url)
{
    QDesktopServices::openUrl(QUrl(url));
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

void Platform::Quit()
{
    QCoreApplication::quit();
}

QString WithQueryParameter(const QString& url, const QString& key, const QString& value)
{
    return url + (url.contains('?') ? '&' : '?') + key + '=' + QString::fromLatin1(QUrl::toPercentEncoding(value));
}
