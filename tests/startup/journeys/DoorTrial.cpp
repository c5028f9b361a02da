/*
 * Walks through the screens of the game by tapping what can be tapped, and records which buttons
 * have no visible effect. GoesThrough leads: it asks Doors for the buttons in front, has Answers
 * tap one and compare the screen before and after, and enters a new place the same way.
 * ComesBackTo then returns to where the walk stood, or the place is opened again from the start.
 * The results are gathered by name across all places, so a button met a second time need not be
 * tried again, and Silent reads them at the end.
 */
#include "tests/startup/journeys/DoorTrial.h"

#include "engine/elements/ImageElement.h"

#include <QQmlContext>
#include <QScopeGuard>

namespace {
// The walk starts at depth 0 and goes inside a place only while the depth is below this. At depth
// 5 the doors are still tapped, but what lies behind them is not walked through.
constexpr int deepest = 5;
/// Of a row of tabs each is a door of its own; of a long list a few are enough.
constexpr int sistersTried = 4;

/// They end the season, the match, or the round through the game.
const std::set<QString> leftAlone{"LeagueOverviewPage.leaveButton", "NextMatchPage.startButton",
                                  "SettingPopup.logoutButton",      "LeaguePage.selectButton",
                                  "LeagueCard.selectButton",        "PackPreviewPage.tearAnimator"};

// Takes off what QML adds to a type, so that names stay the same from run to run:
// LeagueCard_QMLTYPE_12 becomes LeagueCard, and QQuickItem becomes Item.
QString PlainName(const QObject& object)
{
    return QString::fromLatin1(object.metaObject()->className())
        .remove(QRegularExpression("_QML(TYPE)?_\\d+$"))
        .remove(QRegularExpression("^QQuick"));
}

/// As the screen's own code calls it: the largest part that knows it, and its name there.
QString NameOf(const ButtonElement& button)
{
    QString name;
    // Goes on to the top instead of stopping at the first match, and a later match replaces an
    // earlier one. That is how the outermost part that has the button as a property gives it its
    // name.
    for (QQuickItem* owner = button.parentItem(); owner; owner = owner->parentItem())
    {
        if (!qobject_cast<VisualElement*>(owner))
            continue;
        const QMetaObject* type = owner->metaObject();
        for (int i = 0; i < type->propertyCount(); ++i)
            if (const QMetaProperty property = type->property(i);
                property.metaType().flags().testFlag(QMetaType::PointerToQObject) &&
                property.read(owner).value<QObject*>() == &button)
                name = PlainName(*owner) + "." + QString::fromLatin1(property.name());
    }
    if (!name.isEmpty())
        return name;
    // No part holds the button as a property, so its QML id has to do, and without an id only its
    // type is left. Several buttons may then share a name, which Doors tells apart by number.
    const QQmlContext* context = qmlContext(&button);
    const QString id = context ? context->nameForObject(&button) : QString();
    return PlainName(button) + (id.isEmpty() ? QString() : "." + id);
}

// Judged by the middle of the item, where a tap would land. Each ancestor is asked as well,
// because one that is nearly transparent, disabled or clips that point away hides everything below
// it.
bool CanBeSeen(const QQuickItem* item, const QRectF& window)
{
    const QPointF middle = item->mapToScene({item->width() / 2, item->height() / 2});
    if (!window.contains(middle))
        return false;
    for (const QQuickItem* above = item; above; above = above->parentItem())
        if (above->opacity() < 0.1 || !above->isEnabled() ||
            (above->clip() && !above->contains(above->mapFromScene(middle))))
            return false;
    return true;
}
}

// Looks only from this side: it finds items that have changed or are missing in the other glimpse,
// but not those that only the other one has. To notice both, call it in both directions, as
// Answers does. Restless items count for nothing here, but a change of screens or outside the
// window does.
bool DoorTrial::Glimpse::Differs(const Glimpse& other, const std::set<const QQuickItem*>& restless) const
{
    if (Screens != other.Screens || Outside != other.Outside)
        return true;
    return std::ranges::any_of(Items, [&](const auto& seen) {
        const auto found = other.Items.find(seen.first);
        return (found == other.Items.end() || found->second != seen.second) && !restless.contains(seen.first);
    });
}

