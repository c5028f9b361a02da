/*
 * Builds the sound of a single note from layers described in JSON. Instrument::Play makes a buffer
 * for the longest layer and lets each one add itself: Layer::AddTo has one generator fill a buffer
 * of its own, sends that through Shape for filter, drive and envelope, and mixes it in at the
 * layer's time, gain and pan. One Dice passes through the layers in turn, so an added, dropped or
 * moved draw changes what the later ones get. Pitches are in Hz here, times in seconds and
 * detuning in cents.
 */
#include "Instrument.h"

#include "Filters.h"

#include <map>
#include <stdexcept>

namespace {
constexpr std::size_t control = 16; // samples between looks at the slow values

double Semitones(double count)
{
    // A factor for frequencies: 12 semitones double them, -12 halve them.
    return std::exp2(count / 12);
}

/// Takes the corner out of a jump in a wave, which would otherwise mirror back as false tones.
float Smooth(double phase, double step)
{
    // Works only within one step on either side of the jump: it climbs from 0 to 1 before it, then
    // from -1 back to 0 behind it. At phase 0 a saw is -1 - (-1) = 0, the middle of its jump.
    if (phase < step)
    {
        const double t = phase / step;
        return float(t + t - t * t - 1);
    }
    if (phase > 1 - step)
    {
        const double t = (phase - 1) / step;
        return float(t * t + t + t + 1);
    }
    return 0;
}

// `phase` must lie within 0 to 1, and `step` is how far it moves per frame.
float WaveAt(Layer::Wave wave, double phase, double step)
{
    switch (wave)
    {
    case Layer::Wave::Triangle:
        return float(1 - 4 * std::abs(phase - 0.5));
    case Layer::Wave::Saw:
        return float(2 * phase - 1) - Smooth(phase, step);
    case Layer::Wave::Square:
    {
        // A square jumps up at phase 0 and down at 0.5. The shifted phase puts the second jump at
        // 0, where Smooth can find it, and the opposite sign suits its fall.
        const double half = phase < 0.5 ? phase + 0.5 : phase - 0.5;
        return (phase < 0.5 ? 1.0f : -1.0f) + Smooth(phase, step) - Smooth(half, step);
    }
    default:
        return float(std::sin(2 * Pi * phase));
    }
}

/// Where voice `index` of `count` stands between -1 and 1.
double Place(int index, int count)
{
    // Three voices stand at -1, 0 and 1. A single one stands in the middle, which also avoids
    // dividing by zero.
    return count < 2 ? 0 : 2.0 * index / (count - 1) - 1;
}
}

// Keys that are absent leave the layer's defaults alone. An unknown key throws, and so does an
// unknown wave, through at(), so a misspelt setting cannot pass unnoticed.
Layer Layer::From(const Json& json)
{
    static const std::map<std::string, Wave> waves{
        {"sine", Wave::Sine},   {"triangle", Wave::Triangle}, {"saw", Wave::Saw},          {"square", Wave::Square},
        {"noise", Wave::Noise}, {"pink", Wave::Pink},         {"string", Wave::String},    {"modes", Wave::Modes},
        {"voice", Wave::Voice}, {"talk", Wave::Talk},         {"recorded", Wave::Recorded}};
    // The numbers must follow the order of Filter::Kind, as Shape casts them to it.
    static const std::map<std::string, int> filters{{"low", 0}, {"band", 1}, {"high", 2}};
    Layer layer;
    for (const auto& [key, value] : json.items())
    {
        // Tells whether the key was this one, so that the chain of || below stops at the first
        // match and throws when there is none.
        const auto number = [&](const char* name, double& target) {
            const bool mine = key == name;
            if (mine)
                target = value.get<double>();
            return mine;
        };
        const auto curve = [&](const char* name, Curve& target) {
            const bool mine = key == name;
            if (mine)
                target = Curve::From(value);
            return mine;
        };
        if (key == "wave")
            layer.wave = waves.at(value);
        else if (key == "voices")
            layer.voices = value;
        else if (key == "vibrato")
            layer.vibrato = value;
        else if (key == "modes")
            layer.modes = value;
        else if (key == "vowels")
            layer.vowels = value;
        else if (key == "program")
            layer.recording.program = value;
        else if (key == "drum")
            layer.recording.drum = value;
        else if (filters.contains(key))
        {
            // A layer has a single filter: if the JSON names two, the later one replaces the kind
            // and the cutoff of the earlier.
            layer.filtered = true;
            layer.filter = filters.at(key);
            layer.cutoff = Curve::From(value);
        }
        else if (!(number("at", layer.at) || number("gain", layer.gain) || number("pan", layer.pan) ||
                   number("hz", layer.hz) || number("ratio", layer.ratio) || curve("bend", layer.bend) ||
                   number("detune", layer.detune) || number("width", layer.width) || number("scatter", layer.scatter) ||
                   number("fmRatio", layer.fmRatio) || curve("fmIndex", layer.fmIndex) ||
                   number("attack", layer.attack) || number("decay", layer.decay) || number("sustain", layer.sustain) ||
                   number("release", layer.release) || curve("level", layer.level) ||
                   number("resonance", layer.resonance) || number("follow", layer.follow) ||
                   number("drive", layer.drive) || number("damp", layer.damp) || number("strike", layer.strike)))
            throw std::runtime_error("a layer has no \"" + key + "\"");
    }
    return layer;
}

