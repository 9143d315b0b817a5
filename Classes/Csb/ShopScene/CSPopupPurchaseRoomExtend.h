#pragma once
#include "DataModel/Room/RoomDTO.h"
#include "Module/UI/BasePopup.h"

// Offers to make a room twice as wide. It costs tickets, or coins while the player has too few tickets.
class CSPopupPurchaseRoomExtend : public BasePopup {
public:
    explicit CSPopupPurchaseRoomExtend(const RoomDTO& room) : BasePopup("popup_shop_Description.csb"), _room(room) {}
    bool init() override;
    void onEnterTransitionDidFinish() override;
    std::function<void(const RoomDTO&)> onPurchaseItem;  // called when the player taps "buy"

protected:
    void addBtnEvent() override;

private:
    void addArrows(engine::Node* frame);  // shows by arrows that the room becomes wider
    void addBuyButton(engine::Node* layoutNode);

    RoomDTO _room;
};
