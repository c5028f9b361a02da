/*
 * Declares the contract page: a data model that the opener fills in, a view over the inputs and
 * pictures, and a presenter that joins them to the club, registration and analytics services. The
 * opener sets the flags and either assigns the callbacks itself or lets WhenCompleted do it, then
 * shows the page. The presenter reads the flags on initialising and calls one callback when the
 * player signs or goes back.
 */
#pragma once

#include "engine/elements/ImageElement.h"
#include "engine/elements/InputElements.h"
#include "engine/elements/TextElement.h"
#include "engine/tasks/CompletionSource.h"
#include "foundation/popups/loading/ILoadingService.h"
#include "foundation/screens/PopupFlow.h"
#include "server/accounts/RegistrationService.h"
#include "services/analytics/AnalyticsReporter.h"
#include "services/club/KitService.h"
#include "services/club/LogoService.h"

// How the page ended, as told by the task of WhenCompleted.
enum class ContractOutcome
{
    Signed = 0,
    Back = 1,
};

class ContractPageDataModel : public DataModelBase
{
public:
    static constexpr const char* ADDRESS = "Page/Contract";
    ContractPageDataModel() : DataModelBase(ADDRESS) {}
    bool IsGuest = false; // without a verified number
    // Off by default, so an opener that can take the player back has to ask for the button.
    bool ShowBackButton = false;
    // Both callbacks have to be set before the player can sign or leave: the presenter calls them
    // unchecked, and an empty std::function throws std::bad_function_call.
    std::function<void()> OnSigned;
    std::function<void()> OnBack;

    /// Ends with the first outcome. Taken once, before the page is shown.
    Task<ContractOutcome> WhenCompleted();
};

class ContractPageView : public ViewBase
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(InputElement, coachNameInp)
    ELEMENT(InputElement, clubNameInp)
    ELEMENT(ButtonElement, logoSelectionBtn)
    ELEMENT(ButtonElement, kitSelectionBtn)
    ELEMENT(ButtonElement, signBtn)
    ELEMENT(ButtonElement, backButton)
    ELEMENT(TextElement, validationText)
    ELEMENT(VisualElement, guestSection)
    ELEMENT(ImageElement, logoImage)
    ELEMENT(ImageElement, kitImage)
    Q_PROPERTY(QString defaultClubLogoSprite MEMBER defaultClubLogoSprite)
public:
    QString GetCoachName() const { return coachNameInp->Text(); }
    QString GetClubName() const { return clubNameInp->Text(); }
    void SetGuestMode(bool flag) { guestSection->SetActive(flag); }
    void SetBackButtonVisible(bool flag) { backButton->SetActive(flag); }
    /// The names and both pickers stay usable.
    void SetInteractable(bool flag);
    // Used for refused names as well as for server errors; a new message replaces the one before.
    void ShowValidationError(const QString& message);
    void HideValidationError() { validationText->SetActive(false); }
    // A logo without a sprite falls back to the default one and is hidden only if that is empty
    // too. A kit has no such fallback and simply disappears.
    void SetLogoImage(const QString& sprite) { Show(logoImage, sprite.isEmpty() ? defaultClubLogoSprite : sprite); }
    void SetKitImage(const QString& sprite) { Show(kitImage, sprite); }

private:
    static void Show(ImageElement* image, const QString& sprite);
    // Set from QML; without it the fallback for the logo is empty.
    QString defaultClubLogoSprite;
};

/// Where a new player founds the club.
class ContractPagePresenter : public Presenter<ContractPageView, ContractPageDataModel>
{
public:
    // Keeps references only, so the services have to outlive the presenter.
    ContractPagePresenter(RegistrationService& registrationService, ClubIdentityValidator& clubIdentity,
                          KitService& kitService, LogoService& logoService, PopupFlow& popupFlow,
                          ILoadingService& loadingService, ClubProfileState& clubProfile, IRestLogger& logger,
                          IAnalyticsReporter& reporter)
        : registrationService(registrationService),
          clubIdentity(clubIdentity),
          kitService(kitService),
          logoService(logoService),
          popupFlow(popupFlow),
          loadingService(loadingService),
          clubProfile(clubProfile),
          logger(logger),
          reporter(reporter)
    {
    }

protected:
    // Must come before OnOpen, so that the bindings made there already find a chosen logo and kit.
    void OnInitialize() override;
    // Subscriptions go into `whileOpen` and bindings take the UntilClosed token, which is why this
    // class has no OnClose of its own.
    void OnOpen() override;

private:
    // Serves both a changed id and a newly fetched catalogue, as either can change the sprite.
    void RefreshLogoImage(int id) { GetView().SetLogoImage(logoService.GetLogoSprite(id)); }
    void RefreshKitImage(int id) { GetView().SetKitImage(kitService.GetKitSprite(id)); }
    // The token reaches the registration call. Validation needs no server and happens before the
    // loading is shown.
    Task<> PerformSignAsync(CancellationToken token);
    // Without a reason the event carries the action alone.
    void Track(const char* action, const char* reason = nullptr);

    RegistrationService& registrationService;
    ClubIdentityValidator& clubIdentity;
    KitService& kitService;
    LogoService& logoService;
    PopupFlow& popupFlow;
    ILoadingService& loadingService;
    ClubProfileState& clubProfile;
    IRestLogger& logger;
    IAnalyticsReporter& reporter;
};
