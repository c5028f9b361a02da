#include "engine/look/Look.h"

#include <QDirIterator>
#include <QFontDatabase>
#include <QGuiApplication>
#include <QQmlEngine>

// The linker drops a static library's module that nobody names.
void qml_register_types_Engine();

void PrepareLook(QQmlEngine& engine)
{
    static const bool once = [] {
        qml_register_types_Engine();
        QDirIterator fonts(QStringLiteral(":/fonts"));
        while (fonts.hasNext())
            QFontDatabase::addApplicationFont(fonts.next());
        QGuiApplication::setFont(QFont(QStringLiteral("Vazirmatn")));
        return true;
    }();
    Q_UNUSED(once);
    engine.addImportPath(QStringLiteral("qrc:/"));
}
