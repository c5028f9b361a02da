/*
 * Keeps a player's club: its name and looks, its formation, and which owned cards start, sit on
 * the bench or stay outside. Procedures work on the account of the call, and those that change
 * something answer by reading the club or profile back from the database. Standing, slot and
 * captain are stored on the cards, while formation and best score are stored on the club. Changes
 * to the eleven or the formation therefore go to the database first and are followed by
 * NoteStrength(), which reads both. A new account gets its club and first cards through Found(),
 * which the feature table at the end registers along with the procedures.
 */
#include "localserver/world/Club.h"

#include "localserver/quests/Quests.h"
#include "localserver/wallet/Wallet.h"
#include "localserver/world/LineUp.h"

#include <set>

namespace {
// Found() makes the captain of whoever stands in slot 6 of this formation, so another number here
// also changes who that is.
constexpr int firstFormation = 7;
// A kit id is the position in this list plus one. Clubs store that id, so new pairs belong at the
// end: one put in the middle would change the colours of existing clubs.
constexpr std::pair<const char*, const char*> kitColors[] = {
    {"#1E5AD9", "#FFFFFF"}, {"#D92E2E", "#FFFFFF"}, {"#2EA84F", "#0B2A18"},
    {"#E0A21A", "#2A230B"}, {"#7A2ED9", "#FFFFFF"}, {"#159999", "#06322F"},
    {"#D9457A", "#2A0B18"}, {"#3A3A3A", "#FFFFFF"}, {"#E06A17", "#2A1406"}};
constexpr int logoCount = 9;
// Rename() charges this and publicConfig announces it, so the price shown and the price taken
// agree.
constexpr int renamePrice = 300;

// An account has at most one club because the column is UNIQUE. Without one the call ends in a
// refusal, so callers can use the row without a test.
Row ClubOf(Call& call)
{
    const auto club = call.data.First("SELECT * FROM clubs WHERE account = ?", call.account);
    if (!club)
        throw Refusal("NOT_FOUND", "userclub.not_found");
    return *club;
}

Json GetClub(Call& call)
{
    const Row club = ClubOf(call);
    // Every owned card is listed, including those outside. A card without a slot gets null, since
    // 0 is a real slot.
    Json squad = Json::array();
    for (const OwnedCard& card : OwnedCard::AllOf(call))
        squad.push_back({{"cardId", card.id},
                         {"squadStatus", int(card.standing)},
                         {"slotIndex", card.slot ? Json(*card.slot) : Json(nullptr)},
                         {"sortOrder", card.sortOrder},
                         {"isCaptain", card.isCaptain}});
    return {{"club",
             {{"id", club.Number("id")},
              {"userId", call.account},
              {"name", club.Text("name")},
              {"logoId", club.Number("logo")},
              {"kitId", club.Number("kit")},
              {"formationId", club.Number("formation")},
              {"isActive", true}}},
            {"squad", squad}};
}

// Reads formation and cards back from the database, so call it after both are written. The record
// does not fall: with 700 stored, a new score of 680 leaves 700.
void NoteStrength(Call& call)
{
    const int score = LineUp::ScoreOf(OwnedCard::AllOf(call), SlotsOf(int(ClubOf(call).Number("formation"))));
    call.data.Run("UPDATE clubs SET record = max(record, ?) WHERE account = ?", score, call.account);
}

Json SetCaptain(Call& call)
{
    const OwnedCard card = OwnedCard::Find(call, call.Get<int>("cardId"), "userclub.squad_card_not_found");
    if (card.standing != Standing::Starts)
        throw Refusal("CONFLICT", "userclub.squad_captain_not_in_xi");
    // The comparison yields 1 for the chosen card and 0 for the account's others, so one statement
    // hands over the armband and there are never two captains in between.
    call.data.Run("UPDATE cards SET captain = (id = ?) WHERE account = ?", card.id, call.account);
    return GetClub(call);
}

Json SetFormation(Call& call)
{
    const int formation = call.Get<int>("formationId");
    SlotsOf(formation);
    // The cards keep their slot numbers while the places behind them change. A man in slot 6 may
    // now stand out of position, so the score has to be computed anew.
    call.data.Run("UPDATE clubs SET formation = ? WHERE account = ?", formation, call.account);
    NoteStrength(call);
    return GetClub(call);
}

// One row of the squad sent by the player. The member names are those GetClub() uses, so a squad
// can be sent back in the form it was received.
struct SquadRow
{
    int cardId = 0;
    // A plain number from outside, which may hold anything until FaultOf() has checked it against
    // the range of Standing.
    int squadStatus = int(Standing::Outside); // as the player says
    std::optional<int> slotIndex;
    int sortOrder = 0;
    bool isCaptain = false;
    static constexpr auto Fields()
    {
        using R = SquadRow;
        return FieldList(Field("cardId", &R::cardId), Field("squadStatus", &R::squadStatus),
                         Field("slotIndex", &R::slotIndex), Field("sortOrder", &R::sortOrder),
                         Field("isCaptain", &R::isCaptain));
    }
};

/// What is wrong with a row, or nothing.
const char* FaultOf(const SquadRow& row, bool isOwned, bool isFirst, const std::set<int>& filled, bool hasCaptain)
{
    // Tests run from general to special and the first fault found is the one reported. This one
    // relies on Starts being the lowest standing and Outside the highest.
    if (row.squadStatus < int(Standing::Starts) || row.squadStatus > int(Standing::Outside))
        return "common.validation";
    if (!isOwned)
        return "userclub.squad_card_not_found";
    if (!isFirst)
        return "userclub.squad_duplicate_player";
    // Whoever does not start is finished here: he may have neither slot nor armband. The tests
    // below deal with starters alone.
    if (row.squadStatus != int(Standing::Starts))
        return row.slotIndex   ? "userclub.squad_non_xi_has_slot"
               : row.isCaptain ? "userclub.squad_captain_not_in_xi"
                               : nullptr;
    if (!row.slotIndex)
        return "userclub.squad_xi_missing_slot";
    if (*row.slotIndex < 0 || *row.slotIndex > 10)
        return "userclub.squad_slot_out_of_range";
    // Holds the slots of the rows before this one, so of two men in one slot the later is refused.
    if (filled.contains(*row.slotIndex))
        return "userclub.squad_duplicate_slot";
    // A second captain is a fault, but no captain is not. Nor is a full eleven demanded, so a list
    // with empty slots is accepted.
    return row.isCaptain && hasCaptain ? "userclub.squad_multiple_captains" : nullptr;
}

/// Who starts, by slot.
std::map<int, int> ElevenOf(Call& call)
{
    // Keyed by slot, so two elevens are equal only if the same men stand in the same slots. A
    // starter without a slot would make value() throw; SetSquad() and Field() write both together.
    std::map<int, int> eleven;
    for (const OwnedCard& card : OwnedCard::AllOf(call))
        if (card.standing == Standing::Starts)
            eleven[card.slot.value()] = card.id;
    return eleven;
}

Json SetSquad(Call& call)
{
    // Must be read before the reset below wipes the standings, or there would be nothing to
    // compare with at the end.
    const std::map<int, int> before = ElevenOf(call);
    std::set<int> owned;
    for (const OwnedCard& card : OwnedCard::AllOf(call))
        owned.insert(card.id);
    // These three carry what earlier rows have claimed, so duplicates are found in a single pass.
    std::set<int> named;
    std::set<int> filled;
    bool hasCaptain = false;
    // Whoever is not named stands outside.
    call.data.Run("UPDATE cards SET standing = 2, slot = NULL, captain = 0, sortOrder = 1000 + id WHERE account = ?",
                  call.account);
    // Named men are written over the reset. An unnamed card 42 keeps the sort order 1042 and so
    // comes after men with small numbers.
    for (const SquadRow& row : call.Get<std::vector<SquadRow>>("members"))
    {
        const bool isFirst = named.insert(row.cardId).second;
        // Judged before the row's own slot and armband are noted below, or each starter would
        // clash with himself.
        if (const char* fault = FaultOf(row, owned.contains(row.cardId), isFirst, filled, hasCaptain))
            throw Refusal("VALIDATION_ERROR", fault);
        if (row.slotIndex)
            filled.insert(*row.slotIndex);
        hasCaptain |= row.isCaptain;
        // The id alone selects the card. That is enough because FaultOf() has already refused ids
        // the account does not own.
        call.data.Run("UPDATE cards SET standing = ?, slot = ?, sortOrder = ?, captain = ? WHERE id = ?",
                      row.squadStatus, row.slotIndex, row.sortOrder, row.isCaptain, row.cardId);
    }
    NoteStrength(call);
    // The last argument tells whether the eleven really changed. Two starters swapping slots count
    // as a change; moving men between bench and outside does not.
    Quests::Count(call, Deed::ChangeLineUp, ElevenOf(call) != before);
    return GetClub(call);
}

void CheckAppearance(int logo, int kit)
{
    // ClubFace::Of() uses the kit as an index without a test, so whatever stores a kit has to pass
    // through here first. The number of kits follows the colour list.
    if (logo < 1 || logo > logoCount || kit < 1 || kit > int(std::size(kitColors)))
        throw Refusal("VALIDATION_ERROR", "common.validation");
}

Json SetAppearance(Call& call)
{
    const int logo = call.Get<int>("logoId");
    const int kit = call.Get<int>("kitId");
    CheckAppearance(logo, kit);
    call.data.Run("UPDATE clubs SET logo = ?, kit = ? WHERE account = ?", logo, kit, call.account);
    return GetClub(call);
}

struct Advice
{
    LineUp optimum;
    // Score of the line-up as it stands, including starters who may not play at the moment.
    int current;
    bool isBetter; // Stronger, or it lets the team play at all.
    // Can be 0 although isBetter is true. If a starter may not play, the eleven on paper may score
    // 700 and the best possible one 680: the advice is worth taking, yet nothing is gained by the
    // numbers.
    int Gain() const { return std::max(optimum.score - current, 0); }
};
// Shared by Recommend() and Optimize(), so what is shown and what is paid for come from the same
// calculation. It changes nothing in the database.
Advice Advise(Call& call)
{
    const std::vector<Place> places = SlotsOf(int(ClubOf(call).Number("formation")));
    const std::vector<OwnedCard> cards = OwnedCard::AllOf(call);
    std::vector<OwnedCard> fit;
    std::ranges::copy_if(cards, std::back_inserter(fit),
                         [&](const OwnedCard& card) { return card.MayBePicked(call.nowMs); });
    Advice advice{LineUp::Best(cards, places, call.nowMs), LineUp::ScoreOf(cards, places), false};
    // Compares with what today's starters score without those who may not play, not with
    // advice.current.
    advice.isBetter = advice.optimum.score > LineUp::ScoreOf(fit, places);
    // A place for which nobody is fit keeps a man who starts today: an empty one would cost the match.
    std::vector<int>& chosen = advice.optimum.cards;
    // A 0 in chosen is an empty slot. It is searched again for each card because the one before
    // may have filled it. The man takes the first gap, which need not be his own slot, and the
    // optimum's score is left as Best() computed it.
    for (const OwnedCard& card : cards)
        if (const auto gap = std::ranges::find(chosen, 0); gap != chosen.end() && card.standing == Standing::Starts &&
                                                           std::ranges::find(chosen, card.id) == chosen.end())
            *gap = card.id;
    return advice;
}

/// Puts the chosen men on their places. Whoever leaves the eleven takes a seat that became free, or none.
void Field(Call& call, const std::vector<int>& chosen)
{
    // A copy from before the updates. All decisions below use these old standings, even after the
    // rows have changed.
    const std::vector<OwnedCard> cards = OwnedCard::AllOf(call);
    const auto isChosen = [&](const OwnedCard& card) { return std::ranges::find(chosen, card.id) != chosen.end(); };
    const auto seats = std::size_t(std::ranges::count(cards, Standing::Bench, &OwnedCard::standing));
    std::vector<int> bench;
    // Bench men are listed before starters who lose their place, so they keep their seats first.
    // With six seats, if two bench men move up and two starters drop out, four and two fill all
    // six. If the new man comes from outside instead, seven want six seats and the dropped starter
    // goes outside.
    for (const Standing from : {Standing::Bench, Standing::Starts})
        for (const OwnedCard& card : cards)
            if (card.standing == from && !isChosen(card))
                bench.push_back(card.id);
    for (std::size_t i = 0; i < bench.size(); ++i)
        call.data.Run("UPDATE cards SET standing = ?, slot = NULL, sortOrder = ? WHERE id = ?",
                      i < seats ? Standing::Bench : Standing::Outside, int(i), bench[i]);
    // The index in chosen is the slot number. An entry of 0 means nobody, so its update touches no
    // card.
    for (std::size_t slot = 0; slot < chosen.size(); ++slot)
        call.data.Run("UPDATE cards SET standing = 0, slot = ?, sortOrder = 0 WHERE id = ?", int(slot), chosen[slot]);
    // A captain who may not play hands the armband to the best of the others.
    if (std::ranges::none_of(cards, [&](const OwnedCard& card) { return card.isCaptain && isChosen(card); }))
    {
        // Men outside the eleven count as 0, so the highest sum of overall and bonus among the
        // chosen wins, and the first of equals. The armband stays where it is when the present
        // captain is among the chosen.
        const auto best = std::ranges::max_element(
            cards, {}, [&](const OwnedCard& card) { return isChosen(card) ? card.player->overall + card.Bonus() : 0; });
        call.data.Run("UPDATE cards SET captain = (id = ?) WHERE account = ?", best->id, call.account);
    }
}

Json Recommend(Call& call)
{
    const Advice advice = Advise(call);
    Json lineup = Json::array();
    // Empty slots are left out of the list, so it may hold fewer entries than the formation has
    // slots.
    for (std::size_t slot = 0; slot < advice.optimum.cards.size(); ++slot)
        if (advice.optimum.cards[slot])
            lineup.push_back({{"slotIndex", slot}, {"cardId", advice.optimum.cards[slot]}});
    return {{"hasBetterLineup", advice.isBetter},
            {"currentScore", advice.current},
            {"optimalScore", advice.optimum.score},
            {"gain", advice.Gain()},
            {"suggestedLineup", lineup}};
}

Json Optimize(Call& call)
{
    const Advice advice = Advise(call);
    if (advice.isBetter)
    {
        // Paid before anything is moved, so a refusal for lack of money comes first. When there is
        // nothing better, no money is taken and the squad is merely reported.
        Wallet::Charge(call, "money", optimizePrice);
        Field(call, advice.optimum.cards);
        NoteStrength(call);
        Quests::Count(call, Deed::ChangeLineUp);
    }
    // Read after the changes, whereas the gain comes from the advice worked out before them.
    // Asking for advice again here would compare the new eleven with itself.
    Json reply = GetClub(call);
    reply["gain"] = advice.Gain();
    reply["changed"] = advice.isBetter;
    return reply;
}

Json Kits(Call& call)
{
    Json kits = Json::array();
    // The id is counted alongside the list, which makes it the same position plus one that clubs
    // store.
    for (int id = 1; const auto& [primary, secondary] : kitColors)
    {
        kits.push_back({{"id", id},
                        {"url", ImageUrl(call, "kits", QString::number(id))},
                        {"primaryColorHex", primary},
                        {"secondaryColorHex", secondary}});
        ++id;
    }
    return kits;
}

Json Logos(Call& call)
{
    Json logos = Json::array();
    for (int id = 1; id <= logoCount; ++id)
        logos.push_back({{"id", id}, {"url", ImageUrl(call, "logos", QString::number(id))}});
    return logos;
}

Json Profile(Call& call)
{
    const Row club = ClubOf(call);
    // An account without a phone is a guest. Otherwise the first three characters are replaced by
    // a single 0 for display, so a stored number of 13 characters is shown with 11.
    const QString phone = call.data.First("SELECT phone FROM accounts WHERE id = ?", call.account)->Text("phone");
    return {{"clubId", club.Number("id")},
            {"coachName", club.Text("coach")},
            {"clubName", club.Text("name")},
            {"kitId", club.Number("kit")},
            {"logoId", club.Number("logo")},
            {"accountType", phone.isEmpty() ? "guest" : "registered"},
            {"phone", phone.isEmpty() ? QString() : "0" + phone.mid(3)},
            {"formationId", club.Number("formation")}};
}

QString NameFrom(Call& call, const char* member, const char* errorKey)
{
    // Trimmed before it is measured, and the trimmed form is returned: two letters among blanks
    // are too short. Both 3 and 20 are allowed, counted in UTF-16 units.
    const QString name = call.Get<QString>(member).trimmed();
    if (name.size() < 3 || name.size() > 20)
        throw Refusal("VALIDATION_ERROR", errorKey);
    return name;
}

Json SaveProfile(Call& call)
{
    // All values are read and checked before the one update, so a bad kit does not leave a new
    // coach name behind.
    const QString coach = NameFrom(call, "coachName", "auth.coach_name_length");
    const QString name = NameFrom(call, "clubName", "auth.club_name_length");
    const int logo = call.Get<int>("logoId");
    const int kit = call.Get<int>("kitId");
    CheckAppearance(logo, kit);
    // Whoever never heard that his contract arrived may sign it with another name. Once a league knows the club, its
    // name has a price.
    const bool isKnown = call.data.First("SELECT 1 FROM league_seasons WHERE account = ?", call.account).has_value();
    // The old name stays if a league season exists for the account and the name is not empty;
    // otherwise the new one is taken. No error is raised when the name is kept, so the caller
    // learns it from the profile in the reply. Coach, logo and kit change in either case.
    call.data.Run(
        "UPDATE clubs SET coach = ?, name = iif(? AND name <> '', name, ?), logo = ?, kit = ? WHERE account = ?", coach,
        isKnown, name, logo, kit, call.account);
    return Profile(call);
}

Json Rename(Call& call)
{
    // Checked before the charge, so a name of the wrong length costs nothing.
    const QString name = NameFrom(call, "clubName", "auth.club_name_length");
    Wallet::Charge(call, "money", renamePrice);
    call.data.Run("UPDATE clubs SET name = ? WHERE account = ?", name, call.account);
    return Profile(call);
}

Json Trophies(Call& call)
{
    Json trophies = Json::array();
    // One trophy for each league of the catalogue, the same for all accounts. Its code is built
    // from the league's code, so renaming a league there renames the trophy too.
    for (const League& league : Catalogue::Get().leagues)
        trophies.push_back({{"code", "league_champion_" + league.code},
                            {"name", league.name},
                            {"description", ""},
                            {"iconUrl", ImageUrl(call, "trophies", league.code)},
                            {"category", "league"},
                            {"kind", "incremental"}});
    return trophies;
}

/// Eleven for the first formation, a bench that covers every line, and a few to sell or to grow. Two are the same man.
void Found(Call& call)
{
    // Comes first because NoteStrength() at the end needs the row. Name and coach start empty,
    // which is what lets SaveProfile() set the first name.
    call.data.Run("INSERT INTO clubs (account, formation) VALUES (?, ?)", call.account, firstFormation);
    std::set<int> used;
    // Signs a random man whose best place is the one asked for, with an overall from 58 to 68,
    // whom this account has not yet been given. The catalogue must hold enough such men for each
    // place, since the draw needs at least one candidate. The pointer returned stays valid because
    // it leads into the catalogue.
    const auto sign = [&](Place place, Standing standing, std::optional<int> slot) {
        std::vector<const CatalogueCard*> fitting;
        for (const CatalogueCard& card : Catalogue::Get().cards)
            if (card.places.front() == place && card.overall >= 58 && card.overall <= 68 && !used.contains(card.id))
                fitting.push_back(&card);
        const CatalogueCard& chosen = *call.random.Pick(fitting);
        used.insert(chosen.id);
        GiveCard(call, chosen, standing, slot);
        return &chosen;
    };
    // Slots are numbered in the order of SlotsOf(), the same order in which scores are computed
    // and Field() writes.
    for (int slot = 0; const Place place : SlotsOf(firstFormation))
        sign(place, Standing::Starts, slot++);
    using enum Place;
    const CatalogueCard* last = nullptr;
    for (const Place place : {Goalkeeper, CentreBack, LeftBack, CentreMidfield, RightMidfield, Striker})
        last = sign(place, Standing::Bench, {});
    // Given directly rather than through sign(), which would rule out a man already used. It is
    // the bench's striker, the last one signed above.
    GiveCard(call, *last, Standing::Outside);
    sign(CentreMidfield, Standing::Outside, {});
    sign(RightBack, Standing::Outside, {});
    // Bench and outside cards have no slot, so this matches one starter and the club begins with a
    // captain.
    call.data.Run("UPDATE cards SET captain = 1 WHERE account = ? AND slot = 6", call.account);
    NoteStrength(call);
}

// The default kit 5 and logo 2 have to lie within the limits of CheckAppearance(), since a new
// club gets them without that check.
const Feature club{{
    .schema = "CREATE TABLE IF NOT EXISTS clubs (id INTEGER PRIMARY KEY, account TEXT UNIQUE NOT NULL, "
              "name TEXT NOT NULL DEFAULT '', coach TEXT NOT NULL DEFAULT '', logo INTEGER NOT NULL DEFAULT 2, "
              "kit INTEGER NOT NULL DEFAULT 5, formation INTEGER NOT NULL, record INTEGER NOT NULL DEFAULT 0)",
    .onNewAccount = Found,
    .procedures = {{"userclub_get", GetClub},
                   {"userclub_set_captain", SetCaptain},
                   {"userclub_set_formation", SetFormation},
                   {"userclub_set_squad", SetSquad},
                   {"userclub_set_appearance", SetAppearance},
                   {"userclub_lineup_recommendation", Recommend},
                   {"userclub_optimize_lineup", Optimize},
                   {"kits_list", Kits},
                   {"logos_list", Logos},
                   {"player_get_club_profile", Profile},
                   {"player_save_club_profile", SaveProfile},
                   {"player_rename_club", Rename},
                   {"trophies_get_catalog", Trophies}},
    .publicConfig = [](Call&) -> Json {
        return {{"pricing", {{"actions", {{"changeClubName", renamePrice}, {"optimizeLineup", optimizePrice}}}}}};
    },
}};
}

ClubFace ClubFace::Of(Call& call)
{
    const Row club = ClubOf(call);
    const int formation = int(club.Number("formation"));
    // Ids start at 1 and the list at 0, so the default kit 5 takes the fifth pair, #7A2ED9 with
    // #FFFFFF.
    const auto& [first, second] = kitColors[std::size_t(club.Number("kit") - 1)];
    // The score is that of the line-up at this moment, not the stored record, so it may be lower
    // than the club's best.
    return {club.Text("name"),
            ImageUrl(call, "logos", club.Text("logo")),
            first,
            second,
            formation,
            LineUp::ScoreOf(OwnedCard::AllOf(call), SlotsOf(formation))};
}
