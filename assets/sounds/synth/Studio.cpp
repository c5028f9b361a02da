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

Studio::Studio(const Json& recipe, const Json& instruments, std::uint64_t seed)
    : recipe(recipe), instruments(instruments), dice(seed), seed(seed), loop(recipe.value("loop", false))
{
}

Sound Studio::Make()
{
    if (recipe.contains("form"))
        PlaySong();
    else
    {
        const Sound space(Frames(recipe.at("length")));
        dry = ducked = room = echo = space;
    }
    PlaySounds();

    if (!pulses.empty())
    {
        // The kick drum makes room for itself.
        const double depth = recipe.value("duck", 0.3);
        std::vector<float> gains(dry.Size(), 1.0f);
        for (const double pulse : pulses)
            for (std::size_t i = 0; i < Frames(0.35); ++i)
            {
                const double time = double(i) / Rate;
                float& gain = gains[(Frames(pulse) + i) % gains.size()];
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
        Sound repeats(dry.Size());
        AddEcho(repeats, echo, delay.value("steps", 3.0) * (step > 0 ? step : 0.1), delay.value("feedback", 0.35),
                loop);
        dry.Add(repeats, 0, 1);
        room.Add(repeats, 0, 0.4);
    }
    const Json hall = recipe.value("room", Json::object());
    Room(hall.value("ring", 1.6), hall.value("size", 1.0), hall.value("bright", 5000.0)).AddTo(dry, room, loop);
    CutDeep(dry, recipe.value("deepest", 30.0), loop);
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
    int own = 0;
    for (const Json& sound : recipe.value("sounds", Json::array()))
    {
        const Json& name = sound.at("instrument");
        const std::string instrument = name.is_string() ? name.get<std::string>() : "own " + std::to_string(own++);
        if (!name.is_string())
            ready.emplace(instrument, Instrument::From(name));
        const std::vector<std::string> notes = Words(sound.value("notes", "c4"));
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
            const std::size_t note = rains ? std::size_t(dice.Share() * double(notes.size())) : i % notes.size();
            Json place = sound;
            if (rains)
                place["pan"] = dice.Between(-0.8, 0.8);
            // Drops fall unevenly, and fewer and softer towards the end.
            const double softer = rains ? dice.Between(-9, 0) - 14 * std::pow((times[i] - from) / (to - from), 2) : 0;
            PlayNote(place, instrument, NoteOf(notes[note]), times[i], sound.value("held", 0.3),
                     sound.value("velocity", 0.8), sound.value("gain", 0.0) + softer);
        }
    }
}

void Studio::PlaySong()
{
    const int stepsInBeat = recipe.at("steps");
    stepsInBar = recipe.at("beats").get<int>() * stepsInBeat;
    step = 60 / recipe.at("tempo").get<double>() / stepsInBeat;
    loop = true;
    std::vector<int> starts;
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
            const std::size_t colon = word.find(':');
            PlayPart(word.substr(0, colon), colon == std::string::npos ? 0 : std::stod(word.substr(colon + 1)),
                     starts[i], starts[i + 1] - starts[i]);
        }
}

