/*
 * Draws the triangles of a light in one of two ways. `LightNode` passes them to the graphics card
 * as they are. `PaintedLightNode` fills them by itself into a picture of half size, grows it, and
 * lays it on the window with the painter. To save work, the picture is reused while the matrix
 * stays the same, moved along while it changes, and put into a shared cache while the light is
 * hidden. `picture`, `place` and `drawnFor` belong together: the first is valid only with the
 * other two.
 */
#include "engine/light/LightNodes.h"

#include <QCache>
#include <QPainter>
#include <QQuickWindow>
#include <QSGMaterial>
#include <QSGRendererInterface>

#include <algorithm>
#include <cmath>
#include <cstring>
#include <memory>
#include <utility>

namespace {
class LightShader : public QSGMaterialShader
{
public:
    LightShader()
    {
        setShaderFileName(VertexStage, QStringLiteral(":/light/light.vert.qsb"));
        setShaderFileName(FragmentStage, QStringLiteral(":/light/light.frag.qsb"));
    }
    bool updateUniformData(RenderState& state, QSGMaterial*, QSGMaterial*) override
    {
        char* data = state.uniformData()->data();
        // The matrix takes bytes 0 to 63 and the opacity the next 4; the shaders' uniform block
        // must have the same layout.
        if (state.isMatrixDirty())
            std::memcpy(data, state.combinedMatrix().constData(), 64);
        const float opacity = state.opacity();
        if (state.isOpacityDirty())
            std::memcpy(data + 64, &opacity, 4);
        return state.isMatrixDirty() || state.isOpacityDirty();
    }
};

class LightMaterial : public QSGMaterial
{
public:
    // With Qt's premultiplied blending an alpha of 0 leaves what lies behind whole, and the colour
    // is added to it.
    LightMaterial() { setFlag(Blending); }
    QSGMaterialType* type() const override
    {
        static QSGMaterialType only;
        return &only;
    }
    QSGMaterialShader* createShader(QSGRendererInterface::RenderMode) const override { return new LightShader; }
    int compare(const QSGMaterial*) const override { return 0; }
};

const QSGGeometry::AttributeSet& Attributes()
{
    // Must follow `LightVertex`: two floats, two floats, four bytes. Qt hands the bytes to the
    // shader as 0 to 1.
    static const QSGGeometry::Attribute parts[] = {
        QSGGeometry::Attribute::create(0, 2, QSGGeometry::FloatType, true),
        QSGGeometry::Attribute::create(1, 2, QSGGeometry::FloatType),
        QSGGeometry::Attribute::create(2, 4, QSGGeometry::UnsignedByteType),
    };
    static const QSGGeometry::AttributeSet all = {3, sizeof(LightVertex), parts};
    return all;
}

/// Of lights that were hidden lately: a page that comes back should not wait for them.
QCache<const PaintedLightNode*, QImage>& HiddenPictures()
{
    static QCache<const PaintedLightNode*, QImage> pictures(48 * 1024); // kilobytes
    return pictures;
}
}

LightNode::LightNode() : geometry(Attributes(), 0)
{
    geometry.setDrawingMode(QSGGeometry::DrawTriangles);
    setGeometry(&geometry);
    setMaterial(new LightMaterial);
    setFlag(OwnsMaterial);
}

void LightNode::Set(const std::vector<LightVertex>& vertices)
{
    geometry.allocate(int(vertices.size()));
    std::memcpy(geometry.vertexData(), vertices.data(), vertices.size() * sizeof(LightVertex));
    markDirty(DirtyGeometry);
}

PaintedLightNode::~PaintedLightNode()
{
    // The cache goes by address: a later node at the same one would otherwise get this picture.
    HiddenPictures().remove(this);
}

void PaintedLightNode::Hide()
{
    // 100 by 100 pixels are 40000 bytes and cost 40. A picture that costs more than the whole
    // cache is dropped at once, and `render` fills a new one.
    const qsizetype kilobytes = picture.sizeInBytes() / 1024 + 1;
    if (!picture.isNull())
        HiddenPictures().insert(this, new QImage(std::exchange(picture, {})), kilobytes);
}

