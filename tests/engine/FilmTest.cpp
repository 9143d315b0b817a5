#include "engine/engine.h"
#include "engine/media/FilmWriter.h"
#include "tests/Run.h"
#include <gmock/gmock.h>
#include <gtest/gtest.h>

using namespace engine;
using testing::ElementsAre;

namespace {

// Red for a second, then blue for a second.
void makeFilm(const std::string& file) {
    constexpr int rate = 10, width = 32, height = 16;
    FilmWriter film(file, {width, height}, rate);
    for (int picture = 0; picture < 2 * rate; ++picture) {
        const bool isRed = picture < rate;
        const std::uint8_t red = isRed ? 255 : 0, blue = isRed ? 0 : 255;
        std::vector<std::uint8_t> pixels;
        for (int i = 0; i < width * height; ++i) pixels.insert(pixels.end(), {red, 0, blue, 255});
        EXPECT_TRUE(film.addPicture(pixels));
    }
    EXPECT_TRUE(film.finish());
}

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

    char colorAt(int x, int y) {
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

TEST_F(FilmTest, AFilmPlaysInGameTimeAlsoWhenItsFileIsDeletedMeanwhile) {
    makeFilm(file);
    film->setFile(file);
    film->play();
    removeFile(file);
    run(0.5f);
    EXPECT_EQ(colorAt(32, 32), 'r');
    EXPECT_EQ(colorAt(32, 10), ' ');  // above the film, which is twice as wide as high
    run(1);
    EXPECT_EQ(colorAt(32, 32), 'b');
    film->seekTo(0.2f);
    EXPECT_EQ(colorAt(32, 32), 'r');

    film->pause();
    run(5);
    EXPECT_THAT(events, ElementsAre(Film::Event::Playing, Film::Event::Paused));
    film->play();
    run(1.7f);
    EXPECT_TRUE(film->isPlaying());
    run(0.2f);
    EXPECT_FALSE(film->isPlaying());
    EXPECT_EQ(colorAt(32, 32), 'b');
    EXPECT_EQ(events.back(), Film::Event::Completed);
    film->play();
    run(0.1f);
    EXPECT_EQ(colorAt(32, 32), 'r');
}

TEST_F(FilmTest, AFilmThatCannotBePlayedEndsInALaterFrameAndIsLoggedOnce) {
    std::vector<std::string> log;
    setLogListener([&](LogLevel, const std::string& line) { log.push_back(line); });
    writeFile(file, std::string("no film"));
    for (const std::string& name : {file, std::string("missing.mp4")}) {
        events.clear();
        log.clear();
        film->setFile(name);
        film->play();
        EXPECT_THAT(events, ElementsAre(Film::Event::Playing));
        run(0.1f);
        EXPECT_THAT(events, ElementsAre(Film::Event::Playing, Film::Event::Completed));
        EXPECT_THAT(log, ElementsAre(testing::HasSubstr(name)));
    }
    setLogListener({});
}
