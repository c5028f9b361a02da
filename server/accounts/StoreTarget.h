#pragma once

#include "foundation/enumeration/Enumeration.h"

enum class StorePlatform
{
    Android,
    Ios,
};

/// The app stores that a build can be sold through.
class AppStore : public Enumeration
{
public:
    AppStore(int value, const QString& name, StorePlatform platform) : Enumeration(value, name), Platform(platform) {}
    const StorePlatform Platform;

    static const AppStore ZarinPal, CafeBazaar, Myket, Apple, GooglePlay;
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
    const AppStore& GetStore() const override { return AppStore::Myket; }
};
