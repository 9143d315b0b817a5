#pragma once
#include "Csb/ShopScene/CSPopupShopDescription.h"
#include "Csb/ShopScene/CSShopScene.h"
#include "Scene/SceneWick.h"

// The shop. Its lists only tell what was tapped: here the player is asked, pays, and is led to the room or the gacha
// where it goes on.
class ShopScene : public SceneWick {
public:
    using ListType = CSShopScene::ListType;

    explicit ShopScene(ListType firstTab) : _firstTab(firstTab) {}
    void onEnter() override;
    void onEnterTransitionDidFinish() override;

protected:
    void initUI() override;

    // ---- Things for rooms ----
    virtual void showPurchasePopup(const MakeOverItemDTO& item);
    virtual void onTapPurchaseItem(const MakeOverItemDTO& item);
    virtual void onTapClosePurchasePopup(const MakeOverItemDTO& item);
    virtual void onTapDeployPurchasePopup(const MakeOverItemDTO& item);
    CSShopScene* getShop() const { return _shop; }
    CSPopupShopDescription* getDescription() const { return _description; }

private:
    void finishPurchase(const MakeOverItemDTO& item);  // it is the player's
    void showShopItemPopup(const ShopItemDTO& offer);

    ListType _firstTab;
    CSShopScene* _shop = nullptr;
    engine::RefPtr<CSPopupShopDescription> _description;  // the one that is open, or was open last
    bool _isPurchased = false;                            // while it was open
};
