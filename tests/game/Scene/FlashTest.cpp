#include "Scene/CasinoGame.h"
#include "engine/draw/RenderTarget.h"
#include <cmath>

using namespace engine;

namespace {

// Light that flashes more than three times a second on a quarter of the screen can bring on a seizure.
class FlashTest : public CasinoGame {
protected:
    // A square of 32 points. It flashes when its light changes by a tenth of full white, and back; what stays bright
    // all the while does not count.
    struct Place {
        double brightest = 0, darkest = 1;  // since the last change
        int way = 0;                        // of the last change: 1 up, -1 down
        std::vector<int> changes = {};      // the frames

        void see(double light, int frame) {
            brightest = std::max(brightest, light);
            darkest = std::min(darkest, light);
            const bool fell = way >= 0 && brightest - light >= 0.1 && light < 0.8,
                       rose = way <= 0 && light - darkest >= 0.1 && darkest < 0.8;
            if (!fell && !rose) return;
            way = fell ? -1 : 1;
            brightest = darkest = light;
            changes.push_back(frame);
        }
        bool flashes(int frame) const {
            constexpr int allowed = 6;
            return changes.size() > allowed && changes.end()[-allowed - 1] > frame - 60;
        }
    };
    static constexpr int columns = 20, rows = 35, pixelsEach = 8;

    // The largest part of the screen that flashes in the same second, while the game runs for so long.
    double flashing(double seconds) {
        RefPtr<RenderTarget> picture = make<RenderTarget>(Size{columns * pixelsEach, rows * pixelsEach});
        std::vector<Place> places(columns * rows);
        std::ptrdiff_t most = 0;
        for (int frame = 0; frame < std::lround(seconds * 60); ++frame) {
            player.wait(1 / 60.);
            picture->draw(runningScene(), {0.25f, 0, 0, 0.25f, 0, 0});
            const std::vector<double> lights = lightsOf(picture->pixels());
            for (std::size_t i = 0; i < places.size(); ++i) places[i].see(lights[i], frame);
            most = std::max(most, std::ranges::count_if(places, [&](auto& place) { return place.flashes(frame); }));
        }
        return static_cast<double>(most) / static_cast<double>(places.size());
    }

private:
    static std::vector<double> lightsOf(const std::vector<std::uint8_t>& pixels) {
        static const auto light = [] {
            std::array<double, 256> light;
            for (std::size_t i = 0; i < light.size(); ++i) light[i] = std::pow(static_cast<double>(i) / 255, 2.2);
            return light;
        }();
        std::vector<double> lights(columns * rows);
        for (std::size_t i = 0; i < pixels.size(); i += 4) {
            const std::size_t x = i / 4 % (columns * pixelsEach), y = i / 4 / (columns * pixelsEach);
            lights[y / pixelsEach * columns + x / pixelsEach] +=
                (0.2126 * light[pixels[i]] + 0.7152 * light[pixels[i + 1]] + 0.0722 * light[pixels[i + 2]]) /
                (pixelsEach * pixelsEach);
        }
        return lights;
    }
};

}  // namespace

TEST_F(FlashTest, TheWheelTurnsWithoutFlashing) {
    open(SceneType::Roulette);
    player.wait(1).tap("//node_roulette_01//collision");
    EXPECT_LT(flashing(2.5), 0.25);
    player.tap("//node_roulette_01//collision");
    EXPECT_LT(flashing(1.5), 0.25);
}

TEST_F(FlashTest, TheSlotMachineWinsInAFeverWithoutFlashing) {
    changeMaster("UPDATE picture_prob_detail SET nope_all = 0, nope_part = 0");
    casino().slot_count_left = casino().fever_turn_left = 30;
    casino().slot_state = 1;
    open(SceneType::Slot);
    player.tap("//node_btn_OnOff/Panel").wait(1).tap("//touch_1");
    EXPECT_LT(flashing(6), 0.25);
}
