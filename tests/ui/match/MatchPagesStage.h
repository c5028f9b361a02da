/*
 * Gives tests of the pages around a match a real one, played half by half against replies written
 * here. Begin prepares the start reply, loads the squad and the league and starts the match;
 * PlayFirstHalf and PlaySecondHalf then run the orchestrator until it reports a result. The second
 * half needs a first one before it, since it goes on with the same match and the same cancellation
 * source. Subscriptions made in the constructor pass incidents and half time on to the match and
 * tell Watch when to stop.
 */
#pragma once

#include "flows/rewards/RewardEffects.h"
#include "simulation/commentary/CommentaryGenerator.h"
#include "simulation/match/MatchOrchestrator.h"
#include "tests/simulation/support/PitchStandIn.h"
#include "tests/ui/prematch/PrematchStage.h"

/// The pages around a running match, with a match that was really played, on a pitch that nobody sees. The user's club
/// wears red.
class MatchPagesStage : public PrematchStage
{
public:
    MatchPagesStage()
    {
        Container& c = world.container;
        InstallMatch();
        c.Single<PitchLoaderStandIn, MatchSimulationService, GoalOverlayGate>().As<IMatchFieldViewerLoader>();
        RewardsInstaller::InstallBindings(c);
        world.registry.Replace("Page/LeagueOverview", [this](Container&) {
            return std::make_unique<Other>(opened["Page/LeagueOverview"], made["Page/LeagueOverview"]);
        });
        // The ids set on the club profile have to be found in these two lists: logo 2 and kit 1,
        // whose first colour is the red.
        replies["logos_list"] = {{{"id", 2}, {"url", ":/club/logos/2.svg"}}};
        world.container.Get<GameStateMain>().GetClubProfile().SetLogoId(2);
        world.container.Get<GameStateMain>().GetClubProfile().SetKitId(1);
        replies["kits_list"] = {{{"id", 1}, {"primaryColorHex", "#C62F3B"}, {"secondaryColorHex", "#FFFFFF"}}};
        replies["league_get_active"] = {{"leagueCode", "simorgh"},
                                        {"leagueName", "لیگ سیمرغ"},
                                        {"whiteIconUrl", ":/icons/trophy.svg"},
                                        {"userRow", {{"rank", 4}}}};
        // Men who stand where they like to play.
        http.rule = [others = http.rule](FakeHttp::Exchange& exchange) {
            // Only the request for a single card is answered here. Everything else goes to the
            // rule that was in force before, which the lambda holds as a copy.
            if (exchange.Path().section('/', -1) != "cards_get_player_card")
                return others(exchange);
            static const char* const codes[]{"GK",   "CBL",  "CBR",  "CBL", "LMF",  "CMF-M", "CMF-M", "RMF",  "CF-M",
                                             "CF-M", "CF-M", "CF-M", "RB",  "CF-M", "CMF-M", "CF-M",  "CF-M", "GK"};
            static const char* const names[]{"یاشار تیموری",
                                             "آرسلان کیانفر",
                                             "مهران دلاور",
                                             "هومن پارسایی",
                                             "سپهر آذرمهر",
                                             "دانیال فروزان",
                                             "رهام زرین",
                                             "نیما شایسته",
                                             "کیان رستگار",
                                             "آرش کاویانی",
                                             "پویا کرمانی",
                                             "طاها صمیمی",
                                             "شهاب مرادی",
                                             "سام بهرامی",
                                             "بهرام یزدانی",
                                             "اریک هالستروم",
                                             "سیاوش پهلوان‌زاده",
                                             "کاوه مهرپرور"};
            // Card ids start at 101, so 101 takes the first name and position, 118 the last, and
            // 119 begins again. A lower id would give a negative index.
            const int id = ParseJson(exchange.request.body).at("id").get<int>();
            PlayerCardModel card = *SomeCard(id);
            card.DisplayName = QString::fromUtf8(names[(id - 101) % 18]);
            card.Positions.Scores = {{QString::fromLatin1(codes[(id - 101) % 18]), 90}};
            exchange.Answer(WriteJson(Json(card)));
        };
        game = &c.Get<MatchOrchestrator>();
        // Events of play do not reach the match by themselves on this stage, so these handlers
        // carry them over. The last one ends the wait in Watch.
        heard +=
            game->IncidentOccurred.Subscribe([this](const MatchIncident& one) { match->ApplyPlayedIncident(one); });
        heard += game->HalfTimeReached.Subscribe([this] { match->MarkHalfTimeSeen(); });
        heard += game->ResultReady.Subscribe([this](bool) { isWatched = true; });
    }
    // Stops a half that is still being played before the members it uses are destroyed.
    ~MatchPagesStage() { half.Cancel(); }

