/*
 * Gives the rest of the game its sounds as pointers to const cues, looked up by name in a map that
 * the constructor fills from JSON. The named getters, Find and the private Cue all end in the same
 * lookup, so they share one rule: null when the data has no such name. The catalog owns the cues,
 * and the pointers are good for as long as it lives. The public numbers are defaults that the data
 * can replace.
 */
#pragma once

#include "engine/json/Json.h"
#include "foundation/audio/AudioCue.h"

#include <map>

/// Every sound that the game plays, by the moment it belongs to. Its contents are data:
/// `assets/data/SoundCatalog.json`. A cue that the data leaves out is null, and playing it does no harm.
class SoundCatalog
{
public:
    // Explicit, so that a piece of JSON is not turned into a whole catalog by accident in a call.
    explicit SoundCatalog(const Json& data);
    /// From the data that the game is built with.
    SoundCatalog();

    // The name is a plain string that must match the key in the data letter for letter, upper and
    // lower case included. If either side is renamed alone, the getter still compiles and returns
    // null.
    const AudioCue* MenuMusic() const { return Cue("menuMusic"); }
    const AudioCue* LoadingMusic() const { return Cue("loadingMusic"); }
    const AudioCue* FindMatchMusic() const { return Cue("findMatchMusic"); }
    const AudioCue* GameStartAmbience() const { return Cue("gameStartAmbience"); }
    const AudioCue* MidGameAmbience() const { return Cue("midGameAmbience"); }
    // In seconds, and replaced when the data has "matchMusicCrossfadeSeconds". The same holds for
    // the other numbers here, each under its own name with a small first letter.
    double MatchMusicCrossfadeSeconds = 2;
    double MidGameMinDelaySeconds = 30;
    double MidGameMaxDelaySeconds = 90;
    const AudioCue* GameEnd() const { return Cue("gameEnd"); }
    const AudioCue* KickOff() const { return Cue("kickOff"); }
    const AudioCue* HalfTimeEnd() const { return Cue("halfTimeEnd"); }
    const AudioCue* GoalCheer() const { return Cue("goalCheer"); }
    const AudioCue* GoalBoo() const { return Cue("goalBoo"); }
    const AudioCue* Foul() const { return Cue("foul"); }
    const AudioCue* Pass() const { return Cue("pass"); }
    const AudioCue* Shoot() const { return Cue("shoot"); }
    /// The stands rise before a shot, loudest after that many seconds.
    const AudioCue* Chance() const { return Cue("chance"); }
    double ChancePeakTime = 2.25;
    const AudioCue* ChanceLost() const { return Cue("chanceLost"); }
    const AudioCue* Net() const { return Cue("net"); }
    const AudioCue* UiClick() const { return Cue("uiClick"); }
    const AudioCue* ToggleOnOff() const { return Cue("toggleOnOff"); }
    const AudioCue* MenuPop() const { return Cue("menuPop"); }
    const AudioCue* Fail() const { return Cue("fail"); }
    const AudioCue* Purchase() const { return Cue("purchase"); }
    const AudioCue* LevelUp() const { return Cue("levelUp"); }
    const AudioCue* IncreaseXp() const { return Cue("increaseXp"); }
    const AudioCue* CardPlacement() const { return Cue("cardPlacement"); }
    const AudioCue* CardSelect() const { return Cue("cardSelect"); }
    const AudioCue* PackCardReveal() const { return Cue("packCardReveal"); }
    const AudioCue* PackCardFloatingLoop() const { return Cue("packCardFloatingLoop"); }
    const AudioCue* PackTear() const { return Cue("packTear"); }
    const AudioCue* PackWalkoutBackground() const { return Cue("packWalkoutBackground"); }
    const AudioCue* LuckyBoxAmbience() const { return Cue("luckyBoxAmbience"); }
    const AudioCue* LuckyBoxUpgrade() const { return Cue("luckyBoxUpgrade"); }
    const AudioCue* LuckyBoxNoUpgrade() const { return Cue("luckyBoxNoUpgrade"); }
    const AudioCue* LuckyBoxOpen() const { return Cue("luckyBoxOpen"); }
    double LuckyBoxOpenStartTime = 0.1;

    /// By the name in the data.
    const AudioCue* Find(const QString& name) const { return Cue(name.toUtf8().constData()); }
    // Runs in the order of the names, as a std::map sorts its keys: "cardPlacement" comes before
    // "menuMusic". PreloadAsync goes through the cues in this order and keeps references into the
    // map while it waits, so the map must not change meanwhile.
    const std::map<std::string, AudioCue>& All() const { return cues; }

private:
    const AudioCue* Cue(const char* name) const;
    // AudioService remembers play times by the address of a cue. A copy of the catalog has cues at
    // other addresses, which would count there as different sounds.
    std::map<std::string, AudioCue> cues;
};
