#pragma once

#include "foundation/popups/confirm/ConfirmPopup.h"
#include "foundation/screens/PopupFlow.h"

/// True when the player said yes. A question that closes without an answer is a no.
///
///     if (const bool buys = co_await AskAsync(popups, "خرید", "بخریم؟", "خرید", "انصراف"); buys)
inline Task<bool> AskAsync(PopupFlow& popups, QString title, QString message, QString yes, QString no)
{
    const auto answer = std::make_shared<bool>(false);
    const DataModelPointer question = ConfirmPopupBuilder()
                                          .SetTitle(title)
                                          .SetMessage(message)
                                          .AsYesNo(yes, [answer] { *answer = true; }, no, {})
                                          .Build();
    co_await popups.ShowAsync(question);
    co_return *answer;
}

/// The same before something is lost. The inviting button is the one that loses nothing.
inline Task<bool> WarnAsync(PopupFlow& popups, QString title, QString message, QString deed, QString stay)
{
    const auto answer = std::make_shared<bool>(false);
    const DataModelPointer question = ConfirmPopupBuilder()
                                          .SetTitle(title)
                                          .SetMessage(message)
                                          .AsYesNo(stay, {}, deed, [answer] { *answer = true; })
                                          .Build();
    co_await popups.ShowAsync(question);
    co_return *answer;
}

/// A notice with one button.
inline Task<> TellAsync(PopupFlow& popups, QString title, QString message, QString ok)
{
    const DataModelPointer notice = ConfirmPopupBuilder().SetTitle(title).SetMessage(message).AsInfo(ok, {}).Build();
    co_await popups.ShowAsync(notice);
}
