#pragma once

#include "server/errors/GameServerExceptions.h"

/// Whether the server has decided. Of a reply that never came, or could not be read, nobody knows; nor of one with a
/// status from 500 on.
inline bool IsAnswer(const GameServerError& refusal)
{
    return !refusal.IsNetwork() && (refusal.StoodInReply || (refusal.Code != GameServerError::CODE_CLIENT &&
                                                             refusal.Code != GameServerServerException::CODE_INTERNAL));
}
