#include "Service/Story/StoryService.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Story/PlayerCharaStoryEntity.h"
#include "DataModel/Story/PlayerGoalSpecialStoryEntity.h"
#include "DataModel/Story/PlayerGoalStoryEntity.h"
#include "GameEvents.h"
#include "GameFixture.h"
#include "SampleGame.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Story/DialogueService.h"
#include "Service/Story/OmikujiService.h"
#include "Service/Story/QuizeService.h"
#include "Service/Story/StoryInvokeService.h"
#include "Service/Story/StoryListService.h"
#include "Service/Story/TutorialService.h"
#include "Utils/TimeUtil.h"
#include "engine/base/Events.h"

using StoryType = StorySceneOrigin::StoryType;
using ParamType = StorySceneOrigin::ParamType;

class StoryServiceTest : public GameFixture {
protected:
    static constexpr int town = 5;

    StoryServiceTest() {
        master["destination"] = {{{"id", "5"}, {"name", "Harbour"}}, {{"id", "6"}}};
        setTownStories(3);
        answerJavaCall("trackInAppActivity", [this](auto& arguments) {
            events.push_back(std::get<std::string>(arguments[0]));
            return engine::JavaValue();
        });
    }
    // Waits for the game's last reports of what the player did. They are added to `events`, which must still exist.
    ~StoryServiceTest() override { awaitAnswers(); }

    void setTownStories(int phases) {
        master["goal_story"].clear();
        for (int phase = 1; phase <= phases; ++phase)
            master["goal_story"].push_back(
                {{"id", std::to_string(100 + phase)}, {"destination_id", "5"}, {"phase", std::to_string(phase)}});
    }

    GameManager* startPlaying() {
        auto* game = startGame();
        game->_playerEntity->tutorial_phase = TutorialPhase::Finished;
        return game;
    }
    StoryInvokeService& invoke() { return *stories(); }

    // Returns the id of the story that the town `destination` tells, or 0.
    int arrive(int destination = town) {
        GameManager::getInstance()->_playerEntity->dest_id = destination;
        invoke().arriveAtGoal();
        EXPECT_EQ(GameManager::getInstance()->_playerEntity->dest_id, 0);
        return invoke().getStoryId();
    }

    void addLines(const std::vector<RowMap>& lines) {
        for (RowMap line : lines) {
            line["id"] = std::to_string(master["chara_story_detail"].size() + 1);
            line["story_id"] = "1";
            master["chara_story_detail"].push_back(line);
        }
    }
    void load(DialogueService& story) {
        invoke().setStorySceneOriginInfo(StoryType::Chara, ParamType::StoryId, 1, SceneType::StoryList);
        story.loadStoryData();
    }

    std::vector<std::string> events;
};

// ---- Which story is told ----

TEST_F(StoryServiceTest, ATownTellsItsStoriesInTurnAndUnreadOnesFirst) {
    startPlaying();
    std::vector<int> stories;
    for (int i = 0; i < 5; ++i) stories.push_back(arrive());
    EXPECT_THAT(stories, ElementsAre(101, 102, 103, 101, 102));
    awaitAnswers();
    EXPECT_EQ(std::count(events.begin(), events.end(), "storyComp"), 1);

    setTownStories(5);
    GameManager::destroy();
    startPlaying();
    EXPECT_EQ(arrive(), 104);
    EXPECT_EQ(arrive(), 105);
    EXPECT_EQ(arrive(), 101);
}

TEST_F(StoryServiceTest, ATownCountsAsReachedAlsoWithoutAStory) {
    auto* game = startPlaying();
    EXPECT_EQ(arrive(6), 0);
    EXPECT_EQ(takeErrors().size(), 1u);
    game->_playerCharaList[2].state = 0;  // towns tell their stories only to all six characters
    arrive();
    EXPECT_EQ(sugoroku()->getReachedDestCount(), 2);
    EXPECT_EQ(sugoroku()->getAllStoryReleasedDestCount(), 0);
    game->_playerCharaList[2].state = 1;
    EXPECT_EQ(arrive(), 101);
}

