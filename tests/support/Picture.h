/*
 * Draws QML templates in a window so that tests can look at them, touch them and keep pictures.
 * `Load` puts an item on a canvas that is scaled to the window, `Advance` steps the frames, and
 * `Save` grabs what is drawn. The stage has no frame loop of its own, so one must be current
 * before `Advance` is called.
 */
#pragma once

#include "engine/frames/FrameLoop.h"
#include "engine/look/Look.h"
#include "tests/support/PhoneSize.h"

#include <QCoreApplication>
#include <QDir>
#include <QQmlComponent>
#include <QQmlEngine>
#include <QQuickItem>
#include <QQuickWindow>

#include <gtest/gtest.h>

#include <memory>

/// A window without a screen, in which a template is drawn and can be touched. Pictures land in build/pictures.
class Stage
{
public:
    explicit Stage(QSize size = PhoneSize())
    {
        PrepareLook(engine);
        window.resize(size);
        window.setColor(Qt::black);
        canvas.setParentItem(window.contentItem());
        canvas.setTransformOrigin(QQuickItem::TopLeft);
        // Templates are laid out 1800 units wide on any window. A window of 900 by 1950 gives a
        // scale of 0.5 and a canvas of 1800 by 3900.
        canvas.setScale(size.width() / 1800.0);
        canvas.setSize(QSizeF(size) / canvas.scale());
        window.show();
    }

    QQuickItem* Load(const QUrl& url, const QVariantMap& properties = {})
    {
        QQmlComponent component(&engine, url);
        EXPECT_TRUE(component.isReady()) << qUtf8Printable(component.errorString());
        if (!component.isReady())
            return nullptr;
        QObject* made = component.createWithInitialProperties(properties);
        EXPECT_TRUE(made) << qUtf8Printable(component.errorString());
        auto* item = qobject_cast<QQuickItem*>(made);
        if (item)
        {
            // The first parent owns the item and deletes it with the canvas; the second makes it
            // appear there.
            item->setParent(&canvas);
            item->setParentItem(&canvas);
            item->setSize(canvas.size());
        }
        return item;
    }

    /// Lets game time pass, and QML's own animations with it.
    void Advance(double seconds)
    {
        // Time is rounded up to whole frames: 0.02 seconds make two steps.
        for (double left = seconds; left > 0; left -= 1.0 / 60)
        {
            FrameLoop::Current().Update(1.0 / 60);
            QCoreApplication::processEvents();
        }
    }

    QImage Save(const QString& name)
    {
        QCoreApplication::processEvents();
        const QImage picture = window.grabWindow();
        QDir().mkpath(QStringLiteral(TOLVAR_PICTURES));
        EXPECT_TRUE(picture.save(QStringLiteral(TOLVAR_PICTURES "/") + name + ".png"));
        return picture;
    }

    // Members are destroyed from the last to the first, so the canvas and its items go before the
    // window and the engine that made them.
    QQmlEngine engine;
    QQuickWindow window;
    QQuickItem canvas;
};
