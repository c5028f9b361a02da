/*
 * Brings the player to where a currency is sold: energy has its own popup, the other known keys a
 * section of the store. GoToAsync closes the open popups first, then turns an open main menu to
 * the store's tab, or opens the menu there with the same request.
 */
#include "flows/paying/CurrencyStoreNavigator.h"

#include "doors/EconomyPopupModels.h"
#include "doors/MainMenu.h"

std::optional<QString> CurrencyStoreNavigator::TryMapToSection(const QString& currencyKey)
{
    static const std::map<QString, QString> sections{{"coin", "coin"},
                                                     {"money", "convert_money"},
                                                     {"token", "convert_token"},
                                                     {"stamina", "stamina_kit"},
                                                     {"health", "health_kit"}};
    const auto found = sections.find(currencyKey);
    return found == sections.end() ? std::nullopt : std::optional(found->second);
}

bool CurrencyStoreNavigator::HasDestination(const QString& currencyKey) const
{
    // Energy is missing from the map, so it has to be named here as in GoToAsync.
    return currencyKey == "energy" || TryMapToSection(currencyKey);
}

Task<> CurrencyStoreNavigator::GoToAsync(QString currencyKey, QString entryPoint)
{
    // None may hang on over the store.
    while (popups.TryCloseActive())
    {
    }
    if (currencyKey == "energy")
        return popups.ShowAsync(std::make_shared<EnergyPopupDataModel>());
    const std::optional<QString> section = TryMapToSection(currencyKey);
    if (!section)
        logger.Warn("[CurrencyStore] No store section mapped for currency '" + currencyKey + "'.");
    else if (const StoreScrollRequest request{*section, true, entryPoint}; menu.IsOpen())
        menu.RequestTab(MainMenuTab::Store, request);
    else
        return [](Task<PresenterBase*> opening) -> Task<> {
            // Drops the page, as the caller wants a plain Task<>. The task is a parameter and not
            // a capture, so it lives in this coroutine's frame.
            co_await opening;
        }(pages.ShowAsync(std::make_shared<MainMenuPageDataModel>(MainMenuTab::Store, request)));
    return Done();
}
