#pragma once
#include "engine/media/MediaStream.h"

struct SwrContext;

namespace engine {

// A sound file, decoded piece by piece into the format that the device plays.
class SoundStream {
public:
    static constexpr int rate = 44100;  // samples a second
    struct Sample {
        std::int16_t left, right;
    };

    // With a `speed` of 2, the sound is an octave higher, and takes half the time.
    explicit SoundStream(std::unique_ptr<MediaStream> stream, float speed = 1);
    // Whether the sound can be played.
    explicit operator bool() const { return _stream != nullptr; }

    bool appendNext(std::vector<Sample>& samples);  // decodes some samples, and appends them; returns false at the end
    void rewind() { _stream->seek(0); }             // continues from the beginning
    // Call this after the last appendNext(): the converter still keeps the very last samples, and this function appends
    // them to `samples`. appendNext() must not be called after appendRest().
    void appendRest(std::vector<Sample>& samples);

private:
    void makeConverter(const AVChannelLayout& layout, int format, int sampleRate);  // makes a converter for that format
    void convert(std::vector<Sample>& to, const std::uint8_t** samples, int count);  // appends converted samples

    struct Free {
        void operator()(SwrContext* converter) const;  // destroys the converter
    };
    std::unique_ptr<MediaStream> _stream;
    float _speed;
    std::unique_ptr<SwrContext, Free> _converter;     // null if the format cannot be converted
    int _channels = 0, _format = 0, _sampleRate = 0;  // the format that the converter reads
};

}  // namespace engine
