/*
 * Opens the settings popup on a click and shows or hides the button as the visibility says. Bind
 * clears the old links first, so that one click does not open two popups.
 */
#include "ui/common/SettingsButton.h"

#include "doors/Popups.h"

void SettingsButton::Bind(PopupFlow& popupFlow, IRestLogger& logger, ISettingsButtonVisibility& visibility)
{
    links.Clear();
    links += button->Clicked.Subscribe([&popupFlow, &logger] {
        logger.Info(QStringLiteral("[Setting] Settings button clicked; opening Setting popup."));
        Forget(popupFlow.ShowAsync(SettingPopupBuilder().Build()));
    });
    links += visibility.Changed().Subscribe([this](bool visible) { SetActive(visible); });
    SetActive(visibility.IsVisible());
}
