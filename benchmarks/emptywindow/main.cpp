#include <QGuiApplication>
#include <QQuickWindow>

#include <cstdio>

/// The least that any game with Qt Quick starts with: what the launch of Tolvar is measured against.
int main(int argc, char** argv)
{
    QGuiApplication application(argc, argv);
    QQuickWindow window;
    window.resize(900, 1950);
    QObject::connect(&window, &QQuickWindow::frameSwapped, [] {
        std::puts("First frame");
        std::fflush(stdout);
    });
    window.show();
    return application.exec();
}
