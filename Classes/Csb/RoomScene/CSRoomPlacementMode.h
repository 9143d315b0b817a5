#pragma once
#include "Csb/RoomScene/CSRoomFurniture.h"
#include "Csb/RoomScene/CSRoomTab.h"
#include "Module/UI/PageRing.h"

// The drawer with all room items that the player owns, who drags them into the room.
class CSRoomPlacementMode : public BaseCsb {
public:
    CSRoomPlacementMode() : BaseCsb("room_PlacementMode.csb") {}
    bool init() override;
    std::function<void(const MakeOverItemDTO&, engine::Touch& finger)> onDragItem;

    void setDragEnabled(bool enabled);  // false also keeps the player from turning pages
    void updateItemCells();

    void setTab(ROOM::TAB tab);  // reloads its items
    // Opens the drawer on the tab with the furniture.
    void showDeployMenu(bool isAnimated);
    void hideDeployMenu() { playAnimation("out_01"); }
    void slideDown();  // until only the tabs are visible
    void slideUp();
    void slideUpWithMessage();  // says that an item was put away

private:
    void initPageView();
    void turnPage(int step);  // -1: back
    void updatePageText();
    engine::Widget* createPage(int index);
    void dragItemIntoRoom(const MakeOverItemDTO& item, engine::Touch& finger);
    static std::vector<CSRoomFurniture*> getItemCells(const engine::Node* page);

    CSRoomTab* _tab = nullptr;
    PageRing* _pages = nullptr;
    std::vector<MakeOverItemDTO> _items;
    bool _isDragEnabled = true, _isSlidDown = false;
};
