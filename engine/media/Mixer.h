#pragma once
#include "engine/media/SoundStream.h"
#include <map>
#include <mutex>
#include <span>

namespace engine {

// Mixes the music and the effects, whenever the sound device, or a script that records, calls playInto() for the next
// piece. In between, all sounds stand still.
class Mixer {
public:
    using Samples = std::vector<SoundStream::Sample>;
    struct Stereo {
        float left = 0, right = 0;
    };
    // Lasts 1/44100 of a second. Amplitudes run from -1 to 1; louder sounds are distorted.
    struct AudioFrame {
        Stereo music, effects;  // recordings have separate channels for them
        Stereo sum() const { return {music.left + effects.left, music.right + effects.right}; }
    };

    void playInto(std::span<AudioFrame> output);
    void setSuspended(bool suspended);

    void setMusic(std::shared_ptr<SoundStream> music, bool loop);  // null: stops the music
    bool hasMusic();                                               // also if it is paused
    void rewindMusic();
    void setMusicPaused(bool paused);
    void setMusicVolume(float volume);  // from 0 to 1

    struct Effect {
        std::shared_ptr<const Samples> samples;
        Stereo volume;
        bool loop = false, paused = false;
        bool isFadingOut = false;
        bool hasEnded = false;
        std::size_t position = 0;
    };
    static constexpr int allEffects = 0;      // in place of an id
    bool startEffect(int id, Effect effect);  // false if too many are playing
    void endEffect(int id);                   // fades it out over some milliseconds
    void setEffectPaused(int id, bool paused);

private:
    void mixMusic(std::span<AudioFrame> output);
    void decodeMusic(std::size_t count);
    void prepareFadeOut();  // before _music is replaced: fills _endOfLastMusic
    void mixEndOfLastMusic(std::span<AudioFrame> output);
    static void mixEffect(std::span<AudioFrame> output, Effect& effect);
    template <class Function> void forEachEffectWithId(int id, Function function);

    std::mutex _mutex;
    bool _suspended = false;
    float _loudness = 1;  // of the whole mix: fades to 0 when the game is paused or goes to the background
    std::shared_ptr<SoundStream> _music;
    Samples _decoded;           // the latest part of the music
    std::size_t _position = 0;  // in _decoded: the next sample to play
    bool _loop = false, _musicPaused = false;
    float _musicVolume = 1;
    float _heardVolume = 0;  // gradually approaches _musicVolume, or 0 in a pause
    std::vector<AudioFrame> _endOfLastMusic;
    std::map<int, Effect> _effects;
};

}  // namespace engine
