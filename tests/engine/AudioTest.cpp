#include "engine/engine.h"
#include "engine/media/AudioOutput.h"
#include "engine/media/SoundStream.h"
#include <algorithm>
#include <cmath>
#include <gmock/gmock.h>
#include <gtest/gtest.h>

using namespace engine;
using testing::ElementsAre;

namespace {

// A tenth of a second of a tone as a WAV file, under the name of a picture.
std::string writeSound(const std::string& name, unsigned channels = 1) {
    constexpr unsigned rate = 32000, size = rate / 10, period = 64;  // which the device does not have
    auto number = [](unsigned value, int bytes) {
        std::string text;
        for (; bytes > 0; --bytes, value >>= 8) text += static_cast<char>(value & 0xff);
        return text;
    };
    std::string format = number(1, 2) + number(channels, 2) + number(rate, 4) + number(rate * channels, 4) +
                         number(channels, 2) + number(8, 2);
    std::string tone;
    for (unsigned at = 0; at < size; ++at)
        tone += static_cast<char>(128 + std::lround(100 * std::sin(2 * M_PI * (at % period) / period)));
    std::string file = writablePath() + name;
    writeFile(file,
              "RIFF" + number(36 + size, 4) + "WAVEfmt " + number(16, 4) + format + "data" + number(size, 4) + tone);
    return file;
}

// The same tests run with nobody to hear them, and with a recording.
class AudioTest : public testing::TestWithParam<bool> {
protected:
    AudioTest() {
        setLogListener([this](LogLevel, const std::string& line) { log.push_back(line); });
        audio::setSoundListener([this](const std::string& file) { heard.push_back(file); });
        if (GetParam()) audio::startRecording(recording);
    }
    ~AudioTest() override {
        setLogListener({});
        audio::setSoundListener({});
    }
    std::string recording = writablePath() + "heard.wav";
    std::vector<std::string> log, heard;
};

}  // namespace

INSTANTIATE_TEST_SUITE_P(Heard, AudioTest, testing::Bool());

TEST_P(AudioTest, MusicGoesOnUntilItIsStoppedAndItsVolumeIsKeptExactly) {
    std::string file = writeSound("music.png");
    audio::setMusicVolume(0);
    audio::playMusic(file);
    for (int i = 0; i < 160; ++i) audio::setMusicVolume(audio::musicVolume() + 0.00625f);
    EXPECT_NEAR(audio::musicVolume(), 1, 1e-4);
    audio::setMusicVolume(-0.0125f);
    EXPECT_EQ(audio::musicVolume(), -0.0125f);
    EXPECT_TRUE(audio::isMusicPlaying());

    audio::pauseMusic();
    EXPECT_FALSE(audio::isMusicPlaying());
    audio::resumeMusic();
    EXPECT_TRUE(audio::isMusicPlaying());
    audio::stopMusic();
    audio::resumeMusic();
    EXPECT_FALSE(audio::isMusicPlaying());
    audio::preloadMusic(file);
    audio::playMusic(file);
    audio::rewindMusic();
    EXPECT_TRUE(audio::isMusicPlaying());
    EXPECT_THAT(heard, ElementsAre(file, file));
    EXPECT_THAT(log, testing::IsEmpty());
}

TEST_P(AudioTest, EffectsHaveIdsAndABadFileCostsOneLine) {
    std::string file = writeSound("effect.png"), missing = "missing " + std::to_string(GetParam());
    int loop = audio::playEffect(file, {.loop = true, .pan = -0.5f}), high = audio::playEffect(file, {.pitch = 2});
    EXPECT_GT(loop, 0);
    EXPECT_GT(high, loop);
    audio::pauseEffect(loop);
    audio::resumeEffect(loop);
    audio::stopEffect(loop);
    audio::unloadEffect(file);
    audio::stopAllEffects();

    log.clear();
    EXPECT_EQ(audio::playEffect(missing), 0);
    EXPECT_EQ(audio::playEffect(missing), 0);
    audio::playMusic(missing);
    EXPECT_FALSE(audio::isMusicPlaying());
    EXPECT_THAT(log, ElementsAre(testing::HasSubstr(missing)));
    EXPECT_THAT(heard, ElementsAre(file, file));
}

