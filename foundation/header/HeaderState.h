#pragma once

#include "engine/events/Event.h"

#include <QString>

#include <set>
#include <utility>

/// Which currencies the header shows, by their wallet keys ("coin"). Every page asks for its own when it opens.
class ICurrencyVisibility
{
public:
    virtual ~ICurrencyVisibility() = default;
    virtual const std::set<QString>& EnabledKeys() const = 0;
    virtual Event<const std::set<QString>&>& Changed() = 0;
    virtual void Set(std::set<QString> enabledKeys) = 0;
};

/// Whether the currency header is drawn above the popups.
class ICurrencyHeaderForeground
{
public:
    virtual ~ICurrencyHeaderForeground() = default;
    virtual bool IsForeground() const = 0;
    virtual Event<bool>& Changed() = 0;
    virtual void Set(bool foreground) = 0;
};

/// Whether the one settings button is shown.
class ISettingsButtonVisibility
{
public:
    virtual ~ISettingsButtonVisibility() = default;
    virtual bool IsVisible() const = 0;
    virtual Event<bool>& Changed() = 0;
    /// Told to everybody on every call, also when nothing changes.
    virtual void Set(bool visible) = 0;
};

class CurrencyVisibilityService : public ICurrencyVisibility
{
public:
    const std::set<QString>& EnabledKeys() const override { return keys; }
    Event<const std::set<QString>&>& Changed() override { return changed; }
    void Set(std::set<QString> enabledKeys) override
    {
        keys = std::move(enabledKeys);
        changed.Raise(keys);
    }

private:
    std::set<QString> keys;
    Event<const std::set<QString>&> changed;
};

class CurrencyHeaderForegroundService : public ICurrencyHeaderForeground
{
public:
    bool IsForeground() const override { return foreground; }
    Event<bool>& Changed() override { return changed; }
    void Set(bool value) override
    {
        foreground = value;
        changed.Raise(value);
    }

private:
    bool foreground = false;
    Event<bool> changed;
};

class SettingsButtonVisibilityService : public ISettingsButtonVisibility
{
public:
    bool IsVisible() const override { return visible; }
    Event<bool>& Changed() override { return changed; }
    void Set(bool value) override
    {
        visible = value;
        changed.Raise(value);
    }

private:
    bool visible = false;
    Event<bool> changed;
};
