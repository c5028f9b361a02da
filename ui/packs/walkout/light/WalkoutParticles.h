#pragma once

#include "engine/light/LightElement.h"
#include "engine/random/Random.h"

/// Small lights that fly, fall or glint, and go on living when no new ones come. They are born on the rim of an ellipse
/// as large as the item.
class WalkoutParticles : public LightElement
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(Kind kind MEMBER kind)
    Q_PROPERTY(int burst MEMBER burst)
    Q_PROPERTY(double rate MEMBER rate)
    Q_PROPERTY(double spell MEMBER spell)
    Q_PROPERTY(QList<QColor> colors MEMBER colors)
    Q_PROPERTY(double size MEMBER grain)
    Q_PROPERTY(double speed MEMBER speed)
    Q_PROPERTY(double life MEMBER life)
    Q_PROPERTY(double gravity MEMBER gravity)
    Q_PROPERTY(double depth MEMBER depth)
public:
    enum class Kind
    {
        Sparks,  // outwards, each with a tail
        Embers,  // outwards, and long in the air
        Streaks, // from far away into the middle
        Glints,  // four-pointed, nearly in their place
        Shreds   // torn foil that covers what lies behind it
    };
    Q_ENUM(Kind)

    explicit WalkoutParticles(QQuickItem* parent = nullptr) : LightElement(parent) {}

    void Play();
    /// Those in the air finish their way.
    void Stop();
    void Clear();
    /// Particles a second.
    void SetRate(double value) { rate = value; }
    /// Where new ones are born from now on, from the middle of the item.
    void SetOrigin(QPointF value) { origin = value; }
    int Count() const { return int(particles.size()); }
    bool IsPlaying() const { return playing; }

protected:
    void OnFrame(double seconds) override;
    void Shine() override;

private:
    struct Particle
    {
        QPointF At, Velocity;
        double Age, Life, Size, Turn;
        int Color;
    };
    void Bear(double age);
    void Draw(const Particle& particle);

    Kind kind = Kind::Sparks;
    int burst = 0;    // so many at once with `Play`
    double rate = 0;  // so many a second
    double spell = 0; // how long new ones come; without it until they are stopped
    QList<QColor> colors{Qt::white};
    double grain = 46;
    double speed = 900;
    double life = 1;
    double gravity = 0;
    double depth = 0.15; // how far from the rim they may be born, as a share of the size
    QPointF origin;
    std::vector<Particle> particles;
    SeededRandom chance{5};
    bool playing = false;
    double time = 0;
    double due = 0;
};
