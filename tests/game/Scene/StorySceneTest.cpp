#include "Scene/Story/StoryScene.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Rows.h"
#include "DataModel/Story/PlayerCharaStoryEntity.h"
#include "GameEvents.h"
#include "SampleGame.h"
#include "SampleWeek.h"
#include "Scene/Story/OmikujiScene.h"
#include "Scene/Story/QuizeScene.h"
#include "Scene/Story/StoryListScene.h"
#include "Service/Album/AlbumService.h"
#include "Service/Event/EventService.h"
#include "Service/Story/QuizeService.h"
#include "Service/Story/StoryInvokeService.h"
#include "Service/Story/StoryListService.h"
#include "Service/Story/TutorialService.h"
#include "SoundManager.h"
#include "Sounds.h"
#include "engine/media/Audio.h"
#include "engine/ui/Text.h"

using namespace engine;
using StoryType = StorySceneOrigin::StoryType;
using ParamType = StorySceneOrigin::ParamType;

namespace {

class StorySceneTest : public SampleGame {
protected:
    StorySceneTest() {
        game()->_playerEntity->tutorial_phase = TutorialPhase::Finished;
        game()->_playerEntity->dest_id = 13;
        SceneManager::getInstance()->setHomeSceneStackInfoAndResetAllSceneStackIfNeeded(
            SceneStackInfo(SceneType::Sugoroku));
    }
    void open(const SceneStackInfo& screen) {
        SceneManager::getInstance()->setCurrentSceneStackInfo(screen);
        enter(screen);
        player.wait(0.2);
    }
    void open(StoryType type, ParamType param, int value, SceneType origin, SceneType screen = SceneType::Story) {
        stories()->setStorySceneOriginInfo(type, param, value, origin);
        open(SceneStackInfo(screen));
    }
    static std::string spokenLine() { return need<Text>(runningScene(), "//node_story_comment//Text_01")->text(); }
    Driver& tapNextLine() { return player.tap(320, 300).wait(0.6); }

    Driver player;
};

}  // namespace

TEST_F(StorySceneTest, ATapShowsTheNextLineAndTheLastOneLeadsBackToTheList) {
    open(StoryType::Chara, ParamType::StoryId, 1, SceneType::StoryList);
    const std::string first = spokenLine();
    player.wait(1).picture("story_1.png");
    // Quick taps must not skip a line.
    player.tap(320, 300).tap(320, 300).tap(320, 300);
    const std::string second = spokenLine();
    EXPECT_NE(first, second);
    player.wait(1).picture("story_2.png").tap("//btn_back").wait(1);
    EXPECT_EQ(spokenLine(), first);
    for (int line = 0; line < 5; ++line) tapNextLine();
    player.wait(2).scene("StoryListScene");
    EXPECT_EQ(allRows<PlayerCharaStoryEntity>().size(), 1u);
}

TEST_F(StorySceneTest, SkippingATownsStoryLeadsToTheWheelForTheNextTown) {
    stories()->arriveAtGoal();
    open(SceneStackInfo(SceneType::Story));
    player.wait(1).tap("//btn_skip").tap(566, 800);
    player.scene("RouletteScene");
    EXPECT_EQ(game()->_playerEntity->dest_id, 0);
}

TEST_F(StorySceneTest, ASeasonsStoryAndTheWheelComeBeforeTheBoard) {
    constexpr int daysUntilJuly = 189;  // from Day::Festival, which is 28 December
    goToDay(Day(daysUntilJuly));
    game()->_playerEntity->dest_id = 0;
    open(StoryType::Collaboration, ParamType::StoryId, 1, SceneType::Sugoroku);
    player.wait(1).tap("//btn_skip").wait(3).scene("StoryScene");
    EXPECT_EQ(stories()->getSceneOriginInfo().storyType, StoryType::Limited);
    player.tap("//btn_skip").scene("RouletteScene");

    game()->_playerEntity->dest_id = 13;
    open(StoryType::Collaboration, ParamType::StoryId, 1, SceneType::Sugoroku);
    player.wait(1).tap("//btn_skip").scene("SugorokuScene");
}

