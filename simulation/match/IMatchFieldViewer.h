#pragma once

#include "engine/container/Container.h"
#include "engine/events/Event.h"
#include "engine/tasks/Task.h"
#include "simulation/data/MatchHighlight.h"
#include "simulation/positions/FormationModel.h"

#include <QColor>

#include <functional>
#include <memory>
#include <optional>
#include <vector>

class QQuickItem;

struct TeamVisualConfig
{
    QColor TeamColor;
    QColor OutlineColor;
    int FormationId = 0;
    /// Slots whose players have left the match. Asked when the team walks on; may be missing.
    std::function<std::vector<int>()> ExcludedSlots;
};

struct MatchVisualConfig
{
    TeamVisualConfig Home;
    TeamVisualConfig Away;
    MatchState InitialState;
    bool UserIsHome = false;
};

/// Which player a card or an injury concerns, by the highlight's id.
using IncidentSlotResolver = std::function<std::optional<IncidentTarget>(int highlightId)>;

/// Both teams leaving the pitch.
struct MatchExitHandle
{
    float TotalDuration = 0; // seconds
    Task<> Completion;
};

/// The pitch on which a half is shown, as the match sees it. It follows the steps of the simulation service by itself.
class IMatchFieldViewer
{
public:
    virtual ~IMatchFieldViewer() = default;

    /// One player of that side has walked on.
    Event<Possession> PlayerEnteredPitch;
    /// The ball of a goal has reached the net. The pitch then holds the engine until the celebration is over.
    Event<> BallEnteredNet;
    /// The ball of any other shot has arrived: in the goalkeeper's hands, or wide of the goal.
    Event<> ShotLost;

    /// Takes its services, between its making and its first use.
    virtual void Inject(Container& container) = 0;
    virtual void SetActive(bool active) = 0;
    /// Prepares the pitch for a half.
    virtual void Initialize() = 0;
    virtual void SetSlotResolver(IncidentSlotResolver resolver) = 0;
    /// A still picture instead of the live pitch.
    virtual void SetSkipPresentation(bool active) = 0;
    /// Walks both teams on.
    virtual Task<> BeginMatchAsync(MatchVisualConfig config, CancellationToken token,
                                   float entranceSpeedMultiplier) = 0;
    /// Of the walk-on and of the walk-off.
    virtual void SetEntranceSpeedMultiplier(float multiplier) = 0;
    /// Pauses are counted: the engine goes on when each has been taken back.
    virtual void PauseEngine() = 0;
    virtual void ResumeEngine() = 0;
    /// Ends the live pitch for good.
    virtual void StopSimulationVisuals() = 0;
    virtual void FreezeBrains() = 0;
    virtual MatchExitHandle StartExit(float speedMultiplier, CancellationToken token) = 0;
    /// Walks substitutes on into these slots; how many came.
    virtual int SendOnMany(bool isHome, std::vector<int> slots) = 0;
    virtual Task<> RepositionTeamAsync(bool isHome, FormationModel formation, CancellationToken token) = 0;
    virtual void LogSpeedReport() = 0;
};
/// Dropping the last pointer destroys the pitch.
using MatchFieldViewerPointer = std::shared_ptr<IMatchFieldViewer>;

class IMatchFieldViewerLoader
{
public:
    virtual ~IMatchFieldViewerLoader() = default;
    /// Null when it could not be made or is not wanted any more. Without a parent it stands where pitches stand.
    virtual Task<MatchFieldViewerPointer> CreateAsync(QQuickItem* parent, CancellationToken token) = 0;
};
