/*
 * Judges whether the caller's eleven can play its next match, and sells the remedies. The
 * constructor walks the cards once and gathers flags, counts and lists. `Barrier` turns these into
 * a refusal, `Describe` into the page before the match, and `Heal` and `Rest` work on the gathered
 * lists. Those lists are a snapshot, so after a remedy a new object has to be built to see its
 * effect.
 */
#include "localserver/league/Readiness.h"

#include "localserver/experiments/EnergyExperiment.h"
#include "localserver/wallet/Wallet.h"

namespace {
constexpr int severeInjury = 2;
constexpr int leastStamina = 20; // to begin a match
constexpr int tiredBelow = 40;

// Each card is priced by itself, so an empty list costs 0.
qint64 PriceOf(const std::vector<OwnedCard>& cards, int (*price)(const OwnedCard&, qint64), qint64 nowMs)
{
    qint64 sum = 0;
    for (const OwnedCard& card : cards)
        sum += price(card, nowMs);
    return sum;
}
}

// Where matches cost energy `tires` is false, and then nobody counts as tired or exhausted.
Readiness::Readiness(Call& call) : tires(!EnergyExperiment::PaysWithEnergy(call))
{
    const std::vector<Place> places = SlotsOf(ClubFace::Of(call).formation);
    for (const OwnedCard& card : OwnedCard::AllOf(call))
    {
        // Bench players are listed too, but only a suspended starter sets `isSuspended` and blocks
        // the match.
        if (card.standing != Standing::Outside && card.suspension > 0)
            suspended.push_back(card.id);
        if (card.standing != Standing::Starts)
            continue;
        ++starters;
        isSuspended |= card.suspension > 0;
        isWithoutContract |= card.contract <= 0 || card.isRetired;
        if (card.injury == severeInjury && card.IsInjured(call.nowMs))
            hurt.push_back(card);
        if (tires && card.Stamina(call.nowMs) < tiredBelow)
            tired.push_back(card);
        // Whoever is below 20 is also below 40 and so already in `tired`. Resting the tired
        // therefore covers the exhausted, at one price.
        isExhausted |= tires && card.Stamina(call.nowMs) < leastStamina;
        const auto& own = card.player->places;
        // A card without places of its own is never out of position. A starter must have a slot.
        outOfPosition += !own.empty() && std::ranges::find(own, places.at(std::size_t(*card.slot))) == own.end();
    }
}

// Names one problem, the first that applies. The count comes last, so a suspended man in an eleven
// of ten is reported before the gap.
const char* Readiness::Barrier() const
{
    return isSuspended         ? "leagues.player_suspended"
           : isWithoutContract ? "leagues.xi_has_expired_contract"
           : !hurt.empty()     ? "leagues.xi_has_severe_injury"
           : isExhausted       ? "leagues.xi_has_exhausted_player"
           : starters < 11     ? "leagues.squad_incomplete"
                               : nullptr;
}

