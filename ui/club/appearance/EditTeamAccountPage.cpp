/*
 * Runs the page where a club's crest and shirt are tried on and then saved together. Opening
 * copies the club's current choice into staged ids, loads both catalogues and draws the active
 * tab's grid a few cells per frame. A pick changes just the staged id and the picture on screen;
 * confirming sends both ids in one request, and the local selection follows after success. Closing
 * the page or drawing another grid cancels the drawing in progress, and isSaving holds back
 * leaving and a second save.
 */
#include "ui/club/appearance/EditTeamAccountPage.h"

#include "foundation/popups/confirm/ConfirmPopup.h"
#include "foundation/screens/UIFactory.h"
#include "server/errors/ErrorCatalog.h"
#include "server/errors/IsAnswer.h"
#include "server/errors/KeyAndMessage.h"
#include "ui/club/rename/RenamePopup.h"

// Nothing else here refers to this object; its effect comes from being constructed during static
// initialization, so it must not be removed as unused.
const DeclaredScreen<EditTeamAccountPagePresenter> declared;

void EditTeamAccountGridItem::Setup(const EditTeamAccountItemData& data, bool isSelected)
{
    id = data.Id;
    button->SetInteractable(true);
    icon->SetSource(data.Icon);
    // An item without a picture hides its icon, but the button stays usable and the cell can still
    // be chosen.
    icon->SetActive(!data.Icon.isEmpty());
    SetSelected(isSelected);
}

void EditTeamAccountGridItem::SetSelected(bool value)
{
    // Keeps selectedChanged for real changes, so bindings are not run again when SetGridSelection
    // visits cells that stay as they are.
    if (selected == value)
        return;
    selected = value;
    Q_EMIT selectedChanged();
}

void EditTeamAccountPageView::SetGridSelection(int selectedId)
{
    // Before the first RenderGridAsync there is no pool and so no cell to mark.
    if (!pool)
        return;
    for (EditTeamAccountGridItem* cell : pool->ActiveItems())
        cell->SetSelected(cell->Id() == selectedId);
}

// The items are taken by value because the coroutine is suspended between frames, when a caller's
// list may already have changed.
Task<> EditTeamAccountPageView::RenderGridAsync(std::vector<EditTeamAccountItemData> items, int selectedId,
                                                int perFrame, CancellationToken token)
{
    if (!pool)
        pool.emplace(gridItemTemplate, 0, gridContainer);
    pool->DeactivateAllItems();
    // Drops the subscriptions to the previous cells. Pooled cells are used again, and with the old
    // ones kept a single click would raise ItemChosen twice.
    choices = {};
    gridScroll->SetPosition({0, 0});
    for (int built = 0; const EditTeamAccountItemData& item : items)
    {
        // With perFrame 5, cells 0 to 4 are built at once and the method waits a frame before
        // cells 5, 10 and so on. The lower bound of 1 keeps the remainder from dividing by zero.
        if (built > 0 && built % std::max(perFrame, 1) == 0)
            co_await FrameLoop::Current().NextFrame(token);
        ++built;
        EditTeamAccountGridItem* cell = pool->RequestActive();
        // The pool may give no cell. The item is then skipped, though it has already been counted
        // towards the frame's share.
        if (!cell)
            continue;
        cell->Setup(item, item.Id == selectedId);
        choices += cell->Chosen.Subscribe([this](int id) { ItemChosen.Raise(id); });
    }
}

void EditTeamAccountPagePresenter::OnOpen()
{
    PresenterBase::OnOpen();
    activeTab = EditTeamAccountTab::Kit;
    // Staging starts from the saved choice at each opening, which drops picks left unconfirmed
    // before. It must come ahead of BindClub, which shows the staged crest.
    stagedKit = services.kits.GetSelectedKitId();
    stagedLogo = services.logos.GetSelectedLogoId();
    ListenToButtons();
    const CancellationToken token = UntilClosed();
    BindClub(token);
    GetView().SetActiveTab(activeTab);
    // Cleared before loading starts, so that switching tabs in the meantime doesn't offer a retry
    // for a grid that is merely not loaded yet.
    hasAsked = false;
    Forget(FillGridsAsync(token));
}

void EditTeamAccountPagePresenter::OnClose()
{
    gridDrawing.Cancel();
    PresenterBase::OnClose();
}

