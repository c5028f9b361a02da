/*
 * Draws samples of each category of the gallery onto sheets to be looked at, and checks the faces
 * of the cards and the links of the server. The gallery keeps drawing functions by name, and Sheet
 * calls them one after another for a part of a category. The last test gets its links from the
 * server's own replies, fetches them over HTTP and decodes what comes back.
 */
#include "localserver/pictures/Gallery.h"
#include "localserver/pictures/Portraits.h"
#include "tests/localserver/ServerTest.h"

#include <QDir>
#include <QPainter>

#include <set>

namespace {
/// What a category looks like, a part of it evenly taken from the whole.
QImage Sheet(const Gallery::Pictures& pictures, QSize cell)
{
    constexpr int columns = 12, most = 72;
    const int count = std::min(most, int(pictures.size()));
    // The rows are rounded up: 30 pictures need (30 + 11) / 12 = 3. An empty category gives height
    // 0 and so a null image, which cannot be saved, and the test fails.
    QImage sheet(columns * cell.width(), (count + columns - 1) / columns * cell.height(), QImage::Format_RGB32);
    sheet.fill(QColor(0x1a2840));
    QPainter painter(&sheet);
    painter.setRenderHint(QPainter::SmoothPixmapTransform);
    for (int i = 0; i < count; ++i)
    {
        // Of 600 pictures 72 are drawn, at the places 0, 8, 16, 25 and so on up to 591. Up to 72
        // are all drawn.
        const auto& [name, draw] = *std::next(pictures.begin(), i * int(pictures.size()) / count);
        const QImage picture = draw();
        EXPECT_FALSE(picture.isNull()) << name.toStdString();
        QRect place({0, 0}, picture.size().scaled(cell - QSize(10, 10), Qt::KeepAspectRatio));
        place.moveCenter(QRect({i % columns * cell.width(), i / columns * cell.height()}, cell).center());
        painter.drawImage(place, picture);
    }
    return sheet;
}
}

TEST(GalleryTest, EveryCategoryCanBeLookedAt)
{
    // QImage::save makes no folders itself.
    QDir().mkpath(TOLVAR_PICTURES "/server");
    for (const auto& [category, pictures] : Gallery::Get().All())
        EXPECT_TRUE(Sheet(pictures, category == "playerPhotos" ? QSize(150, 225) : QSize(150, 150))
                        .save(QStringLiteral(TOLVAR_PICTURES "/server/%1.png").arg(category)));
}

TEST(GalleryTest, EveryPlayerHasAFaceOfHisOwn)
{
    std::set<QString> faces;
    for (const CatalogueCard& card : Catalogue::Get().cards)
    {
        const QString face = Portraits::FaceOf(card.id);
        EXPECT_TRUE(QFile::exists(face)) << face.toStdString();
        // The insertion tells whether the path is new, so two cards with the same file fail here.
        EXPECT_TRUE(faces.insert(face).second);
    }
}

TEST_F(ServerTest, PicturesComeByTheirLinksAndNothingElseDoes)
{
    const auto fetch = [&](const QString& link) {
        HttpRequest request;
        request.url = QUrl(link);
        std::optional<HttpReply> reply;
        // The coroutine can outlive the lambda that started it, so it captures nothing. The task
        // and the pointer are parameters, which are kept in its own frame.
        Forget([](Task<HttpReply> task, std::optional<HttpReply>* reply) -> Task<> {
            *reply = co_await task;
        }(http.SendAsync(request), &reply));
        EXPECT_TRUE(RunUntil([&] { return reply.has_value(); }, 15));
        return *reply;
    };
    const QByteArray token = SignIn("install-0001");
    const Json photos = Rpc(token, "assets_list_player_photos").body["urls"];
    EXPECT_GE(photos.size(), 600u);
    const Json owned = Rpc(token, "cards_owned_list").body["items"];
    EXPECT_TRUE(photos[0].get<QString>().endsWith(QStringLiteral("/%1.png").arg(owned[0]["playerCardId"].get<int>())))
        << "the player's own team comes first";
    const HttpReply photo = fetch(photos[0].get<QString>());
    EXPECT_EQ(QImage::fromData(photo.body).size(), QSize(360, 540));
    EXPECT_EQ(fetch(photos[0].get<QString>()).body, photo.body) << "the same face each time";

    const Json card = Rpc(token, "cards_get_player_card", {{"id", owned[0]["playerCardId"]}}).body;
    for (const char* link : {"clubLogoUrl", "leagueLogoUrl", "leagueSmallLogoUrl", "leagueWhiteLogoUrl", "flagUrl"})
        EXPECT_FALSE(QImage::fromData(fetch(card[link].get<QString>()).body).isNull()) << link;
    const Json first = Rpc(token, "assets_list_critical_prefetch").body["assets"];
    for (const Json& asset : first)
        EXPECT_EQ(fetch(asset["url"].get<QString>()).status, 200) << asset.dump();
    EXPECT_EQ(Rpc(token, "assets_get_manifest").body["revisions"].size(), 8u);

    // A number without a photo, an encoded slash, a missing ending, a way out of the folder and an
    // unknown category.
    for (const char* path : {"/images/playerPhotos/1.png", "/images/kits/..%2Flogos%2F1.png", "/images/kits/5",
                             "/images/../test/clock", "/images/secrets/tokens.png"})
        EXPECT_EQ(fetch(server.Url() + path).status, 404) << path;
}
