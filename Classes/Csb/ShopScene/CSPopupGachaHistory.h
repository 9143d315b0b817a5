#pragma once
#include "DataModel/Shop/GachaHistoryDTO.h"
#include "Module/UI/BasePopup.h"

namespace engine {
class TableView;
}

// The latest draw first.
class CSPopupGachaHistory : public BasePopup {
public:
    CSPopupGachaHistory() : BasePopup("popup_gacha_history.csb") {}
    bool init() override;

protected:
    void addBtnEvent() override;

private:
    void fillTable(engine::TableView* table);
    engine::Node* updateOrCreateCell(engine::Node* cell, int index);

    std::vector<GachaHistoryDTO> _history;
};
