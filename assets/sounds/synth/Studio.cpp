/*
 * Turns a recipe into one finished sound. A song first lays out its chords bar by bar, which gives
 * its length, and then plays its parts section by section; other recipes state their length. Every
 * note ends in PlayNote, which mixes it into four sounds of equal length: dry, ducked, room and
 * echo. Make joins these at the end. All chance in placing notes comes from one row of dice, so
 * one throw more or less changes everything after it.
 */
#include "Studio.h"

#include <array>
#include <iterator>
#include <sstream>

namespace {
std::vector<std::string> Words(const std::string& text)
{
    std::istringstream stream(text);
    return {std::istream_iterator<std::string>(stream), {}};
}

/// A pattern is text; or a list of texts, and of pairs of a text and how often it comes.
std::string Unfold(const Json& pattern)
{
    // Each piece of a list ends with a space, or the last word of one would grow together with the
    // first of the next. ["a b", ["c", 2]] gives "a b c c ", and a count of 0 leaves the piece
    // out.
    std::string all;
    if (pattern.is_string())
        all = pattern.get<std::string>();
    else
        for (const Json& piece : pattern)
            if (piece.is_string())
                all += piece.get<std::string>() + ' ';
            else
                for (int i = piece.at(1); i > 0; --i)
                    all += piece.at(0).get<std::string>() + ' ';
    return all;
}
}

// Both recipe and instruments are kept as references and must outlive the studio.
Studio::Studio(const Json& recipe, const Json& instruments, std::uint64_t seed)
    : recipe(recipe), instruments(instruments), dice(seed), seed(seed), loop(recipe.value("loop", false))
{
}

// For one call only: the result is moved out of `dry`, and a song adds to the harmony and the
// pulses that are already there.
Sound Studio::Make()
{
    if (recipe.contains("form"))
        PlaySong();
    else
    {
        // The four need their length before any note is played, for an empty sound takes nothing
        // in.
        const Sound space(Frames(recipe.at("length")));
        dry = ducked = room = echo = space;
    }
    PlaySounds();

    if (!pulses.empty())
    {
        // The kick drum makes room for itself.
        const double depth = recipe.value("duck", 0.3);
        // Collected over all pulses before it is applied. Where two overlap the deeper one counts,
        // so they never add up.
        std::vector<float> gains(dry.Size(), 1.0f);
        for (const double pulse : pulses)
            for (std::size_t i = 0; i < Frames(0.35); ++i)
            {
                const double time = double(i) / Rate;
                // Only songs have pulses and songs loop, so a dip at the end goes on at the
                // beginning.
                float& gain = gains[(Frames(pulse) + i) % gains.size()];
                // Goes down within 6 ms, as a sudden step would click, and back up over the rest
                // of 0.35 seconds. With a depth of 0.3 the gain is about 0.71 after 6 ms and 0.925
                // after 0.175 seconds.
                const double rise = std::min(1.0, time / 0.006);
                gain = std::min(gain, float(1 - depth * rise * std::pow(1 - time / 0.35, 2)));
            }
        for (std::size_t i = 0; i < dry.Size(); ++i)
        {
            ducked.left[i] *= gains[i];
            ducked.right[i] *= gains[i];
        }
    }
    dry.Add(ducked, 0, 1);
    if (const Json delay = recipe.value("echo", Json()); !delay.is_null())
    {
        // Comes before the room, because the repeats are sent there too. Their distance is counted
        // in steps of the song; without a song a step is 0.1 seconds, so the usual 3 make 0.3.
        Sound repeats(dry.Size());
        AddEcho(repeats, echo, delay.value("steps", 3.0) * (step > 0 ? step : 0.1), delay.value("feedback", 0.35),
                loop);
        dry.Add(repeats, 0, 1);
        room.Add(repeats, 0, 0.4);
    }
    const Json hall = recipe.value("room", Json::object());
    Room(hall.value("ring", 1.6), hall.value("size", 1.0), hall.value("bright", 5000.0)).AddTo(dry, room, loop);
    CutDeep(dry, 30, loop);
    // A loop must not fade, since its end runs into its beginning. Otherwise the last sample
    // becomes 0, and the gain grows from there backwards.
    const std::size_t fade = loop ? 0 : std::min(dry.Size(), Frames(0.1));
    for (std::size_t i = 0; i < fade; ++i)
    {
        const float gain = float(i) / float(fade);
        dry.left[dry.Size() - 1 - i] *= gain;
        dry.right[dry.Size() - 1 - i] *= gain;
    }
    return std::move(dry);
}

