/*
 * Builds each QML file of three resource folders by itself, lets one frame pass and expects an
 * object and no message above debug level. A message handler gathers the messages while a file is
 * being built, so that each complaint is charged to its own file.
 */
#include "foundation/screens/UIFactory.h"
#include "tests/support/Picture.h"
#include "ui/ScreensInstaller.h"

#include <QDirIterator>

namespace {
// Qt takes a plain function as handler, which can't capture anything, so the list lives outside
// the test.
QStringList complaints;

void Complain(QtMsgType type, const QMessageLogContext&, const QString& message)
{
    if (type != QtDebugMsg)
        complaints << message;
}
}

TEST(TemplatesTest, EveryTemplateCanBeMadeWithoutAComplaint)
{
    FrameLoop frames;
    Stage stage;
    const QmlTemplateSource foundation(stage.engine);
    Container container;
    ScreensInstaller::InstallBindings(container);
    int made = 0;
    for (const char* module : {":/Engine", ":/Foundation", ":/Screens"})
    {
        QDirIterator files(QString::fromLatin1(module), {"*.qml"}, QDir::Files, QDirIterator::Subdirectories);
        while (files.hasNext())
        {
            const QString file = files.next();
            complaints.clear();
            const auto former = qInstallMessageHandler(Complain);
            QQmlComponent component(&stage.engine, QUrl("qrc" + file));
            // Creation is split in two so that the item already has its parent when its bindings
            // and completion handlers run.
            const std::unique_ptr<QObject> object(component.beginCreate(stage.engine.rootContext()));
            if (auto* item = qobject_cast<QQuickItem*>(object.get()))
                item->setParentItem(&stage.canvas);
            component.completeCreate();
            stage.Advance(1.0 / 60);
            qInstallMessageHandler(former);
            // A part may need things from the screen that it is made for; a screen needs nothing.
            if (component.errorString().contains("Required property"))
                continue;
            EXPECT_TRUE(object) << qUtf8Printable(component.errorString());
            EXPECT_TRUE(complaints.isEmpty()) << qUtf8Printable(file + '\n' + complaints.join('\n'));
            ++made;
        }
    }
    // Without this the test would pass if the folders were empty.
    EXPECT_GT(made, 50);
}
