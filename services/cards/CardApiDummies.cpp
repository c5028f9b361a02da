/*
 * Stands in for the card services with sample data, so that screens can run without a server.
 * Players and banners are fixed, and owned cards are the same on each call. Condition and
 * progression do remember: StateOf and levels hold one state per instance id, and recovering,
 * renewing, adding XP and ranking up change it for later calls. Some answers come after a short
 * Wait, others at once through Done.
 */
#include "services/cards/CardApiDummies.h"

#include "engine/frames/FrameLoop.h"
#include "foundation/time/UnixTime.h"

#include <algorithm>
#include <cstdlib>

namespace {
Task<> Wait(double seconds, CancellationToken token)
{
    return FrameLoop::Current().Delay(seconds, std::move(token));
}

// Built on the first call and kept until the program ends. Every call returns the same vector,
// which is why GetPlayerCard may compare an iterator from one call with the end from another.
const std::vector<PlayerCardModel>& SampleCards()
{
    static const std::vector<PlayerCardModel> cards = [] {
        struct Sample
        {
            const char* name;
            const char* club;
            const char* position;
            int overall, age;
        };
        std::vector<PlayerCardModel> made;
        for (const Sample& sample :
             {Sample{"کاوه راد", "شمال", "CBL", 72, 27}, Sample{"آرش نیک", "جنوب", "CF-M", 78, 22},
              Sample{"بهرام دانا", "شمال", "GK", 81, 31}, Sample{"سام آرمان", "شرق", "CMF-M", 69, 24},
              Sample{"مانی پارسا", "غرب", "LWF", 75, 20}, Sample{"رستم فرهی", "جنوب", "RB", 66, 29}})
        {
            PlayerCardModel card;
            // Counted before the card is added, so ids run from 1 to 6; the first four cards go to
            // collection 1, the last two to collection 2.
            card.Id = int(made.size()) + 1;
            card.CollectionId = card.Id <= 4 ? 1 : 2;
            card.DisplayName = QString::fromUtf8(sample.name);
            card.ClubName = QString::fromUtf8(sample.club);
            card.Positions.Scores = {{QString::fromLatin1(sample.position), 80}};
            card.BaseOverall = sample.overall;
            card.AgeAtRelease = sample.age;
            made.push_back(card);
        }
        return made;
    }();
    return cards;
}

constexpr int topRank = 5;
constexpr int xpCap = 450;
// Both tables are read at rank - 1, so they need one entry for each rank below topRank: rank 1
// needs 45 XP, rank 4 needs 113. Change topRank and the tables together.
constexpr int xpThresholds[] = {45, 68, 90, 113};
constexpr int rankCosts[] = {150, 300, 600, 1200};

// Builds a failed result with the code VALIDATION_ERROR; key tells one refusal from another, and
// params carries numbers for the message.
template <class T>
Result<T> Refuse(const char* key, const char* message, GameServerError::Parameters params = {})
{
    return Result<T>::Fail(GameServerError(QString::fromLatin1(key), QStringLiteral("VALIDATION_ERROR"),
                                           QString::fromLatin1(message), std::move(params)));
}
}

Task<PaginatedResult<PlayerCardModel>> PlayerCardApiDummy::ListPlayers(PlayerListFilter filter, CancellationToken token)
{
    co_await Wait(0.2, token);
    std::vector<PlayerCardModel> found;
    // A criterion that is not set lets every card pass. For a missing rating limit the card is
    // compared with its own rating, which is always true.
    std::ranges::copy_if(SampleCards(), std::back_inserter(found), [&](const PlayerCardModel& card) {
        const auto positions = card.PreferredPositions();
        return (!filter.CollectionId || card.CollectionId == *filter.CollectionId) &&
               (filter.ClubName.isEmpty() || card.ClubName == filter.ClubName) &&
               (!filter.Position || std::ranges::find(positions, *filter.Position) != positions.end()) &&
               card.BaseOverall >= filter.RatingMin.value_or(card.BaseOverall) &&
               card.BaseOverall <= filter.RatingMax.value_or(card.BaseOverall);
    });
    // Sorts upwards by name, by age, or by overall for any other SortBy. Being stable, it leaves
    // cards with equal values in sample order.
    std::ranges::stable_sort(found, [&](const PlayerCardModel& a, const PlayerCardModel& b) {
        if (filter.SortBy == QStringLiteral("name"))
            return a.DisplayName < b.DisplayName;
        return filter.SortBy == QStringLiteral("age") ? a.AgeAtRelease < b.AgeAtRelease : a.BaseOverall < b.BaseOverall;
    });
    // Reversing the whole list also turns round the order of cards with equal values.
    if (filter.SortDir == QStringLiteral("desc"))
        std::ranges::reverse(found);
    // Page 2 with a size of 4 drops 4 of 6 cards and gives the last two. A page below 1 is read as
    // the first, and a negative size gives an empty page. The product is taken in 64 bits, so a
    // large page number does not overflow.
    const int size = std::max(filter.PageSize, 0);
    auto page = found | std::views::drop(qint64(size) * std::max(filter.Page - 1, 0)) | std::views::take(size);
    // The total counts the matches before paging, and page and size go back as they were asked
    // for.
    co_return PaginatedResult<PlayerCardModel>{
        {page.begin(), page.end()}, int(found.size()), filter.Page, filter.PageSize};
}

