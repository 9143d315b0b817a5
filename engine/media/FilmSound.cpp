#include "engine/media/FilmSound.h"
#include "engine/draw/View.h"
#include <SDL.h>
#include <cmath>

namespace engine {

namespace {

constexpr int rate = SoundStream::rate;
constexpr std::size_t longest = std::size_t{rate} * 600, sampleSize = sizeof(SoundStream::Sample);

}  // namespace

std::unique_ptr<FilmSound> FilmSound::open(const std::string& path) {
    if (!isViewVisible() || SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) return nullptr;
    auto sound = std::make_unique<FilmSound>();
    SoundStream stream(MediaStream::open(path, AVMEDIA_TYPE_AUDIO));
    while (sound->_samples.size() < longest && stream.read(sound->_samples)) {}
    if (sound->_samples.empty()) return nullptr;
    SDL_AudioSpec wanted{};
    wanted.freq = rate;
    wanted.format = AUDIO_S16SYS;
    wanted.channels = 2;
    wanted.samples = 1024;
    sound->_device = SDL_OpenAudioDevice(nullptr, false, &wanted, nullptr, 0);
    if (!sound->_device) return nullptr;
    SDL_PauseAudioDevice(sound->_device, false);
    return sound;
}

FilmSound::~FilmSound() {
    if (_device) SDL_CloseAudioDevice(_device);
}

void FilmSound::playAt(double time) {
    constexpr double ahead = 0.25, mostDrift = 0.15;
    auto at = [this](double t) { return std::min(static_cast<std::size_t>(t * rate), _samples.size()); };
    double heard = static_cast<double>(_handedOver - SDL_GetQueuedAudioSize(_device) / sampleSize) / rate;
    if (std::abs(heard - time) > mostDrift) {
        SDL_ClearQueuedAudio(_device);
        _handedOver = at(time);
    }
    std::size_t end = at(time + ahead);
    if (end <= _handedOver) return;
    SDL_QueueAudio(_device, _samples.data() + _handedOver, static_cast<unsigned>((end - _handedOver) * sampleSize));
    _handedOver = end;
}

void FilmSound::silence() {
    SDL_ClearQueuedAudio(_device);
    _handedOver = 0;
}

}  // namespace engine
