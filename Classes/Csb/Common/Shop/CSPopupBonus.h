#pragma once
#include "DataModel/Shop/BonusItemDTO.h"
#include "Module/UI/BasePopup.h"

namespace engine {
class ListView;
}

// The extra rewards of a gacha's draw or a defeated boss, which are in the gift box now.
class CSPopupBonus : public BasePopup {
public:
    // `text`: what the rewards are for; "" keeps the layout's.
    CSPopupBonus(std::string text, std::vector<BonusItemDTO> items)
        : BasePopup("popup_gacha_bonus.csb"), _text(std::move(text)), _items(std::move(items)) {}
    bool init() override;
    void show(std::function<void()> shown = {}) override;

    std::function<void()> onClose;

private:
    void addBtnEvent() override;
    void openWithoutWaiting(std::function<void()> onShown);
    void fitWindowToList(engine::ListView* list);

    std::string _text;
    std::vector<BonusItemDTO> _items;
};
