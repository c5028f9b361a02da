/*
 * Accepts every device report after a tenth of a second, without reading it or asking a server.
 */
#pragma once

#include "engine/frames/FrameLoop.h"
#include "services/device/DeviceFingerprint.h"

class DeviceFingerprintApiDummy : public IDeviceFingerprintApi
{
public:
    Task<Result<ReportDeviceResponse>> ReportDevice(DeviceFingerprintReport, CancellationToken token) override
    {
        co_await FrameLoop::Current().Delay(0.1, token);
        co_return Result<ReportDeviceResponse>::Ok({true});
    }
};
