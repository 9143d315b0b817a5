#include "engine/media/Audio.h"
#include "engine/base/Frame.h"
#include "engine/base/Log.h"
#include "engine/base/Ref.h"
#include "engine/base/Worker.h"
#include "engine/draw/View.h"
#include "engine/io/Files.h"
#include "engine/media/AudioOutput.h"
#include "engine/media/Mixer.h"
#include "engine/media/SoundRecording.h"
#include <SDL.h>
#include <algorithm>
#include <set>

namespace engine::audio {

namespace {

constexpr std::size_t mostSamples = 8 << 20;  // of decoded effects that are kept for their next use

struct DecodedEffect {
    std::shared_ptr<const Mixer::Samples> samples = std::make_shared<Mixer::Samples>();  // none until it is decoded
    unsigned lastUse = 0;
};

// Never destroyed: the device's own thread plays on while the process ends.
struct State {
    std::function<void(const std::string&)> listener;
    std::set<std::string> badFiles;
    Mixer mixer;
    SDL_AudioDeviceID device = 0;
    SoundRecording recording;

    // All music that was loaded, not yet decoded, and the piece that is playing.
    std::map<std::string, std::shared_ptr<SoundStream>> tracks;
    std::string track;
    bool isLoop = false;
    enum { Stopped, Playing, Paused } music = Stopped;
    float musicVolume = 1;

    std::map<std::pair<std::string, float>, DecodedEffect> effects;  // by file and pitch
    int lastId = 0;
    unsigned uses = 0;

