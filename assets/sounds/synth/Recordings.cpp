/*
 * Plays single notes of recorded instruments through FluidSynth. Each thread keeps one synth with
 * the recordings loaded, and each note is played on its channel 0, after silencing what the last
 * one left there. The caller chooses the length by the size of the sound it hands over, and the
 * synth overwrites its samples.
 */
#include "Recordings.h"

#include <memory>
#include <stdexcept>
#include <string>

// The few calls of FluidSynth that are needed. Its own headers would bring eighty packages along.
extern "C" {
// C linkage carries no types: a parameter that differs from the library's would still link, and go
// wrong only while running.
void* new_fluid_settings();
void delete_fluid_settings(void* settings);
int fluid_settings_setnum(void* settings, const char* name, double value);
int fluid_settings_setint(void* settings, const char* name, int value);
void* new_fluid_synth(void* settings);
void delete_fluid_synth(void* synth);
int fluid_synth_sfload(void* synth, const char* file, int takeOver);
int fluid_synth_pin_preset(void* synth, int font, int bank, int program);
int fluid_synth_program_select(void* synth, int channel, int font, int bank, int program);
int fluid_synth_pitch_bend(void* synth, int channel, int value);
int fluid_synth_all_sounds_off(void* synth, int channel);
int fluid_synth_noteon(void* synth, int channel, int key, int velocity);
int fluid_synth_noteoff(void* synth, int channel, int key);
int fluid_synth_write_float(void* synth, int count, void* left, int leftAt, int leftStep, void* right, int rightAt,
                            int rightStep);
}

namespace {
class Player
{
public:
    Player()
    {
        // The settings come before the synth, which is created from them.
        fluid_settings_setnum(settings.get(), "synth.sample-rate", Rate);
        fluid_settings_setnum(settings.get(), "synth.gain", 1);
        for (const char* extra : {"synth.reverb.active", "synth.chorus.active"})
            fluid_settings_setint(settings.get(), extra, 0);
        fluid_settings_setint(settings.get(), "synth.dynamic-sample-loading", 1);
        synth.reset(new_fluid_synth(settings.get()));
        font = fluid_synth_sfload(synth.get(), TOLVAR_RECORDINGS, 1);
        if (font < 0)
            throw std::runtime_error("the recorded instruments cannot be read: " TOLVAR_RECORDINGS);
    }
    void* Synth() const { return synth.get(); }
    int Font() const { return font; }

private:
    // Declared before the synth, so destroyed after it: the synth needs its settings as long as it
    // lives.
    std::unique_ptr<void, decltype(&delete_fluid_settings)> settings{new_fluid_settings(), delete_fluid_settings};
    std::unique_ptr<void, decltype(&delete_fluid_synth)> synth{nullptr, delete_fluid_synth};
    int font = 0;
};
}

void Recording::Play(Sound& out, double key, double held, double velocity) const
{
    constexpr std::size_t block = 64; // Notes begin and end only between its blocks.
    constexpr int unbent = 8192, semitone = 4096;
    // One for each thread, so notes need no lock, but every thread loads the recordings for
    // itself.
    static thread_local const Player player;
    void* const synth = player.Synth();
    // Bank 128 holds the drum kits. A key of 60.25 becomes key 60, bent by a quarter of a
    // semitone: 8192 + 1024 = 9216. A key of 60.5 becomes 61, bent down to 6144.
    const int bank = drum > 0 ? 128 : 0, whole = int(std::lround(key));
    // Pinned, or its samples would be unpacked anew for each note.
    if (fluid_synth_pin_preset(synth, player.Font(), bank, program) != 0 ||
        fluid_synth_program_select(synth, 0, player.Font(), bank, program) != 0)
        throw std::runtime_error("nobody has recorded program " + std::to_string(program));
    fluid_synth_pitch_bend(synth, 0, unbent + int((key - whole) * semitone));

    // Always longer by 1 to 64 frames: 100 become 128, and 128 become 192.
    out = Sound((out.Size() / block + 1) * block);
    const auto play = [&](std::size_t from, std::size_t to) {
        fluid_synth_write_float(synth, int(to - from), out.left.data(), int(from), 1, out.right.data(), int(from), 1);
    };
    // Rounded down to a full block, but at least one: 0.01 seconds are 441 frames, of which 384
    // are held.
    const std::size_t end = std::min(out.Size(), std::max(Frames(held), block)) / block * block;
    // A voice begins as loud as the last one was, so the first of two is not heard.
    for (const std::size_t until : {block, end})
    {
        // The block played here lets the silence take effect before the note begins. What it
        // writes is overwritten by the note, which starts at 0 again.
        fluid_synth_all_sounds_off(synth, 0);
        play(0, block);
        // At least 1, since a velocity of 0 means the end of a note in MIDI.
        fluid_synth_noteon(synth, 0, whole, std::clamp(int(velocity * 127), 1, 127));
        play(0, until);
    }
    fluid_synth_noteoff(synth, 0, whole);
    play(end, out.Size());
}
