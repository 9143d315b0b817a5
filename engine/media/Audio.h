#pragma once
#include <string>

namespace engine::audio {

// One channel for music, many for effects. A file's format is told from its content. Volumes run from 0 to 1 and are
// read back exactly as they were set.

void preloadMusic(const std::string& file);
void playMusic(const std::string& file, bool loop = true);
void stopMusic();
void pauseMusic();
void resumeMusic();
void rewindMusic();
bool isMusicPlaying();
float musicVolume();
void setMusicVolume(float volume);

struct Effect {
    bool loop = false;
    float pitch = 1, pan = 0, gain = 1;
};
void preloadEffect(const std::string& file);
void unloadEffect(const std::string& file);
int playEffect(const std::string& file, Effect how = {});  // an id above 0, or 0 when it cannot play
void stopEffect(int id);
void pauseEffect(int id);
void resumeEffect(int id);
void stopAllEffects();
void pauseAllEffects();
void resumeAllEffects();
float effectsVolume();
void setEffectsVolume(float volume);  // for the effects that play and those to come

}  // namespace engine::audio
