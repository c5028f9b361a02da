#include "engine/elements/ImageElement.h"

#include <QCache>
#include <QPainter>
#include <QQuickWindow>
#include <QSGImageNode>
#include <QSvgRenderer>

#include <algorithm>
#include <cmath>

namespace {
/// Drawn icons, by file, size and tint: the same ones stand on every screen.
QCache<QString, QImage>& DrawnIcons()
{
    static QCache<QString, QImage> cache(32 * 1024); // kilobytes
    return cache;
}

QImage Tinted(const QImage& picture, const QColor& tint)
{
    if (tint == QColor(Qt::white))
        return picture;
    QImage result = picture.convertToFormat(QImage::Format_ARGB32_Premultiplied);
    QPainter painter(&result);
    painter.setCompositionMode(QPainter::CompositionMode_Multiply);
    painter.fillRect(result.rect(), QColor(tint.red(), tint.green(), tint.blue()));
    painter.setCompositionMode(QPainter::CompositionMode_DestinationIn);
    painter.drawImage(0, 0, picture);
    painter.fillRect(result.rect(), QColor(0, 0, 0, tint.alpha()));
    return result;
}

/// The picture's nodes share one texture: one part, or nine whose corners keep their size. Everything in it is counted
/// in pixels of the screen, so that a picture drawn for its place is copied there and never scaled again.
class PictureNode : public QSGTransformNode
{
public:
    std::shared_ptr<QSGTexture> texture;

    void Set(QQuickWindow* window, const std::vector<std::pair<QRectF, QRectF>>& parts)
    {
        while (childCount() > int(parts.size()))
            delete lastChild();
        while (childCount() < int(parts.size()))
        {
            QSGImageNode* node = window->createImageNode();
            node->setFiltering(QSGTexture::Linear);
            node->setOwnsTexture(false);
            appendChildNode(node);
        }
        for (int i = 0; i < int(parts.size()); ++i)
        {
            auto* node = static_cast<QSGImageNode*>(childAtIndex(i));
            node->setTexture(texture.get());
            node->setRect(parts[std::size_t(i)].first);
            node->setSourceRect(parts[std::size_t(i)].second);
        }
    }
};
}

ImageElement::ImageElement(QQuickItem* parent) : VisualElement(parent)
{
    setFlag(ItemHasContents);
    connect(this, &ImageElement::sourceChanged, this, &ImageElement::Refresh);
    connect(this, &ImageElement::fillAmountChanged, this, &QQuickItem::update);
}

void ImageElement::SetImage(const QImage& value)
{
    image = value;
    source.clear();
    setImplicitSize(image.width(), image.height());
    Q_EMIT sourceChanged();
}

void ImageElement::SetSource(const QString& value)
{
    if (source == value)
        return;
    source = value;
    image = source.isEmpty() || source.endsWith(QStringLiteral(".svg")) ? QImage() : QImage(source);
    setImplicitSize(image.width(), image.height());
    Q_EMIT sourceChanged();
}

void ImageElement::SetTint(const QColor& value)
{
    if (tint == value)
        return;
    tint = value;
    Refresh();
    Q_EMIT tintChanged();
}

void ImageElement::SetFillAmount(double value)
{
    value = std::clamp(value, 0.0, 1.0);
    if (fillAmount == value)
        return;
    fillAmount = value;
    Q_EMIT fillAmountChanged();
}

void ImageElement::SetBorderWidth(double value)
{
    if (borderWidth == value)
        return;
    borderWidth = value;
    Q_EMIT sourceChanged();
}

void ImageElement::SetRetouch(std::function<void(QImage&)> value)
{
    retouch = std::move(value);
    Refresh();
}

void ImageElement::Refresh()
{
    stale = true;
    update();
}

void ImageElement::geometryChange(const QRectF& now, const QRectF& before)
{
    QQuickItem::geometryChange(now, before);
    if (now.size() != before.size())
        Refresh();
}

void ImageElement::itemChange(ItemChange change, const ItemChangeData& data)
{
    QQuickItem::itemChange(change, data);
    if (change == ItemSceneChange || change == ItemDevicePixelRatioHasChanged)
        Refresh();
}

double ImageElement::PixelsPerUnit() const
{
    // The canvas is scaled to the window. Whoever pops up starts smaller than that, but is drawn for its full size.
    const QQuickItem* canvas = this;
    while (canvas->parentItem() && canvas->parentItem() != window()->contentItem())
        canvas = canvas->parentItem();
    const QPointF unit = mapToScene({1, 0}) - mapToScene({0, 0});
    return std::max(canvas->scale(), std::hypot(unit.x(), unit.y())) * window()->effectiveDevicePixelRatio();
}

QImage ImageElement::Drawn() const
{
    QImage picture = image.isNull() ? DrawnFile() : Tinted(Fitted(image), tint);
    if (retouch && !picture.isNull())
        retouch(picture);
    return picture;
}

