#pragma once
#include "DataModel/Room/RoomDTO.h"
#include "Module/UI/BasePopup.h"

// Offers to make a room twice as wide, for tickets or, if there are too few, for coins.
class CSPopupPurchaseRoomExtend : public BasePopup {
public:
    explicit CSPopupPurchaseRoomExtend(const RoomDTO& room) : BasePopup("popup_shop_Description.csb"), _room(room) {}
    bool init() override;
    void onEnterTransitionDidFinish() override;
    std::function<void(const RoomDTO&)> onPurchaseItem;

protected:
    void addBtnEvent() override;

private:
    void addArrows(engine::Node* frame);
    void addBuyButton(engine::Node* layoutNode);

    RoomDTO _room;
};
