/*
 * Plays music and ambience cues with fades, on sources that the channels borrow by reference. A
 * play resolves its clip first, from the cue or the loader, then prepares a silent source, starts
 * it and brings up its volume. A wait can let another call in, so operations compare a counter or
 * the cue afterwards, and the one that has been overtaken leaves the sources to the newer. Music
 * crossfades between two sources and swaps their roles at the end, while ambience replaces the
 * clip on its single source.
 */
#include "foundation/audio/AudioChannels.h"

#include "engine/frames/FrameLoop.h"
#include "engine/random/Random.h"

#include <algorithm>
#include <cmath>

Task<AudioClipPointer> AudioChannel::ResolveClipAsync(const AudioCue* cue, CancellationToken token)
{
    if (!cue->Streamed)
        co_return cue->PickClip(random);
    if (cue->LoadKey.isEmpty())
    {
        logger.Error(tag + " Streamed cue '" + cue->name + "' has no load key.");
        co_return nullptr;
    }
    // Taken before the wait, since the channel itself may be gone afterwards; the check then
    // throws before logger or tag is touched.
    const CancellationToken alive = life.Token();
    const AudioClipPointer clip = co_await loader.LoadAsync(cue->LoadKey, token);
    alive.ThrowIfCancelled();
    if (!clip)
        logger.Error(tag + " Failed to load streamed clip '" + cue->LoadKey + "'.");
    co_return clip;
}

void AudioChannel::Prepare(AudioSource& source, const AudioCue& cue, AudioClipPointer clip)
{
    source.SetClip(std::move(clip));
    source.SetLoop(cue.Loop);
    source.SetPitch(cue.RandomPitch(random));
    // Silent at first, so that the new clip is not heard at the old volume before the caller sets
    // or fades it.
    source.SetVolume(0);
}

// Two cancellations are told apart. The caller's token only ends the wait, and the operation then
// finishes as if the fade were done; the end of the channel throws on and stops the operation
// before it touches a member.
Task<> AudioChannel::WaitFadeAsync(double fade, CancellationToken token, QString cancelledLine)
{
    const CancellationToken alive = life.Token();
    bool cancelled = false;
    try
    {
        co_await FrameLoop::Current().Delay(fade, token);
    }
    catch (const Cancelled&)
    {
        cancelled = true;
    }
    alive.ThrowIfCancelled();
    if (cancelled)
        logger.Debug(tag + cancelledLine);
}

Tween AudioChannel::Fade(AudioSource& source, double to, double seconds)
{
    // The tween keeps a bare pointer, so the source has to outlive it, or KillTweens has to come
    // first.
    AudioSource* faded = &source;
    const Tween tween =
        Tween::Float(source.Volume(), to, seconds, [faded](double volume) { faded->SetVolume(volume); });
    fades.push_back(tween);
    return tween;
}

void AudioChannel::DuckSource(AudioSource& source, double baseVolume, double amount, double seconds)
{
    if (!source.IsPlaying())
        return;
    duck.Kill();
    // Half the time goes down and half up, with at least 0.05 seconds for each. A base of 0.8 and
    // an amount of 0.75 dip to 0.2 and return to 0.8.
    const double half = std::max(seconds * 0.5, 0.05);
    const double low = baseVolume * (1 - std::clamp(amount, 0.0, 1.0));
    const auto set = [faded = &source](double volume) { faded->SetVolume(volume); };
    duck = Sequence()
               .Append(Tween::Float(source.Volume(), low, half, set))
               .Append(Tween::Float(low, baseVolume, half, set));
}

void AudioChannel::KillTweens()
{
    // Finished fades stay in the list too, until they are cleared here.
    for (Tween& tween : fades)
        tween.Kill();
    fades.clear();
    duck.Kill();
}

void AudioChannel::ReleaseStreamKey(const QString& key)
{
    if (!key.isEmpty())
        loader.Release(key);
}

void AudioChannel::StopSource(AudioSource& source)
{
    source.Stop();
    source.SetClip(nullptr);
    source.SetVolume(0);
}

MusicChannel::MusicChannel(AudioSource& sourceA, AudioSource& sourceB, IClipLoader& loader, IRestLogger& logger,
                           IRandom& random)
    : AudioChannel(loader, logger, random, QStringLiteral("[MusicChannel]")), active(&sourceA), idle(&sourceB)
{
    sourceA.SetVolume(0);
    sourceB.SetVolume(0);
}

