#pragma once
#include <functional>
#include <string>

namespace engine::audio {

// Plays one piece of music and many effects at a time. Volumes run from 0 to 1. Without a sound device, all functions
// return the same results as with one.

void preloadMusic(const std::string& file);
void playMusic(const std::string& file, bool loop = true);
void stopMusic();
void pauseMusic();
void resumeMusic();
void rewindMusic();
// Whether music was started, and neither stopped nor paused since then. Stays true when music without `loop` has ended.
bool isMusicPlaying();
float musicVolume();
void setMusicVolume(float volume);

struct Effect {
    bool loop = false;
    float pitch = 1;  // 2: an octave higher, and twice as fast
    float pan = 0;    // -1: left, 1: right
    float gain = 1;   // the volume, from 0 to 1
};
void preloadEffect(const std::string& file);
void unloadEffect(const std::string& file);
// Returns an id for the functions below; 0 when the effect cannot be played.
int playEffect(const std::string& file, Effect effect = {});
void stopEffect(int id);
void pauseEffect(int id);
void resumeEffect(int id);
void stopAllEffects();
void pauseAllEffects();
void resumeAllEffects();

// For tests: from now on, calls `listener` with the file's name whenever music or an effect starts.
void setSoundListener(std::function<void(const std::string& file)> listener);

}  // namespace engine::audio
