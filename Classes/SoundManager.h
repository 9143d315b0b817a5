#pragma once
#include "engine/base/Ref.h"
#include <functional>
#include <map>
#include <string>

// Silent until the player's volumes are set. Sounds are named without their folder.
class SoundManager : public engine::Ref {
public:
    static SoundManager* getInstance();

    // ---- Music ----
    // Music that is already playing goes on. "" stops the music.
    void playBackgroundMusic(const std::string& name, bool loop = true);  // fades from the last music to this one
    void playBackgroundMusicAtOnce(const std::string& name, bool loop = true);
    void stopBackgroundMusic();
    void pauseBackGroundMusic();
    void resumeBackgroundMusic();
    void rewindBackgroundMusic();
    bool isBackgroundMusic() const;
    const std::string& getBackgroundMusicPath() const { return _music; }
    void preloadBackgroundMusic(const std::string& name);
    void removeLoadedSound(const std::string& name);
    void setBGMVolume(float volume);  // the current volume, but not the player's setting
    // For a screen that has to be quiet. Call it with 1 when the screen closes.
    void limitBackgroundMusicVolume(float limit);
    void fadeOutBackgroundMusic(std::function<void()> onSilent);

    // ---- Effects and voices. Each play function returns the sound's id, or 0 when nothing plays ----
    int playEffect(const std::string& name, bool loop = false, float pitch = 1);  // at the player's volume
    // Ends the same speaker's last line. `name` begins with the speaker: "06" in "06_02".
    int playVoice(const std::string& name, bool loop = false);
    // `path` includes the folder. `gain` replaces the player's volume.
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
    void setBackgroundMusicVolume(float volume);  // also changes the current volume
    void setEffectVolume(float volume) { _effectVolume = volume; }
    void setVoiceVolume(float volume) { _voiceVolume = volume; }

private:
    void playBGM(const std::string& name, bool loop);  // without fading
    void fadeInBackgroundMusic();
    void stopFades();              // the volume stays as it is now
    float getMusicVolume() const;  // the limit, if that is lower than the player's volume

    std::string _music;  // the name of the current music, or of the next one while the last fades out
    std::map<std::string, int> _lastVoiceIds;  // by speaker, such as "06"
    float _musicVolume = 0, _effectVolume = 0, _voiceVolume = 0, _limit = 1;
};

inline SoundManager* sounds() { return SoundManager::getInstance(); }