double Layer::Length(double held) const
{
    // The first rule that fits decides. With a release the note lasts as long as it is held and
    // then fades: held 1 and release 0.2 make 1.2 s.
    if (release > 0)
        return held + release;
    if (wave == Wave::Recorded)
        return held + 3; // Cymbals ring that long.
    // Such a sound dies by itself, however long the key is held: attack 0.01 and decay 0.4 make
    // 0.41 s.
    if (decay > 0)
        return attack + decay;
    // A constant level ends at 0, so here the level curve or the longest ringing mode sets the
    // length, and `held` serves only when neither does.
    double longest = level.End();
    for (const auto& mode : modes)
        longest = std::max(longest, mode[2]);
    return longest > 0 ? longest : held;
}

void Layer::AddTo(Sound& out, double note, double held, double velocity, Dice& dice) const
{
    // `note` is a frequency, not a semitone number. A layer with its own `hz` ignores it and
    // sounds the same on each key, apart from `ratio`, which applies to both.
    const double pitch = (hz > 0 ? hz : note) * ratio;
    Sound made(Frames(Length(held)));
    switch (wave)
    {
    case Wave::Noise:
    case Wave::Pink:
        Noises(made, dice);
        break;
    case Wave::String:
        Strings(made, pitch, velocity, dice);
        break;
    case Wave::Modes:
        Ring(made, pitch, dice);
        break;
    case Wave::Voice:
        Sing(made, pitch, dice);
        break;
    case Wave::Talk:
        Speak(made, pitch, dice);
        break;
    case Wave::Recorded:
    {
        // A drum is chosen by its fixed key. Otherwise the frequency is turned back into a
        // semitone number, the reverse of HzOf: 440 Hz gives 69, 880 Hz gives 81.
        const double key = recording.drum > 0 ? recording.drum : 69 + 12 * std::log2(pitch / 440);
        recording.Play(made, key + detune / 100 * dice.Between(-1, 1), held, velocity);
        break;
    }
    default:
        Tone(made, pitch, dice);
    }
    Shape(made, pitch, held, velocity);
    // Whoever was recorded hit softly or hard himself.
    const double strength = wave == Wave::Recorded ? 1 : std::pow(velocity, 1.4);
    // Velocity 0.5 gives a strength of about 0.38, so soft notes fall away faster than their
    // number.
    out.Add(made, Frames(at), FromDecibels(gain) * strength, pan);
}