QImage ImageElement::Fitted(const QImage& picture) const
{
    const QSize place = (size() * PixelsPerUnit()).toSize();
    if (border > 0 || place.isEmpty() || place.width() > 4096 || place.height() > 4096)
        return picture;
    const auto mode = fit == Fit::Stretch  ? Qt::IgnoreAspectRatio
                      : fit == Fit::Inside ? Qt::KeepAspectRatio
                                           : Qt::KeepAspectRatioByExpanding;
    const QImage scaled = picture.scaled(place, mode, Qt::SmoothTransformation);
    if (fit != Fit::Covering)
        return scaled;
    const QPoint corner((scaled.width() - place.width()) / 2, (scaled.height() - place.height()) / 2);
    return scaled.copy({corner, place});
}

QImage ImageElement::DrawnFile() const
{
    if (source.isEmpty() || width() < 1 || height() < 1)
        return {};
    const double pixels = PixelsPerUnit();
    int pixelWidth = std::clamp(int(std::ceil(width() * pixels)), 8, 2048);
    int pixelHeight = std::clamp(int(std::ceil(height() * pixels)), 8, 2048);
    if (border > 0)
    {
        // Nine parts are cut out of the drawing as it was made.
        const QSize made = QSvgRenderer(source).defaultSize();
        pixelWidth = made.width();
        pixelHeight = made.height();
    }
    const QString key = QStringLiteral("%1 %2 %3 %4").arg(source).arg(pixelWidth).arg(pixelHeight).arg(tint.rgba());
    if (const QImage* known = DrawnIcons().object(key))
        return *known;
    QSvgRenderer renderer(source);
    if (!renderer.isValid())
        return {};
    renderer.setAspectRatioMode(fit == Fit::Stretch ? Qt::IgnoreAspectRatio : Qt::KeepAspectRatio);
    QImage picture(pixelWidth, pixelHeight, QImage::Format_ARGB32_Premultiplied);
    picture.fill(Qt::transparent);
    {
        QPainter painter(&picture);
        renderer.render(&painter);
    }
    picture = Tinted(picture, tint);
    DrawnIcons().insert(key, new QImage(picture), int(picture.sizeInBytes() / 1024) + 1);
    return picture;
}

QSGNode* ImageElement::updatePaintNode(QSGNode* old, UpdatePaintNodeData*)
{
    auto* node = static_cast<PictureNode*>(old);
    // The renderer looks at the parts while they change, so their texture outlives this call.
    const std::shared_ptr<QSGTexture> former = node ? node->texture : nullptr;
    if (stale || !node)
    {
        stale = false;
        const QImage drawn = Drawn();
        if (drawn.isNull())
        {
            delete node;
            return nullptr;
        }
        if (!node)
            node = new PictureNode;
        node->texture.reset(window()->createTextureFromImage(drawn, QQuickWindow::TextureHasAlphaChannel));
    }
    const double pixels = PixelsPerUnit();
    QMatrix4x4 toUnits;
    toUnits.scale(float(1 / pixels));
    node->setMatrix(toUnits);

    const QSizeF place = size() * pixels;
    const QSizeF size = node->texture->textureSize();
    QRectF from({0, 0}, size);
    QRectF to = from;
    to.moveTopLeft({std::round((place.width() - size.width()) / 2), std::round((place.height() - size.height()) / 2)});
    if (fillAmount < 1)
    {
        const auto cut = [this](QRectF& rect) {
            const double w = rect.width() * fillAmount, h = rect.height() * fillAmount;
            switch (fillFrom)
            {
            case FillFrom::Left:
                rect.setWidth(w);
                break;
            case FillFrom::Right:
                rect.setLeft(rect.right() - w);
                break;
            case FillFrom::Top:
                rect.setHeight(h);
                break;
            case FillFrom::Bottom:
                rect.setTop(rect.bottom() - h);
                break;
            }
        };
        cut(from);
        cut(to);
    }
    std::vector<std::pair<QRectF, QRectF>> parts;
    if (border <= 0)
        parts.emplace_back(to, from);
    else
    {
        const double b = border;
        const double w = std::min({BorderWidth() * pixels, place.width() / 2, place.height() / 2});
        const double xs[] = {0, b, size.width() - b, size.width()};
        const double ys[] = {0, b, size.height() - b, size.height()};
        const double xt[] = {0, w, place.width() - w, place.width()};
        const double yt[] = {0, w, place.height() - w, place.height()};
        for (int y = 0; y < 3; ++y)
            for (int x = 0; x < 3; ++x)
                if (fillsCenter || x != 1 || y != 1)
                    parts.emplace_back(QRectF(QPointF(xt[x], yt[y]), QPointF(xt[x + 1], yt[y + 1])),
                                       QRectF(QPointF(xs[x], ys[y]), QPointF(xs[x + 1], ys[y + 1])));
    }
    node->Set(window(), parts);
    return node;
}
