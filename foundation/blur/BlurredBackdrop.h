#pragma once

#include "engine/elements/ImageElement.h"
#include "engine/motion/Tween.h"
#include "foundation/blur/ScreenBlur.h"

/// What lies behind a popup: the screen, blurred and darkened, or a flat dim where there is no picture of it. The look
/// draws the picture with `blurShare` and the colour with `dimShare`. Once both are there it is `settled`: the colour
/// is in the picture, and the pages behind it are no longer drawn.
class BlurredBackdrop : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(ImageElement* picture MEMBER picture REQUIRED)
    Q_PROPERTY(QColor dimColor MEMBER dimColor NOTIFY changed)
    Q_PROPERTY(double blurShare READ BlurShare NOTIFY changed)
    Q_PROPERTY(double dimShare READ DimShare NOTIFY changed)
    Q_PROPERTY(bool settled READ IsSettled NOTIFY changed)
    Q_PROPERTY(double blurLod MEMBER blurLod)
    Q_PROPERTY(double fadeDuration MEMBER fadeDuration)
public:
    explicit BlurredBackdrop(QQuickItem* parent = nullptr);
    ~BlurredBackdrop() override;

    void SetCapture(IScreenBlurCapture* value) { blurCapture = value; }
    /// Gets ready to be shown. Only the newest preparation counts, and a release throws away one under way.
    Task<> PrepareAsync(CancellationToken token, bool blur);
    void PlayIn() { Forget(PlayInAsync()); }
    void PlayOut();
    void Release();

    bool IsPrepared() const { return prepared; }
    bool UsesFallback() const { return usesFallback; }
    double BlurShare() const { return blurLod > 0 ? currentLod / blurLod : 0; }
    double DimShare() const { return currentDim; }
    bool IsSettled() const { return settled; }

Q_SIGNALS:
    void changed();

private:
    Task<> PlayInAsync();
    void ApplyFallback();
    void Animate(double lod, double dim);
    void Set(double lod, double dim);
    void Settle();
    void Stir();
    QQuickItem* PagesBehind() const;

    ImageElement* picture = nullptr;
    QColor dimColor{0, 0, 0, 128};
    double blurLod = 3;
    double fadeDuration = 0.35;
    IScreenBlurCapture* blurCapture = nullptr;
    Sequence sequence;
    double currentLod = 0;
    double currentDim = 0;
    bool usesFallback = false;
    bool prepared = false;
    int generation = 0;
    int plays = 0;
    bool settled = false;
    QImage shot;
    QPointer<QQuickItem> covered;
};

/// Blurs a picture that belongs to a page: the sharp one stays below, and a soft copy comes and goes over it.
class BackgroundBlur : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(ImageElement* source MEMBER source REQUIRED)
    Q_PROPERTY(ImageElement* soft MEMBER soft REQUIRED)
    Q_PROPERTY(double maxLod MEMBER maxLod)
    Q_PROPERTY(double fadeDuration MEMBER fadeDuration)
public:
    explicit BackgroundBlur(QQuickItem* parent = nullptr) : VisualElement(parent) {}

    double MaxLod() const { return maxLod; }
    double FadeDuration() const { return fadeDuration; }
    /// At once.
    void SetLod(double level);
    Tween CreateTween(double targetLod, double duration);
    Tween PlayIn() { return CreateTween(maxLod, fadeDuration); }
    Tween PlayOut() { return CreateTween(0, fadeDuration); }

private:
    void Write(double level);
    ImageElement* source = nullptr;
    ImageElement* soft = nullptr;
    qint64 softened = 0; // the picture that the soft copy was made from
    double maxLod = 3;
    double fadeDuration = 0.35;
    double currentLod = 0;
    Tween tween;
};
