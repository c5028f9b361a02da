#pragma once

#include <array>
#include <vector>

/// When the parts of one show come. A card is introduced by its country, its league and its club; where one of them has
/// no picture its beat is left out, and all that follows comes that much earlier.
class WalkoutSchedule
{
public:
    /// Of a whole show, in seconds.
    struct Times
    {
        double Shatter = 1.21;
        std::array<double, 3> Attributes{2.46, 3.75, 5.0};
        double Build = 6.46;
        double Reveal = 7.42;
        double End = 10;
    };
    static constexpr std::array<bool, 3> All{true, true, true};

    WalkoutSchedule() : WalkoutSchedule(Times(), All) {}
    WalkoutSchedule(const Times& times, std::array<bool, 3> attributes);
    /// Nothing is known of a duplicate but its worth: the card is built at once, and the music goes on through it.
    static WalkoutSchedule ForDuplicate(const Times& times, double build);

    /// Where a tap may lead.
    const std::vector<double>& Checkpoints() const { return checkpoints; }
    double End() const { return checkpoints.back(); }
    /// -1 when there is none ahead.
    int NextCheckpointIndex(double position) const;

    bool Has(int attribute) const { return attributes[std::size_t(attribute)]; }
    /// How much later than in a whole show one of the attributes comes, and the card; never above 0.
    double ShiftOf(int attribute) const { return shifts[std::size_t(attribute)]; }
    double CardShift() const { return shifts.back(); }

    /// The same moment in a whole show, for which the music was written.
    double InWholeShow(double position) const;
    /// When the music has to leap, because something was left out.
    const std::vector<double>& Leaps() const { return leaps; }

private:
    std::array<bool, 3> attributes{};
    std::array<double, 4> shifts{};
    std::vector<double> checkpoints;
    std::vector<double> leaps;
    std::vector<double> leapShifts;
};
