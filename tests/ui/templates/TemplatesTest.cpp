/*
 * Walks the QML files in the resources, makes each one that can stand alone, and fails with its
 * path when the engine complains. The fixture installs the screens' bindings first and gathers the
 * engine's warnings in a list; Make builds one template on the stage's canvas and hands that list
 * over. A second test makes a template with an element missing and expects the message to name it.
 */
#include "foundation/screens/UIFactory.h"
#include "tests/support/Picture.h"
#include "ui/ScreensInstaller.h"

#include <QDirIterator>
#include <QRegularExpression>

namespace {
class TemplatesTest : public testing::Test
{
protected:
    TemplatesTest()
    {
        ScreensInstaller::InstallBindings(container);
        stage.engine.setOutputWarningsToStandardError(false);
        QObject::connect(&stage.engine, &QQmlEngine::warnings, [this](const QList<QQmlError>& warnings) {
            for (const QQmlError& warning : warnings)
                troubles << warning.toString();
        });
    }
    /// All that goes wrong when the template is made. Nothing when all is well.
    QStringList Make(QQmlComponent& component)
    {
        if (!component.isReady())
            return {component.errorString()};
        troubles.clear();
        const std::unique_ptr<QObject> made(
            component.createWithInitialProperties({{"parent", QVariant::fromValue(&stage.canvas)}}));
        // Work queued during creation runs here, while the object still lives, so its warnings
        // land in the list too.
        QCoreApplication::processEvents();
        if (!made)
            troubles = {component.errorString()};
        return std::exchange(troubles, {});
    }

    FrameLoop frames;
    Stage stage;
    Container container;
    QmlTemplateSource source{stage.engine};
    QStringList troubles;
};

/// A part that asks for something of its own can only be made by the templates that hold it.
bool IsPartOfOthers(const QString& path)
{
    QFile file(path);
    // Exactly four spaces stand for the root's own properties; one nested eight deep does not
    // match.
    return file.open(QIODevice::ReadOnly) &&
           QString::fromUtf8(file.readAll())
               .contains(QRegularExpression("^    required property", QRegularExpression::MultilineOption));
}

TEST_F(TemplatesTest, EveryTemplateCanBeMade)
{
    int count = 0;
    for (const char* module : {":/Engine", ":/Foundation", ":/Screens"})
        for (QDirIterator files(module, {"*.qml"}, QDir::Files, QDirIterator::Subdirectories); files.hasNext();)
        {
            const QString path = files.next();
            if (path.endsWith("/Theme.qml") || IsPartOfOthers(path))
                continue;
            QQmlComponent component(&stage.engine, QUrl("qrc" + path));
            EXPECT_EQ(Make(component).join("\n").toStdString(), "") << qUtf8Printable(path);
            ++count;
        }
    // An empty walk would pass without checking anything, so the number made is held to a floor.
    EXPECT_GT(count, 50) << "most templates were not even found";
}

TEST_F(TemplatesTest, AMissingElementIsCalledByItsName)
{
    QQmlComponent component(&stage.engine);
    component.setData("import QtQuick\nimport Foundation\nConfirmPopupView {}", {});
    EXPECT_TRUE(Make(component).join("").contains("Required property yesButton was not initialized"));
}
}
