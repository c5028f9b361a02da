/*
 * Marks the player at two analytics services with his user ID and his experiment variants. Apply
 * sends the ID first, then a user property for each experiment in the catalog, and last the one
 * dimension of the measured experiment. Decide turns the state of the fetch and the assignment
 * into keep, set or clear, and Describe words the outcome for the log. The sends run separately
 * through TryRun, so one that throws does not stop the next.
 */
#include "services/analytics/ExperimentAnalytics.h"

#include "services/analytics/Guarded.h"
#include "services/analytics/clients/AnalyticsClients.h"

#include <QRegularExpression>

namespace {
const QString tag = QStringLiteral("[ExperimentAnalytics] ");
// The game-metrics service has room for one experiment.
const QString measured = QString::fromLatin1(ExperimentKeys::ENERGY_VS_STAMINA);

// Allows 1 to 24 characters: an ASCII letter first, then ASCII letters, digits or underscores. The
// prefix "ab_" takes three, so a key has room for 21, and one with a hyphen is refused. `\z` also
// refuses a line break at the end, which `$` would let through.
bool IsValidAppCloudName(const QString& name)
{
    static const QRegularExpression valid(QStringLiteral("^[A-Za-z][A-Za-z0-9_]{0,23}\\z"));
    return valid.match(name).hasMatch();
}
}

void ExperimentAnalytics::Apply(TagUpdate whenUnknown)
{
    ApplyUserId();
    for (const ExperimentDescriptor& experiment : catalog.All)
        ApplyAppCloudProperty(experiment.Key, whenUnknown);
    ApplyGameMetricsDimension(whenUnknown);
}

ExperimentAnalytics::Decision ExperimentAnalytics::Decide(const QString& experimentKey, TagUpdate whenUnknown) const
{
    // After a failed fetch nothing is known of the assignment, so the caller's wish decides. After
    // a good one, a missing or empty variant means that the player is not enrolled, and an old
    // mark must go.
    if (!experiments.FetchSucceeded())
        return {whenUnknown, {}};
    const QString variant = experiments.TryGetAssignment(experimentKey).value_or(QString());
    return {variant.isEmpty() ? TagUpdate::Clear : TagUpdate::Set, variant};
}

QString ExperimentAnalytics::Describe(const Decision& decision) const
{
    if (decision.Update == TagUpdate::Set)
        return "= " + decision.Variant + " (server)";
    // Only ApplyGameMetricsDimension gets here: it turns Set into Clear but leaves the refused
    // variant in the decision, so that the log can name it.
    if (!decision.Variant.isEmpty())
        return "cleared ('" + decision.Variant + "' rejected)";
    return experiments.FetchSucceeded() ? QStringLiteral("cleared (not enrolled)")
                                        : QStringLiteral("cleared (unknown after account switch)");
}

void ExperimentAnalytics::ApplyUserId()
{
    const auto session = sessions.Load();
    const QString id = session ? session->UserId : QString();
    if (id.isEmpty())
        return logger.Warn(tag + "no stored session; user ID not sent.");
    if (TryRun([&] { appCloud.SetUserId(id); }, "AppCloud SetUserId"))
        logger.Info(tag + "AppCloud user ID = " + id + '.');
    if (TryRun([&] { gameMetrics.SetExternalUserId(id); }, "GameMetrics SetExternalUserId"))
        logger.Info(tag + "GameMetrics external user ID = " + id + '.');
}

void ExperimentAnalytics::ApplyAppCloudProperty(const QString& experimentKey, TagUpdate whenUnknown)
{
    const QString name = "ab_" + experimentKey;
    const QString start = tag + experimentKey + ": ";
    if (!IsValidAppCloudName(name))
        return logger.Error(start + '\'' + name + "' is not a valid AppCloud user property name; skipped.");
    const Decision decision = Decide(experimentKey, whenUnknown);
    if (decision.Update == TagUpdate::Keep)
        return logger.Info(start + "AppCloud " + name + " kept (fetch failed).");
    // Clear travels as an empty optional, so it cannot be mistaken for a variant.
    const auto value = decision.Update == TagUpdate::Set ? std::optional(decision.Variant) : std::nullopt;
    if (TryRun([&] { appCloud.SetUserProperty(name, value); }, "AppCloud SetUserProperty " + name))
        logger.Info(start + "AppCloud " + name + ' ' + Describe(decision) + '.');
}

void ExperimentAnalytics::ApplyGameMetricsDimension(TagUpdate whenUnknown)
{
    const QString start = tag + measured + ": ";
    Decision decision = Decide(measured, whenUnknown);
    if (decision.Update == TagUpdate::Keep)
        return logger.Info(start + "GameMetrics Dimension01 kept (fetch failed).");
    if (decision.Update == TagUpdate::Set && !IsGameMetricsValue(decision.Variant))
    {
        logger.Error(start + '\'' + decision.Variant +
                     "' is not a GameMetrics Custom Dimension 01 value; clearing the dimension.");
        decision.Update = TagUpdate::Clear;
    }
    const QString value = decision.Update == TagUpdate::Set ? decision.Variant : QStringLiteral("");
    if (TryRun([&] { gameMetrics.SetCustomDimension(1, value); }, "GameMetrics SetCustomDimension01"))
        logger.Info(start + "GameMetrics Dimension01 " + Describe(decision) + '.');
}

bool ExperimentAnalytics::IsGameMetricsValue(const QString& variant) const
{
    // Without settings no variant counts as known, so the dimension is cleared.
    const GameMetricsSettings* const settings = gameMetrics.Settings();
    return settings && std::ranges::find(settings->CustomDimensions01, variant) != settings->CustomDimensions01.end();
}

template <class Action>
bool ExperimentAnalytics::TryRun(Action action, const QString& description)
{
    return Guarded(logger, action, [&] { return tag + description + " failed."; });
}
