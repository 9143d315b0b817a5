#pragma once
#include "engine/media/SoundStream.h"
#include <map>
#include <mutex>
#include <span>

namespace engine {

// Mixes the music and the effects. Playback advances only as samples are requested: by the sound device's thread, or by
// a script that records.
class Mixer {
public:
    using Samples = std::vector<SoundStream::Sample>;
    struct Stereo {
        float left = 0, right = 0;
    };
    // What is heard in 1/44100 of a second, from -1 to 1. Louder sounds are cut off there by the device.
    struct Moment {
        Stereo music, effects;
    };

    // Advances the playback by `output.size()` samples, and writes them there.
    void play(std::span<Moment> output);
    void setSuspended(bool suspended);  // stops the music and all effects where they are

    void setMusic(std::shared_ptr<SoundStream> music, bool loop);  // null: none
    void rewindMusic();
    void pauseMusic(bool paused);
    void setMusicVolume(float volume);

    struct Effect {
        std::shared_ptr<const Samples> samples;
        Stereo volume;
        bool loop = false, paused = false;
        bool isFadingOut = false;  // endEffect() was called
        bool hasEnded = false;
        std::size_t position = 0;  // of the next sample
    };
    static constexpr int all = 0;             // in place of an effect's id
    bool startEffect(int id, Effect effect);  // false: too many sounds already
    void endEffect(int id);
    void pauseEffect(int id, bool paused);

private:
    void mixMusic(std::span<Moment> output);
    void decodeMusic(std::size_t count);
    void fadeOutMusic();
    void mixEndOfLastMusic(std::span<Moment> output);
    static void mixEffect(std::span<Moment> output, Effect& effect);
    template <class Function> void withEffects(int id, Function function);

    std::mutex _mutex;
    bool _suspended = false;
    std::shared_ptr<SoundStream> _music;
    Samples _decoded;           // a part of the music
    std::size_t _position = 0;  // the next sample in _decoded
    bool _loop = false, _musicPaused = false;
    float _musicVolume = 1;               // as set by setMusicVolume()
    float _heardVolume = 0;               // approaches _musicVolume, or 0 for a pause, within some milliseconds
    std::vector<Moment> _endOfLastMusic;  // the rest of a piece that fades out
    std::map<int, Effect> _effects;
};

}  // namespace engine
