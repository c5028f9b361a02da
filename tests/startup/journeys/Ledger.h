#pragma once

#include "foundation/popups/loading/LoadingService.h"
#include "server/payments/PaidCalls.h"
#include "services/club/SquadSnapshot.h"
#include "services/packs/PacksService.h"
#include "tests/startup/journeys/Player.h"

/// What a player really has, and whether his game knows it.
class Ledger
{
public:
    explicit Ledger(Player& player) : player(player) {}

    /// The server's own answer, whatever the line does to those for the game.
    Json AsksServer(const QString& procedure, const Json& request = Json::object())
    {
        HttpRequest wish;
        wish.method = "POST";
        wish.url = QUrl(player.server + "/rpc/" + procedure);
        wish.headers = {{"Content-Type", "application/json"},
                        {"Authorization", "Bearer " + SessionStore(*player.preferences).Load()->AuthToken.toUtf8()}};
        wish.body = WriteJson(request);
        HttpClient http(true);
        const HttpReply reply = player.Awaits(http.SendAsync(wish));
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
        return !player.Get<LoadingService>().IsShown() && player.Get<PaidCalls>().TryBegin({}) &&
               player.Get<FreshFacts>().AreFresh({Wallet, Shop, Packs, LuckyBoxes, League, Squad, Conditions, Profile});
    }
    /// What the game shows is what he has.
    void AgreesWithServer()
    {
        EXPECT_TRUE(player.Waits([this] { return IsSettled(); }, 40)) << "the game never learned how it stands";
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
            const CurrencyAmount* balance = player.Get<ICurrencySource>().Current()->TryGet(shown);
            compare(shown, balance ? balance->Value : -1, truth["wallet"][name].get<qint64>());
        }
        // Nobody has asked for the squad yet when this is empty.
        if (const SquadSnapshotPointer squad = player.Get<SquadSnapshotService>().GetSnapshot())
            compare("men", squad->OwnedCardCount(), qint64(truth["cards"].size()));
        if (const auto& chests = player.Get<LuckyBoxService>(); chests.IsLoaded())
            compare("chests", qint64(chests.Unopened().size()), qint64(truth["boxes"].size()));
        qint64 shown = 0, real = 0;
        for (const PackInventoryEntry& pack : player.Get<PacksService>().GetCachedInventory())
            shown += pack.Quantity;
        for (const Json& pack : truth["packs"])
            real += pack.at("quantity").get<int>();
        if (player.Get<PacksService>().IsInventoryLoaded())
            compare("packs", shown, real);
        return found.join(", ");
    }

    Player& player;
};
