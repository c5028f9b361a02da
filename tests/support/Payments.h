#pragma once

#include "server/payments/PaidCalls.h"
#include "tests/support/FakeLogger.h"

/// The rules of paying for a test whose server is a fake.
struct Payments
{
    FakeLogger logger;
    SeededRandom random{1};
    AlwaysOnlineConnectivityService connectivity;
    FreshFacts facts{connectivity, random, logger};
    PaidCalls paid{facts, nullptr};
};
