/*
 * Dresses each tab as chosen or not, so selecting one also undoes the last choice without having
 * to remember it.
 */
#include "foundation/widgets/TabSwitcherStyle.h"

void TabSwitcherStyle::Select(int index)
{
    for (int i = 0; i < tabs.size(); ++i)
    {
        const bool isChosen = i == index;
        tabs[i]->activeBackground->SetActive(isChosen);
        tabs[i]->label->SetColor(isChosen ? activeLabelColor : inactiveLabelColor);
        tabs[i]->label->setProperty("weight", isChosen ? activeLabelWeight : inactiveLabelWeight);
    }
}
