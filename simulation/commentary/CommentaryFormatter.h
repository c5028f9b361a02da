#pragma once

#include <QString>

/// What a line can speak of.
struct CommentaryContext
{
    QString Owner;
    QString Receiver;
    QString OwningTeam;
    QString OpponentTeam;
    QString Zone;
    QString Minute;
    QString Score;
    QString Scorer;
    QString Assist;
};

class CommentaryFormatter
{
public:
    /// Fills "<owner>", "<receiver>", "<owningTeam>", "<opponentTeam>", "<zone>", "<minute>", "<score>", "<scorer>" and
    /// "<assist>", in capitals or not.
    QString Format(const QString& lineTemplate, const CommentaryContext& context) const;
    /// False when the line would speak of somebody who is not there, or of a player who passes to himself.
    bool MakesSense(const QString& lineTemplate, const CommentaryContext& context) const;
};
