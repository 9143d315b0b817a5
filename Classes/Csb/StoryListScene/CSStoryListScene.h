#pragma once
#include "Module/UI/BaseCsb.h"

namespace engine {
class ListView;
}
class TableViewWick;

// The lists of all stories. There are three tabs: for the stories of the towns, of the events, and of the characters.
class CSStoryListScene : public BaseCsb {
public:
    enum class ListType { Goal, Event, Chara };

    CSStoryListScene() : BaseCsb("menu_storypage_scene2.csb") {}
    bool init() override;
    void setList(ListType type);      // fills the list for that tab
    std::function<void()> onTapBack;  // called when the player wants to leave the list

private:
    TableViewWick* createGoalStories() const;   // returns the buttons for the towns' stories
    TableViewWick* createCharaStories() const;  // returns the buttons for the characters' stories

    engine::ListView* _list = nullptr;
};
