#pragma once
#include "Csb/Common/Game/BusyScreen.h"
#include "DataModel/Shop/GiftDTO.h"
#include "Module/UI/BasePopup.h"
#include "engine/ui/TableView.h"
#include <optional>

// The gift box. The player receives the gifts one by one or all together.
class CSPopupMenuGift : public BasePopup {
public:
    CSPopupMenuGift() : BasePopup("popup_menu_gift.csb") {}
    bool init() override;
    void show(std::function<void()> shown = {}) override;
    void hide(std::function<void()> hidden = {}) override;
    void onEnterTransitionDidFinish() override;

private:
    engine::Node* makeRow(int index);
    void receiveGift(int index);
    void receiveAllGifts();
    void updateUI();
    void updateHeaderUI();

    std::vector<GiftDTO> _gifts;
    engine::TableView* _list = nullptr;
    std::optional<BusyScreen> _busyScreen;  // exists while gifts are being received
};
