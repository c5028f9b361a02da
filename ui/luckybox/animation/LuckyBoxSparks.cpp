/*
 * Keeps a ring of sparks that Burst fills, OnFrame ages and Shine draws. A spark stores only its
 * origin, travel and age, and its place is worked out anew for each drawing. A Life of 0 marks a
 * resting spark, and frames are asked for only while some spark flies.
 */
#include "ui/luckybox/animation/LuckyBoxSparks.h"

#include "engine/frames/FrameLoop.h"

#include <cmath>
#include <numbers>

void LuckyBoxSparks::Burst(QPointF sceneOrigin, int count, double speed, double life, const QColor& color)
{
    // Life is a divisor in Shine, and 0 means rest.
    if (particles <= 0 || life <= 0)
        return;
    sparks.resize(std::size_t(particles));
    const QPointF origin = mapFromScene(sceneOrigin);
    for (int i = 0; i < count; ++i)
    {
        Spark& spark = sparks[next];
        next = (next + 1) % sparks.size();
        const double angle = random.Range(0.0, 2 * std::numbers::pi);
        // The whole way, not a speed: at 458 units and 0.6 seconds a spark travels at most 274.8,
        // and at least 0.45 of that.
        const double way = random.Range(minSpeedFactor, 1.0) * speed * life;
        // Age is left out and so starts at 0 again, even where an older flight is overwritten.
        spark = {.Origin = origin,
                 .Travel = QPointF(std::cos(angle), std::sin(angle)) * way,
                 .Size = random.Range(minSize, maxSize),
                 .Life = life,
                 .Color = color};
    }
    SetMoving(true);
    Redraw();
}

void LuckyBoxSparks::Clear()
{
    for (Spark& spark : sparks)
        spark.Life = 0;
    SetMoving(false);
    Redraw();
}

int LuckyBoxSparks::FlyingCount() const
{
    return int(std::ranges::count_if(sparks, [](const Spark& spark) { return spark.Life > 0; }));
}

QPointF LuckyBoxSparks::Move(QPointF origin, QPointF travel, double k) const
{
    // The fall depends on the share alone: by default 61 units at half of the life and 244 at its
    // end.
    return origin + travel * curves.EaseOut(k) + QPointF(0, gravity * k * k);
}

void LuckyBoxSparks::OnFrame(double)
{
    bool anyFlies = false;
    for (Spark& spark : sparks)
    {
        spark.Age += FrameLoop::Current().RealDeltaTime();
        if (spark.Age >= spark.Life)
            spark.Life = 0;
        anyFlies |= spark.Life > 0;
    }
    if (!anyFlies)
        SetMoving(false);
    // Drawn once more even after the last spark has died, to remove it from the picture.
    Redraw();
}

void LuckyBoxSparks::Shine()
{
    for (const Spark& spark : sparks)
    {
        if (spark.Life <= 0)
            continue;
        const double k = spark.Age / spark.Life;
        const QPointF at = Move(spark.Origin, spark.Travel, k);
        QColor color = spark.Color;
        color.setAlphaF(float((1 - k) * color.alphaF()));
        // The tail ends in the same colour without alpha, so it fades without changing its hue.
        QColor none = color;
        none.setAlphaF(0);
        // What it has left behind in the last moment is its tail; a slow spark has none.
        const QPointF before = Move(spark.Origin, spark.Travel, std::max(k - 0.05 / spark.Life, 0.0));
        Strip({{before, 0, none}, {at, spark.Size * 0.3, color}});
        Glow(at, QSizeF(spark.Size, spark.Size) / 2, color);
        Glow(at, QSizeF(spark.Size, spark.Size) / 5, color);
    }
}
