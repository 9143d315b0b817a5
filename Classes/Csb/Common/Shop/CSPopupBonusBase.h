#pragma once
#include "Module/UI/BasePopup.h"
#include "engine/ui/ListView.h"

// The base of the popups that list bonus items.
class CSPopupBonusBase : public BasePopup {
public:
    CSPopupBonusBase() : BasePopup("popup_gacha_bonus.csb") {}
    std::function<void()> onClose;

protected:
    void addBtnEvent() override;
    void fitToList();  // makes the window as high as its rows, of which the fourth and later ones wait below
    engine::ListView* getList() const { return engine::need<engine::ListView>(getCsb(), "Goal_popup_BG/ListView"); }
};
