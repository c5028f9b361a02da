/*
 * Lists the app stores with their platforms and lets code ask, through an interface, which one
 * this build belongs to. Guest login sends that store's name along.
 */
#pragma once

#include "foundation/enumeration/Enumeration.h"

enum class PlatformTarget
{
    Android,
    IOS,
};

/// The app stores that a build can be sold through.
class AppStore : public Enumeration
{
public:
    AppStore(int value, const QString& name, PlatformTarget platform)
        : Enumeration(value, name), platformTarget(platform)
    {
    }
    const PlatformTarget platformTarget;

    static const AppStore ZarinPal, CafeBazaar, Myket, Apple, GooglePlay;
    // Pointers to the shared objects, not copies. A new store has to be added here too.
    static std::vector<const AppStore*> Members() { return {&ZarinPal, &CafeBazaar, &Myket, &Apple, &GooglePlay}; }
};

class IStoreTargetSelector
{
public:
    virtual ~IStoreTargetSelector() = default;
    virtual const AppStore& GetStore() const = 0;
};
class TolvarStoreTargetSelector : public IStoreTargetSelector
{
public:
    // The store is fixed at build time.
    const AppStore& GetStore() const override { return AppStore::Myket; }
};
