/*
 * Draws rain as short fading strips, from drops chosen once and then moved by the running time
 * alone.
 */
#include "ui/match/result/StadiumLights.h"

#include "engine/random/Random.h"

#include <cmath>

void RainFall::Shine()
{
    if (drops.empty())
    {
        // The fixed seed gives the same rain for the same count.
        SeededRandom chance(17);
        for (int i = 0; i < count; ++i)
            drops.push_back({chance.Range(0.0, 1.1), chance.Value(), chance.Range(0.8, 1.3), chance.Range(70.0, 180.0),
                             chance.Range(0.25, 1.0)});
    }
    for (const Drop& drop : drops)
    {
        // With Start 0.5, Speed 1 and time 0.75 the drop is at 0.25 of its second fall.
        const double way = std::fmod(drop.Start + time * drop.Speed, 1);
        const QPointF end((drop.Across - 0.08 * way) * width(), way * (height() + drop.Length));
        // It comes out of the dark and is lost in it again.
        QColor light = color;
        light.setAlphaF(float(light.alphaF() * drop.Strength * std::min(1.0, 3 * (1 - way))));
        QColor none = light;
        none.setAlphaF(0);
        Strip({{end + QPointF(drop.Length * 0.14, -drop.Length), 3, none}, {end, 7, light}});
    }
}