void Layer::Tone(Sound& out, double pitch, Dice& dice) const
{
    // An index that stays at 0 would change nothing, so the loop can then leave out the second
    // oscillator.
    const bool modulated = !fmIndex.IsConstant() || fmIndex.At(0) > 0;
    for (int voice = 0; voice < voices; ++voice)
    {
        const double place = Place(voice, voices);
        // Detuning is spread evenly: with three voices and 10 cents they lie at -10, 0 and 10.
        const double own = pitch * Semitones(detune / 100 * place);
        // Voices out of step add up by their power, so dividing by the root of their number keeps
        // the loudness about even.
        const double share = 1 / std::sqrt(double(voices));
        // At width 1 the voice at -1 plays fully on the left and not at all on the right; the one
        // in the middle plays fully on both.
        const auto left = float(share * std::min(1.0, 1 - place * width));
        const auto right = float(share * std::min(1.0, 1 + place * width));
        // A single voice begins where its wave crosses zero, so that it begins without a click.
        double phase = voices > 1 ? dice.Share() : wave == Wave::Saw ? 0.5 : wave == Wave::Triangle ? 0.25 : 0;
        double other = 0;
        double step = 0;
        double index = 0;
        for (std::size_t i = 0; i < out.Size(); ++i)
        {
            // Bend, vibrato and index move slowly, so they are worked out once per 16 frames to
            // spare the costly exp2 and sin. At i = 0 this also sets the first `step`.
            if (i % control == 0)
            {
                const double time = double(i) / Rate;
                double cents = 100 * bend.At(time);
                // The three numbers are depth in cents, speed in Hz and delay in seconds. The
                // vibrato starts from zero after the delay and reaches its full depth a third of a
                // second later.
                if (vibrato[0] > 0 && time > vibrato[2])
                    cents += vibrato[0] * std::min(1.0, (time - vibrato[2]) * 3) *
                             std::sin(2 * Pi * vibrato[1] * (time - vibrato[2]));
                step = own * Semitones(cents / 100) / Rate;
                index = modulated ? fmIndex.At(time) : 0;
            }
            double seen = phase;
            if (modulated)
            {
                // The index is in radians and the phase in turns, hence the division. The shift
                // can go below 0 or above 1, and floor brings it back into the range that WaveAt
                // needs.
                seen += index / (2 * Pi) * std::sin(2 * Pi * other);
                seen -= std::floor(seen);
                other += step * fmRatio;
                other -= std::floor(other);
            }
            const float sample = WaveAt(wave, seen, step);
            out.left[i] += left * sample;
            out.right[i] += right * sample;
            phase += step;
            if (phase >= 1)
                phase -= 1;
        }
    }
}

void Layer::Noises(Sound& out, Dice& dice) const
{
    if (wave == Wave::Pink)
    {
        // Each side gets a seed of its own, and the left one is drawn first.
        PinkNoise left(dice.Next()), right(dice.Next());
        for (std::size_t i = 0; i < out.Size(); ++i)
        {
            const float l = left.Next(), r = right.Next();
            out.left[i] = l;
            // Width 0 puts the same noise on both sides, width 1 gives the right side its own.
            out.right[i] = float(l * (1 - width) + r * width);
        }
        return;
    }
    for (std::size_t i = 0; i < out.Size(); ++i)
    {
        const float l = dice.Noise(), r = dice.Noise();
        out.left[i] = l;
        out.right[i] = float(l * (1 - width) + r * width);
    }
}

/// A struck or plucked string: a burst of noise that goes round and loses its edges.
void Layer::Strings(Sound& out, double pitch, double velocity, Dice& dice) const
{
    for (int voice = 0; voice < voices; ++voice)
    {
        const double place = Place(voice, voices);
        const double own = pitch * Semitones(detune / 100 * place);
        const double period = Rate / own;
        // The loss per trip that leaves a thousandth after `decay` seconds. At 100 Hz and 2 s
        // there are 200 trips, each keeping 10^(-0.015), about 0.966. The lower bound keeps a
        // decay of 0 from dividing by zero.
        const double loss = std::pow(10, -3 * period / (Rate * std::max(0.05, decay)));
        const auto soft = float(damp * 0.5);
        // The trip round the line must last exactly one period, or the string is out of tune. The
        // averaging already delays by `soft`, and the all-pass supplies the fraction.
        const double wanted = period - soft - 0.5;
        const auto whole = std::size_t(wanted);
        // Lies between 0.5 and 1.5. For period 100.3 and soft 0.1, `whole` is 99 and `rest` is
        // 1.2, and 99 + 0.1 + 1.2 is the period again.
        const double rest = wanted - double(whole) + 0.5;
        const auto allpass = float((1 - rest) / (1 + rest));
        std::vector<float> line(std::max<std::size_t>(whole, 2));

        // The hammer's softness, and the place where it hits, decide which overtones begin.
        const auto felt = float(std::clamp(0.2 + 0.55 * velocity, 0.1, 1.0));
        float smoothed = 0;
        for (float& sample : line)
        {
            smoothed += felt * (dice.Noise() - smoothed);
            sample = smoothed;
        }
        // Subtracting a shifted copy removes the overtones that have a knot where the string is
        // struck: at 0.25 about every fourth. `strike` must lie between 0 and 1, for at either end
        // the line would cancel itself into silence.
        const auto offset = std::size_t(double(line.size()) * strike);
        std::vector<float> struck = line;
        for (std::size_t i = 0; i < line.size(); ++i)
            struck[i] -= line[(i + line.size() - offset) % line.size()];
        float mean = 0;
        for (const float sample : struck)
            mean += sample;
        // The averaging in the loop does not dull a constant offset, so it is taken out before the
        // string starts.
        mean /= float(struck.size());
        for (std::size_t i = 0; i < line.size(); ++i)
            line[i] = struck[i] - mean;

        const double share = 0.7 / std::sqrt(double(voices));
        const auto left = float(share * std::min(1.0, 1 - place * width));
        const auto right = float(share * std::min(1.0, 1 + place * width));
        std::size_t at = 0;
        float before = 0, in = 0, tuned = 0;
        for (std::size_t i = 0; i < out.Size(); ++i)
        {
            // This cell was written one round ago. It is heard first, then replaced by its damped
            // and tuned successor.
            const float sample = line[at];
            const float damped = float(loss) * ((1 - soft) * sample + soft * before);
            before = sample;
            tuned = allpass * (damped - tuned) + in;
            in = damped;
            line[at] = tuned;
            if (++at == line.size())
                at = 0;
            out.left[i] += left * sample;
            out.right[i] += right * sample;
        }
    }
}

