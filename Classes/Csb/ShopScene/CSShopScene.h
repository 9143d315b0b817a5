#pragma once
#include "Csb/Common/Shop/CSCoinCounts.h"
#include "DataModel/Room/MakeOverItemDTO.h"
#include "DataModel/Shop/ShopItemDTO.h"
#include "Module/UI/BaseCsb.h"
#include "Module/UI/SimpleCsb.h"
#include "Module/UI/TableViewWick.h"
#include "engine/ui/ListView.h"

class CSMakeOverItem;

// What the shop's scene shows: gachas, room items and consumables, on a tab each. It sells nothing itself, but reports
// taps to the scene.
class CSShopScene : public BaseCsb {
public:
    enum class ListType { Gacha, Interior, Items };

    CSShopScene() : BaseCsb("shop_scene3.csb") {}
    bool init() override;

    std::function<void()> onTapBackBtn;
    std::function<void(const MakeOverItemDTO&)> onSelectPurchaseListItem;

    void setTab(ListType type);
    engine::ListView* getList() const { return _list; }
    void lockButtons();      // all but those in the list
    void updateCoinBonus();  // call when the coin shop closes: the campaign may have ended meanwhile

    // Call after a purchase: removes the room items that the player owns now, and dims prices that have become too
    // high.
    void updatePurchaseList();
    void removePurchasedMakeOverItem(const MakeOverItemDTO& item);

    // The cell of the first room item for which `isWanted` returns true; null when there is none, or on another tab.
    CSMakeOverItem* findPurchaseItem(const std::function<bool(const MakeOverItemDTO&)>& isWanted);

    // The large ad on a tab that is sold out would cover a popup. Call the first before one opens, the second when it
    // has closed.
    void releaseRectangleAd();
    void initRectangleAdIfNeeded();

private:
    void addBtnEvent();
    void clearList();
    void setGachaView();
    void setInteriorView();
    void setItemView();
    void setSoldOutView(const std::string& comment);
    TableViewWick* addGrid();
    void addTitle(const std::string& title, float rotation);
    void showShopItem(int detailId);

    // A room item in the list. There may be a thousand, so only those near the visible part have a cell.
    struct Offer {
        MakeOverItemDTO item;
        TableViewWick* grid;
        engine::Widget* placeholder;     // keeps the cell's position in the grid free
        CSMakeOverItem* cell = nullptr;  // a child of the placeholder
    };
    void addOffers(const std::vector<MakeOverItemDTO>& items);
    void addCell(Offer& offer);
    void updateCells();

    engine::ListView* _list = nullptr;
    CSCoinCounts* _counts = nullptr;
    SimpleCsb* _coinBonus = nullptr;
    std::vector<Offer> _offers;  // from the top of the list to its end
    float _listHeight = 0;       // without the ribbon of a coin campaign
    std::string _tabAnimation;
};
