/*
 * Sends each tap on a currency section to the store navigator, without waiting for it to finish.
 */
#include "ui/currency/CurrencyHeaderNavigation.h"

#include "ui/currency/CurrencyHeader.h"

// The handler keeps references to the navigator and the logger, so both must outlive this
// controller.
CurrencyHeaderNavigationController::CurrencyHeaderNavigationController(CurrencyHeaderView& header,
                                                                       CurrencyStoreNavigator& storeNavigator,
                                                                       IRestLogger& logger)
    : QObject(&header), taps(header.CurrencyTapped.Subscribe([&storeNavigator, &logger](const QString& key) {
          logger.Info("[CurrencyHeader] Tapped '" + key + "'.");
          Forget(storeNavigator.GoToAsync(key, QStringLiteral("CurrencyHeaderTap")));
      }))
{
}
