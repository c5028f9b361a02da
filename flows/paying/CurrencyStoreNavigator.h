#pragma once

#include "doors/MainMenu.h"
#include "foundation/screens/PageFlow.h"
#include "foundation/screens/PopupFlow.h"

/// Leads to where a currency is sold. Keys are those of the wallet ("money").
class CurrencyStoreNavigator
{
public:
    CurrencyStoreNavigator(PageFlow& pages, PopupFlow& popups, MainMenuNavigator& menu, IRestLogger& logger)
        : pages(pages), popups(popups), menu(menu), logger(logger)
    {
    }

    bool HasDestination(const QString& currencyKey) const;
    /// The section of the store, if any.
    static std::optional<QString> TryMapToSection(const QString& currencyKey);
    /// Ends when the player is there; for energy, when its popup has closed. `entryPoint` tells the analytics where he
    /// came from.
    Task<> GoToAsync(QString currencyKey, QString entryPoint);

private:
    PageFlow& pages;
    PopupFlow& popups;
    MainMenuNavigator& menu;
    IRestLogger& logger;
};
