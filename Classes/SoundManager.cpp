#include "SoundManager.h"
#include "engine/base/Frame.h"
#include "engine/media/Audio.h"
#include <algorithm>

using namespace engine;

namespace {

constexpr float fadeInterval = 0.1f, fadeOutStep = 0.0375f, fadeInStep = 0.00625f;
constexpr const char *fadeOutKey = "fade_out_scheduler", *fadeInKey = "fade_in_scheduler";

// Every sound file is named ".png", whatever it holds.
std::string musicFile(const std::string& name) { return "tmp/aa/" + name; }
std::string effectFile(const std::string& name) { return "tmp/bb/" + name; }
std::string voiceFile(const std::string& name) { return "tmp/cc/" + name + ".png"; }

}  // namespace

SoundManager* SoundManager::getInstance() {
    static SoundManager* manager = new SoundManager;
    return manager;
}

// ---- Music ----

void SoundManager::playBackgroundMusic(const std::string& name, bool loop) {
    if (name == _music) return;
    _music = name;
    if (name.empty()) {
        stopFades();
        return stopBackgroundMusic();
    }
    fadeOutBackgroundMusic([this, name, loop] {
        setBGMVolume(0);
        playBGM(name, loop);
        fadeInBackgroundMusic();
    });
}

void SoundManager::playBackgroundMusicAtOnce(const std::string& name, bool loop) {
    if (name == _music) return;
    _music = name;
    stopFades();
    stopBackgroundMusic();
    setBGMVolume(wantedVolume());
    if (!name.empty()) playBGM(name, loop);
}

void SoundManager::fadeOutBackgroundMusic(std::function<void()> silent, float volume) {
    stopFades();
    if (!audio::isMusicPlaying()) {
        if (silent) silent();
        return;
    }
    auto fade = [this, silent = std::move(silent), volume](float) {
        float now = audio::musicVolume();
        if (volume < now || now > fadeOutStep) return setBGMVolume(now - fadeOutStep);
        setBGMVolume(volume);
        unschedule(this, fadeOutKey);
        audio::stopMusic();
        if (silent) silent();
    };
    schedule(this, fadeOutKey, std::move(fade), fadeInterval);
}

// The fade takes many seconds, so it reads the target volume on every step: the player may move the slider.
void SoundManager::fadeInBackgroundMusic() {
    stopFades();
    auto fade = [this](float) {
        float now = audio::musicVolume(), to = wantedVolume();
        if (now < to)
            setBGMVolume(std::min(now + fadeInStep, to));
        else
            unschedule(this, fadeInKey);
    };
    schedule(this, fadeInKey, fade, fadeInterval);
}

void SoundManager::limitBackgroundMusicVolume(float limit) {
    _limit = limit;
    if (isScheduled(this, fadeOutKey)) return;  // the next piece will start with the new limit
    unschedule(this, fadeInKey);
    float now = audio::musicVolume(), wanted = wantedVolume();
    if (audio::isMusicPlaying() && !_music.empty() && now < wanted)
        fadeInBackgroundMusic();
    else
        setBGMVolume(wanted);
}

void SoundManager::stopFades() {
    unschedule(this, fadeOutKey);
    unschedule(this, fadeInKey);
}

float SoundManager::wantedVolume() const { return std::min(_musicVolume, _limit); }
void SoundManager::playBGM(const std::string& name, bool loop) { audio::playMusic(musicFile(name), loop); }
void SoundManager::stopBackgroundMusic() { audio::stopMusic(); }
void SoundManager::pauseBackGroundMusic() { audio::pauseMusic(); }
void SoundManager::resumeBackgroundMusic() { audio::resumeMusic(); }
void SoundManager::rewindBackgroundMusic() { audio::rewindMusic(); }
bool SoundManager::isBackgroundMusic() const { return audio::isMusicPlaying(); }

void SoundManager::preloadBackgroundMusic(const std::string& name) {
    if (!name.empty()) audio::preloadMusic(musicFile(name));
}

void SoundManager::removeLoadedSound(const std::string& name) {
    if (!name.empty()) audio::unloadEffect(musicFile(name));
}

void SoundManager::setBGMVolume(float volume) { audio::setMusicVolume(volume); }

void SoundManager::setBackgroundMusicVolume(float volume) {
    _musicVolume = volume;
    setBGMVolume(volume);
}

// ---- Effects and voices ----

int SoundManager::playEffect(const std::string& path, bool loop, float gain, float pitch) {
    return audio::playEffect(path, {.loop = loop, .pitch = pitch, .gain = gain});
}

int SoundManager::playEffect(const std::string& name, bool loop, float pitch) {
    return _effectVolume > 0 ? playEffect(effectFile(name), loop, _effectVolume, pitch) : 0;
}

int SoundManager::playVoice(const std::string& name, bool loop) {
    if (_voiceVolume <= 0 || name.empty()) return 0;
    int& lastLine = _lastLines[name.substr(0, name.find('_'))];
    stopEffect(lastLine);  // else a character would talk over herself when the player taps on quickly
    return lastLine = playEffect(voiceFile(name), loop, _voiceVolume, 1);
}

void SoundManager::preloadEffect(const std::string& name) { audio::preloadEffect(effectFile(name)); }
void SoundManager::preloadVoice(const std::string& name) { audio::preloadEffect(voiceFile(name)); }
void SoundManager::stopEffect(int id) { audio::stopEffect(id); }
void SoundManager::pauseEffect(int id) { audio::pauseEffect(id); }
void SoundManager::resumeEffect(int id) { audio::resumeEffect(id); }
void SoundManager::stopAllEffect() { audio::stopAllEffects(); }
void SoundManager::pauseAllEffects() { audio::pauseAllEffects(); }
void SoundManager::resumeAllEffects() { audio::resumeAllEffects(); }
