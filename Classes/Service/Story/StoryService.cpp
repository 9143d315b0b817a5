#include "Service/Story/StoryService.h"
#include "DataModel/Casino/CasinoStoryDetailEntity.h"
#include "DataModel/Event/CollaboStoryDetailEntity.h"
#include "DataModel/Event/EventStoryDetailEntity.h"
#include "DataModel/Rows.h"
#include "DataModel/Story/CharaStoryDetailEntity.h"
#include "DataModel/Story/GoalSpecialStoryDetailEntity.h"
#include "DataModel/Story/GoalStoryDetailEntity.h"
#include "DataModel/Story/LimitedStoryDetailEntity.h"
#include "DataModel/Story/MobCharaEntity.h"
#include "DataModel/Story/PlayerCharaStoryEntity.h"
#include "DataModel/Story/TutorialStoryDetailEntity.h"
#include "Service/Event/CollaborationService.h"
#include "Service/Game/CommonService.h"
#include "Service/Game/DebugService.h"
#include "Service/Story/StoryInvokeService.h"
#include <cstdlib>

// ---- Lines ----

// In the clothes of a collaboration a traveller has the name of her role. Two together have either both or none.
static std::string roleOf(int charaId, int clothesId) {
    return collaboration()->getCollaboCharaNameIfCollaboStoryClothesId(charaId, clothesId);
}
static std::string nameOf(int charaId, int clothesId) {
    std::string role = roleOf(charaId, clothesId);
    return role.empty() ? StoryCharaSeqDTO(charaId, clothesId).name : role;
}
static std::string namesOfBoth(const CommonStoryEntity& line) {
    std::string left = roleOf(line.left_chara_id, line.left_clothes),
                right = roleOf(line.right_chara_id, line.right_clothes);
    if (left.empty() || right.empty()) {
        left = StoryCharaSeqDTO(line.left_chara_id, line.left_clothes).name;
        right = StoryCharaSeqDTO(line.right_chara_id, line.right_clothes).name;
    }
    return left + " " + right;
}

std::string StoryLine::speakerOf(const CommonStoryEntity& line) {
    if (!line.mob_chara_id.empty()) return rowOrBlank<MobCharaEntity>(std::atoi(line.mob_chara_id.c_str())).name;
    switch (line.talking_chara) {
    case Left: return nameOf(line.left_chara_id, line.left_clothes);
    case Right: return nameOf(line.right_chara_id, line.right_clothes);
    case Both: return namesOfBoth(line);
    default: return "";
    }
}

bool StoryLine::isSameSpeaker(const CommonStoryEntity& line, const CommonStoryEntity& other) {
    if (isMovie(line) || isMovie(other) || line.mob_chara_id != other.mob_chara_id) return false;
    if (!line.mob_chara_id.empty()) return true;
    auto speakers = [](const CommonStoryEntity& line) -> std::vector<int> {
        switch (line.talking_chara) {
        case Left: return {line.left_chara_id};
        case Right: return {line.right_chara_id};
        case Both: return {line.left_chara_id, line.right_chara_id};
        default: return {};
        }
    };
    return speakers(line) == speakers(other);
}

template <class Line> static void keep(Line& line, const Line& before, std::initializer_list<int Line::*> states) {
    for (auto state : states)
        if (line.*state == 0) line.*state = before.*state;
}

void StoryLine::keepStates(CommonMonologueEntity& line, const CommonMonologueEntity& before) {
    using Line = CommonMonologueEntity;
    keep<Line>(line, before, {&Line::left_anim, &Line::left_pose, &Line::left_face});
}

void StoryLine::keepStates(CommonStoryEntity& line, const CommonStoryEntity& before) {
    using Line = CommonStoryEntity;
    keep<Line>(line, before,
               {&Line::left_anim, &Line::left_pose, &Line::left_face, &Line::right_anim, &Line::right_pose,
                &Line::right_face});
}

// ---- Which story ----

template <class Row> static std::vector<CommonStoryEntity> linesOf(int story) {
    auto rows = rowsWhere<Row>([story](const Row& row) { return row.story_id == story; });
    return {rows.begin(), rows.end()};
}

static void recordCharaStory(int story) {
    const auto seen = allRows<PlayerCharaStoryEntity>();
    if (std::any_of(seen.begin(), seen.end(), [story](auto& row) { return row.story_id == story; })) return;
    PlayerCharaStoryEntity row;
    row.story_id = story;
    PlayerDAO<PlayerCharaStoryEntity>::getInstance()->addRecord(row);
}

static std::vector<CommonStoryEntity> linesOf(StorySceneOrigin::StoryType type, int story) {
    using enum StorySceneOrigin::StoryType;
    if (type == Chara) return linesOf<CharaStoryDetailEntity>(story);
    if (type == GoalSpecial) return linesOf<GoalSpecialStoryDetailEntity>(story);
    if (!common()->isMainTutorialFinished()) return linesOf<TutorialStoryDetailEntity>(story);
    switch (type) {
    case Event: return linesOf<EventStoryDetailEntity>(story);
    case Casino: return linesOf<CasinoStoryDetailEntity>(story);
    case Collaboration: return linesOf<CollaboStoryDetailEntity>(story);
    case Limited: return linesOf<LimitedStoryDetailEntity>(story);
    default: return linesOf<GoalStoryDetailEntity>(story);
    }
}

template <> void StoryService<CommonStoryEntity>::loadStoryData() {
    if (DebugService* debug = game()->getDebugSvc(); debug->isDebugStory())
        return startLines(std::exchange(debug->debugStoryInfoList, {}));
    auto* invoke = stories();
    const auto type = invoke->getSceneOriginInfo().storyType;
    const int story = invoke->getStoryId();
    startLines(linesOf(type, story));
    if (type == StorySceneOrigin::StoryType::Chara) recordCharaStory(story);
}
