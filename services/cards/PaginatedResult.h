#pragma once

#include "engine/json/Json.h"

#include <vector>

/// One page of a long list on the server. Pages count from 1.
template <class T>
struct PaginatedResult
{
    std::vector<T> Items;
    int Total = 0; // over all pages
    int Page = 0;
    int PageSize = 0;

    static constexpr auto Fields()
    {
        using R = PaginatedResult;
        return FieldList(Field("items", &R::Items), Field("total", &R::Total), Field("page", &R::Page),
                         Field("pageSize", &R::PageSize));
    }
};