TEST_F(StoryServiceTest, ACertainPartyGetsASpecialStoryEachTimeAndItIsListedOnce) {
    master["goal_special_story"] = {{{"id", "9"}, {"destination_id", "5"}, {"chara_combination", "1,1,0,1,1,1"}}};
    auto* game = startPlaying();
    EXPECT_EQ(arrive(), 101);
    game->_playerCharaList[2].state = 0;
    EXPECT_EQ(arrive(), 9);
    EXPECT_EQ(arrive(), 9);
    EXPECT_EQ(PlayerDAO<PlayerGoalSpecialStoryEntity>::getInstance()->countAlldata(), 1);
    EXPECT_EQ(game->getStoryListSvc()->getSpecialStoryInfoList().readCount, 1);
    game->_playerCharaList[2].state = 1;
    EXPECT_EQ(arrive(), 102);
}

TEST_F(StoryServiceTest, ALimitedStoryIsOfferedUntilThePlayerHasReadItToTheEnd) {
    master["limited_story"] = {{{"id", "3"}, {"unlock_e_date", "2001/1/1"}}, {{"id", "4"}}};
    startPlaying();
    auto story = invoke().getLimitedStoryInfo();
    ASSERT_TRUE(story);
    EXPECT_EQ(story->id, 4);
    for (int time = 0; time < 2; ++time) {
        EXPECT_TRUE(invoke().prepareTimeLimitedStory());
        DialogueService().loadStoryData();  // the game is killed before the end of the story
    }
    invoke().getSceneOriginInfo().callback();
    EXPECT_FALSE(invoke().prepareTimeLimitedStory());
}

TEST_F(StoryServiceTest, TheListShowsWhichStoriesCanBeReadAgain) {
    setTownStories(4);
    startPlaying();
    arrive();
    arrive();
    auto towns = GameManager::getInstance()->getStoryListSvc()->getNormalStoryInfoList();
    ASSERT_EQ(towns.size(), 2u);
    EXPECT_EQ(towns[0].readCount, 2);
    EXPECT_EQ(towns[0].totalCount, 4);
    std::vector<bool> isOpen;
    for (auto& story : towns[0].stories) isOpen.push_back(story.lockState == GoalStoryInfo::LockState::Open);
    EXPECT_THAT(isOpen, ElementsAre(true, true, false, false));

    master["chara"] = {{{"id", "1"}}};
    for (const char* level : {"2", "3", "4"})
        master["trip_reward"].push_back({{"id", level}, {"chara_id", "1"}, {"level", level}, {"reward_value", level}});
    GameManager::destroy();
    startPlaying()->_playerCharaList[0].trip_level = 3;
    EXPECT_EQ(GameManager::getInstance()->getStoryListSvc()->getCharaStoryInfoList().at(0).readCount, 2);
}

TEST_F(StoryServiceTest, AStoryOfARepeatedEventIsListedWithTheOriginalEvent) {
    constexpr int original = 1, repeated = 5;
    master["event_base"] = {{{"id", "1"}, {"first_event_story_id", "1"}}, {{"id", "5"}, {"first_event_story_id", "1"}}};
    master["event_story"] = {{{"id", "1"}, {"event_id", "1"}, {"story_id", "1"}},
                             {{"id", "2"}, {"event_id", "1"}, {"story_id", "2"}}};
    startPlaying()->addPlayerEventStory(1, repeated);
    const auto events = game()->getStoryListSvc()->getEventStoryInfoList();
    ASSERT_EQ(events.size(), 1u);
    EXPECT_EQ(events[0].eventId, original);
    EXPECT_EQ(events[0].readCount, 1);
    EXPECT_EQ(events[0].totalCount, 2);
}

// ---- Lines ----

