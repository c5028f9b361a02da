/*
 * Sends the player's feedback and decides when more may be sent. The limits come from the remote
 * configuration, read anew at each question, while the count and time of past sends live in the
 * preferences and outlast a restart. SubmitAsync does not check the limits itself, so callers ask
 * CanSend first. After a send, or once the server has switched feedback off, StateChanged tells
 * listeners to ask again.
 */
#include "services/feedback/FeedbackService.h"

#include "engine/container/Wire.h"
#include "engine/frames/FrameLoop.h"
#include "foundation/text/TextUtility.h"
#include "services/feedback/StoreReviewLauncher.h"

#include <QCoreApplication>

namespace {
// Of moments that a calendar can show: the years 1 to 9999.
constexpr qint64 firstSecond = -62'135'596'800;
constexpr qint64 lastSecond = 253'402'300'799;

QString LengthsOf(const SubmitFeedbackRequest& request)
{
    // What the player wrote is nobody else's business, so logs hold the lengths alone.
    return QStringLiteral("rating=%1 contactLength=%2 messageLength=%3 appVersion=%4")
        .arg(QString::number(request.Rating), QString::number(request.Contact.value_or(QString()).size()),
             QString::number(request.Message.size()), request.AppVersion);
}
}

Task<Result<SubmitFeedbackResponse>> FeedbackGameServerApi::Submit(SubmitFeedbackRequest request,
                                                                   CancellationToken token)
{
    const QString id = QStringLiteral("feedback_submit");
    const Json body{{"rating", request.Rating},
                    {"contact", request.Contact},
                    {"message", request.Message},
                    {"appVersion", request.AppVersion}};
    // The text for the log is passed separately from the body, which holds the contact and message
    // in full.
    return caller.CallOnceAsync<SubmitFeedbackResponse>(id, WriteJson(body), id + ' ' + LengthsOf(request),
                                                        std::move(token));
}

FeedbackSettings FeedbackService::Settings()
{
    const std::optional<FeedbackSettings> settings =
        config.TryGetValue<FeedbackSettings>("feedback", "feedback_settings");
    if (!settings)
    {
        WarnAboutConfig(
            QStringLiteral("[Feedback] Config 'feedback.feedback_settings' missing or unreadable; feedback is off."));
        return {};
    }
    // One negative value discards both limits: with a cooldown of -1 and a maximum of 5, the 5 is
    // dropped too and both defaults apply. Enabled alone is carried over, so a bad number can't
    // switch feedback on or off.
    if (settings->CooldownSeconds >= 0 && settings->MaxCount >= 0)
        return *settings;
    const FeedbackSettings standard{.Enabled = settings->Enabled};
    WarnAboutConfig(QStringLiteral("[Feedback] Config 'feedback.feedback_settings' has negative values; using "
                                   "cooldown %1s and max %2.")
                        .arg(standard.CooldownSeconds)
                        .arg(standard.MaxCount));
    return standard;
}

void FeedbackService::WarnAboutConfig(const QString& message)
{
    // Settings runs at nearly every question, so the flag keeps the log from filling up. Both
    // messages share it: after one has been logged, the other stays silent as well.
    if (!std::exchange(warnedAboutConfig, true))
        logger.Warn(message);
}

std::optional<qint64> FeedbackService::LastSentAt() const
{
    const QString text = preferences.GetString(LastSentAtKey);
    if (text.isEmpty())
        return {};
    bool isNumber = false;
    // Stored as text in whole seconds. Text that is no number counts as nothing sent, so a damaged
    // entry can't block the player with a pause.
    const qint64 seconds = text.trimmed().toLongLong(&isNumber);
    if (!isNumber)
    {
        logger.Warn("[Feedback] Ignoring unreadable last-sent time '" + text + "'.");
        return {};
    }
    // The range also keeps the product below within 64 bits, which a huge stored number would
    // overflow.
    if (seconds < firstSecond || seconds > lastSecond)
    {
        logger.Error(QStringLiteral("[Feedback] Failed to read the last-sent time."));
        return {};
    }
    return seconds * 1000;
}

