/*
 * Paints the pictures of many screens into one image, as a grid with a caption under each. Read
 * takes the screen names and file names from a text page and loads and scales the pictures, Draw
 * lays them out, and main saves the sheet and turns the outcome into the exit code. A screen
 * without a picture is reported and leaves no hole, since the next one takes its place.
 */
#include "engine/look/Look.h"

#include <QCommandLineParser>
#include <QDir>
#include <QGuiApplication>
#include <QPainter>
#include <QQmlEngine>

#include <cstdio>

// Puts the pictures of all screens side by side: whoever changes one sees whether it still is a sister of the others.

namespace {
// With the gap and the caption, one step in the grid is 344 across and 769 down.
const QSize cell(320, 693);
const int gap = 24;
const int caption = 52;
const int columns = 13;

struct Screen
{
    QString Name;
    QImage Picture;
};

/// What each line of the page names and was drawn; the others are said aloud.
std::vector<Screen> Read(const QString& page, const QDir& pictures)
{
    std::vector<Screen> screens;
    QFile file(page);
    // qFatal ends the program, so the code below can count on an open file.
    if (!file.open(QIODevice::ReadOnly))
        qFatal("There is no %s", qUtf8Printable(page));
    for (const QString& line : QString::fromUtf8(file.readAll()).split('\n', Qt::SkipEmptyParts))
    {
        const QStringList words = line.split(' ', Qt::SkipEmptyParts);
        // A line needs exactly two words, so a screen name with a space in it would be skipped
        // without a message.
        if (line.startsWith('#') || words.size() != 2)
            continue;
        // The image is null both when the file is missing and when it cannot be read as a picture.
        const QImage picture(pictures.filePath(words[1] + ".png"));
        if (picture.isNull())
            std::printf("No picture yet of %s: %s.png\n", qUtf8Printable(words[0]), qUtf8Printable(words[1]));
        else
            screens.push_back({words[0], picture.scaled(cell, Qt::KeepAspectRatio, Qt::SmoothTransformation)});
    }
    return screens;
}

QImage Draw(const std::vector<Screen>& screens)
{
    // Rounds up: 13 screens give 25 / 13 = 1 row, 14 give 26 / 13 = 2, and none give 0, which
    // leaves a sheet one gap high.
    const int rows = (int(screens.size()) + columns - 1) / columns;
    QImage sheet(gap + columns * (cell.width() + gap), gap + rows * (cell.height() + caption + gap),
                 QImage::Format_RGB32);
    sheet.fill(QColor(24, 30, 44));
    QPainter painter(&sheet);
    painter.setRenderHint(QPainter::TextAntialiasing);
    QFont font = QGuiApplication::font();
    font.setPixelSize(24);
    painter.setFont(font);
    painter.setPen(QColor(210, 220, 235));
    for (int i = 0; i < int(screens.size()); ++i)
    {
        // Screen 14 stands in column 1 of row 1, at x = 24 + 344 = 368 and y = 24 + 769 = 793.
        const QPoint corner(gap + i % columns * (cell.width() + gap),
                            gap + i / columns * (cell.height() + caption + gap));
        painter.drawImage(corner, screens[i].Picture);
        painter.drawText(QRect(corner + QPoint(0, cell.height()), QSize(cell.width(), caption)), Qt::AlignCenter,
                         screens[i].Name);
    }
    return sheet;
}
}

int main(int argc, char** argv)
{
    // Has to come before the application is built, because Qt picks its platform there. With this
    // one no display is needed.
    qputenv("QT_QPA_PLATFORM", "offscreen");
    QGuiApplication application(argc, argv);
    QCommandLineParser options;
    options.setApplicationDescription("Puts the pictures of all screens on one sheet.");
    options.addHelpOption();
    options.addPositionalArgument("pictures", "The folder with the pictures that the tests have written.");
    options.addPositionalArgument("sheet", "Where the sheet goes.");
    options.process(application);
    if (options.positionalArguments().size() != 2)
        options.showHelp(1);
    QQmlEngine engine;
    // Must run before Draw, which takes its font from the application.
    PrepareLook(engine); // for its font
    const QImage sheet = Draw(Read(TOLVAR_SCREENS, options.positionalArguments()[0]));
    return sheet.save(options.positionalArguments()[1]) ? 0 : 1;
}
