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
    std::uint32_t rate = SoundStream::deviceRate, bytesPerSecond = SoundStream::deviceRate * sampleSize;
    std::uint16_t bytesPerSample = sampleSize, bits = 16;
    char data[4] = {'d', 'a', 't', 'a'};
    std::uint32_t dataSize;

    // `fileSize` only counts what follows it: 36 bytes of the header, and the data.
    explicit Header(std::uint32_t dataSize) : fileSize(36 + dataSize), dataSize(dataSize) {}
};
static_assert(sizeof(Header) == 44);

}  // namespace

void SoundRecording::start(const std::string& file) {
    _file = {};
    std::ofstream(file, std::ios::app);  // else open() would fail for a missing file
    _file.open(file, std::ios::in | std::ios::out | std::ios::binary);
}

// The recording is a WAV file for a test. Its music and its effects are in separate channels, left and right of each,
// so that the test can check them one by one.
static std::vector<std::int16_t> toFileSamples(const std::vector<Mixer::AudioFrame>& frames) {
    constexpr float loudest = 32767;
    std::vector<std::int16_t> samples;
    samples.reserve(frames.size() * Header::channels);
    for (const auto& [music, effects] : frames)
        for (float amplitude : {music.left, music.right, effects.left, effects.right})
            samples.push_back(static_cast<std::int16_t>(std::clamp(amplitude, -1.f, 1.f) * loudest));
    return samples;
}

void SoundRecording::record(Mixer& mixer, double seconds) {
    if (!isRunning()) return;
    _dueSamples += seconds * SoundStream::deviceRate;
    const double wholeSamples = std::floor(_dueSamples);
    _dueSamples -= wholeSamples;
    std::vector<Mixer::AudioFrame> frames(static_cast<std::size_t>(wholeSamples));
    mixer.playInto(frames);
    append(toFileSamples(frames));
}

// Also updates the length in the header each time, so that the file is complete even if the game crashes later.
void SoundRecording::append(const std::vector<std::int16_t>& samples) {
    constexpr std::streamoff headerSize = sizeof(Header);
    _file.seekp(0, std::ios::end);
    // A new file is still empty: its header is only written below.
    const std::streamoff oldFileSize = std::max<std::streamoff>(_file.tellp(), headerSize);
    const std::size_t newDataSize = samples.size() * sizeof samples[0];
    const Header header(static_cast<std::uint32_t>(oldFileSize - headerSize) + static_cast<std::uint32_t>(newDataSize));
    _file.seekp(0);
    _file.write(reinterpret_cast<const char*>(&header), headerSize);
    _file.seekp(0, std::ios::end);
    _file.write(reinterpret_cast<const char*>(samples.data()), static_cast<std::streamsize>(newDataSize));
    _file.flush();
}

}  // namespace engine
