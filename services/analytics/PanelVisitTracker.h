#pragma once

#include "engine/log/IRestLogger.h"
#include "foundation/screens/PanelVisits.h"
#include "foundation/screens/PresenterBase.h"
#include "server/state/GameState.h"
#include "services/analytics/AnalyticsReporter.h"

#include <list>

/// One stay on a page, popup or tab. Its length is known when it is over.
struct PanelVisit
{
    PanelKind Kind;
    QString Name;
    float Seconds = 0;
};

/// Turns the opening and closing of screens into visits. Time in the background does not count: a visit ends when the
/// game goes there, and begins anew when it comes back.
class PanelVisitTracker : public IPanelVisitTracker
{
public:
    PanelVisitTracker(GameLiveEventsState& liveEvents, IRestLogger& logger);

    void Register(PresenterBase* presenter, PanelKind kind, const QString& address) override;

    Event<const PanelVisit&> VisitStarted;
    Event<const PanelVisit&> VisitCompleted;
    /// Everything that is open at this moment.
    std::vector<PanelVisit> OpenVisits() const;

    /// "MainMenu" for "Page/MainMenu".
    static QString ResolveName(const QString& address);

private:
    struct PanelEntry
    {
        QPointer<PresenterBase> presenter;
        PanelKind Kind;
        QString Name;
        bool IsOpen = false;
        double StartedAt = 0;
        Subscriptions links;
    };
    void Begin(PanelEntry& entry);
    void End(PanelEntry& entry);
    void Complete(PanelEntry& entry, const char* reason);
    void Suspend();
    void Resume();

    GameLiveEventsState& liveEvents;
    IRestLogger& logger;
    std::list<PanelEntry> entries; // A list: the subscriptions hold on to their entries.
    bool suspended = false;
    Subscription pauses;
};

/// Reports every visit as "panel_time" events.
class PanelTimeAnalytics
{
public:
    PanelTimeAnalytics(IAnalyticsReporter& reporter, PanelVisitTracker& tracker);

private:
    void Report(const PanelVisit& visit, bool isComplete);

    IAnalyticsReporter& reporter;
    Subscriptions links;
};
