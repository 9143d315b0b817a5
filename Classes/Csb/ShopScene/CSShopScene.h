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
    engine::ListView* getList() const { return _list; }
    void lockButtons();  // leaves only the list
    void updateHeaderCountText() { _counts->refresh(); }
    void updateCoinBonus();  // the campaign may have ended while the coin shop was open

    // After a purchase: takes out what the player has now, and updates which prices can still be afforded.
    void updatePurchaseList();
    void removePurchasedMakeOverItem(const MakeOverItemDTO& item);

    // The cell of the first room item that is wanted; null when none is for sale, or their tab is closed.
    CSMakeOverItem* findPurchaseItem(const std::function<bool(const MakeOverItemDTO&)>& isWanted);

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
    void showShopItem(int detailId);

    // A room item. There may be a thousand of them, so each has its cell only while its place is near the view.
    struct Offer {
        MakeOverItemDTO item;
        TableViewWick* grid;
        engine::Widget* place;
        CSMakeOverItem* cell = nullptr;
    };
    void addOffers(const std::vector<MakeOverItemDTO>& items);
    void makeCell(Offer& offer);
    void updateCells();

    engine::ListView* _list = nullptr;
    CSCoinCounts* _counts = nullptr;
    SimpleCsb* _coinBonus = nullptr;
    std::vector<Offer> _offers;  // from above
    float _listHeight = 0;
    std::string _look;
};
