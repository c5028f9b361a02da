/*
 * Fills the club's page with its profile, statistics, trophies and strongest squad members, and
 * leads on to editing, renaming and phone linking. On opening, the presenter binds the view to the
 * shared profile and squad state, so later changes redraw the parts concerned, while the
 * statistics are asked for once. Subscriptions to clicks and bindings are kept for the time the
 * page is open. Failures in loading statistics or linking a phone are logged and leave the page
 * usable.
 */
#include "ui/club/page/ClubManagementPage.h"

#include "engine/text/ParseColor.h"
#include "foundation/images/AssetCategories.h"
#include "foundation/screens/UIFactory.h"
#include "services/formation/FormationService.h"
#include "ui/club/appearance/EditTeamAccountPage.h"
#include "ui/club/rename/RenamePopup.h"

// Unused by name, but constructing it during static initialization is its purpose, so it has to
// stay.
const DeclaredScreen<ClubManagementPagePresenter> declared;

void ClubBestPlayerElement::Setup(const ClubBestPlayerModel& model, const BannerAssetService& bannerAssets)
{
    if (model.BannerAssetId)
        banner->Render(*model.BannerAssetId, &bannerAssets, false, false, {});
    Forget(photoLoad.Load(playerImage, model.PhotoUrl, AssetCategories::PlayerPhotos, defaultPlayerSprite));
    nameText->SetText(model.Name);
    ratingText->SetText(QString::number(model.Overall));
    rankText->SetText(QString::number(model.Rank));
    // Each cell keeps its own pool of position chips, made on the first Setup and emptied before
    // each refill.
    if (!positions)
        positions.emplace(positionTemplate, 0, positionContainer);
    positions->DeactivateAllItems();
    for (const PositionCode position : model.Positions)
        if (SquadPositionElement* chip = positions->RequestActive())
            chip->Setup(position, false);
}

void ClubManagementPageView::SetPhoneNumber(const QString& phone)
{
    // Exactly one of the two panels is shown: an empty number means a guest, and other text means
    // a registered phone.
    guestPhonePanel->SetActive(phone.isEmpty());
    registeredPhonePanel->SetActive(!phone.isEmpty());
    phoneNumberText->SetText(phone);
}

void ClubManagementPageView::SetKit(const QString& sprite)
{
    kitImage->SetSource(sprite);
    // The image is hidden when the kit has no sprite, so no blank picture takes its place.
    kitImage->SetActive(!sprite.isEmpty());
}

void ClubManagementPageView::SetKitColor(const QString& hex)
{
    // The default stroke colour goes along as the fallback for text that gives no colour.
    kitStrokeImage->SetTint(ParseColor(hex, defaultStrokeColor));
}

void ClubManagementPageView::SetStats(const ClubStatsResponse& stats)
{
    matchesPlayedText->SetText(QString::number(stats.MatchesPlayed));
    goalsScoredText->SetText(QString::number(stats.GoalsScored));
    teamPowerRecordText->SetText(QString::number(stats.TeamPowerRecord));
    championshipsText->SetText(QString::number(stats.Championships));
}

void ClubManagementPageView::SetStatsUnavailable()
{
    // The same four texts that SetStats fills; a statistic added there needs its placeholder here
    // too.
    for (TextElement* text : {matchesPlayedText, goalsScoredText, teamPowerRecordText, championshipsText})
        text->SetText(UNAVAILABLE_STAT);
}

void ClubManagementPageView::RenderBestPlayers(const std::vector<ClubBestPlayerModel>& players,
                                               const BannerAssetService& bannerAssets)
{
    if (!bestPlayers)
        bestPlayers.emplace(bestPlayerTemplate, 0, bestPlayersContainer);
    // The earlier cells go back to the pool first, so a shorter list leaves none of the old
    // players on show.
    bestPlayers->DeactivateAllItems();
    for (const ClubBestPlayerModel& player : players)
        if (ClubBestPlayerElement* cell = bestPlayers->RequestActive())
            cell->Setup(player, bannerAssets);
}

void ClubManagementPagePresenter::OnOpen()
{
    PresenterBase::OnOpen();
    ClubManagementPageView& view = GetView();
    whileOpen += view.linkPhoneButton->Clicked.Subscribe([this] { Forget(LinkPhoneAsync()); });
    whileOpen += view.editTeamAccountButton->Clicked.Subscribe(
        [this] { Forget(services.pages.ShowAsync(std::make_shared<EditTeamAccountPageDataModel>(), nullptr, true)); });
    whileOpen += view.backButton->Clicked.Subscribe([this] { services.pages.GoBack(); });
    // Back closes an open popup before anything else, and leaves the page when there was none to
    // close.
    whileOpen += services.backKey.Pressed.Subscribe([this] {
        if (!services.popups.TryCloseActive())
            services.pages.GoBack();
    });
    whileOpen += view.identityCard->copyUserIdButton->Clicked.Subscribe([this] { CopyUserId(); });
    whileOpen += view.identityCard->renameButton->Clicked.Subscribe(
        [this] { Forget(services.popups.ShowAsync(std::make_shared<RenamePopupDataModel>())); });

    const CancellationToken token = UntilClosed();
    BindProfile(token);
    services.trophies.BindTrophiesFetch([&view](const auto& trophies) { view.trophyGallery->Render(trophies); }, token);
    // Each snapshot picks and draws the best players afresh, so a change in the squad shows
    // without reopening the page.
    services.squad.Bind(
        [this](const SquadSnapshot& snapshot) {
            GetView().RenderBestPlayers(PickBestPlayers(snapshot), services.bannerAssets);
        },
        token);
    // The placeholders go in before loading starts, or they could overwrite statistics that arrive
    // at once. If loading fails they simply remain.
    view.SetStatsUnavailable();
    Forget(LoadStatsAsync(token));
}

