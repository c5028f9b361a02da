/*
 * Registers the fonts and QML types once in the process, and gives each QML engine the path where
 * it finds the templates.
 */
#include "engine/look/Look.h"

#include <QDirIterator>
#include <QFontDatabase>
#include <QGuiApplication>
#include <QQmlEngine>
#include <QQmlProperty>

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

void LayOutRightToLeft(QObject* root)
{
    // The attached property is looked up through the imports of the root's own QML context, so the
    // root must come from a QML file.
    for (const char* property : {"LayoutMirroring.enabled", "LayoutMirroring.childrenInherit"})
        if (!QQmlProperty::write(root, QString::fromLatin1(property), true, qmlContext(root)))
            qWarning("a template that does not import QtQuick cannot be laid out from right to left");
}
