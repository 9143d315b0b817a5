#pragma once
#include "Csb/RoomScene/CSRoomFurniture.h"
#include "Csb/RoomScene/CSRoomTab.h"
#include "Module/UI/PageRing.h"

// The drawer below the room. The drawer contains all room items that the player owns, and the player drags them into
// the room. The items are on pages; after the last page, the first page comes again.
class CSRoomPlacementMode : public BaseCsb {
public:
    CSRoomPlacementMode() : BaseCsb("room_PlacementMode.csb") {}
    bool init() override;
    // Called when the player begins to drag an item out of the drawer.
    std::function<void(const MakeOverItemDTO&, engine::Touch& finger)> onDragItem;

    void setDragEnabled(bool enabled);  // true: the player can drag items out and turn pages
    void updateItemCells();             // updates how many copies of each item the player can still place

    void setTab(ROOM::TAB tab);  // reloads the tab's items and shows its first page
    // Opens the drawer with the furniture. `isAnimated`: the drawer slides in.
    void showDeployMenu(bool isAnimated);
    void hideDeployMenu() { playAnimation("out_01"); }  // closes the drawer
    void slideDown();                                   // moves the drawer down until only its tabs are visible
    void slideUp();                                     // shows the whole drawer again
    void slideUpWithMessage();                          // shows the whole drawer, and says that an item was put away

private:
    void initPageView();                    // shows the tab's items at the first page
    void turnPage(int step);                // 1 turns to the next page, -1 to the previous one
    void updatePageText();                  // shows which page is open, such as "1/5"
    engine::Widget* createPage(int index);  // makes a page with a row of items
    // Calls onDragItem, which lets the player drag the item. Does nothing while the player is turning the page.
    void dragItemIntoRoom(const MakeOverItemDTO& item, engine::Touch& finger);
    static std::vector<CSRoomFurniture*> getItemCells(const engine::Node* page);  // returns the cells of a page's items

    CSRoomTab* _tab = nullptr;
    PageRing* _pages = nullptr;
    std::vector<MakeOverItemDTO> _items;
    bool _isDragEnabled = true, _isSlidDown = false;  // `_isSlidDown`: only the tabs of the drawer are visible
};
