#pragma once

#include "engine/elements/ImageElement.h"
#include "engine/tasks/Task.h"

/// How the hall's golden colours are turned into those of another chest.
struct TierFilter
{
    double Hue = 0; // in degrees
    double Saturation = 1;
    double Brightness = 1;
    friend bool operator==(const TierFilter&, const TierFilter&) = default;
};

/// The hall behind a lucky box, in the colours of two chests, of which the second covers the first by `blend`. Each is
/// drawn once, on another thread: a picture with its own colours for every frame would cost more than the frame has.
class TierHall : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString source MEMBER source REQUIRED)
public:
    /// It has no sharp lines, so that half of a phone's pixels are enough.
    static constexpr QSize Pixels{540, 1170};

    explicit TierHall(QQuickItem* parent = nullptr);

    /// Draws them ahead, the first one first.
    Task<> DrawAsync(std::vector<TierFilter> filters);
    void Show(const TierFilter& first, const TierFilter& second, double share);
    bool Has(const TierFilter& filter) const { return Find(filter) != nullptr; }

    static QImage Filtered(QImage picture, const TierFilter& filter);

protected:
    void geometryChange(const QRectF& now, const QRectF& before) override;

private:
    const QImage* Find(const TierFilter& filter) const;
    void Paint();

    QString source;
    ImageElement* lower;
    ImageElement* upper;
    TierFilter from;
    TierFilter to;
    double blend = 1;
    std::vector<std::pair<TierFilter, QImage>> drawn;
};
