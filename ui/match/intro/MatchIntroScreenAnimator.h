#pragma once

#include "ui/common/show/MatchShowAnimator.h"

/// Plays the show before the second half.
class IMatchIntroScreenAnimator
{
public:
    virtual ~IMatchIntroScreenAnimator() = default;
    virtual void Prepare(int homeGoals, int awayGoals) = 0;
    virtual void SetMessage(const QString& message) = 0;
    /// Ends normally, also when it is cancelled.
    virtual Task<> PlayAsync(double totalDuration, Task<> readyGate, CancellationToken token) = 0;
    virtual void Stop() = 0;
};

/// The clubs come in with their goals of the first half, in the colours that the template gives the numbers.
class MatchIntroScreenAnimator : public MatchShowAnimator, public IMatchIntroScreenAnimator
{
    Q_OBJECT
    QML_ELEMENT
public:
    explicit MatchIntroScreenAnimator(QQuickItem* parent = nullptr) : MatchShowAnimator(parent) {}

    void Prepare(int homeGoals, int awayGoals) override
    {
        MatchShowAnimator::Prepare(homeGoals, awayGoals, homeColor, awayColor);
    }
    void SetMessage(const QString& message) override { MatchShowAnimator::SetMessage(message); }
    Task<> PlayAsync(double totalDuration, Task<> readyGate, CancellationToken token) override
    {
        return MatchShowAnimator::PlayAsync(totalDuration, std::move(readyGate), std::move(token));
    }
    void Stop() override { MatchShowAnimator::Stop(); }

protected:
    void OnCreated() override
    {
        homeColor = homeNumber->Color();
        awayColor = awayNumber->Color();
    }

private:
    QColor homeColor;
    QColor awayColor;
};