Task<> MusicChannel::PlayAsync(const AudioCue* cue, double fade, CancellationToken token, double startTime)
{
    if (!cue)
    {
        logger.Warn(tag + " PlayAsync called with null cue; ignoring.");
        co_return;
    }
    // Asks what the active source holds, not what currentCue says: during a fade from A to B, or
    // after a stop of A has begun, A still sounds and can be brought back.
    if (cue == activeCue && active->IsPlaying())
    {
        if (cue == currentCue && !isCrossfading)
        {
            ++generation; // A track that is still loading comes too late.
            logger.Debug(tag + " Cue '" + cue->name + "' already playing; skipping restart.");
            co_return;
        }
        // It is on its way out, for another cue or for silence: it turns round instead of beginning anew.
        co_await BringBackAsync(fade, token);
        co_return;
    }

    // Numbered before the load, so that of two loading tracks the one asked for last wins,
    // whichever arrives first.
    const int number = ++generation;
    const QString incomingKey = KeyOf(*cue);
    const AudioClipPointer clip = co_await ResolveClipAsync(cue, token);
    if (!clip)
        co_return;
    if (token.IsCancelled() || number != generation)
    {
        // The key goes back only when neither the active nor the pending track uses the same
        // stream.
        if (incomingKey != activeStreamKey && incomingKey != pendingStreamKey)
            ReleaseStreamKey(incomingKey);
        logger.Debug(tag + " Cue '" + cue->name + "' superseded while loading; not playing it.");
        co_return;
    }

    const QString previousKey = activeStreamKey;
    AudioSource& incoming = *idle;
    AudioSource& outgoing = *active;
    KillTweens();
    // A crossfade cut short has left its track on the idle source, which is about to be refilled.
    // Its key goes back unless the new or the active track shares it.
    if (pendingStreamKey != incomingKey && pendingStreamKey != previousKey)
        ReleaseStreamKey(pendingStreamKey);
    pendingStreamKey = incomingKey;
    isCrossfading = true;

    Prepare(incoming, *cue, clip);
    // Wraps the start into the clip: 95 seconds into a clip of 30 begins at 5, and a negative time
    // begins at 0. A clip without length also begins at 0, as fmod by zero gives no usable number.
    incoming.SetTime(clip->Length() > 0 ? std::fmod(std::max(startTime, 0.0), clip->Length()) : 0);
    incoming.Play();
    if (fade <= 0)
        incoming.SetVolume(cue->Volume);
    else
    {
        Fade(incoming, cue->Volume, fade);
        Fade(outgoing, 0, fade);
        co_await WaitFadeAsync(fade, token, QStringLiteral(" Crossfade canceled."));
        if (number != generation)
        {
            logger.Debug(tag + " Crossfade to '" + cue->name + "' superseded; not committing it.");
            co_return;
        }
    }
    // Until here the old track counts as the active one, so a call during the fade can still bring
    // it back. The roles, cues and keys then change with no wait in between.
    StopSource(outgoing);
    if (previousKey != incomingKey)
        ReleaseStreamKey(previousKey);
    std::swap(active, idle);
    currentCue = activeCue = cue;
    activeStreamKey = incomingKey;
    pendingStreamKey.clear();
    isCrossfading = false;
    baseVolume = cue->Volume;
}

// Fades the active source up from its present volume and the idle one down, then drops what the
// idle one held. The active clip, its position and its key stay as they are.
Task<> MusicChannel::BringBackAsync(double fade, CancellationToken token)
{
    const int number = ++generation;
    KillTweens();
    // StopAsync may have cleared it while the track faded out.
    currentCue = activeCue;
    if (fade > 0)
    {
        Fade(*active, baseVolume, fade);
        Fade(*idle, 0, fade);
        co_await WaitFadeAsync(fade, token, QStringLiteral(" Crossfade canceled."));
        if (number != generation)
            co_return;
    }
    else
        active->SetVolume(baseVolume);
    StopSource(*idle);
    if (pendingStreamKey != activeStreamKey)
        ReleaseStreamKey(pendingStreamKey);
    pendingStreamKey.clear();
    isCrossfading = false;
}

