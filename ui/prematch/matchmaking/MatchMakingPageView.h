#pragma once

#include "foundation/images/ImageLoadHandle.h"
#include "foundation/screens/ViewBase.h"
#include "ui/common/show/MatchShowAnimator.h"

class MatchMakingPageView : public ViewBase
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(MatchShowAnimator, animator)
    ELEMENT(ImageElement, leagueLogoImg)
    ELEMENT(ImageElement, homeLogoImg)
    ELEMENT(ImageElement, awayLogoImg)
    ELEMENT(TextElement, homeNameTxt)
    ELEMENT(TextElement, awayNameTxt)
    Q_PROPERTY(QColor homeColor READ HomeColor NOTIFY colorsChanged)
    Q_PROPERTY(QColor awayColor READ AwayColor NOTIFY colorsChanged)
    Q_PROPERTY(QString leagueFallbackSprite MEMBER leagueFallbackSprite)
    Q_PROPERTY(QString clubFallbackSprite MEMBER clubFallbackSprite)
public:
    explicit MatchMakingPageView(QQuickItem* parent = nullptr) : ViewBase(parent) {}

    void SetLeagueLogo(const QString& url)
    {
        Forget(pictures.Load(leagueLogoImg, url, QStringLiteral("leagueLogos"), leagueFallbackSprite));
    }
    void SetHomeTeam(const QString& name, const QString& logoUrl, const QString& logoCategory)
    {
        SetTeam(homeNameTxt, homeLogoImg, name, logoUrl, logoCategory);
    }
    void SetAwayTeam(const QString& name, const QString& logoUrl, const QString& logoCategory)
    {
        SetTeam(awayNameTxt, awayLogoImg, name, logoUrl, logoCategory);
    }
    void SetColors(const QColor& home, const QColor& away)
    {
        homeColor = home;
        awayColor = away;
        Q_EMIT colorsChanged();
    }
    QColor HomeColor() const { return homeColor; }
    QColor AwayColor() const { return awayColor; }

Q_SIGNALS:
    void colorsChanged();

private:
    void SetTeam(TextElement* nameTxt, ImageElement* logo, const QString& name, const QString& url,
                 const QString& category)
    {
        nameTxt->SetText(name);
        Forget(pictures.Load(logo, url, category, clubFallbackSprite));
    }

    QColor homeColor;
    QColor awayColor;
    QString leagueFallbackSprite;
    QString clubFallbackSprite;
    ImageLoadHandleSet pictures;
};
