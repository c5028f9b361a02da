#pragma once

#include "engine/random/Random.h"
#include "foundation/popups/confirm/ConfirmPopup.h"
#include "foundation/popups/loading/LoadingService.h"
#include "server/payments/PaidCalls.h"
#include "services/club/SquadSnapshot.h"
#include "services/packs/PacksService.h"
#include "tests/startup/journeys/Player.h"
#include "ui/match/hud/HUDPageView.h"

#include <typeinfo>

/// Whether a test has hours. Without them, it shows in a minute that all is well in a part of the game.
inline bool IsThorough()
{
    return qEnvironmentVariableIsSet("TOLVAR_THOROUGH");
}

/// A player who knows no screen. He taps what there is to tap, and finds home from everywhere.
class Wanderer : public Player
{
public:
    using Player::Player;

    /// Whom a finger at this point of the window reaches.
    static QQuickItem* TouchedAt(QQuickItem* item, QPointF point)
    {
        if (!item->isVisible() || !item->isEnabled())
            return nullptr;
        const bool isHit = item->contains(item->mapFromScene(point));
        if (item->clip() && !isHit)
            return nullptr;
        QList<QQuickItem*> children = item->childItems();
        std::ranges::stable_sort(children, {}, &QQuickItem::z);
        for (auto child = children.rbegin(); child != children.rend(); ++child)
            if (QQuickItem* touched = TouchedAt(*child, point))
                return touched;
        return isHit && item->acceptedMouseButtons().testFlag(Qt::LeftButton) ? item : nullptr;
    }
    /// All that he can tap and that may answer.
    std::vector<QQuickItem*> Tappable() const
    {
        std::vector<QQuickItem*> found;
        AddTappable(window->Canvas(), found);
        return found;
    }
    void TapsSomething()
    {
        const std::vector<QQuickItem*> tappable = Tappable();
        if (tappable.empty())
            return QTest::qWait(200);
        const QQuickItem* chosen = chance.Pick(tappable);
        way << QString::fromLatin1(chosen->metaObject()->className()).section('_', 0, 0) + " on " + Screens().join('+');
        Taps(chosen);
    }
    /// The names of the screens that he sees, from the back: "MainMenuPage".
    QStringList Screens() const
    {
        QStringList names;
        AddScreens(window->Canvas(), names);
        return names;
    }
    /// "Page/Result", "Popup/Rename".
    bool Sees(const QString& address) const { return Screens().contains(NameOf(address)); }
    using Player::Sees;
    static QString NameOf(const QString& address) { return address.section('/', 1) + address.section('/', 0, 0); }

    /// Closes the game and starts it again.
    void ComesBack()
    {
        Leave();
        Launch();
        ASSERT_TRUE(Waits([this] { return Find<MainMenuPageView>(window->Canvas()); }, 40));
        ASSERT_TRUE(SeesNo<SplashPageView>(40));
    }

    /// Nothing lies over the menu.
    bool IsHome() const
    {
        const auto* menu = Find<MainMenuPageView>(window->Canvas());
        if (!menu)
            return false;
        const QQuickItem* button = menu->playTabButton;
        const QPointF middle = button->mapToScene({button->width() / 2, button->height() / 2});
        return TouchedAt(window->contentItem(), middle) == button;
    }
    /// With the back key, and where that does nothing with whatever he can tap.
    bool GoesHome(double seconds = 60)
    {
        way.clear();
        QElapsedTimer timer;
        timer.start();
        for (int step = 1; timer.elapsed() < seconds * 1000; ++step)
        {
            // What opens by itself does so a moment later.
            if (IsHome() && !Waits([this] { return !IsHome(); }, 0.4))
                return true;
            if (step % 5 && LeavesMatch())
                continue;
            const QStringList before = Screens();
            PressesBack();
            QTest::qWait(300);
            if (step % 3 == 0 || Screens() == before)
                TapsSomething();
        }
        ADD_FAILURE() << "no way home from " << qPrintable(Screens().join('+')) << "; he tapped\n"
                      << qPrintable(way.join('\n'));
        TakesPicture("lost");
        return false;
    }

