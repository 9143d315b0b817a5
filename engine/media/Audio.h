#pragma once
#include <functional>
#include <string>

namespace engine::audio {

// Plays one piece of music and many effects at a time. Volumes run from 0 to 1. Without a sound device, all functions
// return the same as with one.

void preloadMusic(const std::string& file);
void playMusic(const std::string& file, bool loop = true);  // music with `loop` continues where it was last stopped
void stopMusic();                                           // resumeMusic() does not continue it
void pauseMusic();
void resumeMusic();
void rewindMusic();
// Still true when music without `loop` has come to its end.
bool isMusicPlaying();
float musicVolume();
void setMusicVolume(float volume);  // also that of all later music

struct Effect {
    bool loop = false;
    float pitch = 1;  // 2: an octave higher, and twice as fast
    float pan = 0;    // -1: left, 1: right
    float gain = 1;   // from 0 to 1
};
void preloadEffect(const std::string& file);  // in the background, for playEffect()
void unloadEffect(const std::string& file);
// An id for the functions below; 0 if the effect cannot be played.
int playEffect(const std::string& file, Effect effect = {});
void stopEffect(int id);  // which may have ended already
void pauseEffect(int id);
void resumeEffect(int id);
void stopAllEffects();
void pauseAllEffects();
void resumeAllEffects();

// For tests: `listener` gets the file's name whenever music or an effect starts.
void setSoundListener(std::function<void(const std::string& file)> listener);

}  // namespace engine::audio
