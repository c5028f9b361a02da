#pragma once

#include "foundation/popups/loading/LoadingService.h"
#include "ui/doors/PackPages.h"

/// The client's side of opening one pack, from the server's answer to the page that shows what was in it. Every message
/// about a failure comes from here.
class IPackOpeningLauncher
{
public:
    virtual ~IPackOpeningLauncher() = default;
    /// Opens the pack that a product sells.
    virtual Task<> OpenAsync(ShopProductPointer product, CancellationToken token) = 0;
    /// Opens an owned pack.
    virtual Task<> OpenAsync(QString code, CancellationToken token) = 0;
    /// Opens an owned pack and shows nothing yet: gives the model of the page, or null when there is nothing to show.
    virtual Task<DataModelPointer> PrepareAsync(QString code, LoadingHandle* loading, CancellationToken token) = 0;
    virtual Task<> ShowAsync(DataModelPointer prepared, CancellationToken token) = 0;
};
