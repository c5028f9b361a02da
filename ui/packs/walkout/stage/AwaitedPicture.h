#pragma once

#include "engine/elements/ImageElement.h"
#include "engine/tasks/Task.h"

/// A picture that the show should not begin without.
class AwaitedPicture : public ImageElement
{
    Q_OBJECT
    QML_ELEMENT
public:
    using ImageElement::ImageElement;

    struct Drawn
    {
        QString Key;
        QImage Picture; // null when it took too long
    };
    /// Ends when it can be seen, but does not wait for ever.
    Task<Drawn> UntilDrawnAsync(CancellationToken token);
};
