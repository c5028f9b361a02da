#pragma once

#include <QString>

class PresenterBase;

enum class PanelKind
{
    Page = 0,
    Popup = 1,
    Tab = 2,
};

/// Hears of every screen that the flows hand out, to measure how long players look at it.
class IPanelVisitTracker
{
public:
    virtual ~IPanelVisitTracker() = default;
    virtual void Register(PresenterBase* presenter, PanelKind kind, const QString& address) = 0;
};
