#pragma once

#include "tests/startup/journeys/SeasonPlayer.h"

/// Goes through the whole game as a curious child does: taps every button that can be tapped, looks whether anything
/// answers, and comes back. What opens is gone through in the same way. Of a list he tries
/// the first few; what costs real effort to undo he leaves alone.
class DoorTrial
{
public:
    explicit DoorTrial(SeasonPlayer& player) : player(player) {}

    /// Begins at the tab of the menu that is open now. `opens` brings it back whenever he has gone astray.
    void GoesThrough(const std::function<bool()>& opens);

    /// Buttons at which nothing ever happened, each with its screen.
    std::vector<QString> Silent() const;
    /// Screens out of which no button and no key led.
    const std::vector<QString>& Traps() const { return traps; }
    int Tried() const { return int(doors.size()); }

private:
    struct Door
    {
        QString Name; // with its screen
        QPointer<ButtonElement> Button;
    };
    /// What can be seen at one moment, each item with all that it shows.
    struct Glimpse
    {
        std::unordered_map<const QQuickItem*, std::size_t> Items;
        QStringList Screens;
        qsizetype Outside = 0; // links opened, texts copied

        bool Differs(const Glimpse& other, const std::set<const QQuickItem*>& restless) const;
    };

    void GoesThrough(const std::function<bool()>& opens, int depth);
    std::vector<Door> Doors();
    Glimpse Looks();
    /// What moves by itself says nothing about a tap.
    std::set<const QQuickItem*> Restless();
    bool Answers(const Door& door);
    /// Back to where `where` is in front.
    bool ComesBackTo(const QString& where);
    QString Where();

    SeasonPlayer& player;
    std::map<QString, bool> doors; // and whether each has answered
    std::vector<QString> traps;
};