Task<PlayerCardModel> PlayerCardApiDummy::GetPlayerCard(int cardId, CancellationToken token)
{
    co_await Wait(0.15, token);
    const auto card = std::ranges::find(SampleCards(), cardId, &PlayerCardModel::Id);
    // The return type has no place for an error, so an unknown id is reported by an exception.
    if (card == SampleCards().end())
        throw GameServerException(QStringLiteral("PlayerCard %1 not found").arg(cardId), 0, nullptr);
    co_return *card;
}

Task<Result<std::vector<BannerAssetModel>>> BannerAssetApiDummy::GetBannerAssets(CancellationToken token)
{
    // Copied before the wait, so the coroutine does not read the member afterwards.
    const QString content = contentUrl;
    co_await Wait(0.2, token);
    // Fills the model by position up to LargeShadowUrl, small and large gem and shadow in the
    // declared order; the addresses for punished players stay empty.
    const auto banner = [&](int id, const char* slug, const char* folder) {
        const QString at = content + "/banners/" + folder;
        return BannerAssetModel{id,
                                slug,
                                at + "/small.png",
                                at + "/large.png",
                                at + "/small-gem.png",
                                at + "/small-shadow.png",
                                at + "/large-gem.png",
                                at + "/large-shadow.png"};
    };
    co_return Result<std::vector<BannerAssetModel>>::Ok(
        {banner(1, "gold-legend-frame", "gold"), banner(2, "silver-frame", "silver")});
}

Task<Result<std::vector<OwnedCardModel>>> OwnedCardApiDummy::ListOwned(CancellationToken)
{
    const OwnedCardStats stats{.MatchesPlayed = 12,
                               .Goals = 4,
                               .Assists = 3,
                               .ShotsOnTarget = 9,
                               .Saves = 21,
                               .CleanSheets = 5,
                               .ManOfTheMatch = 2,
                               .MinutesPlayed = 1080};
    std::vector<OwnedCardModel> cards;
    // The instance id doubles as the player card id, and all 16 cards share the same statistics.
    for (const int id : {19, 22, 31, 33, 41, 64, 17, 28, 44, 51, 60, 72, 88, 91, 102, 110})
        cards.push_back({.Id = id, .PlayerCardId = id, .Stats = stats});
    return Done(Result<std::vector<OwnedCardModel>>::Ok(std::move(cards)));
}

Task<Result<SellCardsResponse>> OwnedCardApiDummy::SellCards(std::vector<int> instanceIds, CancellationToken)
{
    // Works from the number of ids alone, at 300 a card and 16 cards owned: selling 3 gives 3, 900
    // and 13. Nothing is taken from ListOwned, and the last number does not fall below 0.
    const int sold = int(instanceIds.size());
    return Done(Result<SellCardsResponse>::Ok({sold, 300 * sold, std::max(0, 16 - sold)}));
}

PlayerConditionState& PlayerConditionApiDummy::StateOf(int instanceId)
{
    // The first request for an id makes up its state; later ones get the stored state with all
    // changes made since.
    const auto [entry, isNew] = states.try_emplace(instanceId);
    PlayerConditionState& state = entry->second;
    if (!isNew)
        return state;
    const int full = rules.MaxStaminaFor(QStringLiteral("gold"));
    // The id decides the case, so a card looks the same in each run: 19 gives 3, a retired player
    // with a severe injury, 100 stamina missing and 12 matches left; 22 gives 2, a minor injury
    // with 75 missing. Widening comes before abs, because the smallest int has no positive
    // counterpart.
    const int kind = int(std::abs(qint64(instanceId)) % 4);
    constexpr int missing[] = {0, 50, 75, 100};
    constexpr int contract[] = {48, 30, 8, 12};
    using enum PlayerInjuryLevel;
    constexpr PlayerInjuryLevel injury[] = {None, None, Minor, Severe};
    state = {.InstanceId = instanceId,
             .Stamina = std::max(0, full - missing[kind]),
             .MaxStamina = full,
             .InjuryLevel = injury[kind],
             .ContractMatchesRemaining = contract[kind],
             .IsRetired = kind == 3};
    // Needs stamina and injury in place, since both times are derived from them.
    SetTimes(state);
    return state;
}

void PlayerConditionApiDummy::SetTimes(PlayerConditionState& state) const
{
    const qint64 now = UnixTime::NowMs() / 1000;
    // Divided as float to keep parts of an hour: 50 missing at a rate of 20 would be 2.5 hours, or
    // 9000 seconds.
    const float hours = float(state.MaxStamina - state.Stamina) / float(rules.RegenPerHour());
    // 0 stands for nothing to wait for; otherwise the time is in Unix seconds.
    state.StaminaFullAtUnix = state.IsStaminaFull() ? 0 : now + qint64(hours * 3600);
    state.InjuryHealsAtUnix = state.IsHealthy() ? 0 : now + qint64(rules.InjuryRecoveryHours(state.InjuryLevel)) * 3600;
}

