#pragma once

#include <QImage>
#include <QQuickItem>

#include <vector>

/// Many small pictures out of one texture, new places for all of them in each frame.
class SpriteScene : public QQuickItem
{
    Q_OBJECT
public:
    struct Sprite
    {
        QRectF from; // in the texture's pixels
        QRectF to;   // in units of this item
        float opacity = 1;
    };

    explicit SpriteScene(QQuickItem* parent = nullptr) : QQuickItem(parent) { setFlag(ItemHasContents); }

    /// The texture. What is shown still belongs to the former one.
    void SetPictures(const QImage& value);
    /// From back to front.
    void Show(std::vector<Sprite> value);

protected:
    QSGNode* updatePaintNode(QSGNode* old, UpdatePaintNodeData*) override;
    void itemChange(ItemChange change, const ItemChangeData& data) override;

private:
    QImage pictures;
    std::vector<Sprite> sprites;
    bool isNew = false;
};
