#pragma once
#include "Csb/ShopScene/CSPopupShopDescription.h"
#include "Csb/ShopScene/CSShopScene.h"
#include "Scene/SceneWick.h"
#include "Sounds.h"

// The shop's screen. CSShopScene shows the offers, and reports the player's taps. This class opens the popups for a
// purchase, and then moves to a room or to the screen of a gacha draw.
class ShopScene : public SceneWick {
public:
    using ListType = CSShopScene::ListType;

    explicit ShopScene(ListType firstTab) : _firstTab(firstTab) {}
    static SceneStackInfo at(ListType tab) { return SceneStackInfo(SceneType::Shop, TransitionPW::Type::White, tab); }
    void onEnterTransitionDidFinish() override;

protected:
    const char* music() const override { return Sound::roomMusic; }
    void initUI() override;
    void onCoinShopClosed() override;

    // ---- Room items ----
    virtual void showPurchasePopup(const MakeOverItemDTO& item);  // describes the item, and offers to buy it
    // Called when the player wants to buy the item. Takes tickets or, if the player has too few, asks for coins.
    virtual void onTapPurchaseItem(const MakeOverItemDTO& item);
    // Lets the player choose a room in which to place the item.
    virtual void onTapDeployPurchasePopup(const MakeOverItemDTO& item);
    CSShopScene* getShop() const { return _shop; }
    CSPopupShopDescription* getDescription() const { return _description; }

private:
    void showPurchaseResult();       // shows the items of a gacha draw or, after another purchase, updates the shop
    void updateDescription();        // if the player has bought the described item, adds a button to place it
    void onTapClosePurchasePopup();  // called when the item's description has closed
    void showShopItemPopup(const ShopItemDTO& offer);  // offers dice and other things that are not for rooms

    ListType _firstTab;
    CSShopScene* _shop = nullptr;
    // The popup that describes a room item; null while the popup is closed.
    engine::RefPtr<CSPopupShopDescription> _description;
};
