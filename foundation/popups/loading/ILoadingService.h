#pragma once

#include "engine/tasks/Task.h"

#include <memory>

class LoadingService;

/// Holds the loading overlay up until it is disposed of or dies.
class LoadingHandle
{
public:
    LoadingHandle() = default;
    explicit LoadingHandle(std::weak_ptr<LoadingService*> service) : service(std::move(service)) {}
    LoadingHandle(LoadingHandle&& other) noexcept : service(std::exchange(other.service, {})) {}
    LoadingHandle& operator=(LoadingHandle&& other) noexcept
    {
        std::swap(service, other.service);
        return *this;
    }
    ~LoadingHandle() { Dispose(); }
    void Dispose();

private:
    std::weak_ptr<LoadingService*> service;
};

class ILoadingService
{
public:
    virtual ~ILoadingService() = default;
    /// `const LoadingHandle loading = co_await loadingService.ShowAsync();`
    virtual Task<LoadingHandle> ShowAsync() = 0;
};
