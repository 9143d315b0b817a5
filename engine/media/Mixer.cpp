#include "engine/media/Mixer.h"
#include "engine/base/Frame.h"
#include <algorithm>
#include <cmath>
#include <utility>

namespace engine {

namespace {

void add(Mixer::Stereo& to, SoundStream::Sample sample, Mixer::Stereo volume) {
    constexpr float loudest = 32768;
    to.left += sample.left / loudest * volume.left;
    to.right += sample.right / loudest * volume.right;
}

}  // namespace

void Mixer::play(std::span<Moment> to) {
    std::fill(to.begin(), to.end(), Moment{});
    std::lock_guard lock(_mutex);
    if (_suspended || isGamePaused()) return;
    mixEndOfLastMusic(to);
    if (_music) mixMusic(to);
    for (auto& [id, effect] : _effects)
        if (!effect.paused) mixEffect(to, effect);
    std::erase_if(_effects, [](auto& entry) { return entry.second.hasEnded; });
}

void Mixer::setSuspended(bool suspended) {
    std::lock_guard lock(_mutex);
    _suspended = suspended;
}

// ---- Music ----

void Mixer::setMusic(std::shared_ptr<SoundStream> music, bool loop) {
    {
        std::lock_guard lock(_mutex);
        if (_music) fadeOutMusic();
        _music = std::move(music);
        _loop = loop;
        _musicPaused = false;
    }
    rewindMusic();
}

// Plays the fading end of the current piece in advance, since the next piece may read from the same stream.
void Mixer::fadeOutMusic() {
    constexpr std::size_t untilSilent = 1024;
    _musicPaused = true;
    _endOfLastMusic.assign(untilSilent, {});
    mixMusic(_endOfLastMusic);
}

void Mixer::mixEndOfLastMusic(std::span<Moment> to) {
    const std::size_t count = std::min(to.size(), _endOfLastMusic.size());
    std::copy_n(_endOfLastMusic.begin(), count, to.begin());
    _endOfLastMusic.erase(_endOfLastMusic.begin(), _endOfLastMusic.begin() + static_cast<std::ptrdiff_t>(count));
}

void Mixer::rewindMusic() {
    std::lock_guard lock(_mutex);
    if (_music) _music->rewind();
    _decoded.clear();
    _at = 0;
}

void Mixer::pauseMusic(bool paused) {
    std::lock_guard lock(_mutex);
    _musicPaused = paused;
}

void Mixer::setMusicVolume(float volume) {
    std::lock_guard lock(_mutex);
    _musicVolume = std::clamp(volume, 0.f, 1.f);
}

// A jump in the volume would click, so the heard volume approaches the wanted one over some 20 milliseconds.
void Mixer::mixMusic(std::span<Moment> to) {
    constexpr float approach = 0.005f, inaudible = 0.001f;
    const float wantedVolume = _musicPaused ? 0 : _musicVolume;
    if (std::abs(wantedVolume - _heardVolume) < inaudible) _heardVolume = wantedVolume;
    if (_musicPaused && _heardVolume == 0) return;
    bool isRewound = false;
    while (_decoded.size() - _at < to.size()) {
        _decoded.erase(_decoded.begin(), _decoded.begin() + static_cast<std::ptrdiff_t>(std::exchange(_at, 0)));
        if (_music->read(_decoded)) {
            isRewound = false;
            continue;
        }
        if (!_loop || isRewound) break;  // a piece without a sample cannot loop
        _music->rewind();
        isRewound = true;
    }
    std::size_t count = std::min(to.size(), _decoded.size() - _at);
    for (Moment& moment : to.first(count)) {
        _heardVolume += (wantedVolume - _heardVolume) * approach;
        add(moment.music, _decoded[_at++], {_heardVolume, _heardVolume});
    }
}

// ---- Effects ----

bool Mixer::startEffect(int id, Effect effect) {
    constexpr std::size_t most = 32;
    std::lock_guard lock(_mutex);
    return _effects.size() < most && _effects.emplace(id, std::move(effect)).second;
}

// An effect that is cut off fades within some milliseconds, so that it does not click.
void Mixer::mixEffect(std::span<Moment> to, Effect& effect) {
    constexpr float fading = 0.985f, silent = 0.01f;
    for (Moment& moment : to) {
        if (effect.loop && effect.at == effect.samples->size()) effect.at = 0;
        effect.hasEnded = effect.at == effect.samples->size() ||
                          (effect.isCutOff && std::max(effect.volume.left, effect.volume.right) < silent);
        if (effect.hasEnded) return;
        add(moment.effects, (*effect.samples)[effect.at++], effect.volume);
        if (!effect.isCutOff) continue;
        effect.volume.left *= fading;
        effect.volume.right *= fading;
    }
}

template <class Function> void Mixer::withEffects(int id, Function function) {
    std::lock_guard lock(_mutex);
    for (auto& [each, effect] : _effects)
        if (id == all || id == each) function(effect);
}

void Mixer::endEffect(int id) {
    withEffects(id, [](Effect& effect) {
        effect.isCutOff = true;
        effect.hasEnded = effect.paused;
    });
}

void Mixer::pauseEffect(int id, bool paused) {
    withEffects(id, [paused](Effect& effect) { effect.paused = paused; });
}

}  // namespace engine
