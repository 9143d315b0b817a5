// Debug pages with stories, quizzes and fortune slips; a tap plays one.
#include "DataModel/Board/DestinationEntity.h"
#include "DataModel/Board/TripRewardEntity.h"
#include "DataModel/Event/CollaboBaseEntity.h"
#include "DataModel/Event/CollaboStoryDetailEntity.h"
#include "DataModel/Event/EventStoryDetailEntity.h"
#include "DataModel/Event/EventStoryEntity.h"
#include "DataModel/Party/CharaEntity.h"
#include "DataModel/Rows.h"
#include "DataModel/Story/CharaStoryDetailEntity.h"
#include "DataModel/Story/GoalStoryDetailEntity.h"
#include "DataModel/Story/GoalStoryEntity.h"
#include "DataModel/Story/LimitedStoryDetailEntity.h"
#include "DataModel/Story/NpcEntity.h"
#include "DataModel/Story/QuizeStoryEntity.h"
#include "Element/DebugMenu/DebugPages.h"
#include "GameManager.h"
#include "SceneStackInfo.h"
#include "Service/Game/DebugService.h"
#include "Service/Story/StoryInvokeService.h"

using namespace engine;
using std::to_string;
using Story = StorySceneOrigin::StoryType;
using Param = StorySceneOrigin::ParamType;

template <class Row> static std::string nameOf(int id) {
    auto row = rowById<Row>(id);
    return row ? row->name : "";
}

static std::string speakerName(int id) {
    constexpr int charaCount = 6;
    return id <= charaCount ? nameOf<CharaEntity>(id) : nameOf<NpcEntity>(id - charaCount);
}

static void play(DebugMenu& menu, Story type, const StorySceneOrigin::Params& params, SceneType returnTo) {
    stories()->setStorySceneOriginInfo(type, params, returnTo);
    stories()->setLines(std::exchange(debug().debugStoryInfoList, {}));
    DebugPages::moveTo(menu, SceneStackInfo(SceneType::Story));
}

template <class Line>
static void play(DebugMenu& menu, int story, Story type, SceneType returnTo = SceneType::DebugMenu) {
    for (const Line& line : rowsWhere<Line>([=](auto& line) { return line.story_id == story; }))
        debug().debugStoryInfoList.push_back(line);
    play(menu, type, {{Param::StoryId, story}}, returnTo);
}

// The stories that follow when a character reaches a certain level.
void DebugPages::setCharaStoryList(DebugMenu& menu) {
    DebugPage& page = *menu.addListPage();
    auto isStory = [](const TripRewardEntity& reward) { return reward.type == TripRewardEntity::Story; };
    for (const auto& reward : rowsWhere<TripRewardEntity>(isStory)) {
        const int storyId = reward.reward_value;
        const std::string chara = nameOf<CharaEntity>(reward.chara_id) + " Lv." + to_string(reward.level);
        page.addAction(chara + ": story_id: " + to_string(storyId),
                       [&menu, storyId] { play<CharaStoryDetailEntity>(menu, storyId, Story::Chara); });
    }
}

// A goal story is told when a trip ends in its town. Each further visit has a story of its own: "2回目" is the second.
void DebugPages::setGoalStoryList(DebugMenu& menu) {
    DebugPage& page = *menu.addListPage();
    for (const auto& story : allRows<GoalStoryEntity>()) {
        const std::string town = nameOf<DestinationEntity>(story.destination_id);
        const std::string visit = "(" + to_string(story.phase) + "回目)";
        page.addAction(town + visit + " story_id: " + to_string(story.id), [&menu, id = story.id] {
            play<GoalStoryDetailEntity>(menu, id, Story::Goal, SceneType::Sugoroku);
        });
    }
}

static void playQuiz(DebugMenu& menu, const QuizeStoryEntity& quiz) {
    debug().debugQuizId = quiz.id;
    debug().debugQuizDifficulty = quiz.difficulty;
    debug().debugQuizCharaId = quiz.chara_id;
    DebugPages::moveTo(menu, SceneStackInfo(SceneType::Quize, TransitionPW::Type::Question, quiz.id));
}

// On a quiz square, a character asks the player a question. Here, a developer can choose which one.
void DebugPages::setQuizStoryList(DebugMenu& menu) {
    static constexpr const char* difficulties[] = {"初級", "中級", "上級"};
    DebugPage& page = *menu.addListPage();
    for (const auto& quiz : allRows<QuizeStoryEntity>()) {
        const bool isKnown = quiz.difficulty >= 0 && quiz.difficulty < std::ssize(difficulties);
        const std::string difficulty = isKnown ? difficulties[quiz.difficulty] : "";
        const std::string ids = "(quiz_id: " + to_string(quiz.id) + ", area: " + to_string(quiz.area_id) + ")";
        page.addAction(speakerName(quiz.chara_id) + " " + difficulty + ids, [&menu, quiz] { playQuiz(menu, quiz); });
    }
}

void DebugPages::setCollaboStoryList(DebugMenu& menu) {
    DebugPage& page = *menu.addListPage();
    for (const auto& collaboration : allRows<CollaboBaseEntity>())
        page.addAction("collabo_id: " + to_string(collaboration.id), [&menu, id = collaboration.story_id] {
            play<CollaboStoryDetailEntity>(menu, id, Story::Collaboration);
        });
}

void DebugPages::setLimitedStoryList(DebugMenu& menu) {
    DebugPage& page = *menu.addListPage();
    for (const auto& story : allRows<LimitedStoryEntity>())
        page.addAction("story_id: " + to_string(story.id),
                       [&menu, id = story.id] { play<LimitedStoryDetailEntity>(menu, id, Story::Limited); });
}

// Lists the towns. A tap shows how the party draws a fortune slip ("omikuji") in this town, and then leads back here.
void DebugPages::setOmikujiStoryList(DebugMenu& menu) {
    DebugPage& page = *menu.addListPage();
    for (const auto& destination : allRows<DestinationEntity>())
        page.addAction(destination.name, [&menu, id = destination.id] {
            stories()->setStorySceneOriginInfo(Story::Omikuji, Param::DestinationId, id, SceneType::DebugMenu);
            debug().isDebugOmikujiStory = true;     // changes nothing so far
            const auto luck = debug().omikujiType;  // chosen on the menu's first page
            // Snerk: the transition that the player sees on the way from the board to a fortune slip.
            moveTo(menu, SceneStackInfo(SceneType::Omikuji, TransitionPW::Type::Snerk, luck));
        });
}

void DebugPages::setEventStoryList(DebugMenu& menu) {
    DebugPage& page = *menu.addListPage();
    const auto& stories = allRows<EventStoryEntity>();
    for (auto story = stories.rbegin(); story != stories.rend(); ++story)
        page.addAction("(id: " + to_string(story->story_id) + ") " + story->title,
                       [&menu, id = story->story_id] { play<EventStoryDetailEntity>(menu, id, Story::Event); });
}

void DebugPages::playCharaAnimConfirmStory(DebugMenu& menu) {
    debug().loadDebugStoryInfoList();
    play(menu, Story::Chara, {}, SceneType::DebugMenu);
}

void DebugPages::playCharaMovieConfirmStory(DebugMenu& menu) { play<CharaStoryDetailEntity>(menu, 1, Story::Chara); }