Task<> MusicChannel::StopAsync(double fade, CancellationToken token)
{
    const int number = ++generation;
    KillTweens();
    // Cleared at once, while activeCue stays until the end; that difference tells PlayAsync that
    // the track is fading and has to be turned round.
    currentCue = nullptr;
    if (fade > 0 && (active->IsPlaying() || idle->IsPlaying()))
    {
        Fade(*active, 0, fade);
        Fade(*idle, 0, fade);
        co_await WaitFadeAsync(fade, token, QStringLiteral(" Stop fade canceled."));
    }
    if (number != generation)
    {
        logger.Debug(tag + " Stop superseded by a newer cue; leaving the sources to it.");
        co_return;
    }
    StopSource(*active);
    StopSource(*idle);
    ReleaseStreamKey(activeStreamKey);
    // Both keys can name the same stream, which is given back once.
    if (pendingStreamKey != activeStreamKey)
        ReleaseStreamKey(pendingStreamKey);
    activeStreamKey.clear();
    pendingStreamKey.clear();
    activeCue = nullptr;
    isCrossfading = false;
}

void MusicChannel::Duck(double amount, double seconds)
{
    DuckSource(*active, baseVolume, amount, seconds);
}

AmbienceChannel::AmbienceChannel(AudioSource& source, IClipLoader& loader, IRestLogger& logger, IRandom& random)
    : AudioChannel(loader, logger, random, QStringLiteral("[AmbienceChannel]")), source(source)
{
    source.SetVolume(0);
}

Task<> AmbienceChannel::PlayAsync(const AudioCue* cue, double fade, CancellationToken token)
{
    if (!cue)
    {
        logger.Warn(tag + " PlayAsync called with null cue; ignoring.");
        co_return;
    }
    // Plays and stops both count here, which decides whether a loaded clip is still wanted.
    // playGeneration counts only plays that took or kept the source, and tells a fading stop to
    // leave it alone.
    const int request = ++requests;
    if (cue == soundingCue && source.IsPlaying())
    {
        logger.Debug(tag + " Cue '" + cue->name + "' already playing; skipping restart.");
        ++playGeneration; // A stop on its way leaves the source alone.
        KillTweens();
        if (fade <= 0)
            source.SetVolume(cue->Volume);
        else
            Fade(source, cue->Volume, fade);
        co_return;
    }
    const AudioClipPointer clip = co_await ResolveClipAsync(cue, token);
    if (!clip || token.IsCancelled() || request != requests)
    {
        // Whoever asked while it loaded, for another loop or for silence, has the last word.
        if (clip && KeyOf(*cue) != activeStreamKey && KeyOf(*cue) != incomingStreamKey)
            ReleaseStreamKey(KeyOf(*cue));
        co_return;
    }
    const QString previousKey = activeStreamKey;
    ++playGeneration;
    soundingCue = cue;
    incomingStreamKey = KeyOf(*cue);
    KillTweens();
    Prepare(source, *cue, clip);
    source.Play();
    if (fade <= 0)
        source.SetVolume(cue->Volume);
    else
    {
        Fade(source, cue->Volume, fade);
        co_await WaitFadeAsync(fade, token, QStringLiteral(" Fade-in canceled."));
    }
    if (soundingCue != cue)
    {
        // Another loop has taken the source meanwhile, and its bookkeeping holds.
        if (KeyOf(*cue) != incomingStreamKey && KeyOf(*cue) != activeStreamKey)
            ReleaseStreamKey(KeyOf(*cue));
        co_return;
    }
    if (previousKey != KeyOf(*cue))
        ReleaseStreamKey(previousKey);
    activeStreamKey = KeyOf(*cue);
    baseVolume = cue->Volume;
}

Task<> AmbienceChannel::StopAsync(double fade, CancellationToken token)
{
    ++requests;
    // Only a play asked for after this stop can still change the number, since raising requests
    // has already turned away those that are loading.
    const int remembered = playGeneration;
    KillTweens();
    if (fade > 0 && source.IsPlaying())
    {
        Fade(source, 0, fade);
        co_await WaitFadeAsync(fade, token, QStringLiteral(" Stop fade canceled."));
    }
    if (remembered != playGeneration)
        co_return;
    StopSource(source);
    ReleaseStreamKey(activeStreamKey);
    if (incomingStreamKey != activeStreamKey)
        ReleaseStreamKey(incomingStreamKey);
    activeStreamKey.clear();
    incomingStreamKey.clear();
    soundingCue = nullptr;
}

void AmbienceChannel::Duck(double amount, double seconds)
{
    DuckSource(source, baseVolume, amount, seconds);
}

void AmbienceChannel::Seek(double time)
{
    // Without a clip there is no position to set, and the call does nothing.
    if (source.Clip())
        source.SetTime(time);
}
