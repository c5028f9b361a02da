#pragma once

#include "engine/tasks/Task.h"
#include "simulation/positions/FormationModel.h"

#include <optional>

/// Where the pitch learns how a team lines up.
class IFormationSource
{
public:
    struct Answer
    {
        std::optional<FormationModel> Formation;
        QString Error; // why there is none
    };

    virtual ~IFormationSource() = default;
    virtual Task<Answer> FindFormationAsync(int id, CancellationToken token) = 0;
};
