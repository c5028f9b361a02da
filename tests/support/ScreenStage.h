#pragma once

#include "foundation/popups/confirm/ConfirmPopup.h"
#include "foundation/popups/loading/LoadingService.h"
#include "foundation/popups/toast/ToastService.h"
#include "tests/support/Picture.h"
#include "tests/support/ScreenWorld.h"

#include <QTest>

#include <set>

/// The game's real screens in a window without a display: what a player sees and touches. Installers bind the screens
/// that a test needs into `world.container`.
class ScreenStage
{
public:
    ScreenStage()
    {
        world.registry.Replace<ConfirmPopupPresenter>("Popup/Confirm");
        world.registry.Replace<ToastPopupPresenter>("Popup/Toast");
        world.registry.Replace<LoadingPopupPresenter>("Popup/Loading");
        for (QQuickItem* layer : {&world.pageLayer, &world.popupLayer})
            layer->setParentItem(&stage.canvas);
        Resize(stage.window.size());
        toasts.SetContainer(&world.popupLayer);
        loading.SetContainer(&world.popupLayer);
    }

    /// Something to lie behind a popup.
    void ShowSomePage()
    {
        stage.Load(QUrl::fromLocalFile(TOLVAR_SOURCE "/tests/support/SomePage.qml"))->setParentItem(&world.pageLayer);
    }
    /// The open screen of that type in front.
    template <class T>
    T* Find() const
    {
        for (const QQuickItem* layer : {&world.popupLayer, &world.pageLayer})
        {
            const QList<QQuickItem*> items = layer->childItems();
            for (auto item = items.rbegin(); item != items.rend(); ++item)
                if (T* view = qobject_cast<T*>(*item); view && view->isVisible())
                    return view;
        }
        return nullptr;
    }
    void Tap(const QQuickItem* item)
    {
        const QPointF middle = item->mapToScene({item->width() / 2, item->height() / 2});
        QTest::mouseClick(&stage.window, Qt::LeftButton, {}, middle.toPoint());
    }
    /// Game time goes by while the window draws: a popup waits for the picture of what lies behind it.
    void Pass(double seconds)
    {
        for (; seconds > 0; seconds -= 1.0 / 60)
        {
            world.frames.Update(1.0 / 60);
            QTest::qWait(6);
        }
    }
    QImage Save(const QString& name) { return stage.Save(name); }
    void Resize(QSize size)
    {
        stage.window.resize(size);
        stage.canvas.setSize(QSizeF(size) / stage.canvas.scale());
        for (QQuickItem* layer : {&world.pageLayer, &world.popupLayer})
            layer->setSize(stage.canvas.size());
    }
    /// As it looks on the shortest and on the longest phone.
    void SaveShortAndLong(const QString& name)
    {
        const QSize usual = stage.window.size();
        for (const auto& [shape, height] : {std::pair("-16x9", 16), std::pair("-21x9", 21)})
        {
            Resize({usual.width(), usual.width() * height / 9});
            Pass(0.1);
            Save(name + QLatin1String(shape));
        }
        Resize(usual);
        Pass(0.1);
    }

    /// Screens by their templates, except those whose look a test doesn't need.
    struct Templates : QmlTemplateSource
    {
        using QmlTemplateSource::QmlTemplateSource;
        ViewBase* Create(const QString& address, QQuickItem* parent) override
        {
            return plain.contains(address) ? blank.Create(address, parent) : QmlTemplateSource::Create(address, parent);
        }
        std::set<QString> plain;
        FakeTemplates blank;
    };

    Stage stage;
    Templates templates{stage.engine};
    ScreenWorld world{&templates};
    ToastService toasts{world.factory, world.logger, world.audio, world.sounds, world.popups};
    LoadingService loading{world.factory, world.logger};
};