TEST(AudioRecordingTest, ASoundOfTooManyChannelsIsRefused) {
    audio::startRecording(writablePath() + "nothing.wav");
    std::string file = writeSound("many.png", 100);
    audio::playMusic(file);
    EXPECT_EQ(audio::playEffect(file), 0);
}

TEST(SoundStreamTest, RecordingsJoinedIntoOneFileAllPlay) {
    Bytes joined;  // silent frames of an MP3 file
    const int frames = 20, samplesInFrame = 1152;
    for (std::uint8_t channels : {0x00, 0xc0})
        for (int frame = 0; frame < frames; ++frame) {
            joined.insert(joined.end(), {0xff, 0xfb, 0x10, channels});
            joined.resize(joined.size() + 100);
        }
    SoundStream sound(MediaStream::openSound(joined));
    std::vector<SoundStream::Sample> samples;
    while (sound.read(samples)) {}
    EXPECT_NEAR(samples.size(), 2 * frames * samplesInFrame, 2 * samplesInFrame);
}

TEST(AudioRecordingTest, LoopsHaveNoSeamAndNothingSoundsWhileTheAppIsAway) {
    std::string tone = writeSound("tone.png");
    int part = 0;
    // What is heard in the next half second: the music's and the effects' loudest sample, and their widest step.
    auto listen = [&](const std::function<void()>& meanwhile = {}) {
        std::string file = writablePath() + "part" + std::to_string(++part) + ".wav";
        audio::startRecording(file);
        for (int frame = 0; frame < 30; ++frame) {
            if (frame == 10) notify(meanwhile);
            audio::recordFor(1 / 60.);
        }
        auto bytes = readPlainFile(file).value();
        constexpr std::size_t header = 44, channels = 4;
        std::vector<std::int16_t> samples((bytes.size() - header) / 2);
        std::copy_n(bytes.data() + header, samples.size() * 2, reinterpret_cast<std::uint8_t*>(samples.data()));
        std::vector<double> found(4);
        for (std::size_t at = channels; at < samples.size(); ++at) {
            double value = samples[at] / 32768., step = std::abs(value - samples[at - channels] / 32768.);
            std::size_t bus = at % channels / 2;
            found[bus] = std::max(found[bus], value);
            found[bus + 2] = std::max(found[bus + 2], step);
        }
        return found;
    };
    auto around = [](double value) { return testing::DoubleNear(value, 0.02); };
    constexpr double loud = 100 / 128. * M_SQRT1_2, step = loud * 2 * M_PI / 88;  // shared by two sides

    listen();  // what other tests have begun ends
    audio::setMusicVolume(0.5f);
    audio::playMusic(tone);
    audio::preloadEffect(tone);  // which is not done yet when the effect begins
    int wheel = audio::playEffect(tone, {.loop = true});
    EXPECT_THAT(listen(), ElementsAre(around(loud / 2), around(loud), around(step / 2), around(step)));
    enterBackground();
    EXPECT_THAT(listen(), ElementsAre(0, 0, 0, 0));
    enterForeground();
    pauseGame();
    EXPECT_THAT(listen(), ElementsAre(0, 0, 0, 0));
    resumeGame();
    EXPECT_THAT(listen(), ElementsAre(around(loud / 2), around(loud), testing::_, testing::_));
    audio::stopEffect(wheel);
    listen();
    EXPECT_THAT(listen(), ElementsAre(around(loud / 2), 0, around(step / 2), 0));

    // No change of the music clicks.
    for (const auto& change : std::vector<std::function<void()>>{
             audio::pauseMusic, audio::resumeMusic, [] { audio::setMusicVolume(0.1f); },
             [] { audio::setMusicVolume(0.5f); }, [&] { audio::playMusic(tone); }, audio::stopMusic})
        EXPECT_LT(listen(change)[2], step / 2 + 0.02);
}
