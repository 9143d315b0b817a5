#pragma once
#include "DataModel/Room/RoomDTO.h"
#include "Module/UI/BasePopup.h"

class CSBtnGacha;

// The popup that sells a room for coins.
class CSPopupRoomSelectPurchase : public BasePopup {
public:
    explicit CSPopupRoomSelectPurchase(const RoomDTO& room) : BasePopup("popup_shop_Gacha.csb"), _room(room) {}
    bool init() override;
    void onEnterTransitionDidFinish() override;

protected:
    void addBtnEvent() override {
        addButton("//btn_close", [this] { hide(); });
    }

private:
    void addPriceButton();      // adds the button with the price, which buys the room
    void onCoinCountChanged();  // updates the price, or closes the popup if the player now owns the room
    void updatePrice();         // shows how much of the price is paid in free coins, and how much in paid coins
    void onTapPurchase();       // opens the popup in which the player pays

    RoomDTO _room;
    CSBtnGacha* _priceButton = nullptr;
};
