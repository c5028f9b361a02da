/*
 * Declares the popup that renames the club for money: its address, its view and its presenter. The
 * view reads the input and paints price and errors, while the presenter decides whether a tap may
 * pay. What must last between the price being shown, the tap and the server's answer lives in the
 * presenter's private fields.
 */
#pragma once

#include "engine/elements/InputElements.h"
#include "engine/elements/TextElement.h"
#include "flows/paying/Paying.h"
#include "foundation/images/ImageLoadHandle.h"
#include "foundation/popups/loading/ILoadingService.h"
#include "foundation/screens/PopupViewBase.h"
#include "foundation/screens/PresenterBase.h"
#include "server/config/ConfigService.h"
#include "server/profile/PlayerProfileApi.h"
#include "services/club/LogoService.h"

class RenamePopupDataModel : public DataModelBase
{
public:
    static constexpr const char* ADDRESS = "Popup/Rename";
    RenamePopupDataModel() : DataModelBase(ADDRESS) {}
};

class RenamePopupView : public PopupViewBase
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(ImageElement, logoImage)
    ELEMENT(TextElement, clubNameText)
    ELEMENT(InputElement, newNameInput)
    ELEMENT(TextElement, priceText)
    ELEMENT(ButtonElement, confirmButton)
    ELEMENT(ButtonElement, backButton)
    ELEMENT(TextElement, errorText)
    Q_PROPERTY(QString defaultLogoSprite MEMBER defaultLogoSprite)
public:
    void SetLogoImage(const QString& url);
    // Spaces at the ends are cut here, so the length check and the server get the same text.
    QString NewName() const { return newNameInput->Text().trimmed(); }
    void SetPrice(int amount);
    void SetPriceAffordable(bool canAfford);
    // Only hides the text; ShowError replaces the message before showing it again.
    void ClearError() { errorText->SetActive(false); }
    void ShowError(const QString& message);

Q_SIGNALS:
    /// The template shakes its field.
    void refused();

private:
    QString defaultLogoSprite;
    ImageLoadHandle logoLoad;
};

/// Another name for the club, for money.
class RenamePopupPresenter : public Presenter<RenamePopupView, RenamePopupDataModel>
{
public:
    static constexpr int SHORTEST_NAME = 3; // in UTF-16 units, as the server counts
    // Inclusive, in the same units as SHORTEST_NAME. A character outside the basic plane, such as
    // most emoji, counts as two.
    static constexpr int LONGEST_NAME = 20;

    struct Services : Paying
    {
        GameStateMain& gameState;
        LogoService& logos;
        IPlayerProfileApi& profiles;
        ILoadingService& loading;
        ConfigService& config;
        ICurrencySource& wallet;
        IRestLogger& logger;
    };
    // In the initialisers the name means the parameter. The binder gets its affordability and
    // wallet from there.
    explicit RenamePopupPresenter(Services services)
        : services(services), prices(services.affordability, services.wallet)
    {
    }

protected:
    void OnInitialize() override;
    void OnOpen() override;
    void OnClose() override;

private:
    std::optional<int> Price() const;
    // The one place that sets shownPrice, which keeps it equal to the price on screen. Change the
    // price through here, not through the view alone.
    void ApplyRenamePrice();
    void ShowClubName(const QString& name);
    Task<> RenameAsync(CancellationToken token);
    // Expects a price and length already checked by RenameAsync.
    Task<> PayAndRenameAsync(QString name, int price, CancellationToken token);

    Services services;
    AffordabilityBinder prices;
    // Empty while the price is blank, and then a tap buys nothing.
    std::optional<int> shownPrice;
    // Covers the whole run of RenameAsync, including the wait for missing money.
    bool isRenaming = false;
    QString unanswered; // A name that the club may have by now: its profile tells.
};
