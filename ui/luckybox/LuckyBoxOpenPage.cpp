/*
 * Runs the page on which lucky boxes are tapped up through their levels, opened and paid out. Load
 * resets the state for one box, HandleTapped counts its taps, and the tap after the last one
 * starts the opening and the server claim together. The answer is kept in claim, which lets a page
 * that was closed meanwhile show the prize when it opens again. The view shows texts and buttons,
 * the animator moves the chest and reports back through TapUnlocked and RewardSettled. Page tasks
 * take the UntilClosed token, but the claim request itself does not.
 */
#include "ui/luckybox/LuckyBoxOpenPage.h"

#include "foundation/text/TextUtility.h"
#include "server/errors/ShowError.h"

// Nothing here reads this object: it exists for what its constructor does during static
// initialization. Being const, it has internal linkage, so other files may use the same name.
const DeclaredScreen<LuckyBoxOpenPagePresenter> declared;

void LuckyBoxOpenPagePresenter::OnCreated()
{
    // Searches all descendants of the page and takes the first that implements the interface. The
    // pointer is not owned. Throwing when there is none lets the other methods use animator
    // without a null check.
    for (QObject* part : Page().findChildren<QObject*>())
        if ((animator = dynamic_cast<ILuckyBoxOpenAnimator*>(part)))
            return;
    throw std::logic_error("the template of the lucky box has no animator");
}

void LuckyBoxOpenPagePresenter::Initialize(DataModelPointer value)
{
    // Without a model the present box stays as it is, and the same goes for a model of the wrong
    // type below.
    if (!value)
        return;
    const auto model = std::dynamic_pointer_cast<LuckyBoxOpenPageDataModel>(value);
    if (!model)
        return services.logger.Error(QStringLiteral("[LuckyBoxOpen] DataModel is not LuckyBoxOpenPageDataModel"));
    // The model may come before or after the page opens. If the page is open, the entrance plays
    // now; if not, OnOpen finds entered still false and plays it then.
    entered = false;
    Load(model->Box);
    if (IsOpen())
        Enter();
}

void LuckyBoxOpenPagePresenter::Load(const LuckyBoxModel& next)
{
    // OnOpen passes a copy of *box, so next does not refer to the very object that is assigned
    // here.
    box = next;
    claim.reset();
    // Gives up what was held back for the former box, so the header does not wait for gains that
    // will no longer fly.
    gainsToCome = {};
    taps = 0;
    opening = false;
    Page().ShowTapPhase();
    Page().SetTapProgress(0, TotalTaps());
    animator->Prepare(box->StartLevel, TotalTaps());
    // A box without taps has no tap whose end could bring up the ready text, so it is shown at
    // once.
    if (TotalTaps() == 0)
        ShowReadyToOpen();
    services.logger.Info(QStringLiteral("[LuckyBoxOpen] Box %1 opened (start level %2, %3 taps)")
                             .arg(box->Id)
                             .arg(box->StartLevel)
                             .arg(TotalTaps()));
}

int LuckyBoxOpenPagePresenter::LevelAfter(int tapsDone) const
{
    // TapLevels holds the level reached by each tap, so tapsDone must lie between 0 and
    // TotalTaps(). With StartLevel 1 and TapLevels {1, 2, 4}, the results for 0, 1, 2 and 3 taps
    // are 1, 1, 2 and 4.
    return tapsDone == 0 ? box->StartLevel : box->TapLevels[std::size_t(tapsDone - 1)];
}

void LuckyBoxOpenPagePresenter::OnOpen()
{
    PresenterBase::OnOpen();
    leaving = false;
    // These are added at every opening, so whileOpen must be empty again by then. A leftover
    // subscription would count each tap twice.
    whileOpen += Page().Tapped.Subscribe([this](QPointF point) { HandleTapped(point); });
    whileOpen += Page().ContinueClicked.Subscribe([this] { HandleContinue(); });
    whileOpen += Page().LaterClicked.Subscribe([this] { PutOff(); });
    // An open popup uses up the back key, and the page reacts when there was none to close.
    whileOpen += services.backKey.Pressed.Subscribe([this] {
        if (!services.popups.TryCloseActive())
            HandleBack();
    });
    whileOpen += animator->TapUnlocked.Subscribe([this] { HandleTapUnlocked(); });
    whileOpen += animator->RewardSettled.Subscribe([this] { HandleRewardSettled(); });
    Forget(services.audio.StopMusicAsync(MUSIC_FADE_OUT_SECONDS, UntilClosed()));
    Forget(services.audio.PlayAmbienceAsync(services.sounds.LuckyBoxAmbience(), 0, UntilClosed()));
    // The page can open before its model comes. The subscriptions are in place by now, and
    // Initialize will play the entrance.
    if (!box)
        return;
    // On a return without a claim the box starts again from its first tap, with no entrance. With
    // a claim the prize is shown directly.
    if (!entered)
        return Enter();
    // It is seen again, and everything on it had stopped.
    if (claim)
        Reveal();
    else
        Load(LuckyBoxModel(*box));
}

