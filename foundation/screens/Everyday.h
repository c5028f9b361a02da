#pragma once

#include "engine/log/IRestLogger.h"
#include "foundation/audio/IAudioService.h"
#include "foundation/audio/SoundCatalog.h"
#include "foundation/popups/loading/ILoadingService.h"
#include "foundation/popups/toast/IToastService.h"
#include "foundation/screens/PageFlow.h"
#include "foundation/screens/PopupFlow.h"

/// What nearly every screen asks for: `struct Services : Everyday { ClubService& clubs; };`
struct Everyday
{
    IRestLogger& logger;
    IToastService& toasts;
    PopupFlow& popups;
    PageFlow& pages;
    ILoadingService& loading;
    IAudioService& audio;
    const SoundCatalog& sounds;
};
