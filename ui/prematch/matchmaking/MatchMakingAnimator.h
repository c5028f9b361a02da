/*
 * Gives the show before a match a narrow interface, and one implementation that forwards to the
 * shared match show. Colours, powers and messages go in, PlayAsync runs the show for a given time,
 * and Stop ends it.
 */
#pragma once

#include "ui/common/show/MatchShowAnimator.h"

/// Plays the show before a match.
class IMatchMakingAnimator
{
public:
    virtual ~IMatchMakingAnimator() = default;
    virtual void Prepare(int homePower, int awayPower, const QColor& homeColor, const QColor& awayColor) = 0;
    virtual void SetMessage(const QString& message) = 0;
    /// Ends normally, also when it is cancelled.
    virtual Task<> PlayAsync(double totalDuration, CancellationToken token) = 0;
    virtual void Stop() = 0;
};

/// The clubs come in with their power, and with music.
class MatchMakingAnimator : public MatchShowAnimator, public IMatchMakingAnimator
{
    Q_OBJECT
    QML_ELEMENT
public:
    explicit MatchMakingAnimator(QQuickItem* parent = nullptr) : MatchShowAnimator(parent) {}

    void Prepare(int homePower, int awayPower, const QColor& homeColor, const QColor& awayColor) override
    {
        // The base is named outright: a plain Prepare would find this override again and recurse
        // without end.
        MatchShowAnimator::Prepare(homePower, awayPower, homeColor, awayColor);
    }
    void SetMessage(const QString& message) override { MatchShowAnimator::SetMessage(message); }
    using MatchShowAnimator::PlayAsync;
    Task<> PlayAsync(double totalDuration, CancellationToken token) override
    {
        // Three arguments select the inherited overload, which this override would hide without
        // the using declaration above.
        return PlayAsync(totalDuration, Done(), std::move(token));
    }
    void Stop() override { MatchShowAnimator::Stop(); }
};
