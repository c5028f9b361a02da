/*
 * Maps each type to a recipe, runs it when the type is first asked for and hands out the same
 * pointer from then on. A recipe may ask for other services, which are then finished and listed in
 * made before the one that needs them.
 */
#include "engine/container/Container.h"

#include <stdexcept>
#include <string>

Container::Container() = default;
Container::~Container()
{
    while (!beforeEnd.empty())
    {
        // Taken off the list before it runs, so an action may add another, which then runs next.
        const auto action = std::move(beforeEnd.back());
        beforeEnd.pop_back();
        action();
    }
    // One by one from the back, because a vector promises no order when it destroys its elements.
    while (!made.empty())
        made.pop_back();
}

void Container::BeforeEnd(std::function<void()> action)
{
    beforeEnd.push_back(std::move(action));
}

void Container::Add(std::type_index type, std::function<void*(Container&)> make)
{
    if (!entries.emplace(type, Entry{std::move(make)}).second)
        throw std::logic_error(std::string("bound twice: ") + type.name());
}

bool Container::Has(std::type_index type) const
{
    return entries.contains(type);
}

void* Container::Get(std::type_index type)
{
    if (void* found = Find(type))
        return found;
    throw std::logic_error(std::string("nothing is bound for ") + type.name());
}

void* Container::Find(std::type_index type)
{
    const auto entry = entries.find(type);
    if (entry == entries.end())
        return nullptr;
    if (!entry->second.object)
    {
        // Reached when A needs B and B needs A again.
        if (entry->second.making)
            throw std::logic_error(std::string("needs itself: ") + type.name());
        entry->second.making = true;
        void* object = nullptr;
        try
        {
            object = entry->second.make(*this);
        }
        catch (...)
        {
            // A later request may then try again instead of being told that the service needs
            // itself.
            entries.at(type).making = false;
            throw;
        }
        Entry& settled = entries.at(type); // Making may have bound more and moved the table.
        settled.making = false;
        settled.object = object;
    }
    return entries.at(type).object;
}
