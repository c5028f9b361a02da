#pragma once

#include "engine/frames/FrameLoop.h"
#include "engine/tasks/CompletionSource.h"

#include <QThreadPool>

#include <memory>
#include <type_traits>
#include <utility>

/// Runs work on another thread and brings its result back to the main thread, in a later frame. The work must own all
/// it touches.
template <class Work>
auto RunInBackground(Work work) -> Task<std::invoke_result_t<Work>>
{
    using T = std::invoke_result_t<Work>;
    auto source = std::make_shared<CompletionSource<T>>();
    const Task<T> task = source->Task();
    // The source belongs to the main thread: the worker only carries it there and back.
    QThreadPool::globalInstance()->start([work = std::move(work), source = std::move(source),
                                          mail = FrameLoop::Current().Mail()]() mutable {
        std::function<void()> deliver;
        try
        {
            if constexpr (std::is_void_v<T>)
            {
                work();
                deliver = [source] { source->TryComplete(); };
            }
            else
                deliver = [source, result = std::make_shared<T>(work())] { source->TryComplete(std::move(*result)); };
        }
        catch (...)
        {
            deliver = [source, error = std::current_exception()] { source->TryFail(error); };
        }
        source.reset();
        mail->Post(std::move(deliver));
    });
    return task;
}
