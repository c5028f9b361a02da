#pragma once

#include <memory>

/// Says whether somebody is at it. Whoever begins keeps the hold until he is done, however that ends.
///
///     if (saving)
///         co_return;
///     const Busy::Hold hold = saving.Begin();
class Busy
{
public:
    using Hold = std::shared_ptr<const void>;

    Hold Begin() const { return holds; }
    explicit operator bool() const { return holds.use_count() > 1; }

private:
    Hold holds = std::make_shared<const int>();
};
