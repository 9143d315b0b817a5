#include "engine/media/Mixer.h"
#include "engine/base/Frame.h"
#include <algorithm>
#include <cmath>
#include <utility>

namespace engine {

namespace {

// A volume of 1 leaves the sample as loud as it was recorded.
void add(Mixer::Stereo& output, SoundStream::Sample sample, Mixer::Stereo volume) {
    constexpr float loudest = 32768;
    output.left += sample.left / loudest * volume.left;
    output.right += sample.right / loudest * volume.right;
}

}  // namespace

// Mixes the next moment of the music and all effects. When the game is paused or goes to the background, they fade out,
// and then stand still until it goes on.
void Mixer::playInto(std::span<AudioFrame> output) {
    std::ranges::fill(output, AudioFrame{});
    std::lock_guard lock(_mutex);
    const bool isSilenceWanted = _suspended || isGamePaused();
    if (isSilenceWanted && _loudness == 0) return;  // all sounds have faded out
    // Must come first, as it overwrites the output. The others add their sounds to it.
    mixEndOfLastMusic(output);
    if (_music) mixMusic(output);
    for (auto& [id, effect] : _effects)
        if (!effect.paused) mixEffect(output, effect);
    std::erase_if(_effects, [](auto& entry) { return entry.second.hasEnded; });

    constexpr float changePerSample = 1 / 512.f;  // a fade takes 12 milliseconds; a sudden silence would click
    for (auto& [music, effects] : output) {
        _loudness = std::clamp(_loudness + (isSilenceWanted ? -changePerSample : changePerSample), 0.f, 1.f);
        for (float* amplitude : {&music.left, &music.right, &effects.left, &effects.right}) *amplitude *= _loudness;
    }
}

void Mixer::setSuspended(bool suspended) {
    std::lock_guard lock(_mutex);
    _suspended = suspended;
}

// ---- Music ----

// The old music fades out quickly, and the new one begins. Without `music`, the old one only ends.
void Mixer::setMusic(std::shared_ptr<SoundStream> music, bool loop) {
    std::lock_guard lock(_mutex);
    if (_music) prepareFadeOut();  // playInto() still plays the last moments of the old music
    _music = std::move(music);
    _loop = loop;
    _musicPaused = false;
    _decoded.clear();  // what was decoded of the old music, but not played yet
    _position = 0;     // in _decoded, not in the music
    // The stream remembers how far the music was played last time. A loop goes on there; other music begins anew.
    if (_music && !loop) _music->rewind();
}

bool Mixer::hasMusic() {
    std::lock_guard lock(_mutex);
    return _music != nullptr;
}

// A sudden end would click, so this mixes a short fade-out in advance. Later would be too late: the new music may be
// the same stream, rewound.
void Mixer::prepareFadeOut() {
    constexpr std::size_t samplesUntilSilent = 1024;
    _musicPaused = true;  // makes mixMusic() fade out
    _endOfLastMusic.assign(samplesUntilSilent, {});
    mixMusic(_endOfLastMusic);
}

void Mixer::mixEndOfLastMusic(std::span<AudioFrame> output) {
    const std::size_t count = std::min(output.size(), _endOfLastMusic.size());
    std::copy_n(_endOfLastMusic.begin(), count, output.begin());
    _endOfLastMusic.erase(_endOfLastMusic.begin(), _endOfLastMusic.begin() + static_cast<std::ptrdiff_t>(count));
}

void Mixer::rewindMusic() {
    std::lock_guard lock(_mutex);
    if (_music) _music->rewind();
    _decoded.clear();
    _position = 0;
}

void Mixer::setMusicPaused(bool paused) {
    std::lock_guard lock(_mutex);
    _musicPaused = paused;
}

void Mixer::setMusicVolume(float volume) {
    std::lock_guard lock(_mutex);
    _musicVolume = std::clamp(volume, 0.f, 1.f);
}

// The volume changes over some 20 milliseconds, also for a pause: a sudden change would click.
void Mixer::mixMusic(std::span<AudioFrame> output) {
    constexpr float approachPerSample = 0.005f, inaudible = 0.001f;
    const float wantedVolume = _musicPaused ? 0 : _musicVolume;
    if (std::abs(wantedVolume - _heardVolume) < inaudible) _heardVolume = wantedVolume;
    const bool isPauseSilent = _musicPaused && _heardVolume == 0;
    if (isPauseSilent) return;
    // Continues until _decoded has enough samples after _position, or the music ends.
    decodeMusic(output.size());
    const std::size_t count = std::min(output.size(), _decoded.size() - _position);
    for (AudioFrame& frame : output.first(count)) {
        _heardVolume += (wantedVolume - _heardVolume) * approachPerSample;
        add(frame.music, _decoded[_position], {_heardVolume, _heardVolume});
        ++_position;
    }
}

// Decodes until `count` samples are ready, or the music has ended. With _loop, it begins again.
void Mixer::decodeMusic(std::size_t count) {
    const bool hasEnough = _decoded.size() - _position >= count;
    if (hasEnough) return;
    const auto firstUnplayed = _decoded.begin() + static_cast<std::ptrdiff_t>(_position);
    _decoded.erase(_decoded.begin(), firstUnplayed);
    _position = 0;

    bool wasJustRewound = false;  // else a file without sound would loop forever
    while (_decoded.size() < count) {
        if (_music->appendNext(_decoded)) {
            wasJustRewound = false;
        } else if (_loop && !wasJustRewound) {
            _music->rewind();
            wasJustRewound = true;
        } else {
            return;
        }
    }
}

// ---- Effects ----

bool Mixer::startEffect(int id, Effect effect) {
    constexpr std::size_t maxEffects = 32;
    std::lock_guard lock(_mutex);
    return _effects.size() < maxEffects && _effects.emplace(id, std::move(effect)).second;
}

void Mixer::mixEffect(std::span<AudioFrame> output, Effect& effect) {
    constexpr float fadePerSample = 0.985f, inaudible = 0.01f;
    const Samples& samples = *effect.samples;
    for (AudioFrame& frame : output) {
        if (effect.loop && effect.position == samples.size()) effect.position = 0;
        const bool isAtEnd = effect.position == samples.size();
        const bool hasFadedOut = effect.isFadingOut && std::max(effect.volume.left, effect.volume.right) < inaudible;
        effect.hasEnded = isAtEnd || hasFadedOut;
        if (effect.hasEnded) return;
        add(frame.effects, samples[effect.position], effect.volume);
        ++effect.position;
        if (effect.isFadingOut) {
            effect.volume.left *= fadePerSample;
            effect.volume.right *= fadePerSample;
        }
    }
}

template <class Function> void Mixer::forEachEffectWithId(int id, Function function) {
    std::lock_guard lock(_mutex);
    for (auto& [effectId, effect] : _effects)
        if (id == allEffects || id == effectId) function(effect);
}

// Fades the effect out, as a sudden end would click. A paused effect is silent already, and ends at once.
void Mixer::endEffect(int id) {
    forEachEffectWithId(id, [](Effect& effect) {
        effect.isFadingOut = true;
        effect.hasEnded = effect.paused;
    });
}

void Mixer::setEffectPaused(int id, bool paused) {
    forEachEffectWithId(id, [paused](Effect& effect) { effect.paused = paused; });
}

}  // namespace engine
