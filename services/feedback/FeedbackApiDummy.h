#pragma once

#include "engine/frames/FrameLoop.h"
#include "services/feedback/FeedbackService.h"

/// Takes every feedback, for trying out a screen without a server.
class FeedbackApiDummy : public IFeedbackApi
{
public:
    Task<Result<SubmitFeedbackResponse>> Submit(SubmitFeedbackRequest, CancellationToken token) override
    {
        co_await FrameLoop::Current().Delay(0.3, token);
        co_return Result<SubmitFeedbackResponse>::Ok({.Ok = true});
    }
};