void LuckyBoxOpenPagePresenter::Enter()
{
    entered = true;
    animator->PlayEntrance();
}

void LuckyBoxOpenPagePresenter::OnClose()
{
    animator->Stop();
    // Gains that have not flown by now will not fly, so the header must not go on holding them
    // back.
    gainsToCome = {};
    Forget(services.audio.StopAmbienceAsync(AMBIENCE_FADE_OUT_SECONDS));
    PresenterBase::OnClose();
}

void LuckyBoxOpenPagePresenter::HandleTapped(QPointF tapPoint)
{
    if (!box)
        return;
    // A tap during the entrance just finishes it and does not count towards the box.
    if (animator->IsEntering())
    {
        animator->CompleteEntrance();
        return services.logger.Debug(QStringLiteral("[LuckyBoxOpen] Entrance skipped"));
    }
    if (opening)
        return;
    services.haptics.Tap();
    // A quick tap is not lost: the show of the former tap is brought to its end, and this one then
    // counts.
    if (animator->IsTapLocked())
        animator->CompleteTaps();
    // A box with three tap levels opens on the fourth counted tap. A box with none opens on the
    // first.
    if (taps >= TotalTaps())
        return StartOpening(tapPoint);

    // The first initializer is finished before the second begins. With taps at 0, levelBefore is
    // LevelAfter(0), taps becomes 1, and levelAfter is LevelAfter(1).
    const int levelBefore = LevelAfter(taps++), levelAfter = LevelAfter(taps);
    Page().SetTapProgress(taps, TotalTaps());
    // taps has already gone up, so the index of this tap, counted from 0, is taps - 1.
    animator->PlayTap(taps - 1, levelBefore, levelAfter, tapPoint);
    services.audio.PlaySfx(levelAfter > levelBefore ? services.sounds.LuckyBoxUpgrade()
                                                    : services.sounds.LuckyBoxNoUpgrade());
    services.logger.Info(QStringLiteral("[LuckyBoxOpen] Tap %1/%2 level %3->%4")
                             .arg(taps)
                             .arg(TotalTaps())
                             .arg(levelBefore)
                             .arg(levelAfter));
}

void LuckyBoxOpenPagePresenter::HandleTapUnlocked()
{
    // Taps before the last one change nothing here. The check of opening keeps the ready text from
    // returning once the chest is on its way.
    if (taps == TotalTaps() && !opening)
        ShowReadyToOpen();
}

void LuckyBoxOpenPagePresenter::ShowReadyToOpen()
{
    Page().SetReadyToOpen(true);
    animator->PulsePrompt();
}

void LuckyBoxOpenPagePresenter::StartOpening(QPointF tapPoint)
{
    // Set before anything else, so that further taps are ignored and the back key no longer puts
    // the box off.
    opening = true;
    // The button may be visible from an earlier attempt that failed.
    Page().SetLaterActive(false);
    const int level = LevelAfter(taps);
    services.logger.Info(QStringLiteral("[LuckyBoxOpen] Open tap, box %1 at level %2").arg(box->Id).arg(level));
    // The claim ends in ReleaseOpening or CancelOpening, so the opening must be playing before the
    // claim is started below.
    animator->PlayOpening(level, tapPoint);
    services.audio.PlaySfxHandle(services.sounds.LuckyBoxOpen(), services.sounds.LuckyBoxOpenStartTime);
    Forget(ClaimAsync(UntilClosed()));
}