/// Wood, skin, glass, metal: things that ring in their own tones.
void Layer::Ring(Sound& out, double pitch, Dice& dice) const
{
    for (std::size_t n = 0; n < modes.size(); ++n)
    {
        // A mode is a multiple of the pitch, its loudness in decibels and the seconds until it has
        // fallen to a thousandth.
        const auto& [share, decibels, ring] = modes[n];
        const double place = Place(int(n), int(modes.size())) * (n % 2 ? 1 : -1);
        const double fade = std::pow(10, -3 / (ring * Rate));
        const auto gain = float(FromDecibels(decibels));
        const auto left = float(gain * std::min(1.0, 1 - place * width));
        const auto right = float(gain * std::min(1.0, 1 + place * width));
        const double drift = Semitones(detune / 100 * dice.Between(-1, 1));
        double phase = 0, strength = 1, step = 0;
        // After 1.2 times its ring a mode has fallen by 72 dB, so the rest is spared.
        const std::size_t length = std::min(out.Size(), Frames(ring * 1.2));
        for (std::size_t i = 0; i < length; ++i)
        {
            if (i % control == 0)
                step = pitch * share * drift * Semitones(bend.At(double(i) / Rate)) / Rate;
            // Close to half the sample rate a tone would mirror back as a false one. The mode ends
            // here for good, even if `bend` would later lower it again.
            if (step > 0.45)
                break;
            const auto sample = float(strength * std::sin(2 * Pi * phase));
            out.left[i] += left * sample;
            out.right[i] += right * sample;
            phase += step;
            phase -= std::floor(phase);
            strength *= fade;
        }
    }
}

