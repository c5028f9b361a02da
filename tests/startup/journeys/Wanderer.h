#pragma once

#include "engine/random/Random.h"
#include "foundation/popups/confirm/ConfirmPopup.h"
#include "foundation/popups/toast/ToastPopup.h"
#include "tests/startup/journeys/Ledger.h"
#include "ui/match/hud/HUDPageView.h"

#include <typeinfo>

/// Whether a test has hours. Without them, it shows in a minute that all is well in a part of the game.
inline bool IsThorough()
{
    return qEnvironmentVariableIsSet("TOLVAR_THOROUGH");
}

/// A player who knows no screen. He taps what there is to tap, and finds home from everywhere.
class Wanderer : public Player
{
public:
    using Player::Player;

    /// Whom a finger at this point of the window reaches.
    static QQuickItem* TouchedAt(QQuickItem* item, QPointF point)
    {
        if (!item->isVisible() || !item->isEnabled())
            return nullptr;
        const bool isHit = item->contains(item->mapFromScene(point));
        if (item->clip() && !isHit)
            return nullptr;
        QList<QQuickItem*> children = item->childItems();
        std::ranges::stable_sort(children, {}, &QQuickItem::z);
        for (auto child = children.rbegin(); child != children.rend(); ++child)
            if (QQuickItem* touched = TouchedAt(*child, point))
                return touched;
        const bool letsThrough = qobject_cast<ToastPopupView*>(item) != nullptr;
        return isHit && !letsThrough && item->acceptedMouseButtons().testFlag(Qt::LeftButton) ? item : nullptr;
    }
    /// All that he can tap and that may answer.
    std::vector<QQuickItem*> Tappable() const
    {
        std::vector<QQuickItem*> found;
        AddTappable(window->Canvas(), found);
        return found;
    }
    void TapsSomething()
    {
        const std::vector<QQuickItem*> tappable = Tappable();
        if (tappable.empty())
            return QTest::qWait(200);
        const QQuickItem* chosen = chance.Pick(tappable);
        way << QString::fromLatin1(chosen->metaObject()->className()).section('_', 0, 0) + " on " + Screens().join('+');
        Taps(chosen);
    }
    /// The names of the screens that he sees, from the back: "MainMenuPage".
    QStringList Screens() const
    {
        QStringList names;
        AddScreens(window->Canvas(), names);
        return names;
    }
    /// "Page/Result", "Popup/Rename".
    bool Sees(const QString& address) const { return Screens().contains(NameOf(address)); }
    using Player::Sees;
    static QString NameOf(const QString& address) { return address.section('/', 1) + address.section('/', 0, 0); }

    /// Closes the game and starts it again.
    void ComesBack()
    {
        Leave();
        Launch();
        ASSERT_TRUE(Waits([this] { return Find<MainMenuPageView>(window->Canvas()); }, 40));
        ASSERT_TRUE(SeesNo<SplashPageView>(40));
    }
    /// A guest with a club, in a league, and back in the menu that shows it.
    void BeginsInLeague()
    {
        JoinsAsGuest();
        EXPECT_TRUE(Awaits(Get<ILeagueApi>().JoinLeague("azadegan", {})).IsSuccess());
        ComesBack();
    }

    /// Nothing lies over the menu.
    bool IsHome() const
    {
        const auto* menu = Find<MainMenuPageView>(window->Canvas());
        if (!menu)
            return false;
        const QQuickItem* button = menu->playTabButton;
        const QPointF middle = button->mapToScene({button->width() / 2, button->height() / 2});
        return TouchedAt(window->contentItem(), middle) == button;
    }
    /// With the back key, and where that does nothing with whatever he can tap.
    bool GoesHome(double seconds = 60)
    {
        way.clear();
        QElapsedTimer timer;
        timer.start();
        for (int step = 1; timer.elapsed() < seconds * 1000; ++step)
        {
            // What opens by itself does so a moment later.
            if (IsHome() && !Waits([this] { return !IsHome(); }, 0.4))
                return true;
            if (step % 5 && LeavesMatch())
                continue;
            const QStringList before = Screens();
            PressesBack();
            QTest::qWait(300);
            if (step % 3 == 0 || Screens() == before)
                TapsSomething();
        }
        ADD_FAILURE() << "no way home from " << qPrintable(Screens().join('+')) << "; he tapped\n"
                      << qPrintable(way.join('\n'));
        TakesPicture("lost");
        return false;
    }

    /// Another one walks other ways.
    const quint64 seed = qEnvironmentVariable("TOLVAR_SEED", "24").toULongLong();
    SeededRandom chance{seed};
    QStringList way; // what he tapped
    Ledger ledger{*this};

private:
    /// Watching it to its end would take minutes.
    bool LeavesMatch()
    {
        const auto* pitch = Find<HUDPageView>(window->Canvas());
        if (!pitch)
            return false;
        const auto* question = Find<ConfirmPopupView>(window->Canvas());
        Taps(question                                    ? question->yesButton
             : pitch->bottomBar->resultRoot->isEnabled() ? pitch->bottomBar->continueButton
                                                         : pitch->skipProgress->skipButton);
        QTest::qWait(300);
        return true;
    }
    void AddTappable(QQuickItem* item, std::vector<QQuickItem*>& found) const
    {
        if (!item->isVisible() || !item->isEnabled())
            return;
        const bool isWall =
            qobject_cast<ViewBase*>(item) || qobject_cast<GroupElement*>(item) || item->inherits("QQuickFlickable");
        if (!isWall && item->acceptedMouseButtons().testFlag(Qt::LeftButton) && item->width() > 0)
        {
            const QPointF middle = item->mapToScene({item->width() / 2, item->height() / 2});
            if (QRectF({}, window->size()).contains(middle) && TouchedAt(window->contentItem(), middle) == item)
                found.push_back(item);
        }
        for (QQuickItem* child : item->childItems())
            AddTappable(child, found);
    }
    static void AddScreens(QQuickItem* item, QStringList& names)
    {
        if (!item->isVisible())
            return;
        if (const auto* view = qobject_cast<ViewBase*>(item); view && view->Presenter())
        {
            // "29ClubManagementPagePresenter"
            const PresenterBase& presenter = *view->Presenter();
            QString name = QString::fromLatin1(typeid(presenter).name());
            name.remove(0, name.indexOf(QRegularExpression(QStringLiteral("[A-Z]"))));
            names << name.section(QStringLiteral("Presenter"), 0, 0);
        }
        for (QQuickItem* child : item->childItems())
            AddScreens(child, names);
    }
};
