#include "ui/mainmenu/play/PlayTab.h"

#include "foundation/screens/UIFactory.h"

const DeclaredScreen<PlayTabPresenter> declared;