    /// A goal, a card or an injury, by the user's card or, without one, of the other team.
    static Json Happens(int minute, const char* type, int card = 0)
    {
        // The side is only a placeholder until Sided sets it. Happens(20, "goal", 10) gets a
        // scorerCardId of 10, a card or an injury gets a cardId, and card 0 means the other team,
        // known by its scorerName. Comparing with a string_view compares the text and not the
        // pointers.
        Json one{{"minute", minute}, {"side", "home"}, {"type", type}};
        if (card)
            one[type == std::string_view("goal") ? "scorerCardId" : "cardId"] = card;
        else
            one["scorerName"] = "رامین نوروزی";
        return one;
    }
    /// Starts a match, in which the user's club stands on the side that `isHome` says.
    void Begin(std::vector<Json> highlights = {})
    {
        const Json own{{"teamKey", "USER"}, {"name", "یاران"}};
        Json other{{"teamKey", "4"},
                   {"name", "آبی‌پوشان شمال"},
                   {"logoUrl", ":/club/logos/5.svg"},
                   {"primaryColorHex", "#2A6FE0"},
                   {"secondaryColorHex", "#FFFFFF"},
                   {"formationId", 7},
                   {"lineup", Json::array()}};
        // Eleven names, the last of which is the scorer that Happens gives the other team. Keep
        // the two alike.
        for (const char* name :
             {"فرهاد ناخدا", "میلاد دریابیگی", "کاوه بندری", "حامد صدفی", "یاشار لنگری", "پیمان موجی", "داریوش کرانه",
              "مازیار بادبان", "جاوید سکان", "تیام مروارید", "رامین نوروزی"})
            other["lineup"].push_back({{"name", name}});
        // A cancelled source stays cancelled, so a new one is needed, and the half second of
        // frames lets the old play wind up before the next start.
        half.Cancel(); // Of the match before.
        half = CancellationSource();
        world.frames.Advance(0.5);
        // The pause at 45 puts the whole first half into this one reply.
        start = {{"fixtureId", fixture},
                 {"week", 1},
                 {"maxSubstitutions", 3},
                 {"seed", 12},
                 {"homeTeam", isHome ? own : other},
                 {"awayTeam", isHome ? other : own},
                 {"firstHalf", {{"highlights", Sided(highlights)}}},
                 {"pausedAt", 45}};
        // Squad and league are loaded first and given time to arrive, because the match is started
        // from them.
        Forget(world.container.Get<SquadSnapshotService>().EnsureLoadedAsync({}));
        Forget(world.container.Get<LeagueService>().RefreshAsync({}));
        world.frames.Advance(0.5);
        Forget(match->StartNextMatchAsync({}));
        world.frames.Advance(1);
        // Twelvefold speed, as Watch gives up after sixty seconds of frames.
        game->SetSpeedMultiplier(12);
    }
    /// Plays to half time.
    void PlayFirstHalf(std::vector<Json> highlights = {})
    {
        Begin(std::move(highlights));
        Watch(game->StartMatchAsync(match->CurrentMatch(), match->CurrentSetup(), half.Token()));
    }
    /// `reply` adds to what the server says of the second half: a reward, or that it ended before its time.
    void PlaySecondHalf(std::vector<Json> highlights = {}, const Json& reply = Json::object(),
                        const Changes& changes = {})
    {
        // The reply has to be in place before the request goes out on the next line.
        WriteSecondHalf(std::move(highlights), reply);
        Forget(match->StartSecondHalfAsync(changes, {}));
        world.frames.Advance(1);
        ASSERT_TRUE(match->IsSecondHalfReady());
        Watch(game->ContinueSecondHalfAsync(match->CurrentSecondHalf(), half.Token()));
    }
    void WriteSecondHalf(std::vector<Json> highlights, const Json& reply)
    {
        // The sides are filled in by Sided, so the highlights can come straight from Happens.
        Json told{{"secondHalf", {{"highlights", Sided(highlights)}}},
                  {"result", {{"userGoals", 2}, {"oppGoals", 1}}},
                  {"xp", Json::array()},
                  {"cardResults", Json::array()}};
        for (int card = 1; card <= 18; ++card)
        {
            // Spreads the figures so that cards differ: card 3 gains 20 + 3 * 7 = 41 with a rating
            // of 8, and card 4 gains 20 with a rating of 9.
            told["xp"].push_back({{"ownedCardId", card}, {"xpGained", 20 + card % 4 * 7}, {"rating", 5 + card % 5}});
            told["cardResults"].push_back({{"ownedCardId", card}});
        }
        // Comes last so that the test has the final word. A key given in `reply` replaces the
        // whole value, so a new "result" must bring both goals.
        told.update(reply);
        replies["league_play_second_half"] = told;
    }
    // Returns null when no such view is there after the wait, so the caller should assert it.
    template <class View>
    View* Show(DataModelPointer model, double seconds = 1)
    {
        Forget(world.pages.ShowAsync(std::move(model)));
        Pass(seconds);
        return Find<View>();
    }
    QString Toast() const
    {
        const auto* toast = Find<ToastPopupView>();
        return toast ? toast->messageText->Text() : QString();
    }
    int Reported(const QString& event) const
    {
        return int(std::ranges::count(analytics.events, event, &AnalyticsEvent::EventName));
    }

    MatchOrchestrator* game = nullptr;
    int fixture = 7;

private:
    /// The server names sides; a test knows whose.
    Json Sided(std::vector<Json>& highlights) const
    {
        // An entry with a scorerName belongs to the other team. If the user is at home, that makes
        // it "away" and his own "home"; if he is away, the two change places.
        for (Json& one : highlights)
            one["side"] = one.contains("scorerName") != isHome ? "home" : "away";
        return highlights;
    }
    void Watch(Task<> playing)
    {
        // Cleared before play begins, or the result of the first half would end the wait for the
        // second.
        isWatched = false;
        Forget(std::move(playing));
        for (int second = 0; second < 60 && !isWatched; ++second)
            world.frames.Advance(1);
        // On failure the last 2000 characters of the log are shown, which usually tell where play
        // got stuck.
        EXPECT_TRUE(isWatched) << logger.lines.join('\n').right(2000).toStdString();
    }

    CancellationSource half;
    bool isWatched = false;
    // Declared last and so destroyed first: no handler can then run against members that are
    // already gone.
    Subscriptions heard;
};
