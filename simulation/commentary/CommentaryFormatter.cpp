/*
 * Fills the placeholders of a commentary template from a context, and tells beforehand whether the
 * template suits that context. Both work from one table that ties each placeholder to a field, so
 * a new placeholder needs one entry there.
 */
#include "simulation/commentary/CommentaryFormatter.h"

#include <algorithm>

namespace {
struct Placeholder
{
    QString name;
    QString CommentaryContext::*value;
};
// MakesSense takes the first two entries by position as owner and receiver, so these must stay in
// front. The closing bracket belongs to the name, which keeps "<score>" from matching within
// "<scorer>".
const Placeholder placeholders[] = {
    {QStringLiteral("<owner>"), &CommentaryContext::Owner},
    {QStringLiteral("<receiver>"), &CommentaryContext::Receiver},
    {QStringLiteral("<owningTeam>"), &CommentaryContext::OwningTeam},
    {QStringLiteral("<opponentTeam>"), &CommentaryContext::OpponentTeam},
    {QStringLiteral("<zone>"), &CommentaryContext::Zone},
    {QStringLiteral("<minute>"), &CommentaryContext::Minute},
    {QStringLiteral("<score>"), &CommentaryContext::Score},
    {QStringLiteral("<scorer>"), &CommentaryContext::Scorer},
    {QStringLiteral("<assist>"), &CommentaryContext::Assist},
};

bool Names(const QString& lineTemplate, const Placeholder& placeholder)
{
    return lineTemplate.contains(placeholder.name, Qt::CaseInsensitive);
}
}

QString CommentaryFormatter::Format(const QString& lineTemplate, const CommentaryContext& context) const
{
    QString line = lineTemplate;
    for (const Placeholder& placeholder : placeholders)
        line.replace(placeholder.name, context.*placeholder.value, Qt::CaseInsensitive);
    return QChar(0x200f) + line; // From right to left, also when a club with a Latin name comes first.
}

bool CommentaryFormatter::MakesSense(const QString& lineTemplate, const CommentaryContext& context) const
{
    // Names are compared, not players. The same name twice only matters to a template that uses
    // both placeholders; one with "<owner>" alone still fits.
    const bool passesToHimself = Names(lineTemplate, placeholders[0]) && Names(lineTemplate, placeholders[1]) &&
                                 context.Owner == context.Receiver;
    // An empty value rules a template out only if the template asks for it: without an assist,
    // lines with "<assist>" drop out and the others stay.
    return !passesToHimself && std::ranges::none_of(placeholders, [&](const Placeholder& placeholder) {
        return (context.*placeholder.value).isEmpty() && Names(lineTemplate, placeholder);
    });
}
