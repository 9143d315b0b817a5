#pragma once
#include "Csb/Common/Album/PageGuide.h"
#include "Module/UI/BasePopup.h"
#include "engine/ui/ListView.h"

// The popup that explains the rules of the dungeon on several pages. A flick or an arrow turns to another page.
class CSPopupDungeonRule : public BasePopup {
public:
    explicit CSPopupDungeonRule(int eventId) : BasePopup("popup_dungeon.csb"), _eventId(eventId) {}
    bool init() override;
    void show(std::function<void()> onShown = {}) override;
    void setPageViewScrollEnabled(bool enabled);  // lets flicks and arrows turn the pages; false prevents it

protected:
    void addBtnEvent() override;

private:
    void turnPage(int step);  // 1 turns to the next page, -1 to the previous one
    void updatePageGuide();   // lights the dot of the current page, and updates the arrows

    int _eventId;
    engine::PageView* _pages = nullptr;
    PageGuide* _pageDots = nullptr;
};
