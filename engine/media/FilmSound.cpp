#include "engine/media/FilmSound.h"
#include "engine/draw/View.h"
#include "engine/media/MediaStream.h"
#include <SDL.h>
#include <cmath>

extern "C" {
#include <libswresample/swresample.h>
}

namespace engine {

namespace {

constexpr int rate = 44100, sampleSize = 4;  // two channels of 16 bits
constexpr std::size_t longest = std::size_t{rate} * sampleSize * 600;

}  // namespace

std::unique_ptr<FilmSound> FilmSound::open(const std::string& path) {
    if (!isViewVisible() || SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) return nullptr;
    auto sound = std::make_unique<FilmSound>();
    if (!sound->decode(path)) return nullptr;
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

bool FilmSound::decode(const std::string& path) {
    auto stream = MediaStream::open(path, AVMEDIA_TYPE_AUDIO);
    if (!stream) return false;
    const AVCodecContext& format = stream->format();
    AVChannelLayout stereo = AV_CHANNEL_LAYOUT_STEREO, recorded = format.ch_layout;
    SwrContext* converter = nullptr;
    swr_alloc_set_opts2(&converter, &stereo, AV_SAMPLE_FMT_S16, rate, &recorded, format.sample_fmt, format.sample_rate,
                        0, nullptr);
    bool ok = converter && swr_init(converter) == 0;
    while (ok && _samples.size() < longest && stream->advance()) {
        const AVFrame& frame = stream->frame();
        std::size_t end = _samples.size();
        _samples.resize(end + static_cast<std::size_t>(swr_get_out_samples(converter, frame.nb_samples)) * sampleSize);
        std::uint8_t* out = _samples.data() + end;
        int count = swr_convert(converter, &out, static_cast<int>((_samples.size() - end) / sampleSize),
                                const_cast<const std::uint8_t**>(frame.extended_data), frame.nb_samples);
        _samples.resize(end + static_cast<std::size_t>(std::max(count, 0)) * sampleSize);
    }
    swr_free(&converter);
    return !_samples.empty();
}

void FilmSound::playAt(double time) {
    constexpr double ahead = 0.25, mostDrift = 0.15;
    auto at = [this](double t) { return std::min(static_cast<std::size_t>(t * rate) * sampleSize, _samples.size()); };
    double heard = static_cast<double>(_handedOver - SDL_GetQueuedAudioSize(_device)) / (rate * sampleSize);
    if (std::abs(heard - time) > mostDrift) {
        SDL_ClearQueuedAudio(_device);
        _handedOver = at(time);
    }
    std::size_t end = at(time + ahead);
    if (end <= _handedOver) return;
    SDL_QueueAudio(_device, _samples.data() + _handedOver, static_cast<unsigned>(end - _handedOver));
    _handedOver = end;
}

void FilmSound::silence() {
    SDL_ClearQueuedAudio(_device);
    _handedOver = 0;
}

}  // namespace engine
