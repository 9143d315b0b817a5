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

template <class Row> static std::vector<CommonStoryEntity> linesOf(int story) {
    auto rows = rowsWhere<Row>([story](const Row& row) { return row.story_id == story; });
    return {rows.begin(), rows.end()};
}

static std::vector<CommonStoryEntity> linesOf(StoryType type, int story) {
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

static void recordCharaStory(int story) {
    if (std::ranges::count(allRows<PlayerCharaStoryEntity>(), story, &PlayerCharaStoryEntity::story_id) > 0) return;
    PlayerDAO<PlayerCharaStoryEntity>::getInstance()->addRecord({.story_id = story});
}

void DialogueService::loadStoryData() {
    const StorySceneOrigin& origin = stories()->getSceneOriginInfo();
    if (!origin.lines.empty()) return startLines(origin.lines);
    const int story = stories()->getStoryId();
    startLines(linesOf(origin.storyType, story));
    if (origin.storyType == StoryType::Chara) recordCharaStory(story);
}

bool DialogueService::isSameCharaSpeaking() const {
    return !isFirstSeq() && !isLastSeqInCurrPhase() && StoryLine::isSameSpeaker(getStoryInfo(), getLineShownBefore());
}
