#pragma once
#include "Csb/Common/Shop/CSCoinCounts.h"
#include "DataModel/Room/MakeOverItemDTO.h"
#include "DataModel/Shop/ShopItemDTO.h"
#include "Module/UI/BaseCsb.h"
#include "Module/UI/SimpleCsb.h"
#include "Module/UI/TableViewWick.h"
#include "engine/ui/ListView.h"

class CSMakeOverItem;

// The view of the shop: gachas, room items and consumables, on a tab each. It sells nothing itself, but reports taps to
// its scene.
class CSShopScene : public BaseCsb {
public:
    enum class ListType { Gacha, Interior, Items };

    CSShopScene() : BaseCsb("shop_scene3.csb") {}
    bool init() override;

    std::function<void()> onTapBackBtn;
    std::function<void(const MakeOverItemDTO&)> onSelectPurchaseListItem;

    void setTab(ListType type);
    void lockButtons();  // leaves only the list
    void updateHeaderCountText() { _counts->refresh(); }
    void updateCoinBonus();  // the campaign may have ended while the coin shop was open

    // After a purchase: takes out what the player has now, and updates which prices can still be afforded.
    void updatePurchaseList();
    void removePurchasedMakeOverItem(const MakeOverItemDTO& item);

    std::vector<CSMakeOverItem*> getPurchaseItems() const;  // the room items' cells, while their tab is open

    // Removes the ad beside "sold out", which would cover a popup.
    void releaseRectangleAd();
    void initRectangleAdIfNeeded();  // shows it again once the popup has gone

private:
    void addBtnEvent();
    void clearFor(const std::string& look);
    void setGachaView();
    void setInteriorView();
    void setItemView();
    void setSoldOutView(const std::string& comment);
    TableViewWick* addGrid();
    void addTitle(const std::string& title, float rotation);
    void addOffers(TableViewWick*& grid, const std::vector<MakeOverItemDTO>& offers);
    void showShopItem(int detailId);

    engine::ListView* _list = nullptr;
    CSCoinCounts* _counts = nullptr;
    SimpleCsb* _coinBonus = nullptr;
    TableViewWick *_furniture = nullptr, *_decorations = nullptr;  // null unless their tab is open
    float _listHeight = 0;
    std::string _look;
};
