#pragma once

#include "engine/tasks/Task.h"
#include "foundation/screens/PresenterBase.h"

#include <algorithm>
#include <vector>

/// Why the line-up of a running match is opened.
enum class MatchSquadMode
{
    InMatch = 0,
    HalfTime = 1,
    ForcedSubstitution = 2, // One of the user's men can't go on.
};

/// Changes the line-up of a running match. The page edits a copy; who opens it says what becomes of it.
class MatchSquadPageDataModel : public DataModelBase
{
public:
    static constexpr const char* ADDRESS = "Page/MatchSquad";
    MatchSquadPageDataModel() : DataModelBase(ADDRESS) {}

    /// The eleven by slot, with 0 for nobody, and the bench in its order. True when the match has taken it over.
    using ConfirmChanges = std::function<Task<bool>(std::vector<int> finalXi, std::vector<int> finalBench,
                                                    int captainId, int formationId)>;

    MatchSquadMode Mode = MatchSquadMode::InMatch;
    ConfirmChanges ConfirmChangesAsync;
    std::function<void()> ReturnToMatch;               // while it is played
    std::function<Task<>()> ContinueToSecondHalfAsync; // at half time
};
class MatchSquadPageBuilder : public BuilderBase
{
public:
    MatchSquadPageBuilder() : BuilderBase(std::make_shared<MatchSquadPageDataModel>()) {}
    MatchSquadPageBuilder& SetMode(MatchSquadMode mode)
    {
        Model().Mode = mode;
        return *this;
    }
    MatchSquadPageBuilder& SetConfirmChangesAsync(MatchSquadPageDataModel::ConfirmChanges action)
    {
        Model().ConfirmChangesAsync = std::move(action);
        return *this;
    }
    MatchSquadPageBuilder& SetReturnToMatch(std::function<void()> action)
    {
        Model().ReturnToMatch = std::move(action);
        return *this;
    }
    MatchSquadPageBuilder& SetContinueToSecondHalfAsync(std::function<Task<>()> action)
    {
        Model().ContinueToSecondHalfAsync = std::move(action);
        return *this;
    }
    DataModelPointer Build() override { return DataModel; }

private:
    MatchSquadPageDataModel& Model() const { return static_cast<MatchSquadPageDataModel&>(*DataModel); }
};

/// How many places of the eleven have another man now.
inline int CountChangedSlots(const std::vector<int>& finalXi, const std::vector<int>& currentXi)
{
    int changed = 0;
    for (std::size_t slot = 0; slot < std::min(finalXi.size(), currentXi.size()); ++slot)
        changed += finalXi[slot] != currentXi[slot];
    return changed;
}

enum class ResultPageMode
{
    HalfTime = 0,
    FullTime = 1,
};

/// How it stands, and at the end what it brought.
class ResultPageDataModel : public DataModelBase
{
public:
    static constexpr const char* ADDRESS = "Page/Result";
    explicit ResultPageDataModel(ResultPageMode mode) : DataModelBase(ADDRESS), Mode(mode) {}
    const ResultPageMode Mode;
};

/// What the match did to the men who played it.
class PlayerLevelsPageDataModel : public DataModelBase
{
public:
    static constexpr const char* ADDRESS = "Page/PlayerLevels";
    PlayerLevelsPageDataModel() : DataModelBase(ADDRESS) {}
};

class MatchIntroScreenTeamInfo
{
public:
    MatchIntroScreenTeamInfo(QString name, QString logoUrl, int goals)
        : Name(std::move(name)), LogoUrl(std::move(logoUrl)), Goals(goals)
    {
    }
    const QString Name;
    const QString LogoUrl;
    const int Goals; // in the first half
};

/// The show before the second half. It closes by itself once `ReadyGate` has ended and the pitch is ready.
class MatchIntroScreenPageDataModel : public DataModelBase
{
public:
    static constexpr const char* ADDRESS = "Page/MatchIntroScreen";
    MatchIntroScreenPageDataModel() : DataModelBase(ADDRESS) {}
    QString LeagueLogoUrl;
    std::shared_ptr<const MatchIntroScreenTeamInfo> Home;
    std::shared_ptr<const MatchIntroScreenTeamInfo> Away;
    Task<> ReadyGate = Done();
    bool IsUserHome = false;
};
class MatchIntroScreenPageBuilder : public BuilderBase
{
public:
    MatchIntroScreenPageBuilder() : BuilderBase(std::make_shared<MatchIntroScreenPageDataModel>()) {}
    MatchIntroScreenPageBuilder& SetLeagueLogo(const QString& url)
    {
        Model().LeagueLogoUrl = url;
        return *this;
    }
    MatchIntroScreenPageBuilder& SetHomeTeam(const QString& name, const QString& logoUrl, int goals)
    {
        Model().Home = std::make_shared<MatchIntroScreenTeamInfo>(name, logoUrl, goals);
        return *this;
    }
    MatchIntroScreenPageBuilder& SetAwayTeam(const QString& name, const QString& logoUrl, int goals)
    {
        Model().Away = std::make_shared<MatchIntroScreenTeamInfo>(name, logoUrl, goals);
        return *this;
    }
    MatchIntroScreenPageBuilder& SetIsUserHome(bool isUserHome)
    {
        Model().IsUserHome = isUserHome;
        return *this;
    }
    MatchIntroScreenPageBuilder& SetReadyGate(Task<> readyGate)
    {
        Model().ReadyGate = std::move(readyGate);
        return *this;
    }
    DataModelPointer Build() override { return DataModel; }

private:
    MatchIntroScreenPageDataModel& Model() const { return static_cast<MatchIntroScreenPageDataModel&>(*DataModel); }
};
