#pragma once

#include "tests/startup/journeys/Player.h"
#include "tests/startup/journeys/ScreenDiary.h"

class LeaguePageView;
class LuckyBoxOpenPageView;
class MainMenuPageView;
class NextMatchPageView;
class PackRevealPageView;
class PlayTabView;
class PlayerCardDetailPopupView;
class QuestsPopupView;
class SquadTabView;
enum class PlayerCardDetailTab;

/// Somebody who plays season after season, by taps alone. He looks at what lies before him and does what it asks for,
/// so he also finds his way home after a lost line, a restart or a popup that nobody has foreseen. His verbs are his
/// day:
///
///     player.FoundsClub();
///     player.JoinsLeague();
///     player.TendsSquad();
///     while (player.PlaysNextFixture(SeasonPlayer::Manner::Skipping))
///         player.OpensPacks(1);
///     player.TakesSeasonsPrize();
class SeasonPlayer : public Player
{
public:
    enum class Manner
    {
        Watching, // at the highest speed
        Skipping,
    };

    SeasonPlayer(ServerProcess& server, const QString& name);
    /// How fast the game's time runs: what takes long in life should not in a test. 1 for whoever measures.
    void SetPace(double value) { pace = value; }
    double Pace() const { return pace; }

    /// From the first launch to the menu, with a phone of his own.
    void FoundsClub();
    /// Closes the game and starts it again.
    void ComesBack();
    /// The same on a later day; the first one is 0.
    void ComesBackOn(int day);
    /// Out of whatever he is in, to the menu; he takes what is given to him there.
    bool GoesHome();
    bool OpensTab(ButtonElement* MainMenuPageView::*button, const char* address);
    SquadTabView* OpensSquad();

    void JoinsLeague();
    /// His best men play, one of them rises, and whoever has no contract left gets one.
    void TendsSquad();
    /// A defender and a striker change places: he will be warned.
    void MisplacesMen();
    /// Those that he owns.
    int OpensPacks(int atMost);
    void BuysPack();
    /// Another shirt, and when he is rich another name.
    void ChangesClub();
    /// False when there is none left in this season, or when his team can't be made fit for it today.
    bool PlaysNextFixture(Manner manner);
    /// Presents, quests, and what the store gives away.
    void TakesRewards();
    void TakesSeasonsPrize();
    bool IsInSeason() { return SeesSection(LeagueDisplayState::Active); }

    /// What befalls him meanwhile: called each time before he looks at the screen. It may start the game anew.
    std::function<void()> Befalls;

    /// What he does on a screen instead of what he usually does there.
    using Answer = std::function<void(ViewBase&)>;
    using Answers = std::map<QString, Answer>;
    /// Does what each screen asks for until he has arrived. Fails, with a picture, when he gets stuck.
    bool GoesOn(const std::function<bool()>& hasArrived, double seconds, const Answers& plans = {});
    /// Taps what can be tapped. False when it cannot.
    bool TapsIfThere(const QQuickItem* item);
    bool IsOn(const char* address) { return diary.InFront().Address == QLatin1String(address); }
    template <class View>
    View* InSight()
    {
        return window ? Find<View>(window->Canvas()) : nullptr;
    }

    /// Everything of that kind that can be seen in there.
    template <class T>
    static std::vector<T*> AllIn(const QQuickItem* place)
    {
        std::vector<T*> found;
        for (QQuickItem* item : place->childItems())
        {
            if (!item->isVisible())
                continue;
            if (auto* wanted = qobject_cast<T*>(item))
                found.push_back(wanted);
            const std::vector<T*> inside = AllIn<T>(item);
            found.insert(found.end(), inside.begin(), inside.end());
        }
        return found;
    }

    ScreenDiary diary{*this};
    QString seenEnd; // of his last match: "Home 2:1 Away"; empty when he did not see it
    int matches = 0;
    int packs = 0;
    int prizes = 0; // of seasons
    int claims = 0; // of days and quests

private:
    /// What anybody does there who wants to get on.
    void Usually(const QString& address, ViewBase& view);
    void Leaves(ViewBase& view);
    bool SeesSection(LeagueDisplayState state);

    void PlaysMatch(ViewBase& view);
    void PreparesMatch(NextMatchPageView& page);
    /// Whose contract has ended gets another one.
    void LooksAtMan(const NextMatchPageView& page);
    /// For who is banned there is no remedy but somebody else.
    void ChangesLineup(const NextMatchPageView& page);
    void CallsDoctor(const NextMatchPageView& page);
    void TakesPresent(ViewBase& view);
    void TakesQuests(QuestsPopupView& view);
    void SellsMan(ViewBase& view);
    void ImprovesMan(PlayerCardDetailPopupView& card);
    void SelectsTab(const PlayerCardDetailPopupView& card, PlayerCardDetailTab tab);
    void RenewsContract(const PlayerCardDetailPopupView& card);
    qint64 Money();

    ServerProcess& process;
    QTimer hurry;
    double pace = 4;
    Manner manner = Manner::Skipping;
    int remedies = 0;     // that he has tried before the next match
    bool hasSold = false; // since he last came to sell
};
