#pragma once

#include "engine/json/Json.h"
#include "engine/log/IRestLogger.h"
#include "foundation/device/Platform.h"
#include "server/accounts/StoreTarget.h"

/// Opens a screen of another app on the phone. Throws when no app answers.
class IActivityStarter
{
public:
    virtual ~IActivityStarter() = default;
    /// Without a package, whichever app answers such links.
    virtual void Start(const QString& action, const QString& uri, const QString& targetPackage) = 0;
};

/// A computer has no store's app.
class NoOtherApps : public IActivityStarter
{
public:
    void Start(const QString& action, const QString& uri, const QString& targetPackage) override;
};

/// Where the stores keep the game's page. "%1" is its package name.
struct StorePages
{
    QString PackageName;
    QString BazaarApp;
    QString BazaarWeb;
    QString MyketApp;
    QString MyketWeb;
    static constexpr auto Fields()
    {
        using P = StorePages;
        return FieldList(Field("packageName", &P::PackageName), Field("bazaarApp", &P::BazaarApp),
                         Field("bazaarWeb", &P::BazaarWeb), Field("myketApp", &P::MyketApp),
                         Field("myketWeb", &P::MyketWeb));
    }
};

/// Leads to the page where players rate the game, in the store that this build is sold through.
class StoreReviewLauncher
{
public:
    StoreReviewLauncher(IStoreTargetSelector& stores, IActivityStarter& activities, IPlatform& platform,
                        IRestLogger& logger);
    /// Not every store has such a page.
    bool IsSupported() const;
    void Open();

private:
    /// In the store's app, else on the web.
    void OpenAndroid(const QString& action, const QString& uri, const QString& targetPackage,
                     const QString& webFallbackUrl);
    void RequestAppleReview();

    IStoreTargetSelector& stores;
    IActivityStarter& activities;
    IPlatform& platform;
    IRestLogger& logger;
    StorePages pages;
};
