#include "Service/Story/DialogueService.h"
#include "DataModel/Casino/CasinoStoryDetailEntity.h"
#include "DataModel/Event/CollaboStoryDetailEntity.h"
#include "DataModel/Event/EventStoryDetailEntity.h"
#include "DataModel/Rows.h"
#include "DataModel/Story/CharaStoryDetailEntity.h"
#include "DataModel/Story/GoalSpecialStoryDetailEntity.h"
#include "DataModel/Story/GoalStoryDetailEntity.h"
#include "DataModel/Story/LimitedStoryDetailEntity.h"
#include "DataModel/Story/PlayerCharaStoryEntity.h"
#include "DataModel/Story/TutorialStoryDetailEntity.h"
#include "GameManager.h"
#include "Service/Game/CommonService.h"
#include "Service/Story/StoryInvokeService.h"
#include <algorithm>

using StoryType = StorySceneOrigin::StoryType;

template <class Row> static std::vector<CommonStoryEntity> readLines(int storyId) {
    const std::vector<Row> rows = rowsWhere<Row>([storyId](const Row& row) { return row.story_id == storyId; });
    return {rows.begin(), rows.end()};
}

// Finds what the characters say in a story. Each type of story has a table of its own, with its own ids.
static std::vector<CommonStoryEntity> findLines(StoryType type, int storyId) {
    using enum StorySceneOrigin::StoryType;
    if (type == Chara) return readLines<CharaStoryDetailEntity>(storyId);
    if (type == GoalSpecial) return readLines<GoalSpecialStoryDetailEntity>(storyId);
    // Until the tutorial has ended, there is only its own story, of the type Prologue.
    if (!common()->isMainTutorialFinished()) return readLines<TutorialStoryDetailEntity>(storyId);
    switch (type) {
    case Event: return readLines<EventStoryDetailEntity>(storyId);
    case Casino: return readLines<CasinoStoryDetailEntity>(storyId);
    case Collaboration: return readLines<CollaboStoryDetailEntity>(storyId);
    case Limited: return readLines<LimitedStoryDetailEntity>(storyId);
    default: return readLines<GoalStoryDetailEntity>(storyId);
    }
}

static void markCharaStoryAsRead(int storyId) {
    const auto readStories = allRows<PlayerCharaStoryEntity>();
    const bool isRead = std::ranges::count(readStories, storyId, &PlayerCharaStoryEntity::story_id) > 0;
    if (!isRead) PlayerDAO<PlayerCharaStoryEntity>::getInstance()->addRecord({.story_id = storyId});
}

void DialogueService::loadStoryData() {
    const StorySceneOrigin& origin = stories()->getSceneOriginInfo();
    if (!origin.lines.empty()) {  // from the debug menu
        startLines(origin.lines);
        return;
    }
    const int storyId = stories()->getStoryId();
    startLines(findLines(origin.storyType, storyId));
    if (origin.storyType == StoryType::Chara) markCharaStoryAsRead(storyId);
}

bool DialogueService::isSameCharaSpeaking() const {
    if (isFirstSeq() || isLastSeqInCurrPhase()) return false;
    return StoryLine::isSameSpeaker(getStoryInfo(), getLineShownBefore());
}
