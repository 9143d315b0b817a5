#pragma once
#include "Csb/Common/Game/BusyScreen.h"
#include "DataModel/Shop/GiftDTO.h"
#include "Module/UI/BasePopup.h"
#include "engine/ui/TableView.h"
#include <optional>

// The gift box, as the menu opens it: all that waits for the player, to be taken out one by one or together.
class CSPopupMenuGift : public BasePopup {
public:
    CSPopupMenuGift() : BasePopup("popup_menu_gift.csb") {}
    bool init() override;
    void show(std::function<void()> shown = {}) override;
    void hide(std::function<void()> hidden = {}) override;
    void onEnterTransitionDidFinish() override;

private:
    engine::Node* makeRow(int index);
    void receive(int index);
    void receiveAll();
    void updateUI();
    void updateHeaderUI();

    std::vector<GiftDTO> _gifts;
    engine::TableView* _list = nullptr;
    std::optional<BusyScreen> _busy;  // until the gifts are the player's
};
