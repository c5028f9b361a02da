/*
 * Fills the page's widgets and runs their small animations. Each widget keeps a copy of its model,
 * raises a change signal, and lets QML read the values back through the getters. Animated values
 * are written by a tween step by step, and the old tween is ended before a new one takes over the
 * same value. Buttons raise events and leave the decision to the owner.
 */
#include "ui/prematch/nextmatch/NextMatchWidgets.h"

#include "foundation/text/TextUtility.h"
#include "foundation/widgets/PersianRankOrdinal.h"

void NextMatchTeamPanel::Render(NextMatchTeamInfo value)
{
    // Compared before the old team is overwritten below.
    const bool isSameLogo = value.LogoUrl == team.LogoUrl && value.LogoCategory == team.LogoCategory;
    team = std::move(value);
    // The same logo is asked for again as long as no image is there, so a load that brought
    // nothing gets another try.
    if (!isSameLogo || logoImg->Image().isNull())
        Forget(logoLoad.Load(logoImg, team.LogoUrl, team.LogoCategory, fallbackLogo));
    Q_EMIT changed();
}

QString NextMatchTeamPanel::Rank() const
{
    return team.Rank > 0 ? QStringLiteral("رتبه ") + PersianRankOrdinal::ToOrdinal(team.Rank) : QString();
}

QColor NextMatchTeamPanel::PowerColor() const
{
    return ColorLegibilityExtensions::ToLegibleTextColor(team.Color);
}

void PreMatchIssueElement::OnCreated()
{
    // Subscribed once; the lambda reads row at the time of the tap, so it reports whatever was
    // rendered last.
    taps = fixButton->Clicked.Subscribe([this] { FixClicked.Raise(row); });
}

void PreMatchIssueElement::Render(const IssueRowModel& value)
{
    row = value;
    // The element may have been armed for the check it showed before.
    armed = false;
    Q_EMIT changed();
}

void PreMatchIssueElement::SetAffordable(bool value)
{
    affordable = value;
    Q_EMIT changed();
}

void PreMatchIssueElement::SetArmed(bool value)
{
    if (value)
    {
        // Ends a running punch first, so the next one does not start from a button caught halfway.
        punch.Complete();
        punch = Tween::PunchScale(fixButton, 0.08, 0.3, {.vibration = 6, .elasticity = 0.6});
    }
    armed = value;
    Q_EMIT changed();
}

QString PreMatchIssueElement::Currency() const
{
    // Meant for rows with a fix; the last case takes in whatever is neither optimizing nor paid
    // with health.
    return row.IsOptimize                        ? QStringLiteral("money")
           : row.Currency == CurrencyKey::Health ? QStringLiteral("health")
                                                 : QStringLiteral("stamina");
}

void QuickFixDrawerView::OnCreated()
{
    // Both buttons just ask. The drawer moves when its owner answers with SetOpen.
    taps += toggleButton->Clicked.Subscribe([this] { Toggled.Raise(); });
    taps += dimmerButton->Clicked.Subscribe([this] { Toggled.Raise(); });
}

void QuickFixDrawerView::SetOpen(bool value, bool animate, std::function<void()> onComplete)
{
    // Changes at once, while openness follows over time.
    open = value;
    moving.Kill();
    const double goal = value ? 1 : 0;
    const auto show = [this](const double& now) {
        openness = now;
        Q_EMIT changed();
    };
    if (!animate)
    {
        show(goal);
        // Without animation the callback runs before SetOpen returns.
        if (onComplete)
            onComplete();
        return;
    }
    // Starts from where the drawer stands. Closed again at 0.4, it goes from 0.4 to 0 without a
    // jump, still over the full 0.3 seconds.
    moving = Tween::Float(openness, goal, Duration, show)
                 .SetEase(value ? QEasingCurve::OutCubic : QEasingCurve::InCubic)
                 .SetLink(this);
    if (onComplete)
        moving.OnComplete(std::move(onComplete));
    // Tells that isOpen has changed without waiting for the first step of the tween.
    Q_EMIT changed();
}

void QuickFixDrawerView::SetCountdown(const QString& text)
{
    // A clock can call this at each tick; bindings are woken just when the text differs.
    if (text == countdown)
        return;
    countdown = text;
    Q_EMIT changed();
}

void ReadinessBarView::SetReadiness(double fill01, ReadinessBand newBand, const QString& newLabel)
{
    band = newBand;
    label = newLabel;
    filling.Kill();
    // Band and label change at once, the bar slides to its goal. Values outside the range are cut,
    // so 1.2 fills it to 1.
    filling = Tween::Float(fill, std::clamp(fill01, 0.0, 1.0), FillDuration,
                           [this](const double& now) {
                               fill = now;
                               Q_EMIT fillChanged();
                           })
                  .SetEase(QEasingCurve::OutCubic)
                  .SetLink(this);
    Q_EMIT changed();
}

void NextMatchPlayerRow::OnCreated()
{
    taps = button->Clicked.Subscribe([this] { Clicked.Raise(row); });
}

void NextMatchPlayerRow::Render(const NextMatchPlayerRowModel& value, bool withStamina)
{
    // A pooled row could still be flashing for the player it showed before.
    StopBlockingFlash();
    row = value;
    showsStamina = withStamina;
    Q_EMIT changed();
}

QStringList NextMatchPlayerRow::Signs() const
{
    // Never empty: "fit" stands alone, and a player who is not fit has at least one other sign.
    // Banned with a minor injury gives "banned" and "hurt".
    QStringList signs;
    if (row.IsFit())
        signs << "fit";
    if (row.IsBanned)
        signs << "banned";
    if (row.Starter.Injury != PlayerInjuryLevel::None)
        signs << (row.Starter.Injury == PlayerInjuryLevel::Minor ? "hurt" : "injured");
    if (row.Starter.Contract != ContractStatus::Ok)
        signs << (row.Starter.Contract == ContractStatus::Expiring ? "expiring" : "expired");
    return signs;
}

void NextMatchPlayerRow::FlashBlockingFrame()
{
    StopBlockingFlash();
    if (!row.BlocksKickoff)
        return;
    const auto show = [this](const double& now) {
        frameAlpha = now;
        Q_EMIT frameAlphaChanged();
    };
    // Ten passes of 0.15 seconds, 1.5 in all. The even number matters: the last pass leads back to
    // 1, where the frame rests.
    flash = Tween::Float(1, 0, BlockingFlashHalfDuration, show)
                .SetEase(QEasingCurve::InOutSine)
                .SetLoops(2 * BlockingFlashCount, LoopKind::BackAndForth)
                .SetLink(this)
                .OnComplete([this] { StopBlockingFlash(); });
}

void NextMatchPlayerRow::StopBlockingFlash()
{
    // Killed before the signal, so that flashing already reads false when bindings look again.
    flash.Kill();
    frameAlpha = 1;
    Q_EMIT frameAlphaChanged();
}
