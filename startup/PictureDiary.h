#pragma once

#include "startup/Game.h"

/// Where nobody can look at a screen, the game leaves a picture of every new thing that it shows.
class PictureDiary
{
public:
    PictureDiary(GameWindow& window, GameHost& host, QString folder);

private:
    void Look();

    GameWindow& window;
    GameHost& host;
    QString folder;
    QString seen;
    QString pictured;
    double since = 0;
    int number = 0;
};
