#pragma once

#include <functional>
#include <memory>
#include <stdexcept>
#include <string>
#include <typeindex>
#include <unordered_map>
#include <vector>

/// Makes the program's services, one of each kind, on first use. Installers bind; only they, the start-up and the
/// screen factory ask. Services die in the reverse order of their making, so each outlives who was built on it.
class Container
{
public:
    Container() = default;
    Container(const Container&) = delete;
    Container& operator=(const Container&) = delete;
    ~Container()
    {
        while (!beforeEnd.empty())
        {
            const auto action = std::move(beforeEnd.back());
            beforeEnd.pop_back();
            action();
        }
        while (!made.empty())
            made.pop_back();
    }

    template <class T>
    class Binding
    {
    public:
        /// The same service also answers for this interface.
        template <class Interface>
        Binding& As()
        {
            container.Add<Interface>([](Container& c) -> void* { return static_cast<Interface*>(&c.Get<T>()); });
            return *this;
        }

    private:
        friend class Container;
        explicit Binding(Container& container) : container(container) {}
        Container& container;
    };

    /// `container.Single<WalletService>([](Container& c) { return std::make_unique<WalletService>(c.Get<IWalletApi>());
    /// })`
    template <class T, class Make>
    Binding<T> Single(Make make)
    {
        Add<T>([make = std::move(make)](Container& c) -> void* {
            std::shared_ptr<T> service = make(c);
            c.made.push_back(service);
            return service.get();
        });
        return Binding<T>(*this);
    }
    /// Binds a service whose constructor takes only services, named here in its order.
    template <class T, class... Needs>
    Binding<T> Single()
    {
        return Single<T>([](Container& c) { return std::make_unique<T>(c.Get<Needs>()...); });
    }
    /// Binds a part of another service: `c.Part<ClubProfileState>([](Container& c) -> auto& { return ...; })`.
    template <class T, class Find>
    void Part(Find find)
    {
        Add<T>([find = std::move(find)](Container& c) -> void* {
            T& part = find(c);
            return &part;
        });
    }
    /// Binds an object that somebody else owns and that outlives the container.
    template <class T>
    Binding<T> Instance(T& object)
    {
        Add<T>([&object](Container&) -> void* { return &object; });
        return Binding<T>(*this);
    }

    template <class T>
    T& Get()
    {
        if (T* found = Find<T>())
            return *found;
        throw std::logic_error(std::string("nothing is bound for ") + typeid(T).name());
    }
    /// Null when nothing is bound.
    template <class T>
    T* Find()
    {
        const auto entry = entries.find(typeid(T));
        if (entry == entries.end())
            return nullptr;
        if (!entry->second.object)
        {
            if (entry->second.making)
                throw std::logic_error(std::string("needs itself: ") + typeid(T).name());
            entry->second.making = true;
            void* object = nullptr;
            try
            {
                object = entry->second.make(*this);
            }
            catch (...)
            {
                entries.at(typeid(T)).making = false;
                throw;
            }
            Entry& settled = entries.at(typeid(T)); // Making may have bound more and moved the table.
            settled.making = false;
            settled.object = object;
        }
        return static_cast<T*>(entries.at(typeid(T)).object);
    }
    /// Runs while every service still lives, the latest action first. For who owns things that use services of any age.
    void BeforeEnd(std::function<void()> action) { beforeEnd.push_back(std::move(action)); }
    template <class T>
    bool Has() const
    {
        return entries.contains(typeid(T));
    }

private:
    struct Entry
    {
        std::function<void*(Container&)> make;
        void* object = nullptr;
        bool making = false;
    };
    template <class T>
    void Add(std::function<void*(Container&)> make)
    {
        if (!entries.emplace(typeid(T), Entry{std::move(make)}).second)
            throw std::logic_error(std::string("bound twice: ") + typeid(T).name());
    }

    std::unordered_map<std::type_index, Entry> entries;
    std::vector<std::shared_ptr<void>> made;
    std::vector<std::function<void()>> beforeEnd;
};
