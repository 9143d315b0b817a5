#pragma once
#include "Csb/Common/Shop/CSCoinCounts.h"
#include "DataModel/Room/MakeOverItemDTO.h"
#include "DataModel/Shop/ShopItemDTO.h"
#include "Module/UI/BaseCsb.h"
#include "Module/UI/SimpleCsb.h"
#include "Module/UI/TableViewWick.h"
#include "engine/ui/ListView.h"

class CSMakeOverItem;

// The view of the shop. It has a tab for gachas, a tab for room items, and a tab for consumables such as dice. The view
// sells no room items itself, but reports taps on them to the scene.
class CSShopScene : public BaseCsb {
public:
    enum class ListType { Gacha, Interior, Items };

    CSShopScene() : BaseCsb("shop_scene3.csb") {}
    bool init() override;

    std::function<void()> onTapBackBtn;  // called when the player wants to leave the shop
    std::function<void(const MakeOverItemDTO&)> onSelectPurchaseListItem;  // called when a room item is tapped

    void setTab(ListType type);                          // opens the tab, and fills the list with its offers
    engine::ListView* getList() const { return _list; }  // returns the list of the open tab
    void lockButtonsOutsideList();
    void updateTabAndRibbon();  // highlights the open tab, and shows a ribbon during a coin campaign

    // Removes the room items that the player has bought, and dims the prices that the player cannot pay.
    void updatePurchaseList();
    void removePurchasedMakeOverItem(const MakeOverItemDTO& item);  // removes the item that the player has bought

    // Returns the cell of the first room item for which `isWanted` returns true; null when there is no such item, or
    // when another tab is open.
    CSMakeOverItem* findPurchaseItem(const std::function<bool(const MakeOverItemDTO&)>& isWanted);

    // A tab that is sold out shows a large ad, which would cover a popup. So remove the ad before a popup opens, and
    // show it again when the popup has closed.
    void releaseRectangleAd();       // removes the large ad
    void initRectangleAdIfNeeded();  // shows the large ad on a tab that is sold out

private:
    void addBtnEvent();            // connects the buttons
    void addCampaignRibbon();      // adds the ribbon that advertises a coin campaign
    void addCoinCounts();          // shows how many coins the player has
    void onTapTab(ListType type);  // opens the tab or, on a new day, the login bonus
    void selectTabAndEmptyList(const std::string& tabAnimation);
    void setGachaView();                                      // fills the list with gachas
    void setInteriorView();                                   // fills the list with room items
    void setItemView();                                       // fills the list with consumables
    void setSoldOutView(const std::string& comment);          // shows a notice instead of the list
    void removeSoldOutView();                                 // undoes setSoldOutView()
    TableViewWick* addGrid();                                 // adds a grid of three columns to the list, for items
    void addTitle(const std::string& title, float rotation);  // adds a heading, turned by `rotation` degrees
    void addConsumable(TableViewWick* grid, const ShopItemDTO& offer);
    void openConsumable(int detailId);  // opens the popup that sells this consumable

    // A room item that is for sale. The list may have a thousand room items, so only the items near its visible part
    // have a cell.
    struct RoomItem {
        MakeOverItemDTO item;
        TableViewWick* grid;
        engine::Widget* placeholder;     // keeps the cell's place in the list
        CSMakeOverItem* cell = nullptr;  // shows the item; null while the item is out of view
    };
    void listRoomItems(const std::vector<MakeOverItemDTO>& items);          // adds a grid of these items to the list
    void addPlaceholder(TableViewWick* grid, const MakeOverItemDTO& item);  // reserves the place of an item in the list
    void addCell(RoomItem& roomItem);  // shows the item in the place that is reserved for it
    // Creates the cells of the items in view and near the view, and removes all others.
    void updateCells();

    engine::ListView* _list = nullptr;
    CSCoinCounts* _counts = nullptr;
    SimpleCsb* _coinBonus = nullptr;   // the ribbon below the list that advertises a coin campaign
    std::vector<RoomItem> _roomItems;  // the room items for sale, in the order of the list
    float _listHeight = 0;             // the list's height while the ribbon is hidden
    std::string _tabAnimation;         // names the animation that highlights the open tab
};
