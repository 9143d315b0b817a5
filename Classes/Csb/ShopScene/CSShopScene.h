#pragma once
#include "Csb/Common/Shop/CSCoinCounts.h"
#include "DataModel/Room/MakeOverItemDTO.h"
#include "DataModel/Shop/ShopItemDTO.h"
#include "Module/UI/BaseCsb.h"
#include "Module/UI/SimpleCsb.h"
#include "Module/UI/TableViewWick.h"
#include "engine/ui/ListView.h"

class CSMakeOverItem;

class CSShopScene : public BaseCsb {
public:
    enum class ListType { Gacha, Interior, Items };  // Items: consumables such as dice

    CSShopScene() : BaseCsb("shop_scene3.csb") {}
    bool init() override;

    std::function<void()> onTapBackBtn;
    std::function<void(const MakeOverItemDTO&)> onSelectPurchaseListItem;

    void setTab(ListType type);
    engine::ListView* getList() const { return _list; }  // of the open tab
    void lockButtonsOutsideList();
    void updateTabAndRibbon();

    void updatePurchaseList();
    void removePurchasedMakeOverItem(const MakeOverItemDTO& item);

    // Null if there is none, or another tab is open.
    CSMakeOverItem* findPurchaseItem(const std::function<bool(const MakeOverItemDTO&)>& isWanted);

    // A tab that is sold out shows a large ad. It would cover popups, and so is removed while one is open.
    void releaseRectangleAd();
    void initRectangleAdIfNeeded();

private:
    void addBtnEvent();
    void addCampaignRibbon();
    void addCoinCounts();
    void onTapTab(ListType type);
    void selectTabAndEmptyList(const std::string& tabAnimation);
    void setGachaView();
    void setInteriorView();
    void setItemView();
    void setSoldOutView(const std::string& comment);
    void removeSoldOutView();
    TableViewWick* addGrid();
    void addTitle(const std::string& title, float rotation);  // `rotation` in degrees
    void addConsumable(TableViewWick* grid, const ShopItemDTO& offer);
    void openConsumable(int detailId);

    // Of up to a thousand room items, only those near the visible part of the list have a cell.
    struct RoomItem {
        MakeOverItemDTO item;
        TableViewWick* grid;
        engine::Widget* placeholder;
        CSMakeOverItem* cell = nullptr;
    };
    void listRoomItems(const std::vector<MakeOverItemDTO>& items);
    void addPlaceholder(TableViewWick* grid, const MakeOverItemDTO& item);
    void addCell(RoomItem& roomItem);
    void updateCells();

    engine::ListView* _list = nullptr;
    CSCoinCounts* _counts = nullptr;
    SimpleCsb* _coinBonus = nullptr;   // the ribbon below the list that advertises a coin campaign
    std::vector<RoomItem> _roomItems;  // in the order of the list
    float _listHeight = 0;             // while the ribbon is hidden
    std::string _tabAnimation;         // highlights the open tab
};
