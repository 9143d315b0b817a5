#pragma once
#include "Csb/Common/Shop/CSCoinCounts.h"
#include "DataModel/Room/MakeOverItemDTO.h"
#include "DataModel/Shop/ShopItemDTO.h"
#include "Module/UI/BaseCsb.h"
#include "Module/UI/SimpleCsb.h"
#include "Module/UI/TableViewWick.h"
#include "engine/ui/ListView.h"

class CSMakeOverItem;

// The shop as the player sees it: gachas, things for rooms, and goods, on a tab each. It sells nothing itself; what is
// tapped goes to the scene.
class CSShopScene : public BaseCsb {
public:
    enum class ListType { Gacha, Interior, Items };

    CSShopScene() : BaseCsb("shop_scene3.csb") {}
    bool init() override;

    std::function<void()> onTapBackBtn;
    std::function<void(const MakeOverItemDTO&)> onSelectPurchaseListItem;

    void setTab(ListType type);
    void updateHeaderCountText() { _counts->refresh(); }

    // After something was bought: what the player can pay now, and without what is the player's.
    void updatePurchaseList();
    void removePurchasedMakeOverItem(const MakeOverItemDTO& item);

    std::vector<CSMakeOverItem*> getPurchaseItems() const;  // things for rooms, while their tab is open

    // The ad beside "sold out" would cover a popup.
    void releaseRectangleAd();
    void initRectangleAdIfNeeded();  // brings it back

    enum Key { BackKey, BuyKey, GachaKey, InteriorKey, ItemsKey, HistoryKey };

private:
    void addBtnEvent();
    void clearFor(const std::string& look);
    void setGachaView();
    void setInteriorView();
    void setItemView();
    void setSoldOutView(const std::string& comment);
    TableViewWick* addGrid();
    void addTitle(const std::string& title, float rotation);
    void addSpace(float height);
    void addOffers(TableViewWick*& grid, const std::vector<MakeOverItemDTO>& offers);
    void showShopItem(int detailId);

    engine::ListView* _list = nullptr;
    CSCoinCounts* _counts = nullptr;
    SimpleCsb* _coinBonus = nullptr;
    TableViewWick *_furniture = nullptr, *_decorations = nullptr;  // while they are on show
    float _listHeight = 0;
    ListType _tab = ListType::Gacha;
    bool _isRectangleReleased = false;
};
