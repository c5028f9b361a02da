#include "engine/elements/ImageElement.h"

#include "engine/elements/PictureDrawing.h"
#include "engine/elements/PicturePainter.h"

#include <QQuickWindow>
#include <QSGImageNode>
#include <QSGRendererInterface>
#include <QSvgRenderer>

#include <algorithm>
#include <cmath>
#include <map>

namespace {
QImage Tinted(const QImage& picture, const QColor& tint)
{
    if (tint == QColor(Qt::white))
        return picture;
    QImage result = picture.convertToFormat(QImage::Format_ARGB32_Premultiplied);
    PicturePainter painter(result);
    painter.setCompositionMode(QPainter::CompositionMode_Multiply);
    painter.fillRect(result.rect(), QColor(tint.red(), tint.green(), tint.blue()));
    painter.setCompositionMode(QPainter::CompositionMode_DestinationIn);
    painter.drawImage(0, 0, picture);
    painter.fillRect(result.rect(), QColor(0, 0, 0, tint.alpha()));
    return result;
}

QImage Fitted(const QImage& image, QSize place, ImageElement::Fit fit)
{
    const auto mode = fit == ImageElement::Fit::Stretch  ? Qt::IgnoreAspectRatio
                      : fit == ImageElement::Fit::Inside ? Qt::KeepAspectRatio
                                                         : Qt::KeepAspectRatioByExpanding;
    const QImage scaled = image.scaled(place, mode, Qt::SmoothTransformation);
    if (fit != ImageElement::Fit::Covering)
        return scaled;
    const QPoint corner((scaled.width() - place.width()) / 2, (scaled.height() - place.height()) / 2);
    return scaled.copy({corner, place});
}

/// Without a size, as large as it was made.
QImage DrawnFile(const QString& source, QSize place, ImageElement::Fit fit)
{
    QSvgRenderer renderer(source);
    if (!renderer.isValid())
        return {};
    renderer.setAspectRatioMode(fit == ImageElement::Fit::Stretch ? Qt::IgnoreAspectRatio : Qt::KeepAspectRatio);
    QImage picture(place.isEmpty() ? renderer.defaultSize() : place, QImage::Format_ARGB32_Premultiplied);
    picture.fill(Qt::transparent);
    PicturePainter painter(picture);
    renderer.render(&painter);
    return picture;
}

/// Without a transparent pixel a picture is copied to the screen, not mixed with it.
bool IsOpaque(const QImage& picture)
{
    for (int y = 0; y < picture.height(); ++y)
    {
        const auto* line = reinterpret_cast<const QRgb*>(picture.constScanLine(y));
        if (std::any_of(line, line + picture.width(), [](QRgb pixel) { return qAlpha(pixel) < 255; }))
            return false;
    }
    return true;
}

using TexturePointer = std::shared_ptr<QSGTexture>;

/// The textures that elements show, by window and drawing: the same picture stands on many cards. It changes only while
/// the main thread stands still for a window. Elsewhere no texture may be held, or it could end on the wrong thread.
std::map<std::pair<QQuickWindow*, QString>, std::weak_ptr<QSGTexture>>& Shown()
{
    static std::map<std::pair<QQuickWindow*, QString>, std::weak_ptr<QSGTexture>> textures;
    return textures;
}

bool IsOnScreen(QQuickWindow* window, const QString& drawing)
{
    const auto texture = Shown().find({window, drawing});
    return texture != Shown().end() && !texture->second.expired();
}

bool HasGraphicsCard(const QQuickWindow* window)
{
    return window->rendererInterface()->graphicsApi() != QSGRendererInterface::Software;
}

TexturePointer NewTexture(QQuickWindow* window, const QImage& picture)
{
    const bool hasAlpha = picture.hasAlphaChannel() && (picture.depth() != 32 || !IsOpaque(picture));
    return TexturePointer(window->createTextureFromImage(picture, hasAlpha ? QQuickWindow::TextureHasAlphaChannel
                                                                           : QQuickWindow::TextureIsOpaque));
}

TexturePointer SharedTexture(QQuickWindow* window, const QString& drawing, const QImage& picture)
{
    std::erase_if(Shown(), [](const auto& entry) { return entry.second.expired(); });
    const TexturePointer texture = NewTexture(window, picture);
    Shown()[{window, drawing}] = texture;
    return texture;
}

/// The picture's nodes share one texture: one part, or nine whose corners keep their size. Everything in it is counted
/// in pixels of the screen, so that a picture drawn for its place is copied there and never scaled again.
class PictureNode : public QSGTransformNode
{
public:
    TexturePointer texture;
    double pixels = 1; // of the screen to a unit, as the texture was drawn

