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
    struct Moment {
        Stereo music, effects;  // samples, from -1 to 1 unless they clip
    };

    // Advances the playback by `to.size()` samples, and writes them there.
    void play(std::span<Moment> to);
    void setSuspended(bool suspended);  // stops the music and all effects where they are

    void setMusic(std::shared_ptr<SoundStream> music, bool loop);  // null: none
    void rewindMusic();
    void pauseMusic(bool paused);
    void setMusicVolume(float volume);

    struct Effect {
        std::shared_ptr<const Samples> samples;
        Stereo volume;
        bool loop = false, paused = false, isCutOff = false, hasEnded = false;
        std::size_t at = 0;
    };
    static constexpr int all = 0;
    bool startEffect(int id, Effect effect);  // false: too many sounds already
    void endEffect(int id);
    void pauseEffect(int id, bool paused);

private:
    void mixMusic(std::span<Moment> to);
    void fadeOutMusic();
    void mixEndOfLastMusic(std::span<Moment> to);
    static void mixEffect(std::span<Moment> to, Effect& effect);
    template <class Function> void withEffects(int id, Function function);

    std::mutex _mutex;
    bool _suspended = false;
    std::shared_ptr<SoundStream> _music;
    Samples _decoded;  // the music's next samples, played up to _at
    std::size_t _at = 0;
    bool _loop = false, _musicPaused = false;
    float _musicVolume = 1, _heardVolume = 0;
    std::vector<Moment> _endOfLastMusic;
    std::map<int, Effect> _effects;
};

}  // namespace engine
