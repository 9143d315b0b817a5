#include "Scene/Party/CharaSelectScene.h"
#include "Csb/Common/Game/CSSpEffect.h"
#include "DataModel/Game/PlayerEntity.h"
#include "SampleGame.h"
#include "SampleWeek.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Event/EventService.h"
#include "Service/News/NotiService.h"
#include "Service/Story/TutorialService.h"
#include "Utils/MathUtil.h"
#include "engine/base/Clock.h"
#include "tests/Finger.h"

using namespace engine;

namespace {

class CharaSelectSceneTest : public SampleGame {
protected:
    void open(CharaSelectScene::Trigger trigger) {
        game()->_playerEntity->tutorial_phase = TutorialPhase::SeeOff;
        enter(SceneStackInfo(SceneType::CharaSelect, TransitionPW::Type::White, trigger));
        player.wait(1);
    }
    // Ids in the order of the cards; negative for a character who stays at home.
    static std::vector<int> party() {
        std::vector<int> ids;
        for (auto& member : game()->getSugorokuSvc()->getCharaListInCharaSelect())
            ids.push_back(member.state ? member.id : -member.id);
        return ids;
    }
    // The card's middle on screenshots.
    static Vec2 card(int index) {
        return {114 + 206 * static_cast<float>(index % 3), 1136 - (index < 3 ? 492.f : 286.f)};
    }
    static Vec2 toWorld(Vec2 onScreenshot) { return {onScreenshot.x, viewSize().height - onScreenshot.y}; }
    Driver player;
};

}  // namespace

TEST_F(CharaSelectSceneTest, TheDecisionStoresThePartysOrderAndClothes) {
    open(CharaSelectScene::Trigger::AfterRoulette);
    player.drag(card(3), card(0)).wait(0.5);
    EXPECT_THAT(party(), ElementsAre(4, 1, 2, 3, 5, 6));
    player.tap("//btn_pause").wait(0.7);
    EXPECT_THAT(party(), ElementsAre(1, 2, 3, 5, 6, -4));

    game()->addPlayerClothes({21}, /*isNew=*/true);
    player.picture("party.png").tap("//btn_clothes").wait(1).picture("party_wardrobe.png");
    player.tap(118, 800).wait(0.5);
    EXPECT_FALSE(need(runningScene(), "//chara_wrap//shadow")->isVisible()) << "the new figure has no shadow either";
    player.tap("//btn_close").wait(1).tap("//btn_reward").wait(1);
    player.tap("//btn_close").wait(1).tap("//btn_decision").scene("SugorokuScene");
    EXPECT_EQ(game()->getSugorokuSvc()->getLeadCharaType(), CharaType::First);

    start();
    EXPECT_THAT(party(), ElementsAre(1, 2, 3, 5, 6, -4));
    EXPECT_EQ(game()->getPlayerCharaInfo(CharaType::First).clothes_id, 21);
}

TEST_F(CharaSelectSceneTest, LeavingWithoutADecisionRestoresTheFormerOrder) {
    SceneManager::getInstance()->setCurrentSceneStackInfo(SceneStackInfo(SceneType::Sugoroku));
    SceneManager::getInstance()->pushCurrentSceneStackInfo(/*isMenuOpen=*/false);
    open(CharaSelectScene::Trigger::Menu);
    auto before = party();
    player.drag(card(0), card(5)).wait(0.5);
    EXPECT_NE(party(), before);
    EXPECT_FALSE(need(runningScene(), "//btn_pause")->isVisible());
    player.tap("//btn_return").scene("SugorokuScene");
    EXPECT_EQ(party(), before);
}

TEST_F(CharaSelectSceneTest, AVisitToTheCameraNeitherDecidesNorForgetsTheNewOrder) {
    SceneManager::getInstance()->setCurrentSceneStackInfo(SceneStackInfo(SceneType::Sugoroku));
    SceneManager::getInstance()->pushCurrentSceneStackInfo(/*isMenuOpen=*/false);
    open(CharaSelectScene::Trigger::Menu);
    const auto before = party();
    player.drag(card(0), card(5)).wait(0.5).tap("//btn_AR").scene("ARScene").wait(1).tap("//btn_Return");
    player.scene("CharaSelectScene").wait(1);
    EXPECT_NE(party(), before);
    player.tap("//btn_return").scene("SugorokuScene");
    EXPECT_EQ(party(), before);
}

// From this screen, the player goes to the camera, and from there to this screen again. What is confirmed on the second
// visit must stay, even if the first one is left without confirming.
TEST_F(CharaSelectSceneTest, ADecisionOnTheSecondVisitOutlastsTheFirstOne) {
    game()->addPlayerClothes({11, 21}, /*isNew=*/true);
    SceneManager::getInstance()->setCurrentSceneStackInfo(SceneStackInfo(SceneType::Sugoroku));
    SceneManager::getInstance()->pushCurrentSceneStackInfo(/*isMenuOpen=*/false);
    const std::string decide = "//btn_decision", leave = "//btn_return";
    for (auto [button, clothes] : {std::pair{decide, 21}, {leave, 11}}) {
        open(CharaSelectScene::Trigger::Menu);
        const auto before = party();
        player.drag(card(0), card(5)).wait(0.5).tap("//btn_AR").scene("ARScene").wait(1);
        dynamic_cast<SceneWick*>(runningScene())
            ->moveToNextSceneWithSceneStackInfo(
                SceneStackInfo(SceneType::CharaSelect, TransitionPW::Type::White, CharaSelectScene::Trigger::Menu));
        player.scene("CharaSelectScene").wait(1).drag(card(0), card(3)).wait(0.5);
        const auto expectedParty = button == decide ? party() : before;
        player.tap(button).scene("ARScene").wait(1).tap("//btn_Return").scene("CharaSelectScene").wait(1);
        game()->getAlbumSvc()->wearClothes(CharaType::First, clothes);
        player.tap(leave).scene("SugorokuScene");
        EXPECT_EQ(party(), expectedParty) << button;
        EXPECT_EQ(game()->getPlayerCharaInfo(CharaType::First).clothes_id, clothes);
        SceneManager::getInstance()->pushCurrentSceneStackInfo(/*isMenuOpen=*/false);
    }
}

