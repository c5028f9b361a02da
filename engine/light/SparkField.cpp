/*
 * Draws a field of small pieces from one clock. Each frame moves `time` on and asks for a redraw;
 * Shine then works out place, size and fading from that time and a few random traits, so nothing
 * is carried from one frame to the next. The traits are made at the first drawing and thrown away
 * when a setting changes.
 */
#include "engine/light/SparkField.h"

#include "engine/random/Random.h"

#include <algorithm>
#include <cmath>
#include <numbers>

SparkField::SparkField(QQuickItem* parent) : LightElement(parent)
{
    // Emptied sparks make Shine call Make again. Spark.Color is an index into `colors`, so traits
    // kept over a shorter list would point beyond it.
    connect(this, &SparkField::changed, this, [this] {
        sparks.clear();
        Redraw();
    });
}

void SparkField::play()
{
    SetTime(0);
    SetMoving(true);
}

void SparkField::SetStreaming(bool value)
{
    if (streaming == value)
        return;
    streaming = value;
    if (streaming && time < 0)
        SetTime(life); // They have been there for a while.
    SetMoving(streaming || (time >= 0 && time < 2 * life));
    Q_EMIT streamingChanged();
}

void SparkField::SetTime(double value)
{
    if (time == value)
        return;
    time = value;
    Redraw();
    Q_EMIT timeChanged();
}

void SparkField::OnFrame(double seconds)
{
    SetTime(time + seconds);
    if (!streaming && time >= 2 * life)
        SetMoving(false);
}

void SparkField::Make()
{
    // The seed comes from the settings: 120 of Kind::Sparks begin with 3720 each time. The draws
    // follow one sequence, so one more or fewer changes the traits after it.
    SeededRandom chance(quint64(count) * 31 + quint64(kind));
    const bool falls = kind == Kind::Rain || kind == Kind::Dust;
    for (int i = 0; i < count; ++i)
    {
        const double angle = chance.Range(0.0, 2 * std::numbers::pi);
        Spark spark;
        spark.Way = falls ? QPointF(chance.Range(-0.25, 0.25), kind == Kind::Rain ? 1 : -1)
                          : QPointF(std::cos(angle), std::sin(angle));
        spark.Start = falls ? QPointF(chance.Value(), kind == Kind::Rain ? -0.03 : chance.Value()) : QPointF(0.5, 0.5);
        spark.Speed = chance.Range(0.35, 1.0);
        spark.Size = chance.Range(0.5, 1.2);
        // A burst goes off at once; a stream is spread evenly over the time.
        spark.Delay = chance.Value();
        spark.Turn = chance.Range(-9.0, 9.0);
        spark.Color = chance.Range(0, std::max(int(colors.size()), 1));
        sparks.push_back(spark);
    }
}

void SparkField::Shine()
{
    if (time < 0 || colors.isEmpty())
        return;
    if (sparks.empty())
        Make();
    for (const Spark& spark : sparks)
    {
        // In a burst the delays take up a quarter of a life: with life 1.2 and Delay 0.5 a spark
        // sets out at 0.15 and is gone at 1.35.
        double age = time - spark.Delay * life * (streaming ? 1 : 0.25);
        if (streaming)
            age = std::fmod(age + 8 * life, life);
        if (age < 0 || age >= life)
            continue;
        const double left = 1 - age / life;
        if (kind == Kind::Confetti || kind == Kind::Rain)
            DrawPiece(spark, age, left);
        else
            DrawSpark(spark, age, left);
    }
}

void SparkField::DrawSpark(const Spark& spark, double age, double left)
{
    // Quick at first, then held by the air.
    const double brake = 2.2 / life;
    // The integral of a speed that falls off exponentially. With life 1.2 and speed 900, a spark
    // whose Speed is 1 gets about 437 units far in its whole life, gravity aside.
    const double way = kind == Kind::Dust ? age : (1 - std::exp(-brake * age)) / brake;
    const QPointF start(spark.Start.x() * width(), spark.Start.y() * height());
    const QPointF at = start + spark.Way * (hollow + speed * spark.Speed * way) +
                       QPointF(0, kind == Kind::Dust ? 0 : gravity * age * age / 2);
    QColor color = colors[spark.Color];
    // Dust comes and goes; a spark flares up and dies.
    const double strength = kind == Kind::Dust ? std::sin(std::numbers::pi * left) : std::min(1.0, 2 * left);
    color.setAlphaF(float(color.alphaF() * strength));
    const double radius = size / 2 * spark.Size * (0.5 + 0.5 * left);
    if (kind == Kind::Sparks)
    {
        QColor none = color;
        none.setAlphaF(0);
        // The derivative of the place above, gravity included, so the tail follows the direction
        // of flight; it reaches back 0.12 seconds.
        const QPointF velocity = spark.Way * speed * spark.Speed * std::exp(-brake * age) + QPointF(0, gravity * age);
        Strip({{at - velocity * 0.12, 0, none}, {at, radius, color}});
    }
    Glow(at, {radius, radius}, color);
    Glow(at, {radius / 3, radius / 3}, color);
}

void SparkField::DrawPiece(const Spark& spark, double age, double left)
{
    const double brake = 3 / life;
    const bool rains = kind == Kind::Rain;
    const double way = rains ? age : (1 - std::exp(-brake * age)) / brake;
    const QPointF start(spark.Start.x() * width(), spark.Start.y() * height());
    const double sway = std::sin(spark.Turn + age * (2 + spark.Speed * 2)) * size * (rains ? 1.2 : 0.8);
    const QPointF at =
        start + spark.Way * (hollow + speed * (0.4 + 0.6 * spark.Speed) * way) + QPointF(sway, gravity * age * age / 2);
    QColor color = colors[spark.Color];
    // It turns in the air: now its side is seen, now its edge, darker on its back.
    const double face = std::cos(spark.Turn * age + spark.Turn);
    if (face < 0)
        color = color.darker(135);
    color.setAlphaF(float(color.alphaF() * std::min(1.0, 4 * left)));
    const double angle = spark.Turn + spark.Turn * age * 0.4;
    const double half = size / 2 * spark.Size;
    const QPointF along = QPointF(std::cos(angle), std::sin(angle)) * half;
    // The width shrinks as the piece turns its edge, but keeps 12 percent, or it would vanish for
    // a moment.
    const QPointF aside = QPointF(-std::sin(angle), std::cos(angle)) * half * 0.55 * std::max(std::abs(face), 0.12);
    Piece({at - along - aside, at + along - aside, at - along + aside, at + along + aside}, color);
}