DoorTrial::Glimpse DoorTrial::Looks()
{
    Glimpse glimpse;
    for (const ScreenDiary::Screen& screen : player.diary.Open())
        glimpse.Screens << screen.Address;
    // A door may act outside the window without changing anything on the screen. The counts are
    // added up, as it only matters whether something has happened, not what.
    glimpse.Outside = player.platform.opened.size() + player.platform.clipboard.size() + player.platform.quits;
    // A lambda has no name for itself inside its own body, so it is handed in as the first
    // argument in order to call itself.
    const auto look = [&](auto& self, const QQuickItem* item) -> void {
        for (const QQuickItem* child : item->childItems())
        {
            // What is hidden is left out together with everything in it. Showing or hiding a part
            // therefore appears as items that come or go.
            if (!child->isVisible())
                continue;
            // Where it is seen: a pulse grows it without a word to its scale.
            const QRectF place = child->mapRectToItem(item, {{}, child->size()});
            // The place is measured within the parent, so a moving panel counts as one change and
            // not as one for each of its children. Rounding swallows tiny movements: opacities of
            // 0.50 and 0.52 both give 10, while 0.56 gives 11.
            std::size_t shown = qHashMulti(0, qRound(place.x()), qRound(place.y()), qRound(place.width()),
                                           qRound(place.height()), qRound(child->opacity() * 20));
            if (const auto* text = qobject_cast<const TextElement*>(child))
                shown = qHashMulti(shown, text->Text(), text->Color().rgba());
            else if (const auto* image = qobject_cast<const ImageElement*>(child))
                shown = qHashMulti(shown, image->Source(), image->Tint().rgba());
            else if (const auto* toggle = qobject_cast<const ToggleElement*>(child))
                shown = qHashMulti(shown, toggle->IsOn());
            glimpse.Items[child] = shown;
            self(self, child);
        }
    };
    look(look, player.window->Canvas());
    return glimpse;
}

// Finds what moves by itself, so that it is not taken for an answer. Four looks about 130 ms apart
// are compared in pairs, and an item that changed or appeared between two of them is restless.
// Something that moves more rarely than that is not noticed.
std::set<const QQuickItem*> DoorTrial::Restless()
{
    std::set<const QQuickItem*> moving;
    Glimpse before = Looks();
    for (int i = 0; i < 3; ++i)
    {
        QTest::qWait(130);
        Glimpse now = Looks();
        for (const auto& [item, shown] : now.Items)
            if (const auto found = before.Items.find(item); found == before.Items.end() || found->second != shown)
                moving.insert(item);
        before = std::move(now);
    }
    return moving;
}

std::vector<DoorTrial::Door> DoorTrial::Doors()
{
    std::vector<Door> found;
    const ScreenDiary::Screen front = player.diary.InFront();
    if (!front.View)
        return found;
    std::map<QString, int> sisters;
    const QRectF window({}, player.window->size());
    std::vector<ButtonElement*> buttons = SeasonPlayer::AllIn<ButtonElement>(front.View);
    // The header lies in a layer of its own, outside the view. Its buttons are added only for a
    // page, not while a popup is in front.
    if (front.Address.startsWith("Page/"))
        std::ranges::copy(SeasonPlayer::AllIn<ButtonElement>(player.window->Layer(WindowLayer::Header)),
                          std::back_inserter(buttons));
    for (ButtonElement* button : buttons)
    {
        if (!button->IsInteractable() || !CanBeSeen(button, window))
            continue;
        const QString name = NameOf(*button);
        // The number goes up for left out doors too, so it tells the place among the visible
        // buttons of that name. Of six equal rows, 1 to 4 become doors, and 5 and 6 are counted
        // but not tried.
        if (const int number = ++sisters[name]; !leftAlone.contains(name) && number <= sistersTried)
            found.push_back({QStringLiteral("%1: %2 %3").arg(front.Address, name).arg(number), button});
    }
    return found;
}

// The walk compares places by this text. With a page in front, open tabs are joined to it by '>',
// while a popup in front stands alone, whatever is open behind it.
QString DoorTrial::Where()
{
    // The menu is as many places as it has tabs.
    QStringList where;
    const QString front = player.diary.InFront().Address;
    for (const ScreenDiary::Screen& screen : player.diary.Open())
        if (screen.Address == front || (screen.Address.startsWith("Tab/") && front.startsWith("Page/")))
            where << screen.Address;
    return where.join('>');
}

// Taps the door and tells whether anything came of it. The restless items are gathered before the
// first look, as they have to be known before the tap.
bool DoorTrial::Answers(const Door& door)
{
    bool isHit = false;
    const std::set<const QQuickItem*> restless = Restless();
    // It gives way under the finger, whatever it does.
    std::set<const QQuickItem*> pressed = restless;
    pressed.insert(door.Button);
    for (const QQuickItem* part : door.Button->findChildren<QQuickItem*>())
        pressed.insert(part);
    const Glimpse before = Looks();
    // Tells a tap that reached this button from one that something else caught. The latter says
    // nothing about the door, so it is not held against it.
    const Subscription hit = ButtonElement::AnyClicked.Subscribe(
        [&](const ButtonElement& tapped) { isHit |= &tapped == door.Button.data(); });
    // A short hint would be over before he looks.
    const double pace = player.Pace();
    player.SetPace(1);
    const auto hurriesOn = qScopeGuard([&] { player.SetPace(pace); });
    player.Taps(door.Button);
    if (!isHit)
        return true; // Something lies over it, which is a door of its own.
    // A notice or a hint may be gone soon, and a choice is there to stay.
    for (const int wait : {60, 60, 60, 80, 400, 600})
    {
        // The first four looks, up to 260 ms after the tap, run at pace 1 to catch what is brief.
        // The last two, at about 660 and 1260 ms, run at the player's own pace and find what is
        // slow to come.
        if (wait >= 400)
            player.SetPace(pace);
        QTest::qWait(wait);
        const Glimpse now = Looks();
        if (now.Screens != before.Screens || now.Outside != before.Outside)
            return true;
        // Early on, the button and its parts are ignored, because being pressed changes them
        // anyway. Later that has passed, and a change that is still there, such as a switch that
        // has turned, counts as an answer.
        const auto& quiet = wait < 400 ? pressed : restless;
        if (now.Differs(before, quiet) || before.Differs(now, quiet))
            return true;
    }
    return false;
}

