#pragma once
#include "Csb/ShopScene/CSShopScene.h"
#include "Scene/SceneWick.h"

class CSPopupShopDescription;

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
    virtual void onTapClosePurchasePopup(const MakeOverItemDTO& item);
    virtual void onTapPurchaseItem(const MakeOverItemDTO& item);
    virtual void onTapDeployPurchasePopup(const MakeOverItemDTO& item);
    void finishPurchase(const MakeOverItemDTO& item);

private:
    void purchaseByCoin(const MakeOverItemDTO& item);
    void showShopItemPopup(const ShopItemDTO& offer);
    void showPopup(class BasePopup* popup);

    ListType _firstTab;
    CSShopScene* _shop = nullptr;
    engine::RefPtr<CSPopupShopDescription> _description;  // the one that is open, or was open last
    bool _isPurchased = false;                            // while it was open
};
