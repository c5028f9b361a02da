/*
 * Declares the device report, the call that carries it to the server and the service that fills
 * and sends it. The service builds the report from an information source and an id provider, then
 * hands it to the API interface. The id is the one required value; an optional left unset means
 * that the device gave nothing usable.
 */
#pragma once

#include "engine/container/Container.h"
#include "server/accounts/DeviceIdentity.h"
#include "server/rpc/GameServerRpcCaller.h"
#include "services/device/DeviceInformation.h"

/// What the game runs on. Unknown things are left out.
struct DeviceFingerprintReport
{
    QString DeviceId;
    std::optional<QString> DeviceModel;
    std::optional<QString> Os;
    std::optional<int> MemoryMb;
    std::optional<QString> Gpu;
    std::optional<QString> Cpu;
    std::optional<QString> AppVersion;
    static constexpr auto Fields()
    {
        using R = DeviceFingerprintReport;
        return FieldList(Field("deviceId", &R::DeviceId), Field("deviceModel", &R::DeviceModel), Field("os", &R::Os),
                         Field("memoryMb", &R::MemoryMb), Field("gpu", &R::Gpu), Field("cpu", &R::Cpu),
                         Field("appVersion", &R::AppVersion));
    }
};

struct ReportDeviceResponse
{
    bool Ok = false; // Nobody asks.
    static constexpr auto Fields() { return FieldList(Field("ok", &ReportDeviceResponse::Ok)); }
};

// The service knows only this interface, so the RPC call can be exchanged for one that needs no
// server.
class IDeviceFingerprintApi
{
public:
    virtual ~IDeviceFingerprintApi() = default;
    virtual Task<Result<ReportDeviceResponse>> ReportDevice(DeviceFingerprintReport report,
                                                            CancellationToken token) = 0;
};

class DeviceFingerprintGameServerApi : public IDeviceFingerprintApi
{
public:
    explicit DeviceFingerprintGameServerApi(const RpcServices& services) : caller(services) {}
    Task<Result<ReportDeviceResponse>> ReportDevice(DeviceFingerprintReport report, CancellationToken token) override
    {
        // The payload holds the whole report, id included. The text beside it names just the
        // model, with nothing after "model=" when that is unknown.
        return caller.CallAsync<ReportDeviceResponse>(
            QStringLiteral("analytics_report_device"), WriteJson(Json(report)),
            "model=" + report.DeviceModel.value_or(QString()), token.Quietly());
    }

private:
    GameServerRpcCaller caller;
};

/// Tells the server at every start what the game runs on. The device's id opens a guest's account: no log ever holds
/// it.
class DeviceFingerprintService
{
public:
    DeviceFingerprintService(IDeviceFingerprintApi& api, DeviceIdProvider& deviceId,
                             const IDeviceInformationSource& device, IRestLogger& logger)
        : api(api), deviceId(deviceId), device(device), logger(logger)
    {
    }
    // A running `ReportAsync` is reached by this only if it was given `Life()` or a token tied to
    // it.
    ~DeviceFingerprintService() { life.Cancel(); }
    /// Its tasks end with it.
    CancellationToken Life() const { return life.Token(); }
    // A failed reply is logged and not passed on, so the caller can't tell it from a success.
    Task<> ReportAsync(CancellationToken token);
    // Reads the device anew at each call. Though const, it may make the provider create an id.
    // Before the window's first frame the graphics name is still unset.
    DeviceFingerprintReport BuildReport() const;

private:
    // None of the four is owned: they must outlive the service.
    IDeviceFingerprintApi& api;
    DeviceIdProvider& deviceId;
    const IDeviceInformationSource& device;
    IRestLogger& logger;
    CancellationSource life;
};

/// Bound before: IDeviceInformationSource.
struct DeviceFingerprintInstaller
{
    static void InstallBindings(Container& container);
};
