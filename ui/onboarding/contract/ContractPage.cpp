/*
 * Lets a new player name the club, choose its logo and kit, and sign. Initialising fills in a
 * default logo and kit where none is chosen; opening binds the pictures to the club profile and
 * the buttons to their actions. Signing validates locally, then registers with the server, and
 * either reports success through the model or shows why it failed. WhenCompleted turns the model's
 * two callbacks into one awaitable outcome, and Track reports the player's steps to analytics.
 */
#include "ui/onboarding/contract/ContractPage.h"

#include "doors/Popups.h"
#include "foundation/screens/UIFactory.h"
#include "server/errors/ErrorCatalog.h"

const DeclaredScreen<ContractPagePresenter> declared;

Task<ContractOutcome> ContractPageDataModel::WhenCompleted()
{
    // Shared by both callbacks, so the source lives as long as either is kept, and TryComplete
    // lets a late second outcome pass without effect. Calling this again replaces the callbacks,
    // and the earlier task would then hear nothing from the model.
    const auto outcome = std::make_shared<CompletionSource<ContractOutcome>>();
    OnSigned = [outcome] { outcome->TryComplete(ContractOutcome::Signed); };
    OnBack = [outcome] { outcome->TryComplete(ContractOutcome::Back); };
    return outcome->Task();
}

void ContractPageView::SetInteractable(bool flag)
{
    signBtn->SetInteractable(flag);
    backButton->SetInteractable(flag);
}

void ContractPageView::ShowValidationError(const QString& message)
{
    validationText->SetText(message);
    validationText->SetActive(true);
}

void ContractPageView::Show(ImageElement* image, const QString& sprite)
{
    image->SetSource(sprite);
    // With no picture the element is hidden, not left as an empty frame.
    image->SetActive(!sprite.isEmpty());
}

void ContractPagePresenter::OnInitialize()
{
    // A new player starts with a club that could be signed as it is.
    if (clubProfile.LogoId() == 0)
        logoService.SetSelectedLogo(LogoService::DEFAULT_LOGO_ID);
    if (clubProfile.KitId() == 0)
        kitService.SetSelectedKit(KitService::DEFAULT_KIT_ID);
    GetView().SetGuestMode(Model().IsGuest);
    GetView().SetBackButtonVisible(Model().ShowBackButton);
    // A successful signing leaves both buttons off, so they are turned on again here.
    GetView().SetInteractable(true);
    GetView().HideValidationError();
}

void ContractPagePresenter::OnOpen()
{
    PresenterBase::OnOpen();
    // One token for the four bindings below, so that they end together with this opening of the
    // page.
    const CancellationToken open = UntilClosed();
    clubProfile.BindLogoId([this](int id) { RefreshLogoImage(id); }, open);
    clubProfile.BindKitId([this](int id) { RefreshKitImage(id); }, open);
    // Some pictures are known only once the catalogue is.
    logoService.BindItemsFetch([this](const auto&) { RefreshLogoImage(clubProfile.LogoId()); }, open);
    // Reads the id when the catalogue arrives instead of capturing it now, as the choice may have
    // changed by then.
    kitService.BindItemsFetch([this](const auto&) { RefreshKitImage(clubProfile.KitId()); }, open);

    whileOpen += GetView().logoSelectionBtn->Clicked.Subscribe([this] {
        Track("logo_open");
        Forget(popupFlow.ShowAsync(std::make_shared<LogoSelectionPopupDataModel>()));
    });
    whileOpen += GetView().kitSelectionBtn->Clicked.Subscribe([this] {
        Track("kit_open");
        Forget(popupFlow.ShowAsync(std::make_shared<KitSelectionPopupDataModel>()));
    });
    // What was said of the names before is no longer true.
    for (InputElement* name : {GetView().coachNameInp, GetView().clubNameInp})
        whileOpen += name->Changed.Subscribe([this](const QString&) { GetView().HideValidationError(); });
    whileOpen += GetView().signBtn->Clicked.Subscribe([this] { Forget(PerformSignAsync(UntilClosed())); });
    whileOpen += GetView().backButton->Clicked.Subscribe([this] {
        Track("back");
        Model().OnBack();
    });
}

Task<> ContractPagePresenter::PerformSignAsync(CancellationToken token)
{
    // Taken before the first suspension, while the presenter surely exists; later it tells whether
    // `this` may still be used.
    const CancellationToken alive = CancellationToken::Of(this);
    // Copied before anything is awaited: the name inputs stay usable, and typing during the
    // loading must not change what is sent.
    const QString coachName = GetView().GetCoachName();
    const QString clubName = GetView().GetClubName();
    // A message means refusal. This runs before the buttons are turned off, so returning here
    // leaves the page ready for another try.
    if (const std::optional<QString> message =
            clubIdentity.Validate(coachName, clubName, logoService.GetSelectedLogoId(), kitService.GetSelectedKitId()))
    {
        Track("sign_fail", "validation");
        GetView().ShowValidationError(*message);
        co_return;
    }
    GetView().HideValidationError();
    GetView().SetInteractable(false);
    const LoadingHandle held = co_await loadingService.ShowAsync();
    try
    {
        const Result<> registered = co_await registrationService.RegisterAsync(
            coachName, clubName, logoService.GetSelectedLogoId(), kitService.GetSelectedKitId(), token);
        if (registered.IsSuccess())
        {
            // Returns past the last line on purpose: the buttons stay off, and the club cannot be
            // signed a second time from this page.
            Model().OnSigned();
            co_return;
        }
        const GameServerError& error = registered.Error();
        Track("sign_fail", "network");
        logger.Warn("[Contract] Registration failed: " + error.Key + " — " + error.DebugMessage);
        if (!error.IsNetwork()) // That one is told by the road itself.
            GetView().ShowValidationError(ErrorCatalog::ToMessage(error));
    }
    catch (...)
    {
        // If the presenter is gone, this leaves the coroutine before the logger and the view, both
        // reached through it, are touched.
        alive.ThrowIfCancelled();
        logger.Warn(std::current_exception(), QStringLiteral("[Contract] Registration failed unexpectedly"));
        GetView().ShowValidationError(
            QStringLiteral("ثبت‌نام ناموفق بود. لطفاً دوباره تلاش کنید."));
    }
    // Reached after a refused registration and after a caught exception alike, so that the player
    // can try again.
    GetView().SetInteractable(true);
}

// Sends one "contract_action" event. The reason is added only when there is one: here "validation"
// or "network" for a failed signing. The latter stands for any failed answer to the registration,
// also one that is not a network error.
void ContractPagePresenter::Track(const char* action, const char* reason)
{
    AnalyticsEventBuilder builder(QStringLiteral("contract_action"));
    builder.With("action", action);
    if (reason)
        builder.With("reason", reason);
    reporter.Track(builder.Build());
}