TEST_F(StorySceneTest, TheListReplaysOnlyUnlockedStoriesAndKeepsItsScrollPosition) {
    stories()->arriveAtGoal();  // unlocks the first of the town's three stories
    open(SceneStackInfo(SceneType::StoryList, TransitionPW::Type::White, StoryListScene::ListType::Event));
    player.wait(1).picture("list_event.png").tap("//btn_02").wait(1).picture("list_chara.png").tap("//btn_01").wait(1);
    player.picture("list.png").drag({320, 900}, {320, 250}).wait(2);
    auto scrollPosition = [] { return need<ListView>(runningScene(), "//ListView")->percent(); };
    const float positionBefore = scrollPosition();
    EXPECT_GT(positionBefore, 0);
    Node* town = nullptr;
    for (Node* node : findAll(runningScene(), "Text_02"))
        if (auto* text = dynamic_cast<Text*>(node); text && text->text() == "1/3") town = text;
    ASSERT_TRUE(town);
    const Vec2 position = town->toWorld({});
    player.tap(position.x, viewSize().height - position.y).wait(1).picture("list_popup.png");
    std::vector<Vec2> rows;
    for (Node* row : findAll(runningScene(), "play")) rows.push_back(row->toWorld({}));
    ASSERT_EQ(rows.size(), 3u);
    // Neither a tap on the second story, which is locked, nor a drag across the first has an effect.
    player.tap(rows[1].x - 100, viewSize().height - rows[1].y).wait(1).scene("StoryListScene");
    const float y = viewSize().height - rows[0].y;
    player.drag({rows[0].x - 300, y}, {rows[0].x - 100, y}).wait(2).scene("StoryListScene");
    player.tap(rows[0].x - 100, viewSize().height - rows[0].y).scene("StoryScene");
    player.wait(1).tap("//btn_skip").scene("StoryListScene");
    EXPECT_NEAR(scrollPosition(), positionBefore, 1);
}

TEST_F(StorySceneTest, StoriesOfEventsAndTheCasinoLeadBackToTheTabOfEvents) {
    for (auto [type, story] : {std::pair{StoryType::Event, 41}, {StoryType::Casino, 2}}) {
        open(type, ParamType::StoryId, story, SceneType::StoryList);
        player.wait(1).tap("//btn_skip").scene("StoryListScene").see("//banner_eve");
    }
}

TEST_F(StorySceneTest, TheListHasTheStoriesOfEachEventInOrderAndWithItsMusic) {
    std::set<int> eventsWithStories;
    for (const auto& story : allRows<EventStoryEntity>()) {
        game()->addPlayerEventStory(story.story_id, story.event_id);
        eventsWithStories.insert(story.event_id);
    }
    const auto groups = game()->getStoryListSvc()->getEventStoryInfoList();
    EXPECT_EQ(groups.size(), eventsWithStories.size());
    for (const GoalStoryPopupInfo& event : groups) {
        EXPECT_EQ(event.stories.front().episode, 1) << event.title;
        for (const GoalStoryInfo& story : event.stories)
            EXPECT_EQ(events()->getEventStoryBGM(story.storyId), "bgm_event") << story.title;
    }
}

// The first tap ends the film. When the second one comes, nobody can have read the line after the film.
TEST_F(StorySceneTest, ASecondTapOnAFilmDoesNotSkipTheLineAfterIt) {
    open(StoryType::GoalSpecial, ParamType::StoryId, 1, SceneType::StoryList);
    player.wait(1);
    for (int line = 0; line < 5; ++line) tapNextLine();
    player.wait(3).picture("story_film.png").tap(320, 300).wait(1.1).tap(320, 300).wait(3).scene("StoryScene");
    EXPECT_THAT(spokenLine(), testing::HasSubstr("いっしょがいい"));
    player.tap("//btn_back").wait(1);
    EXPECT_THAT(spokenLine(), testing::HasSubstr("映画"));
}

