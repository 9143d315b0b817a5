#pragma once
#include "engine/base/Ref.h"
#include <functional>
#include <string>

// All that is heard: music that fades from one piece to the next, effects and voices, each at the player's volume.
// Sounds are asked for by their bare names; nothing plays before the volumes are set.
class SoundManager : public engine::Ref {
public:
    static SoundManager* getInstance();

    // ---- Music ----
    // The same piece again goes on without a restart; an empty name stops it.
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
    void setBGMVolume(float volume);  // for the moment; the player's own stays
    // Holds the music down while a screen wants it quiet; 1 lifts that again.
    void limitBackgroundMusicVolume(float limit);
    void fadeOutBackgroundMusic(std::function<void()> silent, float volume = 0);

    // ---- Effects and voices: the sound's id, or 0 when it is silent ----
    int playEffect(const std::string& name, bool loop = false);
    int playVoice(const std::string& name, bool loop = false);
    int playEffect(const std::string& path, bool loop, float gain, float pitch);  // whatever the player's volume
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
    float _musicVolume = 0, _effectVolume = 0, _voiceVolume = 0, _limit = 1;
};
