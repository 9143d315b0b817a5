#include "SoundManager.h"
#include "engine/base/Frame.h"
#include "engine/media/Audio.h"
#include <algorithm>

using namespace engine;

namespace {

// The interval is in seconds; the full volume is 1.
constexpr float fadeInterval = 0.1f, fadeOutStep = 0.0375f, fadeInStep = 0.00625f;
constexpr const char *fadeOutKey = "fade_out_scheduler", *fadeInKey = "fade_in_scheduler";

// All sound files have the extension ".png", though they are no pictures. Callers pass the names of music and effects
// with the extension, and the names of voices without it.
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
        stopBackgroundMusic();
        return;
    }
    fadeOutBackgroundMusic([this, name, loop] {
        setBGMVolume(0);
        // The music goes on where it was last stopped. Players visit a screen so briefly that they would otherwise only
        // ever hear the beginning of its music.
        playBGM(name, loop);
        fadeInBackgroundMusic();
    });
}

// Without a fade, and from the beginning: for a fever in the casino, for example.
void SoundManager::playBackgroundMusicAtOnce(const std::string& name, bool loop) {
    if (name == _music) return;
    _music = name;
    stopFades();
    stopBackgroundMusic();
    setBGMVolume(getMusicVolume());
    if (!name.empty()) playBGM(name, loop);
    rewindBackgroundMusic();  // playBGM() goes on where the music was last stopped; without music, this does nothing
}

void SoundManager::fadeOutBackgroundMusic(std::function<void()> onSilent) {
    stopFades();
    if (!audio::isMusicPlaying()) {
        if (onSilent) onSilent();
        return;
    }
    auto lowerVolume = [this, onSilent = std::move(onSilent)](float) {
        const float currentVolume = audio::musicVolume();
        if (currentVolume > 0) {
            setBGMVolume(currentVolume - fadeOutStep);
            return;
        }
        setBGMVolume(0);               // the last step may have led below 0
        unschedule(this, fadeOutKey);  // ends the timer; the rest of this function still runs
        audio::stopMusic();
        if (onSilent) onSilent();
    };
    schedule(this, fadeOutKey, std::move(lowerVolume), fadeInterval);
}

void SoundManager::fadeInBackgroundMusic() {
    stopFades();
    auto raiseVolume = [this](float) {
        const float currentVolume = audio::musicVolume();
        const float targetVolume = getMusicVolume();  // read each time, as the player may move the slider meanwhile
        if (currentVolume < targetVolume)
            setBGMVolume(std::min(currentVolume + fadeInStep, targetVolume));
        else
            unschedule(this, fadeInKey);
    };
    schedule(this, fadeInKey, raiseVolume, fadeInterval);
}

// Makes the music quieter while another sound has to be heard, such as that of a victory, and later louder again:
// `limit` is the highest volume for now. The volume falls at once, but rises gradually.
void SoundManager::limitBackgroundMusicVolume(float limit) {
    _limit = limit;
    // The last music is just fading out. The next one will begin quietly, and only rise up to the new limit.
    const bool isFadingOut = isScheduled(this, fadeOutKey);
    if (isFadingOut) return;
    const float targetVolume = getMusicVolume();  // what the player has set, but at most _limit
    const bool mustBeLouder = audio::musicVolume() < targetVolume;
    if (mustBeLouder && audio::isMusicPlaying()) {
        fadeInBackgroundMusic();
    } else {
        stopFades();
        setBGMVolume(targetVolume);
    }
}

void SoundManager::stopFades() {
    unschedule(this, fadeOutKey);
    unschedule(this, fadeInKey);
}

float SoundManager::getMusicVolume() const { return std::min(_musicVolume, _limit); }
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
    const std::string speaker = name.substr(0, name.find('_'));
    int& lastId = _lastVoiceIds[speaker];
    stopEffect(lastId);  // else a character would say two lines at once when the player taps quickly
    lastId = playEffect(voiceFile(name), loop, _voiceVolume, 1);  // 1: at the usual pitch
    return lastId;
}

void SoundManager::preloadEffect(const std::string& name) { audio::preloadEffect(effectFile(name)); }
void SoundManager::preloadVoice(const std::string& name) { audio::preloadEffect(voiceFile(name)); }
void SoundManager::stopEffect(int id) { audio::stopEffect(id); }
void SoundManager::pauseEffect(int id) { audio::pauseEffect(id); }
void SoundManager::resumeEffect(int id) { audio::resumeEffect(id); }
void SoundManager::stopAllEffect() { audio::stopAllEffects(); }
void SoundManager::pauseAllEffects() { audio::pauseAllEffects(); }
void SoundManager::resumeAllEffects() { audio::resumeAllEffects(); }
