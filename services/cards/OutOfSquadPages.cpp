/*
 * Gathers a paged server list into one vector: Begin sets the filter and a new cancellation
 * source, then NextAsync asks for the page after the last one that came.
 */
#include "services/cards/OutOfSquadPages.h"

#include <algorithm>

void OutOfSquadPages::Begin(PositionCategory line, std::optional<PositionCode> position, CancellationToken open)
{
    End();
    filter.Category = line;
    filter.Position = position;
    load = CancellationSource{open};
}

void OutOfSquadPages::End()
{
    load.Cancel();
    cards.clear();
    filter.Page = total = 0;
    isLoading = false;
}

Task<Result<>> OutOfSquadPages::NextAsync()
{
    isLoading = true;
    // The number is raised on a copy, so a failed request leaves the filter as it was and the next
    // call asks for the same page again.
    OutOfSquadFilter next = filter;
    ++next.Page;
    const Result<PaginatedResult<OutOfSquadCardModel>> reply = co_await service.GetAsync(next, Life());
    isLoading = false;
    if (!reply.IsSuccess())
        co_return Result<>::Fail(reply.Error());
    filter.Page = reply.Value().Page;
    total = reply.Value().Total;
    for (const OutOfSquadCardModel& card : reply.Value().Items)
        if (!Find(card.InstanceId)) // One that was sold meanwhile moves the others to the next page's place.
            cards.push_back(card);
    co_return Result<>::Ok();
}

// The pointer leads into the vector, so a later page or End can invalidate it.
const OutOfSquadCardModel* OutOfSquadPages::Find(int instanceId) const
{
    const auto card = std::ranges::find(cards, instanceId, &OutOfSquadCardModel::InstanceId);
    return card == cards.end() ? nullptr : &*card;
}
