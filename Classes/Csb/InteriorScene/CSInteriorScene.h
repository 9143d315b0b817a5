#pragma once
#include "Csb/RoomScene/CSRoomTab.h"
#include "DataModel/Room/MakeOverItemDTO.h"
#include "Module/UI/PageRing.h"

// The view of all room items that the player owns: a tab for each kind, twelve items on a page.
class CSInteriorScene : public BaseCsb {
public:
    CSInteriorScene() : BaseCsb("interior_scene2.csb") {}
    bool init() override;
    void onEnterTransitionDidFinish() override;

    std::function<void()> onTapBackBtn;                    // called when the player wants to leave the view
    std::function<void(const MakeOverItemDTO&)> onSelect;  // called when the player taps an item

private:
    void showHowManyOwned();  // shows how many different items the player owns, such as "12/300"
    void addPages();          // adds the view for the pages, which showItems() fills
    void showItems();         // shows the selected tab's items, from the first page on
    void updateItemCells();   // updates how many copies of each item the player owns
    std::vector<class CSMakeOverItem*> getCells() const;  // returns the cells of the pages that exist now
    engine::Widget* createPage(int page);                 // makes a page with a grid of items
    CSMakeOverItem* createCell(const MakeOverItemDTO& item);
    void updatePageText();  // shows which page is open, such as "1/5"

    static constexpr const char* gridName = "grid";  // names the node with a page's items

    CSRoomTab* _tabs = nullptr;
    PageRing* _pages = nullptr;
    std::vector<MakeOverItemDTO> _items;
};
