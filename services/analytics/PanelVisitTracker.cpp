/*
 * Measures how long panels stay open and reports their visits as analytics events.
 * PanelVisitTracker listens to the presenters registered with it and raises VisitStarted and
 * VisitCompleted; PanelTimeAnalytics turns these into "panel_time" events. When the application
 * pauses, open visits are completed, and on return they start anew, so time in the background is
 * not counted. IsOpen follows the panel even during a pause, while the signals wait for its end.
 */
#include "services/analytics/PanelVisitTracker.h"

#include "engine/frames/FrameLoop.h"

#include <algorithm>
#include <cmath>

namespace {
QString LabelOf(PanelKind kind)
{
    // The numeric value of the kind is the index, so the words must stay in the order of the enum,
    // and a new kind needs its word here.
    const char* const labels[] = {"page", "popup", "tab"};
    return QString::fromLatin1(labels[int(kind)]);
}

template <class Entry>
QString Describe(const Entry& entry)
{
    return LabelOf(entry.Kind) + ':' + entry.Name;
}
}

PanelVisitTracker::PanelVisitTracker(GameLiveEventsState& liveEvents, IRestLogger& logger)
    : liveEvents(liveEvents), logger(logger)
{
    pauses = liveEvents.PropertyChanged.Subscribe([this](FeatureState&, const QString& property) {
        if (property == QStringLiteral("IsApplicationPaused"))
            this->liveEvents.IsApplicationPaused() ? Suspend() : Resume();
    });
}

// Takes what follows the last slash and keeps ASCII letters, digits, '_' and '-': "ui/popups/Shop
// Offer" becomes "ShopOffer". An address that ends in a slash is used whole, so "ui/shop/" gives
// "uishop". If nothing is left, the name is "unknown".
QString PanelVisitTracker::ResolveName(const QString& address)
{
    const qsizetype slash = address.lastIndexOf('/');
    QString name = slash + 1 < address.size() ? address.mid(slash + 1) : address;
    name.removeIf([](QChar c) { return c.unicode() >= 128 || !(c.isLetterOrNumber() || c == '_' || c == '-'); });
    return name.isEmpty() ? QStringLiteral("unknown") : name;
}

void PanelVisitTracker::Register(PresenterBase* presenter, PanelKind kind, const QString& address)
{
    if (!presenter)
        return;
    entries.remove_if([](const PanelEntry& entry) { return !entry.presenter; });
    // A second registration would subscribe twice and count each visit double.
    if (std::ranges::any_of(entries, [presenter](const PanelEntry& entry) { return entry.presenter == presenter; }))
        return;
    // The handlers below hold a reference to this entry, so the container must not move entries
    // when others come or go.
    PanelEntry& entry = entries.emplace_back(PanelEntry{presenter, kind, ResolveName(address)});
    entry.links += presenter->Opened.Subscribe([this, &entry](PresenterBase&) { Begin(entry); });
    entry.links += presenter->Closed.Subscribe([this, &entry](PresenterBase&) { End(entry); });
    logger.Debug("[PanelTime] registered " + Describe(entry));
    // A panel that is already open has its Opened signal behind it. Should the signal still come,
    // Begin ignores it.
    if (presenter->IsActive())
        Begin(entry);
}

void PanelVisitTracker::Begin(PanelEntry& entry)
{
    if (entry.IsOpen)
        return;
    entry.IsOpen = true;
    entry.StartedAt = FrameLoop::Current().RealTime();
    if (!suspended)
        VisitStarted.Raise({entry.Kind, entry.Name});
}

void PanelVisitTracker::End(PanelEntry& entry)
{
    if (!entry.IsOpen)
        return;
    entry.IsOpen = false;
    // During a pause the visit has already been completed by Suspend.
    if (!suspended)
        Complete(entry, "nav");
}

void PanelVisitTracker::Complete(PanelEntry& entry, const char* reason)
{
    const double now = FrameLoop::Current().RealTime();
    // Moves the start to now while reading the old one, so the same seconds are not counted twice.
    const auto seconds = float(now - std::exchange(entry.StartedAt, now));
    logger.Debug(
        QStringLiteral("[PanelTime] %1 %2s (%3)").arg(Describe(entry), QString::number(seconds, 'f', 2), reason));
    VisitCompleted.Raise({entry.Kind, entry.Name, seconds});
}

void PanelVisitTracker::Suspend()
{
    if (std::exchange(suspended, true))
        return;
    int flushed = 0;
    for (PanelEntry& entry : entries)
        if (entry.IsOpen)
        {
            // IsOpen stays true, which tells Resume which visits to start again.
            Complete(entry, "background");
            ++flushed;
        }
    logger.Debug(QStringLiteral("[PanelTime] suspended, flushed %1 open visits").arg(flushed));
}

void PanelVisitTracker::Resume()
{
    if (!std::exchange(suspended, false))
        return;
    int resumed = 0;
    for (PanelEntry& entry : entries)
        if (entry.IsOpen)
        {
            // Open at 10 s, paused at 14, back at 60, closed at 65: two visits of 4 and 5 seconds,
            // not one of 55.
            entry.StartedAt = FrameLoop::Current().RealTime();
            VisitStarted.Raise({entry.Kind, entry.Name});
            ++resumed;
        }
    logger.Debug(QStringLiteral("[PanelTime] resumed %1 visits").arg(resumed));
}

std::vector<PanelVisit> PanelVisitTracker::OpenVisits() const
{
    std::vector<PanelVisit> visits;
    for (const PanelEntry& entry : entries)
        if (entry.IsOpen)
            visits.push_back({entry.Kind, entry.Name});
    return visits;
}

PanelTimeAnalytics::PanelTimeAnalytics(IAnalyticsReporter& reporter, PanelVisitTracker& tracker) : reporter(reporter)
{
    links += tracker.VisitStarted.Subscribe([this](const PanelVisit& visit) { Report(visit, false); });
    links += tracker.VisitCompleted.Subscribe([this](const PanelVisit& visit) { Report(visit, true); });
    // Panels opened before this object subscribed would otherwise complete without a start.
    for (const PanelVisit& visit : tracker.OpenVisits())
        Report(visit, false);
}

void PanelTimeAnalytics::Report(const PanelVisit& visit, bool isComplete)
{
    AnalyticsEventBuilder event(QStringLiteral("panel_time"), AnalyticsCategory::Progression);
    event.With("status", isComplete ? "complete" : "start")
        .With("progression01", LabelOf(visit.Kind))
        .With("progression02", visit.Name);
    // A visit of 0.3 s gives score 1 and duration_ms 300; one of 2.5 s gives score 2 and 2500.
    if (isComplete)
    {
        // Halves go to the even neighbour, and a short look still counts.
        event.With("score", std::max(qint64(1), qint64(std::nearbyint(visit.Seconds))))
            .With("duration_ms", qint64(std::nearbyint(visit.Seconds * 1000.0f)));
    }
    reporter.Track(event.Build());
}
