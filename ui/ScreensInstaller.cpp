#include "ui/ScreensInstaller.h"

#include "ui/popups/PopupsInstaller.h"

// The linker drops a static library's module that nobody names.
void qml_register_types_Screens();

void ScreensInstaller::InstallBindings(Container& container)
{
    static const bool once = (qml_register_types_Screens(), true);
    Q_UNUSED(once);
    PopupsInstaller::InstallBindings(container);
}
