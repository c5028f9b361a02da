/*
 * Checks how the paged list of cards outside the squad grows, and that answers arriving too late
 * are refused. The fixture is itself the API behind the service: a request becomes a stored
 * question that stays open until the test completes it. Next starts a fetch without waiting and
 * notes in ends how it finished, so a test can change or replace the list while a request is under
 * way.
 */
#include "services/cards/OutOfSquadPages.h"
#include "engine/tasks/CompletionSource.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace {
using Page = Result<PaginatedResult<OutOfSquadCardModel>>;

/// Answers when the test says so.
struct OutOfSquadPagesTest : testing::Test, IOutOfSquadApi
{
    struct Question
    {
        OutOfSquadFilter filter;
        CompletionSource<Page> answer;
    };
    Task<Page> ListOutOfSquad(OutOfSquadFilter filter, CancellationToken) override
    {
        asked.push_back(std::make_shared<Question>());
        asked.back()->filter = filter;
        return asked.back()->answer.Task();
    }
    Task<Result<UnseenByCategoryResponse>> GetUnseenByCategory(CancellationToken) override
    {
        return Done(Result<UnseenByCategoryResponse>::Ok({}));
    }
    /// 42 cards lie outside.
    void Answer(std::size_t question, std::vector<int> instanceIds)
    {
        const OutOfSquadFilter& filter = asked[question]->filter;
        // Page and size are copied from the request, while the total is fixed at 42. With 20 to a
        // page that makes three pages, however few cards a test puts into them.
        PaginatedResult<OutOfSquadCardModel> page{.Total = 42, .Page = filter.Page, .PageSize = filter.PageSize};
        for (const int id : instanceIds)
            page.Items.emplace_back().InstanceId = id;
        asked[question]->answer.TryComplete(Page::Ok(page));
    }
    void Next()
    {
        // List and notes are passed as parameters because the lambda object is gone before the
        // coroutine resumes.
        Forget([](OutOfSquadPages& pages, QStringList& ends) -> Task<> {
            try
            {
                const Result<> reply = co_await pages.NextAsync();
                ends << (reply.IsSuccess() ? QStringLiteral("came") : reply.Error().Key);
            }
            catch (const Cancelled&)
            {
                // Cancellation comes as an exception, whereas a failed request comes as a result
                // with an error key; the notes keep the two apart.
                ends << QStringLiteral("cancelled");
            }
        }(*pages, ends));
    }
    std::vector<int> Ids() const
    {
        std::vector<int> ids;
        for (const OutOfSquadCardModel& card : pages->Cards())
            ids.push_back(card.InstanceId);
        return ids;
    }

    std::vector<std::shared_ptr<Question>> asked;
    QStringList ends; // how each question ended
    OutOfSquadService service{*this};
    // Optional so that a test can destroy the list and build another in its place. It is declared
    // after the service it uses.
    std::optional<OutOfSquadPages> pages{service};
};
}

TEST_F(OutOfSquadPagesTest, EachPageFollowsTheLastThatCame)
{
    pages->Begin(PositionCategory::Striker, PositionCode::ST, {});
    EXPECT_FALSE(pages->HasMore()) << "the first page is asked for anyway";
    Next();
    EXPECT_EQ(asked[0]->filter.Category, PositionCategory::Striker);
    EXPECT_EQ(asked[0]->filter.Position, PositionCode::ST);
    Answer(0, {1, 2});
    EXPECT_TRUE(pages->HasMore());
    Next();
    EXPECT_FALSE(pages->HasMore()) << "one at a time";
    // The failure does not move the list on, so the next question asks for page 2 again.
    asked[1]->answer.TryComplete(Page::Fail(GameServerError::Client("lost")));
    EXPECT_TRUE(pages->HasMore());
    Next();
    Answer(2, {2, 3});
    Next();
    Answer(3, {4});
    // The end follows from page, size and total: page 3 of 20 covers all 42, although just four
    // cards are held.
    EXPECT_FALSE(pages->HasMore());
    EXPECT_EQ(Ids(), (std::vector{1, 2, 3, 4})) << "a card that comes twice stands there once";
    EXPECT_EQ(ends, (QStringList{"came", "lost", "came", "came"}));
    for (const std::size_t question : {0, 1, 2, 3})
        EXPECT_EQ(asked[question]->filter.Page, (std::array{1, 2, 2, 3}[question]));
}

TEST_F(OutOfSquadPagesTest, WhatComesTooLateIsNotTaken)
{
    CancellationSource open;
    const std::pair<const char*, std::function<void()>> cases[] = {
        {"another filter", [&] { pages->Begin(PositionCategory::Defender, {}, {}); }},
        {"the end", [&] { pages->End(); }},
        {"the screen has closed", [&] { open.Cancel(); }},
        {"the list has gone", [&] { pages.emplace(service); }},
    };
    for (const auto& [what, happens] : cases)
    {
        // A cancelled source stays cancelled, so each case needs a fresh one.
        open = {};
        pages->Begin(PositionCategory::Striker, {}, open.Token());
        Next();
        happens();
        // The answer comes after the event and is a good one. It must neither add its card nor
        // make the list offer more pages.
        Answer(asked.size() - 1, {1});
        EXPECT_TRUE(pages->Cards().empty()) << what;
        EXPECT_FALSE(pages->HasMore()) << what;
        EXPECT_EQ(ends.last(), "cancelled") << what;
    }
}