void Studio::PlaySounds()
{
    for (const Json& sound : recipe.value("sounds", Json::array()))
    {
        const std::vector<std::string> notes = Words(sound.value("notes", "c4"));
        // Without "rain" all three are 0, and the notes are played at "times".
        const auto [count, from, to] = sound.value("rain", std::array<double, 3>{}); // how many, from when, until when
        std::vector<double> times = sound.value("times", std::vector{0.0});
        const bool rains = count > 0;
        if (rains)
        {
            times.resize(std::size_t(count));
            for (double& time : times)
                time = from + (to - from) * std::pow(dice.Share(), 1.3);
        }
        for (std::size_t i = 0; i < times.size(); ++i)
        {
            // Rain picks any of the notes; otherwise they take turns, from the first again when
            // there are more times than notes.
            const std::size_t note = rains ? std::size_t(dice.Share() * double(notes.size())) : i % notes.size();
            Json place = sound;
            if (rains)
                place["pan"] = dice.Between(-0.8, 0.8);
            // Drops fall unevenly, and fewer and softer towards the end.
            const double softer = rains ? dice.Between(-9, 0) - 14 * std::pow((times[i] - from) / (to - from), 2) : 0;
            PlayNote(place, NoteOf(notes[note]), times[i], sound.value("held", 0.3), sound.value("velocity", 0.8),
                     sound.value("gain", 0.0) + softer);
        }
    }
}

void Studio::PlaySong()
{
    const int stepsInBeat = recipe.at("steps");
    stepsInBar = recipe.at("beats").get<int>() * stepsInBeat;
    // A tempo of 120 with 4 steps in a beat gives 0.125 seconds, and with 4 beats a bar has 16
    // steps.
    step = 60 / recipe.at("tempo").get<double>() / stepsInBeat;
    loop = true;
    // The first bar of each section, and after the last one the end of the song, so that the
    // difference of two neighbours is a section's length.
    std::vector<int> starts;
    // Goes through the whole form before any part plays: the parts look up their chords here, and
    // the number of bars sets the length of the sounds. Each word is a bar, and '+' shares a bar
    // between chords.
    for (const Json& section : recipe.at("form"))
    {
        starts.push_back(int(harmony.size()));
        for (const std::string& bar : Words(recipe.at("chords").at(section.at(0).get<std::string>())))
        {
            std::vector<Chord>& chords = harmony.emplace_back();
            std::istringstream shares(bar);
            for (std::string chord; std::getline(shares, chord, '+');)
                chords.push_back(Chord::From(chord));
        }
    }
    starts.push_back(int(harmony.size()));
    const Sound space(Frames(double(harmony.size()) * stepsInBar * step));
    dry = ducked = room = echo = space;
    for (std::size_t i = 0; i + 1 < starts.size(); ++i)
        for (const std::string& word : Words(recipe.at("form")[i].at(1)))
        {
            // "name:-3" plays the part 3 dB softer in this section only.
            const std::size_t colon = word.find(':');
            PlayPart(word.substr(0, colon), colon == std::string::npos ? 0 : std::stod(word.substr(colon + 1)),
                     starts[i], starts[i + 1] - starts[i]);
        }
}

// Counts steps from the start of a section, which is always the start of a bar too. With 4 steps
// in a beat, step 0 gets 0.9, step 4 gets 0.8 and step 5 gets 0.68.
double Studio::Weight(int at) const
{
    const int inBar = at % stepsInBar;
    return inBar == 0 ? 0.9 : inBar % recipe.at("steps").get<int>() == 0 ? 0.8 : 0.68;
}

void Studio::PlayPart(const std::string& name, double extraGain, int firstBar, int bars)
{
    const Json& part = recipe.at("parts").at(name);
    const std::string play = part.at("play");
    const std::string pattern = Unfold(part.at("pattern"));
    const int first = firstBar * stepsInBar, steps = bars * stepsInBar;
    const double gain = part.value("gain", 0.0) + extraGain;
    // Tunes leave here with their spaces, which separate their notes. For the others a space means
    // nothing, and each mark is one step.
    if (play == "tune")
        return PlayTune(part, pattern, first, steps, gain);

    std::string marks;
    std::ranges::copy_if(pattern, std::back_inserter(marks), [](char mark) { return mark != ' '; });
    if (marks.size() % std::size_t(stepsInBar))
        throw std::runtime_error("the pattern \"" + name + "\" ends within a bar");
    // The pattern starts anew with each section and repeats until its end.
    const auto markAt = [&](int at) { return marks[std::size_t(at) % marks.size()]; };
    const bool leads = recipe.value("pulse", "") == name;
    const int low = part.contains("low") ? NoteOf(part.at("low")) : 60;
    for (int at = 0; at < steps; ++at)
    {
        const char mark = markAt(at);
        // '.' is silent, and '?' sounds half of the time, thrown anew at each repeat. A '-'
        // belongs to the note before it, so it stays silent after one that was left out.
        if (mark == '.' || mark == '-' || (mark == '?' && dice.Share() < 0.5))
            continue;
        int length = 1;
        // Looks past the end of the pattern into its repeat, but not past the section. "0---"
        // lasts 4 steps: at 0.125 seconds each and the usual legato, it is held for 0.475.
        while (at + length < steps && markAt(at + length) == '-')
            ++length;
        const double time = (first + at) * step, held = length * step * part.value("legato", 0.95);
        // For beats and chords the mark itself says how hard; bass and tones use their marks to
        // choose the note, and take their strength from the place in the bar.
        const double velocity = mark == 'X' ? 1 : mark == 'x' ? 0.78 : 0.5;
        const Chord chord = ChordAt(first + at, part.value("depth", 9));
        if (play == "bass")
            PlayNote(part, chord.Bass(mark, low), time, held, Weight(at), gain);
        else if (play == "tones")
            PlayNote(part, chord.Tone(mark - '0', low), time, held, Weight(at), gain);
        else if (play == "beats")
        {
            PlayNote(part, low, time, held, velocity, gain);
            if (leads)
                pulses.push_back(time);
        }
        else if (play == "chords")
        {
            std::vector<int> tones = chord.Tones(low);
            for (std::size_t i = 0; i < tones.size(); ++i)
            {
                // Every second tone an octave higher opens the chord; a hand spreads it a little.
                const int lift = part.value("open", false) && i % 2 ? 12 : 0;
                PlayNote(part, tones[i] + lift, time + double(i) * part.value("spread", 0.0), held, velocity * 0.9,
                         gain);
            }
        }
        else
            throw std::runtime_error("nobody can play \"" + play + '"');
    }
}

