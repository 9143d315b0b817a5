#pragma once
#include "engine/base/Ref.h"
#include <functional>
#include <map>
#include <string>

// Plays all of the game's sound, at the player's volumes: music, which fades from one piece to the next, effects and
// voices. Sounds are named without their folder. Nothing plays before the volumes are set.
class SoundManager : public engine::Ref {
public:
    static SoundManager* getInstance();

    // ---- Music ----
    // Asking for the piece that is playing does not restart it; an empty name stops the music.
    void playBackgroundMusic(const std::string& name, bool loop = true);
    void playBackgroundMusicAtOnce(const std::string& name, bool loop = true);
    void stopBackgroundMusic();
    void pauseBackGroundMusic();
    void resumeBackgroundMusic();
    void rewindBackgroundMusic();
    bool isBackgroundMusic() const;
    const std::string& getBackgroundMusicPath() const { return _music; }
    void preloadBackgroundMusic(const std::string& name);
    void removeLoadedSound(const std::string& name);
    void setBGMVolume(float volume);  // temporary; the player's setting is unchanged
    // Limits the music's volume while a screen wants it quiet; 1 removes the limit.
    void limitBackgroundMusicVolume(float limit);
    void fadeOutBackgroundMusic(std::function<void()> silent, float volume = 0);

    // ---- Effects and voices. Each play function returns the sound's id, or 0 when nothing plays ----
    int playEffect(const std::string& name, bool loop = false, float pitch = 1);
    int playVoice(const std::string& name, bool loop = false);
    int playEffect(const std::string& path, bool loop, float gain, float pitch);  // ignores the player's volume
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
    void setBackgroundMusicVolume(float volume);
    void setEffectVolume(float volume) { _effectVolume = volume; }
    void setVoiceVolume(float volume) { _voiceVolume = volume; }

private:
    void playBGM(const std::string& name, bool loop);
    void fadeInBackgroundMusic();
    void stopFades();
    float wantedVolume() const;

    std::string _music;
    std::map<std::string, int> _lastLines;  // the ids of voices, by speaker: "06" for the voice 06_02
    float _musicVolume = 0, _effectVolume = 0, _voiceVolume = 0, _limit = 1;
};

inline SoundManager* sounds() { return SoundManager::getInstance(); }
