#pragma once
#include "engine/media/MediaStream.h"

struct SwrContext;

namespace engine {

// Decodes a sound file piece by piece into the device's format.
class SoundStream {
public:
    static constexpr int deviceRate = 44100;  // samples a second
    struct Sample {
        std::int16_t left, right;
    };

    // With a `speed` of 2, the sound is an octave higher, and half as long.
    explicit SoundStream(std::unique_ptr<MediaStream> stream, float speed = 1);
    // False if it cannot be played.
    explicit operator bool() const { return _stream != nullptr; }

    bool appendNext(std::vector<Sample>& samples);  // false at the end
    void rewind() { _stream->seek(0); }
    // Call this after the last appendNext(), since the converter still keeps some samples.
    void appendRemainingSamples(std::vector<Sample>& samples);

private:
    struct Format {
        int channels = 0, sampleFormat = 0, rate = 0;  // `sampleFormat`: an AVSampleFormat
        bool operator==(const Format&) const = default;
    };
    struct Free {
        void operator()(SwrContext* converter) const;
    };
    using Converter = std::unique_ptr<SwrContext, Free>;
    void setSourceFormat(const AVChannelLayout& layout, const Format& format);
    Converter makeConverter(const AVChannelLayout& layout, const Format& format) const;  // null on failure
    void convert(std::vector<Sample>& to, const std::uint8_t** samples, int count);

    std::unique_ptr<MediaStream> _stream;
    float _speed;
    Format _format;        // of the last decoded piece; it may change within a file
    Converter _converter;  // from _format to the device's; null if that is impossible
};

}  // namespace engine
