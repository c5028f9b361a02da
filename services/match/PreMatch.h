#pragma once

#include "engine/container/Container.h"
#include "server/payments/PaidCalls.h"
#include "services/currency/Currency.h"

#include <optional>
#include <vector>

/// What mends a failed check at once, and what it costs.
struct PreMatchFix
{
    static inline const QString Optimize = QStringLiteral("optimize");

    QString Kind;
    QString Currency; // "health_point", "stamina_point", "money"
    int Cost = 0;
    static constexpr auto Fields()
    {
        return FieldList(Field("kind", &PreMatchFix::Kind), Field("currency", &PreMatchFix::Currency),
                         Field("cost", &PreMatchFix::Cost));
    }
};

struct PreMatchCheck
{
    QString Code;
    bool Passed = false;
    QString Text;
    QString Severity; // "blocking", "warning"
    std::optional<PreMatchFix> Fix;
    static constexpr auto Fields()
    {
        using C = PreMatchCheck;
        return FieldList(Field("code", &C::Code), Field("passed", &C::Passed), Field("text", &C::Text),
                         Field("severity", &C::Severity), Field("fix", &C::Fix));
    }
};

/// A problem, as servers tell it that send no checks.
struct PreMatchIssue
{
    QString Code;
    QString Text;
    QString Severity;
    std::optional<PreMatchFix> Fix;
    static constexpr auto Fields()
    {
        using I = PreMatchIssue;
        return FieldList(Field("code", &I::Code), Field("text", &I::Text), Field("severity", &I::Severity),
                         Field("fix", &I::Fix));
    }
};

/// The server's verdict on the eleven before its next match.
struct PreMatchState
{
    float Readiness = 0; // in percent
    QString Band;
    bool CanStart = false;
    std::optional<std::vector<PreMatchIssue>> Issues;
    std::optional<std::vector<PreMatchCheck>> Checks; // all, in order, also those that passed
    std::vector<qint64> BannedInstanceIds;
    std::optional<qint64> NaturalRecoveryAt; // in seconds: when the hurt are well again by themselves
    static constexpr auto Fields()
    {
        using S = PreMatchState;
        return FieldList(Field("readiness", &S::Readiness), Field("band", &S::Band), Field("canStart", &S::CanStart),
                         Field("issues", &S::Issues), Field("checks", &S::Checks),
                         Field("bannedInstanceIds", &S::BannedInstanceIds),
                         Field("naturalRecoveryAt", &S::NaturalRecoveryAt));
    }
};

enum class ReadinessBand
{
    Unknown = 0,
    Excellent = 1,
    Good = 2,
    Medium = 3,
    Critical = 4,
};

/// What the server's words mean.
class PreMatchVocabulary
{
public:
    ReadinessBand BandOf(const QString& word) const;
    /// Empty for an unknown band.
    QString LabelOf(ReadinessBand band) const;
    bool IsBlocking(const QString& severity) const { return severity == QLatin1String("blocking"); }
    /// Shown only where players tire.
    bool IsStaminaIssue(const QString& code) const;
    /// Of a fix that is paid with kits; money is none.
    std::optional<CurrencyKey> TryCurrencyOf(const QString& word) const;
};

class IPreMatchApi
{
public:
    virtual ~IPreMatchApi() = default;
    virtual Task<Result<PreMatchState>> Get(CancellationToken token) = 0;
    /// Answers with the verdict after the fix.
    virtual Task<Result<PreMatchState>> Fix(QString kind, CancellationToken token) = 0;
};

class PreMatchGameServerApi : public IPreMatchApi
{
public:
    PreMatchGameServerApi(const RpcServices& services, PaidCalls& paid) : caller(services), paid(paid) {}
    Task<Result<PreMatchState>> Get(CancellationToken token) override;
    Task<Result<PreMatchState>> Fix(QString kind, CancellationToken token) override;

private:
    GameServerRpcCaller caller;
    PaidCalls& paid;
};

/// An eleven with a hurt and a tired man, for work on the page without a server. Nothing binds it.
class PreMatchApiDummy : public IPreMatchApi
{
public:
    Task<Result<PreMatchState>> Get(CancellationToken) override { return Done(Result<PreMatchState>::Ok(Build())); }
    Task<Result<PreMatchState>> Fix(QString kind, CancellationToken token) override;

private:
    PreMatchState Build() const;
    bool severe = true;
    bool tired = true;
};

struct PreMatchInstaller
{
    static void InstallBindings(Container& container);
};
