#pragma once

#include "doors/EconomyPopupModels.h"
#include "engine/elements/ButtonElement.h"
#include "engine/elements/ImageElement.h"
#include "engine/elements/TextElement.h"
#include "foundation/screens/PopupViewBase.h"
#include "services/economy/Affordability.h"

class InsufficientBalancePopupView : public PopupViewBase
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(TextElement, shortfallText)
    ELEMENT(ImageElement, currencyIcon)
    ELEMENT(ButtonElement, payButton)
    ELEMENT(TextElement, coinCostText)
    ELEMENT(ButtonElement, cancelButton)
    ELEMENT(TextElement, coinBalanceText)
    Q_PROPERTY(QColor affordableColor MEMBER affordableColor)
    Q_PROPERTY(QColor unaffordableColor MEMBER unaffordableColor)
public:
    Event<> PayClicked;
    Event<> CancelClicked;

    void SetShortfall(qint64 amount) { shortfallText->SetText(QString::number(amount)); }
    void SetCurrencyIcon(const QString& icon) { currencyIcon->SetSource(icon); }
    void SetCoinCost(qint64 coins) { coinCostText->SetText(QString::number(coins)); }
    void SetCoinBalance(qint64 coins) { coinBalanceText->SetText(QString::number(coins)); }
    void SetCoinCostAffordable(bool canAfford)
    {
        coinCostText->SetColor(canAfford ? affordableColor : unaffordableColor);
    }

protected:
    void OnCreated() override;

private:
    QColor affordableColor = Qt::white;
    QColor unaffordableColor = QColor::fromRgbF(1, 0.23F, 0.23F);
    Subscriptions clicks;
};

/// Paying with too few coins is allowed: whoever asked then sells some.
class InsufficientBalancePopupPresenter
    : public Presenter<InsufficientBalancePopupView, InsufficientBalancePopupDataModel>
{
public:
    InsufficientBalancePopupPresenter(PurchaseAffordability& affordability, WalletService& wallet)
        : wallet(wallet), binder(affordability, wallet)
    {
    }

protected:
    void OnInitialize() override;
    void OnOpen() override;

private:
    void ShowCoinBalance();

    WalletService& wallet;
    AffordabilityBinder binder;
};