Task<Result<LuckyBoxClaimResult>> LuckyBoxOpenPagePresenter::AskForRewardAsync(qint64 boxId, CancellationToken token)
{
    // Another payment may still be on its way, perhaps the one that gave this box. The chest holds its breath longer.
    std::optional<PaymentTurn> turn;
    // Tries once per frame until the turn is granted. The turn is a local of this coroutine, so it
    // is held until the answer is in. Closing the page during this wait cancels it before the
    // server is asked.
    while (!(turn = services.paid.TryBegin({Fact::Wallet, Fact::Packs, Fact::LuckyBoxes})))
        co_await FrameLoop::Current().NextFrame(token);
    // Who had the reward before has it in his balances: nothing is reported for it again.
    const std::function<RewardEffects::Bucket(const LuckyBoxClaimResult&)> gained =
        [](const LuckyBoxClaimResult& result) { return result.AlreadyClaimed ? std::nullopt : result.Reward; };
    // The empty token is deliberate in effect: once sent, the request is not cancelled with the
    // page, and its reward is still accounted for.
    const Task<Result<LuckyBoxClaimResult>> asked = services.luckyBoxes.ClaimAsync(boxId, {});
    const RewardEffects::Claim<LuckyBoxClaimResult> answer =
        co_await services.rewardEffects.ClaimAsync(asked, gained, REWARD_SOURCE, QString::number(boxId));
    co_return answer.reply;
}

Task<> LuckyBoxOpenPagePresenter::ClaimAsync(CancellationToken token)
{
    // Copied because another box may be loaded while this waits. An answer is stored in claim just
    // when its box is still the one on the page.
    const qint64 boxId = box->Id;
    // The presenter may be gone when a cancelled wait ends. services is its member, so the handler
    // asks self before logging.
    const QPointer<LuckyBoxOpenPagePresenter> self = this;
    try
    {
        const Result<LuckyBoxClaimResult> result = co_await AskForRewardAsync(boxId, token);
        // Whoever comes back to this page finds his prize, although he did not wait for it.
        if (result.IsSuccess() && box->Id == boxId)
            claim = result.Value();
        // The page has closed: the prize is already stored for Reveal, and nothing may be animated
        // now.
        if (token.IsCancelled())
            co_return;
        if (!result.IsSuccess())
        {
            // The chest is made ready again first, because handling the error may leave the page.
            CancelOpening();
            HandleClaimFailed(result.Error());
            co_return;
        }
        // A reward claimed earlier is already in the balances, so they are just refreshed. A new
        // one is held back in the header until its gains fly.
        if (claim->AlreadyClaimed)
            Forget(services.rewardEffects.RefreshSourcesAsync(claim->Reward));
        else
            gainsToCome = services.rewardEffects.BeginHolds(claim->Reward);
        // The card is filled and measured while still transparent, before the animator is let go
        // on to show it.
        Page().ShowReward(claim->Reward);
        animator->ReleaseOpening();
        services.logger.Info(QStringLiteral("[LuckyBoxOpen] Box %1 revealed %2 (alreadyClaimed=%3)")
                                 .arg(boxId)
                                 .arg(Describe(claim->Reward), TrueOrFalse(claim->AlreadyClaimed)));
    }
    catch (const Cancelled&)
    {
        if (self)
            services.logger.Debug(QStringLiteral("[LuckyBoxOpen] Claim cancelled"));
    }
    catch (...)
    {
        services.logger.Error(std::current_exception(), QStringLiteral("[LuckyBoxOpen] Claim failed"));
        // If the prize is known, the failure came after the claim, so the chest goes straight to
        // its revealed state. Otherwise it can be tapped again.
        if (!token.IsCancelled())
            claim ? animator->ShowRevealed(LevelAfter(taps)) : CancelOpening();
    }
}

void LuckyBoxOpenPagePresenter::Reveal()
{
    // Used on a return to the page: the card is filled and the animator jumps to the final state
    // without an opening.
    Page().ShowReward(claim->Reward);
    animator->ShowRevealed(LevelAfter(taps));
}

void LuckyBoxOpenPagePresenter::CancelOpening()
{
    // taps stays at its total, so a single tap tries again.
    opening = false;
    animator->CancelOpening(LevelAfter(taps));
    animator->PulsePrompt();
    Page().SetLaterActive(true); // It may fail again and again.
}

