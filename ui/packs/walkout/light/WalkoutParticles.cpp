/*
 * Gives birth to small lights, moves them and draws them in the manner of their kind. Play starts
 * the movement and bears the burst; OnFrame then ages and moves the particles, removes those whose
 * life is over and bears new ones while `playing` holds. Shine draws whatever is in `particles` at
 * that moment. Stop only ends the births, whereas Clear also empties the list.
 */
#include "ui/packs/walkout/light/WalkoutParticles.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {
QColor Faded(QColor color, double share)
{
    // A share above 1 counts as 1. The shreds rely on this to stay opaque for the first three
    // quarters of their life.
    color.setAlphaF(float(color.alphaF() * std::clamp(share, 0.0, 1.0)));
    return color;
}
}

void WalkoutParticles::Play()
{
    playing = true;
    time = due = 0;
    for (int i = 0; i < burst; ++i)
        Bear(0);
    SetMoving(true);
    Redraw();
}

void WalkoutParticles::Stop()
{
    // Those in the air still need OnFrame, which ends the movement itself once the last one is
    // gone.
    playing = false;
}

void WalkoutParticles::Clear()
{
    Stop();
    particles.clear();
    SetMoving(false);
    Redraw();
}

void WalkoutParticles::Bear(double age)
{
    const double angle = chance.Range(0.0, 2 * std::numbers::pi);
    const QPointF way(std::cos(angle), std::sin(angle));
    const double rim = 1 + chance.Range(-depth, depth);
    Particle particle;
    // The ellipse lies around the item's middle, moved by `origin`: with a width of 400, rim 1 and
    // angle 0, x is 400 plus the origin's.
    particle.At = origin + QPointF(width() / 2 * (1 + way.x() * rim), height() / 2 * (1 + way.y() * rim));
    particle.Velocity = way * speed * chance.Range(0.35, 1.0);
    particle.Life = life * chance.Range(0.6, 1.0);
    particle.Size = grain * chance.Range(0.5, 1.2);
    particle.Turn = chance.Range(-1.0, 1.0);
    particle.Color = chance.Range(0, std::max(int(colors.size()), 1));
    if (kind == Kind::Streaks)
    {
        // It arrives at the rim at the end of its life.
        particle.Velocity = -way * speed * chance.Range(0.75, 1.0);
        // The velocity points inwards, so this moves the start outwards by a whole life's flight,
        // at most 900 units with the defaults. It has to come before the age is applied below.
        particle.At -= particle.Velocity * particle.Life;
    }
    particle.Age = age;
    particle.At += particle.Velocity * age;
    particles.push_back(particle);
}

void WalkoutParticles::OnFrame(double seconds)
{
    // After a long pause the flight goes on from where it was instead of jumping ahead.
    seconds = std::min(seconds, 0.1);
    time += seconds;
    if (playing && spell > 0 && time > spell)
        Stop();
    // The exponential makes the drag the same however time is cut into frames. After a second
    // embers keep about 30% of their speed, and the other slowed kinds about 7%.
    const double drag = kind == Kind::Streaks ? 1 : std::exp(-(kind == Kind::Embers ? 1.2 : 2.6) * seconds);
    for (Particle& particle : particles)
    {
        particle.Age += seconds;
        particle.Velocity = particle.Velocity * drag + QPointF(0, gravity * seconds);
        particle.At += particle.Velocity * seconds;
    }
    std::erase_if(particles, [](const Particle& particle) { return particle.Age >= particle.Life; });
    // Fractions are carried over: at 0.8 a frame the first bears none, the second one, and 0.6 is
    // left. Births come after the move, so that nobody is moved twice, and their random ages keep
    // them from starting in clumps.
    if (playing)
        for (due += rate * seconds; due >= 1; --due)
            Bear(chance.Range(0.0, seconds));
    if (!playing && particles.empty())
        SetMoving(false);
    Redraw();
}

void WalkoutParticles::Shine()
{
    // Draw takes the colour's index modulo the size of the list, which must therefore not be
    // empty.
    if (!colors.isEmpty())
        for (const Particle& particle : particles)
            Draw(particle);
}

void WalkoutParticles::Draw(const Particle& particle)
{
    const QColor color = colors[particle.Color % colors.size()];
    const double part = particle.Age / particle.Life;
    const auto tail = [&](double longest, double strength, double wide) {
        // Nothing is seen of a way that it has not flown.
        const double seconds = std::min(longest, particle.Age);
        const QColor bright = Faded(color, strength);
        Strip({{particle.At - particle.Velocity * seconds, 0, Faded(color, 0)}, {particle.At, wide, bright}});
    };
    switch (kind)
    {
    case Kind::Sparks:
    case Kind::Embers:
    {
        const double strength = std::min(1.0, 2.4 * (1 - part));
        const double radius = particle.Size / 2 * (1 - 0.5 * part);
        if (kind == Kind::Sparks)
            tail(0.09, 0.8 * strength, radius * 0.9);
        Glow(particle.At, {radius, radius}, Faded(color, strength * 0.8));
        Glow(particle.At, {radius * 0.4, radius * 0.4}, Faded(color.lighter(140), strength));
        break;
    }
    case Kind::Streaks:
        tail(0.1, std::sin(std::numbers::pi * part), particle.Size / 3);
        break;
    case Kind::Glints:
    {
        const double strength = std::sin(std::numbers::pi * part);
        const double reach = particle.Size * (0.4 + 0.6 * strength);
        for (const QPointF arm : {QPointF(reach, 0), QPointF(0, reach * 0.7)})
            Strip({{particle.At - arm, 0, Faded(color, 0)},
                   {particle.At, particle.Size / 7, Faded(color, strength)},
                   {particle.At + arm, 0, Faded(color, 0)}});
        Glow(particle.At, {particle.Size * 0.2, particle.Size * 0.2}, Faded(color, strength));
        break;
    }
    case Kind::Shreds:
    {
        const double angle = particle.Turn * (3 + 9 * particle.Age), flip = std::cos(particle.Turn * 14 * part + 1);
        const double half = particle.Size / 2;
        const QPointF along = QPointF(std::cos(angle), std::sin(angle)) * half;
        // The width follows the flip but keeps at least 12%, so the piece never thins to a line.
        const QPointF aside = QPointF(-std::sin(angle), std::cos(angle)) * half * 0.7 * std::max(std::abs(flip), 0.12);
        Piece({particle.At - along - aside, particle.At + along * 0.8 - aside, particle.At - along * 0.7 + aside,
               particle.At + along + aside},
              Faded(flip < 0 ? color.darker(150) : color, 4 * (1 - part)));
        break;
    }
    }
}
