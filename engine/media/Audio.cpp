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

constexpr float normalPitch = 1;
constexpr std::size_t maxCachedSamples = 8 << 20;  // of all decoded effects together

struct CachedEffect {
    std::shared_ptr<const Mixer::Samples> samples;  // never null
    unsigned lastUse;                               // State::useCount when the effect was last used
};

// Never destroyed: the sound device still plays while the process ends.
struct State {
    std::function<void(const std::string&)> listener;
    std::set<std::string> badFiles;
    Mixer mixer;
    SDL_AudioDeviceID device = 0;
    SoundRecording recording;

    std::map<std::string, std::shared_ptr<SoundStream>> tracks;  // all loaded music, by file
    std::string track;                                           // the present music's file
    bool isLoop = false;
    enum { Stopped, Playing, Paused } music = Stopped;
    float musicVolume = 1;

    std::map<std::pair<std::string, float>, CachedEffect> effects;  // by file and pitch
    std::set<std::string> preloading;
    unsigned useCount = 0;  // of all effects together
    int lastId = 0;

    std::vector<Mixer::AudioFrame> frames;  // kept by playOnDevice(), as allocating memory takes time
};
State& state = *new State;

// Called on a thread of SDL, when the device needs the next `size` bytes.
void playOnDevice(void*, Uint8* bytes, int size) {
    void* buffer = bytes;
    auto* output = static_cast<Mixer::Stereo*>(buffer);  // as openDevice() has asked for
    state.frames.resize(static_cast<std::size_t>(size) / sizeof(Mixer::Stereo));
    state.mixer.playInto(state.frames);
    std::ranges::transform(state.frames, output, &Mixer::AudioFrame::sum);
}

// 0 without a device, and also without a window: then nobody would hear the sound.
SDL_AudioDeviceID openDevice() {
    if (!isViewVisible()) return 0;
    SDL_AudioSpec wanted{};
    wanted.freq = SoundStream::deviceRate;
    wanted.format = AUDIO_F32SYS;
    wanted.channels = 2;
    wanted.samples = 1024;
    wanted.callback = playOnDevice;
    const bool hasAudio = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0;
    SDL_AudioDeviceID device = 0;
    if (hasAudio)
        device =
            SDL_OpenAudioDevice(/*name=*/nullptr, /*iscapture=*/false, &wanted, /*obtained=*/nullptr, /*changes=*/0);
    if (device)
        SDL_PauseAudioDevice(device, /*pause_on=*/false);
    else
        logWarning("There will be no sound: %s", SDL_GetError());
    return device;
}

void openDeviceOnce() {
    static std::once_flag isOpened;
    std::call_once(isOpened, [] { state.device = openDevice(); });
}

// Without output, sounds need not be decoded.
bool hasOutput() {
    openDeviceOnce();
    return state.device || state.recording.isRunning();
}

void logBadFile(const std::string& file) {
    const bool isNew = state.badFiles.insert(file).second;
    if (isNew) logWarning("The sound %s %s", file.c_str(), fileExists(file) ? "cannot be played" : "is missing");
}

std::unique_ptr<SoundStream> open(const std::string& file, float pitch) {
    std::optional<Bytes> bytes = readFile(file);
    if (!bytes) return nullptr;
    auto sound = std::make_unique<SoundStream>(MediaStream::openSound(std::move(*bytes)), pitch);
    const bool isPlayable = static_cast<bool>(*sound);
    return isPlayable ? std::move(sound) : nullptr;
}

std::shared_ptr<SoundStream> loadTrack(const std::string& file) {
    auto& track = state.tracks[file];
    if (!track) track = open(file, normalPitch);
    if (!track) logBadFile(file);
    return track;
}

// Brings the sound back after closeDevice(), or when the system's sound server has restarted.
void reopenStoppedDevice() {
    // While a script records, the device must stay paused; a reopened one would play.
    if (state.recording.isRunning()) return;
    // SDL calls a closed device "stopped", too. To close it once more does no harm.
    if (!state.device || SDL_GetAudioDeviceStatus(state.device) != SDL_AUDIO_STOPPED) return;
    SDL_CloseAudioDevice(state.device);
    const SDL_AudioDeviceID device = openDevice();
    if (device) state.device = device;  // otherwise keeps the closed one's id, so that the next call tries again
}

void startTrack() {
    reopenStoppedDevice();
    if (!hasOutput()) return;
    state.mixer.setMusic(loadTrack(state.track), state.isLoop);
    state.mixer.setMusicPaused(state.music == State::Paused);
}

void trimCache() {
    std::size_t total = 0;
    for (auto& [key, effect] : state.effects) total += effect.samples->size();
    while (total > maxCachedSamples) {
        auto oldest = std::ranges::min_element(state.effects, {}, [](auto& entry) { return entry.second.lastUse; });
        total -= oldest->second.samples->size();
        state.effects.erase(oldest);
    }
}

// Decodes a whole effect, since it has to start without a delay whenever it is played. A very long one loses its end,
// as it would fill the cache.
std::shared_ptr<const Mixer::Samples> decodeEffect(const std::string& file, float pitch) {
    constexpr float minPitch = 0.25f, maxPitch = 4;
    auto stream = open(file, std::clamp(pitch, minPitch, maxPitch));
    if (!stream) return nullptr;
    Mixer::Samples samples;
    bool hasMore = true;
    while (hasMore && samples.size() < maxCachedSamples) hasMore = stream->appendNext(samples);
    // The stream gives out each sample a little later than it decodes it, so the last few are still missing.
    stream->appendRemainingSamples(samples);
    return std::make_shared<Mixer::Samples>(std::move(samples));
}

