#pragma once
#include "Module/UI/BaseCsb.h"

namespace engine {
class ListView;
}
class TableViewWick;

class CSStoryListScene : public BaseCsb {
public:
    enum class ListType { Goal, Event, Chara };

    CSStoryListScene() : BaseCsb("menu_storypage_scene2.csb") {}
    bool init() override;
    void setList(ListType type);
    std::function<void()> onTapBack;

private:
    TableViewWick* createGoalStories() const;
    TableViewWick* createCharaStories() const;

    engine::ListView* _list = nullptr;
};
