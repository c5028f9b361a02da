#pragma once

#include "engine/elements/Element.h"

#include <QImage>

#include <functional>
#include <memory>
#include <optional>

class PictureDrawing;
class QSGTexture;

/// A picture: one given as an image, or a resource by its path (an .svg is drawn at the size it is shown in). It can be
/// tinted, stretched by nine parts, or filled in part like a gauge.
class ImageElement : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString source READ Source WRITE SetSource NOTIFY sourceChanged)
    Q_PROPERTY(QColor tint READ Tint WRITE SetTint NOTIFY tintChanged)
    Q_PROPERTY(Fit fit MEMBER fit NOTIFY sourceChanged)
    Q_PROPERTY(double fillAmount READ FillAmount WRITE SetFillAmount NOTIFY fillAmountChanged)
    Q_PROPERTY(FillFrom fillFrom MEMBER fillFrom NOTIFY fillAmountChanged)
    Q_PROPERTY(int border MEMBER border NOTIFY sourceChanged)
    Q_PROPERTY(double borderWidth READ BorderWidth WRITE SetBorderWidth NOTIFY sourceChanged)
    Q_PROPERTY(bool fillsCenter MEMBER fillsCenter NOTIFY sourceChanged)
    Q_PROPERTY(QRectF hidden MEMBER hidden NOTIFY sourceChanged)
    Q_PROPERTY(bool coarse MEMBER coarse NOTIFY sourceChanged)
public:
    enum class Fit
    {
        Stretch,
        Inside,  // whole, with its proportions
        Covering // without gaps, cut at the edges
    };
    Q_ENUM(Fit)
    enum class FillFrom
    {
        Left,
        Right,
        Bottom,
        Top
    };
    Q_ENUM(FillFrom)

    /// Gives the memory of finished drawings back: they are drawn again when they are needed.
    static void ForgetDrawings();

    explicit ImageElement(QQuickItem* parent = nullptr);

    QImage Image() const { return image; }
    /// A null image shows nothing.
    void SetImage(const QImage& value);
    /// A small, soft one, which the window stretches as it draws: nothing is gained by drawing it for its place.
    void SetSoftImage(const QImage& value);
    /// One whose border of that many pixels is drawn that wide, around a middle that stretches.
    void SetNineParts(const QImage& value, int pixels, double width, bool withCenter);
    QString Source() const { return source; }
    void SetSource(const QString& value);
    QColor Tint() const { return tint; }
    /// White leaves the picture as it is.
    void SetTint(const QColor& value);
    double FillAmount() const { return fillAmount; }
    void SetFillAmount(double value);
    /// Of a picture stretched by nine parts: how wide its border is drawn. 0: a unit for each pixel.
    double BorderWidth() const { return borderWidth > 0 ? borderWidth : border; }
    void SetBorderWidth(double value);
    /// Changes the picture each time before it is drawn; it then has a copy of its own.
    void SetRetouch(std::function<void(QImage&)> value);

Q_SIGNALS:
    void sourceChanged();
    void tintChanged();
    void fillAmountChanged();

protected:
    /// How wide the border of a picture is that stretches by nine parts, in the picture and as it is drawn. All that a
    /// drawing is made of is counted in the screen's pixels.
    struct Borders
    {
        QSizeF inPicture;
        QSizeF drawn;
    };
    virtual Borders NineParts(QSize place, double pixels) const;
    virtual bool IsEmpty() const { return image.isNull() && source.isEmpty(); }
    /// How to draw it, beside the main thread: the work owns all that it touches.
    virtual std::function<QImage()> Drawing(QSize place) const;
    /// Two elements with the same key share one drawing.
    virtual QString DrawingKey(QSize place) const;
    void Refresh();
    double PixelsPerUnit() const;

    void updatePolish() override;
    QSGNode* updatePaintNode(QSGNode* old, UpdatePaintNodeData*) override;
    void geometryChange(const QRectF& now, const QRectF& before) override;
    void itemChange(ItemChange change, const ItemChangeData& data) override;

private:
    void ShowImage(const QImage& value, bool isSoft);
    void BeginDrawing();
    /// How many of the screen's pixels one of the drawing covers, each way.
    double Grain() const;
    /// Null when there is nothing to show; nothing while it is still being drawn.
    std::optional<std::shared_ptr<QSGTexture>> Texture();

    QImage image;
    QString source;
    QColor tint = Qt::white;
    Fit fit = Fit::Stretch;
    FillFrom fillFrom = FillFrom::Left;
    double fillAmount = 1;
    int border = 0; // in pixels of the picture
    double borderWidth = 0;
    bool fillsCenter = true;
    bool soft = false;
    QRectF hidden; // what something opaque covers for good, as a share of the place: it is not drawn
    bool coarse = false; // soft scenery that fills a screen: a quarter of its pixels do
    std::function<void(QImage&)> retouch;
    bool stale = true;
    bool isAsked = false; // The drawing is that of the element as it is now.
    double drawnFor = 1;  // how many of the screen's pixels to a unit
    QString drawingKey;
    std::shared_ptr<PictureDrawing> drawing; // none while another element shows the same
};
