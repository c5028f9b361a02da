#pragma once

#include <functional>
#include <memory>
#include <typeindex>
#include <unordered_map>
#include <vector>

/// Makes the program's services, one of each kind, on first use. Installers bind; only they, the start-up and the
/// screen factory ask. Services die in the reverse order of their making, so each outlives who was built on it.
class Container
{
public:
    Container();
    Container(const Container&) = delete;
    Container& operator=(const Container&) = delete;
    ~Container();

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
        return *static_cast<T*>(Get(typeid(T)));
    }
    /// Null when nothing is bound.
    template <class T>
    T* Find()
    {
        return static_cast<T*>(Find(typeid(T)));
    }
    /// Runs while every service still lives, the latest action first. For who owns things that use services of any age.
    void BeforeEnd(std::function<void()> action);
    template <class T>
    bool Has() const
    {
        return Has(typeid(T));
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
        Add(typeid(T), std::move(make));
    }
    void Add(std::type_index type, std::function<void*(Container&)> make);
    void* Get(std::type_index type);
    void* Find(std::type_index type);
    bool Has(std::type_index type) const;

    std::unordered_map<std::type_index, Entry> entries;
    std::vector<std::shared_ptr<void>> made;
    std::vector<std::function<void()>> beforeEnd;
};
