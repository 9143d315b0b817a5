#include "Scene/ShopGame.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Casino/CasinoService.h"
#include "engine/platform/Sight.h"
#include <algorithm>

using namespace engine;

namespace {

// Who knows the game taps on and on, with a thumb that moves no further than it must.
class HurryTest : public ShopGame, public testing::WithParamInterface<float> {
protected:
    // Taps the first of these buttons that can be reached, or where the thumb is, until that has come about.
    void hurry(const std::vector<std::string>& buttons, const std::function<bool()>& isDone) {
        constexpr double pause = 0.25;
        constexpr float edge = 10;
        for (double waited = 0; waited < 120 && !isDone(); waited += pause) {
            for (const std::string& button : buttons) {
                if (!Driver::placeOf({button})) continue;
                const Rect area = areaOf(findVisible({button}));
                thumb.x = std::clamp(thumb.x, area.x + edge, area.x + area.width - edge);
                thumb.y = std::clamp(thumb.y, area.y + edge, area.y + area.height - edge);
                break;
            }
            hand.tap(thumb.x, viewSize().height - thumb.y).wait(pause);
        }
        ASSERT_TRUE(isDone()) << buttons.back();
    }

    Driver hand{GetParam()};
    Vec2 thumb{480, 400};
};

}  // namespace

INSTANTIATE_TEST_SUITE_P(FramesASecond, HurryTest, testing::Values(1 / 60.f, 1 / 30.f));

TEST_P(HurryTest, UsesAGoldDieEachTimeTheDiceRunOut) {
    auto* rules = game()->getSugorokuSvc();
    rules->earnGoldDice(5);
    enter(SceneType::Sugoroku);
    hand.wait(4);
    for (int left = 4; left >= 0; --left) {
        rules->updateDiceCountRecoveryTime();
        while (game()->_playerEntity->dice_count > 0) rules->decreaseDiceCount();
        hurry({"//btn_R//btn", "//node_btn_gacha_1//btn_next", "//btn_heal"},
              [=] { return rules->getDice().gold_dice_count == left; });
        hurry({"//btn_close"}, [] { return !find(runningScene(), "//btn_close"); });
    }
}

TEST_P(HurryTest, AnswersQuizzes) {
    game()->_playerEntity->dest_id = 13;
    SceneManager::getInstance()->setHomeSceneStackInfoAndResetAllSceneStackIfNeeded(
        SceneStackInfo(SceneType::Sugoroku));
    for (int quiz = 0; quiz < 5; ++quiz) {
        enter(SceneType::Quize);
        hurry({"//btn_Q_A", "//btn_01"}, [] { return sceneTitle() == "SugorokuScene"; });
    }
}

TEST_P(HurryTest, DrawsTenTimes) {
    openShop();
    for (std::size_t draw = 1; draw <= 10; ++draw) {
        scrollTo(Furniture, "//node_btn_gacha2_2");
        hurry({"//btn_R//btn", "//CSPopupCoinUse//btn_next", "//node_btn_gacha2_2//btn_next"},
              [=] { return allRows<PlayerGachaItemHistoryEntity>().size() == draw; });
        hand.scene("GachaScene");
        hurry({"//btn_L//btn", "//btn_cancel", "//btn_skip", "//btn_switch"},
              [] { return sceneTitle() == "ShopScene"; });
        hand.wait(1.5);
    }
}

TEST_P(HurryTest, BuysMoreGamesAtTheSlotMachine) {
    auto& casino = game()->getCasinoSvc()->playerCasino;
    casino.has_played_casino = casino.is_auto_stop_slot = true;
    game()->_playerEntity->ticket = 50;
    enter(SceneType::Slot);
    for (int bought = 1; bought <= 5; ++bought) {
        hurry({"//slot_SpeechBalloon_BG/btn", "//touch_1"}, [&] { return casino.slot_extend_count == bought; });
        casino.slot_count_left = 1;
    }
}
