/*
 * Asks the game server for the verdict on the eleven, pays for mending what is wrong, and turns
 * the words of the answer into bands, labels and currencies. Both requests answer with a whole
 * PreMatchState, so a caller can replace the old verdict instead of patching it. A second
 * implementation plays the server out of two flags: a fix clears its flag, and the verdict is
 * built anew from what is left.
 */
#include "services/match/PreMatch.h"

#include "engine/container/Wire.h"
#include "foundation/time/UnixTime.h"

ReadinessBand PreMatchVocabulary::BandOf(const QString& word) const
{
    // Words must match exactly, upper and lower case included. An empty or new word ends as
    // Unknown, for which LabelOf gives no text.
    return word == QLatin1String("excellent")  ? ReadinessBand::Excellent
           : word == QLatin1String("good")     ? ReadinessBand::Good
           : word == QLatin1String("medium")   ? ReadinessBand::Medium
           : word == QLatin1String("critical") ? ReadinessBand::Critical
                                               : ReadinessBand::Unknown;
}

QString PreMatchVocabulary::LabelOf(ReadinessBand band) const
{
    switch (band)
    {
    case ReadinessBand::Excellent:
        return QStringLiteral("عالی");
    case ReadinessBand::Good:
        return QStringLiteral("متوسط");
    case ReadinessBand::Medium:
        return QStringLiteral("کم");
    case ReadinessBand::Critical:
        return QStringLiteral("بحرانی");
    case ReadinessBand::Unknown:
        break;
    }
    return {};
}

bool PreMatchVocabulary::IsStaminaIssue(const QString& code) const
{
    return code == QLatin1String("exhausted") || code == QLatin1String("injury_risk") || code == QLatin1String("tired");
}

std::optional<CurrencyKey> PreMatchVocabulary::TryCurrencyOf(const QString& word) const
{
    return word == QLatin1String("health_point")    ? std::optional(CurrencyKey::Health)
           : word == QLatin1String("stamina_point") ? std::optional(CurrencyKey::Stamina)
                                                    : std::nullopt;
}

Task<Result<PreMatchState>> PreMatchGameServerApi::Get(CancellationToken token)
{
    return caller.CallAsync<PreMatchState>(QStringLiteral("league_get_prematch"), std::move(token));
}

Task<Result<PreMatchState>> PreMatchGameServerApi::Fix(QString kind, CancellationToken)
{
    // A fix costs something, so it goes through PaidCalls, while Get asks the caller directly. The
    // token is not handed on: cancelling it does not reach this request.
    return paid.AskAsync<PreMatchState>(caller, QStringLiteral("league_prematch_fix"), Json{{"kind", kind}});
}

Task<Result<PreMatchState>> PreMatchApiDummy::Fix(QString kind, CancellationToken)
{
    // A flag falls only for its own kind. With another kind, such as optimize, both comparisons
    // are true and the flags stay. Neither is ever set again.
    severe &= kind != QLatin1String("heal_severe");
    tired &= kind != QLatin1String("restore_stamina");
    return Done(Result<PreMatchState>::Ok(Build()));
}

PreMatchState PreMatchApiDummy::Build() const
{
    const PreMatchFix heal{"heal_severe", "health_point", 3};
    const PreMatchFix rest{"restore_stamina", "stamina_point", 12};
    PreMatchState state;
    // Hurt and tired: 20 - 15 = 5, critical. Only healed: 90 - 15 = 75, good. Only rested: 20,
    // still critical. Both mended: 90, excellent.
    state.Readiness = (severe ? 20.0f : 90.0f) - (tired ? 15.0f : 0.0f);
    state.Band = state.Readiness >= 80   ? "excellent"
                 : state.Readiness >= 50 ? "good"
                 : state.Readiness >= 25 ? "medium"
                                         : "critical";
    state.CanStart = !severe;

    std::vector<PreMatchIssue>& issues = state.Issues.emplace();
    if (severe)
        issues.push_back({"severe_injury",
                          "بازیکنا مصدومیت جدی دارن و نمی‌تونن بازی کنن",
                          "blocking", heal});
    if (tired)
        issues.push_back(
            {"tired", "انرژی بازیکنای تیم می‌تونه بیشتر باشه", "warning", rest});
    // Hangs on neither flag, so it is still told after both fixes. As a warning it leaves CanStart
    // alone.
    issues.push_back({"out_of_position", "بعضی بازیکنا توی پست تخصصیشون نیستن", "warning", {}});

    state.Checks = {
        severe ? PreMatchCheck{"injured", false, "بعضی افراد ترکیب اصلی مصدومیت دارند.", "blocking", heal}
               : PreMatchCheck{"injured", true, "هیچ بازیکن مصدومی در ترکیب اصلی ندارید."},
        tired ? PreMatchCheck{"tired", false, "بعضی افراد ترکیب اصلی خسته هستند.", "warning", rest}
              : PreMatchCheck{"tired", true,
                              "هیچ بازیکن خسته‌ای در ترکیب اصلی ندارید."},
        {"out_of_position", false, "بعضی افراد ترکیب در پست تخصصی خود نیستند.", "warning",
         PreMatchFix{PreMatchFix::Optimize, "money", 300}},
        {"red_card", true, "هیچ بازیکنی در ترکیب اصلی کارت قرمز ندارد."},
    };
    // The clock gives milliseconds and the field wants seconds; three hours are added after the
    // division. Without a severe injury the field stays empty.
    if (severe)
        state.NaturalRecoveryAt = UnixTime::NowMs() / 1000 + 3 * 3600;
    return state;
}

void PreMatchInstaller::InstallBindings(Container& container)
{
    container.Single<PreMatchGameServerApi>(&Wire<PreMatchGameServerApi>).As<IPreMatchApi>();
}
