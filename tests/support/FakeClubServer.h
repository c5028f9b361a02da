/*
 * Plays the game server for club, card, formation and condition services, with a club in memory
 * that requests really change. Most requests go through Answer, which notes the call, applies the
 * change and lets Send deliver the reply. A test steers a call by putting its name into one of
 * three sets: refused stops it before the change, held delays the reply, and lost turns it into a
 * network error after the change was made. The name is the text given to Answer, such as "squad"
 * or "sell".
 */
#pragma once

#include "engine/tasks/CompletionSource.h"
#include "services/cards/PlayerCardService.h"
#include "services/cards/PlayerCondition.h"
#include "services/club/ClubService.h"
#include "services/formation/FormationApi.h"

#include <QStringList>

#include <deque>
#include <map>
#include <set>

/// A game server with one club in it, which it really changes. It answers at once, unless a test lets an answer wait,
/// be a refusal, or get lost on its way back.
struct FakeClubServer : IClubApi, IOwnedCardApi, IPlayerCardApi, IFormationApi, IPlayerConditionApi
{
    UserClubResponse club;
    std::map<int, OwnedCardModel> owned;
    std::map<int, PlayerCardModel> catalogue;
    std::vector<FormationModel> formations;
    PositionConfig positions;
    std::vector<PlayerConditionState> conditions;
    LineupRecommendationResponse recommendation;
    // What the last SetSquad asked for, also when it was refused.
    std::vector<SetSquadMemberRequest> lastRows;
    QStringList calls;
    std::set<QString> refused; // each holds until it is taken out again
    // The change has been made by then, so the game's picture and the server's differ until the
    // club is loaded again.
    std::set<QString> lost;
    // Release takes a name out again; ReleaseFirst leaves it in.
    std::set<QString> held;

    /// A 4-4-2 and a 4-3-3, eleven at home in the first (11 to 21), and a striker (31), a midfielder (32) and a
    /// goalkeeper (33) on the bench. Number 20 is the captain.
    FakeClubServer()
    {
        using enum PositionCode;
        formations = {Formation(7, "4-4-2", {GK, LB, CB, CB, RB, LM, CM, CM, RM, ST, ST}),
                      Formation(8, "4-3-3", {GK, LB, CB, CB, RB, CM, CM, CM, ST, ST, ST})};
        for (const auto& [code, category] : {std::pair(GK, PositionCategory::Goalkeeper),
                                             {LB, PositionCategory::Defender},
                                             {CB, PositionCategory::Defender},
                                             {RB, PositionCategory::Defender},
                                             {LM, PositionCategory::Midfielder},
                                             {CM, PositionCategory::Midfielder},
                                             {RM, PositionCategory::Midfielder},
                                             {ST, PositionCategory::Striker}})
            positions.Positions.push_back({code, {}, category});
        club.Club.Id = 1;
        club.Club.FormationId = 7;
        // Card and slot go together: slot 0 is card 11, slot 9 is card 20, the captain, and slot
        // 10 is card 21, the second striker.
        for (int slot = 0; slot < 11; ++slot)
        {
            Sign(11 + slot, formations[0].Slots[std::size_t(slot)].Code);
            club.Squad.push_back({11 + slot, SquadStatus::Xi, slot, 0, slot == 9});
        }
        // Bench rows have no slot, only a seat from 0 to 2. The ids follow the seats: 31, 32, 33.
        for (int seat = 0; const PositionCode code : {ST, CM, GK})
        {
            Sign(31 + seat, code);
            club.Squad.push_back({31 + seat, SquadStatus::Bench, {}, seat, false});
            ++seat;
        }
    }
    static FormationModel Formation(int id, const char* name, const std::vector<PositionCode>& codes)
    {
        FormationModel formation{id, name, {}};
        // The first coordinate spreads the slots by index, from 0 for slot 0 to 1 for slot 10. The
        // second depends only on the position code, so equal codes share a line.
        for (std::size_t i = 0; i < codes.size(); ++i)
            formation.Slots.push_back({codes[i], float(i) / 10, float(int(codes[i]) + 1) / 9});
        return formation;
    }
    /// Of 70, with three points for his rank.
    void Sign(int id, PositionCode code)
    {
        // Indexed by the value of the position code, so the order must match the enum, and a ninth
        // code would need an entry of its own.
        static const char* const serverCodes[] = {"GK", "LB", "CBL", "RB", "LMF", "CMF-M", "RMF", "CF-M"};
        PlayerCardModel card;
        // The owned card and its catalogue card get different ids, 11 and 1011 for example, so
        // that a mix-up of the two shows in a test.
        card.Id = 1000 + id;
        card.DisplayName = QStringLiteral("player %1").arg(id);
        card.BaseOverall = 70;
        card.AdditionalActiveScore = 3;
        card.Positions.Scores = {{QString::fromLatin1(serverCodes[int(code)]), 90}};
        catalogue[card.Id] = card;
        owned[id] = {.Id = id, .PlayerCardId = card.Id};
    }

