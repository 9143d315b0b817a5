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

static void add(TableViewWick* grid, CSBtnGoalStory* button) {
    auto* cell = make<Panel>();
    cell->setSize(button->size());
    cell->addChild(button);
    grid->pushBackCustomItem(cell);
}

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
    _list->removeAllItems();
    _list->setMargin(0);
    if (type == ListType::Goal) {
        gotoStartFrameAndPause("tab_01");
        addGrid(&CSStoryListScene::fillGoalStories);
        appendSpace(_list, 100);
    } else if (type == ListType::Event) {
        gotoStartFrameAndPause("tab_02");
        _list->setMargin(10);
        EventBannerListUtil::setEventBannerListForStoryList(_list);
        appendSpace(_list, 240);
    } else {
        gotoStartFrameAndPause("tab_03");
        addGrid(&CSStoryListScene::fillCharaStories);
    }
    _list->jumpTo(0);
}

void CSStoryListScene::addGrid(void (CSStoryListScene::*fill)(TableViewWick*)) {
    auto* grid = make<TableViewWick>();
    grid->setSize(_list->size());
    (this->*fill)(grid);
    _list->append(grid);
}

void CSStoryListScene::fillGoalStories(TableViewWick* grid) {
    add(grid, make<CSBtnGoalStory>(ShapeType::Full, storyList()->getSpecialStoryInfoList()));
    for (bool isLeft = true; auto& town : storyList()->getNormalStoryInfoList()) {
        add(grid, make<CSBtnGoalStory>(isLeft ? ShapeType::Left : ShapeType::Right, std::move(town)));
        isLeft = !isLeft;
    }
}

void CSStoryListScene::fillCharaStories(TableViewWick* grid) {
    for (int chara = 0; auto& group : storyList()->getCharaStoryInfoList())
        add(grid, make<CSBtnCharaStory>(CharaType(chara++), std::move(group)));
}
