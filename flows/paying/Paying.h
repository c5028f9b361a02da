#pragma once

#include "flows/paying/ICurrencyGainEffect.h"
#include "flows/paying/IInsufficientCurrencyPrompt.h"
#include "server/payments/PaidCalls.h"
#include "services/analytics/RevenueReporters.h"
#include "services/economy/Affordability.h"

/// What whoever takes the player's currencies needs, from the question whether he has enough to the report.
struct Paying
{
    PaidCalls& paid;
    PurchaseAffordability& affordability;
    IInsufficientCurrencyPrompt& shortfall;
    ICurrencyGainEffect& gains;
    ICurrencyResourceEventReporter& resources;
};
