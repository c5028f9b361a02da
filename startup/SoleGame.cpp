#include "startup/SoleGame.h"

#include <QFile>

#include <cerrno>
#include <thread>

#include <fcntl.h>
#include <sys/file.h>

bool ClaimFolder(const QDir& folder)
{
    // A written process id would shut a killed game out for good where every start gets the same one, as in a sandbox.
    const int file = open(QFile::encodeName(folder.filePath(QStringLiteral("running"))).constData(),
                          O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    if (file < 0)
        return true; // Where nothing can be locked, playing matters more.
    // Who closes the game and opens it again at once may meet the last one on its way out.
    for (int tries = 40; flock(file, LOCK_EX | LOCK_NB) != 0; --tries)
    {
        if (errno != EWOULDBLOCK)
            return true;
        if (tries == 0)
            return false;
        std::this_thread::sleep_for(std::chrono::milliseconds(50));
    }
    return true;
}
