/*
 * Pays out prize bundles and prepares them for display. Grant sends packs, lucky boxes and
 * currencies each to their own store, then returns what Describe makes of the same bundle.
 */
#include "localserver/shop/Rewards.h"

#include "localserver/luckybox/LuckyBoxes.h"
#include "localserver/shop/Packs.h"
#include "localserver/wallet/Wallet.h"

Json Rewards::Grant(Call& call, const Json& bundle)
{
    // Any name other than the two lists is taken for a currency, with its value as the amount.
    for (const auto& [name, value] : bundle.items())
        if (name == "packs")
            for (const Json& pack : value)
                ::Packs::Add(call, pack.at("code").get<QString>(), pack.at("count").get<int>());
        else if (name == "luckyBoxes")
            for (const Json& box : value)
                for (int i = 0; i < box.at("count").get<int>(); ++i)
                    LuckyBoxes::Give(call, box.at("level").get<int>());
        else
            Wallet::Add(call, name.c_str(), value.get<qint64>());
    return Describe(call, bundle);
}

// Works on its own copy, so the caller's bundle keeps its form.
Json Rewards::Describe(Call& call, Json bundle)
{
    const auto packs = bundle.find("packs");
    if (packs == bundle.end())
        return bundle;
    for (Json& pack : *packs)
        pack["imageUrl"] = ::Packs::Find(pack.at("code").get<QString>()).Picture(call);
    // One kind of pack stands by itself: the cards of leagues and quests show no other.
    if (packs->size() == 1)
    {
        // Copied, because erasing "packs" destroys the original.
        const Json pack = packs->front();
        bundle.erase("packs");
        bundle["pack"] = pack["code"];
        bundle["packCount"] = pack["count"];
        bundle["packImageUrl"] = pack["imageUrl"];
    }
    return bundle;
}
