/*
 * Adds power numbers, team colours and access to the animator to the shared match show view. The
 * presenter pushes the values in; QML reads the two colours through properties and learns of
 * changes through one signal for both.
 */
#pragma once

#include "foundation/text/TextUtility.h"
#include "ui/common/show/MatchShowView.h"
#include "ui/prematch/matchmaking/MatchMakingAnimator.h"

class MatchMakingPageView : public MatchShowView
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(TextElement, homePowerTxt)
    ELEMENT(TextElement, awayPowerTxt)
    Q_PROPERTY(QColor homeColor READ HomeColor NOTIFY colorsChanged)
    Q_PROPERTY(QColor awayColor READ AwayColor NOTIFY colorsChanged)
public:
    explicit MatchMakingPageView(QQuickItem* parent = nullptr) : MatchShowView(parent) {}

    /// Null when the template plays no show.
    IMatchMakingAnimator* Animator() const { return Show<MatchMakingAnimator>(); }

    void SetHomeTeam(const QString& name, const QString& logoUrl, const QString& logoCategory, int power)
    {
        SetTeam(homeNameTxt, homeLogoImg, name, logoUrl, logoCategory);
        homePowerTxt->SetText(QString::number(power));
    }
    void SetAwayTeam(const QString& name, const QString& logoUrl, const QString& logoCategory, int power)
    {
        SetTeam(awayNameTxt, awayLogoImg, name, logoUrl, logoCategory);
        awayPowerTxt->SetText(QString::number(power));
    }
    /// The numbers take a tone that can be read.
    void SetPowerColors(const QColor& home, const QColor& away)
    {
        homeColor = home;
        awayColor = away;
        homePowerTxt->SetColor(ColorLegibilityExtensions::ToLegibleTextColor(home));
        awayPowerTxt->SetColor(ColorLegibilityExtensions::ToLegibleTextColor(away));
        // Comes last, since bindings read both getters again on this signal and must find both new
        // values. They get the colours as given, while the numbers use the adjusted tones.
        Q_EMIT colorsChanged();
    }
    QColor HomeColor() const { return homeColor; }
    QColor AwayColor() const { return awayColor; }

Q_SIGNALS:
    void colorsChanged();

private:
    // Invalid colours until SetPowerColors has run, and bindings may read them before that.
    QColor homeColor;
    QColor awayColor;
};