void PaintedLightNode::Set(const std::vector<LightVertex>& value)
{
    HiddenPictures().remove(this);
    vertices = value;
    covers = std::ranges::any_of(vertices, [](const LightVertex& v) { return v.Color[3] > 0; });
    picture = {};
    double left = 1e9, top = 1e9, right = -1e9, bottom = -1e9;
    for (const LightVertex& v : vertices)
    {
        left = std::min(left, double(v.X));
        right = std::max(right, double(v.X));
        top = std::min(top, double(v.Y));
        bottom = std::max(bottom, double(v.Y));
    }
    bounds = {QPointF(left, top), QPointF(right, bottom)};
    markDirty(DirtyMaterial);
}

namespace {
/// Without a clip the region is empty, too.
bool IsClippedAway(const QSGNode& node, const QRegion* region)
{
    if (region && !region->isEmpty())
        return false;
    const QSGNode* above = node.parent();
    while (above && above->type() != QSGNode::ClipNodeType)
        above = above->parent();
    return above;
}
}

void PaintedLightNode::render(const RenderState* state)
{
    if (IsClippedAway(*this, state->clipRegion()))
        return;
    auto* painter =
        static_cast<QPainter*>(window->rendererInterface()->getResource(window, QSGRendererInterface::PainterResource));
    // `place` and `drawnFor` stayed in the node, so the kept picture still fits them.
    if (const std::unique_ptr<const QImage> kept{HiddenPictures().take(this)})
        picture = *kept;
    // On its way, the picture of where it was is moved along; drawing it anew would take longer than a frame has.
    const bool moves = !picture.isNull() && shownAt != *matrix() && Suffices(*matrix());
    // Set only after `moves` has compared it with the last frame. Once two frames have the same
    // matrix, `moves` is false, and a picture that was moved along is filled anew for where it
    // stands.
    shownAt = *matrix();
    if (picture.isNull() || (!moves && drawnFor != shownAt))
    {
        drawnFor = *matrix();
        // With some room around the window, for what comes in when it moves or turns.
        const double more = 0.06 * std::max(window->width(), window->height());
        place = drawnFor.mapRect(bounds).intersected(QRectF({}, window->size()).adjusted(-more, -more, more, more));
        picture = QImage((place.size() / 2).toSize().expandedTo({1, 1}), QImage::Format_ARGB32_Premultiplied);
        picture.fill(0);
        QMatrix4x4 toPicture;
        toPicture.scale(float(picture.width() / std::max(place.width(), 1.0)),
                        float(picture.height() / std::max(place.height(), 1.0)));
        toPicture.translate(float(-place.x()), float(-place.y()));
        if (!place.isEmpty())
            Fill(toPicture * drawnFor);
        // Grown once, it is only copied as long as it stands still.
        place.setSize(place.size().toSize());
        picture =
            picture.scaled(place.size().toSize().expandedTo({1, 1}), Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
    }
    if (place.isEmpty())
        return;
    painter->save();
    painter->resetTransform();
    // The region is in window coordinates, so it is set before the transform of a moving picture.
    if (state->clipRegion() && !state->clipRegion()->isEmpty())
        painter->setClipRegion(*state->clipRegion());
    if (moves)
        painter->setTransform((shownAt * drawnFor.inverted()).toTransform());
    painter->setOpacity(inheritedOpacity());
    // Mixed in the plain way a light would overflow, since it is brighter than its alpha allows.
    if (covers)
    {
        // The two passes leave what lies behind times 1 - alpha, plus the light; only the sum is
        // cut off at full brightness.
        painter->setCompositionMode(QPainter::CompositionMode_DestinationOut);
        painter->drawImage(place.topLeft().toPoint(), picture);
    }
    painter->setCompositionMode(QPainter::CompositionMode_Plus);
    painter->drawImage(place.topLeft().toPoint(), picture);
    painter->restore();
}

bool PaintedLightNode::Suffices(const QMatrix4x4& now) const
{
    // Growth is measured by area: at twice the scale it is 4 and the picture still does, at 2.1 it
    // is 4.41 and a new one is filled.
    const auto area = [](const QMatrix4x4& m) { return std::abs(m(0, 0) * m(1, 1) - m(0, 1) * m(1, 0)); };
    if (area(now) > 4 * area(drawnFor))
        return false; // It has grown out of its picture, whose pixels would show.
    const QRectF seen = now.mapRect(bounds).intersected(QRectF({}, window->size()));
    // What is seen now, taken back to where it lay when the picture was drawn; `place` must hold
    // it, give or take 2 pixels.
    const QRectF needed = (drawnFor * now.inverted()).mapRect(seen).intersected(drawnFor.mapRect(bounds));
    return place.adjusted(-2, -2, 2, 2).contains(needed);
}

void PaintedLightNode::Fill(const QMatrix4x4& toPicture)
{
    for (std::size_t i = 0; i + 2 < vertices.size(); i += 3)
        Fill(&vertices[i], toPicture);
}

void PaintedLightNode::Fill(const LightVertex* corners, const QMatrix4x4& toPicture)
{
    QPointF at[3];
    for (int i = 0; i < 3; ++i)
        at[i] = toPicture.map(QPointF(corners[i].X, corners[i].Y));
    const auto cross = [](QPointF a, QPointF b) { return a.x() * b.y() - a.y() * b.x(); };
    // Twice the area, with a sign that cancels out in the weights, so the corners may go either
    // way round.
    const double area = cross(at[1] - at[0], at[2] - at[0]);
    if (std::abs(area) < 1e-9)
        return;
    // What goes along an edge, and what it is at a pixel's middle: both change evenly over the triangle.
    constexpr int values = 6;
    const auto valuesOf = [](const LightVertex& v) {
        return std::array<double, values>{
            v.U, v.V, double(v.Color[0]), double(v.Color[1]), double(v.Color[2]), double(v.Color[3])};
    };
    const std::array<double, values> corner[] = {valuesOf(corners[0]), valuesOf(corners[1]), valuesOf(corners[2])};
    const auto [top, bottom] = std::minmax({at[0].y(), at[1].y(), at[2].y()});
    // A row counts if its middle lies from `top` up to, but not at, `bottom`: 2.3 to 5.5 gives
    // rows 2 to 4, and a triangle below starts with 5. Shared edges are thus lit once, which
    // matters as light adds up.
    const int first = std::max(int(std::ceil(top - 0.5)), 0);
    const int end = std::min(int(std::ceil(bottom - 0.5)), picture.height());
    for (int y = first; y < end; ++y)
    {
        double left = 1e9, right = -1e9;
        for (int i = 0; i < 3; ++i)
        {
            const QPointF a = at[i], b = at[(i + 1) % 3];
            // Skips edges that don't cross the middle of the row, level ones among them, so the
            // division below is never by zero.
            if ((a.y() <= y + 0.5) == (b.y() <= y + 0.5))
                continue;
            const double x = a.x() + (b.x() - a.x()) * (y + 0.5 - a.y()) / (b.y() - a.y());
            left = std::min(left, x);
            right = std::max(right, x);
        }
        const int from = std::max(int(std::ceil(left - 0.5)), 0);
        const int until = std::min(int(std::ceil(right - 0.5)), picture.width());
        if (from >= until)
            continue;
        const auto weights = [&](double x) {
            const QPointF p(x + 0.5, y + 0.5);
            const double second = cross(p - at[0], at[2] - at[0]) / area,
                         third = cross(at[1] - at[0], p - at[0]) / area;
            return std::array{1 - second - third, second, third};
        };
        // The values change evenly along a row, so two weightings give a start and a step, and the
        // pixels after that need only additions.
        const auto here = weights(from), next = weights(from + 1);
        std::array<float, values> value, step;
        for (std::size_t i = 0; i < values; ++i)
        {
            value[i] = step[i] = 0;
            for (std::size_t k = 0; k < 3; ++k)
            {
                value[i] += float(here[k] * corner[k][i]);
                step[i] += float((next[k] - here[k]) * corner[k][i]);
            }
        }
        auto* line = reinterpret_cast<QRgb*>(picture.scanLine(y));
        for (int x = from; x < until; ++x)
        {
            // Falls from 1 in the middle of the light to 0 at its edge and is then squared:
            // halfway out it is 0.75, so 0.5625.
            float k = 1 - value[0] * value[0] - value[1] * value[1];
            if (k > 0)
            {
                k *= k;
                const QRgb below = line[x];
                const float rest = 1 - value[5] * k / 255;
                const auto mixed = [k, rest](float light, int former) {
                    return std::min(int(light * k + float(former) * rest + 0.5F), 255);
                };
                line[x] = qRgba(mixed(value[2], qRed(below)), mixed(value[3], qGreen(below)),
                                mixed(value[4], qBlue(below)), mixed(value[5], qAlpha(below)));
            }
            // Also for pixels that got no light, or the rest of the row would be off.
            for (std::size_t i = 0; i < values; ++i)
                value[i] += step[i];
        }
    }
}
