#pragma once

#include "services/experiments/Experiments.h"

class IAppCloudClient;
class IGameMetricsClient;

/// Tells two analytics services who the player is and which variants he plays, so that their reports can be split.
class ExperimentAnalytics
{
public:
    /// What happens to a mark that a service may still hold from an earlier launch.
    enum class TagUpdate
    {
        Keep = 0,
        Set = 1,
        Clear = 2,
    };

    ExperimentAnalytics(ExperimentsService& experiments, const ExperimentCatalog& catalog, ISessionStore& sessions,
                        IAppCloudClient& appCloud, IGameMetricsClient& gameMetrics, IRestLogger& logger)
        : experiments(experiments),
          catalog(catalog),
          sessions(sessions),
          appCloud(appCloud),
          gameMetrics(gameMetrics),
          logger(logger)
    {
    }

    /// `whenUnknown` is for assignments that could not be fetched.
    void Apply(TagUpdate whenUnknown = TagUpdate::Keep);

private:
    struct Decision
    {
        TagUpdate Update;
        QString Variant;
    };
    Decision Decide(const QString& experimentKey, TagUpdate whenUnknown) const;
    QString Describe(const Decision& decision) const;
    void ApplyUserId();
    void ApplyAppCloudProperty(const QString& experimentKey, TagUpdate whenUnknown);
    void ApplyGameMetricsDimension(TagUpdate whenUnknown);
    bool IsGameMetricsValue(const QString& variant) const;
    template <class Action>
    bool TryRun(Action action, const QString& description);

    ExperimentsService& experiments;
    const ExperimentCatalog& catalog;
    ISessionStore& sessions;
    IAppCloudClient& appCloud;
    IGameMetricsClient& gameMetrics;
    IRestLogger& logger;
};
