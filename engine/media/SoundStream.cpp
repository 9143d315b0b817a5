#include "engine/media/SoundStream.h"
#include <algorithm>

extern "C" {
#include <libswresample/swresample.h>
}

namespace engine {

void SoundStream::Free::operator()(SwrContext* converter) const { swr_free(&converter); }

SoundStream::SoundStream(std::unique_ptr<MediaStream> stream, float speed) : _stream(std::move(stream)) {
    if (!_stream) return;
    const AVCodecContext& format = _stream->format();
    constexpr int highest = 192'000;  // converting a senseless rate takes half a minute and 400 MB
    if (format.sample_rate > highest) {
        _stream = nullptr;
        return;
    }
    AVChannelLayout stereo, recorded = format.ch_layout;
    av_channel_layout_default(&stereo, 2);
    _channels = recorded.nb_channels;
    _format = format.sample_fmt;
    // A sound without a layout, such as a plain WAV file, has only a number of channels.
    if (recorded.order == AV_CHANNEL_ORDER_UNSPEC) av_channel_layout_default(&recorded, recorded.nb_channels);
    SwrContext* converter = nullptr;
    swr_alloc_set_opts2(&converter, &stereo, AV_SAMPLE_FMT_S16, rate, &recorded, format.sample_fmt,
                        static_cast<int>(static_cast<float>(format.sample_rate) * speed), 0, nullptr);
    _converter.reset(converter);
    if (!converter || swr_init(converter) < 0) _stream = nullptr;
}

bool SoundStream::read(std::vector<Sample>& to) {
    if (!_stream || !_stream->advance()) return false;
    const AVFrame& frame = _stream->frame();
    // A damaged or a joined file may go on in another format, with fewer channels than the converter would read.
    if (frame.ch_layout.nb_channels != _channels || frame.format != _format) return true;
    convert(to, const_cast<const std::uint8_t**>(frame.extended_data), frame.nb_samples);
    return true;
}

void SoundStream::finish(std::vector<Sample>& to) { convert(to, nullptr, 0); }

void SoundStream::convert(std::vector<Sample>& to, const std::uint8_t** samples, int count) {
    std::size_t end = to.size();
    int most = swr_get_out_samples(_converter.get(), count);
    to.resize(end + static_cast<std::size_t>(std::max(most, 0)));
    auto* out = reinterpret_cast<std::uint8_t*>(to.data() + end);
    int made = swr_convert(_converter.get(), &out, most, samples, count);
    to.resize(end + static_cast<std::size_t>(std::max(made, 0)));
}

}  // namespace engine