// The callbacks refer to elements of the view, so they all carry the token that ends them on
// closing. Crest and kit arrive as ids and are turned into sprites here, so the view needs no
// catalogue.
void ClubManagementPagePresenter::BindProfile(const CancellationToken& token)
{
    ClubManagementPageView& view = GetView();
    ClubIdentityCard& identity = *view.identityCard;
    ClubProfileState& profile = services.gameState.GetClubProfile();
    profile.BindClubName([&identity](const QString& name) { identity.SetClubName(name); }, token);
    profile.BindCoachName([&identity](const QString& name) { identity.SetCoachName(name); }, token);
    profile.BindClubId([&identity](int id) { identity.SetUserId(id); }, token);
    profile.BindLogoId([this, &identity](int id) { identity.SetLogo(services.logos.GetLogoSprite(id)); }, token);
    profile.BindKitId([this, &view](int id) { view.SetKit(services.kits.GetKitSprite(id)); }, token);
    profile.BindTeamColorHex([&view](const QString& hex) { view.SetKitColor(hex); }, token);
    profile.BindMobileNumber([this, &view](const QString& number) { view.SetPhoneNumber(ToDisplayNumber(number)); },
                             token);
}

std::vector<ClubBestPlayerModel> ClubManagementPagePresenter::PickBestPlayers(const SquadSnapshot& snapshot) const
{
    std::vector<ClubBestPlayerModel> players;
    for (const SquadMember& member : snapshot.Club().Squad)
    {
        const auto card = snapshot.PlayersByInstanceId().find(member.CardId);
        // A squad entry whose card is not in the snapshot is left out, so the list can be shorter
        // than the squad.
        if (card == snapshot.PlayersByInstanceId().end())
            continue;
        const PlayerCardModel& player = *card->second;
        // Progression may be missing for a card that exists; its rank is then shown as 0 and the
        // player is kept.
        const auto progression = snapshot.ProgressionByInstanceId().find(member.CardId);
        players.push_back(
            {.Name = player.DisplayName,
             .PhotoUrl = player.PhotoUrl,
             .BannerAssetId = player.BannerAssetId,
             .Overall = services.affinity.EffectiveOverall(player.BaseOverall, player.AdditionalActiveScore, 0),
             .Positions = FormationService::DeduplicateByDisplayGroup(player.PreferredPositions()),
             .Rank = progression == snapshot.ProgressionByInstanceId().end() ? 0 : progression->second.Rank});
    }
    // Highest overall first. The sort is stable, so equals keep their squad order: A 84, B 86, C
    // 84 becomes B, A, C, and the row doesn't shuffle between snapshots.
    std::ranges::stable_sort(players, std::greater(), &ClubBestPlayerModel::Overall);
    // The smaller size is taken because resize would otherwise pad a short list with blank
    // players. std::min needs both arguments of one type, so the constant has to match the type of
    // size().
    players.resize(std::min(players.size(), BEST_PLAYERS_COUNT));
    return players;
}

QString ClubManagementPagePresenter::ToDisplayNumber(const QString& number) const
{
    // Empty stays empty, which SetPhoneNumber reads as a guest.
    if (number.isEmpty())
        return {};
    const Result<PhoneNumber> parsed = services.phoneNumbers.Parse(number);
    // A number that cannot be parsed is shown as stored. Returning an empty text instead would
    // make a registered club look like a guest.
    return parsed.IsSuccess() ? parsed.Value().National : number;
}

void ClubManagementPagePresenter::CopyUserId()
{
    // Read at the click and not remembered, so it is the id the profile holds at that time.
    const QString id = QString::number(services.gameState.GetClubProfile().ClubId());
    services.platform.CopyToClipboard(id);
    services.logger.Info("[ClubManagement] User id copied to clipboard: " + id);
    services.toasts.Show(USER_ID_COPIED_MESSAGE, ToastType::Success);
}

Task<> ClubManagementPagePresenter::LoadStatsAsync(Until closed)
{
    // Waits under the page's token. On failure the view is not touched, and the placeholders set
    // in OnOpen stay.
    const Result<ClubStatsResponse> stats = co_await services.clubs.GetStatsAsync(closed);
    if (stats.IsSuccess())
        GetView().SetStats(stats.Value());
    else
        services.logger.Warn("[ClubManagement] Club stats unavailable: " + stats.Error().Key);
}

Task<> ClubManagementPagePresenter::LinkPhoneAsync()
{
    // A second click while linking is still running does nothing.
    if (linking)
        co_return;
    // The hold is local to the coroutine, so it is let go on each way out, by an exception as well
    // as by a normal end.
    const Busy::Hold hold = linking.Begin();
    try
    {
        // The number comes with the club's profile.
        co_await services.phoneLinker.LinkPhoneAsync();
    }
    catch (const Cancelled&)
    {
        // Passed on so that the broad handler below doesn't log a cancellation as an unexpected
        // failure.
        throw;
    }
    catch (...)
    {
        services.logger.Error(std::current_exception(),
                              QStringLiteral("[ClubManagement] Phone linking failed unexpectedly"));
    }
}
