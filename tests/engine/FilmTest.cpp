#include "engine/engine.h"
#include <gmock/gmock.h>
#include <gtest/gtest.h>

using namespace engine;
using testing::ElementsAre;

namespace {

// Two seconds of 32 x 16 points at 10 frames a second: red, then blue.
constexpr const char* redThenBlue =
    "AAAAHGZ0eXBpc29tAAACAGlzb21pc28ybXA0MQAAAAhmcmVlAAAAxm1kYXQAAAGzABAHAAABthDAowoNsFkDwjbb9wAAAbZR4Ed/AAABtlLAR38A"
    "AAG2U+BHfwAAAbZUwEd/AAABtlXgR38AAAG2VsBHfwAAAbZX4Ed/AAABtljAR38AAAG2WeBHfwAAAbMAEEcAAAG2EMCjBUNsDwC2Ntv3AAABtlHg"
    "R38AAAG2UsBHfwAAAbZT4Ed/AAABtlTAR38AAAG2VeBHfwAAAbZWwEd/AAABtlfgR38AAAG2WMBHfwAAAbZZ4Ed/AAADdG1vb3YAAABsbXZoZAAA"
    "AAAAAAAAAAAAAAAAA+gAAAfQAAEAAAEAAAAAAAAAAAAAAAABAAAAAAAAAAAAAAAAAAAAAQAAAAAAAAAAAAAAAAAAQAAAAAAAAAAAAAAAAAAAAAAA"
    "AAAAAAAAAAAAAAAAAAIAAALDdHJhawAAAFx0a2hkAAAAAwAAAAAAAAAAAAAAAQAAAAAAAAfQAAAAAAAAAAAAAAAAAAAAAAABAAAAAAAAAAAAAAAA"
    "AAAAAQAAAAAAAAAAAAAAAAAAQAAAAAAgAAAAEAAAAAAAJGVkdHMAAAAcZWxzdAAAAAAAAAABAAAH0AAAAAAAAQAAAAACO21kaWEAAAAgbWRoZAAA"
    "AAAAAAAAAAAAAAAAKAAAAFAAVcQAAAAAAC1oZGxyAAAAAAAAAAB2aWRlAAAAAAAAAAAAAAAAVmlkZW9IYW5kbGVyAAAAAeZtaW5mAAAAFHZtaGQA"
    "AAABAAAAAAAAAAAAAAAkZGluZgAAABxkcmVmAAAAAAAAAAEAAAAMdXJsIAAAAAEAAAGmc3RibAAAANpzdHNkAAAAAAAAAAEAAADKbXA0dgAAAAAA"
    "AAABAAAAAAAAAAAAAAAAAAAAAAAgABAASAAAAEgAAAAAAAAAAQAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAABj//wAAAGBlc2RzAAAA"
    "AAOAgIBPAAEABICAgEEgEQAAAAADDUAAAAL4BYCAgC8AAAGwAQAAAbWJEwAAAQAAAAEgAMSNiABVAQQCFGMAAAGyTGF2YzU5LjM3LjEwMAaAgIAB"
    "AgAAABRidHJ0AAAAAAADDUAAAAL4AAAAGHN0dHMAAAAAAAAAAQAAABQAAAQAAAAAGHN0c3MAAAAAAAAAAgAAAAEAAAALAAAAHHN0c2MAAAAAAAAA"
    "AQAAAAEAAAAUAAAAAQAAAGRzdHN6AAAAAAAAAAAAAAAUAAAAFwAAAAgAAAAIAAAACAAAAAgAAAAIAAAACAAAAAgAAAAIAAAACAAAABcAAAAIAAAA"
    "CAAAAAgAAAAIAAAACAAAAAgAAAAIAAAACAAAAAgAAAAUc3RjbwAAAAAAAAABAAAALAAAAD11ZHRhAAAANW1ldGEAAAAAAAAAIWhkbHIAAAAAAAAA"
    "AG1kaXJhcHBsAAAAAAAAAAAAAAAACGlsc3Q=";

class FilmTest : public testing::Test {
protected:
    FilmTest() {
        film->setSize({64, 64});
        film->setPosition({32, 32});
        film->onEvent = [this](Film*, Film::Event event) { events.push_back(event); };
        auto* scene = make<Scene>();
        scene->addChild(film);
        replaceScene(scene);
        step(0);
    }

    void pass(float seconds) {
        for (int frames = static_cast<int>(std::lround(seconds * 60)); frames > 0; --frames) step(1 / 60.f);
    }

    // Red, blue or nothing at a place in the film's square.
    char look(int x, int y) {
        auto* picture = make<RenderTarget>(Size{64, 64});
        picture->draw(film, film->toParent());
        std::vector<std::uint8_t> pixels = picture->pixels();
        const std::uint8_t* pixel = &pixels[static_cast<std::size_t>(4 * (y * 64 + x))];
        return pixel[3] == 0 ? ' ' : pixel[0] > pixel[2] ? 'r' : 'b';
    }

    RefPtr<Film> film = make<Film>();
    std::vector<Film::Event> events;
    std::string file = writablePath() + "film.mp4";
};

}  // namespace

TEST_F(FilmTest, ItFollowsTheGamesTimeAndNeedsItsFileNoMoreOnceItPlays) {
    writeFile(file, *fromBase64(redThenBlue));
    film->setFile(file);
    film->play();
    removeFile(file);
    pass(0.5f);
    EXPECT_EQ(look(32, 32), 'r');
    EXPECT_EQ(look(32, 10), ' ');  // twice as wide as high
    pass(1);
    EXPECT_EQ(look(32, 32), 'b');
    film->seekTo(0.2f);
    EXPECT_EQ(look(32, 32), 'r');

    film->pause();
    pass(5);
    EXPECT_THAT(events, ElementsAre(Film::Event::Playing, Film::Event::Paused));
    film->play();
    pass(1.7f);
    EXPECT_TRUE(film->isPlaying());
    pass(0.2f);
    EXPECT_FALSE(film->isPlaying());
    EXPECT_EQ(look(32, 32), 'b');
    EXPECT_EQ(events.back(), Film::Event::Completed);
    film->play();
    pass(0.1f);
    EXPECT_EQ(look(32, 32), 'r');
}

TEST_F(FilmTest, OneThatCannotBePlayedEndsOnALaterFrameAndCostsOneLine) {
    std::vector<std::string> log;
    setLogListener([&](LogLevel, const std::string& line) { log.push_back(line); });
    writeFile(file, std::string("no film"));
    for (const std::string& name : {file, std::string("missing.mp4")}) {
        events.clear(), log.clear();
        film->setFile(name);
        film->play();
        EXPECT_THAT(events, ElementsAre(Film::Event::Playing));
        pass(0.1f);
        EXPECT_THAT(events, ElementsAre(Film::Event::Playing, Film::Event::Completed));
        EXPECT_THAT(log, ElementsAre(testing::HasSubstr(name)));
    }
    setLogListener({});
}
