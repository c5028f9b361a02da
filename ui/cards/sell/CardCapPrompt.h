#pragma once

#include "engine/container/Container.h"
#include "foundation/screens/PageFlow.h"
#include "foundation/screens/PopupFlow.h"

/// For a club that owns so many cards that no pack can be opened: it may sell some at once.
class CardCapPrompt
{
public:
    static inline const QString TITLE = QStringLiteral("ظرفیت تیم پر شده");
    static inline const QString MESSAGE = QStringLiteral("برای باز کردن این پک، ابتدا چند بازیکن بفروشید.");
    static inline const QString YES_LABEL = QStringLiteral("فروش سریع");
    static inline const QString NO_LABEL = QStringLiteral("بی‌خیال");

    CardCapPrompt(PopupFlow& popups, PageFlow& pages, IRestLogger& logger)
        : popups(popups), pages(pages), logger(logger)
    {
    }
    /// True when the player sold something, so the pack may be tried again.
    Task<bool> ShowAsync();

private:
    PopupFlow& popups;
    PageFlow& pages;
    IRestLogger& logger;
};

struct CardCapPromptInstaller
{
    static void InstallBindings(Container& container);
};
