#include "engine/tasks/Task.h"

#include "engine/log/EngineLog.h"

void detail::ReportLostError(const std::exception_ptr& error)
{
    try
    {
        std::rethrow_exception(error);
    }
    catch (const Cancelled&)
    {
        return;
    }
    catch (...)
    {
    }
    if (onLostError)
        onLostError(error);
    else
        EngineLog::Error(QStringLiteral("Unobserved task error: ") + Describe(error));
}
