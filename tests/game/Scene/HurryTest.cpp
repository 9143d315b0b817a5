#include "Scene/ShopGame.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Casino/CasinoService.h"
#include "engine/platform/Sight.h"
#include <algorithm>

using namespace engine;

namespace {

// A player who knows the game well taps four times a second, also during animations. After an ignored tap, the next
// must work, and two taps must not press the same button twice.
class HurryTest : public ShopGame, public testing::WithParamInterface<float> {
protected:
    // Taps the first button that can be tapped, or else the same point as before.
    void tapQuickly(const std::vector<std::string>& buttons, const std::function<bool()>& isDone) {
        constexpr double pause = 0.25;
        for (double waited = 0; waited < 120 && !isDone(); waited += pause) {
            auto button = std::ranges::find_if(buttons, [](auto& path) { return Driver::placeOf({path}).has_value(); });
            if (button != buttons.end()) moveThumbOnto(*button);
            driver.tap(thumb.x, viewSize().height - thumb.y).wait(pause);
        }
        ASSERT_TRUE(isDone()) << buttons.back();
    }
    // A player in a hurry moves the thumb no further than necessary. If another button then appears under it, the next
    // tap may hit that one by mistake.
    void moveThumbOnto(const std::string& button) {
        constexpr float edge = 10;
        const Rect area = areaOf(findVisible({button}));
        thumb.x = std::clamp(thumb.x, area.x + edge, area.x + area.width - edge);
        thumb.y = std::clamp(thumb.y, area.y + edge, area.y + area.height - edge);
    }

    Driver driver{GetParam()};
    Vec2 thumb{480, 400};
};

}  // namespace

INSTANTIATE_TEST_SUITE_P(SecondsPerFrame, HurryTest, testing::Values(1 / 60.f, 1 / 30.f));

TEST_P(HurryTest, QuickTapsUseExactlyOneGoldenDieWhenTheDiceRunOut) {
    auto* rules = game()->getSugorokuSvc();
    rules->earnGoldDice(5);
    enter(SceneType::Sugoroku);
    driver.wait(4);
    for (int left = 4; left >= 0; --left) {
        rules->updateDiceCountRecoveryTime();
        while (game()->_playerEntity->dice_count > 0) rules->decreaseDiceCount();
        tapQuickly({"//btn_R//btn", "//node_btn_gacha_1//btn_next", "//btn_heal"},
                   [=] { return rules->getDice().gold_dice_count == left; });
        tapQuickly({"//btn_close"}, [] { return !find(runningScene(), "//btn_close"); });
    }
}

TEST_P(HurryTest, QuickTapsGetThroughQuizzes) {
    game()->_playerEntity->dest_id = 13;
    SceneManager::getInstance()->setHomeSceneStackInfoAndResetAllSceneStackIfNeeded(
        SceneStackInfo(SceneType::Sugoroku));
    for (int quiz = 0; quiz < 5; ++quiz) {
        enter(SceneType::Quize);
        tapQuickly({"//btn_Q_A", "//btn_01"}, [] { return sceneTitle() == "SugorokuScene"; });
    }
}

TEST_P(HurryTest, QuickTapsPayForOneGachaDrawAtATime) {
    openShop();
    for (std::size_t draw = 1; draw <= 10; ++draw) {
        scrollTo(Furniture, "//node_btn_gacha2_2");
        tapQuickly({"//btn_R//btn", "//CSPopupCoinUse//btn_next", "//node_btn_gacha2_2//btn_next"},
                   [=] { return allRows<PlayerGachaItemHistoryEntity>().size() == draw; });
        driver.scene("GachaScene");
        tapQuickly({"//btn_L//btn", "//btn_cancel", "//btn_skip", "//btn_switch"},
                   [] { return sceneTitle() == "ShopScene"; });
        driver.wait(1.5);
    }
}

TEST_P(HurryTest, QuickTapsBuyMoreSlotGamesOnceWhenTheyRunOut) {
    auto& casino = game()->getCasinoSvc()->playerCasino;
    casino.has_played_casino = casino.is_auto_stop_slot = true;
    game()->_playerEntity->ticket = 50;
    enter(SceneType::Slot);
    for (int bought = 1; bought <= 5; ++bought) {
        tapQuickly({"//slot_SpeechBalloon_BG/btn", "//touch_1"}, [&] { return casino.slot_extend_count == bought; });
        casino.slot_count_left = 1;
    }
}