/// People who hold a vowel together, each a little otherwise. Eight share a throat: a crowd is heard, not its members.
void Layer::Sing(Sound& out, double pitch, Dice& dice) const
{
    constexpr int together = 8;
    const double duration = double(out.Size()) / Rate;
    std::vector<float> chests(out.Size());
    for (int first = 0; first < voices; first += together)
    {
        // Twenty voices make throats of 8, 8 and 4.
        const int members = std::min(together, voices - first);
        std::fill(chests.begin(), chests.end(), 0.0f);
        for (int member = 0; member < members; ++member)
        {
            const double own = pitch * Semitones(detune / 100 * dice.Between(-1, 1));
            // Multiplying two shares favours small values: most come in early and a few straggle,
            // never later than `scatter`.
            const double begin = scatter * dice.Share() * dice.Share();
            const double swing = dice.Between(4.3, 6.2), turn = dice.Between(0, 6.28);
            const double wander = dice.Between(0.3, 0.9), wanderTurn = dice.Between(0, 6.28);
            const auto strength = float(dice.Between(0.6, 1));
            double phase = dice.Share(), step = 0;
            float last = 0, swell = 0;
            // A late singer may begin between two looks at the slow values; `step` and `swell` are
            // still 0 then, so up to 15 frames stay silent.
            for (std::size_t i = Frames(begin); i < out.Size(); ++i)
            {
                if (i % control == 0)
                {
                    const double time = double(i) / Rate - begin;
                    // Of the vibrato only the depth is used here, as each singer has a speed of
                    // their own. A slow drift of up to 18 cents comes on top.
                    const double cents = 100 * bend.At(time) + vibrato[0] * std::sin(2 * Pi * swing * time + turn) +
                                         18 * std::sin(2 * Pi * wander * time + wanderTurn);
                    step = own * Semitones(cents / 100) / Rate;
                    swell = std::min(1.0f, float(time / 0.08));
                }
                // The vocal folds: a saw whose edge is rounded.
                last += 0.35f * (float(2 * phase - 1) - last);
                chests[i] += strength * swell * last;
                phase += step;
                if (phase >= 1)
                    phase -= 1;
            }
        }
        Throat throat;
        const auto size = float(dice.Between(0.84, 1.3));
        const double place = dice.Between(-1, 1) * width;
        const double share = 1 / std::sqrt(double(voices));
        const auto left = float(share * std::min(1.0, 1 - place));
        const auto right = float(share * std::min(1.0, 1 + place));
        // Shifts the change of vowels by up to 8% of the duration, so that the groups do not all
        // move their mouths together.
        const double offset = dice.Between(-0.08, 0.08);
        for (std::size_t i = 0; i < out.Size(); ++i)
        {
            if (i % (control * 4) == 0)
            {
                // Spreads the vowels over the whole sound. With three of them, 0.75 gives 1.5:
                // halfway from the second to the third. The limit of 0.999 keeps `index` before
                // the last one, and `vowels` must not be empty, as its size less one would wrap
                // around.
                const double along =
                    std::clamp(double(i) / Rate / duration + offset, 0.0, 0.999) * double(vowels.size() - 1);
                const auto index = std::size_t(along);
                throat.Shape(Throat::Of(vowels[index]), Throat::Of(vowels[std::min(index + 1, vowels.size() - 1)]),
                             float(along - double(index)), size);
            }
            const float sample = throat.Next(chests[i]);
            out.left[i] += left * sample;
            out.right[i] += right * sample;
        }
    }
}

/// People who talk all at once, in phrases of syllables with pauses between them.
void Layer::Speak(Sound& out, double pitch, Dice& dice) const
{
    // a, e and o stand here twice and so come up twice as often as i and u.
    static constexpr char letters[] = "aeiouaeo";
    for (int voice = 0; voice < voices; ++voice)
    {
        Throat throat;
        const double own = pitch * Semitones(detune / 100 * dice.Between(-1, 1));
        const auto size = float(own > 160 ? dice.Between(1.08, 1.2) : dice.Between(0.92, 1.05));
        const double place = dice.Between(-1, 1) * width;
        // The square favours small values, so most talkers are far off at around 0.35 and a few
        // come near, up to 1.25.
        const double near = std::pow(dice.Share(), 2) * 0.9 + 0.35;
        const double share = near / std::sqrt(double(voices));
        const auto left = float(share * std::min(1.0, 1 - place));
        const auto right = float(share * std::min(1.0, 1 + place));
        char vowel = 'a';
        double phase = 0;
        float last = 0;
        std::size_t i = Frames(dice.Between(0, 0.6));
        while (i < out.Size())
        {
            // A phrase starts 2 to 5 semitones above the voice's own pitch and sinks by 0.4 with
            // each of its 3 to 11 syllables.
            double melody = dice.Between(2, 5);
            for (int syllables = 3 + int(dice.Share() * 9); syllables > 0 && i < out.Size(); --syllables)
            {
                const std::size_t length = Frames(dice.Between(0.11, 0.27));
                const char next = letters[int(dice.Share() * 8)];
                const double stress = dice.Between(0.5, 1);
                const double lift = melody + dice.Between(-1.5, 1.5);
                const bool hisses = dice.Share() < 0.35;
                double step = 0;
                // `i` runs on through syllables and pauses while `n` counts within one syllable,
                // so both need their bound: the sound may end in mid-word.
                for (std::size_t n = 0; n < length && i < out.Size(); ++n, ++i)
                {
                    const double along = double(n) / double(length);
                    if (n % (control * 4) == 0)
                    {
                        // The mouth reaches the new vowel after a third of the syllable and then
                        // holds it. At n = 0 this also sets `step` before its first use.
                        throat.Shape(Throat::Of(vowel), Throat::Of(next), float(std::min(1.0, along * 3)), size);
                        step = own * Semitones(lift - along) / Rate;
                    }
                    // The power moves the peak forward to about 37% of the syllable, so it rises
                    // faster than it fades and is silent where the vowels join.
                    const auto swell = float(stress * std::sin(Pi * std::pow(along, 0.7)));
                    last += 0.3f * (float(2 * phase - 1) - last);
                    float sample = throat.Next(last * swell);
                    if (hisses && along < 0.3)
                        sample += 0.05f * dice.Noise() * float(std::sin(Pi * along / 0.3));
                    out.left[i] += left * sample;
                    out.right[i] += right * sample;
                    phase += step;
                    if (phase >= 1)
                        phase -= 1;
                }
                vowel = next;
                melody -= 0.4;
            }
            i += Frames(dice.Between(0.15, 1.3));
        }
    }
}

