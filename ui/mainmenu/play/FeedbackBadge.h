#pragma once

#include "engine/elements/ButtonElement.h"
#include "engine/elements/ImageElement.h"
#include "engine/elements/TextElement.h"
#include "foundation/screens/PopupFlow.h"
#include "services/feedback/FeedbackService.h"
#include "services/feedback/StoreReviewLauncher.h"

/// Opens the feedback popup while the player may write to us, and shows when he may again. Who is happy is then asked
/// for a rating in the store.
class FeedbackBadge : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(ButtonElement, button)
    ELEMENT(ImageElement, iconImage)
    ELEMENT(TextElement, label)
    ELEMENT(TextElement, timerText)
    Q_PROPERTY(QString activeIconSprite MEMBER activeIconSprite REQUIRED)
    Q_PROPERTY(QString disabledIconSprite MEMBER disabledIconSprite REQUIRED)
    Q_PROPERTY(QColor activeLabelColor MEMBER activeLabelColor)
    Q_PROPERTY(QColor disabledLabelColor MEMBER disabledLabelColor)
public:
    static inline const QString RATING_TITLE = QStringLiteral("به تُلوار امتیاز می‌دی؟");
    static inline const QString RATING_BODY =
        QStringLiteral("اگه از بازی لذت بردی، با امتیاز دادن تو فروشگاه کمکمون کن.");
    static inline const QString RATING_YES = QStringLiteral("امتیاز می‌دم");
    static inline const QString RATING_NO = QStringLiteral("بعداً");

    struct Services
    {
        FeedbackService& feedback;
        StoreReviewLauncher& storeReview;
        PopupFlow& popups;
        IRestLogger& logger;
    };

    explicit FeedbackBadge(QQuickItem* parent = nullptr) : VisualElement(parent) {}
    ~FeedbackBadge() override { StopCountdown(); }

    /// Follows the service from now on.
    void Follow(Services value);
    /// Draws itself anew, and starts the clock when there is something to wait for.
    void Refresh();

private:
    void StartCountdown(qint64 atUtcMs);
    void StopCountdown();
    Task<> CountdownAsync(qint64 atUtcMs, Until stopped);
    Task<> HandleClickedAsync();
    Task<> AskForStoreRatingAsync();

    QString activeIconSprite;
    QString disabledIconSprite;
    QColor activeLabelColor = Qt::white;
    QColor disabledLabelColor = QColor::fromRgbF(0.5f, 0.5f, 0.5f);
    std::optional<Services> services;
    std::unique_ptr<CancellationSource> countdown;
    Subscriptions links;
};
