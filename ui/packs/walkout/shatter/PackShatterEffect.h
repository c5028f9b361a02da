#pragma once

#include "engine/light/LightElement.h"
#include "engine/random/Random.h"
#include "ui/packs/walkout/WalkoutTimeline.h"
#include "ui/packs/walkout/shatter/ShardGraphic.h"

/// Breaks the pack on the stage. The shards are the children of `shards`, an item without a size in the middle of
/// `area`; the effect itself lies on the area, too, and draws the light on the torn edges.
class PackShatterEffect : public LightElement
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(QQuickItem, area)
    ELEMENT(QQuickItem, shards)
    Q_PROPERTY(QRectF visibleRect MEMBER visibleRect)
    Q_PROPERTY(QColor edgeColor MEMBER edgeColor)
    Q_PROPERTY(QColor edgeCore MEMBER edgeCore)
public:
    explicit PackShatterEffect(QQuickItem* parent = nullptr) : LightElement(parent) {}

    /// New shards, out of sight.
    void Prepare();
    /// Makes one shard, ahead of its time.
    void Cut(const QImage& picture, int index);
    /// The picture that covers the area breaks into them; without one they are white.
    void Bind(const QImage& picture);
    int Count() const { return pack.Count(); }
    void Insert(const WalkoutTimeline& timeline, double crackAt, double burstAt);

protected:
    void Shine() override;

private:
    QRectF Area() const { return {0, 0, area->width(), area->height()}; }
    std::vector<ShardGraphic*> Shards() const;
    void Crack(ShardGraphic* shard, const PackShards::Flight& flight, double part);
    void Fly(ShardGraphic* shard, const PackShards::Flight& flight, double part);

    QRectF visibleRect = PackShards().visibleRect;
    QColor edgeColor = Qt::white;
    QColor edgeCore = Qt::white;
    PackShards pack;
    std::vector<qint64> cutFrom; // the picture of which each shard is a part
    UnseededRandom random;
};
