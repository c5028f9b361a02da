/*
 * Runs a page that reveals one card and then offers the ways on. OnInitialize draws the model and
 * asks the derived page for its show; OnOpen plays that show once, and ShowActions brings the
 * footer when it has ended, failed or was not there. The view turns its buttons into events, to
 * which the presenter listens while the page is open. The flag isRevealPending tells the first
 * opening from a return, and moving keeps leaving and opening one more pack from overlapping.
 */
#include "ui/packs/reveal/PackRevealPage.h"

#include "doors/MainMenu.h"
#include "foundation/images/AssetCategories.h"

void PackRevealPageView::OnCreated()
{
    const auto tell = [this](auto* button, Event<>& event) {
        // The event is held by reference, so it must be a member of this view, as the five below
        // are.
        clicks += button->Clicked.Subscribe([&event] { event.Raise(); });
    };
    tell(continueButton, ContinueClicked);
    tell(oneMoreButton, OneMoreClicked);
    tell(coin, CoinRepurchaseClicked);
    tell(money, MoneyRepurchaseClicked);
    tell(skipTapCatcher, ScreenTapped);
}

void PackRevealPageView::Render(const PlayerCardModel& card, const BannerAssetService& banners)
{
    nameText->SetText(card.DisplayName);
    overallText->SetText(QString::number(card.BaseOverall));
    SetImage(playerImage, card.PhotoUrl, AssetCategories::PlayerPhotos, defaultPlayerSprite);
    if (card.BannerAssetId)
        bannerAssetView->Render(*card.BannerAssetId, &banners, false, false, {});
    SetFlag(cardNationalImage, card.FlagUrl);
    SetLeagueLogo(cardLeagueImage, card.LeagueCardLogoUrl());
    SetClubLogo(cardClubImage, card.ClubLogoUrl);
    RenderEmblems(card);
    // Made at the first drawing and kept, so later cards fill the same pool.
    if (!positionPool)
        positionPool.emplace(positionTemplate, 0, positionsContainer);
    positionPool->Fill(card.PreferredPositions(),
                       [](SquadPositionElement& chip, PositionCode position) { chip.Setup(position, false); });
    HideOffers();
}

void PackRevealPageView::RenderDuplicate(CurrencyKey currency, int amount, const CurrencyCatalog& catalog)
{
    duplicateTokenReward->Bind(currency, amount, catalog);
    HideOffers();
}

void PackRevealPageView::HideOffers()
{
    for (VisualElement* offer : std::initializer_list<VisualElement*>{oneMoreButton, coin, money})
        offer->SetActive(false);
}

void PackRevealPageView::SetFlag(ImageElement* image, const QString& url)
{
    SetImage(image, url, AssetCategories::CountryFlags, defaultFlagSprite);
}

void PackRevealPageView::SetLeagueLogo(ImageElement* image, const QString& url)
{
    SetImage(image, url, AssetCategories::LeagueLogos, defaultLeagueLogoSprite);
}

void PackRevealPageView::SetClubLogo(ImageElement* image, const QString& url)
{
    SetImage(image, url, AssetCategories::ClubLogos, defaultClubLogoSprite);
}

void PackRevealPageView::SetImage(ImageElement* image, const QString& url, const QString& category,
                                  const QString& fallback)
{
    Forget(imageLoads.Load(image, url, category, fallback));
}

void PackRevealPageView::SetFooterActive(bool active)
{
    // A slide still under way would otherwise go on moving the footer, and enable it at its end.
    footerSlide.Kill();
    footer->SetActive(active);
    footer->setEnabled(!active); // Nobody shall hit a button that still moves.
    // Starts one footer height lower and slides to zero; a hidden footer is put back at zero at
    // once.
    ItemOffset::Put(footer, {0, active ? footer->height() : 0});
    if (active)
        footerSlide = Tween::Offset(footer, {}, footerSlideDuration)
                          .SetEase(QEasingCurve::OutCubic)
                          .OnComplete([this] { footer->setEnabled(true); })
                          .SetLink(this);
}

void PackRevealPagePresenter::OnInitialize()
{
    PackRevealPageView& view = GetView();
    const PackRevealDataModel& model = Model();
    if (model.IsDuplicate)
        view.RenderDuplicate(model.DupCurrencyKey, model.DupAmount, services.currencies);
    else if (model.Card)
        view.Render(*model.Card, services.banners);
    view.SetFooterActive(false);
    view.SetBackButtonActive(false);
    show = PrepareShow();
    isRevealPending = show != nullptr;
    if (!show)
        ShowActions();
}

