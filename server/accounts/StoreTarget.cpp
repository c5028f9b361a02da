/*
 * Defines the app stores, each with its number, its name and the platform it serves; the numbers
 * run in the order of Members().
 */
#include "server/accounts/StoreTarget.h"

const AppStore AppStore::ZarinPal(0, QStringLiteral("ZarinPal"), PlatformTarget::Android);
const AppStore AppStore::CafeBazaar(1, QStringLiteral("CafeBazaar"), PlatformTarget::Android);
const AppStore AppStore::Myket(2, QStringLiteral("Myket"), PlatformTarget::Android);
const AppStore AppStore::Apple(3, QStringLiteral("Apple"), PlatformTarget::IOS);
const AppStore AppStore::GooglePlay(4, QStringLiteral("GooglePlay"), PlatformTarget::Android);
