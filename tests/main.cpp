/*
 * Starts Qt, runs the Google tests from the folder of their own binary and returns their result as
 * the exit code.
 */
#include <QDir>
#include <QGuiApplication>

#include <gtest/gtest.h>

int main(int argc, char** argv)
{
    qputenv("ALSOFT_DRIVERS", "null"); // A test needs no sound card.
    if (qEnvironmentVariableIsEmpty("QT_QPA_PLATFORM"))
        qputenv("QT_QPA_PLATFORM", "offscreen");
    // Qt picks its platform here, so the variable has to be set before.
    QGuiApplication application(argc, argv);
    QDir::setCurrent(QCoreApplication::applicationDirPath());
    testing::InitGoogleTest(&argc, argv);
    return RUN_ALL_TESTS();
}
