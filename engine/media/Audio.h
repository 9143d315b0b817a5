#pragma once
#include <functional>
#include <string>

namespace engine::audio {

// One channel for music, many for effects. A file's format is detected from its content. Volumes run from 0 to 1 and
// read back exactly as they were set. Without a sound device all functions return the same results.

void preloadMusic(const std::string& file);
void playMusic(const std::string& file, bool loop = true);
void stopMusic();
void pauseMusic();
void resumeMusic();
void rewindMusic();
bool isMusicPlaying();  // true until stopped or paused, even after a track without loop has run out
float musicVolume();
void setMusicVolume(float volume);

struct Effect {
    bool loop = false;
    float pitch = 1;  // 2: an octave higher, and twice as fast
    float pan = 0;    // -1: left, 1: right
    float gain = 1;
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

// For tests: the listener gets the file name of every piece of music and effect that starts.
void setSoundListener(std::function<void(const std::string& file)> listener);

}  // namespace engine::audio