void EditTeamAccountPagePresenter::ListenToButtons()
{
    EditTeamAccountPageView& view = GetView();
    // Collects each click subscription in whileOpen, so the handlers are held together for the
    // time the page is open.
    const auto listen = [this](ButtonElement* button, auto action) { whileOpen += button->Clicked.Subscribe(action); };
    // This tab just shows a message; SelectTab is not called and the current grid stays.
    listen(view.honorsTabButton, [this] { services.toasts.Show(COMING_SOON_MESSAGE, ToastType::Info); });
    listen(view.logoTabButton, [this] { SelectTab(EditTeamAccountTab::Logo); });
    listen(view.kitTabButton, [this] { SelectTab(EditTeamAccountTab::Kit); });
    listen(view.confirmButton, [this] { Forget(ConfirmAsync()); });
    listen(view.cancelButton, [this] {
        if (!isSaving)
            Leave();
    });
    listen(view.identityCard->copyUserIdButton, [this] { CopyUserId(); });
    listen(view.identityCard->renameButton,
           [this] { Forget(services.popups.ShowAsync(std::make_shared<RenamePopupDataModel>())); });
    whileOpen += view.ItemChosen.Subscribe([this](int id) { HandleItemSelected(id); });
    whileOpen += services.backKey.Pressed.Subscribe([this] { HandleBackPressed(); });
}

// The callbacks hold the identity card by reference, so they depend on the token to end them when
// the page closes.
void EditTeamAccountPagePresenter::BindClub(const CancellationToken& token)
{
    ClubIdentityCard& identity = *GetView().identityCard;
    ClubProfileState& profile = services.gameState.GetClubProfile();
    profile.BindClubName([&identity](const QString& name) { identity.SetClubName(name); }, token);
    profile.BindCoachName([&identity](const QString& name) { identity.SetCoachName(name); }, token);
    profile.BindClubId([&identity](int id) { identity.SetUserId(id); }, token);
    // The crest that he is trying on, not yet the club's own.
    identity.SetLogo(services.logos.GetLogoSprite(stagedLogo));
    services.trophies.BindTrophiesFetch(
        [this](const std::vector<LeagueTrophyModel>& trophies) { GetView().trophyGallery->Render(trophies); }, token);
}

Task<> EditTeamAccountPagePresenter::FillGridsAsync(Until closed)
{
    // Both loads are created before the first is awaited, and the lists are rebuilt after both
    // have ended.
    const Task<> kits = services.kits.EnsureLoadedAsync(closed);
    const Task<> logos = services.logos.EnsureLoadedAsync(closed);
    co_await kits;
    co_await logos;
    // There is no suspension from here to RenderActiveGrid, so a tab change cannot meet a
    // half-filled list. A drawing still under way is not disturbed either, since it works on its
    // own copy.
    kitItems.clear();
    for (const KitItem& kit : services.kits.GetAll())
        kitItems.push_back({kit.Id, services.kits.GetKitSprite(kit.Id)});
    logoItems.clear();
    for (const LogoItem& logo : services.logos.GetAll())
    {
        const QString sprite = services.logos.GetLogoSprite(logo.Id);
        // A crest without a picture gets the default one, whereas a shirt without one keeps an
        // empty icon.
        logoItems.push_back({logo.Id, sprite.isEmpty() ? GetView().DefaultLogoSprite() : sprite});
    }
    // Set before the render, which offers a retry for an empty list once this is true.
    hasAsked = true;
    RenderActiveGrid();
}

void EditTeamAccountPagePresenter::SelectTab(EditTeamAccountTab tab)
{
    if (activeTab == tab)
        return;
    activeTab = tab;
    GetView().SetActiveTab(tab);
    RenderActiveGrid();
}

void EditTeamAccountPagePresenter::RenderActiveGrid()
{
    // The earlier drawing is stopped first, or two coroutines would fill the same pool at once, as
    // when the tab changes halfway. The new source is tied to UntilClosed, so closing the page
    // ends the drawing as well.
    gridDrawing.Cancel();
    gridDrawing = CancellationSource{UntilClosed()};
    const bool isKit = activeTab == EditTeamAccountTab::Kit;
    const std::vector<EditTeamAccountItemData>& items = isKit ? kitItems : logoItems;
    GetView().retry->SetActive(false);
    // The retry loads both catalogues again, not just that of the empty tab.
    if (hasAsked && items.empty())
        GetView().retry->Offer([this] { return FillGridsAsync(UntilClosed()); });
    Forget(DrawGridAsync(items, isKit ? stagedKit : stagedLogo, gridDrawing.Token()));
}

Task<> EditTeamAccountPagePresenter::DrawGridAsync(std::vector<EditTeamAccountItemData> items, int selectedId,
                                                   CancellationToken token)
{
    // Taken before the first suspension, because after a cancellation the presenter may be gone
    // and its services member must not be read.
    IRestLogger& log = services.logger; // It outlives the page.
    try
    {
        co_await GetView().RenderGridAsync(std::move(items), selectedId, CELLS_PER_FRAME, token);
    }
    catch (const Cancelled&)
    {
        log.Debug(QStringLiteral("[EditTeamAccount] Grid render canceled"));
    }
}