Json Readiness::Describe(Call& call) const
{
    const bool canStart = !Barrier();
    // Four values can result: 90 for a fit eleven, 75 with tired men, 20 when something blocks,
    // and 5 when there are tired men as well. By the bands below they are excellent, good,
    // critical and critical.
    const int readiness = (canStart ? 90 : 20) - (tired.empty() ? 0 : 15);
    Json checks = Json::array();
    // Without a problem the check is listed as passed, but only if there is a text for it. Those
    // with a null `fine` appear only when they fail.
    const auto add = [&](const char* code, const char* problem, bool isBlocking, const char* fine, Json fix = {}) {
        if (problem)
            checks.push_back({{"code", code},
                              {"passed", false},
                              {"text", problem},
                              {"severity", isBlocking ? "blocking" : "warning"},
                              {"fix", fix}});
        else if (fine)
            checks.push_back({{"code", code}, {"passed", true}, {"text", fine}});
    };
    const auto fix = [](const char* kind, const char* currency, qint64 cost) -> Json {
        return {{"kind", kind}, {"currency", currency}, {"cost", cost}};
    };
    add("incomplete", starters < 11 ? "ترکیب اصلی کامل نیست؛ جای خالی باید پر شود." : nullptr, true, nullptr);
    add("injured", !hurt.empty() ? "بعضی افراد ترکیب اصلی مصدومیت دارند." : nullptr, true,
        "هیچ بازیکن مصدومی در ترکیب اصلی ندارید.",
        fix("heal_severe", "health_point", PriceOf(hurt, HealthToHeal, call.nowMs)));
    add(isExhausted ? "exhausted" : "tired",
        tired.empty() ? nullptr
        : isExhausted
            ? "بعضی افراد ترکیب اصلی از خستگی نمی‌توانند بازی کنند."
            : "بعضی افراد ترکیب اصلی خسته هستند.",
        isExhausted, "هیچ بازیکن خسته‌ای در ترکیب اصلی ندارید.",
        fix("restore_stamina", "stamina_point", PriceOf(tired, StaminaToRest, call.nowMs)));
    add("out_of_position", outOfPosition > 0 ? "بعضی افراد ترکیب در پست تخصصی خود نیستند." : nullptr, false,
        "همه بازیکنان در پست تخصصی خود هستند.", fix("optimize", "money", optimizePrice));
    add("red_card", isSuspended ? "بازیکن محروم باید از ترکیب اصلی بیرون برود." : nullptr, true,
        "هیچ بازیکنی در ترکیب اصلی کارت قرمز ندارد.");
    add("contract", isWithoutContract ? "بازیکن بدون قرارداد باید تمدید کند یا عوض شود." : nullptr, true, nullptr);

    Json reply{{"readiness", readiness},
               {"band", readiness >= 80   ? "excellent"
                        : readiness >= 50 ? "good"
                        : readiness >= 25 ? "medium"
                                          : "critical"},
               {"canStart", canStart},
               {"checks", checks},
               {"bannedInstanceIds", suspended}};
    qint64 healsAtMs = 0;
    // The latest recovery counts, since one hurt starter is enough to block the match.
    for (const OwnedCard& card : hurt)
        healsAtMs = std::max(healsAtMs, card.injuryHealsAtMs);
    // Rounded up to whole seconds, so the time told is not before the recovery: 1001 ms becomes 2.
    if (healsAtMs > 0)
        reply["naturalRecoveryAt"] = (healsAtMs + 999) / 1000;
    return reply;
}

// Covers severely hurt starters, not the bench. The price is charged before the cards change.
void Readiness::Heal(Call& call) const
{
    Wallet::Charge(call, "health_point", PriceOf(hurt, HealthToHeal, call.nowMs));
    for (const OwnedCard& card : hurt)
        call.data.Run("UPDATE cards SET injury = 0, injuryHealsAtMs = 0 WHERE id = ?", card.id);
}

void Readiness::Rest(Call& call) const
{
    Wallet::Charge(call, "stamina_point", PriceOf(tired, StaminaToRest, call.nowMs));
    // Stamina that is full as of now is the same as a rested player.
    for (const OwnedCard& card : tired)
        call.data.Run("UPDATE cards SET staminaFullAtMs = ? WHERE id = ?", call.nowMs, card.id);
}

namespace {
Json Fix(Call& call)
{
    const QString kind = call.Get<QString>("kind");
    // Built from the current cards, so the price follows what is wrong now and not what the page
    // showed earlier.
    const Readiness readiness(call);
    if (kind == "heal_severe")
        readiness.Heal(call);
    else if (kind == "restore_stamina")
        readiness.Rest(call);
    else if (kind != "optimize") // That one has a procedure of its own.
        throw Refusal("VALIDATION_ERROR", "common.validation");
    // Reads the cards anew, because `readiness` still holds the lists from before the remedy.
    return Readiness(call).Describe(call);
}

const Feature readiness{{
    .procedures = {{"league_get_prematch", [](Call& call) { return Readiness(call).Describe(call); }},
                   {"league_prematch_fix", Fix}},
}};
}
