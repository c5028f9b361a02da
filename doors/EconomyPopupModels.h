/*
 * Carries the data for three popups: an offer of a missing currency for coins, a coin shop and an
 * energy refill. The first two have builders that create their model on construction, fill it
 * through chained setters and hand it out from Build(). The energy popup takes no input and has no
 * builder.
 */
#pragma once

#include "foundation/screens/PresenterBase.h"
#include "services/economy/ConversionQuote.h"

/// Offers what is missing of a currency for coins. It only asks: whoever opens it converts.
class InsufficientBalancePopupDataModel : public DataModelBase
{
public:
    static constexpr const char* ADDRESS = "Popup/InsufficientBalance";
    InsufficientBalancePopupDataModel() : DataModelBase(ADDRESS) {}
    ConversionQuote Quote;
    QString CurrencyIcon; // a resource
    // Empty until OnPay() sets it, and calling an empty std::function throws, so test it first.
    std::function<void()> PayAction;
};
class InsufficientBalancePopupBuilder : public BuilderBase
{
public:
    InsufficientBalancePopupBuilder() : BuilderBase(std::make_shared<InsufficientBalancePopupDataModel>()) {}
    InsufficientBalancePopupBuilder& SetQuote(ConversionQuote quote)
    {
        Model().Quote = std::move(quote);
        return *this;
    }
    InsufficientBalancePopupBuilder& SetCurrencyIcon(const QString& icon)
    {
        Model().CurrencyIcon = icon;
        return *this;
    }
    InsufficientBalancePopupBuilder& OnPay(std::function<void()> payAction)
    {
        Model().PayAction = std::move(payAction);
        return *this;
    }
    // Returns the object the setters write to, not a copy, so a setter called afterwards still
    // changes the model already handed out.
    DataModelPointer Build() override { return DataModel; }

private:
    InsufficientBalancePopupDataModel& Model() const
    {
        // The cast is unchecked; it holds because the constructor gave BuilderBase exactly this
        // type.
        return static_cast<InsufficientBalancePopupDataModel&>(*DataModel);
    }
};

/// Sells coins until there are as many as needed.
class MiniShopPopupDataModel : public DataModelBase
{
public:
    static constexpr const char* ADDRESS = "Popup/MiniShop";
    MiniShopPopupDataModel() : DataModelBase(ADDRESS) {}
    qint64 RequiredCoins = 0;
};
class MiniShopPopupBuilder : public BuilderBase
{
public:
    MiniShopPopupBuilder() : BuilderBase(std::make_shared<MiniShopPopupDataModel>()) {}
    MiniShopPopupBuilder& SetRequiredCoins(qint64 coins)
    {
        static_cast<MiniShopPopupDataModel&>(*DataModel).RequiredCoins = coins;
        return *this;
    }
    DataModelPointer Build() override { return DataModel; }
};

/// Refills energy.
class EnergyPopupDataModel : public DataModelBase
{
public:
    static constexpr const char* ADDRESS = "Popup/Energy";
    EnergyPopupDataModel() : DataModelBase(ADDRESS) {}
};