Task<Result<PlayerConditionState>> PlayerConditionApiDummy::GetCondition(int instanceId, CancellationToken token)
{
    co_await Wait(0.12, token);
    co_return Result<PlayerConditionState>::Ok(StateOf(instanceId));
}

Task<Result<PlayerConditionState>> PlayerConditionApiDummy::Recover(ConditionRecoverRequest request,
                                                                    CancellationToken token)
{
    co_await Wait(0.12, token);
    // A reference into the stored states, so the recovery is still there on the next request.
    PlayerConditionState& state = StateOf(request.InstanceId);
    // Stops at MaxStamina, so steps beyond it have no further effect.
    if (request.StaminaSteps > 0)
        state.Stamina = std::min(state.MaxStamina, state.Stamina + request.StaminaSteps * rules.QuickRecoveryAmount());
    if (request.HealInjury)
        state.InjuryLevel = PlayerInjuryLevel::None;
    // Stamina or injury may have changed, and the old times would no longer fit them.
    SetTimes(state);
    co_return Result<PlayerConditionState>::Ok(state);
}

Task<Result<PlayerConditionState>> PlayerConditionApiDummy::RenewContract(ContractRenewRequest request,
                                                                          CancellationToken token)
{
    co_await Wait(0.12, token);
    PlayerConditionState& state = StateOf(request.InstanceId);
    // A retired player or a request without steps gets the state back unchanged, as a success and
    // not as an error. Otherwise the matches are added up to the gold limit.
    if (!state.IsRetired && request.Steps > 0)
        state.ContractMatchesRemaining =
            std::min(rules.MaxContractMatchesFor(QStringLiteral("gold")),
                     state.ContractMatchesRemaining + request.Steps * rules.RenewStepMatches());
    co_return Result<PlayerConditionState>::Ok(state);
}

Task<Result<std::vector<PlayerConditionState>>> PlayerConditionApiDummy::GetSquad(CancellationToken token)
{
    co_await Wait(0.12, token);
    std::vector<PlayerConditionState> all;
    // Holds just the instances that some earlier call has asked for, so the list is empty at
    // first.
    for (const auto& [id, state] : states)
        all.push_back(state);
    co_return Result<std::vector<PlayerConditionState>>::Ok(std::move(all));
}

ProgressionState ProgressionApiDummy::StateAt(const Level& level)
{
    // Each rank adds one to the overall: rank 1 shows 70, rank 5 shows 74.
    ProgressionState state{.Tier = QStringLiteral("silver"),
                           .Xp = level.xp,
                           .Rank = level.rank,
                           .MaxRank = topRank,
                           .EffectiveOverall = 69 + level.rank,
                           .XpCap = xpCap};
    // At the top rank there is no next step; the tables end there, and reading them would go past
    // their last entry.
    if (level.rank < topRank)
    {
        state.NextXpThreshold = xpThresholds[level.rank - 1];
        state.NextRankCost = rankCosts[level.rank - 1];
    }
    return state;
}

Task<Result<ProgressionState>> ProgressionApiDummy::GetState(int instanceId, CancellationToken)
{
    return Done(Result<ProgressionState>::Ok(StateAt(levels[instanceId])));
}

Task<Result<ProgressionState>> ProgressionApiDummy::AddXp(int instanceId, int tokenAmount, CancellationToken)
{
    Level& level = levels[instanceId];
    if (level.rank >= topRank)
        return Done(Refuse<ProgressionState>("progression.max_rank", "Card is at max rank."));
    // Takes as much as fits under the cap: with 440 XP, an offer of 20 adds 10.
    const int added = std::min(tokenAmount, xpCap - level.xp);
    // An amount of 0 or less is refused here as well, with the same answer as a full card.
    if (added < 1)
        return Done(Refuse<ProgressionState>("progression.xp_at_cap", "XP already at tier cap."));
    level.xp += added;
    return Done(Result<ProgressionState>::Ok(StateAt(level)));
}

Task<Result<ProgressionState>> ProgressionApiDummy::RankUp(int instanceId, CancellationToken)
{
    Level& level = levels[instanceId];
    // Checked before the threshold is read, which has no entry for the top rank.
    if (level.rank >= topRank)
        return Done(Refuse<ProgressionState>("progression.max_rank", "Card is at max rank."));
    const int threshold = xpThresholds[level.rank - 1];
    if (level.xp < threshold)
        return Done(
            Refuse<ProgressionState>("progression.insufficient_xp", "Not enough XP to rank up.",
                                     {{"required", QString::number(threshold)}, {"have", QString::number(level.xp)}}));
    // XP beyond the threshold is kept: rank 1 with 100 XP becomes rank 2 with 55. The next try
    // then needs 68 and is refused with required 68 and have 55. The rank cost is reported by
    // StateAt but not charged here.
    level.xp -= threshold;
    ++level.rank;
    return Done(Result<ProgressionState>::Ok(StateAt(level)));
}
