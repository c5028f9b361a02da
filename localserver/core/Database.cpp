/*
 * Opens one SQLite file under a connection name of its own, looks for damage before anything else,
 * and runs statements on it. Statements with values are prepared once for each distinct text,
 * kept, and bound anew at every run. An answer is read out whole into rows, so that the kept query
 * is free again when the caller gets them. What SQLite refuses comes out as a `std::runtime_error`
 * with its text.
 */
#include "localserver/core/Database.h"

#include <QFile>
#include <QSqlError>
#include <QSqlRecord>
#include <QUuid>

#include <stdexcept>

namespace {
// What SQLite calls damage.
constexpr int corrupt = 11;
constexpr int noDatabase = 26;

[[noreturn]] void Throw(const QString& what, const QSqlError& error)
{
    throw std::runtime_error((what + ": " + error.text()).toStdString());
}
}

Database::Database(const QString& path)
    : name(QUuid::createUuid().toString()), database(QSqlDatabase::addDatabase(QStringLiteral("QSQLITE"), name))
{
    // It holds the key that signs all tokens. What SQLite puts beside it gets the same rights.
    if (QFile file(path); file.open(QIODevice::ReadWrite))
        file.setPermissions(QFileDevice::ReadOwner | QFileDevice::WriteOwner);
    database.setDatabaseName(path);
    if (!database.open())
        Throw("The data file cannot be opened, " + path, database.lastError());
    // Looked at before the switch to WAL, which can write to the file.
    RefuseDamage(path);
    // Nothing that was committed is lost, neither with the process nor with the power.
    Plain("PRAGMA journal_mode = WAL");
    Plain("PRAGMA synchronous = FULL");
    // SQLite leaves foreign keys unchecked unless each connection asks for them.
    Plain("PRAGMA foreign_keys = ON");
    // A lock held by another connection is waited for up to 5 seconds before a statement fails.
    Plain("PRAGMA busy_timeout = 5000");
}

Database::~Database()
{
    // Queries and handle must be gone before `removeDatabase`, or Qt finds the connection still in
    // use.
    prepared.clear();
    database.close();
    database = {};
    QSqlDatabase::removeDatabase(name);
}

void Database::RefuseDamage(const QString& path)
{
    QSqlQuery query(database);
    const bool isRead = query.exec(QStringLiteral("PRAGMA quick_check(1)")) && query.next();
    // The low byte is the basic code: 267, which is 256 + 11, comes down to 11.
    const int error = query.lastError().nativeErrorCode().toInt() & 0xff; // The rest tells details.
    const bool isDamaged = error == corrupt || error == noDatabase;
    // The check answers "ok" or its first finding. If it couldn't run, only the two damage codes
    // count as damage; another failure, such as a lock, does not.
    const QString found = isRead ? query.value(0).toString() : isDamaged ? query.lastError().text() : "ok";
    if (found != "ok")
        throw std::runtime_error(("The data file is damaged, " + path + ": " + found).toStdString());
}

void Database::Define(const QString& statements)
{
    // The text is cut at every semicolon, so none may stand inside a string or a trigger's body.
    for (const QString& statement : statements.split(';'))
        if (!statement.trimmed().isEmpty())
            Plain(statement.toUtf8());
}

void Database::Plain(const char* statement)
{
    QSqlQuery query(database);
    if (!query.exec(QString::fromUtf8(statement)))
        Throw(QString::fromUtf8(statement), query.lastError());
}

QSqlQuery& Database::Execute(const char* statement, std::vector<QVariant> values)
{
    auto& query = prepared[statement];
    if (!query)
    {
        query = std::make_unique<QSqlQuery>(database);
        query->setForwardOnly(true);
        if (!query->prepare(QString::fromUtf8(statement)))
        {
            const QSqlError error = query->lastError();
            // The slot goes, so that the next call prepares anew. It owns the query, hence the
            // error is copied first.
            prepared.erase(statement);
            Throw(QString::fromUtf8(statement), error);
        }
    }
    for (int i = 0; i < int(values.size()); ++i)
        query->bindValue(i, values[std::size_t(i)]);
    if (!query->exec())
        Throw(QString::fromUtf8(statement), query->lastError());
    // An UPDATE that meets no row counts as written too. So does BEGIN itself, which is why
    // `Begin` clears the flag after running it.
    if (!query->isSelect())
    {
        lastId = query->lastInsertId().toLongLong();
        changed = query->numRowsAffected();
        hasWritten = true;
    }
    return *query;
}

std::vector<Row> Database::Read(QSqlQuery& query)
{
    std::vector<Row> rows;
    const QSqlRecord record = query.record();
    while (query.next())
    {
        std::map<QString, QVariant> values;
        for (int i = 0; i < record.count(); ++i)
            values.emplace(record.fieldName(i), query.value(i));
        rows.emplace_back(std::move(values));
    }
    // Ends the read, so that the kept statement holds no lock, but leaves it prepared.
    query.finish();
    return rows;
}
