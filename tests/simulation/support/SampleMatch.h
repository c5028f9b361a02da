#pragma once

#include "simulation/match/MatchSetup.h"

#include <vector>

using HighlightType = MatchHighlight::HighlightType;

/// Two teams to play with.
MatchDataPointer SampleMatchData();

/// What a server might decide for a half that begins at that minute: 0 to 8 goals, cards and injuries in the order of
/// time. It leaves the players time between them, but now and then two fall into one minute.
std::vector<MatchHighlight> SampleHighlights(quint64 seed, int firstMinute = 0, int firstId = 0);

/// A half that is told in one piece.
HalfSegmentPointer WholeHalf(const std::vector<MatchHighlight>& highlights = {});
HalfSegmentPointer WholeHalfOf(std::vector<MatchMoment> moments);

/// The incident that goes with a card or an injury; its player stands in a slot that the seed picks.
MatchIncident IncidentOf(const MatchHighlight& highlight, bool userIsHome, int slot, const MatchData& match);