    void Set(QQuickWindow* window, const std::vector<std::pair<QRectF, QRectF>>& parts, bool smooth)
    {
        while (childCount() > int(parts.size()))
            delete lastChild();
        for (int i = 0; i < int(parts.size()); ++i)
        {
            const bool isNew = i == childCount();
            auto* node = isNew ? window->createImageNode() : static_cast<QSGImageNode*>(childAtIndex(i));
            node->setFiltering(smooth ? QSGTexture::Linear : QSGTexture::Nearest);
            node->setOwnsTexture(false);
            node->setTexture(texture.get());
            node->setRect(parts[std::size_t(i)].first);
            node->setSourceRect(parts[std::size_t(i)].second);
            if (isNew)
                appendChildNode(node); // The renderer looks at it at once, so it has to be whole.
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
    ShowImage(value, false);
}

void ImageElement::SetSoftImage(const QImage& value)
{
    ShowImage(value, true);
}

void ImageElement::ShowImage(const QImage& value, bool isSoft)
{
    image = value;
    soft = isSoft;
    source.clear();
    setImplicitSize(image.width(), image.height());
    Q_EMIT sourceChanged();
}

void ImageElement::SetNineParts(const QImage& value, int pixels, double width, bool withCenter)
{
    border = pixels;
    borderWidth = width;
    fillsCenter = withCenter;
    SetImage(value);
}

void ImageElement::SetSource(const QString& value)
{
    if (source == value)
        return;
    source = value;
    soft = false;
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
    isAsked = false;
    polish();
    update();
}

void ImageElement::updatePolish()
{
    // All that a frame needs is asked for before it waits for the first of it. What nobody sees costs nothing.
    if (isVisible() && stale && !isAsked && !soft && !IsEmpty() && !size().isEmpty())
        BeginDrawing();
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
    else if (change == ItemVisibleHasChanged && data.boolValue && stale)
    {
        polish();
        update();
    }
}

void ImageElement::ForgetDrawings()
{
    PictureDrawing::Forget();
}

double ImageElement::PixelsPerUnit() const
{
    // The canvas is scaled to the window. Whoever pops up starts smaller than that, but is drawn for its full size.
    const QQuickItem* canvas = this;
    while (canvas->parentItem() && canvas->parentItem() != window()->contentItem())
        canvas = canvas->parentItem();
    const QPointF unit = mapToScene({1, 0}) - mapToScene({0, 0});
    // In steps of an eighth, or what pulses would be drawn anew for every size that it passes. What grows by less than
    // a fortieth keeps its drawing: the next one could come a moment late.
    const double enlarged = std::ceil(std::hypot(unit.x(), unit.y()) / canvas->scale() * 8 - 0.2) / 8;
    return canvas->scale() * std::max(enlarged, 1.0) * window()->effectiveDevicePixelRatio();
}

double ImageElement::Grain() const
{
    // Without a graphics card, stretching it for every frame would cost more than it saves.
    return coarse && HasGraphicsCard(window()) ? 2 : 1;
}

void ImageElement::BeginDrawing()
{
    isAsked = true;
    drawnFor = PixelsPerUnit();
    const QSize place = (size() * drawnFor / Grain()).toSize().expandedTo({1, 1}).boundedTo({4096, 4096});
    drawingKey = DrawingKey(place);
    drawing = !retouch && IsOnScreen(window(), drawingKey)
                  ? nullptr
                  : PictureDrawing::Begin(drawingKey, isVisible(), [this, place] { return Drawing(place); });
}

std::optional<std::shared_ptr<QSGTexture>> ImageElement::Texture()
{
    if (IsEmpty() || size().isEmpty())
        return nullptr;
    if (!soft && !isAsked)
    {
        if (!isVisible())
            return std::nullopt;
        BeginDrawing();
    }
    if (soft)
        drawingKey = QStringLiteral("soft %1 %2").arg(image.cacheKey()).arg(tint.rgba());
    const auto shown = [this] { return retouch ? nullptr : Shown()[{window(), drawingKey}].lock(); };
    if (TexturePointer texture = shown())
    {
        drawing.reset();
        return texture;
    }
    if (soft)
        return SharedTexture(window(), drawingKey, Tinted(image, tint));
    if (!drawing)
    {
        BeginDrawing(); // Whoever showed it has gone since.
        if (!drawing)
            return shown(); // Somebody else shows it in the size that it has by now.
    }
    const QImage* drawn = drawing->Picture(isVisible(), [self = QPointer(this)] {
        if (self)
            self->update();
    });
    if (!drawn)
        return std::nullopt;
    QImage picture = *drawn;
    drawing.reset();
    if (picture.isNull())
        return nullptr;
    if (!retouch)
    {
        if (HasGraphicsCard(window())) // Otherwise it is the same memory.
            PictureDrawing::ForgetLarge(drawingKey);
        return SharedTexture(window(), drawingKey, picture);
    }
    retouch(picture);
    return picture.isNull() ? nullptr : NewTexture(window(), picture);
}

QString ImageElement::DrawingKey(QSize place) const
{
    return QStringLiteral("%1 %2 %3 %4 %5 %6")
        .arg(image.isNull() ? source : QString::number(image.cacheKey()))
        .arg(place.width())
        .arg(place.height())
        .arg(int(fit))
        .arg(border)
        .arg(tint.rgba());
}

std::function<QImage()> ImageElement::Drawing(QSize place) const
{
    // What stretches by nine parts is cut out of the picture as it was made.
    return [image = image, source = source, place, fit = fit, tint = tint, isCut = border > 0] {
        if (image.isNull())
            return Tinted(DrawnFile(source, isCut ? QSize() : place, fit), tint);
        return Tinted(isCut ? image : Fitted(image, place, fit), tint);
    };
}

ImageElement::Borders ImageElement::NineParts(QSize place, double pixels) const
{
    const double drawn = std::min({BorderWidth() * pixels, place.width() / 2.0, place.height() / 2.0});
    return {QSizeF(border, border), QSizeF(drawn, drawn)};
}

QSGNode* ImageElement::updatePaintNode(QSGNode* old, UpdatePaintNodeData*)
{
    auto* node = static_cast<PictureNode*>(old);
    // The renderer looks at the parts while they change, so their texture outlives this call.
    const TexturePointer former = node ? node->texture : nullptr;
    if (stale || !node)
    {
        const std::optional<TexturePointer> texture = Texture();
        stale = !texture;
        if (texture && !*texture)
        {
            delete node;
            return nullptr;
        }
        if (!texture && !node)
            return nullptr;
        if (!node)
            node = new PictureNode;
        if (texture)
        {
            node->texture = *texture;
            // Not of now: it may have grown or shrunk while it was being drawn.
            node->pixels = soft ? PixelsPerUnit() : drawnFor;
        }
    }
    const double pixels = node->pixels;
    QMatrix4x4 toUnits;
    toUnits.scale(float(1 / pixels));
    node->setMatrix(toUnits);

    const QSizeF place = size() * pixels;
    const QSizeF size = node->texture->textureSize();
    QRectF from({0, 0}, size);
    const double grain = Grain();
    const bool isStretched = soft || grain != 1;
    QRectF to({0, 0}, isStretched ? place : size);
    to.moveTopLeft({std::round((place.width() - to.width()) / 2), std::round((place.height() - to.height()) / 2)});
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
    const QSize whole = place.toSize().expandedTo({1, 1}); // as its drawing is
    const auto [inPicture, drawn] = NineParts(whole, pixels);
    if (inPicture.width() <= 0 && !hidden.isEmpty() && fillAmount == 1 && !soft)
    {
        const auto line = [](double share, double length) { return std::round(share * length); };
        const double left = line(hidden.left(), size.width()), right = line(hidden.right(), size.width());
        const double top = line(hidden.top(), size.height()), bottom = line(hidden.bottom(), size.height());
        for (const QRectF& part : {QRectF(0, 0, size.width(), top), QRectF(0, top, left, bottom - top),
                                   QRectF(right, top, size.width() - right, bottom - top),
                                   QRectF(0, bottom, size.width(), size.height() - bottom)})
            parts.emplace_back(QRectF(part.topLeft() * grain, part.size() * grain).translated(to.topLeft()), part);
    }
    else if (inPicture.width() <= 0)
        parts.emplace_back(to, from);
    else
    {
        const double xs[] = {0, inPicture.width(), size.width() - inPicture.width(), size.width()};
        const double ys[] = {0, inPicture.height(), size.height() - inPicture.height(), size.height()};
        const double xt[] = {0, drawn.width(), whole.width() - drawn.width(), double(whole.width())};
        const double yt[] = {0, drawn.height(), whole.height() - drawn.height(), double(whole.height())};
        for (int y = 0; y < 3; ++y)
            for (int x = 0; x < 3; ++x)
                if (ys[y + 1] > ys[y] && (fillsCenter || x != 1 || y != 1))
                    parts.emplace_back(QRectF(QPointF(xt[x], yt[y]), QPointF(xt[x + 1], yt[y + 1])),
                                       QRectF(QPointF(xs[x], ys[y]), QPointF(xs[x + 1], ys[y + 1])));
    }
    node->Set(window(), parts, smooth() || isStretched);
    return node;
}
