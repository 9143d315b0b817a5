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
    static std::vector<int> party() {
        std::vector<int> ids;
        for (auto& member : game()->getSugorokuSvc()->getCharaListInCharaSelect())
            ids.push_back(member.state ? member.id : -member.id);
        return ids;
    }
    // The middle of a card's place, as a finger finds it.
    static Vec2 card(int place) {
        return {114 + 206 * static_cast<float>(place % 3), 1136 - (place < 3 ? 492.f : 286.f)};
    }
    static Vec2 inWorld(Vec2 fromTop) { return {fromTop.x, viewSize().height - fromTop.y}; }
    Driver player;
};

}  // namespace

TEST_F(CharaSelectSceneTest, ADecidedPartyIsStored) {
    open(CharaSelectScene::Trigger::AfterRoulette);
    player.drag(card(3), card(0)).wait(0.5);
    EXPECT_THAT(party(), ElementsAre(4, 1, 2, 3, 5, 6));
    player.tap("//btn_pause").wait(0.7);
    EXPECT_THAT(party(), ElementsAre(1, 2, 3, 5, 6, -4));

    game()->addPlayerClothes({21}, true);
    player.picture("party.png").tap("//btn_clothes").wait(1).picture("party_wardrobe.png");
    player.tap(118, 800).wait(0.5);
    EXPECT_FALSE(need(runningScene(), "//chara_wrap//shadow")->isVisible());  // as before she changed
    player.tap("//btn_close").wait(1).tap("//btn_reward").wait(1);
    player.tap("//btn_close").wait(1).tap("//btn_decision").scene("SugorokuScene");
    EXPECT_EQ(game()->getSugorokuSvc()->getLeadCharaType(), CharaType::First);

    start();
    EXPECT_THAT(party(), ElementsAre(1, 2, 3, 5, 6, -4));
    EXPECT_EQ(game()->getPlayerCharaInfo(CharaType::First).clothes_id, 21);
}

TEST_F(CharaSelectSceneTest, WhoLeavesWithoutADecisionHasChangedNothing) {
    SceneManager::getInstance()->setCurrentSceneStackInfo(SceneStackInfo(SceneType::Sugoroku));
    SceneManager::getInstance()->pushCurrentSceneStackInfo(false);
    open(CharaSelectScene::Trigger::Menu);
    auto before = party();
    player.drag(card(0), card(5)).wait(0.5);
    EXPECT_NE(party(), before);
    EXPECT_FALSE(need(runningScene(), "//btn_pause")->isVisible());
    player.tap("//btn_return").scene("SugorokuScene");
    EXPECT_EQ(party(), before);
}

TEST_F(CharaSelectSceneTest, ADetourToTheCameraDecidesNothing) {
    SceneManager::getInstance()->setCurrentSceneStackInfo(SceneStackInfo(SceneType::Sugoroku));
    SceneManager::getInstance()->pushCurrentSceneStackInfo(false);
    open(CharaSelectScene::Trigger::Menu);
    const auto before = party();
    player.drag(card(0), card(5)).wait(0.5).tap("//btn_AR").scene("ARScene").wait(1).tap("//btn_Return");
    player.scene("CharaSelectScene").wait(1);
    EXPECT_NE(party(), before);
    player.tap("//btn_return").scene("SugorokuScene");
    EXPECT_EQ(party(), before);
}

TEST_F(CharaSelectSceneTest, WhatIsDecidedOnADetourStaysWhenItLeadsBack) {
    game()->addPlayerClothes({11, 21}, true);
    SceneManager::getInstance()->setCurrentSceneStackInfo(SceneStackInfo(SceneType::Sugoroku));
    SceneManager::getInstance()->pushCurrentSceneStackInfo(false);
    for (auto [leaving, clothes] : {std::pair{"//btn_decision", 21}, {"//btn_return", 11}}) {
        open(CharaSelectScene::Trigger::Menu);
        const auto before = party();
        player.drag(card(0), card(5)).wait(0.5).tap("//btn_AR").scene("ARScene").wait(1);
        dynamic_cast<SceneWick*>(runningScene())
            ->moveToNextSceneWithSceneStackInfo(
                SceneStackInfo(SceneType::CharaSelect, TransitionPW::Type::White, CharaSelectScene::Trigger::Menu));
        player.scene("CharaSelectScene").wait(1).drag(card(0), card(3)).wait(0.5);
        const bool isDecided = leaving == std::string("//btn_decision");
        const auto wanted = isDecided ? party() : before;
        player.tap(leaving).scene("ARScene").wait(1).tap("//btn_Return").scene("CharaSelectScene").wait(1);
        game()->getAlbumSvc()->wearClothes(CharaType::First, clothes);  // as in the album
        player.tap("//btn_return").scene("SugorokuScene");
        EXPECT_EQ(party(), wanted) << leaving;
        EXPECT_EQ(game()->getPlayerCharaInfo(CharaType::First).clothes_id, clothes);
        SceneManager::getInstance()->pushCurrentSceneStackInfo(false);
    }
}

