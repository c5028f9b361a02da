/*
 * Gathers what the device says about itself into a report and sends it once per call, with no
 * second try. Values that are empty or "n/a" are left unset. The outcome goes to the log and
 * nowhere else.
 */
#include "services/device/DeviceFingerprint.h"

#include "engine/container/Wire.h"

namespace {
std::optional<QString> Blank(const QString& value)
{
    if (value.isEmpty() || value == QStringLiteral("n/a"))
        return {};
    return value;
}
}

DeviceFingerprintReport DeviceFingerprintService::BuildReport() const
{
    const DeviceInformation found = device.Read();
    DeviceFingerprintReport report;
    // The provider is asked only when the device has no usable id of its own, so no id is created
    // needlessly.
    const std::optional<QString> ownId = Blank(found.DeviceUniqueIdentifier);
    report.DeviceId = ownId ? *ownId : deviceId.GetOrCreate();
    report.DeviceModel = Blank(found.DeviceModel);
    report.Os = Blank(found.OperatingSystem);
    // 0 or less means that the size could not be found out.
    if (found.SystemMemorySize >= 1)
        report.MemoryMb = found.SystemMemorySize;
    report.Gpu = Blank(found.GraphicsDeviceName);
    report.Cpu = Blank(found.ProcessorType);
    report.AppVersion = Blank(found.AppVersion);
    return report;
}

Task<> DeviceFingerprintService::ReportAsync(CancellationToken token)
{
    const DeviceFingerprintReport report = BuildReport();
    // Model and system only: `DeviceId` must not be added here.
    logger.Debug(QStringLiteral("[DeviceFingerprint] Reporting device: model=%1, os=%2.")
                     .arg(report.DeviceModel.value_or(QString()), report.Os.value_or(QString())));
    const Result<ReportDeviceResponse> reply = co_await api.ReportDevice(report, std::move(token));
    if (reply.IsSuccess())
        logger.Debug(QStringLiteral("[DeviceFingerprint] Report accepted."));
    else
        logger.Warn("[DeviceFingerprint] Report failed: " + reply.Error().Key);
}

void DeviceFingerprintInstaller::InstallBindings(Container& container)
{
    // Bound as the interface, which is what the service's constructor takes.
    container.Single<DeviceFingerprintGameServerApi, RpcServices>().As<IDeviceFingerprintApi>();
    container.Single<DeviceFingerprintService>(&Wire<DeviceFingerprintService>);
}
