/*
 * Gives the three league pages their addresses. Only the overview page takes data, and its fields
 * are const, so it has to be complete at construction.
 */
#pragma once

#include "foundation/screens/PresenterBase.h"

#include <optional>

class LeaguePageDataModel : public DataModelBase
{
public:
    static constexpr const char* ADDRESS = "Page/League";
    LeaguePageDataModel() : DataModelBase(ADDRESS) {}
};

class LeagueOverviewPageDataModel : public DataModelBase
{
public:
    static constexpr const char* ADDRESS = "Page/LeagueOverview";
    // Without arguments there is no earlier rank, no scrolling and no after-match state.
    explicit LeagueOverviewPageDataModel(std::optional<int> previousUserRank = {}, bool autoScrollToRelevant = false,
                                         bool afterMatch = false)
        : DataModelBase(ADDRESS),
          PreviousUserRank(previousUserRank),
          AutoScrollToRelevant(autoScrollToRelevant),
          AfterMatch(afterMatch)
    {
    }
    // Empty means that no earlier rank is known, so no number has to stand for that.
    const std::optional<int> PreviousUserRank; // before the match that was just played
    const bool AutoScrollToRelevant;
    const bool AfterMatch; // No leaving then, and no word yet of a season that is over.
};

class LeagueResultPageDataModel : public DataModelBase
{
public:
    static constexpr const char* ADDRESS = "Page/LeagueResult";
    LeagueResultPageDataModel() : DataModelBase(ADDRESS) {}
};