// Steps back towards the given place, at most eight times. False means that the way back has
// failed and the caller has to open the place anew.
bool DoorTrial::ComesBackTo(const QString& where)
{
    for (int tries = 0; tries < 8; ++tries)
    {
        player.Waits([this] { return player.diary.InFront().View != nullptr; }, 15);
        if (Where() == where)
            return true;
        const QString front = player.diary.InFront().Address;
        // Further back than that: only the way that led there leads there again.
        if (where.startsWith(Where()) || (front == "Page/MainMenu" && !where.startsWith("Page/MainMenu")))
            return false;
        // These are left by going on, not by the back key, and may take up to a minute to end.
        if (front == "Popup/TestAdvert" || front.startsWith("Page/Pack") || front == "Page/LuckyBoxOpen" ||
            front == "Page/MatchMaking" || front == "Page/HUD" || front == "Page/SellPlayers")
            player.GoesOn([&] { return player.diary.InFront().Address != front; }, 60);
        else
            player.PressesBack();
        QTest::qWait(350);
        // Still in front after the seventh try, the screen is noted as one that does not let go.
        // One more try follows all the same.
        if (Where() == front && tries == 6)
            traps.push_back(front);
    }
    return Where() == where;
}

void DoorTrial::GoesThrough(const std::function<bool()>& opens)
{
    GoesThrough(opens, 0);
}

// The function opens must lead to this place from wherever the player is, and return false if it
// cannot. It is called when a door led somewhere from which there is no way back.
void DoorTrial::GoesThrough(const std::function<bool()>& opens, int depth)
{
    const QString here = Where();
    // Twice: what is chosen already answers only once something else is.
    for (int round = 0; round < 2; ++round)
        for (std::set<QString> seen;;)
        {
            // Asked for again after each tap, because the tap may have changed or removed the
            // buttons found before.
            const std::vector<Door> present = Doors();
            const auto next = std::ranges::find_if(present, [&](const Door& door) {
                const auto known = doors.find(door.Name);
                // The first round takes doors not known from any place, the second those that have
                // been silent so far. Without seen, a door that stays silent would be chosen again
                // and again in the second round.
                return !seen.contains(door.Name) && (known == doors.end() || (round == 1 && !known->second));
            });
            if (next == present.end())
                break;
            const Door door = *next;
            seen.insert(door.Name);
            const bool hasAnswered = Answers(door);
            // An answer once given is kept: a door that was silent first and answers in the second
            // round counts as answering.
            doors[door.Name] |= hasAnswered;
            std::printf("%s %s\n", hasAnswered ? "[answers]" : "[silent] ", qUtf8Printable(door.Name));
            player.Waits([this] { return player.diary.InFront().View != nullptr; }, 15);
            const QString there = Where();
            // The main menu, the splash page, a question and an advert are left again without
            // being walked through. The menu would otherwise be gone through once more from within
            // every place that leads to it.
            if (there != here && depth < deepest && !there.startsWith("Page/MainMenu") && there != "Popup/Confirm" &&
                there != "Popup/TestAdvert" && there != "Page/Splash")
            {
                QTest::qWait(500); // Its rows come.
                GoesThrough(
                    [&, name = door.Name] {
                        if (!opens())
                            return false;
                        // To open the inner place again, the outer one is opened first and then
                        // the door of the same name is tapped, until the place is there or ten
                        // seconds are over. Nested calls thus build up the whole way from the
                        // start. The name is copied, while the rest is held by reference, which is
                        // enough because the call ends before they do.
                        return player.Waits(
                            [&] {
                                if (Where() == there)
                                    return true;
                                for (const Door& again : Doors())
                                    if (again.Name == name)
                                        player.Taps(again.Button);
                                QTest::qWait(500);
                                return Where() == there;
                            },
                            10);
                    },
                    depth + 1);
            }
            // If he can neither step back nor open this place anew, its remaining doors are given
            // up. The caller then finds its own way back in the same manner.
            if (!ComesBackTo(here) && !opens())
                return;
        }
}

// Names the doors that answered in no attempt. It has something to tell only after GoesThrough,
// and doors that were left alone or never reached do not appear in it.
std::vector<QString> DoorTrial::Silent() const
{
    std::vector<QString> silent;
    for (const auto& [name, hasAnswered] : doors)
        if (!hasAnswered)
            silent.push_back(name);
    return silent;
}
