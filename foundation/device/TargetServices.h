/*
 * Tells callers which platform and region to serve, through interfaces whose implementations here
 * answer with fixed values.
 */
#pragma once

#include "engine/tasks/Task.h"

#include <QString>

class IPlatformTargetService
{
public:
    virtual ~IPlatformTargetService() = default;
    virtual QString GetPlatformTargetName() const = 0;
};

class PlatformTargetService : public IPlatformTargetService
{
public:
    QString GetPlatformTargetName() const override { return QStringLiteral("android"); }
};

enum class Region
{
    Native = 0,
    NonNative = 1,
};

class IRegionService
{
public:
    virtual ~IRegionService() = default;
    virtual Task<Region> GetRegion() = 0;
};

class RegionService : public IRegionService
{
public:
    /* Nothing is looked up, yet callers must take the answer as a task, like one that needs
       waiting. */
    Task<Region> GetRegion() override { return Done(Region::Native); }
};
