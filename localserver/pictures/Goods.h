#pragma once

#include "localserver/world/Catalogue.h"

#include <QPainter>

/// What is sold and won.
namespace Goods {
/// The paper around a pack's cards, in 480 × 640 units.
struct Pack
{
    QString title;
    QString shape; // of its wrapper among the game's drawings
    QColor light;
    QColor deep;
    QColor trim;
    QString emblem;
    int stars; // 1 to 3
};
/// By their codes in small letters.
const std::map<QString, Pack>& Packs();
void DrawPack(QPainter& painter, const Pack& pack);

/// Several things in an open case, in 840 × 680 units.
struct Bundle
{
    std::vector<QString> packs;
    std::vector<QString> goods; // "money-2"
};
const std::map<QString, Bundle>& Bundles();
void DrawBundle(QPainter& painter, const Bundle& bundle);

/// A league's cup, in 512 × 512 units.
void DrawTrophy(QPainter& painter, const League& league);
}
