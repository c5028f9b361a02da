#pragma once

#include "engine/container/Container.h"
#include "engine/preferences/IPreferences.h"
#include "server/config/ConfigService.h"

/// How the player feels. The server gets the number.
enum class FeedbackRating
{
    None = 0,
    Angry = 1,
    Thinking = 2,
    Love = 3,
};

struct FeedbackSettings
{
    bool Enabled = false;
    int CooldownSeconds = 600;
    int MaxCount = 100;
    static constexpr auto Fields()
    {
        using S = FeedbackSettings;
        return FieldList(Field("enabled", &S::Enabled), Field("cooldownSeconds", &S::CooldownSeconds),
                         Field("maxCount", &S::MaxCount));
    }
};

struct SubmitFeedbackRequest
{
    int Rating = 0;
    std::optional<QString> Contact;
    QString Message;
    QString AppVersion;
};
struct SubmitFeedbackResponse
{
    bool Ok = false;
    static constexpr auto Fields() { return FieldList(Field("ok", &SubmitFeedbackResponse::Ok)); }
};

class IFeedbackApi
{
public:
    virtual ~IFeedbackApi() = default;
    virtual Task<Result<SubmitFeedbackResponse>> Submit(SubmitFeedbackRequest request, CancellationToken token) = 0;
};
class FeedbackGameServerApi : public IFeedbackApi
{
public:
    explicit FeedbackGameServerApi(const RpcServices& services) : caller(services) {}
    Task<Result<SubmitFeedbackResponse>> Submit(SubmitFeedbackRequest request, CancellationToken token) override;

private:
    GameServerRpcCaller caller;
};

/// Sends what the player writes to us, and knows when he may write again.
class FeedbackService
{
public:
    static constexpr const char* SentCountKey = "feedback.sent_count";
    static constexpr const char* LastSentAtKey = "feedback.last_sent_at";

    FeedbackService(IFeedbackApi& api, ConfigService& config, IPreferences& preferences, IRestLogger& logger)
        : api(api), config(config), preferences(preferences), logger(logger)
    {
    }
    ~FeedbackService() { life.Cancel(); }
    /// Its tasks end with it.
    CancellationToken Life() const { return life.Token(); }

    /// After every send, and when the server switches feedback off.
    Event<> StateChanged;

    bool IsEnabled();
    bool LimitReached() { return SentCount() >= Settings().MaxCount; }
    bool CanSend();
    /// UTC milliseconds; only while nothing but the pause after the last send stands in the way.
    std::optional<qint64> NextAvailableAt();
    /// Asks no `CanSend`: that is for who offers to write. An empty contact is none.
    Task<Result<>> SubmitAsync(FeedbackRating rating, QString contact, QString message, CancellationToken token);

private:
    FeedbackSettings Settings();
    int SentCount() const { return preferences.GetInt(SentCountKey); }
    std::optional<qint64> LastSentAt() const;
    /// When the pause after the last send ends. Nothing when it is over.
    std::optional<qint64> PauseEnd();
    void WarnAboutConfig(const QString& message);
    void RecordSend();

    IFeedbackApi& api;
    ConfigService& config;
    IPreferences& preferences;
    IRestLogger& logger;
    bool warnedAboutConfig = false;
    bool switchedOffByServer = false; // until the program ends
    CancellationSource life;
};

struct FeedbackInstaller
{
    static void InstallBindings(Container& container);
};
