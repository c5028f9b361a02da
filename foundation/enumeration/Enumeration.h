#pragma once

#include <QString>

#include <cstdlib>
#include <functional>
#include <stdexcept>
#include <typeinfo>
#include <vector>

/// A closed set of named values that are objects, so that each can carry data. A kind lists its own members in order:
///
///     class AdUnitType : public Enumeration {
///     public:
///         using Enumeration::Enumeration;
///         static const AdUnitType Rewarded, Interstitial;
///         static std::vector<const AdUnitType*> Members() { return {&Rewarded, &Interstitial}; }
///     };
class Enumeration
{
public:
    Enumeration() = default;
    Enumeration(int value, QString name) : Value(value), Name(std::move(name)) {}
    Enumeration(const Enumeration&) = delete;
    virtual ~Enumeration() = default;

    const int Value = 0;
    const QString Name;

    virtual QString ToString() const { return Name; }
    /// The same kind and the same value.
    virtual bool Equals(const Enumeration* other) const
    {
        return other && typeid(*this) == typeid(*other) && Value == other->Value;
    }
    virtual int GetHashCode() const { return Value; }
    /// By value, whatever the kinds.
    virtual int CompareTo(const Enumeration& other) const { return (Value > other.Value) - (Value < other.Value); }
    bool operator==(const Enumeration& other) const { return Equals(&other); }

    template <class T>
    static std::vector<const T*> GetAll()
    {
        return T::Members();
    }
    template <class T>
    static const T& FromValue(int value)
    {
        return Parse<T>(QString::number(value), QStringLiteral("value"), [&](const T& m) { return m.Value == value; });
    }
    template <class T>
    static const T& FromName(const QString& name)
    {
        return Parse<T>(name, QStringLiteral("display name"), [&](const T& m) { return m.Name == name; });
    }
    /// The first match; a miss is an error that names what was looked for.
    template <class T>
    static const T& Parse(const QString& value, const QString& description,
                          const std::function<bool(const T&)>& predicate)
    {
        for (const T* member : GetAll<T>())
            if (predicate(*member))
                return *member;
        throw std::invalid_argument(Miss(value, description, typeid(T)));
    }
    static int AbsoluteDifference(const Enumeration& first, const Enumeration& second)
    {
        return std::abs(first.Value - second.Value);
    }

private:
    static std::string Miss(const QString& value, const QString& description, const std::type_info& kind);
};
