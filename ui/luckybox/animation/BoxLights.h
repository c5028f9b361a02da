#pragma once

#include "engine/light/LightElement.h"

#include <QImage>

/// A slanted band of light that sweeps over a shape, and never beyond it. `progress` is the band's place: `Across` says
/// which one it has on its way from one side to the other.
class SweepLight : public LightElement
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(double radius MEMBER radius NOTIFY changed)
    Q_PROPERTY(double slant MEMBER slant NOTIFY changed)
    Q_PROPERTY(double thickness MEMBER thickness NOTIFY changed)
    Q_PROPERTY(double intensity MEMBER intensity NOTIFY changed)
public:
    static constexpr double Off = -10;

    explicit SweepLight(QQuickItem* parent = nullptr);

    double Progress() const { return progress; }
    void SetProgress(double value);
    double Across(double share) const;
    /// The shape is what is seen of the picture, in place of a rectangle with round corners.
    void SetShape(const QImage& picture);

Q_SIGNALS:
    void changed();

protected:
    void Shine() override;

private:
    struct Row
    {
        double Left, Right; // shares of the width
    };
    Row RowAt(double share) const;

    std::vector<Row> shape;
    double progress = Off;
    double radius = 0;
    double slant = -0.467;
    double thickness = 0.3;
    double intensity = 0.5;
};

/// A ring of light between two shares of the item's half size. On a wide item it lies flat.
class RingLight : public LightElement
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QColor color MEMBER color NOTIFY changed)
    Q_PROPERTY(double inner MEMBER inner NOTIFY changed)
    Q_PROPERTY(double outer MEMBER outer NOTIFY changed)
public:
    explicit RingLight(QQuickItem* parent = nullptr);
    void SetEdges(double innerShare, double outerShare);

Q_SIGNALS:
    void changed();

protected:
    void Shine() override;

private:
    QColor color = Qt::white;
    double inner = 0.85;
    double outer = 0.9;
};
