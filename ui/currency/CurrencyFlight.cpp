/*
 * Flies an icon with two fading ghosts along a bent path, and sprays dots where it lands. Both
 * widgets work alike: the start call kills the sequence that still runs, stores the caller's
 * callback, resets the items and builds a new sequence. The callback then waits for the end of the
 * sequence or for the widget being disabled, and RunOnce lets only the first of them through.
 */
#include "ui/currency/CurrencyFlight.h"

#include "engine/random/Random.h"

#include <cmath>
#include <numbers>

namespace {
// Away from the straight line, to a side and as far as chance says, so that no two fly alike.
QPointF ArcPoint(QPointF from, QPointF to, double height, bool left)
{
    const QPointF way = to - from;
    const double distance = std::hypot(way.x(), way.y());
    // From (0, 0) to (100, 0) the normal is (0, 1), so a height of 90 to the left bends the path
    // through (50, -90). When both ends coincide the normal stays zero, which avoids a division by
    // zero.
    const QPointF normal = distance > 0.00001 ? QPointF(-way.y(), way.x()) / distance : QPointF();
    return (from + to) / 2 + normal * (left ? -height : height);
}

/// Where an item stands when its middle is there.
QPointF Around(QPointF middle, const QQuickItem* item)
{
    return middle - QPointF(item->width(), item->height()) / 2;
}

Tween Fly(QQuickItem* item, std::vector<QPointF> path, double seconds)
{
    // The path comes in as middles, but an item is placed by its top left corner.
    for (QPointF& point : path)
        point = Around(point, item);
    return Tween::Path(item, std::move(path), seconds).SetEase(QEasingCurve::InCubic);
}

void RunOnce(std::function<void()>& action)
{
    // Emptied before it runs, so a callback that disables the widget does not call itself again.
    if (const auto run = std::exchange(action, nullptr))
        run();
}
}

void CurrencyFlyIcon::OnDisabled()
{
    sequence.Kill();
    // A flight that is cut short has landed too: the balance it carries must not wait for ever.
    RunOnce(onImpact);
}

void CurrencyFlyIcon::Launch(const Flight& flight, IRandom& random, std::function<void()> landed)
{
    sequence.Kill();
    onImpact = std::move(landed);
    for (ImageElement* image : {icon, ghostA, ghostB})
    {
        image->SetSource(flight.sprite);
        image->SetTint(flight.tint);
        image->setPosition(Around(flight.from, image));
    }
    icon->setRotation(0);
    icon->setScale(1);
    const bool left = random.Chance(0.5);
    const std::vector<QPointF> path{ArcPoint(flight.from, flight.to, random.Range(arcHeightMin, arcHeightMax), left),
                                    flight.to};

    sequence = Sequence();
    sequence.Insert(0, Tween::PunchScale(icon, launchPunch, launchPunchDuration, {6, 0.7}))
        .Insert(0, Fly(icon, path, flightDuration))
        .Insert(0, Tween::Rotation(icon, random.Chance(0.5) ? -spinDegrees : spinDegrees, flightDuration));
    // With the defaults the ghosts start at 0.035 and 0.07 and fly for 0.515 and 0.48, so both end
    // at 0.55 with the icon.
    AddGhost(ghostA, path, ghostStagger);
    AddGhost(ghostB, path, 2 * ghostStagger);
    sequence.SetDelay(flight.delay).SetLink(this).OnComplete([this] { RunOnce(onImpact); });
}

void CurrencyFlyIcon::AddGhost(ImageElement* ghost, const std::vector<QPointF>& path, double start)
{
    ghost->setScale(ghostScale);
    ghost->setOpacity(0);
    const double time = std::max(flightDuration - start, 0.0); // All three arrive together.
    sequence.Insert(start, Fly(ghost, path, time))
        .Insert(start, Tween::Opacity(ghost, ghostAlpha, time * 0.25))
        .Insert(start + time * 0.6, Tween::Opacity(ghost, 0, time * 0.4));
}

void CurrencyGainImpactBurst::OnDisabled()
{
    sequence.Kill();
    RunOnce(onComplete);
}

void CurrencyGainImpactBurst::Play(QPointF at, IRandom& random, std::function<void()> ended)
{
    sequence.Kill();
    onComplete = std::move(ended);
    setPosition(at);
    const QList<QQuickItem*> dots = childItems();
    sequence = Sequence();
    for (qsizetype i = 0; i < dots.size(); ++i)
    {
        QQuickItem* dot = dots[i];
        // Dots are placed relative to the burst, so its origin is the landing point.
        dot->setPosition(Around({}, dot));
        dot->setScale(1);
        dot->setOpacity(1);
        // Eight dots stand 45 degrees apart, and the third leaves somewhere between 80 and 100.
        const double degrees = 360.0 / double(dots.size()) * double(i) + random.Range(-10.0, 10.0);
        const double angle = degrees * std::numbers::pi / 180;
        const QPointF goal = QPointF(std::cos(angle), std::sin(angle)) * travelDistance;
        sequence.Insert(0, Tween::Position(dot, Around(goal, dot), duration).SetEase(QEasingCurve::OutCubic))
            .Insert(0, Tween::Scale(dot, 0.2, duration).SetEase(QEasingCurve::InCubic))
            .Insert(duration * 0.4, Tween::Opacity(dot, 0, duration * 0.6));
    }
    sequence.SetLink(this).OnComplete([this] { RunOnce(onComplete); });
}
