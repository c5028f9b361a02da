#pragma once

#include <iterator>
#include <memory>
#include <ranges>

class DictionaryExtensions
{
public:
    /// Adds every entry; a key that is there already takes the new value.
    template <class Dictionary>
    static void AddRange(Dictionary& source, const Dictionary& collection)
    {
        for (const auto& [key, value] : collection)
            source.insert_or_assign(key, value);
    }
};

class EnumerableExtensions
{
public:
    /// The place of the first match, or -1.
    template <std::ranges::input_range Items, class Predicate>
    static int FindIndex(Items&& items, Predicate predicate)
    {
        int index = 0;
        for (auto&& item : items)
        {
            if (predicate(item))
                return index;
            ++index;
        }
        return -1;
    }
    template <std::ranges::input_range Items, class T>
    static int IndexOf(Items&& items, const T& item)
    {
        return FindIndex(items, [&](const auto& other) { return other == item; });
    }
};

class LinqExtensions
{
public:
    /// Where the condition holds, the selected value. Nothing runs before the result is walked, and each walk runs all
    /// anew. Both functions may also take the element's place in the source.
    template <std::ranges::viewable_range Items, class Condition, class Select>
    static auto SelectByFilter(Items&& items, Condition condition, Select select)
    {
        using Item = std::ranges::range_reference_t<Items>;
        if constexpr (std::invocable<Condition, Item, int>)
        {
            // It owns what it was given for good, so a list made in the call is there for every walk.
            const auto all = std::make_shared<std::views::all_t<Items>>(std::views::all(std::forward<Items>(items)));
            const auto at = [all](int index) -> decltype(auto) { return std::ranges::begin(*all)[index]; };
            return std::views::iota(0, int(std::ranges::size(*all))) |
                   std::views::filter([=](int index) { return condition(at(index), index); }) |
                   std::views::transform([=](int index) { return select(at(index), index); });
        }
        else
            return std::forward<Items>(items) | std::views::filter(std::move(condition)) |
                   std::views::transform(std::move(select));
    }
};
