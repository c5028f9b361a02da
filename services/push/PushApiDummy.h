/*
 * Answers a token registration with success after a tenth of a second; both strings are ignored
 * and nothing is kept.
 */
#pragma once

#include "engine/frames/FrameLoop.h"
#include "services/push/PushService.h"

class PushApiDummy : public IPushApi
{
public:
    Task<Result<RegisterPushTokenResponse>> RegisterToken(QString, QString, CancellationToken token) override
    {
        co_await FrameLoop::Current().Delay(0.1, token);
        co_return Result<RegisterPushTokenResponse>::Ok({true});
    }
};
