#pragma once

#include <QHash>
#include <QString>

#include <optional>
#include <unordered_map>
#include <variant>

/// Small facts that this device keeps between starts, by key. Setting changes memory; `Save` makes it last.
class IPreferences
{
public:
    virtual ~IPreferences() = default;

    virtual bool HasKey(const QString& key) const = 0;
    /// A key that holds another type reads as the default.
    virtual QString GetString(const QString& key, const QString& otherwise = {}) const = 0;
    virtual int GetInt(const QString& key, int otherwise = 0) const = 0;
    virtual double GetFloat(const QString& key, double otherwise = 0) const = 0;
    virtual void SetString(const QString& key, const QString& value) = 0;
    virtual void SetInt(const QString& key, int value) = 0;
    virtual void SetFloat(const QString& key, double value) = 0;
    virtual void DeleteKey(const QString& key) = 0;
    virtual void DeleteAll() = 0;
    /// False when the device refused; the log says why.
    virtual bool Save() = 0;
};

/// Preferences that end with the process.
class MemoryPreferences : public IPreferences
{
public:
    using Value = std::variant<QString, int, double>;

    bool HasKey(const QString& key) const override { return values.contains(key); }
    QString GetString(const QString& key, const QString& otherwise = {}) const override { return Get(key, otherwise); }
    int GetInt(const QString& key, int otherwise = 0) const override { return Get(key, otherwise); }
    double GetFloat(const QString& key, double otherwise = 0) const override { return Get(key, otherwise); }
    void SetString(const QString& key, const QString& value) override { values[key] = value; }
    void SetInt(const QString& key, int value) override { values[key] = value; }
    void SetFloat(const QString& key, double value) override { values[key] = value; }
    void DeleteKey(const QString& key) override { values.erase(key); }
    void DeleteAll() override { values.clear(); }
    bool Save() override { return true; }

protected:
    std::unordered_map<QString, Value> values;

private:
    template <class T>
    T Get(const QString& key, const T& otherwise) const
    {
        const auto found = values.find(key);
        const T* value = found == values.end() ? nullptr : std::get_if<T>(&found->second);
        return value ? *value : otherwise;
    }
};
