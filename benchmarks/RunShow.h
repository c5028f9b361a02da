#pragma once

#include <QProcess>

/// What a program prints that shows something as phones without a quick graphics card draw it: in a real window, drawn
/// by a program that stands in for one.
inline QByteArray RunShow(const char* program, const QStringList& arguments = {})
{
    QProcess show;
    QProcessEnvironment environment = QProcessEnvironment::systemEnvironment();
    environment.remove("QT_QPA_PLATFORM");
    environment.remove("QT_QUICK_BACKEND");
    show.setProcessEnvironment(environment);
    show.start(program, arguments);
    show.waitForFinished(120'000);
    return show.readAllStandardOutput();
}
