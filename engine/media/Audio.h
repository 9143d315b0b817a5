#pragma once
#include <functional>
#include <string>

namespace engine::audio {

// Plays one piece of music and many effects at a time. Volumes run from 0 to 1. Without a sound device, all functions
// return the same results as with a device.

void preloadMusic(const std::string& file);  // loads the file now, so that playMusic() starts without a delay
void playMusic(const std::string& file, bool loop = true);  // replaces the music; a loop goes on where it was stopped
void stopMusic();                                           // ends the music; only playMusic() starts it again
void pauseMusic();                                          // interrupts the music until resumeMusic() is called
void resumeMusic();                                         // continues paused music where it was interrupted
void rewindMusic();                                         // moves the present music back to its beginning
// Whether music was started, and neither stopped nor paused since then. When music without `loop` has come to its end,
// this is still true.
bool isMusicPlaying();
float musicVolume();
void setMusicVolume(float volume);  // also that of all later music

struct Effect {
    bool loop = false;
    float pitch = 1;  // 2: an octave higher, and twice as fast
    float pan = 0;    // -1: left, 1: right
    float gain = 1;   // the volume
};
void preloadEffect(const std::string& file);  // in the background, for playEffect()
void unloadEffect(const std::string& file);
// Returns an id, with which the functions below can stop or pause the effect; 0 if it cannot be played.
int playEffect(const std::string& file, Effect effect = {});
void stopEffect(int id);  // does nothing if the effect has ended already
void pauseEffect(int id);
void resumeEffect(int id);
void stopAllEffects();  // but not the music
void pauseAllEffects();
void resumeAllEffects();

// For tests: `listener` gets the file's name whenever music or an effect starts.
void setSoundListener(std::function<void(const std::string& file)> listener);

}  // namespace engine::audio
