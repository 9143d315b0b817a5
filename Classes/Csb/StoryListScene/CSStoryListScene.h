#pragma once
#include "Module/UI/BaseCsb.h"

namespace engine {
class ListView;
}
class TableViewWick;

// All stories that can be read again, in three tabs: those of towns, of events, and of the travellers.
class CSStoryListScene : public BaseCsb {
public:
    enum class ListType { Goal, Event, Chara };

    CSStoryListScene() : BaseCsb("menu_storypage_scene2.csb") {}
    bool init() override;
    void setList(ListType type);
    std::function<void()> onTapBack;

private:
    void fillGoalStories(TableViewWick* grid);
    void fillCharaStories(TableViewWick* grid);
    void addGrid(void (CSStoryListScene::*fill)(TableViewWick*));

    engine::ListView* _list = nullptr;
};
