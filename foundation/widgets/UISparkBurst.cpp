/*
 * Makes its sparks once, when the item is created, and uses the same ones again for each burst.
 * Play stops a running burst, gives every spark a new random flight and hides them all at the end,
 * which Stop can also do earlier. A spark is placed from this item's upper left corner, as it is
 * its child.
 */
#include "foundation/widgets/UISparkBurst.h"

#include "engine/log/EngineLog.h"
#include "engine/random/Random.h"

#include <cmath>
#include <numbers>

void UISparkBurst::OnCreated()
{
    for (int i = 0; i < count; ++i)
    {
        auto* item = qobject_cast<QQuickItem*>(spark->create(spark->creationContext()));
        if (!item)
            return EngineLog::Error(QStringLiteral("UISparkBurst has no spark to throw. ") + spark->errorString());
        // The QObject parent owns the spark, the parent item draws it; both have to be set.
        item->setParent(this);
        item->setParentItem(this);
        item->setVisible(false);
        sparks.push_back(item);
    }
}

void UISparkBurst::Play()
{
    burst.Kill();
    burst = Sequence();
    for (QQuickItem* item : sparks)
        AddSpark(item);
    burst.OnComplete([this] { Stop(); }).SetLink(this);
}

void UISparkBurst::Stop()
{
    burst.Kill();
    for (QQuickItem* item : sparks)
        item->setVisible(false);
}

void UISparkBurst::AddSpark(QQuickItem* item)
{
    static UnseededRandom random;
    const double angle = random.Range(0.0, 2 * std::numbers::pi);
    const double distance = random.Range(minDistance, maxDistance);
    const double seconds = random.Range(minDuration, maxDuration);
    const double endScale = random.Range(minScale, maxScale);
    const QPointF goal(std::cos(angle) * distance, std::sin(angle) * distance);
    // The way out slows down while the fall speeds up: at part 0.5 a spark has gone 0.875 of its
    // distance and sunk a quarter of gravity. The tween below must stay linear, as the curves are
    // already in here.
    const auto fly = [this, item, goal](double part) {
        const QPointF middle((width() - item->width()) / 2, (height() - item->height()) / 2);
        item->setPosition(middle + goal * (1 - std::pow(1 - part, 3)) + QPointF(0, gravity * part * part));
    };
    // Set back to the middle before it is shown, or it would flash where the last burst left it.
    fly(0);
    item->setScale(0);
    item->setRotation(random.Range(0.0, 360.0));
    item->setVisible(true);
    // With 0.8 seconds, a spark grows until 0.2 and shrinks from 0.44 to 0.8.
    burst.Insert(0, Tween::Float(0, 1, seconds, fly).SetEase(QEasingCurve::Linear))
        .Insert(0, Tween::Scale(item, endScale, seconds * 0.25).SetEase(Ease::OutBack()))
        .Insert(0, Tween::Rotation(item, random.Range(-spin, spin), seconds).SetRelative())
        .Insert(seconds * 0.55, Tween::Scale(item, 0, seconds * 0.45).SetEase(QEasingCurve::InQuad));
}
