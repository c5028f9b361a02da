/*
 * Shows the maintenance message and a countdown to the end time, both refreshed from the model on
 * each frame while the popup is open.
 */
#include "ui/popups/maintenance/MaintenancePopup.h"

#include "engine/frames/FrameLoop.h"
#include "foundation/screens/UIFactory.h"

const DeclaredScreen<MaintenancePopupPresenter> declared;

void MaintenancePopupView::SetCountdown(const QString& text)
{
    countdownText->SetText(text);
    countdownContainer->SetActive(!text.isEmpty());
}

void MaintenancePopupPresenter::OnOpen()
{
    PresenterBase::OnOpen();
    whileOpen += FrameLoop::Current().Updating.Subscribe([this](double) { Refresh(); });
}

void MaintenancePopupPresenter::Refresh()
{
    GetView().messageText->SetText(Model().Message);
    // Without an end time, 0 makes the remainder negative, which hides the countdown.
    const qint64 end = Model().EndsAt ? Model().EndsAt->toMSecsSinceEpoch() : 0;
    const qint64 milliseconds = end - FrameLoop::Current().WallTimeMs();
    // 3725 seconds give 3725 / 3600 = 1, 3725 / 60 % 60 = 2 and 3725 % 60 = 5, so "01:02:05".
    // Hours are not wrapped at 24.
    const qint64 left = milliseconds / 1000;
    const auto twoDigits = [](qint64 number) { return QStringLiteral("%1").arg(number, 2, 10, QChar('0')); };
    const QString clock =
        QStringList{twoDigits(left / 3600), twoDigits(left / 60 % 60), twoDigits(left % 60)}.join(':');
    // Tested in milliseconds, so the last 999 of them still show "00:00:00".
    GetView().SetCountdown(milliseconds > 0 ? clock : QString());
}