TEST_F(StoryServiceTest, GoingBackSkipsFilmsAndRestoresTheAnimationAndPoseOfALine) {
    addLines({{{"phrase", "A"}, {"left_anim", "7"}, {"left_pose", "2"}},
              {{"phrase", "B"}, {"left_pose", "3"}},
              {{"phrase", "film"}, {"talking_chara", "3"}},
              {{"phrase", "C"}}});
    startPlaying();
    DialogueService story;
    load(story);
    load(story);
    EXPECT_EQ(PlayerDAO<PlayerCharaStoryEntity>::getInstance()->countAlldata(), 1);
    for (int line = 0; line < 3; ++line) story.incSeqIndex();
    EXPECT_EQ(story.getMovieFilePath(), "film.mp4");
    story.incSeqIndex();
    EXPECT_TRUE(story.isStoryFinished());

    story.decSeqIndex();
    CommonStoryEntity line = story.getPastStoryInfo();
    EXPECT_EQ(line.phrase, "B");
    EXPECT_EQ(line.left_anim, 7);
    EXPECT_EQ(line.left_pose, 3);
    EXPECT_EQ(story.getStoryInfo().phrase, "B");
}

// The window with the story's text also shows who speaks. The name only changes when another character begins to speak,
// so the game compares each line's speaker with that of the line shown before.
TEST_F(StoryServiceTest, TheSameSpeakerIsRecognisedForwardsAndBackwards) {
    const RowMap speakers{{"left_chara_id", "1"}, {"right_chara_id", "2"}};
    auto line = [&speakers](const char* talking, const char* mob) {
        RowMap row = speakers;
        row["talking_chara"] = talking;
        row["mob_chara_id"] = mob;
        return row;
    };
    const struct {
        const char *talking, *mob;
        bool isSame;
    } cases[] = {{"0", "", false},  {"0", "", true},   {"1", "", false},  {"2", "", false}, {"2", "", true},
                 {"4", "3", false}, {"4", "3", true},  {"4", "4", false}, {"4", "", false}, {"4", "", true},
                 {"0", "", false},  {"0", "3", false}, {"0", "", false}};
    for (auto& [talking, mob, isSame] : cases) addLines({line(talking, mob)});
    startPlaying();
    DialogueService story;
    load(story);
    for (std::size_t i = 0; i < std::size(cases); ++i) {
        story.incSeqIndex();
        EXPECT_EQ(story.isSameCharaSpeaking(), cases[i].isSame) << "line " << i;
    }
    for (std::size_t i = std::size(cases) - 1; i-- > 1;) {
        story.decSeqIndex();
        EXPECT_EQ(story.isSameCharaSpeaking(), cases[i + 1].isSame) << "back to line " << i;
    }
}

// ---- Quizzes ----

class QuizTest : public StoryServiceTest {
protected:
    QuizTest() {
        master["quiz_param"] = {{{"id", "1"}, {"low_earnings", "3,500,0"}, {"high_earnings", "8,0,2"}}};
        master["quize_story_common_detail"] = {
            {{"id", "1"}, {"chara_id", "2"}, {"type", "S"}, {"probability", "1"}},
            {{"id", "2"}, {"chara_id", "3"}, {"type", "S"}, {"probability", "0"}},
            {{"id", "3"}, {"chara_id", "2"}, {"type", "T"}, {"phrase", "It was {answer}."}}};
        master["quize_story"] = {{{"id", "7"}, {"chara_id", "2"}, {"difficulty", "2"}},
                                 {{"id", "8"}, {"chara_id", "2"}, {"difficulty", "2"}, {"area_id", "99"}}};
        master["quize_story_detail"] = {{{"id", "1"},
                                         {"quize_id", "7"},
                                         {"choice_correct", "right"},
                                         {"choice_incorrect", "w1"},
                                         {"choice_incorrect_2", "w2"},
                                         {"choice_incorrect_3", "w3"}},
                                        {{"id", "2"}, {"quize_id", "7"}, {"type", "1"}, {"phrase", "Yes, %s!"}},
                                        {{"id", "3"}, {"quize_id", "7"}, {"type", "2"}, {"phrase", "No, %s."}}};
    }
    static engine::RefPtr<QuizeService> startQuiz(QuizeDifficulty difficulty) {
        auto quiz = engine::make<QuizeService>();
        quiz->loadStoryData();
        quiz->incSeqIndex();
        EXPECT_TRUE(quiz->shouldShowDifficulty());
        quiz->loadQuestionData(difficulty);
        quiz->incSeqIndex();
        return quiz;
    }
};

