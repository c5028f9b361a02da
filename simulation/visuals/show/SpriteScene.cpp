#include "simulation/visuals/show/SpriteScene.h"

#include <QQuickWindow>
#include <QSGImageNode>
#include <QSGTexture>

#include <memory>
#include <utility>

namespace {
/// A transform that changes nothing: drawing without a graphics card, Qt finds out where a new picture belongs only
/// from a node of that kind right above it.
struct SceneNode : QSGTransformNode
{
    std::unique_ptr<QSGTexture> texture;

    ~SceneNode() override
    {
        // They look at the texture to the end.
        while (firstChild())
            delete firstChild();
    }
};

bool Fades(const SpriteScene::Sprite& sprite)
{
    return sprite.opacity < 0.995f;
}

/// One that fades stands in a node that makes it fade; for the many others that would be a waste.
QSGNode* MakeNode(QQuickWindow* window, QSGTexture* texture, const SpriteScene::Sprite& sprite)
{
    QSGImageNode* image = window->createImageNode();
    image->setTexture(texture);
    image->setFiltering(QSGTexture::Linear);
    image->setSourceRect(sprite.from);
    image->setRect(sprite.to);
    if (!Fades(sprite))
        return image;
    auto* fading = new QSGOpacityNode;
    fading->setOpacity(double(sprite.opacity));
    fading->appendChildNode(image);
    return fading;
}

void Update(QSGNode* node, const SpriteScene::Sprite& sprite)
{
    QSGNode* picture = node;
    if (node->type() == QSGNode::OpacityNodeType)
    {
        static_cast<QSGOpacityNode*>(node)->setOpacity(double(sprite.opacity));
        picture = node->firstChild();
    }
    auto* image = static_cast<QSGImageNode*>(picture);
    image->setSourceRect(sprite.from);
    image->setRect(sprite.to);
}
}

void SpriteScene::SetPictures(const QImage& value)
{
    pictures = value;
    sprites.clear();
    isNew = true;
    update();
}

void SpriteScene::Show(std::vector<Sprite> value)
{
    // A pitch on which nothing moves is not drawn again.
    if (value.empty() && sprites.empty())
        return;
    sprites = std::move(value);
    update();
}

void SpriteScene::itemChange(ItemChange change, const ItemChangeData& data)
{
    QQuickItem::itemChange(change, data);
    if (change == ItemSceneChange)
        isNew = true; // Another window has textures of its own.
}

QSGNode* SpriteScene::updatePaintNode(QSGNode* old, UpdatePaintNodeData*)
{
    auto* scene = static_cast<SceneNode*>(old);
    if (pictures.isNull())
    {
        delete scene;
        return nullptr;
    }
    if (std::exchange(isNew, false) || !scene)
    {
        delete scene;
        scene = new SceneNode;
        scene->texture.reset(window()->createTextureFromImage(pictures, QQuickWindow::TextureHasAlphaChannel));
    }
    QSGNode* node = scene->firstChild();
    for (const Sprite& sprite : sprites)
    {
        if (node && (node->type() == QSGNode::OpacityNodeType) == Fades(sprite))
            Update(node, sprite);
        else
        {
            // The renderer looks at a node as soon as it is added, so it is whole by then.
            QSGNode* made = MakeNode(window(), scene->texture.get(), sprite);
            if (node)
            {
                scene->insertChildNodeBefore(made, node);
                delete node;
            }
            else
                scene->appendChildNode(made);
            node = made;
        }
        node = node->nextSibling();
    }
    while (node)
        delete std::exchange(node, node->nextSibling());
    return scene;
}
