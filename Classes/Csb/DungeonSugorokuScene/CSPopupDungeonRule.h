#pragma once
#include "Csb/Common/Album/PageGuide.h"
#include "Module/UI/BasePopup.h"
#include "engine/ui/ListView.h"

class CSPopupDungeonRule : public BasePopup {
public:
    explicit CSPopupDungeonRule(int eventId) : BasePopup("popup_dungeon.csb"), _eventId(eventId) {}
    bool init() override;
    void show(std::function<void()> onShown = {}) override;
    void setPageViewScrollEnabled(bool enabled);  // also applies to the arrows

protected:
    void addBtnEvent() override;

private:
    void turnPage(int step);
    void updatePageGuide();

    int _eventId;
    engine::PageView* _pages = nullptr;
    PageGuide* _pageDots = nullptr;
};