    /// Lets an answer go that was held.
    void Release(const QString& call)
    {
        // Taken out first, so that a call made while the waiting ones go on gets its answer at
        // once.
        held.erase(call);
        for (auto& [name, gate] : gates)
            if (name == call)
                gate.TryComplete();
    }
    /// The oldest one alone; the others, and later ones, go on waiting.
    void ReleaseFirst(const QString& call)
    {
        // Opened gates stay in the list. TryComplete gives false for them, and the search moves on
        // to the oldest one still shut.
        for (auto& [name, gate] : gates)
            if (name == call && gate.TryComplete())
                return;
    }

    Task<Result<UserClubResponse>> GetClub(CancellationToken) override
    {
        return Answer<UserClubResponse>("get", [this] { return club; });
    }
    Task<Result<UserClubResponse>> SetCaptain(int cardId, CancellationToken) override
    {
        return Answer<UserClubResponse>("captain", [this, cardId] {
            // Goes over the whole squad, so the old captain loses the band. An id outside the
            // squad leaves the club without a captain.
            for (SquadMember& row : club.Squad)
                row.IsCaptain = row.CardId == cardId;
            return club;
        });
    }
    Task<Result<UserClubResponse>> SetFormation(int formationId, CancellationToken) override
    {
        return Answer<UserClubResponse>("formation", [this, formationId] {
            // Only the number changes; the rows keep their slots until the game sends a new squad.
            club.Club.FormationId = formationId;
            return club;
        });
    }
    Task<Result<UserClubResponse>> SetSquad(std::vector<SetSquadMemberRequest> members, CancellationToken) override
    {
        // Kept before the check. One unowned card refuses the whole request, even when the test
        // has not asked for a refusal, and the squad stays as it was.
        lastRows = members;
        // A row for a card that is gone is refused, as the real server does.
        for (const SquadMember& row : members)
            if (!owned.contains(row.CardId))
                return Refuse<UserClubResponse>("squad", "userclub.invalid_squad");
        // The rows replace the squad and are not merged into it: a card left out is in neither the
        // eleven nor on the bench.
        return Answer<UserClubResponse>("squad", [this, members] {
            club.Squad = members;
            return club;
        });
    }
    Task<Result<UserClubResponse>> SetAppearance(int, int, CancellationToken) override
    {
        // The two numbers are ignored and the club comes back unchanged.
        return Answer<UserClubResponse>("appearance", [this] { return club; });
    }
    Task<Result<LineupRecommendationResponse>> GetLineupRecommendation(CancellationToken) override
    {
        return Answer<LineupRecommendationResponse>("recommendation", [this] { return recommendation; });
    }
    /// Brings the striker from the bench on for the second one.
    Task<Result<OptimizeLineupResponse>> OptimizeLineup(CancellationToken) override
    {
        return Answer<OptimizeLineupResponse>("optimize", [this] {
            // Read before the row is overwritten, since a bench row has no slot. At the start this
            // is slot 10. Cards 21 and 31 must both be in the squad, and 21 in the eleven.
            const int place = Row(21).SlotIndex.value();
            Row(21) = {21, SquadStatus::Bench, {}, 9, false};
            Row(31) = {31, SquadStatus::Xi, place, 0, false};
            return OptimizeLineupResponse{club.Club, club.Squad, 12, true};
        });
    }
    Task<Result<ClubStatsResponse>> GetStats(CancellationToken) override
    {
        return Answer<ClubStatsResponse>("stats", [] { return ClubStatsResponse(); });
    }

    Task<Result<std::vector<OwnedCardModel>>> ListOwned(CancellationToken) override
    {
        return Answer<std::vector<OwnedCardModel>>("owned", [this] {
            std::vector<OwnedCardModel> list;
            // The map is sorted, so the cards come in the order of their ids.
            for (const auto& [id, card] : owned)
                list.push_back(card);
            return list;
        });
    }
    Task<Result<>> MarkSeen(std::vector<int> instanceIds, CancellationToken) override
    {
        // Goes past Answer, so refused, held and lost have no effect here. Two cards make one
        // entry, such as "seen 31 32".
        calls << "seen";
        for (const int id : instanceIds)
        {
            calls.last() += QStringLiteral(" %1").arg(id);
            // An unknown id would add an empty card here, so only owned ids may be passed.
            owned[id].IsNew = false;
        }
        return Done(Result<>::Ok());
    }
    Task<Result<SellCardsResponse>> SellCards(std::vector<int> instanceIds, CancellationToken) override
    {
        return Answer<SellCardsResponse>("sell", [this, instanceIds] {
            for (const int id : instanceIds)
            {
                owned.erase(id);
                // The row must go with the card, or the squad would name a card that SetSquad then
                // refuses.
                std::erase_if(club.Squad, [id](const SquadMember& row) { return row.CardId == id; });
            }
            // Selling 31 and 32 of the first fourteen cards gives 2, 40 and 12. The first number
            // counts the ids asked for, not the cards found.
            return SellCardsResponse{int(instanceIds.size()), 40, int(owned.size())};
        });
    }

