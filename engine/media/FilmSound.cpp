#include "engine/media/FilmSound.h"
#include "engine/draw/View.h"
#include <SDL.h>
#include <cmath>

namespace engine {

namespace {

constexpr int rate = SoundStream::deviceRate;
constexpr std::size_t maxSamples = std::size_t{rate} * 600;  // ten minutes
constexpr std::size_t sampleSize = sizeof(SoundStream::Sample);

// Plays what SDL_QueueAudio() gives it. 0 if there is no device.
SDL_AudioDeviceID openQueueDevice() {
    SDL_AudioSpec wanted{};
    wanted.freq = rate;
    wanted.format = AUDIO_S16SYS;
    wanted.channels = 2;
    wanted.samples = 1024;
    return SDL_OpenAudioDevice(/*name=*/nullptr, /*iscapture=*/false, &wanted, /*obtained=*/nullptr, /*changes=*/0);
}

}  // namespace

std::unique_ptr<FilmSound> FilmSound::open(const std::string& path) {
    // Without a window, as in most tests, nobody would hear the sound.
    if (!isViewVisible() || SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) return nullptr;
    auto sound = std::make_unique<FilmSound>();
    // Decodes the whole sound track now, so that syncTo() can begin anywhere in it.
    SoundStream stream(MediaStream::open(path, AVMEDIA_TYPE_AUDIO));
    bool hasMore = true;
    while (hasMore && sound->_samples.size() < maxSamples) hasMore = stream.appendNext(sound->_samples);
    const bool hasSoundTrack = !sound->_samples.empty();
    if (!hasSoundTrack) return nullptr;
    sound->_device = openQueueDevice();
    if (!sound->_device) return nullptr;
    SDL_PauseAudioDevice(sound->_device, /*pause_on=*/false);
    return sound;
}

FilmSound::~FilmSound() {
    if (_device) SDL_CloseAudioDevice(_device);
}

// Keeps a film's sound together with its pictures. The sound device plays from a queue, which always has to hold the
// sound for the next quarter of a second.
void FilmSound::syncTo(double filmTime) {
    constexpr double queueLength = 0.25, maxDrift = 0.15;  // in seconds
    auto sampleAt = [this](double seconds) {
        return std::min(static_cast<std::size_t>(seconds * rate), _samples.size());
    };
    const std::size_t unplayedSamples = SDL_GetQueuedAudioSize(_device) / sampleSize;
    // _queueEnd is the place in the film's sound up to which the queue was filled. What still waits in the queue comes
    // just before it, and the player now hears what comes before that.
    const double soundTime = static_cast<double>(_queueEnd - unplayedSamples) / rate;
    const bool isOutOfSync = std::abs(soundTime - filmTime) > maxDrift;
    if (isOutOfSync) {  // as after a pause: the sound jumps to the film's time, where an empty queue begins
        SDL_ClearQueuedAudio(_device);
        _queueEnd = sampleAt(filmTime);
    }
    const std::size_t newEnd = sampleAt(filmTime + queueLength);
    if (newEnd <= _queueEnd) return;  // the queue is still long enough, or the sound has ended
    SDL_QueueAudio(_device, _samples.data() + _queueEnd, static_cast<unsigned>((newEnd - _queueEnd) * sampleSize));
    _queueEnd = newEnd;
}

void FilmSound::silence() {
    SDL_ClearQueuedAudio(_device);
    _queueEnd = 0;
}

}  // namespace engine
