#include "server/errors/Result.h"

GameServerError::GameServerError(QString key, QString code, QString debugMessage, Parameters params)
    : Key(std::move(key)),
      Code(code.isNull() ? CODE_CLIENT : std::move(code)),
      Params(std::move(params)),
      DebugMessage(std::move(debugMessage)),
      IsRetryable(Code == CODE_NETWORK || Code == QStringLiteral("RESOURCE_EXHAUSTED") ||
                  Code == QStringLiteral("INTERNAL"))
{
}
