#pragma once

#include "engine/elements/TextElement.h"
#include "engine/motion/Tween.h"
#include "simulation/data/TeamStatistics.h"

#include <array>

class MatchOrchestrator;

/// One number of both teams, with a bar for each that grows out of the middle.
class StatElement : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(TextElement, homeText)
    ELEMENT(TextElement, awayText)
    Q_PROPERTY(double tweenDuration MEMBER tweenDuration)
    Q_PROPERTY(double homeShare READ HomeShare NOTIFY sharesChanged)
    Q_PROPERTY(double awayShare READ AwayShare NOTIFY sharesChanged)
    Q_PROPERTY(QColor homeColor MEMBER homeColor NOTIFY colorsChanged)
    Q_PROPERTY(QColor awayColor MEMBER awayColor NOTIFY colorsChanged)
    Q_PROPERTY(int leader MEMBER leader NOTIFY leaderChanged) // 1: home, -1: away
public:
    explicit StatElement(QQuickItem* parent = nullptr) : VisualElement(parent) {}

    void SetColors(const QColor& home, const QColor& away);
    /// Bars show percentages as they are, and anything else as each side's part of the sum.
    void SetValue(double home, double away, const QString& suffix, bool isPercentage);
    /// How much of its way each bar has grown.
    double HomeShare() const { return home.shown; }
    double AwayShare() const { return away.shown; }

Q_SIGNALS:
    void sharesChanged();
    void colorsChanged();
    void leaderChanged();

protected:
    void itemChange(ItemChange change, const ItemChangeData& data) override;

private:
    struct Bar
    {
        double shown = 0;
        Tween motion;
    };
    void Grow(Bar& bar, double share);

    double tweenDuration = 0.3;
    QColor homeColor = Qt::white;
    QColor awayColor = Qt::white;
    int leader = 0;
    Bar home;
    Bar away;
};

/// The six numbers of a match, one under the other: possession, shots, passes, tackles, saves, shots that went in.
class StatBoardElement : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QQuickItem* rows MEMBER rows REQUIRED)
public:
    static constexpr int PossessionStatIndex = 0;

    explicit StatBoardElement(QQuickItem* parent = nullptr) : VisualElement(parent) {}

    std::vector<StatElement*> StatSlots() const;
    void SetStatColors(const QColor& home, const QColor& away);
    /// `rateSuffix` stands behind the rates of passes and shots.
    void ShowStatistics(const TeamStatistics& statistics, const QString& rateSuffix);

private:
    QQuickItem* rows = nullptr;
};

/// What both teams are seen in, home first: the same on the pitch and on everything that tells of the match.
std::array<QColor, 2> ShownTeamColors(const MatchOrchestrator& match);
