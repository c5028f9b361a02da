/*
 * Keeps the awaited drawing with its key, so that Picture() need not draw it again while the key
 * stays the same.
 */
#include "ui/packs/walkout/shatter/PackPicture.h"

Task<> PackPicture::UntilReadyAsync(CancellationToken token)
{
    const Drawn ready = co_await UntilDrawnAsync(token);
    if (ready.Picture.isNull())
        co_return;
    drawnKey = ready.Key;
    drawn = ready.Picture;
}
