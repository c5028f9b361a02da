/*
 * Paints a player's portrait in 400 by 600 units from a stored face and the shirt of his club.
 * Faces are handed out once, for the whole catalogue together, and FaceOf then looks them up by
 * card id. Draw puts the face file's first layer down, then the shirt, then the second layer, and
 * lays light over the result. The shirt's shape, cloth, sleeves and collar are tuned to the same
 * coordinates, mirrored about x = 200, so they must be changed together.
 */
#include "localserver/pictures/Portraits.h"

#include "engine/random/Random.h"
#include "localserver/pictures/Canvas.h"
#include "localserver/pictures/Crests.h"

#include <QFile>
#include <QSvgRenderer>

namespace {
constexpr double headScale = 0.86;
const QColor ink(0x22140F); // as the faces' own lines

/// What the people of a country look like, as often as each stands here.
const std::vector<const char*>& PeoplesOf(const QString& countryShort)
{
    // A country that isn't listed makes at() throw, so each one in the catalogue needs its line
    // here.
    static const std::map<QString, std::vector<const char*>> all{
        {"ir", {"persian"}},
        {"iq", {"persian"}},
        {"fr", {"northern", "northern", "african", "african", "southern"}},
        {"de", {"northern", "northern", "northern", "northern", "african"}},
        {"it", {"southern"}},
        {"es", {"southern", "southern", "southern", "southern", "african"}},
        {"gb-eng", {"northern", "northern", "african"}},
        {"br", {"southern", "african"}},
        {"jp", {"eastern"}},
        {"nl", {"northern", "northern", "african"}},
        {"hr", {"southern", "northern"}},
    };
    return all.at(countryShort);
}

std::map<int, QString> HandOutFaces()
{
    std::map<int, QString> faces;
    std::map<QString, int> taken;
    for (const CatalogueCard& card : Catalogue::Get().cards)
    {
        // Seeded with the card's id, so the pick doesn't depend on the other cards.
        SeededRandom random(quint64(card.id));
        const QString kind =
            QStringLiteral("%1/%2").arg(random.Pick(PeoplesOf(card.countryShort)), card.age < 22   ? "young"
                                                                                   : card.age < 31 ? "grown"
                                                                                                   : "veteran");
        // Counts up from 0 within each kind, so no two cards share a face: the first grown
        // "persian" gets ":/people/persian/grown/0.svg". There must be as many files as cards of a
        // kind. A card put in earlier in the catalogue moves later ones of its kind on to the next
        // face.
        faces[card.id] = QStringLiteral(":/people/%1/%2.svg").arg(kind).arg(taken[kind]++);
    }
    return faces;
}

/// Shoulders and chest below a neck, both edges of the picture cut them.
QPainterPath Shirt()
{
    QPainterPath half;
    half.moveTo(200, 466);
    half.cubicTo(236, 458, 268, 446, 272, 424);
    half.cubicTo(312, 430, 340, 438, 366, 454);
    half.cubicTo(396, 472, 408, 520, 414, 620);
    half.lineTo(200, 620);
    QPainterPath whole = half;
    // Mirrors x to 400 - x. Reversed, the left half starts at (200, 620), just where the right one
    // ends, so the outline runs on without a jump.
    whole.connectPath(QTransform(-1, 0, 0, 1, 400, 0).map(half).toReversed());
    whole.closeSubpath();
    return whole;
}

void DrawShirt(QPainter& painter, const ProClub& club)
{
    const QPainterPath shirt = Shirt();
    const ClubLook& look = club.look;
    painter.save();
    painter.setClipPath(shirt);
    Crests::DrawCloth(painter, look, {44, 424, 312, 312});
    // The sleeves are of one colour.
    QPainterPath sleeve;
    sleeve.moveTo(318, 420);
    sleeve.cubicTo(340, 470, 346, 540, 344, 620);
    sleeve.lineTo(440, 620);
    sleeve.lineTo(440, 420);
    sleeve.closeSubpath();
    for (const QPainterPath& side : {sleeve, QTransform(-1, 0, 0, 1, 400, 0).map(sleeve)})
    {
        // Covers the cloth's edge: the cloth ends at x = 356, while the sleeve starts further in
        // and runs past the shoulder.
        painter.fillPath(side, QColor(look.pattern == ShirtPattern::Halves ? look.second : look.first));
        painter.strokePath(side, QPen(QColor(0, 0, 0, 90), 4));
    }
    QLinearGradient folds(0, 0, 400, 0);
    folds.setColorAt(0, QColor(0, 0, 0, 70));
    folds.setColorAt(0.24, QColor(255, 255, 255, 38));
    folds.setColorAt(0.5, QColor(0, 0, 0, 14));
    folds.setColorAt(0.74, QColor(255, 255, 255, 20));
    folds.setColorAt(1, QColor(0, 0, 0, 96));
    // Comes after the sleeves so that the folds shade them and the cloth alike.
    painter.fillRect(QRectF(0, 400, 400, 220), folds);
    painter.restore();

    QPainterPath collar;
    collar.moveTo(128, 424);
    collar.cubicTo(132, 448, 166, 458, 200, 468);
    collar.cubicTo(234, 458, 268, 448, 272, 424);
    // The wider ink stroke below leaves a line of 4.5 on both sides of the trim: (23 - 14) / 2.
    // Drawn after the restore, since the shirt's clip would cut it.
    painter.strokePath(collar, QPen(ink, 23, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
    painter.strokePath(collar, QPen(QColor(look.trim), 14, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
    painter.strokePath(shirt, QPen(ink, 5));

    painter.save();
    painter.translate(240, 498);
    // Brings the crest's 512 units down to 58, so it ends at (298, 556).
    painter.scale(58 / 512.0, 58 / 512.0);
    Crests::DrawClub(painter, club);
    painter.restore();
}
}

QString Portraits::FaceOf(int cardId)
{
    static const std::map<int, QString> faces = HandOutFaces();
    const auto found = faces.find(cardId);
    return found == faces.end() ? QString() : found->second;
}

void Portraits::Draw(QPainter& painter, const CatalogueCard& card)
{
    // An unknown card has an empty file name, which fails to open and so throws as well.
    QFile file(FaceOf(card.id));
    if (!file.open(QIODevice::ReadOnly))
        throw std::runtime_error("no face " + file.fileName().toStdString());
    // Each layer is a whole SVG on a single line: a line break inside one would split it.
    const QList<QByteArray> layers = file.readAll().split('\n');
    // Centred on x = 200: with 0.86 the head is 344 wide, from 28 to 372, and 516 high.
    const QRectF head(200 - 200 * headScale, -6, 400 * headScale, 600 * headScale);
    QSvgRenderer(layers.at(0)).render(&painter, head);
    // card.club is an index into clubs, not a club's id, and operator[] doesn't check its range.
    DrawShirt(painter, Catalogue::Get().clubs[std::size_t(card.club)]);
    QSvgRenderer(layers.at(1)).render(&painter, head);
    // Floodlight from the left, shade on the other side.
    painter.setCompositionMode(QPainter::CompositionMode_SourceAtop);
    // SourceAtop tints only what is already painted and leaves the empty background transparent,
    // so the light has to come last.
    QLinearGradient light(40, 60, 380, 420);
    light.setColorAt(0, QColor(255, 246, 226, 46));
    light.setColorAt(0.45, QColor(255, 255, 255, 0));
    light.setColorAt(1, QColor(12, 18, 44, 74));
    painter.fillRect(QRectF(0, 0, 400, 600), light);
}
