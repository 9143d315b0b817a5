#pragma once
#include "engine/media/SoundStream.h"
#include <map>
#include <mutex>
#include <span>

namespace engine {

// Mixes the music and the effects. They only play on when somebody calls playInto(): the thread of the sound device, or
// a script that records.
class Mixer {
public:
    using Samples = std::vector<SoundStream::Sample>;
    struct Stereo {
        float left = 0, right = 0;
    };
    // What is heard in 1/44100 of a second. The amplitudes run from -1 to 1; the device cuts off what is louder.
    struct Moment {
        Stereo music, effects;
    };

    // Fills the output with the next moments of all music and effects.
    void playInto(std::span<Moment> output);
    void setSuspended(bool suspended);  // while true, the music and all effects stand still

    void setMusic(std::shared_ptr<SoundStream> music, bool loop);  // null: no music
    void rewindMusic();                                            // the music begins again
    void pauseMusic(bool paused);                                  // false: resumes it
    void setMusicVolume(float volume);

    struct Effect {
        std::shared_ptr<const Samples> samples;
        Stereo volume;
        bool loop = false, paused = false;
        bool isFadingOut = false;  // endEffect() was called
        bool hasEnded = false;
        std::size_t position = 0;  // the index of the next sample
    };
    static constexpr int all = 0;             // this id stands for all effects
    bool startEffect(int id, Effect effect);  // returns false when too many effects are playing
    void endEffect(int id);                   // fades the effect out over some milliseconds
    void pauseEffect(int id, bool paused);

private:
    void mixMusic(std::span<Moment> output);
    void decodeMusic(std::size_t count);  // until that many samples are ready to play
    void fadeOutMusic();
    void mixEndOfLastMusic(std::span<Moment> output);
    static void mixEffect(std::span<Moment> output, Effect& effect);
    template <class Function> void changeEffects(int id, Function function);

    std::mutex _mutex;
    bool _suspended = false;
    std::shared_ptr<SoundStream> _music;
    Samples _decoded;           // the latest part of the music that was decoded
    std::size_t _position = 0;  // the index in _decoded of the next sample to play
    bool _loop = false, _musicPaused = false;
    float _musicVolume = 1;               // set by setMusicVolume()
    float _heardVolume = 0;               // approaches _musicVolume, or 0 during a pause, over some milliseconds
    std::vector<Moment> _endOfLastMusic;  // the rest of the last music, which is fading out; see fadeOutMusic()
    std::map<int, Effect> _effects;
};

}  // namespace engine
