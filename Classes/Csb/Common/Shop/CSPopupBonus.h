#pragma once
#include "DataModel/Shop/BonusItemDTO.h"
#include "Module/UI/BasePopup.h"

namespace engine {
class ListView;
}

// Lists what has come into the gift box on top of something: the extras of a draw, or what a boss leaves behind. The
// prize or the victory is to be seen first: for a second, or until the next tap.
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
