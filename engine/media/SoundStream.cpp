#include "engine/media/SoundStream.h"
#include <algorithm>

extern "C" {
#include <libswresample/swresample.h>
}

namespace engine {

void SoundStream::Free::operator()(SwrContext* converter) const { swr_free(&converter); }

SoundStream::SoundStream(std::unique_ptr<MediaStream> stream, float speed) : _stream(std::move(stream)), _speed(speed) {
    if (!_stream) return;
    const AVCodecContext& format = _stream->format();
    makeConverter(format.ch_layout, format.sample_fmt, format.sample_rate);
    if (!_converter) _stream = nullptr;
}

void SoundStream::makeConverter(const AVChannelLayout& layout, int format, int sampleRate) {
    _converter = nullptr;
    _channels = layout.nb_channels;
    _format = format;
    _sampleRate = sampleRate;
    constexpr int lowest = 4'000,
                  highest = 192'000;  // converting a senseless rate takes up to half a minute and 400 MB
    if (sampleRate < lowest || sampleRate > highest) return;

    AVChannelLayout stereo, recorded = layout;
    av_channel_layout_default(&stereo, 2);
    // A sound without a layout, such as a plain WAV file, has only a number of channels.
    if (recorded.order == AV_CHANNEL_ORDER_UNSPEC) av_channel_layout_default(&recorded, recorded.nb_channels);
    SwrContext* converter = nullptr;
    swr_alloc_set_opts2(&converter, &stereo, AV_SAMPLE_FMT_S16, rate, &recorded, static_cast<AVSampleFormat>(format),
                        static_cast<int>(static_cast<float>(sampleRate) * _speed), 0, nullptr);
    _converter.reset(converter);
    if (converter && swr_init(converter) < 0) _converter = nullptr;
}

bool SoundStream::read(std::vector<Sample>& to) {
    if (!_stream || !_stream->advance()) return false;
    const AVFrame& frame = _stream->frame();
    // Recordings that were joined into one file may differ. The old converter would read channels that are not there.
    if (frame.ch_layout.nb_channels != _channels || frame.format != _format || frame.sample_rate != _sampleRate)
        makeConverter(frame.ch_layout, frame.format, frame.sample_rate);
    convert(to, const_cast<const std::uint8_t**>(frame.extended_data), frame.nb_samples);
    return true;
}

void SoundStream::finish(std::vector<Sample>& to) { convert(to, nullptr, 0); }

void SoundStream::convert(std::vector<Sample>& to, const std::uint8_t** samples, int count) {
    if (!_converter) return;
    std::size_t end = to.size();
    int most = swr_get_out_samples(_converter.get(), count);
    to.resize(end + static_cast<std::size_t>(std::max(most, 0)));
    auto* out = reinterpret_cast<std::uint8_t*>(to.data() + end);
    int made = swr_convert(_converter.get(), &out, most, samples, count);
    to.resize(end + static_cast<std::size_t>(std::max(made, 0)));
}

}  // namespace engine
