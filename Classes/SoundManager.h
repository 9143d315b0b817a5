#pragma once
#include "engine/base/Ref.h"
#include <functional>
#include <map>
#include <string>

// Plays the game's music, effects and voices at the player's volumes. Sounds are named without their folder. Nothing
// can be heard before the volumes are set.
class SoundManager : public engine::Ref {
public:
    static SoundManager* getInstance();

    // ---- Music ----
    // These two functions do nothing if this music is already playing. An empty name stops the music.
    void playBackgroundMusic(const std::string& name, bool loop = true);        // fades from the last music to this
    void playBackgroundMusicAtOnce(const std::string& name, bool loop = true);  // without fading
    void stopBackgroundMusic();
    void pauseBackGroundMusic();
    void resumeBackgroundMusic();
    void rewindBackgroundMusic();    // plays it from the beginning
    bool isBackgroundMusic() const;  // whether music is playing
    const std::string& getBackgroundMusicPath() const { return _music; }
    void preloadBackgroundMusic(const std::string& name);  // so that it starts without a delay
    void removeLoadedSound(const std::string& name);       // frees the memory of a preloaded sound
    void setBGMVolume(float volume);                       // changes only the current volume, not the player's setting
    // For screens that have to be quiet. A limit of 1 ends this.
    void limitBackgroundMusicVolume(float limit);  // keeps the music at or below this volume
    // Fades the music out and stops it, then sets the volume to `volume` and calls `onSilent`.
    void fadeOutBackgroundMusic(std::function<void()> onSilent, float volume = 0);  // volume: set at the end

    // ---- Effects and voices. Each play function returns the sound's id, or 0 when nothing plays ----
    int playEffect(const std::string& name, bool loop = false, float pitch = 1);
    int playVoice(const std::string& name, bool loop = false);  // ends the same character's last voice
    // Plays a sound file, named with its folder, at the volume `gain` in place of the player's.
    int playEffect(const std::string& path, bool loop, float gain, float pitch);
    void preloadEffect(const std::string& name);
    void preloadVoice(const std::string& name);
    void stopEffect(int id);
    void pauseEffect(int id);
    void resumeEffect(int id);
    void stopAllEffect();
    void pauseAllEffects();
    void resumeAllEffects();

    // ---- The player's volumes, 0 to 1 ----
    float getBackgoundMusicVolume() const { return _musicVolume; }
    void setBackgroundMusicVolume(float volume);  // the player's setting
    void setEffectVolume(float volume) { _effectVolume = volume; }
    void setVoiceVolume(float volume) { _voiceVolume = volume; }

private:
    void playBGM(const std::string& name, bool loop);  // without fading
    void fadeInBackgroundMusic();                      // up to getMusicVolume()
    void stopFades();                                  // the volume stays as it is
    float getMusicVolume() const;                      // the player's volume, or the limit if that is lower

    std::string _music;  // the name of the current music, or of the next one while the last fades out
    std::map<std::string, int> _lastVoiceIds;  // by speaker: "06" for the voice "06_02"
    float _musicVolume = 0, _effectVolume = 0, _voiceVolume = 0, _limit = 1;
};

inline SoundManager* sounds() { return SoundManager::getInstance(); }
