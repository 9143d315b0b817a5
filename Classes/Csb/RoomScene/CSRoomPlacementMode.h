#pragma once
#include "Csb/RoomScene/CSRoomFurniture.h"
#include "Csb/RoomScene/CSRoomTab.h"
#include "Module/UI/PageRing.h"

// The drawer below the room. It contains all room items that the player owns, on pages, and the player drags them from
// there into the room. The first page follows the last one.
class CSRoomPlacementMode : public BaseCsb {
public:
    CSRoomPlacementMode() : BaseCsb("room_PlacementMode.csb") {}
    bool init() override;
    std::function<void(const MakeOverItemDTO&, engine::Vec2 finger)> onDragItem;  // called when an item is dragged out

    void setDragEnabled(bool enabled);  // true: the player can drag items out and turn pages
    void updateItemCells();             // updates how many copies of each item the player can still place

    void setTab(ROOM::TAB tab);                         // reloads the tab's items and shows its first page
    void showDeployMenu(bool isAnimated);               // opens the drawer with the furniture
    void hideDeployMenu() { playAnimation("out_01"); }  // closes the drawer
    void slideDown();                                   // moves the drawer down until only its tabs are visible
    void slideUp();                                     // shows the whole drawer again
    void slideUpWithMessage();                          // shows the whole drawer, and says that an item was put away

private:
    void initPageView();      // shows the tab's items at the first page
    void turnPage(int step);  // 1 turns to the next page, -1 to the previous one
    void updatePageText();    // shows a text such as "1/5"
    engine::Widget* createPage(int index);
    void dragItemOut(const MakeOverItemDTO& item, engine::Vec2 finger);
    static std::vector<CSRoomFurniture*> getItemCells(const engine::Node* page);

    CSRoomTab* _tab = nullptr;
    PageRing* _pages = nullptr;
    std::vector<MakeOverItemDTO> _items;
    bool _isDragEnabled = true, _isSlidDown = false;
};
