/*
 * Hashes the system's machine id behind a fixed prefix with SHA-256, giving 64 small hex digits.
 */
#include "foundation/device/DeviceUniqueIdentifier.h"

#include <QCryptographicHash>
#include <QSysInfo>

QString DeviceUniqueIdentifier()
{
    const QByteArray machine = QSysInfo::machineUniqueId();
    if (machine.isEmpty())
        return QStringLiteral("n/a");
    return QString::fromLatin1(QCryptographicHash::hash("tolvar " + machine, QCryptographicHash::Sha256).toHex());
}
