#include "Service/Event/CollaborationService.h"
#include "Csb/Common/Party/CharaLooks.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Party/PlayerClothesEntity.h"
#include "GameFixture.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Login/LoginBonusService.h"
#include "Service/Story/StoryInvokeService.h"

namespace {

// In a collaboration with the brand "Friends", the first character gets special clothes.
class CollaborationServiceTest : public GameFixture {
protected:
    CollaborationServiceTest() {
        addAsset("u_sp_012_TOP_scene.csb");
        master["collabo_base"] = {{{"id", "12"}, {"collabo_name", "Friends"}, {"collabo_resource_ver", "5"}}};
        master["collabo_word_param"] = {{{"id", "1"}, {"collabo_end_prompt", "Goodbye, {collabo_title}"}}};
        master["collabo_chara"] = {
            {{"id", "1"}, {"chara_id", "1"}, {"collabo_clothes_id", "50"}, {"review_comment", "A"}},
            {{"id", "2"}, {"chara_id", "7"}, {"collabo_clothes_id", "51"}}};
        for (RowMap& row : master["collabo_chara"]) row["collabo_id"] = "12";
        master["chara"] = {{{"id", "1"}, {"review_comment", "usual A"}}, {{"id", "2"}, {"review_comment", "usual B"}}};
    }
    CollaborationService* start() {
        GameManager::destroy();
        game = startGame();
        game->_playerEntity->resource_ver = "5";
        game->_playerEntity->tutorial_phase = TutorialPhase::SeeOff;
        return game->getCollaborationSvc();
    }
    GameManager* game = nullptr;
};

}  // namespace

TEST_F(CollaborationServiceTest, ItBeginsOnceItsPacksAreThereAndTheTutorialIsOver) {
    auto* collaborations = start();
    game->_playerEntity->resource_ver = "4";
    EXPECT_EQ(collaborations->getOpenCollaboId(), 0);
    game->_playerEntity->resource_ver = "5";
    EXPECT_EQ(collaborations->getOpenCollaboId(), 12);
    game->_playerEntity->tutorial_phase = TutorialPhase::Title;
    EXPECT_FALSE(collaborations->canShowCollaboStartPopup());
    game->_playerEntity->tutorial_phase = TutorialPhase::SeeOff;
    EXPECT_TRUE(collaborations->canShowCollaboStartPopup());
    EXPECT_EQ(collaborations->getCollaboCharaNameImagePath(3, 12), "u_sp_012/u_sp_012_CharaSelect_name_03.png");
}

TEST_F(CollaborationServiceTest, ATravellerWithoutSpecialPhrasesAndGiftsHasTheUsualOnes) {
    master["dice_square"] = {{{"id", "1"}, {"recovery_count", "3"}, {"probability", "1"}}};
    master["login_bonus_phrase"] = {{{"id", "1"}, {"chara_id", "2"}, {"phrase", "B"}},
                                    {{"id", "2"}, {"chara_id", "1"}, {"phrase", "A"}}};
    auto* collaborations = start();
    collaborations->cachePlayerCollaboInfo();
    collaborations->addCollaboClothesAndChangeCharaClothes();
    ASSERT_TRUE(collaborations->isCollaboCharaModeWithCharaIdInCollaboTerm(1));
    EXPECT_EQ(sugoroku()->getDiceRecoveryInfoAtSquare().recovery_count, 3);
    EXPECT_EQ(game->getLoginBonusSvc()->getIntroPhrase(), "A");
}

TEST_F(CollaborationServiceTest, ItStaysOpenUntilTheCacheIsClearedAndItsFarewellStillNamesIt) {
    auto* collaborations = start();
    collaborations->cachePlayerCollaboInfo();
    game->_playerEntity->resource_ver = "4";
    EXPECT_EQ(collaborations->getOpenCollaboId(), 12);
    collaborations->clearCollaboCacheData();
    EXPECT_EQ(collaborations->getOpenCollaboId(), 0);
    EXPECT_EQ(collaborations->getCollaboEndPrompt(), "Goodbye, Friends");
}

TEST_F(CollaborationServiceTest, OnlyAPlayerWhoTookPartSeesTheFarewell) {
    for (bool hasPlayed : {false, true}) {
        auto* collaborations = start();
        if (hasPlayed) collaborations->cachePlayerCollaboInfo();
        collaborations->setIsPlayInCollaboTerm(true);  // the player was told that the collaboration has begun
        collaborations->clearCollaboCacheData();
        game->_playerEntity->resource_ver = "4";
        EXPECT_EQ(collaborations->canShowCollaboEndPopup(), hasPlayed);
    }
}

TEST_F(CollaborationServiceTest, ANewCollaborationMayUseTheClothesOfAnOldOne) {
    auto enter = [this] {
        auto* collaborations = start();
        collaborations->cachePlayerCollaboInfo();
        collaborations->addCollaboClothesAndChangeCharaClothes();
        return collaborations->isCollaboCharaModeWithCharaIdInCollaboTerm(1);
    };
    EXPECT_TRUE(enter());
    master["collabo_base"][0]["unlock_e_date"] = "2000/1/1";
    addAsset("u_sp_013_TOP_scene.csb");
    master["collabo_base"].push_back({{"id", "13"}});
    EXPECT_FALSE(enter());
    master["collabo_chara"].push_back(
        {{"id", "3"}, {"collabo_id", "13"}, {"chara_id", "1"}, {"collabo_clothes_id", "50"}});
    EXPECT_TRUE(enter());
}

TEST_F(CollaborationServiceTest, ItsClothesAndItsStoryComeOnlyOnTheFirstDay) {
    for (int day = 0; day < 2; ++day) {
        auto* collaborations = start();
        collaborations->cachePlayerCollaboInfo();
        collaborations->addCollaboClothesAndChangeCharaClothes();
        std::string shown;
        collaborations->moveToCollaboStoryIfNeed(
            SceneType::Sugoroku,
            [&shown] {
                shown = "story";
                stories()->getSceneOriginInfo().callback();  // as at the story's end
            },
            [&shown] { shown = "none"; });
        EXPECT_EQ(shown, day == 0 ? "story" : "none");
        EXPECT_TRUE(game->_playerClothesMap.has(50));
        EXPECT_FALSE(game->_playerClothesMap.has(51));
        EXPECT_EQ(game->getPlayerCharaInfo(1).clothes_id, day == 0 ? 50 : 1);
        game->findPlayerChara(1)->clothes_id = 1;
        game->savePlayerData();
    }
    auto* collaborations = game->getCollaborationSvc();
    EXPECT_EQ(collaborations->getCollaboIdIfCollaboClothesId(1, 50), 12);
    EXPECT_FALSE(collaborations->isCollaboCharaModeWithCharaIdInCollaboTerm(1));
    EXPECT_EQ(collaborations->getCurrCollaboCharaData(CharaType::First, 12).review_comment, "A");
    EXPECT_EQ(collaborations->getCurrCollaboCharaData(CharaType::Second, 12).review_comment, "usual B");

    master["collabo_chara"].push_back(
        {{"id", "3"}, {"collabo_id", "12"}, {"chara_id", "2"}, {"collabo_clothes_id", "52"}});
    collaborations = start();
    collaborations->cachePlayerCollaboInfo();
    collaborations->addCollaboClothesAndChangeCharaClothes();
    EXPECT_EQ(game->getPlayerCharaInfo(1).clothes_id, 1);
    EXPECT_EQ(game->getPlayerCharaInfo(2).clothes_id, 52);
    EXPECT_EQ(charaLayout("eve_chara", 2), "eve_chara_02.csb") << "this app has no figure in the new clothes";
}
