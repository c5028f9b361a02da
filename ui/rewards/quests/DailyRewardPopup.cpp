/*
 * Declares the screen of today's quests at namespace scope.
 */
#include "ui/rewards/quests/DailyRewardPopup.h"

#include "foundation/screens/UIFactory.h"

const DeclaredScreen<DailyRewardPopupPresenter> declared;
