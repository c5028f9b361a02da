/*
 * Declares the prompt that offers a player with a full club to sell cards, and the installer that
 * binds it as a single instance behind its interface. The prompt keeps references only, so the
 * popups, the pages and the logger must outlive it.
 */
#pragma once

#include "engine/container/Container.h"
#include "flows/packs/ICardCapPrompt.h"
#include "foundation/screens/PageFlow.h"
#include "foundation/screens/PopupFlow.h"

class CardCapPrompt : public ICardCapPrompt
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
    Task<bool> ShowAsync() override;

private:
    PopupFlow& popups;
    PageFlow& pages;
    IRestLogger& logger;
};

struct CardCapPromptInstaller
{
    static void InstallBindings(Container& container);
};
