#pragma once

#include "services/luckybox/LuckyBoxService.h"

#include <set>

/// Which box the player is offered next. One that the server refuses to open stays in his list, but he must not be sent
/// back to it again and again: he would never reach the menu. It is offered once more when the game starts anew.
class LuckyBoxOffers
{
public:
    static inline const QString DISABLED = QStringLiteral("lucky_box.disabled");

    explicit LuckyBoxOffers(const LuckyBoxService& boxes) : boxes(boxes) {}

    std::optional<LuckyBoxModel> Next() const
    {
        for (const LuckyBoxModel& box : boxes.Unopened())
            if (!refused.contains(box.Id))
                return box;
        return {};
    }
    void Refuse(qint64 boxId) { refused.insert(boxId); }

private:
    const LuckyBoxService& boxes;
    std::set<qint64> refused;
};
