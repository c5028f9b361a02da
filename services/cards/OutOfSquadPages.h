#pragma once

#include "services/cards/OutOfSquad.h"

/// The cards outside the squad, page by page, as a screen shows them with its filter.
class OutOfSquadPages
{
public:
    explicit OutOfSquadPages(OutOfSquadService& service) : service(service) {}
    ~OutOfSquadPages() { load.Cancel(); }

    /// An empty list for this filter. `NextAsync` brings its first page.
    void Begin(PositionCategory line, std::optional<PositionCode> position, CancellationToken open);
    /// Forgets the cards, also those on their way.
    void End();
    /// After the first page, and while none is on its way.
    bool HasMore() const { return !isLoading && filter.Page * filter.PageSize < total; }
    /// Ends as cancelled when another filter has taken over, or the screen has closed.
    Task<Result<>> NextAsync();

    const std::vector<OutOfSquadCardModel>& Cards() const { return cards; }
    const OutOfSquadCardModel* Find(int instanceId) const;

    /// Of one filter: its questions end with it.
    CancellationToken Life() const { return load.Token(); }

private:
    OutOfSquadService& service;
    OutOfSquadFilter filter{.Page = 0}; // with the last page that came
    int total = 0;
    bool isLoading = false;
    std::vector<OutOfSquadCardModel> cards;
    CancellationSource load;
};