    std::vector<Mixer::Moment> moments;  // what the device is about to play; its thread alone uses them
};
State& state = *new State;

void playOnDevice(void*, Uint8* bytes, int size) {
    auto& moments = state.moments;
    moments.resize(static_cast<std::size_t>(size) / sizeof(Mixer::Stereo));
    state.mixer.play(moments);
    auto* out = static_cast<Mixer::Stereo*>(static_cast<void*>(bytes));  // a block of floats
    for (auto& [music, effects] : moments) *out++ = {music.left + effects.left, music.right + effects.right};
}

// A run without a window has no device.
void openDevice() {
    if (!isViewVisible()) return;
    SDL_AudioSpec wanted{};
    wanted.freq = SoundStream::rate;
    wanted.format = AUDIO_F32SYS;
    wanted.channels = 2;
    wanted.samples = 1024;
    wanted.callback = playOnDevice;
    const SDL_AudioDeviceID opened =
        SDL_InitSubSystem(SDL_INIT_AUDIO) == 0 ? SDL_OpenAudioDevice(nullptr, false, &wanted, nullptr, 0) : 0;
    if (!opened) return logWarning("There will be no sound: %s", SDL_GetError());
    state.device = opened;
    SDL_PauseAudioDevice(opened, false);
}

// Whether there is a device or a recording; if not, sounds are not even decoded. The first call opens the device.
bool isHeard() {
    static std::once_flag asked;
    std::call_once(asked, openDevice);
    return state.device || state.recording.isRunning();
}

// Logs each bad file once, however often it is requested.
std::nullptr_t complain(const std::string& file) {
    if (state.badFiles.insert(file).second)
        logWarning("The sound %s %s", file.c_str(), fileExists(file) ? "cannot be played" : "is missing");
    return nullptr;
}

std::unique_ptr<SoundStream> open(const std::string& file, float pitch) {
    std::optional<Bytes> bytes = readFile(file);
    auto sound = std::make_unique<SoundStream>(bytes ? MediaStream::openSound(std::move(*bytes)) : nullptr, pitch);
    return *sound ? std::move(sound) : nullptr;
}

std::shared_ptr<SoundStream> loadTrack(const std::string& file) {
    auto& track = state.tracks[file];
    if (!track) track = open(file, 1);
    return track ? track : complain(file);
}

// When the sound server restarts, SDL stops the device for good. Each new piece of music then tries to open another.
void reopenStoppedDevice() {
    if (!state.device || SDL_GetAudioDeviceStatus(state.device) != SDL_AUDIO_STOPPED) return;
    SDL_CloseAudioDevice(state.device);
    openDevice();
}

void startTrack() {
    reopenStoppedDevice();
    if (isHeard()) state.mixer.setMusic(loadTrack(state.track), state.isLoop);
}

// Drops cached effects, the least recently used first.
void makeRoom() {
    std::size_t total = 0;
    for (auto& [key, effect] : state.effects) total += effect.samples->size();
    while (total > mostSamples) {
        auto oldest = std::min_element(state.effects.begin(), state.effects.end(), [](auto& one, auto& other) {
            return one.second.lastUse < other.second.lastUse;
        });
        total -= oldest->second.samples->size();
        state.effects.erase(oldest);
    }
}

std::shared_ptr<const Mixer::Samples> decodeEffect(const std::string& file, float pitch) {
    auto stream = open(file, std::clamp(pitch, 0.25f, 4.f));
    if (!stream) return nullptr;
    Mixer::Samples samples;
    while (samples.size() < mostSamples && stream->read(samples)) {}
    stream->finish(samples);
    return std::make_shared<Mixer::Samples>(std::move(samples));
}

std::shared_ptr<const Mixer::Samples> keepEffect(const std::string& file, float pitch,
                                                 std::shared_ptr<const Mixer::Samples> samples) {
    if (!samples) return complain(file);
    makeRoom();
    state.effects[{file, pitch}] = {samples, ++state.uses};
    return samples;
}

std::shared_ptr<const Mixer::Samples> loadEffect(const std::string& file, float pitch) {
    auto known = state.effects.find({file, pitch});
    if (known == state.effects.end() || known->second.samples->empty())
        return keepEffect(file, pitch, decodeEffect(file, pitch));
    known->second.lastUse = ++state.uses;
    return known->second.samples;
}

}  // namespace

void setSoundListener(std::function<void(const std::string&)> listener) { state.listener = std::move(listener); }

void setSuspended(bool suspended) { state.mixer.setSuspended(suspended); }

void clearCache() {
    state.tracks.clear();
    state.effects.clear();
}

void startRecording(const std::string& file) {
    bool wasHeard = isHeard();
    if (state.device) SDL_PauseAudioDevice(state.device, true);  // it plays in real time, the recording in game time
    state.recording.start(file);
    if (!wasHeard && state.music != State::Stopped) startTrack();
}

void recordFor(double seconds) { state.recording.run(state.mixer, seconds); }

// ---- Music ----

void preloadMusic(const std::string& file) {
    if (isHeard()) loadTrack(file);
}

void playMusic(const std::string& file, bool loop) {
    stopMusic();
    if (!fileExists(file)) {
        complain(file);
        return;
    }
    state.music = State::Playing;
    state.track = file;
    state.isLoop = loop;
    startTrack();
    notify(state.listener, file);
}

void stopMusic() {
    state.music = State::Stopped;
    state.mixer.setMusic(nullptr, false);
}

void pauseMusic() {
    if (state.music != State::Playing) return;
    state.music = State::Paused;
    state.mixer.pauseMusic(true);
}

void resumeMusic() {
    if (state.music != State::Paused) return;
    state.music = State::Playing;
    state.mixer.pauseMusic(false);
}

void rewindMusic() { state.mixer.rewindMusic(); }
bool isMusicPlaying() { return state.music == State::Playing; }
float musicVolume() { return state.musicVolume; }

void setMusicVolume(float volume) {
    state.musicVolume = volume;
    state.mixer.setMusicVolume(volume);
}

// ---- Effects ----

// Decodes it in the background; playEffect() does not wait for that, but decodes it itself.
void preloadEffect(const std::string& file) {
    if (!isHeard() || !state.effects.try_emplace({file, 1}).second) return;
    runInBackground([file] { post([file, samples = decodeEffect(file, 1)] { keepEffect(file, 1, samples); }); });
}

void unloadEffect(const std::string& file) {
    std::erase_if(state.effects, [&](auto& entry) { return entry.first.first == file; });
}

int playEffect(const std::string& file, Effect how) {
    if (!fileExists(file)) {
        complain(file);
        return 0;
    }
    if (isHeard()) {
        auto samples = loadEffect(file, how.pitch);
        auto volume = [&](float side) {
            return std::clamp(how.gain, 0.f, 1.f) * std::clamp(1 + side * how.pan, 0.f, 1.f);
        };
        if (!samples || !state.mixer.startEffect(state.lastId + 1, {samples, {volume(-1), volume(1)}, how.loop}))
            return 0;
    }
    int id = ++state.lastId;
    notify(state.listener, file);
    return id;
}

void stopEffect(int id) {
    if (id != Mixer::all) state.mixer.endEffect(id);
}
void pauseEffect(int id) {
    if (id != Mixer::all) state.mixer.pauseEffect(id, true);
}
void resumeEffect(int id) {
    if (id != Mixer::all) state.mixer.pauseEffect(id, false);
}
void stopAllEffects() { state.mixer.endEffect(Mixer::all); }
void pauseAllEffects() { state.mixer.pauseEffect(Mixer::all, true); }
void resumeAllEffects() { state.mixer.pauseEffect(Mixer::all, false); }

}  // namespace engine::audio
