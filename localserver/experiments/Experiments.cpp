#include "localserver/core/Procedures.h"

namespace {
/// Everybody plays with energy unless an operator put him into another group; he then stays there.
Json GetAssignments(Call& call)
{
    const auto own =
        call.data.First("SELECT variant FROM experiment_variants WHERE account = ? AND experiment = 'energy_vs_stamina'",
                        call.account);
    return {{"assignments", {{"energy_vs_stamina", own ? own->Text("variant") : QStringLiteral("control")}}}};
}

const Feature experiments{{
    .schema = "CREATE TABLE IF NOT EXISTS experiment_variants (account TEXT, experiment TEXT, variant TEXT, "
              "PRIMARY KEY (account, experiment))",
    .procedures = {{"experiments_get_assignments", GetAssignments}},
    .publicConfig = [](Call&) -> Json { return {{"leagues", {{"economy", {{"matchEnergyCost", 1}}}}}}; },
}};
}
