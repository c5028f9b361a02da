#pragma once

#include <QString>

/// What the phone does for the game outside its window.
class IPlatform
{
public:
    virtual ~IPlatform() = default;
    /// In the browser, or in the app that answers such links.
    virtual void OpenUrl(const QString& url) = 0;
    virtual void CopyToClipboard(const QString& text) = 0;
    /// "n/a" when the device does not say.
    virtual QString DeviceModel() const = 0;
    /// For as long as the game runs.
    virtual void KeepScreenAwake() = 0;
    virtual void Quit() = 0;
};

class Platform : public IPlatform
{
public:
    void OpenUrl(const QString& url) override;
    void CopyToClipboard(const QString& text) override;
    QString DeviceModel() const override;
    void KeepScreenAwake() override;
    void Quit() override;
};

/// Links come from the configuration, so they may lead to web pages and to the store's app, and nowhere else.
bool IsSafeLink(const QString& url);

/// Adds "key=value" to an address, the value percent-encoded.
QString WithQueryParameter(const QString& url, const QString& key, const QString& value);
