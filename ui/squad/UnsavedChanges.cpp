/*
 * Shows a yes/no popup and turns the button pressed into a choice; closing it without a button
 * leaves None.
 */
#include "ui/squad/UnsavedChanges.h"

#include "foundation/popups/confirm/ConfirmPopup.h"

Task<NavConfirmChoice> AskAboutChangesAsync(PopupFlow& popups)
{
    // Shared with both button handlers, so it stays valid however long the popup keeps them.
    const auto choice = std::make_shared<NavConfirmChoice>(NavConfirmChoice::None);
    co_await popups.ShowAsync(
        ConfirmPopupBuilder()
            .SetTitle(QStringLiteral("ثبت تغییرات"))
            .SetMessage(QStringLiteral(
                "آیا می‌خواهید تغییراتی که انجام داده‌اید ثبت شوند ؟"))
            .AsYesNo(
                QStringLiteral("تایید تغییرات"), [choice] { *choice = NavConfirmChoice::Yes; },
                QStringLiteral("انصراف از تغییرات"), [choice] { *choice = NavConfirmChoice::No; })
            .Build());
    co_return *choice;
}
