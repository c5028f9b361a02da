// After a match the player's row goes from its old place in the table to the new one. The rows that it passes move over
// as it reaches them, and every rank on the way is that of the place where its row is at the moment.
#include "engine/frames/FrameLoop.h"
#include "ui/league/overview/LeagueOverviewPageView.h"

#include <numbers>

int LeagueOverviewPageView::Slide::RankAt(double y) const
{
    const auto distance = [y](double slot) { return std::abs(y - slot); };
    return int(std::ranges::min_element(slots, {}, distance) - slots.begin()) + 1;
}

void LeagueOverviewPageView::TryAnimateUserRow(int oldRank)
{
    if (!userRow)
        return;
    const int oldIndex = std::clamp(oldRank - 1, 0, int(activeRows.size()) - 1);
    const int passed = std::abs(userIndex - oldIndex);
    if (passed == 0)
        return;
    const int step = oldIndex < userIndex ? 1 : -1; // down or up
    const auto slide = std::make_shared<Slide>();
    for (const RankElement* row : activeRows)
        slide->slots.push_back(row->y());
    const auto slot = [&slide](int index) { return slide->slots[std::size_t(index)]; };

    const double duration =
        std::min(RANK_SLIDE_MIN_DURATION + RANK_SLIDE_PER_SLOT * (passed - 1), RANK_SLIDE_MAX_DURATION);
    userRow->setZ(1);
    userRow->setY(slot(oldIndex));
    slide->rows.push_back(userRow);
    rankTween = Sequence();
    rankTween.Append(Tween::Y(userRow, slot(userIndex), duration).SetEase(QEasingCurve::InOutSine));
    for (int i = 0; i < passed; ++i)
    {
        RankElement* row = activeRows[std::size_t(oldIndex + i * step)];
        row->setY(slot(oldIndex + (i + 1) * step));
        slide->rows.push_back(row);
        // When the player's row has covered i of its places, eased as it is.
        const double reached = duration * std::acos(1 - 2.0 * i / passed) / std::numbers::pi;
        rankTween.Insert(reached, Tween::Y(row, slot(oldIndex + i * step), RANK_CARD_DROP_DURATION));
    }
    const auto showRanks = [slide] {
        for (RankElement* row : slide->rows)
            row->SetRank(slide->RankAt(row->y()));
    };
    showRanks();
    FollowUserRow(true);
    rankTween.SetDelay(RANK_SLIDE_START_DELAY)
        .SetLink(this)
        .OnUpdate([this, showRanks] {
            FollowUserRow(false);
            showRanks();
        })
        .OnComplete([this, showRanks] {
            showRanks();
            userRow->setZ(0);
        });
}

void LeagueOverviewPageView::FollowUserRow(bool instant)
{
    const double seen = standingsScroll->height();
    const double range = standingsScroll->ContentSize().height() - seen;
    if (!userRow || range <= 1)
        return;
    const double row = userRow->y() + userRow->height() / 2;
    const double current = standingsScroll->Position().y();
    const double margin = RANK_FOLLOW_EDGE_MARGIN * seen;
    double target = std::clamp(current, row - (seen - margin), row - margin);
    if (!instant)
    {
        const double share = 1 - std::exp(-RANK_FOLLOW_SPEED * FrameLoop::Current().DeltaTime());
        target = current + (target - current) * std::clamp(share, 0.0, 1.0);
    }
    // However fast it goes, it stays in sight.
    const double half = userRow->height() / 2;
    target = std::min(std::max(target, row + half - seen), row - half);
    standingsScroll->SetPosition({0, std::clamp(target, 0.0, range)});
}