void LuckyBoxOpenPagePresenter::HandleClaimFailed(const GameServerError& error)
{
    services.logger.Warn(
        QStringLiteral("[LuckyBoxOpen] Claim of box %1 failed: %2 %3").arg(box->Id).arg(error.Key, error.DebugMessage));
    ShowError(services.toasts, error);
    const bool isRefused = error.Key == LuckyBoxOffers::DISABLED;
    if (isRefused)
        services.offers.Refuse(box->Id);
    // After these two errors the page closes. Any other error keeps it, and the box can be tapped
    // again.
    if (isRefused || error.Key == LuckyBoxService::NOT_FOUND)
        Leave();
}

void LuckyBoxOpenPagePresenter::HandleRewardSettled()
{
    // The claim is passed by value, so a Load that resets it does not disturb the running effects.
    if (claim)
        Forget(PlayRewardEffectsAsync(*claim, UntilClosed()));
}

Task<> LuckyBoxOpenPagePresenter::PlayRewardEffectsAsync(LuckyBoxClaimResult result, CancellationToken token)
{
    if (result.AlreadyClaimed)
        co_return;
    const QPointer<LuckyBoxOpenPagePresenter> self = this;
    try
    {
        const std::vector<QString> keys = services.rewardEffects.GainKeys(result.Reward);
        if (keys.empty())
            co_return;
        services.currencyVisibility.Set({keys.begin(), keys.end()});
        co_await FrameLoop::Current().NextFrame(token); // The balances take their places first.
        token.ThrowIfCancelled();
        services.rewardEffects.PlayGains(result.Reward,
                                         [this](CurrencyKey currency) { return Page().RewardSourceOf(currency); });
        // Dropped after PlayGains has started. Earlier, the header would show the new balance
        // before anything had flown.
        gainsToCome = {};
    }
    catch (const Cancelled&)
    {
        if (self)
            services.logger.Debug(QStringLiteral("[LuckyBoxOpen] Reward effects cancelled"));
    }
    catch (...)
    {
        services.logger.Error(std::current_exception(), QStringLiteral("[LuckyBoxOpen] Reward effects failed"));
    }
}

void LuckyBoxOpenPagePresenter::HandleContinue()
{
    // A second press while the page is going away would load another box onto it.
    if (leaving)
        return;
    const QString id = box ? QString::number(box->Id) : QString();
    const std::optional<LuckyBoxModel> next = services.offers.Next();
    if (!next)
    {
        services.logger.Info("[LuckyBoxOpen] Continue after box " + id + ", no boxes left");
        return Leave();
    }
    services.logger.Info(QStringLiteral("[LuckyBoxOpen] Continue after box %1, showing box %2 (%3 unopened)")
                             .arg(id)
                             .arg(next->Id)
                             .arg(services.luckyBoxes.Unopened().size()));
    // Load clears the claim and the taps of the former box. entered is already true for this
    // visit, so the entrance is played directly.
    Load(*next);
    animator->PlayEntrance();
}

void LuckyBoxOpenPagePresenter::HandleBack()
{
    // Before the opening, back means later. During it back does nothing until the continue button
    // appears.
    if (!opening)
        PutOff();
    else if (Page().continueButton->IsActive())
        HandleContinue();
}

void LuckyBoxOpenPagePresenter::PutOff()
{
    services.logger.Info(
        QStringLiteral("[LuckyBoxOpen] Left with %1 unopened").arg(services.luckyBoxes.Unopened().size()));
    services.offers.PutOff();
    Leave();
}

void LuckyBoxOpenPagePresenter::Leave()
{
    if (!std::exchange(leaving, true)) // One step back, however often he taps.
        services.pages.GoBack();
}

QString LuckyBoxOpenPagePresenter::Describe(const std::optional<RewardBucket>& reward) const
{
    // Builds the text for the log: 50 of a wallet key gold and one level 2 box give "gold x50, box
    // L2 x1".
    QStringList items;
    for (const RewardItem& item : services.rewardItems.From(reward))
        items << (item.Kind == RewardItemKind::Currency ? item.WalletKey
                  : item.Kind == RewardItemKind::Pack   ? "pack " + item.PackCode
                                                        : QStringLiteral("box L%1").arg(item.LuckyBoxLevel)) +
                     QStringLiteral(" x%1").arg(item.Amount);
    return items.isEmpty() ? QStringLiteral("nothing") : items.join(QStringLiteral(", "));
}
