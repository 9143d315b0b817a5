#include "engine/engine.h"
#include "engine/media/AudioOutput.h"
#include "engine/media/Mixer.h"
#include "engine/media/SoundStream.h"
#include <algorithm>
#include <cmath>
#include <gmock/gmock.h>
#include <gtest/gtest.h>

using namespace engine;
using testing::ElementsAre;

namespace {

// A tone of a tenth of a second after `silentSamples`, as a WAV file. All sound files of the game end in ".png", so the
// engine must not go by the name.
std::string writeSound(const std::string& name, unsigned channels = 1, unsigned silentSamples = 0) {
    constexpr unsigned rate = 32000;  // the engine plays 44100, and has to convert the sound
    constexpr unsigned toneSize = rate / 10, period = 64;
    const unsigned size = silentSamples + toneSize;
    auto littleEndian = [](unsigned value, int bytes) {
        std::string text;
        for (; bytes > 0; --bytes, value >>= 8) text += static_cast<char>(value & 0xff);
        return text;
    };
    constexpr unsigned pcm = 1, bits = 8;
    std::string format = littleEndian(pcm, 2) + littleEndian(channels, 2) + littleEndian(rate, 4) +
                         littleEndian(rate * channels, 4) + littleEndian(channels, 2) + littleEndian(bits, 2);
    std::string tone(silentSamples, static_cast<char>(128));
    for (unsigned at = 0; at < toneSize; ++at)
        tone += static_cast<char>(128 + std::lround(100 * std::sin(2 * M_PI * (at % period) / period)));
    std::string file = writablePath() + name;
    writeFile(file, "RIFF" + littleEndian(36 + size, 4) + "WAVEfmt " + littleEndian(16, 4) + format + "data" +
                        littleEndian(size, 4) + tone);
    return file;
}

// GetParam(): whether the sound is recorded to a file, or goes nowhere.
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

INSTANTIATE_TEST_SUITE_P(Recorded, AudioTest, testing::Bool());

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

TEST_P(AudioTest, EffectsHaveIdsAndABadFileIsLoggedOnce) {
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

// Tests how startRecording() loads music that is already paused. Has to be the first test that records: from then on,
// music is loaded as soon as it starts.
TEST(AudioRecordingTest, MusicThatWasPausedBeforeStaysPaused) {
    audio::playMusic(writeSound("paused.png"));
    audio::pauseMusic();
    const std::string recording = writablePath() + "paused.wav";
    audio::startRecording(recording);
    auto isMusicHeard = [&] {
        audio::recordFor(0.1);
        constexpr std::size_t header = 44;
        const Bytes file = readPlainFile(recording).value();
        return std::any_of(file.begin() + header, file.end(), [](std::uint8_t byte) { return byte != 0; });
    };
    EXPECT_FALSE(isMusicHeard());
    audio::resumeMusic();
    EXPECT_TRUE(isMusicHeard());
    audio::stopMusic();
}

TEST(AudioRecordingTest, ASoundOfTooManyChannelsIsRefused) {
    audio::startRecording(writablePath() + "nothing.wav");
    std::string file = writeSound("many.png", 100);
    audio::playMusic(file);
    EXPECT_EQ(audio::playEffect(file), 0);
}

TEST(SoundStreamTest, AStereoAndAMonoRecordingJoinedIntoOneFileBothPlay) {
    Bytes joined;  // silent frames of an MP3 file
    const int frames = 20, samplesInFrame = 1152;
    const std::uint8_t stereo = 0x00, mono = 0xc0;
    for (std::uint8_t channels : {stereo, mono})
        for (int frame = 0; frame < frames; ++frame) {
            joined.insert(joined.end(), {0xff, 0xfb, 0x10, channels});  // a frame's header
            joined.resize(joined.size() + 100);
        }
    SoundStream sound(MediaStream::openSound(joined));
    std::vector<SoundStream::Sample> samples;
    while (sound.appendNext(samples)) {}
    EXPECT_NEAR(samples.size(), 2 * frames * samplesInFrame, 2 * samplesInFrame);
}

TEST(MixerTest, ALoopGoesOnWhereItWasStopped) {
    const std::string file = writeSound("late.png", /*channels=*/1, /*silentSamples=*/16000);  // half a second
    const auto music = std::make_shared<SoundStream>(MediaStream::openSound(readPlainFile(file).value()));
    Mixer mixer;
    auto isToneHeard = [&] {
        std::vector<Mixer::AudioFrame> frames(SoundStream::deviceRate * 3 / 10);
        mixer.playInto(frames);
        return std::ranges::any_of(frames, [](const auto& frame) { return std::abs(frame.music.left) > 0.1f; });
    };
    mixer.setMusic(music, /*loop=*/true);
    EXPECT_FALSE(isToneHeard());
    mixer.setMusic(nullptr, /*loop=*/false);
    mixer.setMusic(music, /*loop=*/true);
    EXPECT_TRUE(isToneHeard());
    mixer.rewindMusic();
    EXPECT_FALSE(isToneHeard());
}

TEST(AudioRecordingTest, LoopsHaveNoSeamAndNothingSoundsWhileTheAppIsAway) {
    std::string tone = writeSound("tone.png");
    int part = 0;
    // Records half a second, during which it calls `change`. Returns the peaks of the music and the effects, then the
    // largest step between two samples of each: a large one is heard as a click.
    auto record = [&](const std::function<void()>& change = {}) {
        std::string file = writablePath() + "part" + std::to_string(++part) + ".wav";
        audio::startRecording(file);
        for (int frame = 0; frame < 30; ++frame) {
            if (frame == 10) notify(change);
            audio::recordFor(1 / 60.);
        }
        auto bytes = readPlainFile(file).value();
        constexpr std::size_t header = 44, channels = 4;  // music left and right, effects left and right
        std::vector<std::int16_t> samples((bytes.size() - header) / 2);
        std::copy_n(bytes.data() + header, samples.size() * 2, reinterpret_cast<std::uint8_t*>(samples.data()));
        std::vector<double> maxima(4);
        for (std::size_t at = channels; at < samples.size(); ++at) {
            double value = samples[at] / 32768., step = std::abs(value - samples[at - channels] / 32768.);
            std::size_t isEffect = at % channels / 2;
            maxima[isEffect] = std::max(maxima[isEffect], value);
            maxima[isEffect + 2] = std::max(maxima[isEffect + 2], step);
        }
        return maxima;
    };
    auto around = [](double value) { return testing::DoubleNear(value, 0.02); };
    constexpr double loud = 100 / 128. * M_SQRT1_2;  // each side plays half of the tone's power
    constexpr double step = loud * 2 * M_PI / 88;    // between two samples; 88 are a period

    record();  // for the sounds of earlier tests to end
    audio::setMusicVolume(0.5f);
    audio::playMusic(tone);
    audio::preloadEffect(tone);  // not awaited: the effect begins while the file is loading
    int wheel = audio::playEffect(tone, {.loop = true});
    EXPECT_THAT(record(), ElementsAre(around(loud / 2), around(loud), around(step / 2), around(step)));
    enterBackground();
    record();  // the sounds fade out
    EXPECT_THAT(record(), ElementsAre(0, 0, 0, 0));
    enterForeground();
    pauseGame();
    record();
    EXPECT_THAT(record(), ElementsAre(0, 0, 0, 0));
    resumeGame();
    EXPECT_THAT(record(), ElementsAre(around(loud / 2), around(loud), testing::_, testing::_));
    audio::stopEffect(wheel);
    record();
    EXPECT_THAT(record(), ElementsAre(around(loud / 2), 0, around(step / 2), 0));

    // None of these is heard as a click.
    for (const auto& change : std::vector<std::function<void()>>{
             pauseGame, resumeGame, enterBackground, enterForeground, audio::pauseMusic, audio::resumeMusic,
             [] { audio::setMusicVolume(0.1f); }, [] { audio::setMusicVolume(0.5f); }, [&] { audio::playMusic(tone); },
             audio::stopMusic})
        EXPECT_LT(record(change)[2], step / 2 + 0.02);
}
