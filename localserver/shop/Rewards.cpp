#include "localserver/shop/Rewards.h"

#include "localserver/shop/Packs.h"
#include "localserver/wallet/Wallet.h"

Json Rewards::Grant(Call& call, const Json& bundle)
{
    for (const auto& [name, value] : bundle.items())
        if (name == "packs")
            for (const Json& pack : value)
                Packs::Add(call, pack.at("code").get<QString>(), pack.at("count").get<int>());
        else
            Wallet::Add(call, name.c_str(), value.get<qint64>());
    return Describe(call, bundle);
}

Json Rewards::Describe(Call& call, Json bundle)
{
    if (const auto packs = bundle.find("packs"); packs != bundle.end())
        for (Json& pack : *packs)
            pack["imageUrl"] = Packs::Find(pack.at("code").get<QString>()).Picture(call);
    return bundle;
}
