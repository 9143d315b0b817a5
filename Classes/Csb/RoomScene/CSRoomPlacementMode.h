#pragma once
#include "Csb/RoomScene/CSRoomFurniture.h"
#include "Csb/RoomScene/CSRoomTab.h"
#include "Module/UI/PageRing.h"

// The drawer below the room, with all room items that the player owns, to be dragged into the room. After its last page
// comes the first.
class CSRoomPlacementMode : public BaseCsb {
public:
    CSRoomPlacementMode() : BaseCsb("room_PlacementMode.csb") {}
    bool init() override;
    std::function<void(const MakeOverItemDTO&, engine::Vec2 finger)> onDragItem;

    void setDragEnabled(bool enabled);
    void updateItems();  // call after something was placed or put away

    void setTab(ROOM::TAB tab);            // reloads the tab's items and shows its first page
    void showDeployMenu(bool isAnimated);  // opens on the furniture tab
    void hideDeployMenu() { playAnimation("out_01"); }
    void slideDown();  // leaves only the tabs visible
    void slideUp();
    void slideUpWithMessage();  // also says that an item was put back into the drawer

private:
    void initPageView();
    void turnPage(int step);  // 1: to the next; -1: to the one before
    void updatePageText();
    engine::Widget* createPage(int index);
    void dragItemOut(const MakeOverItemDTO& item, engine::Vec2 finger);
    static std::vector<CSRoomFurniture*> getCells(const engine::Node* page);

    CSRoomTab* _tab = nullptr;
    PageRing* _pages = nullptr;
    std::vector<MakeOverItemDTO> _items;
    bool _isDragEnabled = true, _isSlidDown = false;
};
