#pragma once

#include "engine/events/Event.h"
#include "simulation/match/MatchSetup.h"

/// Tells a match in short Persian lines, one for each step that is worth one.
class CommentaryGenerator
{
public:
    /// The line, and whether it tells of a goal.
    Event<QString, bool> LineProduced;
};
