#include "server/accounts/StoreTarget.h"

const AppStore AppStore::ZarinPal(0, QStringLiteral("ZarinPal"), StorePlatform::Android);
const AppStore AppStore::CafeBazaar(1, QStringLiteral("CafeBazaar"), StorePlatform::Android);
const AppStore AppStore::Myket(2, QStringLiteral("Myket"), StorePlatform::Android);
const AppStore AppStore::Apple(3, QStringLiteral("Apple"), StorePlatform::Ios);
const AppStore AppStore::GooglePlay(4, QStringLiteral("GooglePlay"), StorePlatform::Android);
