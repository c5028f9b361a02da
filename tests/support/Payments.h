#pragma once

#include "server/payments/PaidCalls.h"
#include "tests/support/FakeLogger.h"
#include "tests/support/FakeNotifier.h"

/// The rules of paying for a test whose server is a fake.
struct Payments
{
    FakeLogger logger;
    SeededRandom random{1};
    FakeNotifier notifier;
    AlwaysOnlineConnectivityService connectivity;
    FreshFacts facts{connectivity, random, logger, notifier};
    PaidCalls paid{facts, notifier, nullptr};
};
