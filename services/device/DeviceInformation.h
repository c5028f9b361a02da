#pragma once

#include <QPointer>
#include <QQuickWindow>

#include <memory>
#include <mutex>

class IPlatform;

/// What the machine says about itself; "n/a" where it says nothing.
struct DeviceInformation
{
    QString DeviceUniqueIdentifier;
    QString DeviceModel;
    QString OperatingSystem;
    int SystemMemorySize = 0; // megabytes
    QString GraphicsDeviceName;
    QString ProcessorType;
    QString AppVersion;
};

class IDeviceInformationSource
{
public:
    virtual ~IDeviceInformationSource() = default;
    virtual DeviceInformation Read() const = 0;
};

class DeviceInformationSource : public IDeviceInformationSource
{
public:
    /// The window knows by whom it is drawn, once it has been.
    DeviceInformationSource(const IPlatform& platform, QQuickWindow& window);
    ~DeviceInformationSource() override { QObject::disconnect(link); }
    DeviceInformation Read() const override;

private:
    /// Written by the thread that draws.
    struct GraphicsName
    {
        std::mutex guard;
        QString text = QStringLiteral("n/a");
    };
    const IPlatform& platform;
    std::shared_ptr<GraphicsName> graphics = std::make_shared<GraphicsName>();
    QMetaObject::Connection link;
};
