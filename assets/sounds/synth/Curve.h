/*
 * Holds a value that changes over time, read from JSON, and works it out for any given moment. At
 * searches the points from the front, so they must stand in order of time; before the first point
 * and behind the last the value stays level.
 */
#pragma once

#include <nlohmann/json.hpp>

#include <cstddef>
#include <utility>
#include <vector>

using Json = nlohmann::ordered_json;

/// A value over time: a number, or points like [[0, 1], [0.5, 3]] with straight lines between them.
class Curve
{
public:
    Curve(double constant = 0) : points{{0, constant}} {}
    static Curve From(const Json& json)
    {
        Curve curve;
        if (json.is_number())
            return Curve(json.get<double>());
        curve.points.clear();
        for (const Json& point : json)
            curve.points.emplace_back(point.at(0).get<double>(), point.at(1).get<double>());
        if (curve.points.empty())
            throw std::runtime_error("a curve needs a point");
        return curve;
    }
    double At(double time) const
    {
        if (time <= points.front().first)
            return points.front().second;
        for (std::size_t i = 1; i < points.size(); ++i)
        {
            // For [[0, 1], [0.5, 3]], time 0.25 gives 1 + 2 * 0.25 / 0.5 = 2. Two points at the
            // same time make a jump without dividing by zero, as `time < t1` then fails.
            const auto& [t0, v0] = points[i - 1];
            const auto& [t1, v1] = points[i];
            if (time < t1)
                return v0 + (v1 - v0) * (time - t0) / (t1 - t0);
        }
        return points.back().second;
    }
    double End() const { return points.back().first; }
    bool IsConstant() const { return points.size() == 1; }

private:
    std::vector<std::pair<double, double>> points;
};