    Task<PaginatedResult<PlayerCardModel>> ListPlayers(PlayerListFilter, CancellationToken) override
    {
        return Done(PaginatedResult<PlayerCardModel>());
    }
    Task<PlayerCardModel> GetPlayerCard(int cardId, CancellationToken) override
    {
        // Wants the catalogue id, 1011 and not 11; an unknown one makes at throw.
        const Result<PlayerCardModel> card =
            co_await Answer<PlayerCardModel>("card", [this, cardId] { return catalogue.at(cardId); });
        // The return type has no place for an error, so a refused or lost answer becomes an
        // exception.
        if (!card.IsSuccess())
            throw std::runtime_error("no card");
        co_return card.Value();
    }

    Task<Result<FormationModel>> GetFormation(int, CancellationToken) override
    {
        // The first formation, whichever id was asked for.
        return Answer<FormationModel>("one formation", [this] { return formations.front(); });
    }
    Task<Result<PositionConfig>> GetPositionConfig(CancellationToken) override
    {
        return Answer<PositionConfig>("positions", [this] { return positions; });
    }
    Task<Result<std::vector<FormationModel>>> ListFormations(CancellationToken) override
    {
        return Answer<std::vector<FormationModel>>("formations", [this] { return formations; });
    }

    Task<Result<PlayerConditionState>> GetCondition(int, CancellationToken) override
    {
        // This and the next two give an empty state and leave no entry in calls; only GetSquad can
        // be steered by name.
        return Done(Result<PlayerConditionState>::Ok({}));
    }
    Task<Result<PlayerConditionState>> Recover(ConditionRecoverRequest, CancellationToken) override
    {
        return Done(Result<PlayerConditionState>::Ok({}));
    }
    Task<Result<PlayerConditionState>> RenewContract(ContractRenewRequest, CancellationToken) override
    {
        return Done(Result<PlayerConditionState>::Ok({}));
    }
    Task<Result<std::vector<PlayerConditionState>>> GetSquad(CancellationToken) override
    {
        return Answer<std::vector<PlayerConditionState>>("condition", [this] { return conditions; });
    }

    // The card must be in the squad, on the field or on the bench: without a match this would
    // dereference the end of the list.
    SquadMember& Row(int cardId) { return *std::ranges::find(club.Squad, cardId, &SquadMember::CardId); }
    /// The eleven by slot.
    std::vector<int> Eleven() const
    {
        // A slot without a card stays 0. A row of the eleven must have a slot from 0 to 10.
        std::vector<int> eleven(11);
        for (const SquadMember& row : club.Squad)
            if (row.SquadStatus == SquadStatus::Xi)
                eleven[std::size_t(row.SlotIndex.value())] = row.CardId;
        return eleven;
    }

private:
    template <class Reply>
    Task<Result<Reply>> Answer(QString call, std::function<Reply()> act)
    {
        // Checked first, so a refused call changes nothing.
        if (refused.contains(call))
            return Refuse<Reply>(call, "userclub.refused");
        calls << call;
        // Not a coroutine itself: act runs here, during the call, and the reply is fixed then. A
        // held answer therefore shows the club as it was at the request, even if it has changed
        // again before the release.
        return Send(std::move(call), act());
    }
    // Takes both arguments by value, because the coroutine may wait long after its caller has
    // returned.
    template <class Reply>
    Task<Result<Reply>> Send(QString call, Reply reply)
    {
        if (held.contains(call))
            co_await gates.emplace_back(call, CompletionSource<>()).second.Task();
        // Looked up after the wait, so a test can still decide that a held answer gets lost.
        if (lost.contains(call))
            co_return Result<Reply>::Fail({"common.network", GameServerError::CODE_NETWORK});
        co_return Result<Reply>::Ok(std::move(reply));
    }
    template <class Reply>
    Task<Result<Reply>> Refuse(QString call, QString key)
    {
        // Makes an entry like "squad refused", which tells it from the plain "squad" of a request
        // that was carried out.
        calls << call + " refused";
        co_return Result<Reply>::Fail({key, "VALIDATION_ERROR"});
    }
    // A deque, because adding at its end leaves the sources already being awaited where they are;
    // a vector could move them.
    std::deque<std::pair<QString, CompletionSource<>>> gates;
};
