/*
 * Words the error that Parse throws; a single arg call leaves "%2" inside a value alone.
 */
#include "foundation/enumeration/Enumeration.h"

#include "engine/log/EngineLog.h"

std::string Enumeration::Miss(const QString& value, const QString& description, const std::type_info& kind)
{
    return QStringLiteral("'%1' is not a valid %2 in %3").arg(value, description, TypeName(kind)).toStdString();
}
