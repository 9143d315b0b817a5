#pragma once
#include "DataModel/Shop/BonusItemDTO.h"
#include "Module/UI/BasePopup.h"

namespace engine {
class ListView;
}

// Lists extra rewards that are now in the gift box: those of a gacha draw, or of a beaten boss. It opens after a second
// or the next tap, so that the prize or the victory is seen first.
class CSPopupBonus : public BasePopup {
public:
    // Without a text of its own the popup says the one of its layout.
    CSPopupBonus(std::string text, std::vector<BonusItemDTO> items)
        : BasePopup("popup_gacha_bonus.csb"), _text(std::move(text)), _items(std::move(items)) {}
    bool init() override;
    void show(std::function<void()> shown = {}) override;

    std::function<void()> onClose;

private:
    void addBtnEvent() override;
    void fitTo(engine::ListView* list);  // the fourth and later rows wait below

    std::string _text;
    std::vector<BonusItemDTO> _items;
};