void EditTeamAccountPagePresenter::HandleItemSelected(int id)
{
    // The active tab tells whose id this is, as crest and shirt ids both arrive through the same
    // event.
    const bool isKit = activeTab == EditTeamAccountTab::Kit;
    (isKit ? stagedKit : stagedLogo) = id;
    GetView().SetGridSelection(id);
    if (!isKit)
        GetView().identityCard->SetLogo(services.logos.GetLogoSprite(id));
}

void EditTeamAccountPagePresenter::HandleBackPressed()
{
    // The popup is tried first, so back closes it even during a save. In that case, or while
    // saving, the page stays.
    if (services.popups.TryCloseActive() || isSaving)
        return;
    services.logger.Info(QStringLiteral("[EditTeamAccount] Back pressed; leaving without saving."));
    Leave();
}

void EditTeamAccountPagePresenter::Leave()
{
    services.pages.GoBack();
}

void EditTeamAccountPagePresenter::CopyUserId()
{
    const QString id = QString::number(services.gameState.GetClubProfile().ClubId());
    services.platform.CopyToClipboard(id);
    services.logger.Info("[EditTeamAccount] User id copied to clipboard: " + id);
    services.toasts.Show(USER_ID_COPIED_MESSAGE, ToastType::Success);
}

Task<> EditTeamAccountPagePresenter::ConfirmAsync()
{
    if (isSaving)
        co_return;
    // With both staged ids equal to the selected ones there is nothing to send, and confirming
    // simply leaves. Changing one of the two is enough for a save, which then sends both.
    if (stagedKit == services.kits.GetSelectedKitId() && stagedLogo == services.logos.GetSelectedLogoId())
    {
        services.logger.Info(QStringLiteral("[EditTeamAccount] Nothing changed; leaving without saving."));
        Leave();
        co_return;
    }
    isSaving = true;
    // Taken while the object surely exists, so that it can still be asked after the wait.
    const CancellationToken alive = CancellationToken::Of(this);
    QString failure;
    try
    {
        co_await SaveAsync(stagedLogo, stagedKit);
    }
    catch (const Cancelled&)
    {
        // If the presenter itself is gone this throws on, before services or isSaving is touched.
        alive.ThrowIfCancelled();
        services.logger.Debug(QStringLiteral("[EditTeamAccount] Set appearance canceled"));
    }
    catch (...)
    {
        services.logger.Error(std::current_exception(),
                              QStringLiteral("[EditTeamAccount] Set appearance failed unexpectedly"));
        // The message is carried out of the handler because C++ does not allow co_await inside a
        // catch block.
        failure = ErrorCatalog::Generic;
    }
    if (!failure.isEmpty())
        co_await ShowErrorAsync(failure);
    // Reset after the error popup has been awaited, so a second confirm is refused until then.
    isSaving = false;
}

Task<> EditTeamAccountPagePresenter::SaveAsync(int logo, int kit)
{
    services.logger.Info(QStringLiteral("[EditTeamAccount] Saving appearance (logo=%1, kit=%2).").arg(logo).arg(kit));
    LoadingHandle loading = co_await services.loading.ShowAsync();
    // The request is tied to the presenter's own token and not to UntilClosed, unlike the loading
    // of the grids.
    const Result<UserClubResponse> saved =
        co_await services.clubs.SetAppearanceAsync(logo, kit, CancellationToken::Of(this));
    // The loading display goes first, so it doesn't lie over the error popup or the page returned
    // to.
    loading.Dispose();
    // Without an answer the club may wear its new colours all the same.
    services.facts.Outdate({Fact::Profile}, !IsAnswer(saved.Error()));
    if (saved.IsSuccess())
    {
        // The local selection changes just after success. After a failure it still differs from
        // the staged ids, so another confirm sends them again.
        services.kits.SetSelectedKit(kit);
        services.logos.SetSelectedLogo(logo);
        Leave();
        co_return;
    }
    const GameServerError& error = saved.Error();
    services.logger.Warn("[EditTeamAccount] Set appearance failed " + KeyAndMessage(error));
    // Network errors are logged but bring up no popup from here.
    if (!error.IsNetwork())
        co_await ShowErrorAsync(ErrorCatalog::ToMessage(error));
}

// The message is taken by value, as it has to last through the coroutine's suspension.
Task<> EditTeamAccountPagePresenter::ShowErrorAsync(QString message)
{
    services.errorSound.Play();
    co_await services.popups.ShowAsync(
        ConfirmPopupBuilder().SetTitle(ERROR_TITLE).SetMessage(message).AsInfo(ERROR_CONFIRM, {}).Build());
}
