#include "engine/media/SoundStream.h"
#include <algorithm>

extern "C" {
#include <libswresample/swresample.h>
}

namespace engine {

void SoundStream::Free::operator()(SwrContext* converter) const { swr_free(&converter); }

SoundStream::SoundStream(std::unique_ptr<MediaStream> stream, float speed) : _stream(std::move(stream)), _speed(speed) {
    if (!_stream) return;
    const AVCodecContext& codec = _stream->format();
    setSourceFormat(codec.ch_layout, {codec.ch_layout.nb_channels, codec.sample_fmt, codec.sample_rate});
    if (!_converter) _stream = nullptr;
}

void SoundStream::setSourceFormat(const AVChannelLayout& layout, const Format& format) {
    _format = format;
    // A senseless rate could take half a minute and 400 MB to convert.
    constexpr int minRate = 4'000, maxRate = 192'000;
    const bool isSensible = format.rate >= minRate && format.rate <= maxRate;
    _converter = isSensible ? makeConverter(layout, format) : nullptr;
}

// The converter turns the file's samples into those that the game plays: always 16-bit stereo, at the same rate.
SoundStream::Converter SoundStream::makeConverter(const AVChannelLayout& layout, const Format& format) const {
    AVChannelLayout stereo, recorded = layout;
    av_channel_layout_default(&stereo, 2);
    // Some files, such as plain WAV files, do not name the speaker of each channel.
    if (recorded.order == AV_CHANNEL_ORDER_UNSPEC) av_channel_layout_default(&recorded, recorded.nb_channels);
    // With a _speed of 2, the converter is told twice the file's rate, so that the sound plays twice as fast.
    const int rateAtSpeed = static_cast<int>(static_cast<float>(format.rate) * _speed);
    SwrContext* context = nullptr;
    swr_alloc_set_opts2(&context, &stereo, AV_SAMPLE_FMT_S16, deviceRate, &recorded,
                        static_cast<AVSampleFormat>(format.sampleFormat), rateAtSpeed, 0, nullptr);
    Converter converter(context);
    const bool isReady = context && swr_init(context) >= 0;
    if (!isReady) return nullptr;
    return converter;
}

bool SoundStream::appendNext(std::vector<Sample>& samples) {
    if (!_stream || !_stream->decodeNextFrame()) return false;
    const AVFrame& frame = _stream->frame();
    // The format may change within a file that was joined from several recordings. The old converter would then read
    // channels that do not exist.
    const Format format{frame.ch_layout.nb_channels, frame.format, frame.sample_rate};
    if (format != _format) setSourceFormat(frame.ch_layout, format);
    convert(samples, const_cast<const std::uint8_t**>(frame.extended_data), frame.nb_samples);
    return true;
}

void SoundStream::appendRemainingSamples(std::vector<Sample>& samples) { convert(samples, nullptr, 0); }

// Converts a piece of the file to the format in which the game plays all sounds. If `samples` is null, appends the last
// samples, which the converter has kept back.
void SoundStream::convert(std::vector<Sample>& to, const std::uint8_t** samples, int count) {
    if (!_converter) return;
    const std::size_t oldSize = to.size();
    // At most so many Samples will come, each with a value for both channels. The converter may keep some back.
    const int maxCount = swr_get_out_samples(_converter.get(), count);
    to.resize(oldSize + static_cast<std::size_t>(std::max(maxCount, 0)));
    auto* output = reinterpret_cast<std::uint8_t*>(to.data() + oldSize);
    const int convertedCount = swr_convert(_converter.get(), &output, maxCount, samples, count);
    to.resize(oldSize + static_cast<std::size_t>(std::max(convertedCount, 0)));
}

}  // namespace engine
