/*
 * Declares the start-up steps that load the game's data; each does its work in ExecuteAsync or,
 * for the squad, in LoadAsync. The constructors look the services up in the container and keep
 * references, so these must be registered before a step is built and must outlive it. The kit and
 * logo services are shared: one step hands them their library, another has them load their
 * catalogs.
 */
#pragma once

#include "server/config/ConfigService.h"
#include "server/payments/FreshFacts.h"
#include "services/cards/BannerAssets.h"
#include "services/club/ClubProfileService.h"
#include "services/club/KitService.h"
#include "services/club/LogoService.h"
#include "services/club/SquadSnapshot.h"
#include "services/experiments/Experiments.h"
#include "services/formation/FormationService.h"
#include "startup/steps/PrefetchStep.h"

/// Gives the kit and logo services the pictures that the game is built with.
class ClubAppearanceStartupStep : public StartupStepBase
{
public:
    // The error text in ExecuteAsync spells this name out by hand, so a change here needs one
    // there.
    static constexpr const char* LibraryAddress = "ClubAppearanceLibrary";

    explicit ClubAppearanceStartupStep(Container& container)
        : kits(container.Get<KitService>()), logos(container.Get<LogoService>()), logger(container.Get<IRestLogger>())
    {
    }

protected:
    // Ends without waiting for anything, and lets start-up go on even when the library is missing.
    Task<bool> ExecuteAsync() override;

private:
    KitService& kits;
    LogoService& logos;
    IRestLogger& logger;
};

// Loads that run side by side. What fails here is loaded when it is needed, or asked for until it comes.

class AppConfigStartupStep : public StartupStepBase
{
public:
    explicit AppConfigStartupStep(Container& container)
        : config(container.Get<ConfigService>()),
          facts(container.Get<FreshFacts>()),
          logger(container.Get<IRestLogger>())
    {
    }

protected:
    Task<bool> ExecuteAsync() override;

private:
    ConfigService& config;
    // Takes note of a failed fetch, which is why the step itself can answer true.
    FreshFacts& facts;
    IRestLogger& logger;
};

// Starts four loads side by side and waits for them together. An exception from one becomes a
// single warning for the whole group, but a cancellation is passed on.
class CatalogPrefetchStartupStep : public StartupStepBase
{
public:
    explicit CatalogPrefetchStartupStep(Container& container)
        : formations(container.Get<FormationService>()),
          kits(container.Get<KitService>()),
          logos(container.Get<LogoService>()),
          banners(container.Get<BannerAssetService>()),
          logger(container.Get<IRestLogger>())
    {
    }

protected:
    Task<bool> ExecuteAsync() override;

private:
    FormationService& formations;
    KitService& kits;
    LogoService& logos;
    BannerAssetService& banners;
    IRestLogger& logger;
};

// Without a stored session it fetches nothing, so it belongs after the steps that sign the player
// in.
class ProfileSyncStartupStep : public StartupStepBase
{
public:
    explicit ProfileSyncStartupStep(Container& container)
        : store(container.Get<ISessionStore>()),
          profile(container.Get<ClubProfileService>()),
          facts(container.Get<FreshFacts>()),
          logger(container.Get<IRestLogger>())
    {
    }

protected:
    Task<bool> ExecuteAsync() override;

private:
    // Asked only whether there is a session; this step does not look at its expiry.
    ISessionStore& store;
    ClubProfileService& profile;
    FreshFacts& facts;
    IRestLogger& logger;
};

// Supplies the load alone and gives its base class the tag and the texts.
class SquadPrefetchStartupStep : public PrefetchStartupStep
{
public:
    explicit SquadPrefetchStartupStep(Container& container)
        : PrefetchStartupStep(container, {"[SquadPrefetch]", "squad", "SquadTab will load on demand"}),
          squad(container.Get<SquadSnapshotService>())
    {
    }

protected:
    Task<> LoadAsync() override;

private:
    SquadSnapshotService& squad;
};

// Has no logger: a failed fetch is told to the facts alone.
class ExperimentsStartupStep : public StartupStepBase
{
public:
    explicit ExperimentsStartupStep(Container& container)
        : experiments(container.Get<ExperimentsService>()),
          experiment(container.Get<IExperiment>()),
          facts(container.Get<FreshFacts>())
    {
    }

protected:
    Task<bool> ExecuteAsync() override;

private:
    ExperimentsService& experiments;
    // A second experiment would need its own Resolve call in ExecuteAsync.
    IExperiment& experiment; // the only one so far
    FreshFacts& facts;
};
