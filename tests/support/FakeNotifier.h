#pragma once

#include "server/errors/Result.h"

#include <QStringList>

/// Keeps what the player was told of the line.
class FakeNotifier : public INetworkErrorNotifier
{
public:
    QStringList told;
    void Notify(const GameServerError& error) override { told << error.Key; }
};
