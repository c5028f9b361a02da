#pragma once

#include <QString>

#include <vector>

/// Builds many halves, each from its own seed and highlights, and looks at what came out.
struct HalfSurvey
{
    int halves = 0;
    int highlights = 0;
    int placed = 0;
    int offTheirMinute = 0; // by more than one, though there was time to get there
    int pushedBack = 0;     // by more than one, since the highlight before them took that long
    double longestPush = 0; // minutes
    int failed = 0;
    int repeated = 0;
    std::vector<double> homePossession; // shares, in ascending order
    double passes = 0;                  // of both sides, on average
    double correctPasses = 0;
    double shots = 0;
    std::vector<double> milliseconds; // for each half, with its graph, in ascending order
    double walkMilliseconds = 0;      // one breadth-first walk over the whole graph

    static HalfSurvey Of(int halves);
    QString ToString() const;
};

/// The value below which that share of an ascending list lies.
double Quantile(const std::vector<double>& ascending, double share);
