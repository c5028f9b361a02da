#pragma once

#include "engine/motion/Tween.h"
#include "foundation/images/ImageLoadHandle.h"
#include "services/cards/BannerAssets.h"

#include <QQmlListProperty>

/// The art that frames a card: its banner, the outline of its gem and its shadow, all from the server. The outline of a
/// card that can be upgraded pulses.
class BannerAssetView : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(BannerAssetSize size MEMBER size)
    ELEMENT(ImageElement, bannerImage)
    Q_PROPERTY(ImageElement* gemOutlineImage MEMBER gemOutlineImage)
    Q_PROPERTY(ImageElement* shadowImage MEMBER shadowImage)
    Q_PROPERTY(QString upgradeShadow MEMBER upgradeShadow)
    Q_PROPERTY(QQmlListProperty<VisualElement> severeInjuryIndicators READ SevereInjuryIndicators)
    Q_PROPERTY(double gemPulseScale MEMBER gemPulseScale)
    Q_PROPERTY(double gemPulseDuration MEMBER gemPulseDuration)
public:
    enum BannerAssetSize
    {
        Small = 0,
        Large = 1,
    };
    Q_ENUM(BannerAssetSize)

    explicit BannerAssetView(QQuickItem* parent = nullptr) : VisualElement(parent) {}

    /// The fallback is shown for an unknown id; it may be empty.
    void Render(int bannerAssetId, const BannerAssetService* service, bool isSeverelyInjured, bool canUpgrade,
                const QString& fallbackSprite);
    void SetSevereInjury(bool isSeverelyInjured);
    /// Redoes the outline alone.
    void SetProgressionState(bool canUpgrade);

private:
    QQmlListProperty<VisualElement> SevereInjuryIndicators() { return {this, &severeInjuryIndicators}; }
    static void Load(ImageLoadHandle& handle, ImageElement* image, const QString& address);
    static void HideImage(ImageLoadHandle& handle, ImageElement* image);
    void RenderGemOutline(bool canUpgrade);
    void SetPulse(bool isActive);
    void ShowFallback(const QString& sprite);

    BannerAssetSize size = Small;
    ImageElement* gemOutlineImage = nullptr;
    ImageElement* shadowImage = nullptr;
    QString upgradeShadow = QStringLiteral(":/cards/upgrade.svg");
    QList<VisualElement*> severeInjuryIndicators;
    double gemPulseScale = 1.025;
    double gemPulseDuration = 0.8;

    ImageLoadHandle bannerLoad;
    ImageLoadHandle gemOutlineLoad;
    ImageLoadHandle shadowLoad;
    std::optional<BannerAssetModel> rendered;
    std::optional<double> gemBaseScale;
    Tween pulse;
};