void PackRevealPagePresenter::OnOpen()
{
    PresenterBase::OnOpen();
    // Gives back the hold that LeaveAsync kept when the page was left; without this, moving would
    // still block the buttons after a return.
    leaving.reset();
    PackRevealPageView& view = GetView();
    whileOpen += view.ContinueClicked.Subscribe([this] { Forget(LeaveAsync()); });
    whileOpen += view.OneMoreClicked.Subscribe([this] { Forget(OpenOneMoreAsync(UntilClosed())); });
    whileOpen += view.CoinRepurchaseClicked.Subscribe([this] {
        const CancellationToken open = UntilClosed();
        Forget(PurchaseThenOpenAsync(
            services.purchaser.BuyWithCoinsAsync(Model().Product, QStringLiteral("این بسته"), open), open));
    });
    whileOpen += view.MoneyRepurchaseClicked.Subscribe([this] {
        const CancellationToken open = UntilClosed();
        Forget(PurchaseThenOpenAsync(services.purchaser.BuyWithMoneyAsync(Model().Product, open), open));
    });
    whileOpen += view.ScreenTapped.Subscribe([this] { OnScreenTapped(); });
    whileOpen += services.backKey.Pressed.Subscribe([this] {
        // An open popup takes the key first. The footer must be active and enabled, so the key
        // does not leave the page during the show or while the footer slides in.
        if (!services.popups.TryCloseActive() && GetView().footer->isEnabled() && GetView().footer->IsActive())
            Forget(LeaveAsync());
    });
    Forget(services.audio.StopMusicAsync(MUSIC_FADE_OUT_SECONDS, UntilClosed()));
    if (!show)
        return;
    // Cleared as it is read: the first opening after OnInitialize plays the show, a later one goes
    // straight to the actions.
    if (std::exchange(isRevealPending, false))
    {
        view.SetSkipTapCatcherActive(true);
        Forget(PlayRevealAsync(UntilClosed()));
        return;
    }
    services.logger.Debug(tag + "Re-opened without a new pack; restoring the settled reveal state");
    ShowActions();
}

void PackRevealPagePresenter::OnClose()
{
    if (show)
        show->StopIdle();
    Forget(services.audio.StopAmbienceAsync(AMBIENCE_FADE_OUT_SECONDS));
    PresenterBase::OnClose();
}

Task<> PackRevealPagePresenter::PlayRevealAsync(CancellationToken token)
{
    const CancellationToken alive = CancellationToken::Of(this);
    try
    {
        co_await show->PlayAsync(token);
    }
    catch (const Cancelled&)
    {
        // By now the presenter may be gone, so this is asked before services and tag are touched.
        alive.ThrowIfCancelled();
        services.logger.Debug(tag + "reveal animation canceled");
        co_return;
    }
    catch (...)
    {
        alive.ThrowIfCancelled();
        services.logger.Error(std::current_exception(), tag + "reveal animation failed");
    }
    token.ThrowIfCancelled();
    ShowActions(); // Also after a failure: there must be a way out.
}

void PackRevealPagePresenter::ShowActions()
{
    PackRevealPageView& view = GetView();
    view.SetSkipTapCatcherActive(false);
    view.SetBackButtonActive(true);
    view.SetOneMoreActive(false);
    // When the model has a product, the button for one more pack from the inventory stays hidden.
    if (!Model().Product)
        RefreshOneMore();
    view.SetFooterActive(true);
}

void PackRevealPagePresenter::RefreshOneMore()
{
    const PackInventory& owned = services.packs.GetCachedInventory();
    const auto same = std::ranges::find(owned, Model().PackCode, &PackInventoryEntry::PackCode);
    // The entry is read last, after the test that it was found; one with quantity 0 counts as
    // none.
    GetView().SetOneMoreActive(!Model().PackCode.isEmpty() && same != owned.end() && same->Quantity > 0);
}

void PackRevealPagePresenter::OnScreenTapped()
{
    const double now = FrameLoop::Current().RealTime();
    // An ignored tap does not move the time: of taps at 10.0, 10.1 and 10.25 the first and the
    // third go through.
    if (now - lastSkipTapTime < SKIP_TAP_DEBOUNCE_SECONDS)
        return services.logger.Debug(tag + "Screen tap ignored (debounced)");
    lastSkipTapTime = now;
    services.logger.Debug(tag + "Screen tap forwarded to " + showName);
    show->SkipCurrentStep();
}

Task<> PackRevealPagePresenter::LeaveAsync()
{
    if (moving)
        co_return;
    // Kept in a member, not locally, so that success leaves the page blocked until the next
    // OnOpen; if no menu came, the hold is given back at once.
    leaving = moving.Begin();
    const PresenterBase* menu =
        co_await services.pages.ShowAsync(std::make_shared<MainMenuPageDataModel>(MainMenuTab::Pack));
    if (!menu)
        leaving.reset();
}

Task<> PackRevealPagePresenter::OpenOneMoreAsync(CancellationToken token)
{
    if (moving)
        co_return;
    // Local, so it is released when the opening ends, also by an exception.
    const Busy::Hold hold = moving.Begin();
    co_await services.launcher.OpenAsync(Model().PackCode, token);
}

Task<> PackRevealPagePresenter::PurchaseThenOpenAsync(Task<PurchaseOutcome> purchase, CancellationToken token)
{
    // Read before the wait, so that the pack opened is of the product asked for, even if the model
    // changes meanwhile.
    const ShopProductPointer product = Model().Product;
    const PurchaseOutcome outcome = co_await purchase;
    if (outcome.Kind == PurchaseResultKind::Success)
        co_await services.launcher.OpenAsync(product, token);
}
