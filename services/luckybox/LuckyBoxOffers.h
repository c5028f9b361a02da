#pragma once

#include "engine/frames/FrameLoop.h"
#include "services/luckybox/LuckyBoxService.h"

#include <limits>
#include <map>

/// Which box the player is offered next. One that stays closed stays in his list, but he must not be sent back to it
/// again and again: he would never reach the menu. When the game starts anew, all are offered.
class LuckyBoxOffers
{
public:
    static inline const QString DISABLED = QStringLiteral("lucky_box.disabled");
    static constexpr double REST_SECONDS = 600;

    explicit LuckyBoxOffers(const LuckyBoxService& boxes) : boxes(boxes) {}

    std::optional<LuckyBoxModel> Next() const
    {
        for (const LuckyBoxModel& box : boxes.Unopened())
            if (const auto rest = restsUntil.find(box.Id); rest == restsUntil.end() || rest->second <= Now())
                return box;
        return {};
    }
    /// The server does not open it.
    void Refuse(qint64 boxId) { restsUntil[boxId] = std::numeric_limits<double>::infinity(); }
    /// The player opens none of them now.
    void PutOff()
    {
        for (const LuckyBoxModel& box : boxes.Unopened())
            restsUntil[box.Id] = std::max(restsUntil[box.Id], Now() + REST_SECONDS);
    }

private:
    static double Now() { return FrameLoop::Current().RealTime(); }

    const LuckyBoxService& boxes;
    std::map<qint64, double> restsUntil; // by the box's id
};