TEST_F(CharaSelectSceneTest, TheScreenCannotBeLeftWhileACardIsDragged) {
    SceneManager::getInstance()->setCurrentSceneStackInfo(SceneStackInfo(SceneType::Sugoroku));
    SceneManager::getInstance()->pushCurrentSceneStackInfo(/*isMenuOpen=*/false);
    open(CharaSelectScene::Trigger::Menu);
    const auto before = party();
    Finger thumb{1};
    thumb.down(toWorld(card(0)));
    thumb.moveTo(toWorld(card(1)));
    player.wait(0.2).tap("//btn_return").wait(0.2);
    thumb.up();
    player.wait(2).scene("CharaSelectScene").tap("//btn_return").scene("SugorokuScene");
    EXPECT_EQ(party(), before);
}

TEST_F(CharaSelectSceneTest, NobodyCanBeSentHomeWhileTheWardrobeIsOpen) {
    open(CharaSelectScene::Trigger::AfterRoulette);
    player.tap("//btn_clothes");
    findByType<CSParty>()->sendSelectedToRest();
    EXPECT_EQ(findByType<CSParty>()->getOrder().activeCount(), 6);
    EXPECT_EQ(findByType<CSParty>()->getSelectedChara(), CharaType::First);
}

TEST_F(CharaSelectSceneTest, TheWardrobeKeepsItsScrollPositionWhenItOpensAgain) {
    game()->addPlayerClothes({11, 21, 31, 41}, /*isNew=*/true);
    open(CharaSelectScene::Trigger::AfterRoulette);
    player.tap("//btn_clothes").wait(1).drag({500, 800}, {200, 800}, 3).wait(2);
    player.tap("//btn_close").wait(1).tap("//btn_clothes").wait(1);
    EXPECT_FLOAT_EQ(findByType<CSWardrobe>()->content()->position().x, -236);
}

TEST_F(CharaSelectSceneTest, TheDungeonsPartyIsWholeAndSeparateFromTheLands) {
    goToDay(Day::Dungeon);
    start();
    const int dungeon = events()->getOpenEventId();
    events()->cachePlayerEventInfo(dungeon);
    events()->enterBoard(dungeon);
    open(CharaSelectScene::Trigger::EventMenu);
    const auto before = party();
    player.see("//banner_img").tap(card(0).x, card(0).y).wait(0.6).picture("party_dungeon.png");
    EXPECT_FALSE(need(runningScene(), "//btn_pause")->isVisible());
    player.drag(card(0), card(5)).wait(0.5).tap("//btn_clothes").wait(1).picture("party_dungeon_wardrobe.png");
    EXPECT_EQ(party(), before);
    // In the dungeon, bosses hold some of the six characters captive. These cannot change their clothes there, so the
    // game announces their new clothes only on other boards, such as the festival's.
    constexpr int clothesOfCaptive = 13, festival = 1;
    game()->addPlayerClothes({clothesOfCaptive}, /*isNew=*/true);
    EXPECT_FALSE(game()->getNotiSvc()->hasNewClothesInfo());
    events()->enterBoard(festival);
    EXPECT_TRUE(game()->getNotiSvc()->hasNewClothesInfo());
    EXPECT_EQ(sugoroku()->getCharaListInEventSugoroku().size(), 6u);
}

// A party with the same character twice, or with a leader who has stayed at home, would break the boards.
TEST_F(CharaSelectSceneTest, ThePartyStaysValidWhateverTwoFingersDo) {
    open(CharaSelectScene::Trigger::AfterRoulette);
    seedRandom(7);
    auto randomUpTo = [](int last) { return PWUtils::MathUtil::getRandomInteger(0, last); };
    for (int i = 0; i < 400; ++i) {
        TouchPhase phases[] = {TouchPhase::Began, TouchPhase::Moved, TouchPhase::Moved, TouchPhase::Ended};
        Finger{randomUpTo(1)}.touch(phases[randomUpTo(3)], toWorld(card(randomUpTo(5))), 0);
        if (randomUpTo(4) == 0) player.tap(130, 1040);  // the button that sends a character home
        step(0.1f);

        const std::vector<int> ids = party();
        std::set<int> characters;
        for (int id : ids) characters.insert(std::abs(id));
        ASSERT_EQ(characters.size(), 6u);
        auto isTravelling = [](int id) { return id > 0; };
        ASSERT_TRUE(isTravelling(ids.front())) << "the first character leads the party";
        ASSERT_TRUE(std::ranges::is_partitioned(ids, isTravelling)) << "characters at home come last";
    }
}

TEST(CSSpEffectTest, TheBonusIsRoundedUpToAWholePercentage) {
    struct {
        double bonus;
        const char* text;
    } cases[] = {{0.07, "a7%"}, {0.15, "a15%"}, {0.101, "a11%"}, {0.56, "a56%"}, {1, "a100%"}};
    for (auto [bonus, text] : cases) EXPECT_EQ(CSSpEffect::formatAttackBonus(bonus), text);
}
