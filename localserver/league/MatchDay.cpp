/*
 * Plays the caller's next league match in stretches and settles it when it is over. One procedure
 * starts the match, plays up to half time or an earlier stop and stores the course under the
 * fixture. Another marks the fixture as begun. The third loads the course, makes the
 * substitutions, plays on and stores it again, as often as there are stops. The stretch that ends
 * the match also enters the result in the season, grants the rewards and counts the quests. Its
 * reply is kept with the course, so asking once more brings the same answer and settles nothing
 * twice.
 */
#include "localserver/core/ServerSettings.h"
#include "localserver/experiments/EnergyExperiment.h"
#include "localserver/league/League.h"
#include "localserver/league/Readiness.h"
#include "localserver/league/RunningMatch.h"
#include "localserver/luckybox/LuckyBoxes.h"
#include "localserver/quests/Quests.h"
#include "localserver/shop/Rewards.h"
#include "localserver/wallet/Wallet.h"

#include <cmath>
#include <limits>

namespace {
// The value `RunningMatch` gives a man for a severe injury. A minor one is 1 and keeps nobody from
// playing.
constexpr int severeInjury = 2;

/// A match that was started, and how it ended.
struct StoredMatch
{
    qint64 fixture;
    RunningMatch match;
    std::optional<Json> end; // the last reply, for whoever asks again
    // Joins the fixture to its season to compare the account, since the id may come from the
    // request. The id of somebody else's match finds nothing, just like that of a match never
    // started.
    static std::optional<StoredMatch> Of(Call& call, qint64 fixture)
    {
        const auto row = call.data.First("SELECT league_matches.* FROM league_matches "
                                         "JOIN league_fixtures ON league_fixtures.id = fixture "
                                         "JOIN league_seasons ON league_seasons.id = season "
                                         "WHERE fixture = ? AND account = ?",
                                         fixture, call.account);
        if (!row)
            return {};
        return StoredMatch{fixture, row->Parsed("course").get<RunningMatch>(),
                           row->IsNull("lastReply") ? std::nullopt : std::optional(row->Parsed("lastReply"))};
    }
    // Replaces the row of the same fixture, so the newest course stands alone. `end` stays empty
    // until the match is settled.
    void Save(Call& call) const
    {
        call.data.Run("INSERT OR REPLACE INTO league_matches VALUES (?, ?, ?)", fixture, Json(match), end);
    }
};

// A severe injury bars a man only until it has healed by the clock, so the stored value alone does
// not decide. Stamina plays no part here.
bool IsFit(const OwnedCard& card, qint64 nowMs)
{
    return !card.isRetired && card.contract > 0 && card.suspension == 0 &&
           !(card.injury == severeInjury && card.IsInjured(nowMs));
}

// Copies what the match needs from the cards as they stand now. Later stretches play from this
// stored copy, so changes to the squad in the meantime do not reach a running match.
RunningMatch KickOff(Call& call, qint64 luck, const std::vector<OwnedCard>& cards, int formation,
                     const Opponent& opponent)
{
    RunningMatch match;
    match.luck = luck;
    const std::vector<Place> places = SlotsOf(formation);
    for (const Place place : places)
        match.lines.push_back(LineOf(place));
    for (const Place place : SlotsOf(opponent.formation))
        match.otherLines.push_back(LineOf(place));
    match.otherStrength = opponent.strength;
    for (const OwnedCard& card : cards)
    {
        if (card.standing == Standing::Outside)
            continue;
        RunningMatch::Man man;
        man.card = card.id;
        man.canPlay = IsFit(card, call.nowMs);
        // One worth for each slot of the formation, in slot order. A substitute who takes over a
        // slot thus already has his worth there.
        for (const Place place : places)
            man.worth.push_back(card.ScoreIn(place));
        if (card.standing == Standing::Starts)
        {
            man.where = RunningMatch::Where::Pitch;
            man.slot = card.slot.value();
        }
        match.men.push_back(std::move(man));
    }
    return match;
}

/// One stretch, as it travels.
Json Tell(Call& call, const std::vector<Highlight>& highlights, bool isHome, const Opponent& opponent)
{
    // Indexed by the number of the `Happening`, so the order must follow that of the enumeration.
    constexpr const char* kinds[] = {"goal", "yellow_card", "red_card", "injury", "minor_injury"};
    // Counts this stretch alone; goals of earlier stretches are not in it.
    int goals[2] = {}; // away, home
    Json told = Json::array();
    for (const Highlight& highlight : highlights)
    {
        // Two false flags are equal as well: a rival's event in an away match belongs to the home
        // side.
        const bool isHomes = highlight.isOwn == isHome;
        Json line{
            {"minute", highlight.minute}, {"side", isHomes ? "home" : "away"}, {"type", kinds[int(highlight.kind)]}};
        if (highlight.kind != Happening::Goal)
            line[highlight.isOwn ? "cardId" : "slotIndex"] = highlight.who;
        else
        {
            ++goals[isHomes];
            if (highlight.isOwn)
                line["scorerCardId"] = highlight.who;
            else
            {
                // For a rival `who` is a slot, and `eleven` is kept by slot, so it leads to the
                // scorer's card.
                const Json scorer = Describe(call, *opponent.eleven.at(std::size_t(highlight.who)));
                for (const auto& [member, source] :
                     {std::pair("scorerId", "id"), std::pair("scorerName", "displayName"),
                      std::pair("scorerPhotoUrl", "photoUrl"), std::pair("scorerNatShort", "natShort"),
                      std::pair("scorerOverall", "baseOverall"), std::pair("scorerPositions", "positions"),
                      std::pair("scorerFlagUrl", "flagUrl"), std::pair("scorerClubName", "clubName"),
                      std::pair("scorerClubLogoUrl", "clubLogoUrl"), std::pair("scorerLeagueLogoUrl", "leagueLogoUrl"),
                      std::pair("scorerLeagueSmallLogoUrl", "leagueSmallLogoUrl"),
                      std::pair("scorerBannerAssetId", "bannerAssetId")})
                    line[member] = scorer.at(source);
            }
        }
        told.push_back(line);
    }
    return {{"homeScore", goals[1]}, {"awayScore", goals[0]}, {"highlights", told}};
}

/// Where a stretch ends before the half or the match does.
void AddStop(Json& reply, std::optional<int> minute)
{
    reply["paused"] = minute.has_value();
    reply["pausedAt"] = minute ? Json(*minute) : Json(nullptr);
    reply["nextPauseMinute"] = nullptr;
}

Json DescribeTeam(Call& call, const Season& season, const ClubFace& own, int team)
{
    const TeamFace face(call, season, own, team);
    Json lineup;
    // Team 0 is the caller's own. Its `lineup` stays null.
    if (team > 0)
    {
        const Opponent& opponent = season.ClubOf(team);
        const std::vector<Place> places = SlotsOf(opponent.formation);
        for (std::size_t slot = 0; slot < places.size(); ++slot)
        {
            const CatalogueCard& man = *opponent.eleven[slot];
            lineup.push_back({{"position", NameOf(places[slot])}, {"name", man.name}, {"overall", man.overall}});
        }
    }
    return {{"teamKey", face.key},
            {"name", face.name},
            {"logoUrl", face.logoUrl},
            {"formationId", face.formation},
            {"primaryColorHex", face.firstColor},
            {"secondaryColorHex", face.secondColor},
            {"lineup", lineup}};
}

// The order matters: the barrier is asked before energy is charged, so a start refused there costs
// nothing, and the course is saved for the next call to find.
Json PlayNext(Call& call)
{
    const Season season = Season::Need(call);
    const Fixture* fixture = season.Next();
    if (!fixture)
        throw Refusal("CONFLICT", "leagues.finished");
    if (const char* barrier = Readiness(call).Barrier())
        throw Refusal("CONFLICT", barrier);
    // A match that was left begins anew, with the same luck and at no further price.
    const std::optional<StoredMatch> left = StoredMatch::Of(call, fixture->id);
    if (!left)
        Wallet::Charge(call, "energy", EnergyCostOfMatch(call));
    // A double holds whole numbers up to 2 to the power of 53 exactly, so the scaled value fits
    // without loss of range.
    const qint64 luck = left ? left->match.luck : qint64(call.random.Value() * double(qint64(1) << 53));

    const ClubFace own = ClubFace::Of(call);
    const bool isHome = fixture->home == 0;
    const Opponent& opponent = season.ClubOf(fixture->Rival());
    StoredMatch stored{fixture->id, KickOff(call, luck, OwnedCard::AllOf(call), own.formation, opponent), {}};
    // Both must be set before `PlayOn`, which plans the half with them.
    stored.match.strictness = call.settings.strictness;
    stored.match.injuries = call.settings.injuries;
    const std::vector<Highlight> highlights = stored.match.PlayOn();
    stored.Save(call);

    // The seed comes from the fixture's id and not from `luck`, so a match begun anew sends the
    // same one.
    Json reply{{"fixtureId", fixture->id},
               {"week", fixture->week},
               {"maxSubstitutions", RunningMatch::maxSubstitutions},
               // The game makes up the play between the highlights from this. It says nothing about what is to come.
               {"seed", SeededRandom(quint64(fixture->id)).Range(1, std::numeric_limits<int>::max())},
               {"homeSide", "left"},
               {"homeTeam", DescribeTeam(call, season, own, fixture->home)},
               {"awayTeam", DescribeTeam(call, season, own, fixture->away)},
               {"firstHalf", Tell(call, highlights, isHome, opponent)}};
    // A minute before half time means that the stretch was cut short, for instance for an injured
    // man who can be replaced. At half time itself there is no stop to tell here.
    const int minute = stored.match.minute;
    AddStop(reply, minute < RunningMatch::halfTime ? std::optional(minute) : std::nullopt);
    return reply;
}

StoredMatch MatchFrom(Call& call)
{
    std::optional<StoredMatch> stored = StoredMatch::Of(call, call.Get<int>("fixtureId"));
    if (!stored)
        throw Refusal("NOT_FOUND", "leagues.match_not_found");
    return std::move(*stored);
}

// Going through `MatchFrom` limits this to a started match of the caller's own. A repeated call
// sets the same value again.
Json AckStart(Call& call)
{
    call.data.Run("UPDATE league_fixtures SET begun = 1 WHERE id = ?", MatchFrom(call).fixture);
    return {{"acked", true}};
}

bool KeptClean(const RunningMatch::Man& man, const RunningMatch& match)
{
    return man.conceded == 0 && man.minutes >= 60 && match.lines[std::size_t(man.slot)] <= 1;
}

/// From 1 to 10.
int Rate(const RunningMatch::Man& man, const RunningMatch& match)
{
    const int line = match.lines[std::size_t(man.slot)];
    // The margin moves the rating by one point at most: 5:0 counts as much as 1:0.
    const int lead = std::clamp(match.goals - match.otherGoals, -1, 1);
    const double rating = 6 + lead + man.goals * 1.5 + man.assists + KeptClean(man, match) * 1.5 -
                          man.yellowCards * 0.5 - man.redCards * 3 -
                          (line <= 1 ? std::max(man.conceded - 1, 0) * 0.5 : 0);
    return std::clamp(int(std::lround(rating)), 1, 10);
}

/// All that follows from a result, for the club, its cards and its wallet. The reply's last part.
void Settle(Call& call, const RunningMatch& match, Season& season, const Fixture& fixture, Json& reply)
{
    const bool isHome = fixture.home == 0;
    // Must be read before `Finish` changes the table, or the move reported below would be lost.
    const int rankBefore = season.RankOf(0);
    const Opponent& opponent = season.ClubOf(fixture.Rival());
    const int week = fixture.week;
    // Takes the home side's goals first, while the match counts its own and the rival's. An away
    // win by 2:1 goes in as 1 and 2. The season's state, standings and rank below are read after
    // this.
    season.Finish(call, fixture, isHome ? match.goals : match.otherGoals, isHome ? match.otherGoals : match.goals);

    const char* const outcome = match.goals > match.otherGoals   ? "win"
                                : match.goals < match.otherGoals ? "loss"
                                                                 : "draw";
    reply["result"] = {{"week", week},
                       {"isHome", isHome},
                       {"opponentName", opponent.club->name},
                       {"userGoals", match.goals},
                       {"oppGoals", match.otherGoals},
                       {"outcome", outcome},
                       {"seasonFinished", season.state == Season::State::Finished}};

    const RunningMatch::Man* best = nullptr;
    // The strict comparison keeps the first of equally rated men, so there is one best man at
    // most. `HasPlayed` comes first because `Rate` needs the slot he played in.
    for (const RunningMatch::Man& man : match.men)
        if (man.HasPlayed() && (!best || Rate(man, match) > Rate(*best, match)))
            best = &man;
    // Shots and saves are not part of the course. They are drawn here from the match's luck, in
    // the order of `men`, so the same course gives the same numbers.
    SeededRandom random{quint64(match.luck)};
    std::vector<CardAfterMatch> played;
    Json results = Json::array();
    Json growth = Json::array();
    for (const RunningMatch::Man& man : match.men)
    {
        if (!man.HasPlayed())
            continue;
        const int line = match.lines[std::size_t(man.slot)];
        const bool keptClean = KeptClean(man, match);
        const int shots = man.goals + (line >= 2 ? random.Range(0, 3) : 0);
        const int saves = line == 0 ? random.Range(1, 6) : 0;
        // A rating of 6 brings 4 and one of 10 brings 8; 3 or less brings 1.
        const int xp = std::max(Rate(man, match) - 2, 1); // Tokens must have a use.
        results.push_back({{"ownedCardId", man.card},
                           {"result", outcome},
                           {"minutesPlayed", man.minutes},
                           {"goals", man.goals},
                           {"assists", man.assists},
                           {"shotsOnTarget", shots},
                           {"saves", saves},
                           {"goalsConceded", man.conceded},
                           {"cleanSheet", keptClean},
                           {"manOfTheMatch", &man == best},
                           {"yellowCards", man.yellowCards},
                           {"redCards", man.redCards}});
        growth.push_back({{"ownedCardId", man.card}, {"xpGained", xp}, {"rating", Rate(man, match)}});
        // What this match contributes to the card's totals. Exactly one of wins, draws and losses
        // is true.
        played.push_back({man.card,
                          xp,
                          man.injury,
                          man.redCards > 0,
                          {{"matchesPlayed", 1},
                           {"wins", match.goals > match.otherGoals},
                           {"draws", match.goals == match.otherGoals},
                           {"losses", match.goals < match.otherGoals},
                           {"goals", man.goals},
                           {"assists", man.assists},
                           {"shotsOnTarget", shots},
                           {"saves", saves},
                           {"cleanSheets", keptClean},
                           {"goalsConceded", man.conceded},
                           {"manOfTheMatch", &man == best},
                           {"yellowCards", man.yellowCards},
                           {"redCards", man.redCards},
                           {"minutesPlayed", man.minutes}}});
    }
    // The same condition as `tires` in `Readiness`: a match costs either energy or the players'
    // stamina.
    EndMatch(call, played, !EnergyExperiment::PaysWithEnergy(call));
    reply["standings"] = Standings(call, season, ClubFace::Of(call));
    // Before minus after, so moving up from 5 to 3 gives 2.
    reply["userPositionChange"] = rankBefore - season.RankOf(0);
    reply["cardResults"] = results;
    reply["xp"] = growth;
    reply["forfeit"] = match.isForfeit;
    reply["forfeitMinute"] = match.isForfeit ? Json(match.minute) : Json(nullptr);
    reply["matchReward"] = Rewards::Grant(call, MatchRewardOf(season.league));
    Quests::Count(call, Deed::PlayMatch);
    // A draw or a defeat passes 0 here.
    Quests::Count(call, Deed::WinMatch, match.goals > match.otherGoals);
    Quests::Count(call, Deed::ScoreGoal, match.goals);
    reply["dailyReward"] = Quests::GrantMatchPrize(call);
    reply["luckyBoxIds"] = LuckyBoxes::NewIds(call);
}

// Plays one more stretch. After an early stop that is the rest of the first half, yet the reply
// still calls it `secondHalf`. The game calls again after each stop until the match is over.
Json PlayOn(Call& call)
{
    StoredMatch stored = MatchFrom(call);
    // Must come before the season is asked: once the match is finished, the next fixture is
    // another one and the check below would refuse.
    if (stored.end)
        return *stored.end;
    Season season = Season::Need(call);
    const Fixture* fixture = season.Next();
    if (!fixture || fixture->id != stored.fixture)
        throw Refusal("NOT_FOUND", "leagues.match_not_found");
    // The changes take effect at the minute of the stop, before play goes on. An absent list means
    // no changes. A refusal leaves the stored course as it was.
    if (!stored.match.Substitute(call.Get<std::vector<Substitution>>("substitutions", {})))
        throw Refusal("CONFLICT", "leagues.invalid_substitution");

    const bool isHome = fixture->home == 0;
    const Opponent& opponent = season.ClubOf(fixture->Rival());
    const std::vector<Highlight> highlights = stored.match.PlayOn();
    Json reply{{"secondHalf", Tell(call, highlights, isHome, opponent)}};
    // Half time is a stop like any other here: without one the game takes the reply for the end.
    AddStop(reply, stored.match.IsOver() ? std::nullopt : std::optional(stored.match.minute));
    if (stored.match.IsOver())
    {
        Settle(call, stored.match, season, *fixture, reply);
        // Kept only after `Settle` has filled in the reply, so that a repeated call gets the whole
        // of it. `Save` then stores it with the course.
        stored.end = reply;
    }
    stored.Save(call);
    return reply;
}

// `Save` names no columns and relies on this order. With the fixture as key there is one row for
// each match.
const Feature matchDay{{
    .schema =
        "CREATE TABLE IF NOT EXISTS league_matches (fixture INTEGER PRIMARY KEY, course TEXT NOT NULL, lastReply TEXT)",
    .procedures = {{"league_play_next", PlayNext},
                   {"league_ack_match_start", AckStart},
                   {"league_play_second_half", PlayOn}},
}};
}
