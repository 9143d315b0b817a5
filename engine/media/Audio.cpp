#include "engine/media/Audio.h"
#include "engine/base/Log.h"
#include "engine/draw/View.h"
#include "engine/io/Files.h"
#include <SDL.h>
#include <SDL_mixer.h>
#include <algorithm>
#include <array>
#include <cmath>
#include <map>
#include <memory>
#include <set>

namespace engine::audio {

namespace {

constexpr int channelCount = 32, allChannels = -1;
constexpr std::size_t mostSamples = 32 << 20;  // bytes of decoded effects that are kept for their next use

// A piece of music, decoded from the file's bytes while it plays.
struct Track {
    std::string file;
    Bytes bytes;
    std::unique_ptr<Mix_Music, void (*)(Mix_Music*)> music{nullptr, Mix_FreeMusic};  // null without a device
};

struct Samples {
    std::unique_ptr<Mix_Chunk, void (*)(Mix_Chunk*)> chunk{nullptr, Mix_FreeChunk};
    unsigned lastUse = 0;
};

// The effect that a channel played last.
struct Voice {
    int id = 0;
    float gain = 1;
};

// Never destroyed: the device's own thread plays on while the process ends.
struct State {
    std::function<void(const std::string&)> listener;
    std::set<std::string> badFiles;

    std::unique_ptr<Track> track, preloaded;
    enum { Stopped, Playing, Paused } music = Stopped;
    float musicVolume = 1;

    std::map<std::pair<std::string, float>, Samples> effects;  // by file and pitch
    std::array<Voice, channelCount> voices;
    int lastId = 0;
    unsigned uses = 0;
};
State& state = *new State;

// Opens the device with the first sound. A headless run has none, unless the environment names an audio driver.
bool hasDevice() {
    static bool opened = [] {
        if (!isViewVisible()) SDL_SetHint(SDL_HINT_AUDIODRIVER, "dummy");
        bool ok = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0 && Mix_OpenAudio(44100, AUDIO_S16SYS, 2, 1024) == 0;
        if (ok)
            Mix_AllocateChannels(channelCount);
        else
            logWarning("There will be no sound: %s", SDL_GetError());
        return ok;
    }();
    return opened;
}

// Logs each bad file once, however often it is requested.
std::nullptr_t complain(const std::string& file) {
    if (state.badFiles.insert(file).second)
        logWarning("The sound %s %s", file.c_str(), fileExists(file) ? "cannot be played" : "is missing");
    return nullptr;
}

SDL_RWops* reader(const Bytes& bytes) { return SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size())); }

int forMixer(float volume) { return static_cast<int>(std::lround(std::clamp(volume, 0.f, 1.f) * MIX_MAX_VOLUME)); }

std::unique_ptr<Track> loadTrack(const std::string& file) {
    std::optional<Bytes> bytes = readFile(file);
    if (!bytes) return complain(file);
    auto track = std::make_unique<Track>();
    track->file = file;
    track->bytes = std::move(*bytes);
    if (!hasDevice()) return track;
    track->music.reset(Mix_LoadMUS_RW(reader(track->bytes), true));
    if (!track->music) return complain(file);
    return track;
}

// Changes the pitch by resampling, as if the samples had been recorded at another rate.
void changePitch(Mix_Chunk& chunk, float pitch) {
    int rate = 0, channels = 0;
    Uint16 format = 0;
    Mix_QuerySpec(&rate, &format, &channels);
    int recorded = static_cast<int>(static_cast<float>(rate) * std::clamp(pitch, 0.25f, 4.f));
    auto count = static_cast<Uint8>(channels);
    SDL_AudioCVT change;
    if (SDL_BuildAudioCVT(&change, format, count, recorded, format, count, rate) <= 0) return;
    change.len = static_cast<int>(chunk.alen);
    change.buf = static_cast<Uint8*>(SDL_malloc(chunk.alen * static_cast<std::size_t>(change.len_mult)));
    if (!change.buf) return;
    std::copy_n(chunk.abuf, chunk.alen, change.buf);
    SDL_ConvertAudio(&change);
    SDL_free(chunk.abuf);
    chunk.abuf = change.buf;
    chunk.alen = static_cast<Uint32>(change.len_cvt);
}

bool isHeard(const Samples& samples) {
    for (int channel = 0; channel < channelCount; ++channel)
        if (Mix_Playing(channel) && Mix_GetChunk(channel) == samples.chunk.get()) return true;
    return false;
}

