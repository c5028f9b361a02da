#include "assets/sounds/SoundFiles.h"

#include <QResource>

// Megabytes of music as C++ text would take the compiler a minute, so the linker carries them as they are.
asm(".pushsection .rodata\n"
    ".balign 16\n"
    "tolvar_sounds: .incbin \"" TOLVAR_SOUNDS "\"\n"
    ".popsection\n");
extern "C" const unsigned char tolvar_sounds[];

QString SoundFile(const QString& name)
{
    static const bool registered = QResource::registerResource(tolvar_sounds);
    return registered ? ":/sounds/" + name + ".ogg" : QString();
}
