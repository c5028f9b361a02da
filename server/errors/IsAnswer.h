#pragma once

#include "server/errors/GameServerExceptions.h"

/// Whether the server has decided. Of a reply that never came, or could not be read, nobody knows; nor of a procedure's
/// error status, or of a sign-in's from 500 on.
inline bool IsAnswer(const GameServerError& refusal)
{
    return !refusal.IsNetwork() &&
           refusal.StoodInReply.value_or(refusal.Code != GameServerError::CODE_CLIENT &&
                                         refusal.Code != GameServerServerException::CODE_INTERNAL);
}
