#include "engine/tasks/Cancellation.h"

#include <QObject>

namespace {
class LifeWatch : public QObject
{
public:
    explicit LifeWatch(QObject* watched) : QObject(watched) {}
    ~LifeWatch() override { source.Cancel(); }
    CancellationSource source;
};
}

CancellationToken CancellationToken::Of(QObject* object)
{
    for (QObject* child : object->children())
        if (const auto* watch = dynamic_cast<LifeWatch*>(child))
            return watch->source.Token();
    return (new LifeWatch(object))->source.Token();
}
