#pragma once

#include "engine/preferences/IPreferences.h"

/// Counts on this device how many adverts were watched within some hours, for who wants to cap them. The hours begin
/// with the first question, and anew whenever they are over.
class VideoAdRepository
{
public:
    VideoAdRepository(IPreferences& preferences, int maxVideoViewCount, int windowDurationHours)
        : preferences(preferences), maxVideoViewCount(maxVideoViewCount), windowDurationHours(windowDurationHours)
    {
    }
    bool CanWatch();
    void Increase();
    void Reset();
    int GetCurrentCount() const;
    /// Not saved by itself.
    void SetCurrentCount(int count);
    /// Seconds since 1970.
    qint64 GetLastCheckTime();
    /// Not saved by itself.
    void UpdateLastCheckTime();

private:
    IPreferences& preferences;
    int maxVideoViewCount;
    int windowDurationHours;
};
