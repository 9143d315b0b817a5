#pragma once
#include "engine/media/SoundStream.h"
#include <map>
#include <mutex>
#include <span>

namespace engine {

// Mixes the music and the effects. The sound device, or a script that records, calls playInto() for the next piece of
// sound. Between these calls, the music and the effects stand still.
class Mixer {
public:
    using Samples = std::vector<SoundStream::Sample>;
    struct Stereo {
        float left = 0, right = 0;
    };
    // The sound of 1/44100 of a second. The amplitudes run from -1 to 1; louder sounds are distorted.
    struct AudioFrame {
        Stereo music, effects;  // kept apart for recordings, which have separate channels for them
        Stereo sum() const { return {music.left + effects.left, music.right + effects.right}; }
    };

    void playInto(std::span<AudioFrame> output);
    void setSuspended(bool suspended);  // true: the music and all effects stand still

    void setMusic(std::shared_ptr<SoundStream> music, bool loop);  // replaces the music; null: stops it
    bool hasMusic();                                               // whether there is music; it may be paused
    void rewindMusic();                                            // continues from the music's beginning
    void setMusicPaused(bool paused);                              // true: pauses the music; false: resumes it
    void setMusicVolume(float volume);                             // sets the volume of the music, from 0 to 1

    struct Effect {
        std::shared_ptr<const Samples> samples;
        Stereo volume;
        bool loop = false, paused = false;
        bool isFadingOut = false;  // endEffect() was called
        bool hasEnded = false;
        std::size_t position = 0;  // the index of the next sample
    };
    static constexpr int allEffects = 0;      // pass this id to change all effects at once
    bool startEffect(int id, Effect effect);  // false if too many are playing
    void endEffect(int id);                   // fades it out over some milliseconds
    void setEffectPaused(int id, bool paused);

private:
    void mixMusic(std::span<AudioFrame> output);           // adds the music to the output
    void decodeMusic(std::size_t count);                   // decodes until `count` samples are ready to play
    void prepareFadeOut();                                 // called before _music is replaced: fills _endOfLastMusic
    void mixEndOfLastMusic(std::span<AudioFrame> output);  // writes the end of the replaced music to the output
    static void mixEffect(std::span<AudioFrame> output, Effect& effect);  // adds the effect to the output
    // Calls the function for the effect with that id, or for all effects if the id is `allEffects`.
    template <class Function> void forEachEffectWithId(int id, Function function);

    std::mutex _mutex;
    bool _suspended = false;
    float _loudness = 1;  // of the whole mix: fades to 0 when the game is paused or goes to the background
    std::shared_ptr<SoundStream> _music;
    Samples _decoded;           // the latest part of the music that was decoded
    std::size_t _position = 0;  // the index in _decoded of the next sample to play
    bool _loop = false, _musicPaused = false;
    float _musicVolume = 1;
    float _heardVolume = 0;                   // the present volume: gradually approaches _musicVolume, or 0 in a pause
    std::vector<AudioFrame> _endOfLastMusic;  // of the replaced music, which is fading out
    std::map<int, Effect> _effects;
};

}  // namespace engine
