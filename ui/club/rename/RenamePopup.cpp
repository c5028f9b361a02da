/*
 * Sells the club a new name. A tap runs RenameAsync, which checks the price, the length and the
 * money, and then PayAndRenameAsync, which takes a payment turn, asks the server and writes the
 * accepted name into the shared profile. The field shownPrice carries the price on screen from
 * ApplyRenamePrice to the tap. The field unanswered carries a name whose request got no clear
 * answer, so that a later change of the profile can still close the popup.
 */
#include "ui/club/rename/RenamePopup.h"

#include "foundation/images/AssetCategories.h"
#include "foundation/screens/UIFactory.h"
#include "server/errors/ErrorCatalog.h"
#include "server/errors/IsAnswer.h"

const DeclaredScreen<RenamePopupPresenter> declared;

namespace {
const QString renaming = QStringLiteral("club_rename");
}

void RenamePopupView::SetLogoImage(const QString& url)
{
    Forget(logoLoad.Load(logoImage, url, AssetCategories::Logos, defaultLogoSprite));
}

void RenamePopupView::SetPrice(int amount)
{
    priceText->SetText(CurrencyFormatter::Format(amount, CurrencyFormatStyle::Grouped));
}

void RenamePopupView::SetPriceAffordable(bool canAfford)
{
    priceText->SetColor(canAfford ? Qt::white : Qt::red);
}

void RenamePopupView::ShowError(const QString& message)
{
    errorText->SetText(message);
    errorText->SetActive(true);
    Q_EMIT refused();
}

void RenamePopupPresenter::OnInitialize()
{
    const ClubProfileState& profile = services.gameState.GetClubProfile();
    RenamePopupView& view = GetView();
    view.SetLogoImage(services.logos.GetLogoUrl(profile.LogoId()));
    view.clubNameText->SetText(profile.ClubName());
    view.newNameInput->SetText({});
    view.ClearError();
    ApplyRenamePrice();
}

void RenamePopupPresenter::OnOpen()
{
    PresenterBase::OnOpen();
    GetView().ClearError();
    // Must come before the name is bound: ShowClubName hides the popup on a match, so a name left
    // from the last opening could close this one.
    unanswered.clear();
    services.gameState.GetClubProfile().BindClubName([this](const QString& name) { ShowClubName(name); },
                                                     UntilClosed());
    whileOpen += GetView().confirmButton->Clicked.Subscribe([this] { Forget(RenameAsync(UntilClosed())); });
    // Covers a config that arrives while the popup is open: the blank price is filled in and the
    // button enabled.
    whileOpen += services.config.Changed.Subscribe([this] {
        if (!shownPrice)
            ApplyRenamePrice(); // One that he has read changes with his next tap.
    });
    whileOpen += GetView().backButton->Clicked.Subscribe([this] { Hide(); });
}

void RenamePopupPresenter::OnClose()
{
    prices.Clear();
    PresenterBase::OnClose();
}

// Closes the popup when a rename without an answer turns out to have worked. If the request for
// "Lions" broke off and the profile later says "Lions", there is nothing left to buy.
void RenamePopupPresenter::ShowClubName(const QString& name)
{
    GetView().clubNameText->SetText(name);
    if (!unanswered.isEmpty() && name == unanswered)
        Hide();
}

// Reads the config only and leaves shownPrice alone, which lets RenameAsync compare the two.
std::optional<int> RenamePopupPresenter::Price() const
{
    const std::optional<ActionPrices> known = services.config.TryGetValue<ActionPrices>("pricing", "actions");
    return known ? std::optional(known->ChangeClubName) : std::nullopt;
}

void RenamePopupPresenter::ApplyRenamePrice()
{
    // Drops the binding to the old amount, which would otherwise go on colouring the new price.
    prices.Clear();
    const std::optional<int> price = shownPrice = Price();
    GetView().confirmButton->SetInteractable(price.has_value());
    if (!price)
    {
        // Nobody pays what he has not read.
        services.logger.Warn(
            QStringLiteral("[Rename] change-club-name price unavailable in public config; leaving price blank"));
        GetView().priceText->SetText({});
        return;
    }
    GetView().SetPrice(*price);
    prices.Bind(CurrencyKey::Money, *price, [this](bool canAfford) { GetView().SetPriceAffordable(canAfford); });
}

Task<> RenamePopupPresenter::RenameAsync(CancellationToken token)
{
    const QString name = GetView().NewName();
    // Copied before the first wait, because shownPrice may change during it. The amount paid is
    // the one on screen at the tap.
    const std::optional<int> price = shownPrice;
    if (isRenaming || !price)
        co_return;
    // If 500 was shown and the config now says 700, this tap only repaints the price and the next
    // one can buy. A price that has vanished differs too, and disables the button.
    if (Price() != price)
        co_return ApplyRenamePrice(); // He agreed to another one.
    // Both limits are allowed: 3 and 20 units pass, 2 and 21 do not. NewName has already trimmed
    // the spaces around it.
    if (name.size() < SHORTEST_NAME || name.size() > LONGEST_NAME)
    {
        GetView().ShowError(ErrorCatalog::ToMessage(GameServerError::Client("auth.club_name_length")));
        co_return;
    }
    // Set before the first wait, so a second tap returns at the top. Each exit below has to reset
    // it, or later taps would do nothing.
    isRenaming = true;
    GetView().ClearError();
    if (!services.affordability.CanAfford(CurrencyKey::Money, *price))
    {
        services.logger.Info(QStringLiteral("[Rename] blocked: insufficient money (cost=%1)").arg(*price));
        const bool isCovered = co_await services.shortfall.ResolveAsync(CurrencyKey::Money, *price, [this] { Hide(); });
        // The popup may have closed during the wait. Then nothing is bought, even if the money is
        // there now.
        if (!isCovered || token.IsCancelled())
        {
            isRenaming = false;
            co_return;
        }
    }
    co_await PayAndRenameAsync(name, *price, token);
    isRenaming = false;
}

// The name is taken by value, since a coroutine keeps its parameters across its waits and a
// reference could outlive its string.
Task<> RenamePopupPresenter::PayAndRenameAsync(QString name, int price, CancellationToken token)
{
    const std::optional<PaymentTurn> turn = services.paid.TryBegin({Fact::Wallet, Fact::Profile});
    if (!turn)
        co_return; // Two taps are one.
    // A new attempt forgets the one before, whose name could otherwise hide the popup halfway
    // through this one.
    unanswered.clear();
    GetView().confirmButton->SetInteractable(false);
    const LoadingHandle loading = co_await services.loading.ShowAsync();
    const Result<ClubProfileResponse> renamed = co_await services.profiles.RenameClubAsync(name, {});
    if (renamed.IsSuccess())
    {
        // The name was paid for, whoever still looks.
        services.gameState.GetClubProfile().SetClubName(renamed.Value().ClubName);
        services.resources.ReportSink(CurrencyKey::Money, price, renaming, renaming);
        // Done before the token is checked, so the refresh follows a paid rename even when the
        // popup has closed.
        co_await turn->RefreshAsync();
    }
    if (token.IsCancelled())
        co_return;
    GetView().confirmButton->SetInteractable(true);
    // A success or an answer from the server settles the matter. After any other error the rename
    // may still have gone through, so the name is remembered for ShowClubName.
    unanswered = renamed.IsSuccess() || IsAnswer(renamed.Error()) ? QString() : name;
    if (renamed.IsSuccess())
        Hide();
    else if (!renamed.Error().IsNetwork())
        GetView().ShowError(ErrorCatalog::ToMessage(renamed.Error()));
}