TEST_F(StorySceneTest, ALimitedStoryUnlocksAHiddenCostume) {
    auto isCostumeListed = [] {
        constexpr int chara = 3, hiddenCostume = 6;
        auto costumes = game()->getAlbumSvc()->getRealClothesList(chara);
        return std::ranges::count(costumes, hiddenCostume, &AlbumRealClothesInfo::clothesId) == 1;
    };
    constexpr int daysUntilJuly = 189;  // from Day::Festival, which is 28 December
    goToDay(Day(daysUntilJuly));
    ASSERT_TRUE(stories()->prepareTimeLimitedStory());
    open(SceneStackInfo(SceneType::Story));
    player.wait(1);
    tapNextLine();
    const std::string firstLine = spokenLine();
    tapNextLine().wait(2).picture("story_limited.png").tap("//btn_back").see("//Panel").wait(3);
    EXPECT_EQ(spokenLine(), firstLine);
    EXPECT_FALSE(isCostumeListed());
    player.tap("//btn_skip").scene("SugorokuScene");
    EXPECT_TRUE(isCostumeListed());
}

// 0 means no character. Other unknown numbers can come from newer master data.
TEST_F(StorySceneTest, LinesOfUnknownCharactersAreShownWithoutAFigure) {
    std::vector<CommonStoryEntity> lines;
    for (auto [left, right] : {std::pair{0, -1}, {1, 17}, {-5, 0}}) {
        CommonStoryEntity& line = lines.emplace_back();
        line.left_chara_id = left;
        line.right_chara_id = right;
        line.bg_id = line.bg_conv_win = line.left_clothes = line.left_anim = line.right_anim = line.right_pose = 1;
    }
    stories()->setStorySceneOriginInfo(StoryType::Chara, ParamType::StoryId, 1, SceneType::StoryList);
    stories()->setLines(lines);
    open(SceneStackInfo(SceneType::Story));
    player.wait(1);
    for (int line = 0; line < 3; ++line) tapNextLine();
    player.scene("StoryListScene");
}

TEST_F(StorySceneTest, AQuizPaysOnlyForTheRightAnswer) {
    bool hasWon = false;
    for (int attempt = 0; attempt < 12 && !hasWon; ++attempt) {
        const auto yenBefore = game()->_playerEntity->yen;
        const auto ticketsBefore = game()->_playerEntity->ticket;
        open(SceneStackInfo(SceneType::Quize));
        player.wait(1).tap(320, 300).wait(1).tap(320, 300).wait(1).picture("quiz_difficulty.png");
        const int announcedTickets = std::stoi(need<Text>(runningScene(), "//btn_01//tickets")->text());
        player.tap("//btn_01").wait(1);
        // An answer appears under the player's taps, which must not choose it.
        for (int i = 0; i < 4; ++i) player.tap(320, 184).wait(0.3);
        player.wait(2).picture("quiz_question.png").tap("//btn_Q_A").wait(4);
        const bool isRight = find(runningScene(), "//face_red")->isVisible();
        player.tap(320, 300).wait(3).picture(isRight ? "quiz_right.png" : "quiz_wrong.png");
        EXPECT_EQ(game()->_playerEntity->yen - yenBefore, isRight ? 300 : 0);
        EXPECT_EQ(game()->_playerEntity->ticket - ticketsBefore, isRight ? announcedTickets : 0);
        hasWon = isRight;
        if (isRight) player.tap(320, 300);
        ASSERT_TRUE(player.scene("SugorokuScene")) << player.error();
    }
}

TEST_F(StorySceneTest, AQuizEndsWhenItsTimeIsUp) {
    open(SceneStackInfo(SceneType::Quize));
    player.wait(1).tap(320, 300).wait(1).tap(320, 300).wait(1).tap("//btn_03").wait(1).tap(320, 300).wait(10);
    player.picture("quiz_clock.png").wait(6).picture("quiz_timeup.png").wait(4).tap(320, 300);
    player.scene("SugorokuScene");
}

TEST_F(StorySceneTest, TheQuizsClockTicksAsOftenOnASlowPhone) {
    sounds()->setEffectVolume(1);
    open(SceneStackInfo(SceneType::Quize));
    player.wait(1).tap(320, 300).wait(1).tap(320, 300).wait(1).tap("//btn_01").wait(1).tap(320, 300).wait(2);
    for (float frame : {1 / 60.f, 1 / 30.f, 1 / 10.f}) {
        int ticks = 0;
        audio::setSoundListener([&](const std::string& file) { ticks += file.ends_with(Sound::tick); });
        Driver(frame).wait(3);
        audio::setSoundListener({});
        EXPECT_NEAR(ticks, 12, 1) << frame;
    }
}

