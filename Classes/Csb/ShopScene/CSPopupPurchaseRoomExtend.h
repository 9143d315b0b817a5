#pragma once
#include "DataModel/Room/RoomDTO.h"
#include "Module/UI/BasePopup.h"

// Offers to make a room twice as wide. The price is in tickets or, if the player has too few tickets, in coins.
class CSPopupPurchaseRoomExtend : public BasePopup {
public:
    explicit CSPopupPurchaseRoomExtend(const RoomDTO& room) : BasePopup("popup_shop_Description.csb"), _room(room) {}
    bool init() override;
    void onEnterTransitionDidFinish() override;
    std::function<void(const RoomDTO&)> onPurchaseItem;  // the player has tapped "buy"

protected:
    void addBtnEvent() override;

private:
    void addArrows(engine::Node* frame);
    void addBuyButton(engine::Node* layoutNode);

    RoomDTO _room;
};
