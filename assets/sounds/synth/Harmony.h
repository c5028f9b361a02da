/*
 * Turns the names of notes and chords into numbers of semitones, and those into frequencies.
 * PitchClass reads the letter and its signs for both NoteOf and Chord::From, and moves the
 * position on so that the caller can read the octave or the kind of chord behind it. A Chord
 * stores only pitch classes and steps; Tones, Tone and Bass place them at a height through Lift.
 * Text that names no known note or chord throws.
 */
#pragma once

#include <algorithm>
#include <cctype>
#include <cmath>
#include <map>
#include <stdexcept>
#include <string>
#include <vector>

/// Notes are numbers of semitones, with 69 for the a of 440 Hz.
inline double HzOf(double note)
{
    // Twelve semitones double the frequency: 81 gives 880 Hz, 57 gives 220 Hz.
    return 440 * std::exp2((note - 69) / 12);
}

/// "c", "f#", "bb": the semitones above c. Moves `at` behind it.
inline int PitchClass(const std::string& text, std::size_t& at)
{
    static const std::map<char, int> letters{{'c', 0}, {'d', 2}, {'e', 4}, {'f', 5}, {'g', 7}, {'a', 9}, {'b', 11}};
    const auto letter = letters.find(char(std::tolower(text.at(at))));
    if (letter == letters.end())
        throw std::runtime_error("no note: " + text);
    int pitch = letter->second;
    // Only the first character is a letter of the scale, so in "Bbmaj7" the second b is a flat and
    // `at` stops before "maj7".
    for (++at; at < text.size() && (text[at] == '#' || text[at] == 'b'); ++at)
        pitch += text[at] == '#' ? 1 : -1;
    // Keeps the result within 0 to 11: "cb" is -1 and becomes 11, "b#" is 12 and becomes 0.
    return (pitch + 12) % 12;
}

/// "a4" is 69.
inline int NoteOf(const std::string& text)
{
    std::size_t at = 0;
    const int pitch = PitchClass(text, at);
    // Octaves change at c, and c4 is 60: 0 + 12 * (4 + 1). A name without an octave makes stoi
    // throw.
    return pitch + 12 * (std::stoi(text.substr(at)) + 1);
}

/// "Dm9", "Bbmaj7", "C/E".
struct Chord
{
    int root = 0;
    int bass = 0;
    std::vector<int> steps; // above the root

    static Chord From(const std::string& text)
    {
        // The order of the steps matters: Bass finds the third, fifth and seventh by their index.
        static const std::map<std::string, std::vector<int>> kinds{{"", {0, 4, 7}},
                                                                   {"m", {0, 3, 7}},
                                                                   {"7", {0, 4, 7, 10}},
                                                                   {"m7", {0, 3, 7, 10}},
                                                                   {"maj7", {0, 4, 7, 11}},
                                                                   {"m9", {0, 3, 7, 10, 14}},
                                                                   {"maj9", {0, 4, 7, 11, 14}},
                                                                   {"add9", {0, 4, 7, 14}},
                                                                   {"madd9", {0, 3, 7, 14}},
                                                                   {"sus4", {0, 5, 7}},
                                                                   {"sus2", {0, 2, 7}},
                                                                   {"7sus4", {0, 5, 7, 10}},
                                                                   {"6", {0, 4, 7, 9}},
                                                                   {"m6", {0, 3, 7, 9}},
                                                                   {"7b9", {0, 4, 7, 10, 13}},
                                                                   {"dim7", {0, 3, 6, 9}},
                                                                   {"m7b5", {0, 3, 6, 10}},
                                                                   {"9", {0, 4, 7, 10, 14}},
                                                                   {"5", {0, 7}}};
        Chord chord;
        std::size_t at = 0;
        chord.root = chord.bass = PitchClass(text, at);
        const std::size_t slash = text.find('/');
        // The kind is what stands between root and slash: "m9" in "Dm9", nothing in "C/E", which
        // is a major chord. Without a slash the count is npos, and substr takes all the rest.
        const auto kind = kinds.find(text.substr(at, slash == std::string::npos ? slash : slash - at));
        if (kind == kinds.end())
            throw std::runtime_error("no chord: " + text);
        chord.steps = kind->second;
        if (slash != std::string::npos)
        {
            at = slash + 1;
            chord.bass = PitchClass(text, at);
        }
        return chord;
    }

    // The lowest note of this pitch class that is not below `low`. The second modulo is needed
    // because % keeps the minus sign: Lift(2, 60) has -58 % 12 = -10, then 2, and gives 62.
    static int Lift(int pitch, int low) { return low + ((pitch - low) % 12 + 12) % 12; }

    /// Every tone in the octave above `low`: neighbouring chords then move by small steps.
    std::vector<int> Tones(int low) const
    {
        std::vector<int> tones;
        for (const int step : steps)
            tones.push_back(Lift(root + step, low));
        // Lifting folds the steps out of order: Dm9 above 60 gives 62, 65, 69, 60, 64, and Tone
        // needs them rising.
        std::sort(tones.begin(), tones.end());
        tones.erase(std::unique(tones.begin(), tones.end()), tones.end());
        return tones;
    }
    /// Counted upwards from `low`, through the octaves.
    int Tone(int index, int low) const
    {
        const std::vector<int> tones = Tones(low);
        const int count = int(tones.size());
        // C above 60 has the tones 60, 64, 67, so index 4 is the second of them an octave up, 76.
        // The index must not be negative, since % would then point before the first tone.
        return tones[std::size_t(index % count)] + 12 * (index / count);
    }
    /// The bass plays '1' its note, '3', '5', '7' those of the chord, '8' the octave.
    int Bass(char degree, int low) const
    {
        // The other degrees are lifted from this note rather than from `low`, so none lies below
        // it: C/E above 36 has its bass at 40 and its '5' at 43.
        const int one = Lift(bass, low);
        switch (degree)
        {
        case '1':
            return one;
        case '8':
            return one + 12;
        case '3':
            // The modulo keeps the index valid for "5", which has only two steps.
            return Lift(root + steps[1 % steps.size()], one);
        case '5':
            return Lift(root + steps[2 % steps.size()], one);
        case '7':
            // A chord of three steps or fewer has no seventh, so the minor one stands in.
            // Otherwise the fourth step is taken whatever it is, in "6" the sixth.
            return Lift(root + (steps.size() > 3 ? steps[3] : 10), one);
        default:
            throw std::runtime_error(std::string("no degree: ") + degree);
        }
    }
};
