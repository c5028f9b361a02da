#pragma once

#include "engine/tasks/CompletionSource.h"

#include <algorithm>
#include <functional>
#include <memory>
#include <vector>

/// Runs jobs that change the same line-up one after another, in the order in which they were handed in. A job that
/// fails does not hold up the next; one that never ends does, so each match begins with a clear lane.
class SubstitutionLane
{
public:
    ~SubstitutionLane() { life.Cancel(); }
    /// Jobs that still wait never start: what they would work on may be gone.
    void Clear()
    {
        life.Cancel();
        life = {};
        tail = Done();
    }

    template <class T>
    Task<T> RunAsync(std::function<Task<T>()> job)
    {
        const auto finished = std::make_shared<CompletionSource<>>();
        const Task<> previous = std::exchange(tail, finished->Task());
        return Run<T>(previous, std::move(job), finished, life.Token());
    }

private:
    template <class T>
    static Task<T> Run(Task<> previous, std::function<Task<T>()> job, std::shared_ptr<CompletionSource<>> finished,
                       CancellationToken alive)
    {
        struct End
        {
            CompletionSource<>& finished;
            ~End() { finished.TryComplete(); }
        } end{*finished};
        co_await previous;
        alive.ThrowIfCancelled();
        co_return co_await job();
    }

    Task<> tail = Done();
    CancellationSource life;
};

/// Counts substitutions from two elevens alone. Who only moved to another slot is none.
struct SubstitutionBudget
{
    static int Used(const std::vector<int>& matchStartXi, const std::vector<int>& currentXi)
    {
        if (currentXi.empty())
            return 0;
        return int(std::ranges::count_if(matchStartXi, [&](int card) {
            return card != 0 && std::ranges::find(currentXi, card) == currentXi.end();
        }));
    }
    /// None without both elevens.
    static int Remaining(const std::vector<int>& matchStartXi, const std::vector<int>& currentXi, int maxSubstitutions)
    {
        return matchStartXi.empty() || currentXi.empty()
                   ? 0
                   : std::max(0, maxSubstitutions - Used(matchStartXi, currentXi));
    }
};
