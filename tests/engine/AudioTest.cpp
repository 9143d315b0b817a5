#include "engine/engine.h"
#include <gmock/gmock.h>
#include <gtest/gtest.h>

using namespace engine;
using testing::ElementsAre;

namespace {

// A tenth of a second of silence as a WAV file, under the name of a picture.
std::string writeSound(const std::string& name) {
    constexpr unsigned rate = 8000, size = rate / 10;
    auto number = [](unsigned value, int bytes) {
        std::string text;
        for (; bytes > 0; --bytes, value >>= 8) text += static_cast<char>(value & 0xff);
        return text;
    };
    std::string format = number(1, 2) + number(1, 2) + number(rate, 4) + number(rate, 4) + number(1, 2) + number(8, 2);
    std::string file = writablePath() + name;
    writeFile(file, "RIFF" + number(36 + size, 4) + "WAVEfmt " + number(16, 4) + format + "data" + number(size, 4) +
                        std::string(size, '\x80'));
    return file;
}

// The same tests run with a dummy audio device and without any device.
class AudioTest : public testing::TestWithParam<const char*> {
protected:
    AudioTest() {
        setenv("SDL_AUDIODRIVER", GetParam(), true);
        setLogListener([this](LogLevel, const std::string& line) { log.push_back(line); });
        audio::setSoundListener([this](const std::string& file) { heard.push_back(file); });
    }
    ~AudioTest() override {
        setLogListener({});
        audio::setSoundListener({});
    }
    std::vector<std::string> log, heard;
};

}  // namespace

INSTANTIATE_TEST_SUITE_P(Device, AudioTest, testing::Values("dummy", "none"));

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
    EXPECT_LE(log.size(), 1u);  // at most the warning that there is no device
}

TEST_P(AudioTest, EffectsHaveIdsAndABadFileCostsOneLine) {
    std::string file = writeSound("effect.png"), missing = std::string("missing for ") + GetParam();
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
