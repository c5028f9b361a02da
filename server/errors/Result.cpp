/*
 * Every new error is built by the four-argument constructor, which settles the code and derives
 * IsRetryable from it. StoodInReply starts empty and is left for others to set.
 */
#include "server/errors/Result.h"

// Only a null code becomes CODE_CLIENT; an empty one stays empty. IsRetryable reads the member
// Code, which is declared and so initialised earlier, and does not follow later changes to it.
GameServerError::GameServerError(QString key, QString code, QString debugMessage, Parameters params)
    : Key(std::move(key)),
      Code(code.isNull() ? CODE_CLIENT : std::move(code)),
      Params(std::move(params)),
      DebugMessage(std::move(debugMessage)),
      IsRetryable(Code == CODE_NETWORK || Code == QStringLiteral("RESOURCE_EXHAUSTED") ||
                  Code == QStringLiteral("INTERNAL"))
{
}
// Both texts are null, so even the unused error inside a successful Result has the code CLIENT.
GameServerError::GameServerError() : GameServerError({}, {}) {}
GameServerError::GameServerError(const GameServerError&) = default;
GameServerError::GameServerError(GameServerError&&) noexcept = default;
GameServerError& GameServerError::operator=(const GameServerError&) = default;
GameServerError& GameServerError::operator=(GameServerError&&) noexcept = default;
GameServerError::~GameServerError() = default;

GameServerError GameServerError::Client(QString key, QString debugMessage)
{
    return GameServerError(std::move(key), CODE_CLIENT, std::move(debugMessage));
}
