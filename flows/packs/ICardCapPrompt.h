#pragma once

#include "engine/tasks/Task.h"

/// For a club that owns so many cards that no pack can be opened: it may sell some at once.
class ICardCapPrompt
{
public:
    virtual ~ICardCapPrompt() = default;
    /// True when the player sold something, so the pack may be tried again.
    virtual Task<bool> ShowAsync() = 0;
};