TEST_F(QuizTest, TheRightAnswerMayBeAnyChoiceAndIsRewardedAtOnce) {
    auto* game = startPlaying();
    std::set<std::size_t> places;
    for (int round = 0; round < 60; ++round) {
        auto quiz = startQuiz(QuizeDifficulty::High);
        ASSERT_TRUE(quiz->shouldShowChoice());
        auto choices = quiz->getChoiceList();
        const std::size_t place = std::find(choices.begin(), choices.end(), "right") - choices.begin();
        EXPECT_THAT(choices, testing::UnorderedElementsAre("right", "w1", "w2", "w3"));
        places.insert(place);
        const int tickets = game->_playerEntity->ticket;
        quiz->loadAnswerData(quiz->getAnswerTypeWithTapIndex(static_cast<int>(place)));
        EXPECT_EQ(rowById<PlayerEntity>(1)->ticket, tickets + 8) << "the reward is not stored before it is shown";
        quiz->incSeqIndex();
        EXPECT_EQ(quiz->getStoryInfo().phrase, std::string("Yes, ") + "ABCD"[place] + "!");
        if (round > 0) continue;
        EXPECT_TRUE(quiz->shouldShowReward());
        EXPECT_EQ(quiz->endWithReward().tickets, 8);
        EXPECT_EQ(quiz->endWithReward().tickets, 0);
        EXPECT_EQ(game->_playerEntity->ticket, tickets + 8);
        EXPECT_EQ(game->_playerGiftBoxList.size(), 1u);
        EXPECT_TRUE(quiz->isStoryFinished());
    }
    EXPECT_EQ(places.size(), 4u);
}

TEST_F(QuizTest, ATravellerOutsideThePartyAsksOnlyWhenNoMemberHasAQuiz) {
    master["quize_story_common_detail"][1]["probability"] = "0.01";
    auto& party = startPlaying()->_playerCharaList;
    auto questioner = [] {
        auto quiz = engine::make<QuizeService>();
        quiz->loadStoryData();
        return quiz->getCharaId();
    };
    party[1].state = 0;
    for (int round = 0; round < 9; ++round) EXPECT_EQ(questioner(), 3);
    party[2].state = 0;
    EXPECT_NE(questioner(), 0);
}

TEST_F(QuizTest, AQuizEndsWhenTheTimeIsUpOrNoQuestionExists) {
    startPlaying();
    auto quiz = startQuiz(QuizeDifficulty::High);
    quiz->getChoiceList();
    quiz->loadTimeupData();
    EXPECT_FALSE(quiz->isStoryFinished());
    quiz->incSeqIndex();
    EXPECT_THAT(quiz->getStoryInfo().phrase, testing::MatchesRegex("It was [A-D]「right」."));
    EXPECT_TRUE(quiz->isStoryFinished());
    EXPECT_EQ(quiz->endWithReward().tickets, 0);

    EXPECT_TRUE(startQuiz(QuizeDifficulty::Middle)->isStoryFinished());
}

// ---- Fortune slips ----

