#include "startup/SoleGame.h"

#include <QFile>

#include <cerrno>

#include <fcntl.h>
#include <sys/file.h>

bool ClaimFolder(const QDir& folder)
{
    // A written process id would shut a killed game out for good where every start gets the same one, as in a sandbox.
    const int file = open(QFile::encodeName(folder.filePath(QStringLiteral("running"))).constData(),
                          O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    // Where nothing can be locked, playing matters more.
    return file < 0 || flock(file, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK;
}
