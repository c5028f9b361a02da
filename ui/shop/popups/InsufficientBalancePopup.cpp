#include "ui/shop/popups/InsufficientBalancePopup.h"

#include "foundation/screens/UIFactory.h"

const DeclaredScreen<InsufficientBalancePopupPresenter> declared;

void InsufficientBalancePopupView::OnCreated()
{
    clicks += payButton->Clicked.Subscribe([this] { PayClicked.Raise(); });
    clicks += cancelButton->Clicked.Subscribe([this] { CancelClicked.Raise(); });
}

void InsufficientBalancePopupPresenter::OnInitialize()
{
    InsufficientBalancePopupView& view = GetView();
    const ConversionQuote& quote = Model().Quote;
    view.SetBlurRequested(false);
    view.SetShortfall(quote.Shortfall);
    view.SetCurrencyIcon(Model().CurrencyIcon);
    view.SetCoinCost(quote.CoinCost);
    binder.Clear();
    binder.Bind(CurrencyKey::Coin, quote.CoinCost,
                [this](bool canAfford) { GetView().SetCoinCostAffordable(canAfford); });
}

void InsufficientBalancePopupPresenter::OnOpen()
{
    PresenterBase::OnOpen();
    whileOpen += GetView().PayClicked.Subscribe([this] {
        if (const auto pay = Model().PayAction)
            pay();
        Hide();
    });
    whileOpen += GetView().CancelClicked.Subscribe([this] { Hide(); });
    whileOpen += wallet.Changed().Subscribe([this](const CurrencyState&) { ShowCoinBalance(); });
    ShowCoinBalance();
}

void InsufficientBalancePopupPresenter::ShowCoinBalance()
{
    const CurrencyAmount* coins = wallet.Current()->TryGet(QStringLiteral("coin"));
    GetView().SetCoinBalance(coins ? coins->Value : 0);
}
