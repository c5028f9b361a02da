#pragma once

#include "engine/events/Event.h"

/// The phone's back key. The window presses it. A page that answers it listens while it is open, and lets an open popup
/// go first:
///
///     backKey.Pressed.Subscribe([this] {
///         if (!popupFlow.TryCloseActive())
///             pageFlow.GoBack();
///     });
class BackKey
{
public:
    Event<> Pressed;
};
