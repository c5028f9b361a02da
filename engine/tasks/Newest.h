#pragma once

#include <algorithm>
#include <utility>

/// Numbers questions whose answers can overtake each other. There are two rules, and mixing them up shows old facts or
/// none.
class Newest
{
public:
    int Ask() { return ++asked; }
    /// For screens: only the last question counts.
    bool IsLast(int number) const { return number == asked; }
    /// For facts: an older answer is better than none, and never replaces a newer one.
    bool Take(int number) { return std::exchange(taken, std::max(taken, number)) <= number; }
    int Asked() const { return asked; }
    int Taken() const { return taken; }

private:
    int asked = 0;
    int taken = 0;
};
