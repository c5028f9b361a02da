#pragma once

#include "foundation/screens/PopupFlow.h"

enum class NavConfirmChoice
{
    None, // The question was closed without an answer.
    Yes,
    No,
};

/// Asks a player who is leaving whether his changes of the squad shall be saved.
Task<NavConfirmChoice> AskAboutChangesAsync(PopupFlow& popups);
