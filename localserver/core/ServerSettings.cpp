/*
 * Changes the server's settings at run time and hands out the mishaps that were arranged. Switch
 * copies a JSON body into the fields, into the map of mishaps or into the bad line. TakeMishap
 * then uses up what waits for one procedure, and TakeBadLuck rolls for the line; both give nothing
 * when nothing is set up.
 */
#include "localserver/core/ServerSettings.h"

std::optional<ServerSettings::Mishap> ServerSettings::TakeMishap(const QString& procedure)
{
    const auto found = mishaps.find(procedure);
    if (found == mishaps.end())
        return {};
    const Mishap mishap = found->second;
    // With times at 3 the entry serves three calls and the third erases it; zero or less still
    // serves one. The copy is made first because erasing ends the iterator's life.
    if (--found->second.times <= 0)
        mishaps.erase(found);
    return mishap;
}

std::optional<ServerSettings::Mishap> ServerSettings::TakeBadLuck()
{
    if (!line)
        return {};
    // One roll decides everything, so the outcomes exclude each other. With lost 10, damaged 5,
    // late 20 and failed 5, a roll of 12 damages, 30 delays and 37 fails.
    const int chance = luck.Range(0, 100);
    Mishap mishap;
    mishap.drop = chance < line->lost;
    mishap.damaged = !mishap.drop && chance < line->lost + line->damaged;
    const int late = line->lost + line->damaged + line->late;
    if (!mishap.drop && !mishap.damaged && chance < late)
        mishap.delayMs = luck.Range(1, line->delayMs + 1);
    if (chance >= late && chance < late + line->failed)
    {
        mishap.gateway = luck.Chance(0.5);
        mishap.status = mishap.gateway ? 0 : 502;
    }
    return mishap;
}

std::optional<Json> ServerSettings::Switch(const QString& name, const Json& body)
{
    // The present value is the fallback, so a member that the body leaves out keeps it.
    const auto take = [&body](const char* member, auto& target) { target = body.value(member, target); };
    if (name == "maintenance")
        maintenance = {{"maintenanceActive", body.value("active", false)},
                       {"message", body.value("message", Json())},
                       {"endsAt", body.value("endsAt", Json())}};
    else if (name == "builds")
    {
        take("minimum", minimumBuild);
        take("latest", latestBuild);
    }
    else if (name == "referee")
    {
        take("strictness", strictness);
        take("injuries", injuries);
    }
    else if (name == "feedback")
        take("enabled", feedbackEnabled);
    else if (name == "lifetimes")
    {
        take("auth", authTokenSeconds);
        take("refresh", refreshTokenSeconds);
        take("otp", otpTtlSeconds);
        take("otpCooldown", otpCooldownSeconds);
        take("energyIntervalMs", energyIntervalMs);
        take("advertPauseMs", advertPauseMs);
    }
    else if (name == "newcomers")
    {
        // Merges by currency: a wallet of only "coin" leaves the other amounts as they were.
        firstWallet.update(body.value("wallet", Json::object()));
        if (body.contains("contract"))
            firstContract = body["contract"].get<int>();
    }
    else if (name == "adverts")
        adverts = body.empty() ? std::nullopt : std::optional(body);
    else if (name == "clock")
        take("offsetMs", clockOffsetMs);
    else if (name == "silent")
        take("on", silent);
    else if (name == "next")
    {
        Mishap mishap;
        take("status", mishap.status);
        take("delayMs", mishap.delayMs);
        take("drop", mishap.drop);
        take("silent", mishap.silent);
        take("damaged", mishap.damaged);
        take("times", mishap.times);
        if (body.contains("error"))
            mishap.error = body["error"];
        // Replaces a mishap still waiting for the same procedure, along with its remaining times.
        mishaps[body.at("procedure").get<QString>()] = mishap;
    }
    else if (name == "line")
    {
        // Starts from the defaults, so nothing carries over from the former line.
        line = Line{};
        take("lost", line->lost);
        take("damaged", line->damaged);
        take("late", line->late);
        take("failed", line->failed);
        take("delayMs", line->delayMs);
        take("seed", line->seed);
        // Seeded anew by each switch, so the same body brings the same series of rolls.
        luck = SeededRandom(line->seed);
        if (body.empty())
            line.reset();
    }
    else
        return {};
    return Json::object();
}
