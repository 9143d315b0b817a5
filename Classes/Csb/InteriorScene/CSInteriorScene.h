#pragma once
#include "Csb/RoomScene/CSRoomTab.h"
#include "DataModel/Room/MakeOverItemDTO.h"
#include "Module/UI/PageRing.h"

// All room items that the player owns: a tab for each kind, twelve items on a page.
class CSInteriorScene : public BaseCsb {
public:
    CSInteriorScene() : BaseCsb("interior_scene2.csb") {}
    bool init() override;
    void onEnterTransitionDidFinish() override;

    std::function<void()> onTapBackBtn;
    std::function<void(const MakeOverItemDTO&)> onSelect;

private:
    void showHowManyOwned();
    void addPages();
    void showItems();
    void updateItemCells();
    std::vector<class CSMakeOverItem*> getCells() const;
    engine::Widget* createPage(int page);
    CSMakeOverItem* createCell(const MakeOverItemDTO& item);
    void updatePageText();

    static constexpr const char* gridName = "grid";

    CSRoomTab* _tabs = nullptr;
    PageRing* _pages = nullptr;
    std::vector<MakeOverItemDTO> _items;
};