TEST_F(CharaSelectSceneTest, NobodyLeavesWithACardInHand) {
    SceneManager::getInstance()->setCurrentSceneStackInfo(SceneStackInfo(SceneType::Sugoroku));
    SceneManager::getInstance()->pushCurrentSceneStackInfo(false);
    open(CharaSelectScene::Trigger::Menu);
    const auto before = party();
    Finger thumb{1};
    thumb.down(inWorld(card(0)));
    thumb.moveTo(inWorld(card(1)));
    player.wait(0.2).tap("//btn_return").wait(0.2);
    thumb.up();
    player.wait(2).scene("CharaSelectScene").tap("//btn_return").scene("SugorokuScene");
    EXPECT_EQ(party(), before);
}

TEST_F(CharaSelectSceneTest, NobodyGoesToRestWhileTheWardrobeIsOpen) {
    open(CharaSelectScene::Trigger::AfterRoulette);
    player.tap("//btn_clothes");
    findByType<CSParty>()->pauseSelected();
    EXPECT_EQ(findByType<CSParty>()->getOrder().activeCount(), 6);
    EXPECT_EQ(findByType<CSParty>()->getSelected(), CharaType::First);
}

TEST_F(CharaSelectSceneTest, TheWardrobeOpensAgainWhereItWas) {
    game()->addPlayerClothes({11, 21, 31, 41}, true);
    open(CharaSelectScene::Trigger::AfterRoulette);
    player.tap("//btn_clothes").wait(1).drag({500, 800}, {200, 800}, 3).wait(2);
    player.tap("//btn_close").wait(1).tap("//btn_clothes").wait(1);
    EXPECT_FLOAT_EQ(findByType<CSWardrobe>()->content()->position().x, -236);
}

TEST_F(CharaSelectSceneTest, InADungeonNobodyRestsAndOnlyItsOwnPartyChanges) {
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
    game()->addPlayerClothes({13}, true);  // a captive's, whom nobody can dress
    EXPECT_FALSE(game()->getNotiSvc()->hasNewClothesInfo());
    events()->enterBoard(1);  // the captives still travel elsewhere
    EXPECT_TRUE(game()->getNotiSvc()->hasNewClothesInfo());
    EXPECT_EQ(sugoroku()->getCharaListInEventSugoroku().size(), 6u);
}

// The order stays valid whatever two fingers do.
TEST_F(CharaSelectSceneTest, EverybodyHasOnePlaceAndWhoRestsStandsBehind) {
    open(CharaSelectScene::Trigger::AfterRoulette);
    seedRandom(7);
    auto any = [](int last) { return PWUtils::MathUtil::getRandomInteger(0, last); };
    for (int i = 0; i < 400; ++i) {
        TouchPhase phases[] = {TouchPhase::Began, TouchPhase::Moved, TouchPhase::Moved, TouchPhase::Ended};
        Finger{any(1)}.touch(phases[any(3)], inWorld(card(any(5))), 0);
        if (any(4) == 0) player.tap(130, 1136 - 96);
        step(0.1f);
        std::set<int> characters;
        bool isResting = false;
        for (int id : party()) {
            characters.insert(std::abs(id));
            ASSERT_FALSE(isResting && id > 0);
            isResting = id < 0;
        }
        ASSERT_EQ(characters.size(), 6u);
        ASSERT_GT(party()[0], 0);
    }
}

TEST(CSSpEffectTest, TellsWholePerCents) {
    struct {
        double bonus;
        const char* text;
    } cases[] = {{0.07, "a7%"}, {0.15, "a15%"}, {0.101, "a11%"}, {0.56, "a56%"}, {1, "a100%"}};
    for (auto [bonus, text] : cases) EXPECT_EQ(CSSpEffect::attackText(bonus), text);
}
