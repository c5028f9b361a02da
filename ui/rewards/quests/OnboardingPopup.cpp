/*
 * Narrows the currency header to coins while the popup is open, widens it by the currencies of
 * rewards claimed there, and puts the earlier set back on close.
 */
#include "ui/rewards/quests/OnboardingPopup.h"

#include "foundation/screens/UIFactory.h"

const DeclaredScreen<OnboardingPopupPresenter> declared;

void OnboardingPopupPresenter::OnOpen()
{
    // Read before Set replaces the keys, or OnClose would have only "coin" to put back.
    formerCurrencies = services.currencies.EnabledKeys();
    shownCurrencies = {"coin"};
    services.currencies.Set(shownCurrencies);
    QuestsPopupPresenter::OnOpen();
}

void OnboardingPopupPresenter::OnClose()
{
    services.currencies.Set(formerCurrencies);
    QuestsPopupPresenter::OnClose();
}

void OnboardingPopupPresenter::OnGaining(const std::optional<RewardBucket>& reward)
{
    // What flies needs its balance to land on.
    const std::size_t before = shownCurrencies.size();
    for (const QString& key : services.rewards.GainKeys(reward))
        shownCurrencies.insert(key);
    if (shownCurrencies.size() > before)
        services.currencies.Set(shownCurrencies);
}
