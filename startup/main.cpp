#include "engine/frames/FrameLoop.h"
#include "engine/look/Look.h"
#include "engine/window/GameWindow.h"

#include <QGuiApplication>
#include <QQmlComponent>
#include <QQmlEngine>
#include <QQuickItem>

#include <memory>

int main(int argc, char** argv)
{
    QGuiApplication application(argc, argv);
    FrameLoop frames;
    QQmlEngine engine;
    PrepareLook(engine);
    GameWindow window;
    window.resize(900, 1950);

    QQmlComponent ground(&engine);
    ground.setData("import QtQuick\nimport Engine\nItem { anchors.fill: parent; PageBackground {}\n"
                   "Icon { name: 'ball'; size: 420; anchors.centerIn: parent } }",
                   {});
    const std::unique_ptr<QObject> page(ground.create());
    qobject_cast<QQuickItem*>(page.get())->setParentItem(window.Layer(WindowLayer::Pages));
    window.show();
    window.Run();
    return application.exec();
}
