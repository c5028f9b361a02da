/*
 * Assigns accounts to the groups of one experiment, which decides whether matches cost energy. The
 * procedure for clients and PaysWithEnergy both go through EnergyVariant, so what a client is told
 * and what the server charges agree.
 */
#include "localserver/experiments/EnergyExperiment.h"

namespace {
const QString withEnergy = QStringLiteral("control");

/// Everybody plays with energy unless an operator put him into another group; he then stays there.
QString EnergyVariant(Call& call)
{
    const auto own = call.data.First(
        "SELECT variant FROM experiment_variants WHERE account = ? AND experiment = 'energy_vs_stamina'", call.account);
    return own ? own->Text("variant") : withEnergy;
}

const Feature experiments{{
    .schema = "CREATE TABLE IF NOT EXISTS experiment_variants (account TEXT, experiment TEXT, variant TEXT, "
              "PRIMARY KEY (account, experiment))",
    .procedures = {{"experiments_get_assignments",
                    [](Call& call) -> Json {
                        return {{"assignments", {{"energy_vs_stamina", EnergyVariant(call)}}}};
                    }}},
    .localPaths = {{"test/variant",
                    [](Call& call) {
                        // Writes a row for each account that exists at this moment and replaces
                        // its former group. An account created later has no row and gets the
                        // default.
                        call.data.Run("INSERT OR REPLACE INTO experiment_variants "
                                      "SELECT id, 'energy_vs_stamina', ? FROM accounts",
                                      call.Get<QString>("variant"));
                        return Json::object();
                    }}},
}};
}

bool EnergyExperiment::PaysWithEnergy(Call& call)
{
    // Any variant other than "control" means that matches cost no energy.
    return EnergyVariant(call) == withEnergy;
}