TEST_F(StorySceneTest, TheQuizsClockStopsWhileSomethingCoversTheQuestion) {
    open(SceneStackInfo(SceneType::Quize));
    player.wait(1).tap(320, 300).wait(1).tap(320, 300).wait(1).tap("//btn_01").wait(1).tap(320, 300).wait(5);
    auto* screen = dynamic_cast<SceneWick*>(runningScene());
    screen->queueAlert(CSPopupAlert::BtnType::Ok, "");
    player.wait(30).tap("//btn_ok").wait(1);
    constexpr bool isMaintenance = true;
    dispatchEvent(GameEvent::onGetServerTime, isMaintenance);
    player.wait(30);
    dispatchEvent(GameEvent::onGetServerTime, !isMaintenance);
    PlayerDAO<PlayerExtraLoginBonusEntity>::getInstance()->deleteAll();
    dispatchEvent(GameEvent::onResume, /*isMaintenance=*/false);
    player.wait(30).picture("quiz_covered.png").tap("//btn_skip").wait(1).tap("//btn_next").wait(2);
    player.tap("//btn_Q_A").wait(4);
    EXPECT_FALSE(find(runningScene(), "//btn_Q_A"));
}

TEST_F(StorySceneTest, TappingTwoFortuneSlipsDrawsOnlyOne) {
    open(StoryType::Omikuji, ParamType::DestinationId, 13, SceneType::Sugoroku, SceneType::Omikuji);
    player.wait(1).tap(320, 300).wait(1).tap(320, 300).wait(1).picture("omikuji_slips.png");
    player.tap(116, 436).tap(524, 436).wait(2).picture("omikuji_luck.png").wait(1).tap(320, 900);
    player.wait(2).tap(320, 300).wait(2).picture("omikuji_reward.png");
    const auto money = game()->_playerEntity->yen;
    EXPECT_TRUE(money == 300 || money == 1000 || money == 3000) << money;
    player.tap(320, 300);
    player.scene("SugorokuScene");
    EXPECT_EQ(game()->_playerEntity->yen, money);
}

TEST_F(StorySceneTest, TappingSkipAgainAndAgainRewardsAFortuneSlipOnce) {
    open(StoryType::Omikuji, ParamType::DestinationId, 13, SceneType::Sugoroku, SceneType::Omikuji);
    player.wait(1).tap("//btn_skip").wait(1).tap("//btn_omikuji").wait(3);
    const Vec2 skip =
        need(runningScene(), "//btn_skip")->parent()->toWorld(need(runningScene(), "//btn_skip")->position());
    for (int tap = 0; tap < 60 && find(runningScene(), "//btn_skip"); ++tap) {
        player.tap(skip.x, viewSize().height - skip.y);
        ASSERT_LE(findAll(runningScene(), "node_omikuji_text").size(), 1u);
    }
    player.scene("SugorokuScene");
    EXPECT_THAT(game()->_playerEntity->yen, testing::AnyOf(300, 1000, 3000));
}

// The right answer is unknown, so this plays until it is guessed.
TEST_F(StorySceneTest, AHardQuizWithPicturesPaysCoinsAsWell) {
    for (int attempt = 0; attempt < 40 && !find(runningScene(), "//coin_G"); ++attempt) {
        constexpr int quizWithPictures = 407;
        open(SceneStackInfo(SceneType::Quize, TransitionPW::Type::White, quizWithPictures));
        player.wait(1).tap(320, 300).wait(1).tap(320, 300).wait(1).tap("//btn_03").wait(1).tap(320, 300).wait(1);
        if (attempt == 0) player.picture("quiz_pictures.png");
        EXPECT_GT(need(runningScene(), "//Goal_popup_BG")->toWorld({}).y, need(runningScene(), "//eye")->toWorld({}).y)
            << "the answers leave the face of the asking character free";
        player.tap("//btn_Q_D").wait(4).tap(320, 300).wait(3);
    }
    player.see("//coin_G").picture("quiz_coins.png");
}
