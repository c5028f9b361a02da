/*
 * Shows the club's name, coach, id and logo: each setter writes straight to its element and keeps
 * no copy, so the template's elements must exist before the first call.
 */
#pragma once

#include "engine/elements/ButtonElement.h"
#include "engine/elements/ImageElement.h"
#include "engine/elements/TextElement.h"

/// Who the club is.
class ClubIdentityCard : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(TextElement, clubNameText)
    ELEMENT(TextElement, coachNameText)
    ELEMENT(TextElement, userIdText)
    ELEMENT(ImageElement, logoImage)
    ELEMENT(ButtonElement, copyUserIdButton)
    ELEMENT(ButtonElement, renameButton)
    Q_PROPERTY(QString defaultLogoSprite MEMBER defaultLogoSprite)
public:
    explicit ClubIdentityCard(QQuickItem* parent = nullptr) : VisualElement(parent) {}

    void SetClubName(const QString& text) { clubNameText->SetText(text); }
    void SetCoachName(const QString& text) { coachNameText->SetText(text); }
    // Plain digits without grouping, so 1234567 stays "1234567".
    void SetUserId(int clubId) { userIdText->SetText(QString::number(clubId)); }
    // An empty sprite means no logo to show, and the template's default takes its place.
    void SetLogo(const QString& sprite) { logoImage->SetSource(sprite.isEmpty() ? defaultLogoSprite : sprite); }

private:
    // Empty unless the template sets it.
    QString defaultLogoSprite;
};
