#pragma once
#include "DataModel/Shop/GachaHistoryDTO.h"
#include "Module/UI/BasePopup.h"

// What the player drew from gachas, the latest first.
class CSPopupGachaHistory : public BasePopup {
public:
    CSPopupGachaHistory() : BasePopup("popup_gacha_history.csb") {}
    bool init() override;

protected:
    void addBtnEvent() override;

private:
    std::vector<GachaHistoryDTO> _history;
};