// Each word is a note and its length in steps, 1 if none is given, and "r" is a rest. A tune is
// not repeated, and notes that would begin after the section are left out.
void Studio::PlayTune(const Json& part, const std::string& tune, int first, int steps, double gain)
{
    double at = 0;
    for (const std::string& word : Words(tune))
    {
        const std::size_t colon = word.find(':');
        const double length = colon == std::string::npos ? 1 : std::stod(word.substr(colon + 1));
        const std::string note = word.substr(0, colon);
        // A roll strikes a note on and on, with one hand a little softer than the other.
        const int strikes = std::max(1, int(length * part.value("roll", 0)));
        for (int i = 0; i < strikes && note != "r" && at < steps; ++i)
        {
            const double hand = i == 0 ? 1 : i % 2 == 1 ? 0.6 : 0.75;
            PlayNote(part, NoteOf(note), (first + at + i * length / strikes) * step,
                     length * step * part.value("legato", 0.95), Weight(int(at)) * hand, gain);
        }
        at += length;
    }
    // Compared with a little room, as lengths may be fractions whose sum is not exact.
    if (std::abs(at / stepsInBar - std::round(at / stepsInBar)) > 1e-6)
        throw std::runtime_error("a tune ends within a bar: " + tune);
}

// Here `at` counts from the start of the song. Chords share a bar evenly: of two in 16 steps, the
// second begins at step 8; of three, the others begin at 6 and 11. The chord is a copy, so cutting
// it to `depth` leaves the harmony whole.
Chord Studio::ChordAt(int at, int depth) const
{
    const auto& chords = harmony[std::size_t(at / stepsInBar)];
    Chord chord = chords[std::size_t(at % stepsInBar) * chords.size() / std::size_t(stepsInBar)];
    chord.steps.resize(std::min(chord.steps.size(), std::size_t(depth)));
    return chord;
}

void Studio::PlayNote(const Json& part, int note, double at, double held, double velocity, double gain)
{
    const double loose = part.value("loose", 0.0);
    const int variants = part.value("variants", 1);
    // The dice are thrown even if nothing is loose, but for the velocity only if something is.
    at += loose * dice.Between(-1, 1);
    velocity = std::clamp(velocity * (1 + 0.12 * (loose > 0 ? dice.Between(-1, 1) : 0)), 0.05, 1.0);
    const double length = double(dry.Size()) / Rate;
    // A note moved to before the start of a loop is heard at its end instead.
    if (at < 0)
        at = loop ? at + length : 0;
    // The reference stays good while other takes are added, as a map does not move its entries.
    const Sound& take =
        Take(part.at("instrument"), note, held, velocity, variants > 1 ? int(dice.Share() * variants) : 0);
    const std::size_t place = Frames(at);
    const double pan = part.value("pan", 0.0), strength = FromDecibels(gain);
    (part.value("ducked", false) ? ducked : dry).Add(take, place, strength, pan, loop);
    // Room and echo get the note as it is, also when its dry sound is ducked.
    if (const double share = part.value("room", 0.2); share > 0)
        room.Add(take, place, strength * share, pan * 0.5, loop);
    if (const double share = part.value("echo", 0.0); share > 0)
        echo.Add(take, place, strength * share, pan, loop);
}

// Velocities are rounded to tenths, so 0.78 and 0.83 share one take. It is played with the rounded
// value, or it would depend on which of them came first.
const Sound& Studio::Take(const Json& instrument, int note, double held, double velocity, int variant)
{
    const int level = int(std::lround(velocity * 10));
    const std::string name = instrument.is_string() ? instrument.get<std::string>() : instrument.dump();
    const auto key = std::tuple(name, note, Frames(held), level, variant);
    if (const auto found = takes.find(key); found != takes.end())
        return found->second;
    const Instrument player = Instrument::From(instrument.is_string() ? instruments.at(name) : instrument);
    // Made from the seed and not thrown with `dice`, so a take sounds the same whenever it is
    // first needed, and finding it ready does not shift the chance of later notes.
    const std::uint64_t own = seed * 7919 + std::uint64_t(note) * 3100 + std::uint64_t(variant) * 977;
    return takes.emplace(key, player.Play(HzOf(note), held, level / 10.0, own)).first->second;
}
