#pragma once
#include "Csb/Common/Game/BusyScreen.h"
#include "DataModel/Shop/GiftDTO.h"
#include "Module/UI/BasePopup.h"
#include "engine/ui/TableView.h"
#include <optional>

// The gift box popup, opened from the menu. The player receives the waiting gifts one by one or all together.
class CSPopupMenuGift : public BasePopup {
public:
    CSPopupMenuGift() : BasePopup("popup_menu_gift.csb") {}
    bool init() override;
    void show(std::function<void()> shown = {}) override;
    void hide(std::function<void()> hidden = {}) override;
    void onEnterTransitionDidFinish() override;

private:
    engine::Node* makeRow(int index);  // makes the row for this gift
    void receiveGift(int index);       // gives the player the gift in this row
    void receiveAllGifts();
    void updateUI();        // updates the list, when the player has received gifts
    void updateHeaderUI();  // when all gifts have been received, says so and locks the button "receive all"

    std::vector<GiftDTO> _gifts;
    engine::TableView* _list = nullptr;
    std::optional<BusyScreen> _busyScreen;  // exists while gifts are being received
};