void cacheEffect(const std::string& file, float pitch, const std::shared_ptr<const Mixer::Samples>& samples) {
    trimCache();
    ++state.useCount;
    state.effects[{file, pitch}] = {.samples = samples, .lastUse = state.useCount};
}

std::shared_ptr<const Mixer::Samples> loadEffect(const std::string& file, float pitch) {
    auto cached = state.effects.find({file, pitch});
    if (cached != state.effects.end()) {
        CachedEffect& effect = cached->second;
        ++state.useCount;
        effect.lastUse = state.useCount;
        return effect.samples;
    }
    auto samples = decodeEffect(file, pitch);
    if (samples)
        cacheEffect(file, pitch, samples);
    else
        logBadFile(file);
    return samples;
}

Mixer::Stereo volumeOf(const Effect& effect) {
    const float gain = std::clamp(effect.gain, 0.f, 1.f);
    return {gain * std::clamp(1 - effect.pan, 0.f, 1.f), gain * std::clamp(1 + effect.pan, 0.f, 1.f)};
}

}  // namespace

void setSoundListener(std::function<void(const std::string&)> listener) { state.listener = std::move(listener); }

void setSuspended(bool suspended) {
    state.mixer.setSuspended(suspended);
    if (!suspended) reopenStoppedDevice();
}

// state.device stays set: by this id, reopenStoppedDevice() later finds out that the device is closed.
void closeDevice() { SDL_CloseAudioDevice(state.device); }

void clearCache() {
    state.tracks.clear();
    state.effects.clear();
}

// Called by a script: from now on, the game's sound goes into a file, and nobody hears it. The mixer cannot also play
// for the sound device, which needs its sound in real time, while a recording runs in game time.
void startRecording(const std::string& file) {
    openDeviceOnce();  // before the next line silences the device: opened later, at the next sound, it would play
    if (state.device) SDL_PauseAudioDevice(state.device, /*pause_on=*/true);
    state.recording.start(file);
    // Without a sound device, nobody would have heard the present music, so it was not loaded. The recording needs it.
    const bool isMusicMissing = state.music != State::Stopped && !state.mixer.hasMusic();
    if (isMusicMissing) startTrack();
}

void recordFor(double seconds) { state.recording.record(state.mixer, seconds); }

// ---- Music ----

void preloadMusic(const std::string& file) {
    if (hasOutput()) loadTrack(file);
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
    notify(state.listener, file);  // only tests set a listener
}

void stopMusic() {
    state.music = State::Stopped;
    state.mixer.setMusic(nullptr, /*loop=*/false);
}

void pauseMusic() {
    if (state.music != State::Playing) return;
    state.music = State::Paused;
    state.mixer.setMusicPaused(/*paused=*/true);
}

void resumeMusic() {
    if (state.music != State::Paused) return;
    state.music = State::Playing;
    state.mixer.setMusicPaused(/*paused=*/false);
}

void rewindMusic() { state.mixer.rewindMusic(); }
bool isMusicPlaying() { return state.music == State::Playing; }
float musicVolume() { return state.musicVolume; }

void setMusicVolume(float volume) {
    state.musicVolume = volume;
    state.mixer.setMusicVolume(volume);
}

// ---- Effects ----

// If playEffect() comes before the background thread has finished, it decodes the effect, too.
void preloadEffect(const std::string& file) {
    if (!hasOutput()) return;
    if (state.effects.contains({file, normalPitch}) || state.preloading.contains(file)) return;
    state.preloading.insert(file);
    runInBackground([file] {
        auto samples = decodeEffect(file, normalPitch);
        post([file, samples] {
            state.preloading.erase(file);
            if (samples)
                cacheEffect(file, normalPitch, samples);
            else
                logBadFile(file);
        });
    });
}

void unloadEffect(const std::string& file) {
    std::erase_if(state.effects, [&](auto& entry) { return entry.first.first == file; });
}

// False if the effect cannot be decoded, or too many are playing.
static bool startInMixer(int id, const std::string& file, const Effect& effect) {
    auto samples = loadEffect(file, effect.pitch);
    return samples && state.mixer.startEffect(id, {samples, volumeOf(effect), effect.loop});
}

// Plays a sound besides the music, such as that of a button. The returned id is for stopEffect().
int playEffect(const std::string& file, Effect effect) {
    if (!fileExists(file)) {
        logBadFile(file);
        return 0;
    }
    const int id = state.lastId + 1;
    const bool isHeard = hasOutput();  // without output, nothing is decoded, but the caller still gets an id
    if (isHeard && !startInMixer(id, file, effect)) return 0;
    state.lastId = id;
    notify(state.listener, file);  // only tests set a listener
    return id;
}

// 0 is what playEffect() returns on failure, but means all effects to the mixer. So these three functions ignore it.
void stopEffect(int id) {
    if (id != Mixer::allEffects) state.mixer.endEffect(id);
}
void pauseEffect(int id) {
    if (id != Mixer::allEffects) state.mixer.setEffectPaused(id, /*paused=*/true);
}
void resumeEffect(int id) {
    if (id != Mixer::allEffects) state.mixer.setEffectPaused(id, /*paused=*/false);
}
void stopAllEffects() { state.mixer.endEffect(Mixer::allEffects); }
void pauseAllEffects() { state.mixer.setEffectPaused(Mixer::allEffects, /*paused=*/true); }
void resumeAllEffects() { state.mixer.setEffectPaused(Mixer::allEffects, /*paused=*/false); }

}  // namespace engine::audio