    /// The server's own answer, whatever the line does to those for the game.
    Json AsksServer(const QString& procedure, const Json& request = Json::object())
    {
        HttpRequest wish;
        wish.method = "POST";
        wish.url = QUrl(server + "/rpc/" + procedure);
        wish.headers = {{"Content-Type", "application/json"},
                        {"Authorization", "Bearer " + SessionStore(*preferences).Load()->AuthToken.toUtf8()}};
        wish.body = WriteJson(request);
        HttpClient http(true);
        const HttpReply reply = Awaits(http.SendAsync(wish));
        EXPECT_TRUE(reply.IsSuccess()) << qPrintable(procedure) << " " << reply.status;
        return reply.IsSuccess() ? ParseJson(reply.body) : Json();
    }
    /// What can be lost or paid twice, as the server has it.
    Json Possessions()
    {
        Json wallet = AsksServer("wallet_get");
        const Json owned = AsksServer("cards_owned_list");
        Json cards = Json::object();
        for (const Json& card : owned.at("items"))
            cards[std::to_string(card.at("id").get<int>())] = card.at("progression");
        const Json chests = AsksServer("lucky_box_list");
        Json boxes = Json::array();
        for (const Json& box : chests.at("boxes"))
            boxes.push_back(box.at("id"));
        wallet["energy"] = wallet.at("energy").at("value");
        return {{"wallet", wallet}, {"cards", cards}, {"packs", AsksServer("packs_inventory")}, {"boxes", boxes}};
    }
    bool IsSettled()
    {
        using enum Fact;
        return !Get<LoadingService>().IsShown() && Get<PaidCalls>().TryBegin({}) &&
               Get<FreshFacts>().AreFresh({Wallet, Shop, Packs, LuckyBoxes, League, Squad});
    }
    /// What the game shows is what he has.
    void AgreesWithServer()
    {
        EXPECT_TRUE(Waits([this] { return IsSettled(); }, 40)) << "the game never learned how it stands";
        QElapsedTimer timer;
        timer.start();
        QString difference = Difference();
        while (!difference.isEmpty() && timer.elapsed() < 8000)
        {
            QTest::qWait(300);
            difference = Difference();
        }
        EXPECT_EQ(difference, QString()) << "where the game shows something else than he has";
    }

    /// Another one walks other ways.
    const quint64 seed = qEnvironmentVariable("TOLVAR_SEED", "24").toULongLong();
    SeededRandom chance{seed};
    QStringList way; // what he tapped

private:
    QString Difference()
    {
        const Json truth = Possessions();
        QStringList found;
        const auto compare = [&found](const char* what, qint64 shown, qint64 real) {
            if (shown != real)
                found << QStringLiteral("%1: %2 for %3").arg(QLatin1String(what)).arg(shown).arg(real);
        };
        for (const auto& [shown, name] : {std::pair("coin", "coin"),
                                          {"money", "money"},
                                          {"token", "token"},
                                          {"stamina", "stamina_point"},
                                          {"health", "health_point"}})
        {
            const CurrencyAmount* balance = Get<ICurrencySource>().Current()->TryGet(shown);
            compare(shown, balance ? balance->Value : -1, truth["wallet"][name].get<qint64>());
        }
        compare("men", Get<SquadSnapshotService>().GetSnapshot()->OwnedCardCount(), qint64(truth["cards"].size()));
        compare("chests", qint64(Get<LuckyBoxService>().Unopened().size()), qint64(truth["boxes"].size()));
        qint64 shown = 0, real = 0;
        for (const PackInventoryEntry& pack : Get<PacksService>().GetCachedInventory())
            shown += pack.Quantity;
        for (const Json& pack : truth["packs"])
            real += pack.at("quantity").get<int>();
        if (Get<PacksService>().IsInventoryLoaded())
            compare("packs", shown, real);
        return found.join(", ");
    }
    /// Watching it to its end would take minutes.
    bool LeavesMatch()
    {
        const auto* pitch = Find<HUDPageView>(window->Canvas());
        if (!pitch)
            return false;
        const auto* question = Find<ConfirmPopupView>(window->Canvas());
        Taps(question                                    ? question->yesButton
             : pitch->bottomBar->resultRoot->isEnabled() ? pitch->bottomBar->continueButton
                                                         : pitch->skipProgress->skipButton);
        QTest::qWait(300);
        return true;
    }
    void AddTappable(QQuickItem* item, std::vector<QQuickItem*>& found) const
    {
        if (!item->isVisible() || !item->isEnabled())
            return;
        const bool isWall =
            qobject_cast<ViewBase*>(item) || qobject_cast<GroupElement*>(item) || item->inherits("QQuickFlickable");
        if (!isWall && item->acceptedMouseButtons().testFlag(Qt::LeftButton) && item->width() > 0)
        {
            const QPointF middle = item->mapToScene({item->width() / 2, item->height() / 2});
            if (QRectF({}, window->size()).contains(middle) && TouchedAt(window->contentItem(), middle) == item)
                found.push_back(item);
        }
        for (QQuickItem* child : item->childItems())
            AddTappable(child, found);
    }
    static void AddScreens(QQuickItem* item, QStringList& names)
    {
        if (!item->isVisible())
            return;
        if (const auto* view = qobject_cast<ViewBase*>(item); view && view->Presenter())
        {
            // "29ClubManagementPagePresenter"
            QString name = QString::fromLatin1(typeid(*view->Presenter()).name());
            name.remove(0, name.indexOf(QRegularExpression(QStringLiteral("[A-Z]"))));
            names << name.section(QStringLiteral("Presenter"), 0, 0);
        }
        for (QQuickItem* child : item->childItems())
            AddScreens(child, names);
    }
};
