#pragma once
#include "engine/media/MediaStream.h"

struct SwrContext;

namespace engine {

// A sound, decoded piece by piece into what the device plays: pairs of samples for left and right.
class SoundStream {
public:
    static constexpr int rate = 44100;
    struct Sample {
        std::int16_t left, right;
    };

    // At twice the speed a sound is an octave higher.
    explicit SoundStream(std::unique_ptr<MediaStream> stream, float speed = 1);
    // False when there is no stream, or none that the device could play.
    explicit operator bool() const { return _stream != nullptr; }

    // Appends the next samples. Returns false at the end.
    bool read(std::vector<Sample>& to);
    void rewind() { _stream->seek(0); }
    // Appends the last samples, which the converter has held back to blend them with those that follow. Nothing can be
    // read after it.
    void finish(std::vector<Sample>& to);

private:
    void makeConverter(const AVChannelLayout& layout, int format, int sampleRate);
    void convert(std::vector<Sample>& to, const std::uint8_t** samples, int count);

    struct Free {
        void operator()(SwrContext* converter) const;
    };
    std::unique_ptr<MediaStream> _stream;
    float _speed;
    std::unique_ptr<SwrContext, Free> _converter;     // null for a format that cannot be played
    int _channels = 0, _format = 0, _sampleRate = 0;  // what the converter reads
};

}  // namespace engine
