/*
 * Shows the texts, dots, buttons and prize card of the lucky box page and passes its taps on as
 * events. It makes no decisions: the presenter calls ShowTapPhase for a new box, SetTapProgress
 * and SetReadyToOpen as it is tapped, and ShowReward once the prize is known. The dots and the
 * prize row are kept and reused from box to box.
 */
#include "ui/luckybox/LuckyBoxOpenPageView.h"

LuckyBoxTapArea::LuckyBoxTapArea(QQuickItem* parent) : VisualElement(parent)
{
    // A QQuickItem accepts no mouse buttons by default and would receive no presses.
    setAcceptedMouseButtons(Qt::LeftButton);
}

void LuckyBoxTapArea::mousePressEvent(QMouseEvent* event)
{
    // The default handler ignores the press, and Qt would then not send this item the release.
    event->accept();
}

void LuckyBoxTapArea::mouseReleaseEvent(QMouseEvent* event)
{
    // Sliding off the area before letting go takes the tap back. The test uses the item's
    // coordinates, the event the window's.
    if (!contains(event->position()))
        return;
    try
    {
        Tapped.Raise(event->scenePosition());
    }
    catch (...)
    {
        detail::ReportLostError(std::current_exception()); // Qt called us and cannot carry it any further.
    }
}

QString LuckyBoxOpenPageView::CounterText(int taps, int total)
{
    return QStringLiteral("%1 از %2 ضربه").arg(taps).arg(total);
}

void LuckyBoxOpenPageView::OnCreated()
{
    // The pool needs its template, which is not there yet in the constructor. It starts with one
    // dot and grows in SetTapProgress.
    dots.emplace(tapDotTemplate, 1, tapDots);
    links += tapArea->Tapped.Subscribe([this](QPointF point) { Tapped.Raise(point); });
    links += continueButton->Clicked.Subscribe([this] { ContinueClicked.Raise(); });
    links += laterButton->Clicked.Subscribe([this] { LaterClicked.Raise(); });
    // The content can change its width after ShowReward has measured it, and the card must follow.
    connect(rewardContent, &QQuickItem::widthChanged, this, &LuckyBoxOpenPageView::FitRewardCard);
}

void LuckyBoxOpenPageView::ShowTapPhase()
{
    tapPrompt->SetActive(true);
    SetReadyToOpen(false);
    rewardCard->SetActive(false);
    continueButton->SetActive(false);
    SetLaterActive(false);
}

void LuckyBoxOpenPageView::SetReadyToOpen(bool ready)
{
    tapCounterLine->SetActive(!ready);
    tapDotsRow->SetActive(!ready);
    readyText->SetActive(ready);
    if (ready)
        readyText->SetText(READY_TEXT);
}

void LuckyBoxOpenPageView::SetTapProgress(int taps, int total)
{
    tapCounterText->SetText(CounterText(taps, total));
    // The previous text is one tap behind: at 3 of 5 it says 2 of 5. At 0 it repeats 0, so no
    // negative count appears.
    tapCounterPreviousText->SetText(CounterText(taps < 1 ? taps : taps - 1, total));
    // Dots are added and not removed. After a box with 5 taps, one with 3 keeps five dots and
    // hides the last two. The loop also ends if the pool gives no more.
    while (dots->TotalCount() < total && dots->RequestActive())
        ;
    for (int i = 0; i < dots->TotalCount(); ++i)
        dots->Items()[std::size_t(i)]->SetActive(i < total);
}

QQuickItem* LuckyBoxOpenPageView::DotFill(int tapIndex) const
{
    return dots->Items().at(std::size_t(tapIndex))->fill;
}

void LuckyBoxOpenPageView::ShowReward(const std::optional<RewardBucket>& reward)
{
    rewardCard->setOpacity(0); // It fades in with its show.
    rewardCard->SetActive(true);
    if (!rewardRow)
        rewardRow.emplace(rewardContent, rewardItemTemplate, currencyCatalog, luckyBoxArt, packFallbackSprite,
                          RewardItems());
    rewardRow->Render(reward);
    // Positioners lay out later by themselves, so without this the next line would measure the old
    // width.
    QMetaObject::invokeMethod(rewardContent, "forceLayout");
    FitRewardCard();
    ResetRewardScroll();
}

void LuckyBoxOpenPageView::FitRewardCard()
{
    const double wanted = rewardContent->width() + rewardCardPadding;
    // With the default sizes, content of 300 gives 488.33, content of 600 gives 628, and content
    // of 1000 gives 900.
    rewardCard->setWidth(std::max(rewardCardMinWidth, std::min(wanted, rewardCardMaxWidth)));
}

void LuckyBoxOpenPageView::ResetRewardScroll()
{
    // A flick still running from the former prize would move the content away from the start
    // again.
    QMetaObject::invokeMethod(rewardScroll->Area(), "cancelFlick");
    rewardScroll->SetPosition({0, 0});
}

QQuickItem* LuckyBoxOpenPageView::RewardSourceOf(CurrencyKey currency) const
{
    QQuickItem* prize = rewardRow ? rewardRow->TryGetCurrencyRect(currency) : nullptr;
    return prize && IsInsideViewport(prize) ? prize : rewardScroll;
}

bool LuckyBoxOpenPageView::IsInsideViewport(const QQuickItem* item) const
{
    // The middle decides: a prize that is partly cut off still counts as visible while its centre
    // is in view.
    const QPointF middle = rewardScroll->mapFromItem(item, {item->width() / 2, item->height() / 2});
    return middle.x() >= 0 && middle.x() < rewardScroll->width() && middle.y() >= 0 &&
           middle.y() < rewardScroll->height();
}