// Drops cached effects, the least recently used first.
void makeRoom() {
    std::size_t total = 0;
    for (auto& [key, samples] : state.effects) total += samples.chunk->alen;
    while (total > mostSamples) {
        auto oldest = state.effects.end();
        for (auto entry = state.effects.begin(); entry != state.effects.end(); ++entry) {
            bool isOlder = oldest == state.effects.end() || entry->second.lastUse < oldest->second.lastUse;
            if (isOlder && !isHeard(entry->second)) oldest = entry;
        }
        if (oldest == state.effects.end()) return;
        total -= oldest->second.chunk->alen;
        state.effects.erase(oldest);
    }
}

Mix_Chunk* loadEffect(const std::string& file, float pitch) {
    auto known = state.effects.find({file, pitch});
    if (known == state.effects.end()) {
        std::optional<Bytes> bytes = readFile(file);
        Samples samples;
        if (bytes) samples.chunk.reset(Mix_LoadWAV_RW(reader(*bytes), true));
        if (!samples.chunk) return complain(file);
        if (pitch != 1) changePitch(*samples.chunk, pitch);
        makeRoom();
        known = state.effects.emplace(std::pair(file, pitch), std::move(samples)).first;
    }
    known->second.lastUse = ++state.uses;
    return known->second.chunk.get();
}

int freeChannel() {
    for (int channel = 0; channel < channelCount; ++channel)
        if (!Mix_Playing(channel)) return channel;
    return -1;
}

void applyVolume(int channel) { Mix_Volume(channel, forMixer(state.voices[channel].gain)); }

// Does nothing when the effect's channel has since been given to another effect.
template <class Function> void withEffect(int id, Function function) {
    for (int channel = 0; channel < channelCount; ++channel)
        if (id > 0 && state.voices[channel].id == id) function(channel);
}

}  // namespace

void setSoundListener(std::function<void(const std::string&)> listener) { state.listener = std::move(listener); }

// ---- Music ----

void preloadMusic(const std::string& file) {
    if (!state.track || state.track->file != file) state.preloaded = loadTrack(file);
}

void playMusic(const std::string& file, bool loop) {
    stopMusic();
    if (state.preloaded && state.preloaded->file == file) state.track = std::move(state.preloaded);
    if (!state.track || state.track->file != file) state.track = loadTrack(file);
    if (!state.track) return;
    state.music = State::Playing;
    setMusicVolume(state.musicVolume);
    if (Mix_Music* music = state.track->music.get()) Mix_PlayMusic(music, loop ? -1 : 0);
    if (auto listener = state.listener) listener(file);
}

void stopMusic() {
    state.music = State::Stopped;
    if (state.track && state.track->music) Mix_HaltMusic();
}

void pauseMusic() {
    if (state.music != State::Playing) return;
    state.music = State::Paused;
    if (state.track->music) Mix_PauseMusic();
}

void resumeMusic() {
    if (state.music != State::Paused) return;
    state.music = State::Playing;
    if (state.track->music) Mix_ResumeMusic();
}

void rewindMusic() {
    if (state.music != State::Stopped && state.track->music) Mix_RewindMusic();
}

bool isMusicPlaying() { return state.music == State::Playing; }
float musicVolume() { return state.musicVolume; }

void setMusicVolume(float volume) {
    state.musicVolume = volume;
    if (state.track && state.track->music) Mix_VolumeMusic(forMixer(volume));
}

// ---- Effects ----

void preloadEffect(const std::string& file) {
    if (hasDevice()) loadEffect(file, 1);
}

void unloadEffect(const std::string& file) {
    std::erase_if(state.effects, [&](auto& entry) { return entry.first.first == file; });
}

int playEffect(const std::string& file, Effect how) {
    if (!fileExists(file)) {
        complain(file);
        return 0;
    }
    if (hasDevice()) {
        Mix_Chunk* chunk = loadEffect(file, how.pitch);
        int channel = freeChannel();
        if (!chunk || channel < 0) return 0;
        state.voices[channel] = {state.lastId + 1, how.gain};
        applyVolume(channel);
        auto side = [](float share) { return static_cast<Uint8>(std::clamp(share, 0.f, 1.f) * 255); };
        Mix_SetPanning(channel, side(1 - how.pan), side(1 + how.pan));
        Mix_PlayChannel(channel, chunk, how.loop ? -1 : 0);
    }
    int id = ++state.lastId;
    if (auto listener = state.listener) listener(file);
    return id;
}

void stopEffect(int id) {
    withEffect(id, [](int channel) { Mix_HaltChannel(channel); });
}
void pauseEffect(int id) { withEffect(id, Mix_Pause); }
void resumeEffect(int id) { withEffect(id, Mix_Resume); }
void stopAllEffects() { Mix_HaltChannel(allChannels); }
void pauseAllEffects() { Mix_Pause(allChannels); }
void resumeAllEffects() { Mix_Resume(allChannels); }

}  // namespace engine::audio
