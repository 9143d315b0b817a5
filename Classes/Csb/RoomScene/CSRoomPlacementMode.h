#pragma once
#include "Csb/RoomScene/CSRoomFurniture.h"
#include "Csb/RoomScene/CSRoomTab.h"
#include "Module/UI/PageRing.h"

// The drawer below the room, with all that the player owns for it. Its pages go round.
class CSRoomPlacementMode : public BaseCsb {
public:
    CSRoomPlacementMode() : BaseCsb("room_PlacementMode.csb") {}
    bool init() override;
    std::function<void(const MakeOverItemDTO&)> onDragItem;

    void setDragEnabled(bool enabled);
    void updateItems();  // after something was placed or put away

    void setTab(ROOM::TAB tab);            // at its first page, with what the player owns now
    void showDeployMenu(bool isAnimated);  // begins with the furniture
    void hideDeployMenu() { playAnimation("out_01"); }
    void slideDown();  // out of the way, but for its tabs
    void slideUp();
    void slideUpWithMessage();  // something came back

private:
    void initPageView();
    void turnPage(int way);
    void updatePageText();
    engine::Widget* createPage(int index);
    static std::vector<CSRoomFurniture*> getCells(const engine::Node* page);

    CSRoomTab* _tab = nullptr;
    PageRing* _pages = nullptr;
    std::vector<MakeOverItemDTO> _items;
    bool _isDragEnabled = true, _isSlidDown = false;
};
