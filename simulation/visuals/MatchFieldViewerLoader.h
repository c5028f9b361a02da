#pragma once

#include "engine/container/Container.h"
#include "engine/log/IRestLogger.h"
#include "simulation/match/IMatchFieldViewer.h"

#include <QPointer>
#include <QQuickItem>

class QQmlEngine;

/// Makes the pitch from its template. The root of the template is an `IMatchFieldViewer`.
class MatchFieldViewerLoader : public IMatchFieldViewerLoader
{
public:
    static constexpr const char* MatchFieldAddress = "Simulation/MatchField";

    MatchFieldViewerLoader(QQmlEngine& engine, Container& container, IRestLogger& logger);
    ~MatchFieldViewerLoader() override { life.Cancel(); }

    /// Where a pitch stands that is made without a parent.
    void SetContainer(QQuickItem* item) { defaultParent = item; }
    Task<MatchFieldViewerPointer> CreateAsync(QQuickItem* parent, CancellationToken token) override;

private:
    QQmlEngine& engine;
    Container& container;
    IRestLogger& logger;
    QPointer<QQuickItem> defaultParent;
    CancellationSource life;
};