void Studio::PlayPart(const std::string& name, double extraGain, int firstBar, int bars)
{
    const Json& part = recipe.at("parts").at(name);
    const std::string instrument = part.at("instrument");
    const std::string play = part.at("play");
    const std::string pattern = Unfold(part.at("pattern"));
    const double gain = part.value("gain", 0.0) + extraGain;
    const double legato = part.value("legato", 0.95);
    const int low = part.contains("low") ? NoteOf(part.at("low")) : 60;
    const int total = bars * stepsInBar;
    const bool leads = recipe.value("pulse", "") == name;
    const auto timeOf = [&](double at) {
        const double swing = int(at) % 2 == 1 ? recipe.value("swing", 0.0) : 0;
        return (firstBar * stepsInBar + at + swing) * step;
    };
    const auto weight = [&](int at) {
        const int inBar = at % stepsInBar;
        return inBar == 0 ? 0.9 : inBar % recipe.at("steps").get<int>() == 0 ? 0.8 : 0.68;
    };

    if (play == "tune")
    {
        double at = 0;
        for (const std::string& word : Words(pattern))
        {
            const std::size_t colon = word.find(':');
            const double length = colon == std::string::npos ? 1 : std::stod(word.substr(colon + 1));
            const std::string note = word.substr(0, colon);
            // A roll strikes a note on and on, with one hand a little softer than the other.
            const int strikes = part.contains("roll") ? int(length * part.at("roll").get<int>()) : 1;
            for (int i = 0; i < strikes && note != "r" && at < total; ++i)
                PlayNote(part, instrument, NoteOf(note), timeOf(at) + i * length * step / strikes,
                         length * step * legato,
                         weight(int(at)) * (i == 0  ? 1
                                            : i % 2 ? 0.6
                                                    : 0.75),
                         gain);
            at += length;
        }
        if (std::abs(at / stepsInBar - std::round(at / stepsInBar)) > 1e-6)
            throw std::runtime_error("the tune \"" + name + "\" ends within a bar");
        return;
    }

    std::string marks;
    for (const char mark : pattern)
        if (mark != ' ' && mark != '|')
            marks += mark;
    if (marks.size() % std::size_t(stepsInBar))
        throw std::runtime_error("the pattern \"" + name + "\" ends within a bar");
    const auto markAt = [&](int at) { return marks[std::size_t(at) % marks.size()]; };
    for (int at = 0; at < total; ++at)
    {
        const char mark = markAt(at);
        if (mark == '.' || mark == '-')
            continue;
        int length = 1;
        while (at + length < total && markAt(at + length) == '-')
            ++length;
        const double held = length * step * legato;
        const auto& chords = harmony[std::size_t(firstBar + at / stepsInBar)];
        Chord chord = chords[std::size_t(at % stepsInBar) * chords.size() / std::size_t(stepsInBar)];
        if (const std::size_t depth = part.value("depth", std::size_t(9)); chord.steps.size() > depth)
            chord.steps.resize(depth);
        if (play == "bass")
        {
            PlayNote(part, instrument, chord.Bass(mark, low), timeOf(at), held, weight(at), gain);
            continue;
        }
        if (play == "tones")
        {
            const int index = mark <= '9' ? mark - '0' : mark - 'a' + 10;
            PlayNote(part, instrument, chord.Tone(index, low), timeOf(at), held, weight(at), gain);
            continue;
        }
        if (mark == '?' && dice.Share() < 0.5)
            continue;
        const double velocity = mark == 'X' ? 1 : mark == 'x' ? 0.78 : 0.5;
        if (play == "beats")
        {
            PlayNote(part, instrument, low, timeOf(at), held, velocity, gain);
            if (leads)
                pulses.push_back(timeOf(at));
            continue;
        }
        // A whole chord; a hand spreads it a little.
        std::vector<int> tones = chord.Tones(low);
        if (part.value("open", false))
            for (std::size_t i = 1; i < tones.size(); i += 2)
                tones[i] += 12;
        const double spread = part.value("spread", 0.0);
        for (std::size_t i = 0; i < tones.size(); ++i)
            PlayNote(part, instrument, tones[i], timeOf(at) + double(i) * spread, held, velocity * 0.9, gain);
    }
}

void Studio::PlayNote(const Json& part, const std::string& instrument, double note, double at, double held,
                      double velocity, double gain)
{
    const double loose = part.value("loose", 0.0);
    const int variants = part.value("variants", 1);
    at += part.value("late", 0.0) + loose * dice.Between(-1, 1);
    velocity = std::clamp(velocity * (1 + 0.12 * (loose > 0 ? dice.Between(-1, 1) : 0)), 0.05, 1.0);
    const double length = double(dry.Size()) / Rate;
    if (at < 0)
        at = loop ? at + length : 0;
    const Sound& take = Take(instrument, note, held, velocity, variants > 1 ? int(dice.Share() * variants) : 0);
    const std::size_t place = Frames(at);
    const double pan = part.value("pan", 0.0), strength = FromDecibels(gain);
    (part.value("ducked", false) ? ducked : dry).Add(take, place, strength, pan, loop);
    if (const double share = part.value("room", 0.2); share > 0)
        room.Add(take, place, strength * share, pan * 0.5, loop);
    if (const double share = part.value("echo", 0.0); share > 0)
        echo.Add(take, place, strength * share, pan, loop);
}

const Sound& Studio::Take(const std::string& instrument, double note, double held, double velocity, int variant)
{
    const int level = int(std::lround(velocity * 10));
    const auto key = std::tuple(instrument, int(std::lround(note * 100)), int(Frames(held)), level, variant);
    if (const auto found = takes.find(key); found != takes.end())
        return found->second;
    auto made = ready.find(instrument);
    if (made == ready.end())
        made = ready.emplace(instrument, Instrument::From(instruments.at(instrument))).first;
    const std::uint64_t own = seed * 7919 + std::uint64_t(std::lround(note * 100)) * 31 + std::uint64_t(variant) * 977;
    return takes.emplace(key, made->second.Play(HzOf(note), held, level / 10.0, own)).first->second;
}
