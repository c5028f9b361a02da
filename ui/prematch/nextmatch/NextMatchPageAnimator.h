#pragma once

#include "ui/prematch/nextmatch/NextMatchWidgets.h"

/// Lets the page come in, and then breathe.
class NextMatchPageAnimator : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(QQuickItem, title)
    ELEMENT(QQuickItem, leagueLogo)
    ELEMENT(QQuickItem, homePanel)
    ELEMENT(QQuickItem, awayPanel)
    ELEMENT(QQuickItem, vsImage)
    ELEMENT(QQuickItem, startButton)
    ELEMENT(QQuickItem, footer)
    ELEMENT(QQuickItem, startGlow)
public:
    explicit NextMatchPageAnimator(QObject* parent = nullptr) : QObject(parent) {}
    ~NextMatchPageAnimator() override;

    void PlayEntrance();
    /// One after another; the icons of those that keep the match from starting go on pulsing.
    void AnimateRows(const std::vector<PreMatchIssueElement*>& rows);
    /// Everything is where the template has it.
    void Stop();

private:
    std::vector<QQuickItem*> Targets() const;
    void StartIdle();
    void StopRows();

    Sequence entrance = Sequence::None();
    std::vector<Tween> idle;
    std::vector<Tween> rowTweens;
    std::vector<QPointer<PreMatchIssueElement>> movedRows;
};
