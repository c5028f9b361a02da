#pragma once

#include "engine/container/Container.h"

#include <type_traits>
#include <utility>

/// Builds an object out of the services that it asks for by type: `Wire<SellPlayersPagePresenter>(container)`.
///
/// What it needs stands in its constructor, or in its `struct Services` of references, which the constructor takes. A
/// pointer is null when nothing is bound. A reference to another such struct is filled the same way, once for all.
template <class T>
std::unique_ptr<T> Wire(Container& container);

namespace detail {
/// A struct of references to services, and nothing else.
template <class T>
concept ServiceGroup = std::is_aggregate_v<T> && !std::is_default_constructible_v<T>;

/// Turns into whatever service is asked of it.
template <class Made>
struct AnyService
{
    Container& container;
    template <class T>
    requires(!std::is_same_v<std::remove_const_t<T>, Made>) // It would copy itself.
    operator T&() const
    {
        using Service = std::remove_const_t<T>;
        if constexpr (ServiceGroup<Service>)
            if (!container.Has<Service>())
                container.Single<Service>([](Container& c) { return Wire<Service>(c); });
        return container.Get<Service>();
    }
    template <class T>
    operator T*() const
    {
        return container.Find<std::remove_const_t<T>>();
    }
};

template <class T, std::size_t... I>
constexpr bool Takes(std::index_sequence<I...>)
{
    return requires(const AnyService<T>& any)
    {
        T{(void(I), any)...};
    };
}
/// No struct has more members than references fit in, and no constructor takes more than a few.
template <class T>
constexpr std::size_t mostServices = std::is_aggregate_v<T> ? sizeof(T) / sizeof(void*) : 20;

template <class T, std::size_t N = mostServices<T>>
constexpr std::size_t CountOfServices()
{
    if constexpr (Takes<T>(std::make_index_sequence<N>()))
        return N;
    else
    {
        static_assert(N > 0, "it takes more than services");
        return CountOfServices<T, N - 1>();
    }
}
}

template <class T>
std::unique_ptr<T> Wire(Container& container)
{
    if constexpr (requires { typename T::Services; })
        return std::make_unique<T>(*Wire<typename T::Services>(container));
    else
        return [&]<std::size_t... I>(std::index_sequence<I...>)
        {
            const detail::AnyService<T> any{container};
            return std::unique_ptr<T>(new T{(void(I), any)...});
        }
    (std::make_index_sequence<detail::CountOfServices<T>()>());
}
