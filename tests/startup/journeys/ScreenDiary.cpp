/*
 * Looks at the player's window from a timer, walks through the item tree of its layers and turns
 * each active view into the address under which the game registers its template. Each look notes
 * the addresses as visited and, if a folder is set, saves at most one picture. A screen gets an
 * early sketch and later a proper picture under the same file name, which replaces the sketch.
 * Nothing is found while the player has no window or no host, so the diary may outlast several
 * launches.
 */
#include "tests/startup/journeys/ScreenDiary.h"

#include "engine/assets/AssetCatalog.h"
#include "foundation/screens/PresenterBase.h"
#include "tests/startup/journeys/Player.h"
#include "tests/support/SmallTexts.h"

#include <QQmlContext>

namespace {
constexpr int lookEveryMs = 120;
/// Short shows are over before their pictures have come: better a half-drawn one than none.
constexpr int sketchAfterMs = 250;
constexpr int pictureAfterMs = 900;
/// Cards that come in one after the other are smaller than they will be.
constexpr int settledAfterMs = 2500;

/// Nothing that a player has to deal with before he can go on.
bool IsAside(const QString& address)
{
    return address.startsWith("Tab/") || address == "Popup/Toast" || address == "Popup/Assistant";
}
}

ScreenDiary::ScreenDiary(Player& player) : player(player)
{
    QObject::connect(&looking, &QTimer::timeout, &looking, [this] { Look(); });
    looking.start(lookEveryMs);
}

void ScreenDiary::SetFolder(const QString& value)
{
    folder = value;
    if (!folder.isEmpty())
        QDir().mkpath(folder);
}

const QString& ScreenDiary::AddressOf(const ViewBase& view)
{
    static const QString none;
    const QQmlContext* context = qmlContext(&view);
    if (!context)
        return none;
    // Filled once, at the first view with a context, because the registry can be asked only while
    // a game is running. Addresses without a template are left out, and a view whose URL is not in
    // the map gets the empty address, which Collect drops.
    if (addresses.empty())
        for (const QString& address : player.Get<ScreenRegistry>().Addresses())
            if (const std::optional<QUrl> url = AssetCatalog::FindTemplate(address))
                addresses[*url] = address;
    const auto found = addresses.find(context->baseUrl());
    return found == addresses.end() ? none : found->second;
}

void ScreenDiary::Collect(QQuickItem* item, std::vector<Screen>& found)
{
    for (QQuickItem* child : item->childItems())
    {
        if (!child->isVisible())
            continue;
        // The search goes on below a view that has been found, so a tab inside a page is listed
        // too, right after the page that holds it. Open relies on this order, together with that
        // of the layers, to have the front one last.
        if (auto* view = qobject_cast<ViewBase*>(child);
            view && view->Presenter() && view->Presenter()->IsActive() && view->IsVisible())
            if (const QString& address = AddressOf(*view); !address.isEmpty())
                found.push_back({address, view});
        Collect(child, found);
    }
}

std::vector<ScreenDiary::Screen> ScreenDiary::Open()
{
    std::vector<Screen> found;
    if (!player.window || !player.host)
        return found;
    for (const WindowLayer layer : {WindowLayer::Pages, WindowLayer::Popups, WindowLayer::Overlay})
        Collect(player.window->Layer(layer), found);
    return found;
}

ScreenDiary::Screen ScreenDiary::InFront()
{
    Screen front;
    for (const Screen& screen : Open())
    {
        // Loading anywhere beats all that was found before it: the empty answer tells callers that
        // there is nothing to tap yet.
        if (screen.Address == "Popup/Loading")
            return {};
        if (!IsAside(screen.Address))
            front = screen;
    }
    return front;
}

bool ScreenDiary::IsOpen(const char* address)
{
    return std::ranges::any_of(Open(), [&](const Screen& screen) { return screen.Address == QLatin1String(address); });
}

void ScreenDiary::TakesPicture(const QString& address)
{
    if (folder.isEmpty() || !player.window || isDrawing)
        return;
    isDrawing = true; // Drawing may run the events that look again.
    EXPECT_TRUE(player.window->SavePicture(folder + "/" + QString(address).replace('/', '-') + ".png"));
    isDrawing = false;
}

bool ScreenDiary::IsLooking(const QString& address) const
{
    const auto sight = sights.find(address);
    return !folder.isEmpty() && (sight == sights.end() || !sight->second.HasPicture);
}

void ScreenDiary::Look()
{
    if (isDrawing)
        return;
    const std::vector<Screen> open = Open();
    QString front; // Whatever it is would be on the picture.
    for (const Screen& screen : open)
        if (!IsAside(screen.Address))
            front = screen.Address;
    for (const Screen& screen : open)
    {
        visited.insert(screen.Address);
        Sight& sight = sights[screen.Address];
        if (sight.HasPicture || folder.isEmpty())
            continue;
        if (!sight.Since.isValid())
            sight.Since.start();
        const bool isTab = screen.Address.startsWith("Tab/");
        // The page around a tab does not cover it: with Page/MainMenu in front, Tab/Play is free,
        // and only a popup hides it. Anything else has to be the front itself. A toast is passed
        // over when the front is sought, so it gets no more than its sketch.
        const bool isCovered = isTab ? front.startsWith("Popup/") : front != screen.Address;
        const qint64 stands = sight.Since.elapsed();
        if (stands >= pictureAfterMs && !isCovered)
        {
            // Small texts put the picture off from 900 ms to 2500 ms, in case they are still
            // growing. If they are small even then, the picture is taken all the same and they are
            // noted.
            const QStringList small = SmallTexts(*screen.View, *player.window->Canvas());
            if (!small.isEmpty() && stands < settledAfterMs)
                continue;
            sight.HasPicture = true;
            for (const QString& text : small)
                tooSmall << screen.Address + ": " + text;
        }
        else if (stands >= sketchAfterMs && !sight.HasSketch)
            sight.HasSketch = true;
        else
            continue;
        TakesPicture(screen.Address);
        return; // The others come at the next look: nobody should have to wait for long.
    }
    // Whoever was there for a moment only is looked at anew the next time.
    for (auto& [address, sight] : sights)
        if (!sight.HasPicture && std::ranges::find(open, address, &Screen::Address) == open.end())
            sight.Since.invalidate();
}
