#pragma once
#include "Csb/Common/Album/PageGuide.h"
#include "Module/UI/BasePopup.h"
#include "engine/ui/ListView.h"

// The popup that explains the rules of the dungeon on several pages. A flick or the arrows turn them.
class CSPopupDungeonRule : public BasePopup {
public:
    explicit CSPopupDungeonRule(int eventId) : BasePopup("popup_dungeon.csb"), _eventId(eventId) {}
    bool init() override;
    void show(std::function<void()> shown = {}) override;
    void setPageViewScrollEnabled(bool enabled);  // false: neither flicks nor arrows turn pages

protected:
    void addBtnEvent() override;

private:
    void turnPage(int step);  // 1: to the next; -1: to the one before
    void updatePageGuide();

    int _eventId;
    engine::PageView* _pages = nullptr;
    PageGuide* _guide = nullptr;
};
