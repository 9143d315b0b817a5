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

constexpr std::size_t maxCachedSamples = 8 << 20;  // of decoded effects that are kept for their next use

struct CachedEffect {
    std::shared_ptr<const Mixer::Samples> samples = std::make_shared<Mixer::Samples>();  // none until it is decoded
    unsigned lastUse = 0;                                                                // a serial number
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

    std::map<std::pair<std::string, float>, CachedEffect> effects;  // by file and pitch
    int lastId = 0;
    unsigned lastUse = 0;

    std::vector<Mixer::Moment> moments;  // a buffer for playOnDevice(), which runs on the device's thread
};
State& state = *new State;

// SDL calls this when the device needs `size` more bytes.
void playOnDevice(void*, Uint8* bytes, int size) {
    auto& moments = state.moments;
    moments.resize(static_cast<std::size_t>(size) / sizeof(Mixer::Stereo));
    state.mixer.play(moments);
    auto* output = static_cast<Mixer::Stereo*>(static_cast<void*>(bytes));
    for (std::size_t i = 0; i < moments.size(); ++i) {
        const auto& [music, effects] = moments[i];
        output[i] = {music.left + effects.left, music.right + effects.right};
    }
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
    const bool hasAudio = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0;
    const SDL_AudioDeviceID device = hasAudio ? SDL_OpenAudioDevice(nullptr, false, &wanted, nullptr, 0) : 0;
    if (!device) {
        logWarning("There will be no sound: %s", SDL_GetError());
        return;  // keeps the number of a device that has stopped, so that reopenStoppedDevice() tries again
    }
    state.device = device;
    SDL_PauseAudioDevice(device, false);  // starts it
}

// Opens the device at the first call. Returns whether there is one, or a recording; if not, sounds are not even
// decoded.
bool ensureOutput() {
    static std::once_flag isOpened;
    std::call_once(isOpened, openDevice);
    return state.device || state.recording.isRunning();
}

// Logs each bad file once, however often it is requested.
void logBadFile(const std::string& file) {
    const bool isNew = state.badFiles.insert(file).second;
    if (isNew) logWarning("The sound %s %s", file.c_str(), fileExists(file) ? "cannot be played" : "is missing");
}

// Null when the file is missing or cannot be played.
std::unique_ptr<SoundStream> open(const std::string& file, float pitch) {
    std::optional<Bytes> bytes = readFile(file);
    if (!bytes) return nullptr;
    auto sound = std::make_unique<SoundStream>(MediaStream::openSound(std::move(*bytes)), pitch);
    const bool isPlayable = static_cast<bool>(*sound);
    return isPlayable ? std::move(sound) : nullptr;
}

std::shared_ptr<SoundStream> loadTrack(const std::string& file) {
    auto& track = state.tracks[file];
    if (!track) track = open(file, 1);
    if (!track) logBadFile(file);
    return track;
}

// When the sound server restarts, SDL stops the device for good. Each new piece of music then tries to open another.
void reopenStoppedDevice() {
    if (!state.device || SDL_GetAudioDeviceStatus(state.device) != SDL_AUDIO_STOPPED) return;
    SDL_CloseAudioDevice(state.device);
    openDevice();
}

void startTrack() {
    reopenStoppedDevice();
    if (ensureOutput()) state.mixer.setMusic(loadTrack(state.track), state.isLoop);
}

// Removes effects from a cache that is too large, the least recently used first.
void trimCache() {
    std::size_t total = 0;
    for (auto& [key, effect] : state.effects) total += effect.samples->size();
    while (total > maxCachedSamples) {
        auto oldest = std::ranges::min_element(state.effects, {}, [](auto& entry) { return entry.second.lastUse; });
        total -= oldest->second.samples->size();
        state.effects.erase(oldest);
    }
}

std::shared_ptr<const Mixer::Samples> decodeEffect(const std::string& file, float pitch) {
    auto stream = open(file, std::clamp(pitch, 0.25f, 4.f));
    if (!stream) return nullptr;
    Mixer::Samples samples;
    while (samples.size() < maxCachedSamples && stream->read(samples)) {}
    stream->finish(samples);
    return std::make_shared<Mixer::Samples>(std::move(samples));
}

// `samples` is null if the file cannot be decoded.
void cacheEffect(const std::string& file, float pitch, const std::shared_ptr<const Mixer::Samples>& samples) {
    if (!samples) {
        logBadFile(file);
        return;
    }
    trimCache();
    state.effects[{file, pitch}] = {samples, ++state.lastUse};
}

std::shared_ptr<const Mixer::Samples> loadEffect(const std::string& file, float pitch) {
    auto cached = state.effects.find({file, pitch});
    const bool isDecoded = cached != state.effects.end() && !cached->second.samples->empty();
    if (isDecoded) {
        cached->second.lastUse = ++state.lastUse;
        return cached->second.samples;
    }
    auto samples = decodeEffect(file, pitch);
    cacheEffect(file, pitch, samples);
    return samples;
}

}  // namespace

void setSoundListener(std::function<void(const std::string&)> listener) { state.listener = std::move(listener); }

void setSuspended(bool suspended) { state.mixer.setSuspended(suspended); }

void clearCache() {
    state.tracks.clear();
    state.effects.clear();
}

void startRecording(const std::string& file) {
    const bool hadOutput = ensureOutput();
    if (state.device) SDL_PauseAudioDevice(state.device, true);  // it plays in real time, the recording in game time
    state.recording.start(file);
    const bool isMusicMissing = !hadOutput && state.music != State::Stopped;  // it was not loaded without an output
    if (isMusicMissing) startTrack();
}

void recordFor(double seconds) { state.recording.record(state.mixer, seconds); }

// ---- Music ----

void preloadMusic(const std::string& file) {
    if (ensureOutput()) loadTrack(file);
}

void playMusic(const std::string& file, bool loop) {
    stopMusic();
    if (!fileExists(file)) {
        logBadFile(file);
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

// Decodes the effect in the background. If it is played before that is done, playEffect() decodes it, too.
void preloadEffect(const std::string& file) {
    constexpr float normalPitch = 1;
    if (!ensureOutput()) return;
    const bool isNew = state.effects.try_emplace({file, normalPitch}).second;
    if (!isNew) return;
    runInBackground([file] {
        auto samples = decodeEffect(file, normalPitch);
        post([file, samples] { cacheEffect(file, normalPitch, samples); });
    });
}

void unloadEffect(const std::string& file) {
    std::erase_if(state.effects, [&](auto& entry) { return entry.first.first == file; });
}

int playEffect(const std::string& file, Effect how) {
    if (!fileExists(file)) {
        logBadFile(file);
        return 0;
    }
    const int id = state.lastId + 1;
    if (ensureOutput()) {
        auto samples = loadEffect(file, how.pitch);
        if (!samples) return 0;
        const float gain = std::clamp(how.gain, 0.f, 1.f);
        const Mixer::Stereo volume{gain * std::clamp(1 - how.pan, 0.f, 1.f), gain * std::clamp(1 + how.pan, 0.f, 1.f)};
        const bool isStarted = state.mixer.startEffect(id, {samples, volume, how.loop});
        if (!isStarted) return 0;
    }
    state.lastId = id;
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
