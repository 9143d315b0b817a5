#pragma once
#include "DataModel/BonusItemDTO.h"
#include "Module/UI/BasePopup.h"
#include "engine/ui/ListView.h"

// One line of a list of rewards.
class CSBonusItem : public BaseCsb {
public:
    explicit CSBonusItem(BonusItemDTO item) : BaseCsb("gacha_bonus_list.csb"), _item(std::move(item)) {}
    bool init() override;

private:
    BonusItemDTO _item;
};

// A list of what the player gets on top.
class CSPopupBonusBase : public BasePopup {
public:
    CSPopupBonusBase() : BasePopup("popup_gacha_bonus.csb") {}
    std::function<void()> onClose;

protected:
    void addBtnEvent() override;
    engine::ListView* getList() const { return engine::need<engine::ListView>(getCsb(), "Goal_popup_BG/ListView"); }
};

class CSPopupBonus : public CSPopupBonusBase {
public:
    CSPopupBonus(std::string text, std::vector<BonusItemDTO> items)
        : _text(std::move(text)), _items(std::move(items)) {}
    bool init() override;

private:
    std::string _text;
    std::vector<BonusItemDTO> _items;
};
