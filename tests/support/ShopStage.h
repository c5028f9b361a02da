/*
 * Sets up a shop tab as the menu would show it, over the fake server of the market stage, with
 * fake pictures and a launcher that merely notes pack codes. The constructor binds everything the
 * tab asks the container for and lays down the ground called `place`. After that Sell stocks a
 * section of the server, Refresh has the shop load it, and Make builds the tab on `place`. The
 * stage owns both the ground and the tab.
 */
#pragma once

#include "tests/support/FakePictures.h"
#include "tests/support/MarketStage.h"
#include "ui/shop/PackTab.h"
#include "ui/shop/StoreTab.h"

struct FakeLauncher : IPackOpeningLauncher
{
    QStringList opened;
    Task<> OpenAsync(ShopProductPointer product, CancellationToken seen) override
    {
        // A product ends up in the overload for codes, so `opened` gets one entry whichever way a
        // pack is opened. A token that is already cancelled leaves no entry.
        return seen.IsCancelled() ? Done() : OpenAsync(product->Code, {});
    }
    Task<> OpenAsync(QString code, CancellationToken) override
    {
        opened << code;
        return Done();
    }
    Task<DataModelPointer> PrepareAsync(QString, LoadingHandle*, CancellationToken) override
    {
        return Done(DataModelPointer());
    }
    Task<> ShowAsync(DataModelPointer, CancellationToken) override { return Done(); }
};

/// A tab of the shop in the place that the menu has for it.
class ShopStage : public MarketStage
{
public:
    ShopStage()
    {
        Container& c = world.container;
        c.Instance(world.pages);
        c.Instance(world.popups);
        c.Instance(world.factory);
        c.Instance<IAudioService>(world.audio);
        c.Instance(world.sounds);
        c.Instance(packs);
        c.Instance(colors);
        c.Instance<IPreferences>(preferences);
        c.Instance<IPackOpeningLauncher>(launcher);
        NotifiersInstaller::InstallBindings(c);
        // The menu's pages are hidden before `place` joins the same layer, so `place` itself stays
        // visible.
        for (QQuickItem* page : world.pageLayer.childItems())
            page->setVisible(false);
        QQmlComponent ground(&stage.engine);
        ground.setData("import QtQuick\nimport Engine\nItem { PageBackground {} Rectangle { anchors.fill: parent; "
                       "color: Theme.night; opacity: 0.7 } }",
                       {});
        place.reset(qobject_cast<QQuickItem*>(ground.create()));
        place->setParentItem(&world.pageLayer);
        // The height is a number and not a binding, so whoever resizes the stage must subtract the
        // 270 again, as SaveShortAndLong does.
        place->setSize({world.pageLayer.width(), world.pageLayer.height() - 270});
    }

    template <class View>
    View& Make(const char* address)
    {
        // A second Make replaces the presenter held in `tab`, so don't go on using the view from
        // the first.
        tab = world.factory.CreateTab(address, place.get());
        return *tab->GetView<View>();
    }
    /// Something that brings 25 of a currency, or a pack.
    static ShopProduct Product(const char* code, ShopPurchaseType type, int price, const char* currency = "")
    {
        ShopProduct product;
        product.Code = product.Sku = code;
        product.PurchaseType = type;
        product.Price = price;
        product.RewardCurrency = currency;
        // An empty currency makes the product a pack with no amount; "token" would give 25, the
        // currency action and ":/goods/token-4.svg".
        product.RewardAmount = *currency ? 25 : 0;
        product.Action = *currency ? QStringLiteral("GRANT_CURRENCY") : ShopProduct::GRANT_PACK_ACTION;
        product.ImageUrl = *currency ? QStringLiteral(":/goods/%1-4.svg").arg(currency) : ":/prizes/pack.svg";
        product.TitleKey = *currency ? QStringLiteral("25 سکه") : QStringLiteral("جوانان");
        return product;
    }
    void SaveShortAndLong(const QString& name)
    {
        // The usual height comes last and has no suffix: it saves nothing but gives the stage its
        // old shape back.
        const auto [width, usual] = PhoneSize();
        for (const auto& [shape, height] :
             {std::pair("-16x9", width * 16 / 9), std::pair("-21x9", width * 21 / 9), std::pair("", usual)})
        {
            Resize({width, height});
            place->setHeight(world.pageLayer.height() - 270);
            Pass(0.1);
            if (*shape)
                Save(name + QLatin1String(shape));
        }
    }
    void Sell(const QString& section, std::vector<ShopProduct> products)
    {
        // Selling in a section that is already known replaces its products instead of adding the
        // section twice.
        const auto known = std::ranges::find(server.sections, section, &ShopSection::Section);
        if (known == server.sections.end())
            server.sections.push_back({section, std::move(products)});
        else
            known->Products = std::move(products);
    }
    void Refresh() { Forget(shop.RefreshAsync({})); }

    FakePictures pictures{true};
    MemoryPreferences preferences;
    ProductColorResolver colors{world.logger};
    FakeLauncher launcher;
    // Declared before `tab`, so that the tab is destroyed first and its ground after it.
    std::unique_ptr<QQuickItem> place;
    std::unique_ptr<PresenterBase> tab;
};
