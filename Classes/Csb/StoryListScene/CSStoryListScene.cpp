#include "Csb/StoryListScene/CSStoryListScene.h"
#include "Csb/Common/Event/EventBannerListUtil.h"
#include "Csb/StoryListScene/CSBtnCharaStory.h"
#include "Csb/StoryListScene/CSBtnGoalStory.h"
#include "GameManager.h"
#include "Module/UI/ListSpace.h"
#include "Module/UI/TableViewWick.h"

using namespace engine;
using ShapeType = CSBtnGoalStory::ShapeType;

static StoryListService* storyList() { return game()->getStoryListSvc(); }

static void addToGrid(TableViewWick* grid, CSBtnGoalStory* button) {
    auto* cell = make<Panel>();
    cell->setSize(button->size());
    cell->addChild(button);
    grid->pushBackCustomItem(cell);
}

// The player can read the stories of the trip again. `Goal` stands for those of the towns.
bool CSStoryListScene::init() {
    BaseCsb::init();
    _list = need<ListView>(getCsb(), "ListView");
    addButton("//btn_Return", [this] { notify(onTapBack); });
    addButton("//btn_01", [this] { setList(ListType::Goal); });
    addButton("//btn_03", [this] { setList(ListType::Event); });
    addButton("//btn_02", [this] { setList(ListType::Chara); });
    return true;
}

void CSStoryListScene::setList(ListType type) {
    constexpr float spaceBelowTowns = 100, spaceBelowEvents = 240, gapBetweenEvents = 10;
    _list->removeAllItems();
    _list->setSpacing(0);
    switch (type) {
    case ListType::Goal:
        gotoStartFrameAndPause("tab_01");
        _list->append(createGoalStories());
        appendSpace(_list, spaceBelowTowns);
        break;
    case ListType::Event:
        gotoStartFrameAndPause("tab_02");
        _list->setSpacing(gapBetweenEvents);
        EventBannerListUtil::setEventBannerListForStoryList(_list);
        appendSpace(_list, spaceBelowEvents);
        break;
    case ListType::Chara:
        gotoStartFrameAndPause("tab_03");
        _list->append(createCharaStories());
        break;
    }
    _list->jumpTo(0);
}

// Lists the stories that are told when the party arrives in a town. Each button opens a group of them.
TableViewWick* CSStoryListScene::createGoalStories() const {
    auto* grid = make<TableViewWick>();
    grid->setSize(_list->size());
    // At the top, a wide button for all special stories: only certain parties hear one of these, instead of the town's
    // usual story.
    addToGrid(grid, make<CSBtnGoalStory>(ShapeType::Full, storyList()->getSpecialStoryInfoList()));
    // Below it, a button for each town, two in a row.
    ShapeType shape = ShapeType::Left;
    for (const GoalStoryPopupInfo& town : storyList()->getNormalStoryInfoList()) {
        addToGrid(grid, make<CSBtnGoalStory>(shape, town));
        shape = shape == ShapeType::Left ? ShapeType::Right : ShapeType::Left;
    }
    return grid;
}

TableViewWick* CSStoryListScene::createCharaStories() const {
    auto* grid = make<TableViewWick>();
    grid->setSize(_list->size());
    const std::vector<GoalStoryPopupInfo> groups = storyList()->getCharaStoryInfoList();
    for (std::size_t chara = 0; chara < groups.size(); ++chara)
        addToGrid(grid, make<CSBtnCharaStory>(CharaType(chara), groups[chara]));
    return grid;
}
