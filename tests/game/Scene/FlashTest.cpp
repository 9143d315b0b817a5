#include "Scene/CasinoGame.h"
#include "engine/draw/RenderTarget.h"
#include <cmath>

using namespace engine;

namespace {

// If a quarter of the screen flashes more than three times a second, the light can cause an epileptic seizure.
class FlashTest : public CasinoGame {
protected:
    static constexpr double dangerousPart = 0.25;
    static constexpr int framesPerSecond = 60;

    // The largest part of the screen that has flashed within the same second.
    double largestFlashingPart(double seconds) {
        RefPtr<RenderTarget> picture = make<RenderTarget>(Size{columns * squareSize, rows * squareSize});
        constexpr Transform toQuarterSize{0.25f, 0, 0, 0.25f, 0, 0};
        std::vector<Square> squares(columns * rows);
        std::ptrdiff_t largestCount = 0;
        for (int frame = 0; frame < std::lround(seconds * framesPerSecond); ++frame) {
            player.wait(1. / framesPerSecond);
            picture->draw(runningScene(), toQuarterSize);
            const std::vector<double> brightness = brightnessOfSquares(picture->pixels());
            for (std::size_t i = 0; i < squares.size(); ++i) squares[i].addFrame(brightness[i], frame);
            auto isFlashing = [frame](const Square& square) { return square.isFlashing(frame); };
            largestCount = std::max(largestCount, std::ranges::count_if(squares, isFlashing));
        }
        return static_cast<double>(largestCount) / static_cast<double>(squares.size());
    }

private:
    // The screen is drawn at a quarter of its size.
    static constexpr int columns = 20, rows = 35, squareSize = 8;

    // A flash is a change by a tenth of full white, darker and brighter again or the other way round. Changes between
    // light shades do not count.
    class Square {
    public:
        void addFrame(double brightness, int frame) {
            constexpr double minChange = 0.1, lightShade = 0.8;
            _brightest = std::max(_brightest, brightness);
            _darkest = std::min(_darkest, brightness);
            const bool gotDarker =
                _lastChange != Change::Darker && _brightest - brightness >= minChange && brightness < lightShade;
            const bool gotBrighter =
                _lastChange != Change::Brighter && brightness - _darkest >= minChange && _darkest < lightShade;
            if (!gotDarker && !gotBrighter) return;
            _lastChange = gotDarker ? Change::Darker : Change::Brighter;
            _brightest = _darkest = brightness;
            _changeFrames.push_back(frame);
        }
        // More than three flashes in the second before this frame.
        bool isFlashing(int frame) const {
            constexpr int allowedChanges = 3 * 2;
            return _changeFrames.size() > allowedChanges &&
                   _changeFrames.end()[-allowedChanges - 1] > frame - framesPerSecond;
        }

    private:
        enum class Change { None, Darker, Brighter };

        double _brightest = 0, _darkest = 1;  // since the last change
        Change _lastChange = Change::None;
        std::vector<int> _changeFrames;
    };

    // 0: black; 1: white.
    static std::vector<double> brightnessOfSquares(const std::vector<std::uint8_t>& pixels) {
        static const std::array<double, 256> lightOfValue =
            [] {  // a screen's light does not grow evenly with the value
                std::array<double, 256> light;
                for (std::size_t i = 0; i < light.size(); ++i) light[i] = std::pow(static_cast<double>(i) / 255, 2.2);
                return light;
            }();
        std::vector<double> brightness(columns * rows);
        for (std::size_t i = 0; i < pixels.size(); i += 4) {
            const std::size_t x = i / 4 % (columns * squareSize), y = i / 4 / (columns * squareSize);
            const double red = lightOfValue[pixels[i]], green = lightOfValue[pixels[i + 1]],
                         blue = lightOfValue[pixels[i + 2]];
            const double asSeenByTheEye = 0.2126 * red + 0.7152 * green + 0.0722 * blue;
            brightness[y / squareSize * columns + x / squareSize] += asSeenByTheEye / (squareSize * squareSize);
        }
        return brightness;
    }
};

}  // namespace

TEST_F(FlashTest, TheSpinningWheelDoesNotFlash) {
    open(SceneType::Roulette);
    player.wait(1).tap("//node_roulette_01//collision");
    EXPECT_LT(largestFlashingPart(2.5), dangerousPart);
    player.tap("//node_roulette_01//collision");
    EXPECT_LT(largestFlashingPart(1.5), dangerousPart);
}

TEST_F(FlashTest, AWinDuringAFeverDoesNotFlash) {
    changeMaster("UPDATE picture_prob_detail SET nope_all = 0, nope_part = 0");  // each game wins
    casino().slot_count_left = casino().fever_turn_left = 30;
    casino().slot_state = 1;
    open(SceneType::Slot);
    player.tap("//node_btn_OnOff/Panel").wait(1).tap("//touch_1");
    EXPECT_LT(largestFlashingPart(6), dangerousPart);
}
