/*
 * Shows a man's record, age and positions, and lets the player make him captain. Binding a card
 * draws everything at once, without waiting for the tab to be chosen. The click on the captain
 * button goes from view to presenter, which awaits the popup's opener, writes the answer into the
 * card's model and redraws from there if the same showing still lasts.
 */
#include "ui/cards/detail/StatsTab.h"

void PlayerCardDetailStatsTabView::OnCreated()
{
    click = captainButton->Clicked.Subscribe([this] { CaptainButtonClicked.Raise(); });
}

void PlayerCardDetailStatsTabView::RenderStats(const std::optional<PlayerStats>& stats, bool isGoalkeeper)
{
    // Outfield players and goalkeepers have separate groups, of which at most one is visible.
    // Without stats both are hidden and no number is written.
    outfieldGroup->SetActive(stats && !isGoalkeeper);
    goalkeeperGroup->SetActive(stats && isGoalkeeper);
    if (!stats)
        return;
    const auto write = [](TextElement* text, int number) { text->SetText(QString::number(number)); };
    if (isGoalkeeper)
    {
        write(savesText, stats->Saves);
        write(goalkeeperManOfTheMatchText, stats->ManOfTheMatch);
        write(goalkeeperMatchesPlayedText, stats->MatchesPlayed);
        return;
    }
    write(matchesPlayedText, stats->MatchesPlayed);
    write(goalsText, stats->Goals);
    write(assistsText, stats->Assists);
    write(shotsOnTargetText, stats->ShotsOnTarget);
    write(manOfTheMatchText, stats->ManOfTheMatch);
}

void PlayerCardDetailStatsTabView::RenderMan(std::optional<int> age, const std::vector<PositionCode>& preferred)
{
    // An unknown age shows a dash, which keeps it apart from a real number.
    ageText->SetText(age ? QString::number(*age) : QStringLiteral("-"));
    if (!positions)
        positions.emplace(positionTemplate, 0, positionsContainer);
    positions->Fill(preferred, [](SquadPositionElement& chip, PositionCode position) { chip.Setup(position, false); });
}

void PlayerCardDetailStatsTabView::SetCaptainState(bool isCaptain, bool isInXI, bool canBeChosen)
{
    captainIndicator->SetActive(isCaptain);
    selectCaptain->SetActive(!isCaptain);
    // Pressing needs both a place in the eleven and an opener who can carry out the choice.
    captainButton->SetInteractable(isInXI && canBeChosen);
    isStarting = isInXI;
    Q_EMIT startsChanged();
}

PlayerCardDetailStatsTabPresenter::PlayerCardDetailStatsTabPresenter(PresenterBase& popup,
                                                                     PlayerCardDetailStatsTabView& view)
    : PlayerCardDetailTabPresenterBase(popup, view), view(view)
{
    click = view.CaptainButtonClicked.Subscribe([this] { Forget(MakeCaptainAsync()); });
}

void PlayerCardDetailStatsTabPresenter::Bind(PopupPointer value)
{
    // The base comes first: it ends the last showing and sets model, which the lines below read.
    PlayerCardDetailTabPresenterBase::Bind(std::move(value));
    if (!model->Card)
        return;
    const std::vector<PositionCode> preferred = model->Card->PreferredPositions();
    // One GK among the preferred positions is enough to make him a goalkeeper here, wherever it
    // stands in the list.
    view.RenderStats(model->Stats, std::ranges::find(preferred, PositionCode::GK) != preferred.end());
    view.RenderMan(model->Card->AgeAtRelease, preferred);
    RenderCaptaincy();
}

void PlayerCardDetailStatsTabPresenter::RenderCaptaincy()
{
    view.SetCaptainState(model->IsCaptain, model->IsInXI, model->OnCaptainChangedAsync != nullptr);
}

Task<> PlayerCardDetailStatsTabPresenter::MakeCaptainAsync()
{
    // Taken before the wait, because the popup may be bound to another card by the time the answer
    // comes. From here on, only this copy says whose card it is.
    const Showing began = Now();
    const PopupPointer card = began.Card;
    // The card is null before the first Bind. The other conditions are checked again here, so the
    // call does not rely on the button's state.
    if (!card || card->IsCaptain || !card->IsInXI || !card->OnCaptainChangedAsync)
        co_return;
    // Keeps a second press from sending the request again while the first is under way.
    view.captainButton->SetInteractable(false);
    const bool isCaptain = co_await card->OnCaptainChangedAsync(card->InstanceId);
    // Stored before the check below, so the model is right even if the popup has closed meanwhile.
    card->IsCaptain = isCaptain;
    // Shown is checked rather than the active tab: moving to another tab still lets the captaincy
    // be redrawn, while closing or a new card ends it here.
    if (began.Shown.IsCancelled())
        co_return;
    // Also gives the button back after a refusal, since its state is worked out anew from the
    // model.
    RenderCaptaincy();
    if (isCaptain)
        Q_EMIT view.armbandGiven();
}
