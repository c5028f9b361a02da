/*
 * Carries a match, its league logo, both team colours and the choice of starting tab to the page
 * shown before kick-off. The builder creates the model at once, its chained setters write straight
 * into it, and Build() returns that same object.
 */
#pragma once

#include "foundation/screens/PresenterBase.h"
#include "services/league/LeagueRecords.h"

#include <QColor>

/// The last look at the team before a match.
class NextMatchPageDataModel : public DataModelBase
{
public:
    static constexpr const char* ADDRESS = "Page/NextMatch";
    NextMatchPageDataModel() : DataModelBase(ADDRESS) {}
    // Empty until SetMatch() is called, so check it before reading the value.
    std::optional<NextMatch> Match;
    QString LeagueLogoUrl;
    // A default QColor is invalid, which tells an unset colour from black.
    QColor HomeColor;
    QColor AwayColor;
    bool OpenOnSquadTab = false;
};
class NextMatchPageBuilder : public BuilderBase
{
public:
    NextMatchPageBuilder() : BuilderBase(std::make_shared<NextMatchPageDataModel>()) {}
    NextMatchPageDataModel& Model() const { return static_cast<NextMatchPageDataModel&>(*DataModel); }

    NextMatchPageBuilder& SetMatch(NextMatch match)
    {
        Model().Match = std::move(match);
        return *this;
    }
    NextMatchPageBuilder& SetLeagueLogo(const QString& url)
    {
        Model().LeagueLogoUrl = url;
        return *this;
    }
    NextMatchPageBuilder& SetColors(const QColor& home, const QColor& away)
    {
        Model().HomeColor = home;
        Model().AwayColor = away;
        return *this;
    }
    NextMatchPageBuilder& SetOpenOnSquadTab(bool value)
    {
        Model().OpenOnSquadTab = value;
        return *this;
    }
    DataModelPointer Build() override { return DataModel; }
};
