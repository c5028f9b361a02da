#pragma once

#include "engine/events/Event.h"
#include "engine/log/IRestLogger.h"
#include "engine/preferences/IPreferences.h"

#include <optional>

enum class MainMenuTab
{
    Club = 0,
    Squad = 1,
    Play = 2,
    Pack = 3,
    Store = 4,
};

/// Where the store should scroll to when it opens.
struct StoreScrollRequest
{
    QString SectionCode;
    bool Highlight = false;
    std::optional<QString> EntryPoint;
    friend bool operator==(const StoreScrollRequest&, const StoreScrollRequest&) = default;
};

/// Asks for a tab from anywhere in the game. While the menu is closed, open its page instead.
class MainMenuNavigator
{
public:
    Event<MainMenuTab, const std::optional<StoreScrollRequest>&> TabRequested;

    void RequestTab(MainMenuTab tab, const std::optional<StoreScrollRequest>& storeScrollRequest = {})
    {
        TabRequested.Raise(tab, storeScrollRequest);
    }
    bool IsOpen() const { return isOpen; }
    void SetOpen(bool value) { isOpen = value; }

private:
    bool isOpen = false;
};

/// Reminds a club without a phone number once a day, by the calendar of the device.
class ClubPhoneReminder
{
public:
    static constexpr const char* SeenDayPrefsKey = "ClubPhoneReminder.SeenDay";
    static constexpr const char* DayFormat = "yyyy-MM-dd";

    ClubPhoneReminder(IPreferences& preferences, IRestLogger& logger) : preferences(preferences), logger(logger) {}
    bool IsDueToday() const { return preferences.GetString(SeenDayPrefsKey) != Today(); }
    void MarkSeenToday();
    QString Today() const;

private:
    IPreferences& preferences;
    IRestLogger& logger;
};