void Layer::Shape(Sound& out, double pitch, double held, double velocity) const
{
    Filter leftFilter, rightFilter;
    const auto kind = Filter::Kind(filter);
    // A string loses its strength by itself.
    const double fall = decay > 0 && wave != Wave::String ? std::pow(10, -3 / (decay * Rate)) : 1;
    // Fades to a thousandth within `release` seconds, the same measure as `fall`.
    const double letGo = release > 0 ? std::pow(10, -3 / (release * Rate)) : 1;
    const bool levelled = !level.IsConstant() || level.At(0) != 0;
    // With `follow` 1 the cutoff doubles with each octave, with 0 it ignores the pitch; 261.6 Hz
    // is the c where it has no effect. Harder notes are brighter, and velocity 0.75 leaves the
    // cutoff as written.
    const double brightness = std::pow(pitch / 261.6, follow) * (0.55 + 0.6 * velocity);
    // At least one frame of rise avoids a division by zero and makes the first frame silent, so
    // that no sound starts with a click.
    const std::size_t heldFrames = Frames(held), rise = std::max<std::size_t>(Frames(attack), 1);
    const std::size_t end = std::min<std::size_t>(out.Size(), 128); // No sound ends in the middle of a swing.
    double strength = 1, after = 1;
    float gain = 1;
    for (std::size_t i = 0; i < out.Size(); ++i)
    {
        if (i % control == 0)
        {
            const double time = double(i) / Rate;
            if (filtered)
            {
                const double hz = cutoff.At(time) * brightness;
                leftFilter.Tune(hz, resonance);
                rightFilter.Tune(hz, resonance);
            }
            gain = levelled ? float(FromDecibels(level.At(time))) : 1;
        }
        double now = i < rise ? double(i) / double(rise) : 1;
        // The distance to `sustain` shrinks, not the strength itself: with 0.3 it goes from 1
        // towards 0.3. Without a decay `fall` is 1, and `sustain` has no effect.
        if (i >= rise)
            strength = sustain + (strength - sustain) * fall;
        // Runs beside the decay rather than replacing it, so a key let go early fades from
        // whatever strength it had.
        if (release > 0 && i >= heldFrames)
            after *= letGo;
        now *= strength * after * gain;
        // Leads down to exactly 0 on the last frame: with 128 frames from 127/128 onwards.
        if (out.Size() - i <= end)
            now *= double(out.Size() - i - 1) / double(end);
        float l = out.left[i], r = out.right[i];
        if (filtered)
        {
            l = leftFilter.Next(l, kind);
            r = rightFilter.Next(r, kind);
        }
        if (drive > 0)
        {
            // Dividing by tanh(1 + drive) leaves a full sample of 1 at 1. The envelope comes
            // afterwards, so a note does not lose its grit while it fades.
            l = float(std::tanh(l * (1 + drive)) / std::tanh(1 + drive));
            r = float(std::tanh(r * (1 + drive)) / std::tanh(1 + drive));
        }
        out.left[i] = float(l * now);
        out.right[i] = float(r * now);
    }
}

Instrument Instrument::From(const Json& json)
{
    Instrument instrument;
    for (const Json& layer : json)
        instrument.layers.push_back(Layer::From(layer));
    return instrument;
}

Sound Instrument::Play(double hz, double held, double velocity, std::uint64_t seed) const
{
    double length = 0;
    for (const Layer& layer : layers)
        length = std::max(length, layer.at + layer.Length(held));
    // Rounding start and length separately could miss the end by a frame, hence one more; an
    // instrument without layers also still gets a frame.
    Sound out(Frames(length) + 1);
    Dice dice(seed);
    for (const Layer& layer : layers)
        layer.AddTo(out, hz, held, velocity, dice);
    return out;
}