TEST_F(StoryServiceTest, AFortuneSlipIsDrawnOnceAndRewardedAtOnce) {
    using enum OmikujiService::OmikujiType;
    master["destination"][0].merge(RowMap{{"prob_middle", "1"}, {"reward_value_middle", "4,300,0"}});
    master["destination"].push_back({{"id", "7"}, {"prob_great", "1"}, {"reward_value_great", "9,0,0"}});
    master["omikuji_story_detail"] = {{{"id", "1"}, {"story_id", "5"}, {"type", "0"}},
                                      {{"id", "2"}, {"story_id", "5"}, {"type", "2"}, {"phrase", "Middling."}}};
    auto* game = startPlaying();
    for (auto [destination, slip, won] : {std::tuple{town, Middle, 4}, {7, Great, 9}, {6, Small, 0}}) {
        invoke().setStorySceneOriginInfo(StoryType::Omikuji, ParamType::DestinationId, destination,
                                         SceneType::Sugoroku);
        OmikujiService slips;
        slips.loadStoryData();
        slips.incSeqIndex();
        EXPECT_TRUE(slips.shouldShowOmikuji());
        const int before = game->_playerEntity->ticket;
        auto drawn = slips.genRandomTypeList();
        EXPECT_EQ(rowById<PlayerEntity>(1)->ticket, before + won) << "the reward is not stored before it is shown";
        EXPECT_EQ(drawn.front(), slip);
        EXPECT_EQ(std::set(drawn.begin(), drawn.end()).size(), 3u);
        EXPECT_EQ(slips.genRandomTypeList(), drawn);
        slips.loadStoryDataAfterDraw();
        slips.incSeqIndex();
        EXPECT_EQ(slips.getStoryInfo().phrase, destination == town ? "Middling." : "");
        EXPECT_EQ(slips.endWithReward().tickets, won);
        EXPECT_EQ(slips.endWithReward().tickets, 0);
        EXPECT_EQ(game->_playerEntity->ticket, before + won);
        EXPECT_TRUE(slips.isStoryFinished());
    }
}

// ---- The tutorial ----

TEST_F(StoryServiceTest, TheTutorialAdvancesByOnePhaseAndContinuesThereAfterARestart) {
    master["tutorial"] = {{{"id", "1"}, {"phase", "5"}, {"words", "%d steps"}, {"param_1", "3.7"}}};
    startGame()->_playerEntity->tutorial_phase = TutorialPhase::CharaSelect;
    auto tutorial = engine::make<TutorialService>();
    EXPECT_TRUE(tutorial->proceedTutorial(TutorialPhase::CharaSelect));
    EXPECT_FALSE(tutorial->proceedTutorial(TutorialPhase::CharaSelect));  // a second tap
    EXPECT_EQ(tutorial->getCurrPhaseInfo().words, "3 steps");

    GameManager::destroy();
    startGame();
    int events = 0;
    engine::EventListener listener(GameEvent::tutorialConfirmMapPrepare, [&events] { ++events; });
    engine::make<TutorialService>()->dispatchEvent();
    EXPECT_EQ(events, 1);
}

class SampleTutorialTest : public SampleGame {};

TEST_F(SampleTutorialTest, EachPhaseHasItsLinesAndTheGiftPaysForTheFurniture) {
    auto tutorial = engine::make<TutorialService>();
    for (auto phase = TutorialPhase::NewPlayer; phase <= TutorialPhase::SeeOff; phase = nextOf(phase)) {
        EXPECT_EQ(tutorial->getCurrChunk().empty(), phase < TutorialPhase::Roulette) << "phase " << int(phase);
        if (phase == TutorialPhase::BuyFurniture) {
            EXPECT_EQ(tutorial->getTutorialFurniture().furniture.ticket, tutorial->getCurrPhaseInfo().param_1);
        }
        EXPECT_TRUE(tutorial->proceedTutorial(phase));
    }
}

TEST_F(SampleTutorialTest, NoAdComesRightAfterTheTutorial) {
    player().tutorial_phase = TutorialPhase::MeetVisitor;
    player().last_interstitial_ad_displayed_at = 0;
    const long before = PWUtils::TimeUtil::getNow();
    EXPECT_TRUE(engine::make<TutorialService>()->proceedTutorial(TutorialPhase::MeetVisitor));
    EXPECT_GE(player().last_interstitial_ad_displayed_at, before);
}
