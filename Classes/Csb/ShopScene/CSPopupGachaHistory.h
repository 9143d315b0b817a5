#pragma once
#include "DataModel/MakeOverItemDTO.h"
#include "DataModel/PlayerGachaItemHistoryEntity.h"
#include "Module/UI/BasePopup.h"

// What the player drew from gachas, the latest first.
class CSPopupGachaHistory : public BasePopup {
public:
    CSPopupGachaHistory() : BasePopup("popup_gacha_history.csb") {}
    bool init() override;

protected:
    void addBtnEvent() override;

private:
    std::vector<PlayerGachaItemHistoryEntity> _history;
};

// One of these draws.
class CSGachaItemList : public BaseCsb {
public:
    explicit CSGachaItemList(const PlayerGachaItemHistoryEntity& draw)
        : BaseCsb("shop_gacha_history_list.csb"), _draw(draw) {}
    bool init() override;

private:
    PlayerGachaItemHistoryEntity _draw;
};
