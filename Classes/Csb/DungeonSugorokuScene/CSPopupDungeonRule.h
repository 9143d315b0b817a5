#pragma once
#include "Csb/Common/Album/PageGuide.h"
#include "Module/UI/BasePopup.h"
#include "engine/ui/ListView.h"

// The popup that explains the dungeon on several pages, turned by a flick or with the arrows.
class CSPopupDungeonRule : public BasePopup {
public:
    explicit CSPopupDungeonRule(int eventId) : BasePopup("popup_dungeon.csb"), _eventId(eventId) {}
    bool init() override;
    void show(std::function<void()> shown = {}) override;
    void setPageViewScrollEnabled(bool enabled);  // off: neither a flick nor an arrow turns a page

protected:
    void addBtnEvent() override;

private:
    void turn(int pages);
    void updatePageGuide();

    int _eventId;
    engine::PageView* _pages = nullptr;
    PageGuide* _guide = nullptr;
};
