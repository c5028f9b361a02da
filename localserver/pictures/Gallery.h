#pragma once

#include <QByteArray>
#include <QImage>
#include <QString>

#include <functional>
#include <map>

/// Every picture that this server has, by category and name. Drawn when somebody asks.
class Gallery
{
public:
    using Draw = std::function<QImage()>;
    using Pictures = std::map<QString, Draw>;

    static const Gallery& Get();
    /// A PNG; empty for an unknown name. From any thread.
    QByteArray Png(const QString& category, const QString& name) const;
    const std::map<QString, Pictures>& All() const { return categories; }

private:
    Gallery();
    std::map<QString, Pictures> categories;
};
