#include "SoundManager.h"
#include "engine/engine.h"
#include "engine/media/AudioOutput.h"
#include "tests/Run.h"
#include <filesystem>
#include <gtest/gtest.h>

using namespace engine;

namespace {

// A tenth of a second of samples with this value; 0 is silence.
void writeSound(const std::string& file, char level = 0) {
    constexpr std::uint32_t rate = 8000, samples = rate / 10;
    auto littleEndian = [](std::uint32_t value, int bytes) {
        std::string text;
        for (int i = 0; i < bytes; ++i) text += static_cast<char>(value >> 8 * i);
        return text;
    };
    writeFile(file, "RIFF" + littleEndian(36 + samples * 2, 4) + "WAVEfmt " + littleEndian(16, 4) + littleEndian(1, 2) +
                        littleEndian(1, 2) + littleEndian(rate, 4) + littleEndian(rate * 2, 4) + littleEndian(2, 2) +
                        littleEndian(16, 2) + "data" + littleEndian(samples * 2, 4) + std::string(samples * 2, level));
}

}  // namespace

TEST(SoundManagerTest, MusicFadesToTheNextPieceUnlessItIsToSwitchAtOnce) {
    makeFolder(writablePath() + "tmp/aa");
    for (const char* name : {"a.png", "b.png", "c.png"}) writeSound(writablePath() + "tmp/aa/" + name);
    setSearchPaths({writablePath()});
    auto* sound = sounds();
    sound->setBackgroundMusicVolume(1);

    sound->playBackgroundMusic("a.png");
    run(17);
    EXPECT_EQ(audio::musicVolume(), 1);
    sound->playBackgroundMusic("b.png");
    run(1.5f);
    EXPECT_NEAR(audio::musicVolume(), 0.5f, 0.1f);
    run(1.5f);
    EXPECT_LT(audio::musicVolume(), 0.05f);
    run(16);
    EXPECT_EQ(audio::musicVolume(), 1);

    sound->playBackgroundMusic("a.png");
    run(1);
    sound->playBackgroundMusicAtOnce("c.png");
    run(5);
    EXPECT_EQ(sound->getBackgroundMusicPath(), "c.png");
    EXPECT_EQ(audio::musicVolume(), 1);
    EXPECT_TRUE(audio::isMusicPlaying());

    // While the volume is still rising, the player turns the music off.
    sound->playBackgroundMusic("a.png");
    run(5);
    sound->setBackgroundMusicVolume(0);
    run(12);
    EXPECT_EQ(audio::musicVolume(), 0);

    // A screen has lowered the volume, and raises it when it closes. The next screen's music must still begin.
    sound->setBackgroundMusicVolume(1);
    std::string heard;
    audio::setSoundListener([&heard](const std::string& file) { heard = file; });
    sound->playBackgroundMusic("b.png");
    run(1);
    sound->limitBackgroundMusicVolume(1);
    run(20);
    audio::setSoundListener({});
    EXPECT_TRUE(heard.ends_with("b.png"));

    sound->limitBackgroundMusicVolume(0.2f);
    EXPECT_EQ(audio::musicVolume(), 0.2f);
    EXPECT_EQ(sound->playEffect("a.png"), 0);  // silent until the player's volumes are set
}

TEST(SoundManagerTest, AVoiceEndsTheSameSpeakersLastLineButNoOtherSpeakers) {
    makeFolder(writablePath() + "tmp/cc");
    setSearchPaths({writablePath()});
    sounds()->setVoiceVolume(1);
    auto loudnessOf = [](const std::vector<std::string>& lines) {
        const std::string recording = writablePath() + "voices.wav";
        audio::startRecording(recording);
        for (auto& line : lines) {
            writeSound(writablePath() + "tmp/cc/" + line + ".png", 0x20);
            sounds()->playVoice(line);
        }
        audio::recordFor(0.05);
        return static_cast<int>(readPlainFile(recording).value().back());  // the upper byte of the last sample
    };
    const int one = loudnessOf({"06_01"});
    EXPECT_GT(one, 10);
    EXPECT_NEAR(loudnessOf({"06_01", "06_02"}), one, 1);
    EXPECT_NEAR(loudnessOf({"06_01", "07_01"}), 2 * one, 1);
}
