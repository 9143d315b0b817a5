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

// Makes the converter from the file's format to the format of the device, 16-bit stereo. Makes no converter if the
// sample rate makes no sense: converting such a file could take half a minute and 400 MB.
void SoundStream::makeConverter(const AVChannelLayout& layout, int format, int sampleRate) {
    _converter = nullptr;
    _channels = layout.nb_channels;
    _format = format;
    _sampleRate = sampleRate;
    constexpr int minRate = 4'000, maxRate = 192'000;
    const bool isSensible = sampleRate >= minRate && sampleRate <= maxRate;
    if (!isSensible) return;

    AVChannelLayout stereo, recorded = layout;
    av_channel_layout_default(&stereo, 2);
    // Some files, such as plain WAV files, do not say which channel belongs to which speaker.
    if (recorded.order == AV_CHANNEL_ORDER_UNSPEC) av_channel_layout_default(&recorded, recorded.nb_channels);
    // With a _speed of 2, tells the converter that the file has twice as many samples a second as it really has. So the
    // sound is played twice as fast.
    const int rateAtSpeed = static_cast<int>(static_cast<float>(sampleRate) * _speed);
    SwrContext* converter = nullptr;
    swr_alloc_set_opts2(&converter, &stereo, AV_SAMPLE_FMT_S16, rate, &recorded, static_cast<AVSampleFormat>(format),
                        rateAtSpeed, 0, nullptr);
    _converter.reset(converter);
    const bool isReady = converter && swr_init(converter) >= 0;
    if (!isReady) _converter = nullptr;
}

// Decodes the next few samples of the file, and appends them to `samples` in the device's format. Returns false at the
// end of the file.
bool SoundStream::appendNext(std::vector<Sample>& samples) {
    if (!_stream || !_stream->decodeNextFrame()) return false;
    const AVFrame& frame = _stream->frame();
    const bool isOtherFormat =
        frame.ch_layout.nb_channels != _channels || frame.format != _format || frame.sample_rate != _sampleRate;
    // If several recordings were joined into one file, their formats may differ. The old converter would then read
    // channels that do not exist.
    if (isOtherFormat) makeConverter(frame.ch_layout, frame.format, frame.sample_rate);
    convert(samples, const_cast<const std::uint8_t**>(frame.extended_data), frame.nb_samples);
    return true;
}

void SoundStream::appendRest(std::vector<Sample>& samples) { convert(samples, nullptr, 0); }

// Converts `count` samples to the device's format, and appends them to `to`. If `samples` is null, appends the last
// converted samples, which the converter has kept back.
void SoundStream::convert(std::vector<Sample>& to, const std::uint8_t** samples, int count) {
    if (!_converter) return;
    const std::size_t oldSize = to.size();
    const int maxCount = swr_get_out_samples(_converter.get(), count);
    to.resize(oldSize + static_cast<std::size_t>(std::max(maxCount, 0)));
    auto* output = reinterpret_cast<std::uint8_t*>(to.data() + oldSize);
    const int convertedCount = swr_convert(_converter.get(), &output, maxCount, samples, count);
    to.resize(oldSize + static_cast<std::size_t>(std::max(convertedCount, 0)));
}

}  // namespace engine
