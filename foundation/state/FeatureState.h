#pragma once

#include "engine/events/Event.h"

#include <QString>

#include <utility>

/// The root of a feature that lives beside the screens.
class FeatureMain
{
public:
    virtual ~FeatureMain() = default;
    virtual bool IsFeatureOn() const = 0;
    virtual bool IsInitialized() const = 0;
};

/// A plain object whose properties say so when they really change. A derived state gives each property a setter of the
/// form `SetField(clubName, value, "ClubName")`.
class FeatureState
{
public:
    virtual ~FeatureState() = default;

    /// The sender and the changed property's name.
    Event<FeatureState&, const QString&> PropertyChanged;

    bool IsFeatureOn() const { return isFeatureOn; }
    void SetIsFeatureOn(bool value) { SetField(isFeatureOn, value, QStringLiteral("IsFeatureOn")); }

protected:
    /// False, and silent, when the value is the same already.
    template <class T>
    bool SetField(T& field, T value, const QString& propertyName)
    {
        if (field == value)
            return false;
        field = std::move(value);
        OnPropertyChanged(propertyName);
        return true;
    }
    virtual void OnPropertyChanged(const QString& propertyName) { PropertyChanged.Raise(*this, propertyName); }

private:
    bool isFeatureOn = true;
};