std::optional<qint64> FeedbackService::PauseEnd()
{
    const std::optional<qint64> last = LastSentAt();
    // In milliseconds: sent at second 1,000 with a cooldown of 60, the pause ends at 1,060,000. At
    // that very moment it is over, as the comparison is strict. Without a last send the sum is
    // meaningless, and the next line ignores it.
    const qint64 end = last.value_or(0) + qint64(Settings().CooldownSeconds) * 1000;
    return last && FrameLoop::Current().WallTimeMs() < end ? std::optional(end) : std::nullopt;
}

bool FeedbackService::IsEnabled()
{
    // The server's refusal outranks the configuration, and nothing here takes it back.
    return !switchedOffByServer && Settings().Enabled;
}

bool FeedbackService::CanSend()
{
    return IsEnabled() && !LimitReached() && !PauseEnd();
}

std::optional<qint64> FeedbackService::NextAvailableAt()
{
    // An empty result has several meanings: feedback is off, the limit is reached, or there is no
    // pause. Ask CanSend to tell whether sending is possible; this only gives the time to wait
    // for.
    return IsEnabled() && !LimitReached() ? PauseEnd() : std::nullopt;
}

Task<Result<>> FeedbackService::SubmitAsync(FeedbackRating rating, QString contact, QString message,
                                            CancellationToken token)
{
    SubmitFeedbackRequest request{
        .Rating = int(rating), .Message = message.trimmed(), .AppVersion = QCoreApplication::applicationVersion()};
    // A contact of nothing but spaces is left unset, so the request tells "none given" from a
    // written one.
    if (const QString written = contact.trimmed(); !written.isEmpty())
        request.Contact = written;
    logger.Info("[Feedback] Submit request " + LengthsOf(request));
    const Result<SubmitFeedbackResponse> reply = co_await api.Submit(request, token);
    if (reply.IsSuccess())
    {
        // Recorded before the log line and the event, so that both see the new count and the pause
        // that has just begun. A failed send is not recorded and uses up neither.
        RecordSend();
        logger.Info(QStringLiteral("[Feedback] Submit response ok=%1; sent %2/%3")
                        .arg(TrueOrFalse(reply.Value().Ok))
                        .arg(SentCount())
                        .arg(Settings().MaxCount));
        StateChanged.Raise();
        co_return Result<>::Ok();
    }
    const GameServerError& error = reply.Error();
    logger.Warn("[Feedback] Submit failed key=" + error.Key + ' ' + error.DebugMessage);
    // This one error changes the state for the rest of the session; after others the player may
    // try again.
    if (error.Key == QStringLiteral("feedback.disabled"))
    {
        switchedOffByServer = true;
        logger.Info(QStringLiteral("[Feedback] The server has switched feedback off; hiding it for this session."));
        StateChanged.Raise();
    }
    co_return Result<>::Fail(error);
}

void FeedbackService::RecordSend()
{
    preferences.SetInt(SentCountKey, SentCount() + 1);
    // The division drops the milliseconds, so the pause may end up to 999 ms early.
    preferences.SetString(LastSentAtKey, QString::number(FrameLoop::Current().WallTimeMs() / 1000));
    // A failed save is logged and no more: the feedback has reached the server, so SubmitAsync
    // still reports success.
    if (!preferences.Save())
        logger.Error(QStringLiteral("[Feedback] Failed to record the sent feedback."));
}

void FeedbackInstaller::InstallBindings(Container& container)
{
    container.Single<FeedbackGameServerApi, RpcServices>().As<IFeedbackApi>();
    container.Single<FeedbackService>(&Wire<FeedbackService>);
    container.Single<NoOtherApps>().As<IActivityStarter>();
    container.Single<StoreReviewLauncher>(&Wire<StoreReviewLauncher>);
}
