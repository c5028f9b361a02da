/*
 * Opens the rating page of the store that the current target names. Open picks the action, the
 * link and the web address from the pages read at construction, then hands the Android stores to
 * OpenAndroid, which tries the store's app first and the web second. The two steps are joined by
 * an exception: an IActivityStarter that can't open the link has to throw, or the web page is not
 * tried.
 */
#include "services/feedback/StoreReviewLauncher.h"

#include "engine/assets/AssetCatalog.h"

// Throwing is the whole answer here: it sends OpenAndroid straight to its web address.
void NoOtherApps::Start(const QString&, const QString&, const QString&)
{
    throw std::runtime_error("no app answers here");
}

StoreReviewLauncher::StoreReviewLauncher(IStoreTargetSelector& stores, IActivityStarter& activities,
                                         IPlatform& platform, IRestLogger& logger)
    : stores(stores),
      activities(activities),
      platform(platform),
      logger(logger),
      pages(AssetCatalog::LoadData(QStringLiteral("StorePages")).value_or(Json::object()).get<StorePages>())
{
}

// Keep this list in step with the branches in Open. A store named only here would end in the
// warning that nothing was opened.
bool StoreReviewLauncher::IsSupported() const
{
    const AppStore& store = stores.GetStore();
    return store == AppStore::CafeBazaar || store == AppStore::Myket || store == AppStore::Apple;
}

void StoreReviewLauncher::Open()
{
    const AppStore& store = stores.GetStore();
    logger.Info("[StoreReview] Opening the " + store.Name + " review page for " + pages.PackageName + ".");
    // This branch names the app that has to answer. The Myket branch passes an empty package, so
    // whichever app takes the link may open it.
    if (store == AppStore::CafeBazaar)
        OpenAndroid(QStringLiteral("android.intent.action.EDIT"), pages.BazaarApp.arg(pages.PackageName),
                    QStringLiteral("com.farsitel.bazaar"), pages.BazaarWeb.arg(pages.PackageName));
    else if (store == AppStore::Myket)
        OpenAndroid(QStringLiteral("android.intent.action.VIEW"), pages.MyketApp.arg(pages.PackageName), {},
                    pages.MyketWeb.arg(pages.PackageName));
    else if (store == AppStore::Apple)
        RequestAppleReview();
    else
        logger.Warn("[StoreReview] " + store.Name + " has no review page; nothing opened.");
}

void StoreReviewLauncher::OpenAndroid(const QString& action, const QString& uri, const QString& targetPackage,
                                      const QString& webFallbackUrl)
{
    try
    {
        activities.Start(action, uri, targetPackage);
        logger.Info("[StoreReview] Started " + action + ' ' + uri + '.');
    }
    catch (...)
    {
        logger.Warn(std::current_exception(),
                    "[StoreReview] Could not open " + uri + "; opening " + webFallbackUrl + " instead.");
        // Reached only after Start has thrown, so app and web page are not both opened by a
        // successful start.
        platform.OpenUrl(webFallbackUrl);
    }
}

void StoreReviewLauncher::RequestAppleReview()
{
    logger.Warn(QStringLiteral("[StoreReview] The iOS review prompt needs an iOS build."));
}
