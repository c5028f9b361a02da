#pragma once

#include <QPointF>
#include <QRectF>

#include <vector>

class IRandom;

/// How a pack breaks: into the cells that lie nearest to some points on it, more of them around its middle. Each cell
/// opens a crack around itself, then flies off, tumbling. Up is up here, and rows count from the bottom.
class PackShards
{
public:
    struct Range
    {
        double Min;
        double Max;
    };

    QRectF visibleRect{0.0233, 0.023, 0.9511, 0.9551}; // what the picture covers of its place, in shares
    int columns = 3;
    int rows = 5;
    double jitter = 0.38;           // of a column, or a row
    double centerSeedRadius = 0.16; // of the size
    Range crackGap{20, 50};         // how far a shard moves while the pack cracks
    double crackSpread = 0.09;      // how much later that begins at the edge
    Range burstDistance{2200, 3200};
    Range burstDuration{1, 1.3};
    Range tumbleDegrees{140, 340};
    Range spinDegrees{50, 200};
    Range endScale{1.4, 2};

    using Polygon = std::vector<QPointF>;
    /// New cells, never the same twice.
    void Prepare(const QRectF& area, int count, IRandom& random);
    int Count() const { return int(cells.size()); }
    const Polygon& Cell(int index) const { return cells[std::size_t(index)]; }
    QPointF Centroid(int index) const { return centroids[std::size_t(index)]; }
    QRectF VisibleArea() const;

    /// The way of one shard. Places count from the middle of the pack, angles are degrees.
    struct Flight
    {
        QPointF From;
        double CrackDelay;
        QPointF CrackPoint;
        double CrackSpin;
        double Duration;
        QPointF End;
        double TumbleX;
        double TumbleY;
        double Spin;
        double Phase;
        double EndScale;

        /// How much light it catches when that share of the flight is over.
        double Shade(double share) const;
        static double Alpha(double share);
    };
    Flight Throw(int index, IRandom& random) const;

private:
    void BuildSeeds(int count, IRandom& random);
    void BuildCells();
    void ClipToBisector(Polygon& polygon, QPointF own, QPointF other);

    QRectF area;
    std::vector<QPointF> seeds;
    std::vector<Polygon> cells;
    std::vector<QPointF> centroids;
    Polygon clipBuffer;
};
