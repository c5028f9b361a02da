#pragma once

#include "flows/paying/CurrencyStoreNavigator.h"

class CurrencyHeaderView;

/// A tap on a balance in the header leads to where more of it is sold. Lives and dies with the header.
class CurrencyHeaderNavigationController : public QObject
{
public:
    CurrencyHeaderNavigationController(CurrencyHeaderView& header, CurrencyStoreNavigator& storeNavigator,
                                       IRestLogger& logger);

private:
    Subscription taps;
};
