#pragma once
#include "Csb/Common/CSMakeOverItem.h"
#include "Csb/RoomScene/CSRoomTab.h"
#include "Module/UI/PageRing.h"

// A thing in the drawer. Flicked upwards it comes out, as long as there is one that is not in a room yet.
class CSRoomFurniture : public CSMakeOverItem {
public:
    std::function<void(const MakeOverItemDTO&)> onDrag;
    void setDTO(const MakeOverItemDTO& item) override;
    void playListInAnimation();

protected:
    void onTouchEvent(engine::Widget* collision, engine::TouchPhase phase) override;

private:
    bool _isDragEnabled = false;
};

// The drawer below the room, with all that the player owns for it. Its pages go round.
class CSRoomPlacementMode : public BaseCsb {
public:
    CSRoomPlacementMode() : BaseCsb("room_PlacementMode.csb") {}
    bool init() override;
    std::function<void(const MakeOverItemDTO&)> onDragItem;

    void setDragEnabled(bool enabled);
    void updateItems();  // after something was placed or put away

    void showDeployMenu(bool isAnimated);  // begins with the furniture
    void hideDeployMenu() { playAnimation("out_01"); }
    void slideUpWithMessage() { playAnimation("in_03"); }  // something came back

private:
    void initPageView();
    void updatePageText();
    engine::Widget* createPage(int index);
    static std::vector<CSRoomFurniture*> getCells(const engine::Node* page);

    CSRoomTab* _tab = nullptr;
    PageRing* _pages = nullptr;
    std::vector<MakeOverItemDTO> _items;
    bool _isDragEnabled = true;
};
