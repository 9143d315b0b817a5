#include "engine/media/SoundRecording.h"
#include <algorithm>
#include <cmath>

namespace engine {

namespace {

struct Header {
    static constexpr std::uint32_t channels = 4, sampleSize = channels * sizeof(std::int16_t);

    char riff[4] = {'R', 'I', 'F', 'F'};
    std::uint32_t fileSize;
    char wave[8] = {'W', 'A', 'V', 'E', 'f', 'm', 't', ' '};
    std::uint32_t formatSize = 16;
    std::uint16_t format = 1, channelCount = channels;
    std::uint32_t rate = SoundStream::rate, bytesPerSecond = SoundStream::rate * sampleSize;
    std::uint16_t bytesPerSample = sampleSize, bits = 16;
    char data[4] = {'d', 'a', 't', 'a'};
    std::uint32_t dataSize;

    explicit Header(std::uint32_t size) : fileSize(36 + size), dataSize(size) {}
};
static_assert(sizeof(Header) == 44);

}  // namespace

void SoundRecording::start(const std::string& file) {
    _file = {};
    std::ofstream(file, std::ios::app);  // so that it exists
    _file.open(file, std::ios::in | std::ios::out | std::ios::binary);
}

void SoundRecording::run(Mixer& mixer, double seconds) {
    if (!isRunning()) return;
    _owed += seconds * SoundStream::rate;
    std::vector<Mixer::Moment> moments(static_cast<std::size_t>(_owed));
    _owed -= std::floor(_owed);
    mixer.play(moments);

    std::vector<std::int16_t> samples;
    samples.reserve(moments.size() * Header::channels);
    for (const auto& [music, effects] : moments)
        for (float value : {music.left, music.right, effects.left, effects.right})
            samples.push_back(static_cast<std::int16_t>(std::clamp(value, -1.f, 1.f) * 32767));
    auto write = [this](const auto* data, std::size_t size) {
        _file.write(reinterpret_cast<const char*>(data), static_cast<std::streamsize>(size));
    };
    _file.seekp(0, std::ios::end);
    auto before = std::max<std::streamoff>(_file.tellp(), sizeof(Header)) - static_cast<std::streamoff>(sizeof(Header));
    Header header(static_cast<std::uint32_t>(before) + static_cast<std::uint32_t>(samples.size() * sizeof samples[0]));
    _file.seekp(0);
    write(&header, sizeof header);
    _file.seekp(0, std::ios::end);
    write(samples.data(), samples.size() * sizeof samples[0]);
    _file.flush();  // the run may end at any time
}

}  // namespace engine
