#pragma once

#include "engine/json/Json.h"

#include <QSqlDatabase>
#include <QSqlQuery>
#include <QVariant>

#include <map>
#include <memory>
#include <optional>
#include <vector>

/// One row of an answer, by its columns' names.
class Row
{
public:
    explicit Row(std::map<QString, QVariant> values) : values(std::move(values)) {}
    qint64 Number(const char* name) const { return At(name).toLongLong(); }
    double Real(const char* name) const { return At(name).toDouble(); }
    QString Text(const char* name) const { return At(name).toString(); }
    bool Flag(const char* name) const { return At(name).toInt() != 0; }
    bool IsNull(const char* name) const { return At(name).isNull(); }
    Json Parsed(const char* name) const { return ParseJson(Text(name)); }

private:
    const QVariant& At(const char* name) const { return values.at(QString::fromLatin1(name)); }
    std::map<QString, QVariant> values;
};

/// The server's data in one SQLite file. Every value travels as a bound parameter, never inside the statement.
class Database
{
public:
    explicit Database(const QString& path);
    ~Database();
    Database(const Database&) = delete;

    /// Several statements, without values: a schema.
    void Define(const QString& statements);
    template <class... Values>
    void Run(const char* statement, const Values&... values)
    {
        Execute(statement, {Bound(values)...});
    }
    template <class... Values>
    std::vector<Row> Rows(const char* statement, const Values&... values)
    {
        return Read(Execute(statement, {Bound(values)...}));
    }
    template <class... Values>
    std::optional<Row> First(const char* statement, const Values&... values)
    {
        std::vector<Row> rows = Rows(statement, values...);
        return rows.empty() ? std::nullopt : std::optional(std::move(rows.front()));
    }
    qint64 LastId() const { return lastId; }
    /// How many rows the last change met.
    int Changed() const { return changed; }
    /// Whether anything was changed since the transaction began.
    bool HasWritten() const { return hasWritten; }

    /// All or nothing: what throws takes its changes with it.
    template <class Work>
    auto InTransaction(Work work)
    {
        Begin();
        try
        {
            auto result = work();
            Commit();
            return result;
        }
        catch (...)
        {
            Rollback();
            throw;
        }
    }
    void Begin()
    {
        Run("BEGIN IMMEDIATE");
        hasWritten = false;
    }
    void Commit() { Run("COMMIT"); }
    void Rollback() { Run("ROLLBACK"); }

private:
    static QVariant Bound(const QString& value) { return value; }
    static QVariant Bound(const char* value) { return QString::fromUtf8(value); }
    static QVariant Bound(const QByteArray& value) { return value; }
    static QVariant Bound(const Json& value) { return QString::fromUtf8(WriteJson(value)); }
    static QVariant Bound(std::nullptr_t) { return {}; }
    template <class T>
    static QVariant Bound(const std::optional<T>& value)
    {
        return value ? Bound(*value) : QVariant();
    }
    template <class T>
    requires std::is_arithmetic_v<T> || std::is_enum_v<T>
    static QVariant Bound(T value)
    {
        if constexpr (std::is_floating_point_v<T>)
            return double(value);
        else
            return qint64(value);
    }
    QSqlQuery& Execute(const char* statement, std::vector<QVariant> values);
    static std::vector<Row> Read(QSqlQuery& query);
    void Plain(const char* statement);
    /// A damaged page would let the server start, and fail every player whose data it holds.
    void RefuseDamage(const QString& path);

    QString name;
    QSqlDatabase database;
    std::map<std::string, std::unique_ptr<QSqlQuery>> prepared;
    qint64 lastId = 0;
    int changed = 0;
    bool hasWritten = false;
};
