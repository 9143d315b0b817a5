#pragma once
#include "DataModel/Room/RoomDTO.h"
#include "Module/UI/BasePopup.h"

class CSBtnGacha;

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
    void addPriceButton();
    void onCoinCountChanged();
    void updatePrice();
    void onTapPurchase();

    RoomDTO _room;
    CSBtnGacha* _priceButton = nullptr;
};
